/*
 * Draws the lower part of the overview: latest accounts, top AI spend, recent admin activity and
 * the state of the system. OverviewLists maps each list to li elements and hands them to
 * OverviewListCard, which frames them or shows its empty text. The two account lists share
 * OverviewListRow, which links to the account; activity entries build their own li, as they link
 * nowhere. SystemCard stands apart and reads only the system part.
 */
import { Children, type ReactNode } from 'react'
import { Link } from 'react-router'
import { Card, CardTitle } from '@/components/ui/Card'
import { formatAgo, formatDate } from '@/lib/admin/format'
import type { AdminOverview } from '@/lib/admin/records'
import { cn } from '@/lib/base/classes'
import { formatNumber, formatUsd } from '@/lib/base/formats'
import { InternalTag } from '../kit/Filters'

/**
 * An action such as 'admin.plan.price_changed' reads 'plan price changed'. The prefix has to go
 * before the dots become spaces, or it would no longer match. An entry without an actor is
 * credited to 'system', and one without an organisation ends after the action.
 */
export function OverviewLists({ overview: { lists, system } }: { overview: AdminOverview }) {
  return (
    <>
      <div className="grid gap-4 md:grid-cols-2">
        <OverviewListCard title="Latest accounts" all="/admin/accounts" empty="No accounts yet.">
          {lists.latest_accounts.map((account) => (
            <OverviewListRow
              key={account.id}
              accountId={account.id}
              primary={account.name}
              secondary={account.owner_email}
              isMuted={account.is_internal}
            >
              <span className="text-muted-foreground">{formatDate(account.created_at)}</span>
            </OverviewListRow>
          ))}
        </OverviewListCard>
        <OverviewListCard title="Top AI spend this month" all="/admin/ai-usage" empty="No AI calls this month.">
          {lists.top_ai.map(({ id, name, calls, cost_usd }) => (
            <OverviewListRow key={id} accountId={id} primary={name} secondary={`${formatNumber(calls)} calls`}>
              {formatUsd(cost_usd)}
            </OverviewListRow>
          ))}
        </OverviewListCard>
      </div>
      <div className="grid items-start gap-4 md:grid-cols-3">
        <OverviewListCard
          className="md:col-span-2"
          title="Recent admin activity"
          all="/admin/audit?origin=admin"
          empty="No admin actions yet."
        >
          {lists.recent_admin_activity.map(({ id, actor_name, action, org_name, created_at }) => (
            <li key={id} className="flex items-baseline justify-between gap-3 py-2 text-dense">
              <span className="wrap-anywhere min-w-0 text-muted-foreground">
                <span className="font-medium text-foreground">{actor_name ?? 'system'}</span>{' '}
                {action.replace('admin.', '').replace(/[._]/g, ' ')}
                {org_name && ` on ${org_name}`}
              </span>
              <span className="shrink-0 text-muted-foreground text-xs">{formatAgo(created_at)}</span>
            </li>
          ))}
        </OverviewListCard>
        <SystemCard system={system} />
      </div>
    </>
  )
}

interface OverviewListCardProps {
  title: string
  /** Where the whole list is. */
  all: string
  /**
   * Stands in for the list when there are no children.
   */
  empty: string
  className?: string
  /**
   * Must be li elements, since they are placed straight into a ul.
   */
  children: ReactNode
}

/**
 * Children.count also counts null and false inside an array, so a caller has to filter out
 * unwanted rows before mapping: an array of one null would count as 1 and hide the empty text. The
 * link's aria-label adds the title because the visible text is the same 'All' on each card.
 */
const OverviewListCard = ({ title, all, empty, className, children }: OverviewListCardProps) => (
  <Card className={cn('min-w-0 p-4', className)}>
    <div className="mb-1 flex items-center justify-between gap-3">
      <CardTitle>{title}</CardTitle>
      <Link
        to={all}
        aria-label={`All: ${title}`}
        className="finger-margin relative text-primary text-xs dark:underline"
      >
        All
      </Link>
    </div>
    {Children.count(children) === 0 ? (
      <p className="py-2 text-muted-foreground text-xs">{empty}</p>
    ) : (
      <ul className="divide-y divide-border">{children}</ul>
    )}
  </Card>
)

interface OverviewListRowProps {
  /**
   * Completes the link's path. It is passed besides the key because React doesn't hand the key on
   * to the component.
   */
  accountId: string
  primary: string
  /**
   * Null leaves the second line without text.
   */
  secondary: string | null
  /** One of the operator's own accounts. */
  isMuted?: boolean
  /**
   * What stands at the right end. It keeps its width, while long names on the left are cut off.
   */
  children: ReactNode
}

const OverviewListRow = ({ accountId, primary, secondary, isMuted = false, children }: OverviewListRowProps) => (
  <li>
    <Link
      to={`/admin/accounts/${accountId}`}
      className="flex items-center justify-between gap-3 py-2 text-dense hover:text-primary touch:min-h-11"
    >
      <span className="min-w-0">
        <span className={cn('block truncate', isMuted ? 'text-muted-foreground' : 'font-medium')}>
          {primary}
          {isMuted && <InternalTag />}
        </span>
        <span className="block truncate text-muted-foreground text-xs">{secondary}</span>
      </span>
      <span className="shrink-0 text-xs tabular-nums">{children}</span>
    </Link>
  </li>
)

/**
 * A single failed job is enough to flag the queue, whereas waiting jobs never do. Missing Stripe
 * keys are flagged too; the list of AI providers is not, even when it reads 'none'.
 */
function SystemCard({ system }: Pick<AdminOverview, 'system'>) {
  const { queue_jobs, failed_jobs, stripe_configured, ai_providers } = system
  // The object maps a provider's name to whether it counts: { a: true, b: false } leaves 'a'. If
  // none is left the joined text is empty, which is falsy, so 'none' is shown.
  const providers = Object.keys(ai_providers).filter((name) => ai_providers[name])
  return (
    <Card className="flex min-w-0 flex-col gap-2 p-4">
      <CardTitle>System</CardTitle>
      <dl className="flex flex-col gap-1.5 text-dense">
        <SystemFact label="Queue" isFlagged={failed_jobs > 0}>
          {queue_jobs} waiting, {failed_jobs} failed
        </SystemFact>
        <SystemFact label="Stripe" isFlagged={!stripe_configured}>
          {stripe_configured ? 'Configured' : 'No keys'}
        </SystemFact>
        <SystemFact label="AI providers">{providers.join(', ') || 'none'}</SystemFact>
      </dl>
      <Link to="/admin/system" className="finger-margin relative self-start text-primary text-xs dark:underline">
        Full system page
      </Link>
    </Card>
  )
}

/**
 * The flag colours the value alone, not its label. The pair of dt and dd belongs inside a dl,
 * which SystemCard provides.
 */
const SystemFact = ({ label, isFlagged, children }: { label: string; isFlagged?: boolean; children: ReactNode }) => (
  <div className="flex justify-between gap-3">
    <dt className="text-muted-foreground">{label}</dt>
    <dd className={cn('text-right', isFlagged && 'font-medium text-warning')}>{children}</dd>
  </div>
)
