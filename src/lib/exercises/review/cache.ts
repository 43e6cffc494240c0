import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { exerciseKeys } from '../cache'
import { fetchReview, searchCatalogueNames } from './api'
import type { ReviewFilter } from './records'

const REVIEW = 'admin-musclewiki-review'

export const reviewQuery = (filter: ReviewFilter, search: string, page: number) =>
  queryOptions({
    queryKey: [REVIEW, filter, search, page],
    queryFn: ({ signal }) => fetchReview(filter, search, page, signal),
    staleTime: 15_000,
  })

/** One letter would find nearly everything. */
export const isCatalogueSearch = (search: string) => search.trim().length >= 2

export const catalogueNamesQuery = (search: string) =>
  queryOptions({
    queryKey: ['admin-musclewiki-names', search],
    queryFn: ({ signal }) => searchCatalogueNames(search, signal),
    enabled: isCatalogueSearch(search),
    // The names found stay while the next letter is answered.
    placeholderData: keepPreviousData,
  })

/** Something was decided, fetched, linked or stored for an exercise. */
export function reviewChanged() {
  // The exercise library shows the approved clips.
  queryClient.invalidateQueries({ queryKey: exerciseKeys.platformVideos })
  return queryClient.invalidateQueries({ queryKey: [REVIEW] })
}

/** The names say which entries are stored here. */
export const entryPulled = () => queryClient.invalidateQueries({ queryKey: ['admin-musclewiki-names'] })
