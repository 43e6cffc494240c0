/*
 * Lists accounts in a sortable, paged table whose rows lead to the account's page. The parent owns
 * the query, the sort and the page number; this code only displays them and reports clicks back.
 * Nothing is sorted or cut here, so the rows appear as the query delivers them.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Link, useNavigate } from 'react-router'
import type { Sort } from '@/hooks/useTableSort'
import type { AdminPage } from '@/lib/admin/api'
import { accountStatusLabel, formatAgo, formatDate } from '@/lib/admin/format'
import type { AdminAccountRow } from '@/lib/admin/records'
import { formatMoney, formatNumber, formatUsd } from '@/lib/base/formats'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { InternalTag } from '../kit/Filters'
import { ListFailed } from '../kit/ListFailed'
import { StatusDot } from '../kit/StatusDot'

/**
 * `key` identifies the column, while `sort` is the name handed to the sort callback, and the two
 * can differ: the 'account' column sorts by 'name'. Status, Team and Tax form have no sort name.
 */
const COLUMNS: AdminTableColumn<AdminAccountRow>[] = [
  {
    key: 'account',
    header: 'Account',
    sort: 'name',
    // The name is a real link, so it can be opened in a new tab. Its click must not bubble, or the
    // row's handler would navigate a second time.
    cell: (row) => (
      <div className="min-w-40 max-w-80">
        <p className="wrap-anywhere font-medium">
          <Link to={`/admin/accounts/${row.id}`} onClick={(event) => event.stopPropagation()}>
            {row.name}
          </Link>
          {row.is_internal && <InternalTag />}
        </p>
        <p className="wrap-anywhere text-muted-foreground text-xs">{row.owner_email || row.slug}</p>
      </div>
    ),
  },
  {
    key: 'status',
    header: 'Status',
    cell: ({ status }) => <StatusDot status={status} label={accountStatusLabel(status)} />,
  },
  { key: 'mrr', header: 'MRR', sort: 'mrr', align: 'right', cell: ({ mrr }) => formatMoney(mrr) },
  {
    key: 'clients',
    header: 'Clients',
    sort: 'clients_active',
    align: 'right',
    cell: ({ clients_active }) => formatNumber(clients_active),
  },
  { key: 'team', header: 'Team', align: 'right', cell: ({ members }) => formatNumber(members) },
  {
    key: 'ai',
    header: 'AI cost (month)',
    sort: 'ai_cost_mtd',
    align: 'right',
    cell: (row) => (
      <span className="whitespace-nowrap">
        {formatUsd(row.ai_cost_mtd)}
        <span className="text-muted-foreground"> · {formatNumber(row.ai_calls_mtd)}</span>
      </span>
    ),
  },
  {
    key: 'tax',
    header: 'Tax form',
    // The tick appears only for the exact status 'matched'. Any other status shows the form type
    // alone, and an account without a form shows 'none'.
    cell: (row) =>
      row.tax_form_type ? (
        <span className="text-xs">
          {row.tax_form_type.toUpperCase()}
          {row.tin_match_status === 'matched' && ' ✓'}
        </span>
      ) : (
        <span className="text-muted-foreground">none</span>
      ),
  },
  {
    key: 'activity',
    header: 'Last activity',
    sort: 'last_activity_at',
    cell: (row) => (
      <span className="whitespace-nowrap text-muted-foreground text-xs">{formatAgo(row.last_activity_at)}</span>
    ),
  },
  {
    key: 'created',
    header: 'Created',
    sort: 'created_at',
    cell: (row) => (
      <span className="whitespace-nowrap text-muted-foreground text-xs">{formatDate(row.created_at)}</span>
    ),
  },
]

interface AccountsTableProps {
  query: UseQueryResult<AdminPage<AdminAccountRow>>
  sort: Sort
  toggleSort: (key: string) => void
  page: number
  setPage: (page: number) => void
}

export function AccountsTable({ query, sort, toggleSort, page, setPage }: AccountsTableProps) {
  const navigate = useNavigate()
  // True only when the first load failed and there are no rows to show. If a later refetch fails,
  // the rows already loaded stay on screen.
  if (query.isLoadingError) return <ListFailed query={query} what="The accounts" />
  // Until data arrives the rows are empty and the paging is undefined. Afterwards the parent's
  // page number is spread over the one in the reply, if there is one, so the pager follows the
  // user's choice and not the response.
  return (
    <AdminTable
      columns={COLUMNS}
      rows={query.data?.data ?? []}
      rowKey={({ id }) => id}
      loading={query.isPending}
      empty="No accounts match."
      onRowClick={({ id }) => navigate(`/admin/accounts/${id}`)}
      sort={sort}
      onSort={toggleSort}
      page={query.data && { ...query.data.meta, page, onChange: setPage }}
    />
  )
}
