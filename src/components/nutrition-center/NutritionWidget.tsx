/*
 * Draws a client's nutrition card in two stages. `NutritionWidget` waits for the data and the week
 * setting and answers the failed and empty cases; only after that does it mount `NutritionWeek`,
 * whose hooks can thus start from loaded values. `NutritionWeek` holds the shown week and the mode
 * of the day box, and gets from `useNutritionWeek` the figures for the summary, the rows and the
 * biggest miss. The size decides how much is drawn: S has the first column alone, without fiber,
 * day box, thirty days or footnote.
 */
import { Utensils } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useNutritionCenterData } from '@/hooks/nutrition-center/useNutritionCenterData'
import { useNutritionFeelings } from '@/hooks/nutrition-center/useNutritionFeelings'
import { useNutritionWeek } from '@/hooks/nutrition-center/useNutritionWeek'
import { useWeekNav } from '@/hooks/nutrition-center/useWeekNav'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { useClientWeekDisplay } from '@/hooks/settings/useWeekDisplay'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import type { WeekStart } from '@/lib/base/weekStart'
import type { WidgetSize } from '@/lib/home/layout'
import { formatWeekdayDate } from '@/lib/nutrition-center/texts'
import { type DayMiss, MISS_WORTH_TELLING_KCAL } from '@/lib/nutrition-center/weekFigures'
import { MissedCalories } from './MissedCalories'
import { NutritionWeekControl } from './NutritionWeekControl'
import { FeelingsStrip } from './widget/FeelingsStrip'
import { type DayBoxMode, NutritionDaysBox } from './widget/NutritionDaysBox'
import { NutritionThirtyDays } from './widget/NutritionThirtyDays'
import { NutritionWeekSummary } from './widget/NutritionWeekSummary'
import { MacroStatRow, WaterStatRow } from './widget/StatRows'

export interface NutritionWidgetProps {
  clientId: string
  size?: WidgetSize
  /** Learns the first day of the shown week, so that the Nutrition Center can open there. */
  onWeekChange?: (weekStart: IsoDay) => void
}

/** The body of the nutrition card on a client's progress board. */
export function NutritionWidget(props: NutritionWidgetProps) {
  const data = useNutritionCenterData(props.clientId)
  const { weekStartsOn, isLoading } = useClientWeekDisplay(props.clientId, useOrgId())

  // The week setting is waited for as well, because `NutritionWeek` passes the first weekday to
  // `useWeekNav` from its first render on.
  if (data.isLoading || isLoading) {
    return (
      <div className="grid place-items-center py-10 text-muted-foreground">
        <Spinner label="Loading" className="size-5" />
      </div>
    )
  }
  // True as well when a failed read left nothing behind, so failures have to be checked before the
  // empty text is shown.
  const isEmpty = data.dailyData.length === 0 && data.goals === null
  // Days or targets that failed stop the card in each case. A failed goal does so only if there is
  // nothing else to show, since "No nutrition goal" could then be untrue; with logged days the
  // card is still drawn.
  if (data.hasFailed('days') || data.hasFailed('targets') || (isEmpty && data.hasFailed('goal'))) {
    return <LoadFailed what="The nutrition" busy={data.isRetrying} onRetry={data.retry} />
  }
  if (isEmpty) {
    return (
      <p data-widget-empty="true" className="flex items-center gap-2 py-4 text-dense text-muted-foreground">
        <Utensils aria-hidden className="size-4 shrink-0" />
        No nutrition goal. Set one on the client Dashboard to see macro tracking.
      </p>
    )
  }
  return <NutritionWeek {...props} data={data} weekStartsOn={weekStartsOn} />
}

interface NutritionWeekProps extends NutritionWidgetProps {
  /**
   * Taken from the hook itself, so this type follows when the hook's result changes.
   */
  data: ReturnType<typeof useNutritionCenterData>
  weekStartsOn: WeekStart
}

// Three columns as soon as each has room for the calendar's cells on a touch screen.
const COLUMNS = { S: '', M: '@xl:grid-cols-2', L: '@xl:grid-cols-2 @min-[60rem]:grid-cols-3' }

function NutritionWeek({ clientId, size = 'M', onWeekChange, data, weekStartsOn }: NutritionWeekProps) {
  const { dailyData, goalFor, wasPaused, waterFor, defaultTolerance } = data
  const { nutritionDeviationThreshold } = useCurrentOrgSettings()
  // The tolerance from the client's data goes first, even if it is 0, as `??` passes over only
  // null and undefined. The organisation's threshold comes after it.
  const accountDefault = defaultTolerance ?? nutritionDeviationThreshold
  const basis = useCarbDisplayBasis()
  const feelings = useNutritionFeelings(clientId, useOrgId())
  const today = useClientToday(clientId)
  // Kept here and not in the day box, which isn't drawn at size S: the choice is still there when
  // the card grows again, as long as this component stays mounted.
  const [mode, setMode] = useState<DayBoxMode>('macros')
  const nav = useWeekNav(today, weekStartsOn)
  const { week } = nav

  // Calls the newest `onWeekChange` without being a dependency of the effect. As a dependency, a
  // parent that passes a new function in each render would be told the same week again and again.
  const tellWeek = useEffectEvent((start: IsoDay) => onWeekChange?.(start))
  // Also runs after the first render, so the parent learns the opening week without a step being
  // made.
  useEffect(() => {
    tellWeek(week.start)
  }, [week.start])

  const judging = { dailyData, goalFor, waterFor, accountDefault, basis }
  const { byDate, figures } = useNutritionWeek(nav, { ...judging, today, weekStartsOn })
  // Fiber is drawn if it has a goal or an average other than 0: with no goal and an average of 0
  // or null it is left out, with a goal and no average it stays. Water needs only a row, at any
  // size. The miss is told when its difference, up or down, is more than the limit; a difference
  // equal to it is not.
  const { summary, protein, carbs, fat, fiber, water, miss, logged } = figures
  const isSmall = size === 'S'

  // At L and from 60rem on, the wrapper round the day box and the thirty days turns into
  // `contents`, so the two become columns of the outer grid; below that they share one column. The
  // thirty days end today for the current week and at the week's last day for another, so they
  // move with the week shown.
  return (
    <div
      data-testid="nutrition-widget"
      data-week-start={week.start}
      data-size={size}
      className="@container flex flex-col gap-3"
    >
      <NutritionWeekControl name="nutrition" nav={nav} today={today} logged={logged.length} />
      <div className={cn('grid items-start gap-4', COLUMNS[size])}>
        <div className="flex min-w-0 flex-col gap-2.5">
          <NutritionWeekSummary figures={figures} basis={basis} />
          <MacroStatRow label="Protein" testId="nutrition-macro-protein" row={protein} tolerance={summary.tolerance} />
          <MacroStatRow label="Carbs" testId="nutrition-macro-carbs" row={carbs} tolerance={summary.tolerance} />
          <MacroStatRow label="Fat" testId="nutrition-macro-fat" row={fat} tolerance={summary.tolerance} />
          {!isSmall && (fiber.goal !== null || Boolean(fiber.avg)) && (
            <MacroStatRow label="Fiber" testId="nutrition-macro-fiber" row={fiber} tolerance={summary.tolerance} />
          )}
          {water && <WaterStatRow row={water} />}
          {miss && Math.abs(miss.difference) > MISS_WORTH_TELLING_KCAL && <BiggestMiss miss={miss} />}
          <FeelingsStrip feelings={feelings} dates={week.soFar} />
        </div>
        {!isSmall && (
          <div className={cn('grid min-w-0 gap-4', size === 'L' && '@min-[60rem]:contents')}>
            <NutritionDaysBox
              dates={week.dates}
              byDate={byDate}
              goalFor={goalFor}
              accountDefault={accountDefault}
              basis={basis}
              today={today}
              weekStartsOn={weekStartsOn}
              tolerance={summary.tolerance}
              mode={mode}
              onMode={setMode}
            />
            <NutritionThirtyDays
              dailyData={dailyData}
              goalFor={goalFor}
              wasPaused={wasPaused}
              deviationThreshold={accountDefault}
              basis={basis}
              end={week.isCurrent ? today : week.end}
              today={today}
              weekStartsOn={weekStartsOn}
            />
          </div>
        )}
      </div>
      {!isSmall && (
        <p className="text-caption text-muted-foreground">
          Week average vs nutrition goal · each day judged by its own goal
        </p>
      )}
    </div>
  )
}

/**
 * `difference` is passed on with its sign; only the check before this takes its absolute value.
 */
const BiggestMiss = ({ miss: { date, difference } }: { miss: DayMiss }) => (
  <p data-testid="nutrition-biggest-miss" className="text-dense">
    Biggest miss: {formatWeekdayDate(date)} <MissedCalories difference={difference} />
  </p>
)
