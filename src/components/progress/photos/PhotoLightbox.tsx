/*
 * Shows one photo large, with arrows, swipes, arrow keys and a strip of thumbnails to reach the
 * others of its set. The dialog doesn't know how to move: it asks for single steps through
 * onNavigate and draws what it is given. The hook at the end is the owner that goes with it. It
 * keeps the position in the list of showable photos, clamps each step to that list, and treats a
 * position of null as closed.
 */
import { ChevronLeft, ChevronRight, X } from 'lucide-react'
import { type ComponentProps, type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { Dialog, DialogClose, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { useRetriedImage } from '@/hooks/progress/photos/useRetriedImage'
import { useSwipe } from '@/hooks/screen/useSwipe'
import { cn } from '@/lib/base/classes'
import { type ProgressPhoto, type ProgressPhotoSet, showablePhotos } from '@/lib/progress/photos/photoSets'
import { formatPhotoDate, formatPhotoSetDay } from '@/lib/progress/photos/texts'
import { PhotoNotLoaded } from './PhotoTile'

interface PhotoLightboxProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  photo: ProgressPhoto | undefined
  photoSet: ProgressPhotoSet | undefined
  onNavigate: (to: 'prev' | 'next') => void
  /**
   * Counted from 0 among the photos that aren't missing, as the thumbnails are. Counted in the
   * full set, it would mark the wrong one and make jumps end in the wrong place.
   */
  currentIndex: number
  totalPhotos: number
  /** In place of the day. */
  meta?: ReactNode
}

/** One photo over the whole screen, with the others of its day a step away. */
export function PhotoLightbox(props: PhotoLightboxProps) {
  const { open, onOpenChange, photo, photoSet, onNavigate, currentIndex, totalPhotos, meta } = props
  const swipe = useSwipe((by) => onNavigate(by === 1 ? 'next' : 'prev'))
  // Only the two arrow keys get as far as preventDefault; others, such as Escape, are left to the
  // dialog.
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (event.key === 'ArrowLeft') onNavigate('prev')
    else if (event.key === 'ArrowRight') onNavigate('next')
    else return
    event.preventDefault()
  })
  // The listener is on the window, so the keys work wherever the focus is, and only while the view
  // is open. The effect event always calls the latest onNavigate, so a new one doesn't need a new
  // listener.
  useEffect(() => {
    if (!open) return
    const listener = (event: KeyboardEvent) => handleKey(event)
    window.addEventListener('keydown', listener)
    return () => window.removeEventListener('keydown', listener)
  }, [open])
  // Stands below the hooks because they must run on each render, also when there is nothing to
  // show.
  if (!photo || !photoSet || photo.missing) return null

  function jumpTo(index: number) {
    const to = index > currentIndex ? 'next' : 'prev'
    // A jump is a row of single steps: from index 1 to 4 it calls for "next" three times within
    // one event. The owner therefore has to count each step from its last state, not from the
    // rendered one, or three calls would move by one. For the current photo the loop doesn't run.
    for (let steps = Math.abs(index - currentIndex); steps > 0; steps--) onNavigate(to)
  }

  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        aria-describedby={undefined}
        className="flex h-[95vh] max-h-none w-[95vw] max-w-none flex-col gap-0 overflow-hidden border-white/10 bg-neutral-950 p-0 text-white phone:h-[var(--dlg-vh,100dvh)] phone:w-screen phone:rounded-none phone:border-0 phone:p-0 phone:pt-(--safe-top) phone:pb-(--safe-bottom)"
      >
        <div className="flex shrink-0 items-start gap-3 px-4 py-2.5">
          <div className="min-w-0 flex-1">
            <DialogTitle className="wrap-anywhere">{photo.slotNameSnapshot}</DialogTitle>
            <p className="text-dense text-white/70">
              {meta ?? formatPhotoSetDay(photoSet.capturedAt)} · Photo {currentIndex + 1} of {totalPhotos}
            </p>
          </div>
          <DialogClose
            aria-label="Close"
            className="flex size-9 items-center justify-center rounded-full hover:bg-white/15 touch:size-11"
          >
            <X className="size-5" />
          </DialogClose>
        </div>

        <div {...swipe} className="flex min-h-0 flex-1 touch-pan-y items-center justify-center gap-2 px-2">
          <Arrow aria-label="Previous photo" disabled={currentIndex === 0} onClick={() => onNavigate('prev')}>
            <ChevronLeft className="size-5" />
          </Arrow>
          <div className="flex h-full min-w-0 flex-1 items-center justify-center">
            <LargePhoto
              key={photo.id}
              url={photo.url}
              alt={`${photo.slotNameSnapshot} - ${formatPhotoDate(photoSet.capturedAt)}`}
            />
          </div>
          <Arrow aria-label="Next photo" disabled={currentIndex >= totalPhotos - 1} onClick={() => onNavigate('next')}>
            <ChevronRight className="size-5" />
          </Arrow>
        </div>

        <div className="shrink-0 px-4 py-2">
          <p className="text-center text-white/60 text-xs max-sm:hidden">← → to move · Esc to close</p>
          <div className="flex justify-center-safe gap-2 overflow-x-auto px-1 py-2">
            {photoSet.photos
              .filter(({ missing }) => !missing)
              .map((one, index) => (
                <button
                  key={one.id}
                  type="button"
                  aria-label={`Photo ${index + 1}: ${one.slotNameSnapshot}`}
                  aria-current={index === currentIndex}
                  onClick={() => jumpTo(index)}
                  className={cn(
                    'h-16 w-12 shrink-0 overflow-hidden rounded-[6px] border-2 transition',
                    index === currentIndex
                      ? 'scale-110 border-white'
                      : 'border-transparent opacity-50 hover:opacity-100',
                  )}
                >
                  <img src={one.url} alt="" loading="lazy" decoding="async" className="size-full object-cover" />
                </button>
              ))}
          </div>
        </div>
      </DialogContent>
    </Dialog>
  )
}

function LargePhoto({ url, alt }: { url: string; alt: string }) {
  // The caller keys this by the photo's id, so a failed load of one photo doesn't carry over to
  // the next.
  const { image, retry } = useRetriedImage(url)
  if (retry) return <PhotoNotLoaded onRetry={retry} />
  return <img {...image} alt={alt} className="max-h-full max-w-full object-contain" />
}

const Arrow = (props: ComponentProps<'button'>) => (
  <button
    type="button"
    {...props}
    className="flex size-11 shrink-0 items-center justify-center rounded-full bg-white/10 hover:bg-white/20 disabled:opacity-30"
  />
)

/** The large view for the photos of one day: `open` one, and render the `element`. */
export function usePhotoLightbox(set: ProgressPhotoSet | undefined, meta?: ReactNode) {
  // A position and not a photo, so that a step is plain arithmetic and the shown photo is looked
  // up anew on each render.
  const [position, setPosition] = useState<number | null>(null)
  const photos = set ? showablePhotos(set) : []
  // May be undefined although a position is set, for instance when the set has become shorter.
  // Then no element is rendered.
  const photo = position === null ? undefined : photos[position]
  // Stops at both ends instead of going round: with five photos, a step on from index 4 stays at
  // 4. Null stays null, so a late step can't open a closed view. The updater form is what lets
  // several steps in one event add up.
  const step = (by: number) =>
    setPosition((last) => (last === null ? null : Math.min(photos.length - 1, Math.max(0, last + by))))

  return {
    open({ id }: ProgressPhoto) {
      // Looked up by id, so a photo object from an earlier load still matches.
      const index = photos.findIndex((one) => one.id === id)
      // A photo that isn't in the showable list opens nothing and leaves an open view as it is.
      if (index >= 0) setPosition(index)
    },
    element: set && photo && position !== null && (
      <PhotoLightbox
        open
        onOpenChange={() => setPosition(null)}
        photo={photo}
        photoSet={{ ...set, photos }}
        onNavigate={(to) => step(to === 'next' ? 1 : -1)}
        currentIndex={position}
        totalPhotos={photos.length}
        meta={meta}
      />
    ),
  }
}
