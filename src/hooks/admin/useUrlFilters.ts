import { useCallback, useMemo } from 'react'
import { useLocation, useSearchParams } from 'react-router'

/** The filters of a console list. They live in the URL, so that a filtered view can be linked and survives a reload. */
export function useUrlFilters<Name extends string>(...names: Name[]) {
  const [params, setParams] = useSearchParams()
  const { pathname } = useLocation()

  /** Empty values go. Another filter brings the list back to its first page. */
  const change = useCallback(
    (changes: Partial<Record<Name | 'page', string>>) => {
      // The operator has gone on to another page while a search of this one still waits to be written.
      if (window.location.pathname !== pathname) return
      setParams(
        () => {
          // Rendering may lag behind the URL: a change made just now must not be written over.
          const after = new URLSearchParams(window.location.search)
          if (!('page' in changes)) after.delete('page')
          for (const [name, value] of Object.entries(changes)) {
            if (value) after.set(name, value as string)
            else after.delete(name)
          }
          return after
        },
        { replace: true, preventScrollReset: true },
      )
    },
    [setParams, pathname],
  )

  const asked = names.join()
  const filters = useMemo(
    () => Object.fromEntries(asked.split(',').map((name) => [name, params.get(name) ?? ''])) as Record<Name, string>,
    [asked, params],
  )
  const page = Math.max(1, Math.trunc(Number(params.get('page'))) || 1)
  return { filters, page, change, setPage: (next: number) => change({ page: String(next) } as never) }
}
