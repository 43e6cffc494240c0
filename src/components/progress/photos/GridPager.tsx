/*
 * Shows which tiles of a longer list are on the page and asks the parent for the one before or
 * after; the page number itself is the parent's.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { Button } from '@/components/ui/Button'

interface GridPagerProps {
  /** Counted from 0. */
  page: number
  pageSize: number
  total: number
  onPage: (page: number) => void
}

/** Pages through the tiles of a card; nothing when one page holds them all. */
export function GridPager({ page, pageSize, total, onPage }: GridPagerProps) {
  // Covers an empty list too, so the range below never has to describe nothing.
  if (total <= pageSize) return null
  // People count from 1. With 45 tiles at 20 a page, page 2 runs from 41 to 45, as the end is cut
  // to the total, and Next is disabled.
  const first = page * pageSize + 1
  const last = Math.min(total, first + pageSize - 1)
  return (
    <div className="flex shrink-0 items-center justify-center gap-2 pt-1.5 text-muted-foreground text-xs">
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Previous"
        disabled={page === 0}
        onClick={() => onPage(page - 1)}
      >
        <ChevronLeft />
      </Button>
      <span className="tabular-nums">
        {first}–{last} of {total}
      </span>
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Next"
        disabled={last >= total}
        onClick={() => onPage(page + 1)}
      >
        <ChevronRight />
      </Button>
    </div>
  )
}
