/*
 * Reads a client's photo sets, draws a card for each day in either order, and opens one photo
 * large or a comparison of days. A click on a thumbnail travels up from the card to the list,
 * which stores that day and a position in it; the lightbox draws from this pair and sends its
 * steps back. Sorting touches only the cards: the comparison gets the sets in the order they were
 * read.
 */
import { ArrowDownUp, CalendarDays, Columns2, Images } from 'lucide-react'
import { useMemo, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useRetriedImage } from '@/hooks/progress/photos/useRetriedImage'
import { useProgressPhotos } from '@/hooks/progress/useProgressPhotos'
import { useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import type { ProgressPhoto, ProgressPhotoSet } from '@/lib/progress/photos/photoSets'
import { formatPhotoSetDay } from '@/lib/progress/photos/texts'
import { ComparePhotosDialog } from './ComparePhotosDialog'
import { PhotoLightbox } from './PhotoLightbox'
import { PhotoName, PhotoPlaceholder } from './PhotoTile'

/** All progress photos of a client, day by day. */
export function ProgressPhotosList({ clientId }: { clientId: string }) {
  const { data, error, isPending, isFetching, refetch } = useProgressPhotos(clientId)
  const [isNewestFirst, setIsNewestFirst] = useState(true)
  // Taken at the click, so a later read does not change what an open lightbox pages through.
  // `position` counts within this `set.photos`, from which missing photos were removed.
  const [opened, setOpened] = useState<{ set: ProgressPhotoSet; position: number } | null>(null)
  const comparison = useDialog()
  const photoSets = data?.photoSets
  // `toReversed` returns a copy. Reversing in place would also turn round the array in the read's
  // data, which the comparison receives.
  const shown = useMemo(() => (isNewestFirst ? photoSets : photoSets?.toReversed()), [photoSets, isNewestFirst])

  if (isPending) return <p className="py-10 text-center text-muted-foreground text-sm">Loading photos...</p>
  // Asks for the sets and not for `error`, so sets that are there stay on screen even beside an
  // error.
  if (!photoSets || !shown) return <LoadFailed what="The photos" error={error} busy={isFetching} onRetry={refetch} />
  if (photoSets.length === 0) {
    return (
      <EmptyState
        icon={<Images />}
        title="No Progress Photos Yet"
        description="Photos will appear here when the client uploads them via check-ins or daily logs."
      />
    )
  }

  function openPhoto(set: ProgressPhotoSet, { id }: ProgressPhoto) {
    // Missing photos go first, so that positions count only the others: with A, a missing B and C,
    // a click on C gives position 1, not 2.
    const photos = set.photos.filter(({ missing }) => !missing)
    // An id that is not found gives -1, which becomes the first photo.
    setOpened({
      set: { ...set, photos },
      position: Math.max(
        0,
        photos.findIndex((photo) => photo.id === id),
      ),
    })
  }
  // Steps stop at the ends and do not wrap: with 2 photos, 'next' from position 1 gives min(1, 2)
  // = 1. The updater form counts from the latest position, even when several steps come before the
  // next render.
  const navigate = (to: 'prev' | 'next') =>
    setOpened((last) => {
      if (!last) return last
      const position = last.position + (to === 'next' ? 1 : -1)
      return { ...last, position: Math.min(last.set.photos.length - 1, Math.max(0, position)) }
    })

  return (
    <div className="grid gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <h2 className="font-semibold text-subtitle">Progress Photos</h2>
        <Badge variant="neutral">{pluralize(photoSets.length, 'set')}</Badge>
        <div className="ml-auto flex flex-wrap gap-2">
          <Button
            variant="outline"
            size="sm"
            title="Toggle sort order"
            onClick={() => setIsNewestFirst(!isNewestFirst)}
          >
            <ArrowDownUp />
            {isNewestFirst ? 'Newest First' : 'Oldest First'}
          </Button>
          <Button variant="outline" size="sm" onClick={() => comparison.show()}>
            <Columns2 />
            Open Compare
          </Button>
        </div>
      </div>
      {shown.map((set) => (
        <PhotoSetCard key={set.id} set={set} onThumbnailClick={(photo) => openPhoto(set, photo)} />
      ))}
      <PhotoLightbox
        open={opened !== null}
        onOpenChange={() => setOpened(null)}
        photo={opened?.set.photos[opened.position]}
        photoSet={opened?.set}
        onNavigate={navigate}
        currentIndex={opened?.position ?? 0}
        totalPhotos={opened?.set.photos.length ?? 0}
      />
      <ComparePhotosDialog {...comparison.props} photoSets={photoSets} />
    </div>
  )
}

interface PhotoSetCardProps {
  set: ProgressPhotoSet
  onThumbnailClick: (photo: ProgressPhoto) => void
}

function PhotoSetCard({ set, onThumbnailClick }: PhotoSetCardProps) {
  // Differs from the number of thumbs when a pose is missing: the row still shows its placeholder,
  // but three poses with one missing count as 2.
  const count = set.photos.filter(({ missing }) => !missing).length
  return (
    <Card className="min-w-0 p-3">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1 pb-2.5">
        <CalendarDays className="size-4 text-muted-foreground" aria-hidden />
        <h3 className="font-semibold text-heading">{formatPhotoSetDay(set.capturedAt)}</h3>
        {set.notes && <span className="wrap-anywhere text-dense text-muted-foreground">· {set.notes}</span>}
        <Badge variant="neutral" className="ml-auto">
          {pluralize(count, 'photo')}
        </Badge>
      </div>
      <div className="flex gap-2 overflow-x-auto pb-1">
        {set.photos.map((photo, index) => (
          <PhotoSetThumb key={photo.id} photo={photo} index={index} onClick={() => onThumbnailClick(photo)} />
        ))}
      </div>
    </Card>
  )
}

interface PhotoSetThumbProps {
  photo: ProgressPhoto
  /** Its place in the row, from 0. */
  index: number
  onClick: () => void
}

function PhotoSetThumb({ photo, index, onClick }: PhotoSetThumbProps) {
  const { slotNameSnapshot: name, url, missing } = photo
  const { image, retry } = useRetriedImage(url)
  // Counted over the whole row, placeholders included, so it can differ from the place in the
  // lightbox: with the second of three missing, "Photo 3" opens as the second of two.
  const place = `Photo ${index + 1}`
  const size = 'h-36 w-28 shrink-0'
  // A `retry` means that the image did not load. The placeholder takes the same fixed size as a
  // thumb, so the row does not shift when one replaces the other.
  if (missing || retry) return <PhotoPlaceholder photo={photo} onRetry={retry} className={size} />
  return (
    <button
      type="button"
      aria-label={`${place}: ${name}`}
      onClick={onClick}
      className={`group relative ${size} overflow-hidden rounded-control border border-border bg-muted hover:border-primary`}
    >
      <img
        {...image}
        alt={`${name} - ${place}`}
        loading="lazy"
        decoding="async"
        className="size-full object-cover transition-transform duration-200 group-hover:scale-105"
      />
      <PhotoName>{name}</PhotoName>
    </button>
  )
}
