/*
 * Shows the cost and the use of AI for a chosen range of days, as figures above a row of tabs. The
 * range goes into the insights query, and the reply is handed to the figures and to the tabs that
 * need it. Other tabs receive the range itself, or nothing. The tabs stand inside the callback of
 * AdminQuery, so even those that use no insights appear only once it has called back with them.
 */
import { useQuery } from '@tanstack/react-query'
import { AdminLayout } from '@/components/admin/AdminLayout'
import { AiAccountsPanel } from '@/components/admin/ai/AiAccountsPanel'
import { AiCallLogPanel } from '@/components/admin/ai/AiCallLogPanel'
import { AiErrorsTab } from '@/components/admin/ai/AiErrorsTab'
import { AiFeatureHealthPanel } from '@/components/admin/ai/AiFeatureHealthPanel'
import { AiFeaturesTab } from '@/components/admin/ai/AiFeaturesTab'
import { AiFigures } from '@/components/admin/ai/AiFigures'
import { AiKeysPanel } from '@/components/admin/ai/AiKeysPanel'
import { AiModelsTab } from '@/components/admin/ai/AiModelsTab'
import { AiModelTiersPanel } from '@/components/admin/ai/AiModelTiersPanel'
import { AiPricingTab } from '@/components/admin/ai/AiPricingTab'
import { AdminQuery } from '@/components/admin/kit/AdminQuery'
import { DayFilters } from '@/components/admin/kit/Filters'
import { operatorPage } from '@/components/admin/operatorPage'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useAiRange } from '@/hooks/admin/useAiRange'
import type { AiInsights } from '@/lib/admin/ai/records'
import { aiInsightsQuery } from '@/lib/admin/cache'
import type { DayRange } from '@/lib/base/dates'

/**
 * The argument each tab's render function is called with. A tab picks out the part it needs: the
 * call log takes the range, the pricing takes the insights, and the tiers take neither.
 */
interface TabProps {
  range: DayRange
  insights: AiInsights
}

/**
 * Read twice by the page, once for the buttons and once for the panels, so the two can't drift
 * apart. The order here is the order on the screen, and each value has to be unique because it
 * links a button to its panel. Content is given as a function since range and insights exist only
 * while the page renders. Renaming 'models' also means changing the defaultValue of Tabs.
 */
const TABS = [
  { value: 'models', label: 'Models', render: ({ insights }: TabProps) => <AiModelsTab insights={insights} /> },
  { value: 'features', label: 'Features', render: ({ insights }: TabProps) => <AiFeaturesTab insights={insights} /> },
  { value: 'accounts', label: 'Accounts', render: ({ range }: TabProps) => <AiAccountsPanel {...range} /> },
  { value: 'health', label: 'Feature health', render: () => <AiFeatureHealthPanel /> },
  { value: 'errors', label: 'Errors', render: ({ insights }: TabProps) => <AiErrorsTab insights={insights} /> },
  { value: 'calls', label: 'Call log', render: ({ range }: TabProps) => <AiCallLogPanel {...range} /> },
  { value: 'pricing', label: 'Pricing', render: ({ insights }: TabProps) => <AiPricingTab insights={insights} /> },
  { value: 'tiers', label: 'Tiers', render: () => <AiModelTiersPanel /> },
  { value: 'keys', label: 'Keys', render: () => <AiKeysPanel /> },
]

/** What the platform's AI calls cost, and which models answer them. Nothing of it is shown to coaches. */
export default operatorPage(function AiUsage() {
  const { range, change } = useAiRange()
  // A change of the days gives another query, so the figures and every tab built from insights
  // follow the range together.
  const query = useQuery(aiInsightsQuery(range))
  return (
    <AdminLayout
      title="AI usage and models"
      subtitle="Provider costs in US dollars. Coaches never see these figures."
      actions={<DayFilters {...range} onChange={change} />}
    >
      <AdminQuery query={query} what="The AI figures">
        {(insights) => (
          <>
            <AiFigures insights={insights} />
            <Tabs defaultValue="models">
              <TabsList>
                {TABS.map(({ value, label }) => (
                  <TabsTrigger key={value} value={value}>
                    {label}
                  </TabsTrigger>
                ))}
              </TabsList>
              {TABS.map(({ value, render }) => (
                <TabsContent key={value} value={value}>
                  {render({ range, insights })}
                </TabsContent>
              ))}
            </Tabs>
          </>
        )}
      </AdminQuery>
    </AdminLayout>
  )
})
