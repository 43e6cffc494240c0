/*
 * Shows one client's nutrition in two tabs and opens on the overview. The chosen week is held
 * here, above the tabs, in a single `useWeekNav` result that goes to both as `weekNav`, so a step
 * made in one tab is still there after a change to the other. The figures themselves arrive
 * loaded, as `data`, and are handed on unchanged.
 */
import { CenterScrollArea } from '@/components/ui/board/CenterScrollArea'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import type { NutritionInsights } from '@/hooks/nutrition-center/useNutritionInsights'
import { useWeekNav } from '@/hooks/nutrition-center/useWeekNav'
import type { IsoDay } from '@/lib/base/dates'
import { FoodDiary } from './diary/FoodDiary'
import { NutritionThisWeek } from './NutritionThisWeek'

interface NutritionCenterProps {
  clientId: string
  orgId: string
  /**
   * Has to be loaded already: nothing here looks at `isLoading`, so the caller waits for it first.
   */
  data: NutritionInsights
  /** A day of the week to open at. */
  initialDate?: IsoDay | null
}

/** All that a client ate, against what they aimed at. Both tabs show the same week. */
export function NutritionCenter({ clientId, orgId, data, initialDate }: NutritionCenterProps) {
  // The start of the shown week also goes out as `data-week-start` on the root.
  const weekNav = useWeekNav(data.today, data.weekStartsOn, initialDate)
  return (
    <Tabs
      defaultValue="overview"
      data-testid="nutrition-center"
      data-week-start={weekNav.week.start}
      className="flex min-h-0 flex-1 flex-col gap-3"
    >
      <TabsList className="shrink-0 self-start">
        <TabsTrigger value="overview" data-testid="nc-tab-overview">
          Overview
        </TabsTrigger>
        <TabsTrigger value="diary" data-testid="nc-tab-diary">
          Food diary
        </TabsTrigger>
      </TabsList>
      <TabsContent value="overview" className={TAB_CLASS}>
        <CenterScrollArea>
          <NutritionThisWeek clientId={clientId} data={data} weekNav={weekNav} />
        </CenterScrollArea>
      </TabsContent>
      <TabsContent value="diary" className={TAB_CLASS}>
        <CenterScrollArea>
          <FoodDiary clientId={clientId} orgId={orgId} data={data} weekNav={weekNav} />
        </CenterScrollArea>
      </TabsContent>
    </Tabs>
  )
}

/** The content scrolls, the tabs stay. */
const TAB_CLASS = 'mt-0 flex min-h-0 flex-1 flex-col data-[state=inactive]:hidden'
