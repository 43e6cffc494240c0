/*
 * Sums up an account in a row of figures taken from its subscription, usage, members and AI
 * totals. Everything comes from the one account record.
 */
import { formatDate } from '@/lib/admin/format'
import type { AdminAccountView } from '@/lib/admin/records'
import { formatMoney, formatNumber, formatUsd } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { StatTile } from '../kit/StatTile'

/**
 * Usage values are loosely typed, so anything that is not a number counts as 0 and is not passed
 * to the formatter.
 */
const countOf = (value: unknown) => (typeof value === 'number' ? value : 0)

export function AccountTiles({ account: { org, subscription, usage, members, ai } }: { account: AdminAccountView }) {
  // Object() turns a missing breakdown into {}, which gives no entries and the hint 'none'. {
  // active: 3, archived: 2 } reads '3 active, 2 archived'.
  const byStatus = Object.entries(Object(usage.clients_by_status) as Record<string, number>)
  const { cost_usd, calls, failures } = ai.last_30d
  return (
    <div className="grid grid-cols-2 gap-3 md:grid-cols-4 xl:grid-cols-6">
      <StatTile label="MRR" value={formatMoney(subscription.mrr)} />
      <StatTile
        label="Clients"
        value={formatNumber(countOf(usage.clients))}
        hint={byStatus.map(([status, count]) => `${count} ${status}`).join(', ') || 'none'}
      />
      <StatTile
        label="Team"
        value={formatNumber(members.filter(({ role }) => role !== 'client').length)}
        hint={`${pluralize(members.length, 'member')} in total`}
      />
      <StatTile
        label="AI cost, 30 days"
        value={formatUsd(cost_usd)}
        hint={`${formatNumber(calls)} calls, ${failures} failed`}
      />
      <StatTile
        label="Created"
        value={formatDate(org.created_at)}
        hint={org.account_source === 'admin' ? 'opened by admin' : 'self-serve'}
      />
    </div>
  )
}
