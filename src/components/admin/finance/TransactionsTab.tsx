/*
 * Shows the recorded transactions as a filtered, paged table with a CSV download. The filters and
 * the page come from one URL-backed hook and feed both the list query and the download address, so
 * the file follows the filters on screen. Changing a filter goes through that hook and not local
 * state; the next render then builds a new query from it. The answer brings the rows along with
 * meta, which holds the paid total and the paging details.
 */
import { useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { Link } from 'react-router'
import { Button } from '@/components/ui/Button'
import { fileQuery, useServerFile } from '@/hooks/admin/useServerFile'
import { useUrlFilters } from '@/hooks/admin/useUrlFilters'
import { transactionsQuery } from '@/lib/admin/cache'
import { formatDate, titleCase } from '@/lib/admin/format'
import { type FinanceTransaction, TRANSACTION_KINDS, TRANSACTION_STATUSES } from '@/lib/admin/records'
import { cn } from '@/lib/base/classes'
import { formatMoney } from '@/lib/base/formats'
import { browserTimeZone } from '@/lib/base/timeZones'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { ChoiceFilter, DayFilters, Filters, InternalTag, SearchFilter } from '../kit/Filters'
import { ListFailed } from '../kit/ListFailed'
import { StatusDot } from '../kit/StatusDot'

const COLUMNS: AdminTableColumn<FinanceTransaction>[] = [
  {
    key: 'paid',
    header: 'Paid',
    cell: ({ paid_at }) => <span className="whitespace-nowrap text-xs">{formatDate(paid_at)}</span>,
  },
  {
    key: 'account',
    header: 'Account',
    // Links by account id, so the link doesn't depend on the name shown.
    cell: ({ org_id, org_name, is_internal }) => (
      <Link to={`/admin/accounts/${org_id}`} className="wrap-anywhere text-primary dark:underline">
        {org_name}
        {is_internal && <InternalTag />}
      </Link>
    ),
  },
  { key: 'kind', header: 'Kind', cell: ({ kind }) => titleCase(kind) },
  { key: 'description', header: 'Description', mobileFull: true, cell: ({ description }) => description || '-' },
  {
    key: 'amount',
    header: 'Amount',
    align: 'right',
    // A missing or empty currency counts as EUR, and codes are upper-cased first, so "usd" is
    // formatted as "USD". Amounts below zero turn red; zero does not.
    cell: ({ amount, currency }) => (
      <span className={cn(amount < 0 && 'text-destructive')}>
        {formatMoney(amount, (currency || 'EUR').toUpperCase())}
      </span>
    ),
  },
  { key: 'status', header: 'Status', cell: ({ status }) => <StatusDot status={status} /> },
  {
    key: 'via',
    header: 'Via',
    mobileFull: true,
    // Empty parts are dropped before joining, so a transaction without a reference shows just the
    // provider, with no stray dot.
    cell: ({ provider, provider_ref }) => (
      <span className="text-muted-foreground">{[provider, provider_ref].filter(Boolean).join(' · ')}</span>
    ),
  },
  {
    key: 'by',
    header: 'By',
    // With no name recorded, the entry is credited to "system".
    cell: ({ recorded_by_name }) => <span className="text-muted-foreground">{recorded_by_name || 'system'}</span>,
  },
]

/**
 * The raw value is what goes into the filter; title case is for display alone.
 */
const optionsOf = (values: readonly string[]) => values.map((value) => ({ value, label: titleCase(value) }))

export function TransactionsTab() {
  // The names listed here are the filters this tab handles. A new filter has to be added here and
  // also to the download parameters below, which are spelled out one by one.
  const { filters, page, change, setPage } = useUrlFilters('kind', 'status', 'q', 'from', 'to')
  // The page joins the filters as a query argument, so moving to another page asks for other rows.
  const query = useQuery(transactionsQuery({ ...filters, page }))
  const file = useServerFile()
  // Until data arrives rows is an empty array and meta is undefined, which is why meta is read
  // with optional chaining further down.
  const { data: rows = [], meta } = query.data ?? {}
  const { kind, status, q, from, to } = filters
  // Carries the same filters as the list but no page, so the request isn't tied to the page on
  // screen. The browser's time zone goes along because the server can't know it otherwise.
  const asked = { format: 'csv', kind, status, q, from, to, time_zone: browserTimeZone() }
  // Rebuilt on render, so a click on CSV uses the filters as they stand at that moment.
  const url = `/admin/finance/transactions?${fileQuery(asked)}`

  // The error view replaces the table only when the first load fails. If a later refetch fails,
  // the rows already loaded stay on screen. Paging controls are passed on once meta exists, with
  // the page taken from the URL hook overriding a page in meta.
  return (
    <div className="min-w-0">
      <Filters>
        <SearchFilter
          placeholder="Account, description, reference"
          value={q}
          onChange={(next) => change({ q: next })}
        />
        <ChoiceFilter
          label="Kind"
          all="All kinds"
          options={optionsOf(TRANSACTION_KINDS)}
          value={kind}
          onChange={(next) => change({ kind: next })}
        />
        <ChoiceFilter
          label="Status"
          all="Any status"
          options={optionsOf(TRANSACTION_STATUSES)}
          value={status}
          onChange={(next) => change({ status: next })}
        />
        <DayFilters from={from} to={to} onChange={change} />
        <span className="ml-auto text-muted-foreground text-sm">
          Paid in view{meta?.with_internal && ', internal accounts included'}:{' '}
          <span className="text-foreground tabular-nums">{formatMoney(meta?.sum_paid)}</span>
        </span>
        <Button
          variant="outline"
          size="sm"
          busy={file.isPending}
          onClick={() => file.mutate({ url, name: 'kalvoro-transactions.csv' })}
        >
          <Download />
          CSV
        </Button>
      </Filters>
      {query.isLoadingError ? (
        <ListFailed query={query} what="The transactions" />
      ) : (
        <AdminTable
          dense
          columns={COLUMNS}
          rows={rows}
          rowKey={({ id }) => id}
          loading={query.isPending}
          empty="No transactions recorded."
          page={meta && { ...meta, page, onChange: setPage }}
        />
      )}
    </div>
  )
}
