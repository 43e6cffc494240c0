import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useDebounced } from '@/hooks/useDebounced'
import { type Sort, sortedRows } from '@/hooks/useTableSort'
import { clientsQuery } from '@/lib/client/cache'
import { CLIENT_COMPARISONS, type ClientFilters, filterClients, listedClients } from '@/lib/home/clients/list'

const NONE: never[] = []

/** The clients of the organisation, filtered and in order. Typing goes first: the list follows when there is time. */
export function useClientList(orgId: string, filters: ClientFilters, sort: Sort) {
  const query = useQuery(clientsQuery(orgId))
  const clients = query.data ?? NONE
  const wanted = useDebounced(filters)

  const listed = useMemo(() => listedClients(clients), [clients])
  const ordered = useMemo(() => sortedRows(listed, sort, CLIENT_COMPARISONS), [listed, sort])
  const shown = useMemo(() => filterClients(ordered, wanted), [ordered, wanted])

  /** Where nobody is shown: how many the same filters find among the archived. */
  const archivedCount = shown.length > 0 ? 0 : filterClients(listed, { ...wanted, status: 'archived' }).length

  return { ...query, clients, shown, archivedCount }
}
