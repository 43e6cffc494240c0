/*
 * Shows clients with a tick each, a search once there are many, and a button that ticks or unticks
 * all that are shown. The search text is the only state held here; the ticked ids belong to the
 * caller, who gets the full next list through `onChange`. Searching narrows the rows and what the
 * button acts on, but leaves the ticks of hidden clients alone.
 */
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ClientTickRow } from '@/components/ui/ClientTickRow'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { SearchField } from '@/components/ui/SearchField'
import { toggled } from '@/lib/base/lists'
import { matchesSearch } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'

/** From here on a list is worth searching. */
const MANY_CLIENTS = 10

interface AssignFormClientsProps {
  /**
   * Just the state of loading, for the messages and the retry. The clients come separately, so the
   * caller can filter and sort them first.
   */
  query: { isPending: boolean; isLoadingError: boolean; isFetching: boolean; refetch: () => unknown }
  clients: {
    id: string
    full_name: string
    email?: string | null
    phone?: string | null
    avatar_url?: string | null
    check_in_day?: string | null
  }[]
  chosen: string[]
  onChange: (ids: string[]) => void
  showsDay: boolean
}

export function AssignFormClients({ query, clients, chosen, onChange, showsDay }: AssignFormClientsProps) {
  const [search, setSearch] = useState('')
  // Looks at the name and the email, not at the phone number.
  const shown = clients.filter((client) => matchesSearch(search, client.full_name, client.email))
  // `every` is true for an empty list, so without the check of the length a search without a match
  // would offer "Deselect All".
  const hasAll = shown.length > 0 && shown.every((client) => chosen.includes(client.id))
  const toggle = (id: string) => onChange(toggled(chosen, id))
  return (
    <section aria-label="Select Clients" className="flex min-h-0 flex-col gap-1.5">
      <div className="flex items-center justify-between gap-2">
        <h3 className="font-medium text-sm">Select Clients</h3>
        <Button
          variant="ghost"
          size="sm"
          disabled={shown.length === 0}
          onClick={() => {
            // Taking the shown ids out first keeps hidden ticks and avoids duplicates. With a, b
            // and c ticked and b and d shown, `others` is a and c, and the press gives a, c, b, d.
            // Now all shown ones are ticked, so the next press leaves a and c.
            const others = chosen.filter((id) => !shown.some((client) => client.id === id))
            onChange(hasAll ? others : [...others, ...shown.map((client) => client.id)])
          }}
        >
          {hasAll ? 'Deselect All' : 'Select All'}
        </Button>
      </div>
      {clients.length > MANY_CLIENTS && (
        <SearchField value={search} onChange={setSearch} placeholder="Search clients..." />
      )}
      <div className="-mx-2 md:max-h-72 md:overflow-y-auto">
        {query.isLoadingError ? (
          <LoadFailed inline what="Clients" className="px-2" onRetry={query.refetch} busy={query.isFetching} />
        ) : query.isPending ? (
          <p className="px-2 py-4 text-muted-foreground">Loading clients...</p>
        ) : (
          shown.length === 0 && (
            <p className="px-2 py-4 text-muted-foreground">
              {clients.length === 0 ? 'No active clients found' : 'No clients found'}
            </p>
          )
        )}
        <VirtualList
          items={shown}
          rowHeight={48}
          label="Clients"
          getKey={(client) => client.id}
          renderItem={(client) => (
            <ClientTickRow client={client} checked={chosen.includes(client.id)} onToggle={() => toggle(client.id)}>
              {showsDay && client.check_in_day && <Badge>{client.check_in_day}</Badge>}
            </ClientTickRow>
          )}
        />
      </div>
      {chosen.length > 0 && (
        <p className="text-muted-foreground text-xs">{pluralize(chosen.length, 'client')} selected</p>
      )}
    </section>
  )
}
