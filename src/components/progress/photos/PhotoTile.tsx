import { ImageIcon, ImageOff, RotateCcw } from 'lucide-react'
import type { CSSProperties } from 'react'
import { Button } from '@/components/ui/Button'
import { useRetriedImage } from '@/hooks/progress/photos/useRetriedImage'
import { cn } from '@/lib/base/classes'
import type { ProgressPhoto } from '@/lib/progress/photos/photoSets'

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
  const { slotNameSnapshot: name, url, missing } = photo
  const { image, retry } = useRetriedImage(url)
  if (missing || retry) {
    return (
      <PhotoPlaceholder
        photo={photo}
        onRetry={retry}
        className={cn('w-full', story ? 'h-full' : 'aspect-3/4')}
        style={imgStyle}
      />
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
        {...image}
        alt={name}
        loading="lazy"
        decoding="async"
        draggable={false}
        onLoad={({ currentTarget }) => onSize?.(photo, currentTarget.naturalWidth, currentTarget.naturalHeight)}
        className={cn(story && 'size-full object-contain')}
        style={imgStyle}
      />
      <PhotoName>{name}</PhotoName>
    </button>
  )
}

interface PhotoPlaceholderProps {
  photo: ProgressPhoto
  onRetry?: () => void
  className?: string
  style?: CSSProperties
}

/** Stands where a photo would: none was uploaded, or it can't be shown. */
export function PhotoPlaceholder({ photo, onRetry, className, style }: PhotoPlaceholderProps) {
  const isEmpty = photo.missing && !photo.unavailable
  return (
    <div
      className={cn(
        'flex min-w-0 flex-col items-center justify-center gap-1 overflow-hidden rounded-control border border-input border-dashed bg-muted/40 p-1 text-center text-muted-foreground',
        className,
      )}
      style={style}
    >
      {isEmpty && <ImageIcon className="size-4 opacity-60" aria-hidden />}
      <span className="wrap-anywhere text-caption">{photo.slotNameSnapshot}</span>
      <span className="text-micro">{isEmpty ? 'Not uploaded' : "Couldn't load"}</span>
      {onRetry && (
        <Button variant="ghost" size="sm" className="px-1.5 touch:px-1.5" onClick={onRetry}>
          <RotateCcw />
          Retry
        </Button>
      )}
    </div>
  )
}

/** The same over a dark ground, where a photo is shown large. */
export const PhotoNotLoaded = ({ onRetry }: { onRetry: () => void }) => (
  <div className="flex flex-col items-center justify-center gap-2 p-3 text-center text-dense text-white/70">
    <ImageOff className="size-6 opacity-60" aria-hidden />
    This photo did not load
    <Button variant="secondary" size="sm" onClick={onRetry}>
      <RotateCcw />
      Retry
    </Button>
  </div>
)

/** The pose at a photo's foot. A long name must not cover the body: all of it stands above the opened photo. */
export const PhotoName = ({ children }: { children: string }) => (
  <span className="absolute inset-x-0 bottom-0 bg-gradient-to-t from-black/75 to-transparent px-1.5 pt-5 pb-1 text-left text-caption text-white leading-tight">
    <span title={children} className="wrap-anywhere line-clamp-2">
      {children}
    </span>
  </span>
)
