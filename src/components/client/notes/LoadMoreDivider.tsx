import { cn } from '@/lib/base/classes'

interface LoadMoreDividerProps {
  left: number
  /** More than the first ones are shown. */
  isExtended: boolean
  onMore: () => void
  onLess: () => void
  /** For lists on phones. */
  tall?: boolean
}

/** Ends a list that shows its first part. */
export function LoadMoreDivider({ left, isExtended, onMore, onLess, tall = false }: LoadMoreDividerProps) {
  if (left === 0 && !isExtended) return null
  return (
    <div className="flex items-center gap-3 before:h-px before:flex-1 before:bg-border after:h-px after:flex-1 after:bg-border">
      <button
        type="button"
        onClick={left > 0 ? onMore : onLess}
        className={cn(
          'finger-margin relative rounded-control px-2 font-medium text-muted-foreground hover:text-foreground',
          tall ? 'min-h-11 text-sm' : 'min-h-7 text-xs',
        )}
      >
        {left > 0 ? `Load more · ${left}` : 'Show less'}
      </button>
    </div>
  )
}
