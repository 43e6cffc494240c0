/*
 * Shows yes/no answers as a calendar, with the share of yes per week. Answers become 1, 0 or null
 * first, so that a week's share is simply the mean of its numbers. The cells, the week column and
 * the tips all go through the same two helpers and so cannot disagree.
 */
import { meanOf } from '@/lib/base/numbers'
import { weekStartOf } from '@/lib/metrics/chart/dayNumbers'
import { bucketByWeek, type MetricChartPoint, yesNoOf } from '@/lib/metrics/chart/points'
import { weekOfDay } from '@/lib/metrics/chart/targetBands'
import { TipLine, TipValue } from '../ChartSurface'
import { metricChartColors as colors } from '../colors'
import type { MetricKindProps } from '../contract'
import { CalendarGridChart } from './CalendarGridChart'

const answerOf = (point: MetricChartPoint) => {
  // No answer has to stay null: Number(null) is 0 and would count as a no.
  const answer = yesNoOf(point)
  return answer === null ? null : Number(answer)
}

/**
 * Answers of 1, 1 and 0 have a mean of 0.667 and show as 67%.
 */
const yesShare = (answers: number[]) => `${Math.round(100 * meanOf(answers))}%`

/** Days of yes are filled, days of no are outlined. */
export function YesNoCalendarChart(props: MetricKindProps) {
  // Only the day and the number are kept, as the weekly buckets average value and the raw point
  // may hold its answer elsewhere.
  const answers = props.points.map((point) => ({ t: point.t, value: answerOf(point) }))
  const weeks = new Map(bucketByWeek(answers, props.weekStartsOn).map((week) => [week.start, week]))
  return (
    <CalendarGridChart
      {...props}
      label="Yes/no calendar chart"
      cell={(point) => {
        const answer = answerOf(point)
        // Tested before the truth check below, which would draw a day without an answer as a no.
        if (answer === null) return null
        return answer ? { fill: colors.primary } : { fill: colors.surface, stroke: colors.border }
      }}
      numberOf={answerOf}
      weekText={yesShare}
      footLabel="Yes"
      tip={(point) => {
        const week = weeks.get(weekStartOf(point.t, props.weekStartsOn))
        return (
          <>
            <TipValue>{answerOf(point) ? 'Yes' : 'No'}</TipValue>
            {week && (
              <TipLine>
                {weekOfDay(week.start)}: {yesShare(week.values)} yes
              </TipLine>
            )}
          </>
        )
      }}
    />
  )
}
