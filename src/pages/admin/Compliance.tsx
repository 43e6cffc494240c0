/*
 * Shows the tax report of one year, with tabs for the report, the payee forms, the settings and
 * the deadlines. The year comes from the address and decides which overview is loaded. The account
 * whose tax profile is open is kept in state on the page itself, so that two different tabs can
 * open the same dialog and it stands outside the loaded content.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { AdminLayout } from '@/components/admin/AdminLayout'
import { AdminQuery } from '@/components/admin/kit/AdminQuery'
import { operatorPage } from '@/components/admin/operatorPage'
import { PayeeFormsTab } from '@/components/admin/tax/PayeeFormsTab'
import { PayerSettingsTab } from '@/components/admin/tax/PayerSettingsTab'
import { TaxDeadlinesTab } from '@/components/admin/tax/TaxDeadlinesTab'
import { TaxProfileDialog } from '@/components/admin/tax/TaxProfileDialog'
import { TaxReportTab } from '@/components/admin/tax/TaxReportTab'
import { TaxTiles } from '@/components/admin/tax/TaxTiles'
import { ChoiceSelect } from '@/components/ui/Select'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useUrlFilters } from '@/hooks/admin/useUrlFilters'
import { taxOverviewQuery } from '@/lib/admin/cache'

/**
 * Counted back from the current year and including it: in 2026 the select offers 2026, 2025, 2024
 * and 2023.
 */
const SHOWN_YEARS = 4

/** US information returns about the accounts that take client payments. */
export default operatorPage(function Compliance() {
  const { filters, change } = useUrlFilters('year', 'org')
  // An org in the address opens its profile at the first render. It is only a starting value:
  // profiles opened from the tabs change this state and leave the address alone.
  const [openProfile, setOpenProfile] = useState(filters.org)
  // Held here and not inside Tabs, so the chosen tab survives if the content is unmounted while
  // another year loads.
  const [tab, setTab] = useState('report')
  const thisYear = new Date().getFullYear()
  // An empty year gives 0 and an unreadable one gives NaN; both are falsy and fall back to the
  // current year.
  const year = Number(filters.year) || thisYear
  const query = useQuery(taxOverviewQuery(year))
  // A year from the address may lie outside this list. The Set in the select then adds it at the
  // end, say 2019 after 2023, and drops it if it is already listed.
  const years = Array.from({ length: SHOWN_YEARS }, (_, back) => thisYear - back)

  // The address has to be cleared as well, or a reload would open the same profile again.
  function closeProfile() {
    setOpenProfile('')
    if (filters.org) change({ org: '' })
  }

  // The key on the dialog mounts a fresh one for each account, so nothing typed for one account
  // carries over to the next.
  return (
    <AdminLayout
      title="IRS compliance"
      subtitle="US information returns (1099-K, 1099-NEC, 1042-S), payee documentation (W-9, W-8BEN-E) and TIN matching. Not tax advice: confirm obligations with a US CPA."
      actions={
        <ChoiceSelect
          aria-label="Tax year"
          className="w-28"
          value={String(year)}
          options={[...new Set([...years, year])].map((one) => ({ value: String(one), label: String(one) }))}
          onChange={(next) => change({ year: next })}
        />
      }
    >
      <AdminQuery query={query} what="The tax report">
        {(overview) => (
          <>
            <TaxTiles overview={overview} year={year} />
            <Tabs value={tab} onValueChange={setTab}>
              <TabsList>
                <TabsTrigger value="report">1099 report {year}</TabsTrigger>
                <TabsTrigger value="profiles">Payee forms (W-9 / W-8)</TabsTrigger>
                <TabsTrigger value="setup">Setup and channel</TabsTrigger>
                <TabsTrigger value="deadlines">Deadlines</TabsTrigger>
              </TabsList>
              <TabsContent value="report">
                <TaxReportTab report={overview.report} onOpenProfile={setOpenProfile} />
              </TabsContent>
              <TabsContent value="profiles">
                <PayeeFormsTab onOpenProfile={setOpenProfile} />
              </TabsContent>
              <TabsContent value="setup">
                <PayerSettingsTab overview={overview} />
              </TabsContent>
              <TabsContent value="deadlines">
                <TaxDeadlinesTab overview={overview} />
              </TabsContent>
            </Tabs>
          </>
        )}
      </AdminQuery>
      {openProfile && <TaxProfileDialog key={openProfile} orgId={openProfile} onClose={closeProfile} />}
    </AdminLayout>
  )
})
