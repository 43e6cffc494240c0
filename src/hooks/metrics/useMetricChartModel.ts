/*
 * Turns a metric's entries and a period into the points, chart kind, targets and summary that a
 * chart shows. The entries are first normalised to the display unit and the chart kind is chosen
 * from them. That kind decides whether targets are fetched at all, and the report is built last
 * from both. Each stage is memoised on the one before, so late targets don't cause the points to
 * be worked out again.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { useOrgSettings } from '@/hooks/settings/useOrgSettings'
import { useClientWeekDisplay } from '@/hooks/settings/useWeekDisplay'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import { type DayRange, shiftIsoDate } from '@/lib/base/dates'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { targetsInUnit } from '@/lib/daily-data/targets'
import { isoToDayNumber, rangeToDayNumbers, wholeWeeks } from '@/lib/metrics/chart/dayNumbers'
import { legendToggles } from '@/lib/metrics/chart/legend'
import { CHART_KINDS, chartKindFor } from '@/lib/metrics/chart/metricChartModel'
import { optionOrderOf, pointsInRange } from '@/lib/metrics/chart/points'
import { summarizeMetricPeriod } from '@/lib/metrics/chart/summaries'
import { targetBandsFor, targetFamilyOf } from '@/lib/metrics/chart/targetBands'
import { valueSpecFor } from '@/lib/metrics/chart/valueTexts'
import { growsByDay, metricDescriptor } from '@/lib/metrics/descriptors'
import type { MetricEntry } from '@/lib/metrics/entries'
import { normalizeMetricEntries } from '@/lib/metrics/normalizeEntries'
import { targetsForDisplay } from '@/lib/nutrition/shownCarbs'
import { clientTargetsQuery } from '@/lib/training-log/cache'

/** Three years: no chart asks for more targets. */
const TARGET_WINDOW_DAYS = 1095

interface Input {
  clientId: string
  orgId: string
  metric: OrgMetric
  entries: MetricEntry[]
  span: DayRange
}

/** All that a metric's chart says about a period. */
export function useMetricChartModel({ clientId, orgId, metric, entries, span: { from, to } }: Input) {
  const unitSystem = useClientUnitSystem(clientId, orgId)
  const { weekStartsOn } = useClientWeekDisplay(clientId, orgId)
  const today = useClientToday(clientId)
  // Undefined until the settings have loaded; the target bands are worked out again once it is
  // known.
  const tolerance = useOrgSettings(orgId).data?.nutritionDeviationThreshold

  const drawn = useMemo(() => {
    const descriptor = metricDescriptor(metric, unitSystem)
    const { unit, storedUnit, direction, isBilateral } = descriptor
    const range = rangeToDayNumbers({ from, to })
    const options = { isBilateral, storedUnit, displayUnit: unit, includeText: true }
    // On an axis of litres, 12 glasses have no place. The table beside it tells them.
    const recorded = normalizeMetricEntries(entries, options)
    const values = recorded.filter(({ ownValue }) => ownValue === undefined)
    // ISO days sort as text, so plain comparison works here, and both the first and the last day
    // count.
    const others = recorded.filter(({ ownValue, date }) => ownValue !== undefined && from <= date && date <= to)
    const otherUnits = [...new Set(others.map((entry) => entry.unit))]
    const ofPeriod = pointsInRange(values, range)
    // The kind is judged by the period's own points, before any widening to whole weeks.
    const kind = chartKindFor(metric, ofPeriod, range, weekStartsOn)
    const { addsUpWeeks, value } = CHART_KINDS[kind]
    // Weekly sums need complete weeks, so the points are picked again from all values and not from
    // `ofPeriod`, which has already lost the days outside the period. The returned `range` stays
    // that of the period.
    const points = addsUpWeeks ? pointsInRange(values, wholeWeeks(range, weekStartsOn)) : ofPeriod
    // The order of the options matters only where the chart draws answers; other kinds get an
    // empty list.
    const answers = value === 'answer' ? optionOrderOf(points) : []
    const read = { options: answers, spec: valueSpecFor(metric), growsByDay: growsByDay(descriptor) }
    return { unit, otherUnits, direction, range, points, kind, weekStartsOn, ...read }
  }, [metric, entries, from, to, unitSystem, weekStartsOn])

  // Both must hold: the metric can have targets, and the chosen kind of chart can draw them.
  // Otherwise the query below stays off and `targets` is null.
  const hasTargets = targetFamilyOf(metric.key) !== null && CHART_KINDS[drawn.kind].targets !== null
  const earliest = shiftIsoDate(to, -TARGET_WINDOW_DAYS)
  // The later of the two starts wins: a span of 2000 days asks for the targets of the last 1095
  // only, while one of 30 days asks for its own.
  const { data: history } = useQuery({
    ...clientTargetsQuery(clientId, { from: from < earliest ? earliest : from, to }),
    enabled: Boolean(clientId) && hasTargets,
    staleTime: 60_000,
  })
  const basis = useCarbDisplayBasis()
  // The carb basis is applied to the whole history first, then each day is converted to the unit
  // of the drawn points, so that bands and points share one axis.
  const targets = useMemo(() => {
    if (!hasTargets || !history) return null
    const shown = targetsForDisplay(history, basis)
    const days = shown.days.map((day) => targetsInUnit(day, metric.key, drawn.unit))
    return targetBandsFor(metric.key, { ...shown, days }, tolerance)
  }, [hasTargets, metric.key, drawn.unit, history, tolerance, basis])

  /** What hosts may show in a place of their own. */
  const report = useMemo(
    () => ({
      stats: isElsewhere(drawn) ? [] : summarizeMetricPeriod({ ...drawn, today: isoToDayNumber(today), targets }),
      toggles: legendToggles(drawn.kind, targets, drawn.spec),
    }),
    [drawn, today, targets],
  )
  // `drawn` is spread so that hosts get the points and the kind beside the targets that were
  // worked out for them.
  return { ...drawn, targets, report }
}

/** All that was measured in the period is in a unit that this chart can't show. */
export const isElsewhere = ({ points, otherUnits }: { points: unknown[]; otherUnits: string[] }) =>
  points.length === 0 && otherUnits.length > 0

/**
 * Derived from the hook, so a change to the report reaches its hosts' types by itself.
 */
export type MetricChartReport = ReturnType<typeof useMetricChartModel>['report']
