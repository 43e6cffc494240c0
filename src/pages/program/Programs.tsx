/*
 * Lays out a page header and four tabs of demo components, with the template tab open at first.
 * The page itself holds only the search text and the chosen category, and it passes both with
 * their setters to the template library. The other three tabs take no props and share nothing with
 * it.
 */
import { Plus } from 'lucide-react'
import { useState } from 'react'
import { type CategoryChoice, DemoLibrary } from '@/components/program/demonstration/DemoLibrary'
import { DemoBuilder, DemoExercises, DemoProgression } from '@/components/program/demonstration/DemoSections'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { PageHeader } from '@/components/ui/PageHeader'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'

/** Shows with samples what a program workspace can do. Nothing here is stored. */
export default function Programs() {
  // Held by the page and not by DemoLibrary, so the filter does not depend on whether the tab's
  // content stays mounted while another tab is open.
  const [search, setSearch] = useState('')
  // 'all' is the choice that stands before the user picks a category.
  const [category, setCategory] = useState<CategoryChoice>('all')
  return (
    <div className="flex flex-col gap-4">
      <PageHeader
        title="Programs"
        subtitle="Create and manage training programs"
        actions={
          <>
            <Badge variant="outline">Sample content</Badge>
            <Button>
              <Plus />
              New Program
            </Button>
          </>
        }
      />
      <Tabs defaultValue="templates" className="transition duration-300 starting:translate-y-2 starting:opacity-0">
        <TabsList>
          <TabsTrigger value="templates">Template Library</TabsTrigger>
          <TabsTrigger value="builder">Program Builder</TabsTrigger>
          <TabsTrigger value="exercises">Exercise Library</TabsTrigger>
          <TabsTrigger value="progression">Progression Engine</TabsTrigger>
        </TabsList>
        <TabsContent value="templates">
          <DemoLibrary search={search} onSearchChange={setSearch} category={category} onCategoryChange={setCategory} />
        </TabsContent>
        <TabsContent value="builder">
          <DemoBuilder />
        </TabsContent>
        <TabsContent value="exercises">
          <DemoExercises />
        </TabsContent>
        <TabsContent value="progression">
          <DemoProgression />
        </TabsContent>
      </Tabs>
    </div>
  )
}
