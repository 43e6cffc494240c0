/*
 * Shows single AI calls as a filtered, paged table. The filters and the page number come from one
 * hook, are merged with the chosen days into the query, and are changed through that hook's own
 * functions. The columns are defined once outside the component and turn missing values into
 * dashes.
 */
import { useQuery } from '@tanstack/react-query'
import { Button } from '@/components/ui/Button'
import { useUrlFilters } from '@/hooks/admin/useUrlFilters'
import { AI_CALL_OUTCOMES, type AiCallRecord } from '@/lib/admin/ai/records'
import { aiCallsQuery } from '@/lib/admin/cache'
import { formatDateTime } from '@/lib/admin/format'
import type { DayRange } from '@/lib/base/dates'
import { formatCompact, formatUsd } from '@/lib/base/formats'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { ChoiceFilter, Filters, SearchFilter } from '../kit/Filters'
import { ListFailed } from '../kit/ListFailed'
import { StatusDot } from '../kit/StatusDot'

/**
 * Only null becomes a dash. A zero is formatted like any other number, so a call that cost nothing
 * can be told from one whose cost is unknown.
 */
const orDash = (value: number | null, format: (value: number) => string) => (value === null ? '-' : format(value))

const COLUMNS: AdminTableColumn<AiCallRecord>[] = [
  {
    key: 'when',
    header: 'When',
    cell: ({ created_at }) => <span className="whitespace-nowrap">{formatDateTime(created_at)}</span>,
  },
  {
    key: 'account',
    header: 'Account',
    // The filter drops a missing user name, so no separator is left hanging: 'Studio' and 'Eva'
    // give 'Studio · Eva', 'Studio' alone stays 'Studio', and with neither the cell shows '-'.
    cell: ({ org_name, user_name }) => [org_name || '-', user_name].filter(Boolean).join(' · '),
  },
  { key: 'feature', header: 'Feature', cell: ({ feature }) => feature },
  {
    key: 'model',
    header: 'Model',
    mobileFull: true,
    cell: ({ model, provider }) => (
      <span className="whitespace-nowrap phone:whitespace-normal">
        {model ?? '-'} <span className="text-muted-foreground">{provider}</span>
      </span>
    ),
  },
  { key: 'tokens', header: 'Tokens', align: 'right', cell: (row) => orDash(row.total_tokens, formatCompact) },
  { key: 'cost', header: 'Cost', align: 'right', cell: (row) => orDash(row.cost_estimate, formatUsd) },
  { key: 'ms', header: 'ms', align: 'right', cell: (row) => orDash(row.latency_ms, String) },
  {
    key: 'outcome',
    header: 'Outcome',
    // Every outcome other than 'success' gets the failed dot, while the label still names the
    // exact outcome. A null error message becomes undefined, which leaves the tooltip out.
    cell: ({ outcome, error_message }) => (
      <StatusDot
        status={outcome === 'success' ? 'success' : 'failed'}
        label={outcome}
        title={error_message ?? undefined}
      />
    ),
  },
]

const OUTCOMES = AI_CALL_OUTCOMES.map((value) => ({ value, label: value }))

export function AiCallLogPanel(range: DayRange) {
  // The account filter has no input here. It can only arrive already set, and the button that
  // clears it shows only while it is.
  const { filters, page, change, setPage } = useUrlFilters('feature', 'outcome', 'org_id')
  const query = useQuery(aiCallsQuery({ ...range, ...filters, page }))
  // Before the first answer there is no data: calls falls back to an empty list and meta stays
  // undefined, so the table gets no paging.
  const { data: calls = [], meta } = query.data ?? {}
  // isLoadingError is true only if the first load failed. When a later refetch fails, the rows
  // already loaded stay in the table instead of giving way to the error.
  return (
    <div className="min-w-0">
      <Filters>
        <SearchFilter placeholder="feature slug" value={filters.feature} onChange={(feature) => change({ feature })} />
        <ChoiceFilter
          label="Outcome"
          all="Any outcome"
          options={OUTCOMES}
          value={filters.outcome}
          onChange={(outcome) => change({ outcome })}
        />
        {filters.org_id && (
          <Button variant="outline" size="sm" onClick={() => change({ org_id: '' })}>
            Clear account filter
          </Button>
        )}
      </Filters>
      {query.isLoadingError ? (
        <ListFailed query={query} what="The calls" />
      ) : (
        <AdminTable
          dense
          columns={COLUMNS}
          rows={calls}
          rowKey={({ id }) => id}
          loading={query.isPending}
          page={meta && { ...meta, page, onChange: setPage }}
        />
      )}
    </div>
  )
}
