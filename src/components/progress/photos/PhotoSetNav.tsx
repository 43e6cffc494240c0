/*
 * Draws the arrows that step through days with photos, with the day's label and its weight between
 * or after them, and a button for opening a comparison. It keeps no state: the parent owns the
 * index and gets the wished one through `onIndex`. Since the sets run newest first, the left arrow
 * adds one to the index and the right one takes one away.
 */
import { ChevronLeft, ChevronRight, Columns2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import type { ProgressPhotoSet } from '@/lib/progress/photos/photoSets'
import { formatWeightKg } from '@/lib/progress/photos/texts'

interface PhotoSetNavProps {
  /** Newest first. */
  sets: ProgressPhotoSet[]
  index: number
  onIndex: (index: number) => void
  /** Kilograms on that day. */
  weight?: number
  size?: 'sm' | 'md'
  children?: ReactNode
}

/** Steps from one day with photos to another. */
export function PhotoSetNav({ sets, index, onIndex, weight, size = 'sm', children }: PhotoSetNavProps) {
  const set = sets[index]
  // An empty list or an index past its end draws nothing, so `set` is known to exist below.
  if (!set) return null
  // Below the md width both sizes get the same larger arrow; `size` matters only from there up.
  const arrow = cn('max-md:size-10', size === 'md' && 'size-8')
  return (
    <div className="flex min-w-0 flex-wrap items-center gap-1">
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Older set"
        disabled={index >= sets.length - 1}
        onClick={() => onIndex(index + 1)}
        className={arrow}
      >
        <ChevronLeft />
      </Button>
      <span className="whitespace-nowrap font-medium text-dense" title={set.capturedAt.slice(0, 4)}>
        {formatDayLabel(set.capturedAt)}
      </span>
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Newer set"
        disabled={index === 0}
        onClick={() => onIndex(index - 1)}
        className={arrow}
      >
        <ChevronRight />
      </Button>
      {weight !== undefined && (
        <span className="whitespace-nowrap text-muted-foreground text-xs tabular-nums">{formatWeightKg(weight)}</span>
      )}
      {children}
    </div>
  )
}

export const PhotosCompareButton = ({ onClick }: { onClick: () => void }) => (
  <Button variant="outline" size="sm" onClick={onClick}>
    <Columns2 />
    Compare
  </Button>
)
