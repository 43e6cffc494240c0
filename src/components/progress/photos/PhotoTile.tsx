import { ImageIcon, RotateCcw } from 'lucide-react'
import { type CSSProperties, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import type { ProgressPhoto } from '@/lib/progress/photos/photoSets'
import { retriedUrl } from '@/lib/progress/photos/texts'

interface PhotoTileProps {
  photo: ProgressPhoto
  onOpen?: (photo: ProgressPhoto) => void
  imgStyle?: CSSProperties
  /** The photo has loaded, and is this large. */
  onSize?: (photo: ProgressPhoto, width: number, height: number) => void
  /** Fills the height of its cell. */
  story?: boolean
}

/** One photo, or what stands for it. Give it the photo's id as `key`: a failure is that photo's own. */
export function PhotoTile({ photo, onOpen, imgStyle, onSize, story = false }: PhotoTileProps) {
  const [hasFailed, setHasFailed] = useState(false)
  const [retries, setRetries] = useState(0)
  const { slotNameSnapshot: name, url, missing, unavailable } = photo
  const placeholder = cn(
    'flex w-full min-w-0 flex-col items-center justify-center gap-1 overflow-hidden rounded-control border border-input border-dashed bg-muted/40 p-1 text-center text-muted-foreground',
    story ? 'h-full' : 'aspect-3/4',
  )

  if (missing && !unavailable) {
    return (
      <div className={placeholder} style={imgStyle}>
        <ImageIcon className="size-4 opacity-60" aria-hidden />
        <span className="wrap-anywhere text-caption">{name}</span>
        <span className="text-micro">Not uploaded</span>
      </div>
    )
  }
  if (unavailable || !url || hasFailed) {
    return (
      <div className={placeholder} style={imgStyle}>
        <span className="wrap-anywhere text-caption">{name}</span>
        <span className="text-micro">Couldn't load</span>
        {!unavailable && url && (
          <Button
            variant="ghost"
            size="sm"
            className="px-1.5 touch:px-1.5"
            onClick={() => {
              setHasFailed(false)
              setRetries(retries + 1)
            }}
          >
            <RotateCcw />
            Retry
          </Button>
        )}
      </div>
    )
  }
  return (
    <button
      type="button"
      aria-label={`Open ${name}`}
      onClick={() => onOpen?.(photo)}
      className={cn(
        'relative block overflow-hidden rounded-control bg-muted',
        story && 'h-full w-full',
        onOpen && 'cursor-zoom-in',
      )}
    >
      <img
        src={retriedUrl(url, retries)}
        alt={name}
        loading="lazy"
        draggable={false}
        onLoad={({ currentTarget }) => onSize?.(photo, currentTarget.naturalWidth, currentTarget.naturalHeight)}
        onError={() => setHasFailed(true)}
        className={story ? 'size-full object-contain' : 'w-full'}
        style={imgStyle}
      />
      <PhotoName>{name}</PhotoName>
    </button>
  )
}

/** The pose at a photo's foot. A long name must not cover the body: all of it stands above the opened photo. */
export const PhotoName = ({ children }: { children: string }) => (
  <span className="absolute inset-x-0 bottom-0 bg-gradient-to-t from-black/75 to-transparent px-1.5 pt-5 pb-1 text-left text-caption text-white leading-tight">
    <span title={children} className="wrap-anywhere line-clamp-2">
      {children}
    </span>
  </span>
)
