import { useCallback, useMemo } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { useSearchText } from '@/hooks/useSearchText'
import { ALL, type ClientFilters } from '@/lib/home/clients/list'

export type ChoiceFilter = 'status' | 'day' | 'health' | 'tag'
const CHOICES: ChoiceFilter[] = ['status', 'day', 'health', 'tag']

/** The filters of the clients list. They live in the URL, so that a filtered list can be linked to. */
export function useClientFilters() {
  const [params, setParams] = useSearchParams()
  const { pathname } = useLocation()

  const write = useCallback(
    (key: string, value: string, absent: string) => {
      // The coach has gone on to another page while this one still leaves.
      if (window.location.pathname !== pathname) return
      setParams(
        () => {
          // Rendering may lag behind the URL: a change made just now must not be written over.
          const after = new URLSearchParams(window.location.search)
          if (value === absent) after.delete(key)
          else after.set(key, value)
          return after
        },
        { replace: true, preventScrollReset: true },
      )
    },
    [setParams, pathname],
  )

  const [search, setSearch] = useSearchText(params.get('q') ?? '', (text) => write('q', text, ''))
  const filters: ClientFilters = useMemo(
    () => ({
      search,
      status: params.get('status') ?? ALL,
      day: params.get('day') ?? ALL,
      health: params.get('health') ?? ALL,
      tag: params.get('tag') ?? ALL,
      type: params.get('type') === 'program' ? 'program' : 'coaching',
    }),
    [params, search],
  )
  const setChoice = useCallback((key: ChoiceFilter, value: string) => write(key, value, ALL), [write])

  return {
    filters,
    isFiltered: search !== '' || CHOICES.some((key) => filters[key] !== ALL),
    setSearch,
    setChoice,
    setType: (type: string) => write('type', type, 'coaching'),
    clear: () => {
      setSearch('')
      setParams({}, { replace: true, preventScrollReset: true })
    },
  }
}
