/*
 * Shows the platform's income as figures above three tabs. One summary query feeds the figures,
 * the trends and the top accounts, while the transactions tab is rendered without any of it. The
 * checkbox in the header is part of that query, so ticking it replaces the whole summary at once.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { AdminLayout } from '@/components/admin/AdminLayout'
import { FinanceFigures } from '@/components/admin/finance/FinanceFigures'
import { FinanceTrends } from '@/components/admin/finance/FinanceTrends'
import { TopAccounts } from '@/components/admin/finance/TopAccounts'
import { TransactionsTab } from '@/components/admin/finance/TransactionsTab'
import { AdminQuery } from '@/components/admin/kit/AdminQuery'
import { operatorPage } from '@/components/admin/operatorPage'
import { Checkbox } from '@/components/ui/Checkbox'
import { Label } from '@/components/ui/Label'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { financeSummaryQuery } from '@/lib/admin/cache'

/** What the platform earns. */
export default operatorPage(function Finance() {
  // Internal accounts are left out until the operator asks for them. The checkbox may also report
  // 'indeterminate', which is a truthy text; comparing with true keeps the state a plain boolean.
  const [includeInternal, setIncludeInternal] = useState(false)
  // Lives in the page, above AdminQuery, so the operator stays on the same tab even if the content
  // is unmounted while the other summary loads.
  const [tab, setTab] = useState('trends')
  const summary = useQuery(financeSummaryQuery(includeInternal))
  return (
    <AdminLayout
      title="Finance"
      subtitle="Collected money is what was recorded as paid."
      actions={
        <Label className="flex items-center gap-2">
          <Checkbox checked={includeInternal} onCheckedChange={(checked) => setIncludeInternal(checked === true)} />
          Include internal accounts
        </Label>
      }
    >
      <AdminQuery query={summary} what="The figures">
        {(data) => (
          <>
            <FinanceFigures summary={data} />
            <Tabs value={tab} onValueChange={setTab}>
              <TabsList>
                <TabsTrigger value="trends">Trends</TabsTrigger>
                <TabsTrigger value="accounts">Accounts</TabsTrigger>
                <TabsTrigger value="transactions">Transactions</TabsTrigger>
              </TabsList>
              <TabsContent value="trends">
                <FinanceTrends series={data.series} />
              </TabsContent>
              <TabsContent value="accounts">
                <TopAccounts accounts={data.top_accounts} />
              </TabsContent>
              <TabsContent value="transactions">
                <TransactionsTab />
              </TabsContent>
            </Tabs>
          </>
        )}
      </AdminQuery>
    </AdminLayout>
  )
})
