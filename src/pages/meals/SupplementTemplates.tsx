/*
 * Shows supplement templates and saved supplements behind two tabs. The templates are loaded here
 * and handed to their list together with what else the hook returns; if loading fails, a card with
 * a retry takes the place of the list. The editor of the saved supplements gets nothing from this
 * page and is mounted only while its tab is chosen.
 */
import { useState } from 'react'
import { SupplementLibraryEditor } from '@/components/meals/supplements/SupplementLibraryEditor'
import { SupplementTemplateList } from '@/components/meals/supplements/SupplementTemplateList'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageHeader } from '@/components/ui/PageHeader'
import { PageSkeleton } from '@/components/ui/PageSkeleton'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useSupplementTemplates } from '@/hooks/meals/useSupplementPlans'

/** Supplement protocols for clients, and the saved supplements that they are made of. */
export default function SupplementTemplates() {
  // While this loads, the skeleton stands in for the tabs too. An error affects only the templates
  // tab, so the saved supplements stay within reach.
  const library = useSupplementTemplates()
  // Kept in the component alone, so the page opens with the templates each time it is mounted.
  const [tab, setTab] = useState('templates')

  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader title="Supplement Templates" subtitle="Create and manage supplement protocols" />
      {library.isLoading ? (
        <PageSkeleton />
      ) : (
        <div className="relative flex flex-col gap-4 phone:gap-3">
          <Tabs value={tab} onValueChange={setTab}>
            <TabsList>
              <TabsTrigger value="templates">Templates</TabsTrigger>
              <TabsTrigger value="library">My Supplements</TabsTrigger>
            </TabsList>
          </Tabs>
          {tab === 'library' && <SupplementLibraryEditor />}
          {tab === 'templates' && library.error && (
            <Card>
              <LoadFailed what="Supplement templates" error={library.error} onRetry={library.refetch} />
            </Card>
          )}
          {tab === 'templates' && !library.error && <SupplementTemplateList library={library} />}
        </div>
      )}
    </div>
  )
}
