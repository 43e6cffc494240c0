import { useQuery } from '@tanstack/react-query'
import type { Sort } from '@/hooks/useTableSort'
import { accountsQuery } from '@/lib/admin/cache'
import { fileQuery, useServerFile } from './useServerFile'
import { useUrlFilters } from './useUrlFilters'

/** The accounts that the URL asks for, with the ways to ask for others. */
export function useAccounts() {
  const { filters, page, change, setPage } = useUrlFilters('q', 'status', 'internal', 'sort', 'dir')
  const { q, status } = filters
  const internal = filters.internal || 'include'
  const sort: Sort = { key: filters.sort || 'created_at', dir: filters.dir === 'asc' ? 'asc' : 'desc' }
  const query = useQuery(accountsQuery({ q, status, internal, sort: sort.key, dir: sort.dir, page }))

  /** The same column turns round; another one keeps the direction. */
  function toggleSort(key: string) {
    if (key !== sort.key) change({ sort: key })
    else change({ dir: sort.dir === 'desc' ? 'asc' : 'desc' })
  }

  const file = useServerFile()
  const url = `/admin/accounts?${fileQuery({ format: 'csv', all: '1', q, status, internal })}`
  const download = { isPending: file.isPending, start: () => file.mutate({ url, name: 'kalvoro-accounts.csv' }) }

  return { query, filters: { ...filters, internal }, change, sort, toggleSort, page, setPage, download }
}
