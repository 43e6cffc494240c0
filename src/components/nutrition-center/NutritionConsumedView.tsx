/*
 * Draws what a client ate in a span as a table of periods beside a picture: a donut of the
 * selected day if the granularity is daily, else a chart of the periods. The targets have a query
 * of their own; they become goal periods, which together with the logged days become the rows.
 * Table and chart share one selected index into those rows, so a choice in either shows in both. A
 * failed read of the days replaces the whole view, a failed read of the targets only the band of
 * goals.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { ResizableHandle, ResizablePanel, ResizablePanelGroup } from '@/components/ui/ResizablePanels'
import { Skeleton } from '@/components/ui/Skeleton'
import { useNutritionCenterData } from '@/hooks/nutrition-center/useNutritionCenterData'
import { useElementSize } from '@/hooks/screen/useElementSize'
import type { DayRange } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import type { MetricGranularity } from '@/lib/metrics/periodRows'
import {
  consumedPeriods,
  goalDays,
  goalOnDate,
  goalPeriodsFromTargets,
  goalsInRange,
} from '@/lib/nutrition-center/consumed'
import { clientTargetsQuery } from '@/lib/training-log/cache'
import type { TargetDay } from '@/lib/training-log/statistics'
import { ConsumedChart } from './consumed/ConsumedChart'
import { ConsumedMacroPie } from './consumed/ConsumedMacroPie'
import { ConsumedTable } from './consumed/ConsumedTable'
import { NutritionGoalBand } from './consumed/NutritionGoalBand'

export interface NutritionConsumedViewProps {
  clientId: string
  granularity: MetricGranularity
  span: DayRange
  weekStartsOn: WeekStart
}

const NO_TARGETS: TargetDay[] = []

/** In pixels: in less, a table and a chart side by side cut each other's figures. */
const ROOM_FOR_BOTH = 720
const TABLE_WIDTH = 388
/**
 * Used where table and chart are stacked: the titles and 44 pixels a row, up to 384. Seven rows
 * get 348; eight would need 392 and are held at 384.
 */
const TITLES_HEIGHT = 40

/** What a client ate day by day, or on a usual day of each week, month or year, beside the goals of that time. */
export function NutritionConsumedView(props: NutritionConsumedViewProps) {
  const { clientId, granularity, span, weekStartsOn = 1 } = props
  const nutrition = useNutritionCenterData(clientId)
  const { dailyData } = nutrition
  const targets = useQuery(clientTargetsQuery(clientId, goalDays(span)))
  const { from: first, to: last } = span
  const [room, { width }] = useElementSize()

  const goalPeriods = useMemo(
    () => goalPeriodsFromTargets(targets.data?.days ?? NO_TARGETS, clientId),
    [targets.data, clientId],
  )
  const rows = useMemo(
    () => consumedPeriods(dailyData, granularity, span, goalPeriods, weekStartsOn),
    [dailyData, granularity, span, goalPeriods, weekStartsOn],
  )

  // A choice counts for the periods that it was made among; without one the newest period with food is shown.
  const shown = `${granularity} ${first} ${last}`
  // The index is kept with the key it was chosen under, so nothing has to reset it when the span
  // or granularity changes: the old key just no longer matches. Going back before choosing again
  // brings the old choice back.
  const [choice, setChoice] = useState<{ shown: string; index: number } | null>(null)
  // Only null means a period without food; 0 calories would count as food. If no period has any,
  // this is -1, which becomes a null selection below.
  const newest = rows.findLastIndex(({ calories }) => calories !== null)
  const selectedIndex = choice?.shown === shown ? choice.index : newest < 0 ? null : newest
  const select = (index: number) => setChoice({ shown, index })

  // Asked before the loading check, so that the message wins where both hold.
  if (nutrition.hasFailed('days')) {
    return <LoadFailed what="What the client ate" busy={nutrition.isRetrying} onRetry={nutrition.retry} />
  }
  if (nutrition.isLoading || targets.isLoading) {
    return (
      <div role="status" aria-label="Loading" className="flex flex-col gap-3">
        <Skeleton className="h-11" />
        <Skeleton className="h-80" />
      </div>
    )
  }

  const isDaily = granularity === 'daily'
  // A width of 0 counts as wide, so the two panels are drawn until there is a measured width.
  const isWide = width === 0 || width >= ROOM_FOR_BOTH
  // In percent: at least 50 beside the donut or 35 beside the chart, and more where 388 pixels
  // need it. At 720 pixels that is 54; at 1,000 it is 39, so the daily table keeps its 50. A panel
  // reads its default size only when it mounts, so the group's key changes once the width is
  // known, which mounts it again with the right share.
  const tableShare = Math.max(isDaily ? 50 : 35, width && Math.ceil((TABLE_WIDTH / width) * 100))
  const table = <ConsumedTable rows={rows} selectedIndex={selectedIndex} onSelect={select} />
  // The donut gets null both when nothing is selected and when the index lies outside the rows.
  const drawing = isDaily ? (
    <ConsumedMacroPie row={selectedIndex === null ? null : (rows[selectedIndex] ?? null)} />
  ) : (
    <ConsumedChart rows={rows} selectedIndex={selectedIndex} onSelect={select} />
  )
  // Targets that were read earlier stay on screen if a later read fails; the message needs an
  // error and no data. The band's main goal is the one in force on the last day of the span.
  return (
    <div ref={room} className="flex h-full min-w-0 flex-col gap-3">
      {targets.isError && !targets.data ? (
        <LoadFailed inline what="The client's goals" busy={targets.isFetching} onRetry={targets.refetch} />
      ) : (
        <NutritionGoalBand
          goal={goalOnDate(goalPeriods, last)}
          periods={goalsInRange(goalPeriods, first, last)}
          first={first}
          last={last}
        />
      )}
      {isWide ? (
        <div className="min-h-96 flex-1 overflow-hidden rounded-panel border border-border">
          <ResizablePanelGroup key={`${isDaily} ${width > 0}`} direction="horizontal">
            <ResizablePanel defaultSize={tableShare} minSize={25} maxSize={70}>
              {table}
            </ResizablePanel>
            <ResizableHandle withHandle label="Resize table and chart" />
            <ResizablePanel defaultSize={100 - tableShare} minSize={25}>
              {drawing}
            </ResizablePanel>
          </ResizablePanelGroup>
        </div>
      ) : (
        <>
          <div
            style={{ height: Math.min(384, TITLES_HEIGHT + rows.length * 44) }}
            className="shrink-0 overflow-hidden rounded-panel border border-border"
          >
            {table}
          </div>
          <div className="shrink-0 rounded-panel border border-border">{drawing}</div>
        </>
      )}
    </div>
  )
}
