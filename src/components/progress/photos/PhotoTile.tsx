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
  const { slotNameSnapshot: name, url, missing, unavailable } = photo
  const { image, retry } = useRetriedImage(url)
  if (missing || retry) {
    const state = missing && !unavailable ? 'empty' : 'failed'
    return (
      <PhotoPlaceholder
        name={name}
        state={state}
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
  name: string
  /** Whether there never was a photo, or there is one that can't be shown. */
  state: 'empty' | 'failed'
  onRetry?: () => void
  className?: string
  style?: CSSProperties
}

/** Stands where a photo would. */
export const PhotoPlaceholder = ({ name, state, onRetry, className, style }: PhotoPlaceholderProps) => (
  <div
    className={cn(
      'flex min-w-0 flex-col items-center justify-center gap-1 overflow-hidden rounded-control border border-input border-dashed bg-muted/40 p-1 text-center text-muted-foreground',
      className,
    )}
    style={style}
  >
    {state === 'empty' && <ImageIcon className="size-4 opacity-60" aria-hidden />}
    <span className="wrap-anywhere text-caption">{name}</span>
    <span className="text-micro">{state === 'empty' ? 'Not uploaded' : "Couldn't load"}</span>
    {onRetry && (
      <Button variant="ghost" size="sm" className="px-1.5 touch:px-1.5" onClick={onRetry}>
        <RotateCcw />
        Retry
      </Button>
    )}
  </div>
)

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
