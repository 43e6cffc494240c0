/*
 * Lists the recorded events in a paged table that can be narrowed by text, origin, action,
 * account, actor and days. The filters and the page number are held by useUrlFilters and go
 * together into one query. Its reply brings the rows and also the meta, which feeds the subtitle,
 * the paging and the choices of two filters. Until the first reply the meta is undefined, and each
 * of these has its own answer to that.
 */
import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { AdminLayout } from '@/components/admin/AdminLayout'
import { AdminTable, type AdminTableColumn } from '@/components/admin/kit/AdminTable'
import { EventDetails, hasDetails } from '@/components/admin/kit/EventDetails'
import { ChoiceFilter, DayFilters, Filters, SearchFilter } from '@/components/admin/kit/Filters'
import { ListFailed } from '@/components/admin/kit/ListFailed'
import { operatorPage } from '@/components/admin/operatorPage'
import { Button } from '@/components/ui/Button'
import { useUrlFilters } from '@/hooks/admin/useUrlFilters'
import { auditQuery } from '@/lib/admin/cache'
import { formatDateTime } from '@/lib/admin/format'
import type { AuditEvent } from '@/lib/admin/records'
import { cn } from '@/lib/base/classes'
import { formatNumber } from '@/lib/base/formats'

/**
 * Kept outside the component, so the table gets the same array at every render. The cells depend
 * on nothing but their event.
 */
const COLUMNS: AdminTableColumn<AuditEvent>[] = [
  {
    key: 'when',
    header: 'When',
    cell: ({ created_at }) => <span className="whitespace-nowrap">{formatDateTime(created_at)}</span>,
  },
  {
    key: 'origin',
    header: 'Origin',
    // Only the origin 'admin' gets the stronger colour; any other value is muted but still shown
    // as it came.
    cell: ({ origin }) => (
      <span
        className={cn(
          'text-micro uppercase tracking-wider',
          origin === 'admin' ? 'text-primary dark:text-foreground' : 'text-muted-foreground',
        )}
      >
        {origin}
      </span>
    ),
  },
  { key: 'actor', header: 'Actor', cell: ({ actor_name }) => actor_name ?? 'system' },
  {
    key: 'account',
    header: 'Account',
    // An event without an org_id belongs to no account and reads "platform". Where the account is
    // known but its name is null or empty, the id stands in as the text of the link.
    cell: ({ org_id, org_name }) =>
      org_id ? (
        <Link to={`/admin/accounts/${org_id}`} className="wrap-anywhere text-primary dark:underline">
          {org_name || org_id}
        </Link>
      ) : (
        <span className="text-muted-foreground">platform</span>
      ),
  },
  {
    key: 'action',
    header: 'Action',
    mobileFull: true,
    cell: ({ action }) => <span className="font-medium">{action}</span>,
  },
  {
    key: 'entity',
    header: 'Entity',
    // The first eight characters are enough to recognise an id: 'a1b2c3d4-e5f6' is shown as
    // 'a1b2c3d4'. A missing id becomes an empty text first, as String(null) would otherwise print
    // "null".
    cell: ({ entity_type, entity_id }) => (
      <span className="text-muted-foreground">
        {entity_type} {String(entity_id ?? '').slice(0, 8)}
      </span>
    ),
  },
  {
    key: 'detail',
    header: 'Detail',
    mobileFull: true,
    // Asking hasDetails first avoids a "show" that would unfold nothing.
    cell: (event) =>
      hasDetails(event) ? (
        <details className="max-w-md">
          <summary className="cursor-pointer whitespace-nowrap text-muted-foreground text-xs">show</summary>
          <EventDetails event={event} />
        </details>
      ) : (
        '-'
      ),
  },
]

/** Who did what on the platform. */
export default operatorPage(function Audit() {
  // org_id and actor have no field of their own on this page, so their values arrive through the
  // address. While either is set, a button appears that empties both in one change.
  const { filters, page, change, setPage } = useUrlFilters('q', 'origin', 'action', 'org_id', 'actor', 'from', 'to')
  // isLoadingError, used further down, is true only if the first load failed. When a later refetch
  // fails, the rows already loaded stay on the screen instead of giving way to the error.
  const query = useQuery(auditQuery({ ...filters, page }))
  const { data: events = [], meta } = query.data ?? {}

  return (
    <AdminLayout
      title="Audit log"
      subtitle={
        meta
          ? `${formatNumber(meta.total)} ${meta.total === 1 ? 'event matches' : 'events match'}`
          : 'Every recorded event on the platform'
      }
    >
      <div>
        <Filters>
          <SearchFilter
            placeholder="Action, entity id, account, actor"
            value={filters.q}
            onChange={(q) => change({ q })}
          />
          <ChoiceFilter
            label="Origin"
            all="Any origin"
            options={choices(
              meta?.origins.map(({ origin, n }) => [origin, n]),
              filters.origin,
            )}
            value={filters.origin}
            onChange={(origin) => change({ origin })}
          />
          <ChoiceFilter
            label="Action"
            all="Any action"
            options={choices(
              meta?.actions.map(({ action, n }) => [action, n]),
              filters.action,
            )}
            value={filters.action}
            onChange={(action) => change({ action })}
          />
          <DayFilters from={filters.from} to={filters.to} onChange={change} />
          {(filters.org_id || filters.actor) && (
            <Button variant="outline" size="sm" onClick={() => change({ org_id: '', actor: '' })}>
              Clear account / actor
            </Button>
          )}
        </Filters>
        {query.isLoadingError ? (
          <ListFailed query={query} what="The events" />
        ) : (
          <AdminTable
            dense
            columns={COLUMNS}
            rows={events}
            rowKey={({ id }) => id}
            loading={query.isPending}
            page={meta && { ...meta, page, onChange: setPage }}
          />
        )}
      </div>
    </AdminLayout>
  )
})

/** What can be chosen, with how often it occurs. The current choice stays, also before the first reply. */
function choices(counts: [string, number][] = [], chosen: string) {
  // Counts are missing before the first reply and default to an empty list. An entry ['login', 12]
  // becomes the value 'login' with the label "login (12)".
  const options = counts.map(([value, count]) => ({ value, label: `${value} (${count})` }))
  // A filter can hold a value the reply doesn't count. With 'export' chosen and only 'login'
  // counted, 'export' is put in front without a number; otherwise the select would have no option
  // for its own value. An empty choice needs no such entry.
  const isListed = !chosen || options.some(({ value }) => value === chosen)
  return isListed ? options : [{ value: chosen, label: chosen }, ...options]
}
