/*
 * Lists what each account's AI calls cost in a period, as a paged table with rows that open into a
 * breakdown. The panel loads the totals of all accounts at once, moves the account named in the
 * address to the top and cuts the list into pages. It also holds the id of the open row, so at
 * most one is open at a time. An open row mounts a component that loads that account's figures by
 * coach and by feature.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, ChevronRight } from 'lucide-react'
import { Fragment, useState } from 'react'
import { useSearchParams } from 'react-router'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import type { AiAccountUsage } from '@/lib/admin/ai/records'
import { aiOrgUsageQuery, aiUsageQuery } from '@/lib/admin/cache'
import { cn } from '@/lib/base/classes'
import type { DayRange } from '@/lib/base/dates'
import { formatNumber, formatUsd } from '@/lib/base/formats'
import { AdminQuery } from '../kit/AdminQuery'
import { PagingBar, useRowsInPages } from '../kit/PagingBar'

/** On phones an account's name stands above its figures. */
const ROW = 'border-border border-b phone:grid phone:grid-cols-4'
/**
 * A row has five cells but the phone grid has four columns. The name fills a whole line, which
 * leaves the next line for calls, failures, tokens and cost.
 */
const NAME_CELL = 'px-3 py-2 text-left phone:col-span-4 phone:pb-0'

/** What each account's AI calls cost; a click shows whose and for what. */
export function AiAccountsPanel(range: DayRange) {
  // The address can name an account as org_id; without it asked is null, no row is moved and none
  // starts open.
  const [params] = useSearchParams()
  const asked = params.get('org_id')
  // The address only sets the starting value: the account it names is open on the first render,
  // and later changes of the address don't move the open row. Clicking the open row sets null,
  // clicking another replaces the id.
  const [expanded, setExpanded] = useState(asked)
  const query = useQuery(aiUsageQuery(range))
  // The account that a link asks for stands first, so that no page hides it.
  const isAsked = ({ org_id }: AiAccountUsage) => Number(org_id === asked)
  // The asked account counts 1 and the others 0, so b minus a puts it first. The sort is stable,
  // so the rest keep the order they came in: A, B, C with C asked for becomes C, A, B. toSorted
  // returns a copy, which matters because the original array belongs to the query cache and must
  // not be reordered in place.
  const orgs = (query.data?.orgs ?? []).toSorted((a, b) => isAsked(b) - isAsked(a))
  // Paging has to come after the sorting, or the asked account could land on a later page. The
  // hook stands outside the render function below because hooks must run on every render; while
  // the query loads it gets an empty list.
  const { shown, page } = useRowsInPages(orgs)
  return (
    <AdminQuery query={query} what="The usage of the accounts">
      {() =>
        orgs.length === 0 ? (
          <Card className="p-4 text-muted-foreground text-sm">No AI calls in this period.</Card>
        ) : (
          <div className="flex flex-col gap-3">
            <Card className="relative overflow-x-auto">
              <table className="w-full text-dense phone:block">
                <thead className="text-muted-foreground text-xs phone:block">
                  <tr className={ROW}>
                    <th className={cn(NAME_CELL, 'font-medium')}>Account</th>
                    {['Calls', 'Failed', 'Tokens', 'Cost'].map((title) => (
                      <th key={title} className="px-3 py-2 text-right font-medium">
                        {title}
                      </th>
                    ))}
                  </tr>
                </thead>
                <tbody className="phone:block">
                  {shown.map((org) => (
                    <AccountRow
                      key={org.org_id}
                      org={org}
                      range={range}
                      isExpanded={org.org_id === expanded}
                      onToggle={() => setExpanded((last) => (last === org.org_id ? null : org.org_id))}
                    />
                  ))}
                </tbody>
              </table>
            </Card>
            <PagingBar {...page} />
          </div>
        )
      }
    </AdminQuery>
  )
}

interface AccountRowProps {
  org: AiAccountUsage
  /**
   * Handed on to the breakdown, so that it covers the same days as the totals in the row.
   */
  range: DayRange
  isExpanded: boolean
  /**
   * Opens this row or closes it. The panel decides which, since it knows the row that is open now.
   */
  onToggle: () => void
}

/**
 * Draws one account as one table row, or two when it is open. The breakdown is mounted only while
 * the row is open, so its figures aren't requested for accounts that nobody opens.
 */
function AccountRow({ org, range, isExpanded, onToggle }: AccountRowProps) {
  const Chevron = isExpanded ? ChevronDown : ChevronRight
  // A Fragment is used because a table body may not have a div around its rows. The button has no
  // handler of its own: its click, also from the keyboard, bubbles up to the row's onClick. A
  // second handler on the button would toggle twice and leave the row as it was. The breakdown's
  // cell spans 5 columns, the name and four figures.
  return (
    <Fragment>
      <tr className={cn(ROW, 'cursor-pointer hover:bg-accent/40')} onClick={onToggle}>
        <td className={NAME_CELL}>
          <button
            type="button"
            aria-expanded={isExpanded}
            className="flex items-center gap-1.5 text-left touch:min-h-9"
          >
            <Chevron className="size-4 shrink-0 text-muted-foreground" aria-hidden />
            <span className="wrap-anywhere">{org.org_name || org.org_id}</span>
          </button>
        </td>
        <td className="px-3 py-2 text-right tabular-nums">{formatNumber(org.calls)}</td>
        <td className="px-3 py-2 text-right tabular-nums">
          {org.failures > 0 ? (
            <span className="text-destructive">{formatNumber(org.failures)}</span>
          ) : (
            <span className="text-muted-foreground">-</span>
          )}
        </td>
        <td className="px-3 py-2 text-right tabular-nums">{formatNumber(org.total_tokens)}</td>
        <td className="px-3 py-2 text-right font-semibold tabular-nums">{formatUsd(org.cost_usd)}</td>
      </tr>
      {isExpanded && (
        <tr className="border-border border-b bg-muted/30 phone:block">
          <td colSpan={5} className="p-4 phone:block">
            <AiAccountBreakdown orgId={org.org_id} range={range} />
          </td>
        </tr>
      )}
    </Fragment>
  )
}

/**
 * Loads and shows one account's costs, split once by coach and once by feature.
 */
function AiAccountBreakdown({ orgId, range }: { orgId: string; range: DayRange }) {
  const query = useQuery(aiOrgUsageQuery(orgId, range))
  // The error is tested before the data, so after a failed refetch the message replaces figures
  // that may still be cached. Retry runs the same query again.
  if (query.isError) return <LoadFailed inline what="The breakdown" error={query.error} onRetry={query.refetch} />
  if (!query.data) return <Spinner label="Loading" />
  const { by_user, by_feature } = query.data
  // A coach without a name is listed by email, and a row with neither as 'unattributed'. Using ||
  // instead of ?? makes empty strings fall through as well. The count of failures appears only
  // next to features that have some.
  return (
    <div className="grid gap-6 text-dense lg:grid-cols-2">
      <div>
        <h3 className="mb-1 font-medium text-xs">Per coach</h3>
        <ul>
          {by_user.map(({ user_id, user_name, email, calls, cost_usd }) => (
            <li key={user_id} className="flex justify-between gap-3 py-0.5">
              <span className="wrap-anywhere">{user_name || email || 'unattributed'}</span>
              <span className="shrink-0 text-muted-foreground tabular-nums">
                {formatNumber(calls)} · {formatUsd(cost_usd)}
              </span>
            </li>
          ))}
        </ul>
      </div>
      <div>
        <h3 className="mb-1 font-medium text-xs">Per feature</h3>
        <ul>
          {by_feature.map(({ feature, failures, cost_usd }) => (
            <li key={feature} className="flex justify-between gap-3 py-0.5">
              <span>
                {feature}
                {failures > 0 && <span className="text-destructive"> ({formatNumber(failures)} failed)</span>}
              </span>
              <span className="shrink-0 text-muted-foreground tabular-nums">{formatUsd(cost_usd)}</span>
            </li>
          ))}
        </ul>
      </div>
    </div>
  )
}
