/*
 * Shows one account to an operator, with its status, actions, tiles and a set of tabs. The outer
 * component takes the id from the route and runs the query; until there is data it shows the
 * query's state or "Not found". Account then draws the page from the loaded record and keeps the
 * open tab in the URL, so a reload or a shared link opens the same one.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowLeft } from 'lucide-react'
import { Link, useParams } from 'react-router'
import { AdminLayout } from '@/components/admin/AdminLayout'
import { AccountActions } from '@/components/admin/accounts/AccountActions'
import { AccountActivityTab } from '@/components/admin/accounts/AccountActivityTab'
import { AccountNotesTab } from '@/components/admin/accounts/AccountNotesTab'
import { AccountOverviewTab } from '@/components/admin/accounts/AccountOverviewTab'
import { AccountTaxTab } from '@/components/admin/accounts/AccountTaxTab'
import { AccountTiles } from '@/components/admin/accounts/AccountTiles'
import { AdminQuery } from '@/components/admin/kit/AdminQuery'
import { InternalTag } from '@/components/admin/kit/Filters'
import { StatusDot } from '@/components/admin/kit/StatusDot'
import { operatorPage } from '@/components/admin/operatorPage'
import { Card } from '@/components/ui/Card'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useUrlFilters } from '@/hooks/admin/useUrlFilters'
import { accountQuery } from '@/lib/admin/cache'
import { accountStatusLabel, formatDateTime } from '@/lib/admin/format'
import type { AdminAccountView } from '@/lib/admin/records'
import { isNotFound } from '@/lib/core/apiError'

/**
 * Gives the triggers, the panels and the check of the tab in the URL, so a new tab needs only an
 * entry here. The value ends up in links, and renaming one sends old links to the overview.
 */
const TABS = [
  { value: 'overview', label: 'Overview', Content: AccountOverviewTab },
  { value: 'notes', label: 'Notes', Content: AccountNotesTab },
  { value: 'activity', label: 'Activity', Content: AccountActivityTab },
  { value: 'tax', label: 'Tax', Content: AccountTaxTab },
]

/** One coach's account, as the operator sees it. */
export default operatorPage(function AccountDetail() {
  // Both hooks run before the first return, because React needs the same hooks in the same order
  // on each render.
  const { id = '' } = useParams()
  const query = useQuery(accountQuery(id))
  // Data is checked before errors, so an account that has loaded stays on screen when a later
  // refetch fails. The key mounts Account anew for another id, so state inside the tabs and
  // actions isn't carried from one account to the next.
  if (query.data) return <Account key={id} account={query.data} />
  // Reached only without data. A missing id or a not-found error gets plain text; loading and
  // other errors are left to AdminQuery, whose child draws nothing because loaded data has
  // returned above.
  return (
    <AdminLayout title="Account">
      {!id || isNotFound(query.error) ? (
        <p className="text-muted-foreground text-sm">Not found</p>
      ) : (
        <AdminQuery query={query} what="The account">
          {() => null}
        </AdminQuery>
      )}
    </AdminLayout>
  )
})

/**
 * Mounted only with a loaded account, so it needs no loading or error state of its own.
 */
function Account({ account }: { account: AdminAccountView }) {
  const { filters, change } = useUrlFilters('tab')
  const { name, slug, status, is_internal, suspended_at, suspended_reason } = account.org
  // The URL can hold any text. A tab that isn't in TABS, or none at all, opens the overview
  // instead of leaving the page without a panel.
  const tab = TABS.some(({ value }) => value === filters.tab) ? filters.tab : 'overview'

  // The notice on suspension depends on the status alone; the reason is added only when one is
  // stored.
  return (
    <AdminLayout
      title={name}
      subtitle={
        <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
          <Link to="/admin/accounts" className="inline-flex items-center gap-1 text-primary">
            <ArrowLeft className="size-3.5" aria-hidden />
            Accounts
          </Link>
          <StatusDot status={status} label={accountStatusLabel(status)} />
          {is_internal && <InternalTag />}
          {slug}
        </span>
      }
      actions={<AccountActions account={account} />}
    >
      {status === 'suspended' && (
        <Card role="status" className="wrap-anywhere border-destructive/50 p-4 text-sm">
          Suspended {formatDateTime(suspended_at)}
          {suspended_reason && `: ${suspended_reason}`}. The account can only be read until reactivated.
        </Card>
      )}
      <AccountTiles account={account} />
      <Tabs value={tab} onValueChange={(next) => change({ tab: next })}>
        <TabsList>
          {TABS.map(({ value, label }) => (
            <TabsTrigger key={value} value={value}>
              {label}
            </TabsTrigger>
          ))}
        </TabsList>
        {TABS.map(({ value, Content }) => (
          <TabsContent key={value} value={value}>
            <Content account={account} />
          </TabsContent>
        ))}
      </Tabs>
    </AdminLayout>
  )
}
