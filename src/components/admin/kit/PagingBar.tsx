import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'

export interface Paging {
  page: number
  per_page: number
  total: number
  onChange: (page: number) => void
}

const ROWS_AT_ONCE = 100

/** A list that comes whole can have a row for every account of the platform: only a part of it is drawn. */
export function useRowsInPages<Row>(rows: Row[]): { shown: Row[]; page: Paging } {
  const [chosen, onChange] = useState(1)
  const page = Math.min(chosen, Math.max(1, Math.ceil(rows.length / ROWS_AT_ONCE)))
  const shown = rows.slice((page - 1) * ROWS_AT_ONCE, page * ROWS_AT_ONCE)
  return { shown, page: { page, per_page: ROWS_AT_ONCE, total: rows.length, onChange } }
}

/** The way through a list in pages; nothing where one page holds all. From a page that has emptied it leads back. */
export function PagingBar({ page, per_page, total, onChange }: Paging) {
  if (total <= per_page && page <= 1) return null
  const pageCount = Math.max(1, Math.ceil(total / per_page))
  const from = Math.min(total, (page - 1) * per_page + 1)
  const to = Math.min(total, page * per_page)
  return (
    <div className="flex flex-wrap items-center justify-between gap-3 text-dense text-muted-foreground tabular-nums">
      <span>
        {from} to {to} of {total}
      </span>
      <nav aria-label="Pages" className="flex items-center gap-2">
        <Button
          variant="outline"
          size="sm"
          aria-label="Previous page"
          disabled={page <= 1}
          onClick={() => onChange(Math.min(page - 1, pageCount))}
        >
          <ChevronLeft />
        </Button>
        {page} / {pageCount}
        <Button
          variant="outline"
          size="sm"
          aria-label="Next page"
          disabled={page >= pageCount}
          onClick={() => onChange(page + 1)}
        >
          <ChevronRight />
        </Button>
      </nav>
    </div>
  )
}
