/*
 * Draws a row of page numbers between a button for the previous page and one for the next. It does
 * not hold the page: a press reports the wanted one through `onPageChange`, and the row follows
 * once the owner passes it back. `pageNumberItems` decides which numbers show and where a gap
 * stands.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { Button } from './Button'
import { pageNumberItems } from './pageNumberItems'

interface PaginationProps {
  /** From 1. */
  page: number
  pageCount: number
  onPageChange: (page: number) => void
}

/** The way through a long list in pages. */
export function Pagination({ page, pageCount, onPageChange }: PaginationProps) {
  // For an empty list, page 1 of 0, both outer buttons are off. A gap has no number of its own, so
  // its place in the row makes its key and two gaps don't clash.
  return (
    <nav aria-label="Pages" className="flex flex-wrap items-center gap-1">
      <Button variant="ghost" size="sm" disabled={page <= 1} onClick={() => onPageChange(page - 1)}>
        <ChevronLeft />
        Previous
      </Button>
      {pageNumberItems(pageCount, page).map((item, at) =>
        item === 'gap' ? (
          <span key={`gap ${at}`} aria-hidden className="px-1.5 text-muted-foreground">
            …
          </span>
        ) : (
          <Button
            key={item}
            variant={item === page ? 'outline' : 'ghost'}
            size="sm"
            aria-label={`Page ${item}`}
            aria-current={item === page ? 'page' : undefined}
            className="min-w-8 px-2 tabular-nums touch:min-w-11"
            onClick={() => onPageChange(item)}
          >
            {item}
          </Button>
        ),
      )}
      <Button variant="ghost" size="sm" disabled={page >= pageCount} onClick={() => onPageChange(page + 1)}>
        Next
        <ChevronRight />
      </Button>
    </nav>
  )
}
