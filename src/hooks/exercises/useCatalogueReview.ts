import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useDebounced } from '@/hooks/useDebounced'
import { reviewQuery } from '@/lib/exercises/review/cache'
import type { CatalogueReview, ReviewFilter } from '@/lib/exercises/review/records'

const PAUSE_MS = 300

/** What the review page shows and how it is narrowed down. */
export function useCatalogueReview() {
  const [typed, setTyped] = useState('')
  const search = useDebounced(typed, PAUSE_MS).trim()
  const [filter, setFilter] = useState<ReviewFilter>('pending')
  // A page belongs to a filter and a search: another list starts at its first page.
  const list = `${filter}/${search}`
  const [place, setPlace] = useState({ list, page: 1 })
  if (place.list !== list) setPlace({ list, page: 1 })
  const page = place.list === list ? place.page : 1

  const { data, isError, refetch } = useQuery(reviewQuery(filter, search, page))
  // Counts and rows stay on screen until the next ones are there.
  const [last, setLast] = useState<CatalogueReview>()
  if (data && data !== last) setLast(data)
  const review = data ?? (isError ? undefined : last)
  const pages = review ? Math.max(1, Math.ceil(review.total / review.per_page)) : 1

  return {
    typed,
    setTyped,
    filter,
    setFilter,
    /** The last page takes the place of one that ran empty while its exercises were decided. */
    page: data ? Math.min(page, pages) : page,
    pages,
    setPage: (next: number) => setPlace({ list, page: next }),
    known: data ?? last,
    review,
    isWaiting: !data && !isError,
    isFailed: isError && !data,
    refetch,
  }
}
