/*
 * Offers the organization's assignable clients in a searchable list and reports the one picked.
 * The query loads them all at once, and find narrows them here in the browser, leaving out those
 * in withoutIds. When there is nothing to list, emptyText chooses between failure, loading, no
 * clients at all, nobody left and no match.
 */
import { useQuery } from '@tanstack/react-query'
import { type ReactNode, useCallback, useState } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SearchList } from '@/components/ui/lists/SearchList'
import { Spinner } from '@/components/ui/Spinner'
import { useOrgId } from '@/hooks/core/useOrgId'
import { initialsOf } from '@/lib/base/names'
import { matchesSearch } from '@/lib/base/search'
import { assignableClientsQuery } from '@/lib/client/cache'
import { contactOf } from '@/lib/client/labels'
import type { Client } from '@/lib/client/records'

interface ClientPickerProps {
  /** These are not offered. */
  withoutIds?: ReadonlySet<string>
  /** Said when nobody is left to offer. */
  noneLeft?: string
  noMatch?: string
  /** During a search `noMatch` holds, also with nobody left. */
  answersSearch?: boolean
  /**
   * Picking changes nothing in here. A caller that wants the client gone from the list adds the id
   * to withoutIds.
   */
  onPick: (client: Client) => void
  /** Stands before the client's picture. */
  mark?: (client: Client) => ReactNode
}

/** Finds active clients and leads by name. */
export function ClientPicker({
  withoutIds,
  noneLeft,
  noMatch = 'No client matches this search',
  answersSearch = false,
  onPick,
  mark,
}: ClientPickerProps) {
  const orgId = useOrgId()
  const { data: clients, error, refetch, isFetching } = useQuery(assignableClientsQuery(orgId))
  const [search, setSearch] = useState('')
  // Gives an empty list while the clients are still loading. It is remade only when the clients or
  // withoutIds change, so a caller should pass the same set between renders and a new one when its
  // content changes.
  const find = useCallback(
    (text: string) =>
      (clients ?? []).filter(({ id, full_name }) => !withoutIds?.has(id) && matchesSearch(text, full_name)),
    [clients, withoutIds],
  )

  // The order of the checks matters. A failed refetch with clients from an earlier load is passed
  // over, so the list remains usable. Loading must be ruled out before the length is read.
  function emptyText() {
    if (error && !clients) return <LoadFailed inline what="Clients" onRetry={refetch} busy={isFetching} />
    if (!clients) {
      return (
        <span className="flex items-center justify-center gap-2">
          <Spinner /> Loading clients…
        </span>
      )
    }
    if (clients.length === 0) return 'No clients found'
    // Say there are three clients and all are in withoutIds: find('') is empty, so noneLeft is
    // shown whatever was typed. With answersSearch and "an" in the field, noMatch is shown
    // instead. Spaces alone do not count as a search.
    const isNobodyLeft = find('').length === 0 && !(answersSearch && search.trim())
    return isNobodyLeft ? noneLeft : noMatch
  }

  return (
    <SearchList
      label="Search clients"
      placeholder="Search clients..."
      search={search}
      onSearchChange={setSearch}
      find={find}
      getKey={(client) => client.id}
      onPick={onPick}
      rowHeight={48}
      empty={emptyText()}
      className="h-80 overflow-hidden rounded-control border border-border"
      renderItem={(client) => (
        <>
          {mark?.(client)}
          <Avatar src={client.avatar_url} name={client.full_name} initials={initialsOf(client.full_name, '?')} />
          <span className="wrap-anywhere min-w-0">
            <span className="block font-medium text-sm">{client.full_name}</span>
            <span className="block text-muted-foreground text-xs">{contactOf(client)}</span>
          </span>
        </>
      )}
    />
  )
}
