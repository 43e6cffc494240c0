/*
 * Shows scale answers as a calendar of coloured cells by giving CalendarGridChart the callbacks
 * for cell, week column and tip. The cell holds the rounded answer, while the tip formats the
 * value as it is and adds the week's average.
 */
import { formatNumber } from '@/lib/base/formats'
import { meanOf } from '@/lib/base/numbers'
import { weekStartOf } from '@/lib/metrics/chart/dayNumbers'
import { bucketByWeek } from '@/lib/metrics/chart/points'
import { formatMetricValue } from '@/lib/metrics/chart/valueTexts'
import { TipValue } from '../ChartSurface'
import { metricChartColors as colors, scaleCellColor, scaleIntensity } from '../colors'
import type { MetricKindProps } from '../contract'
import { CalendarGridChart } from './CalendarGridChart'
import { WeekAverageTip } from './tips'

/** Answers on a scale, the higher the stronger. */
export function ScaleCalendarChart({ spec, unit, ...props }: MetricKindProps) {
  // A missing or zero scaleMax counts as 10. The same max goes into the label, the fill and the
  // text colour, so they agree.
  const max = spec.scaleMax || 10
  // Keyed by week start for the tip. The tip must find its week with the same weekStartsOn, or the
  // lookup misses.
  const weeks = new Map(bucketByWeek(props.points, props.weekStartsOn).map((week) => [week.start, week]))
  return (
    <CalendarGridChart
      {...props}
      label={`Calendar 1-${max} chart`}
      cell={({ value }) =>
        value === null
          ? null
          : {
              fill: scaleCellColor(value, max),
              text: String(Math.round(value)),
              textColor: scaleIntensity(value, max) >= 0.5 ? colors.onPrimary : colors.ink2,
            }
      }
      numberOf={({ value }) => value}
      weekText={(values) => formatNumber(meanOf(values), 1)}
      footLabel="Avg"
      tip={({ t, value }) => (
        <>
          <TipValue>{formatMetricValue(value, spec)}</TipValue>
          <WeekAverageTip week={weeks.get(weekStartOf(t, props.weekStartsOn))} spec={spec} unit={unit} />
        </>
      )}
    />
  )
}
