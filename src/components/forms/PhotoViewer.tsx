/*
 * Shows one photo of a list in a dialog and moves through the list by button or swipe. It keeps no
 * state: the caller owns the open photos, and each step or close goes back to it through onChange.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { useSwipe } from '@/hooks/screen/useSwipe'

export interface OpenPhotos {
  urls: string[]
  /**
   * Counts from 0; the title adds 1.
   */
  index: number
}

interface PhotoViewerProps {
  photos: OpenPhotos | null
  /**
   * Gets null when the viewer closes.
   */
  onChange: (photos: OpenPhotos | null) => void
}

/** The photos of one answer in full, one after another. */
export function PhotoViewer({ photos, onChange }: PhotoViewerProps) {
  const step = (by: number) => {
    if (!photos || photos.urls.length < 2) return
    const { urls, index } = photos
    // Wraps at both ends. Adding the length keeps the sum from going negative, as % keeps the
    // sign: with 3 photos, back from 0 gives (0 - 1 + 3) % 3 = 2, and on from 2 gives 6 % 3 = 0.
    onChange({ urls, index: (index + by + urls.length) % urls.length })
  }
  // Stands above the null return because hooks must run on every render; step checks for null
  // itself for that reason.
  const swipe = useSwipe(step)
  if (!photos) return null
  const { urls, index } = photos
  const hasOthers = urls.length > 1

  return (
    <Dialog open onOpenChange={() => onChange(null)}>
      <DialogContent aria-describedby={undefined} className="w-fit min-w-64 max-w-[calc(100vw-2rem)] phone:p-4">
        <DialogTitle>
          Photo {index + 1} of {urls.length}
        </DialogTitle>
        <div {...swipe} className="relative touch-pan-y">
          <img
            decoding="async"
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
