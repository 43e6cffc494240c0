import { ChevronLeft, ChevronRight } from 'lucide-react'
import { type TouchEvent, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogTitle } from '@/components/ui/Dialog'

export interface OpenPhotos {
  urls: string[]
  index: number
}

interface PhotoViewerProps {
  photos: OpenPhotos | null
  onChange: (photos: OpenPhotos | null) => void
}

/** Enough to be meant. */
const SWIPE_PX = 40

/** The photos of one answer in full, one after another. */
export function PhotoViewer({ photos, onChange }: PhotoViewerProps) {
  const swipe = useRef<{ x: number; y: number } | null>(null)
  if (!photos) return null
  const { urls, index } = photos
  const hasOthers = urls.length > 1
  const step = (by: number) => hasOthers && onChange({ urls, index: (index + by + urls.length) % urls.length })

  function handleTouchStart({ touches }: TouchEvent) {
    const finger = touches[0]
    // A second finger zooms.
    swipe.current = touches.length === 1 && finger ? { x: finger.clientX, y: finger.clientY } : null
  }
  function handleTouchEnd({ changedTouches }: TouchEvent) {
    const finger = changedTouches[0]
    if (!swipe.current || !finger) return
    const x = finger.clientX - swipe.current.x
    const y = finger.clientY - swipe.current.y
    swipe.current = null
    if (Math.abs(x) > SWIPE_PX && Math.abs(x) > Math.abs(y)) step(x < 0 ? 1 : -1)
  }

  return (
    <Dialog open onOpenChange={() => onChange(null)}>
      <DialogContent aria-describedby={undefined} className="w-fit min-w-64 max-w-[calc(100vw-2rem)] phone:p-4">
        <DialogTitle>
          Photo {index + 1} of {urls.length}
        </DialogTitle>
        <div onTouchStart={handleTouchStart} onTouchEnd={handleTouchEnd} className="relative touch-pan-y">
          <img
            key={index}
            src={urls[index]}
            alt={`${index + 1} of ${urls.length}`}
            className="mx-auto max-h-[min(80vh,calc(var(--dlg-vh,100dvh)-9rem))] max-w-full rounded-control"
          />
        </div>
        {hasOthers && (
          <div className="flex justify-center gap-2">
            <Button variant="outline" size="icon" aria-label="Previous photo" onClick={() => step(-1)}>
              <ChevronLeft />
            </Button>
            <Button variant="outline" size="icon" aria-label="Next photo" onClick={() => step(1)}>
              <ChevronRight />
            </Button>
          </div>
        )}
      </DialogContent>
    </Dialog>
  )
}
