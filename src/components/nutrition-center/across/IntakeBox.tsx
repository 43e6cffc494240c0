/*
 * Shows the chart of intake against weight and, below it, an estimate of maintenance calories. The
 * weeks and the weight lookup go through estimateMaintenance, whose result decides between the
 * estimate and a note on what it still needs. If the weights fail to load, the box is told so and
 * offers a retry.
 */
import { useMemo } from 'react'
import type { NutritionInsights } from '@/hooks/nutrition-center/useNutritionInsights'
import { formatInt } from '@/lib/base/formats'
import { formatSignedValue } from '@/lib/base/signed'
import {
  estimateMaintenance,
  isFullyLogged,
  MAINTENANCE_MIN_LOGGED_DAYS,
  MAINTENANCE_MIN_WEIGH_INS,
  type NutritionWeek,
} from '@/lib/nutrition-center/weekSeries'
import { Figure, InsightBox, InsightNote } from './InsightBox'
import { IntakeWeightChart } from './IntakeWeightChart'

interface IntakeBoxProps {
  weeks: NutritionWeek[]
  data: NutritionInsights
  isFocused: boolean
}

/** Intake and weight week by week, and the maintenance calories that they add up to. */
export function IntakeBox({ weeks, data, isFocused }: IntakeBoxProps) {
  const { weightOf, failed, isRetrying, retry } = data
  // The estimate is shown when intake, slope and maintenance are all there; otherwise last4 serves
  // to count how many of its weeks are fully logged. Maintenance is rounded to tens for display,
  // so 2437 reads as 2440. The memo depends on weightOf keeping its identity between renders.
  const { last4, intake, slopePerWeek, maintenance } = useMemo(
    () => estimateMaintenance(weeks, weightOf),
    [weeks, weightOf],
  )
  return (
    <InsightBox
      testId="nc-intake-weight"
      title="Intake vs weight"
      subtitle="weekly average · bar = kcal, dash = goal, line = weight"
      missing={failed.weights ? 'The weights' : null}
      isRetrying={isRetrying}
      onRetry={retry}
    >
      <IntakeWeightChart weeks={weeks} height={isFocused ? 430 : 240} />
      <InsightNote testId="nc-maintenance">
        {maintenance !== null && intake !== null && slopePerWeek !== null ? (
          <>
            Last 4 full weeks: <Figure>{formatInt(intake)} kcal</Figure> a day, weight{' '}
            <Figure>{formatSignedValue(slopePerWeek, 'kg', 2)}</Figure> a week · estimated maintenance ≈{' '}
            <Figure>{formatInt(Math.round(maintenance / 10) * 10)} kcal</Figure>
          </>
        ) : (
          <>
            Estimated maintenance needs <Figure>4 full weeks</Figure>, each with {MAINTENANCE_MIN_LOGGED_DAYS}+ logged
            days and {MAINTENANCE_MIN_WEIGH_INS}+ weigh-ins · this period has{' '}
            <Figure>{last4.filter(isFullyLogged).length}</Figure>
          </>
        )}
      </InsightNote>
    </InsightBox>
  )
}
