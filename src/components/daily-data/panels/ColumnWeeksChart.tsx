/*
 * Draws a column's weekly figures as a line, with a dashed step line for the target once at least
 * one week has one. Weeks and figures arrive as parallel lists and are joined into one list of
 * points. The numbers in those points decide the axis range, and the range in turn decides the
 * ticks and their labels.
 */
import { format } from 'date-fns'
import { Chart } from '@/components/ui/chart/Chart'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import type { ColumnWeekFigure } from '@/lib/daily-data/cells'
import { axisLabel, axisTicks, chartRange, pointLabel } from '@/lib/daily-data/chartAxis'
import type { DailyDataColumn } from '@/lib/daily-data/columnRecords'
import { targetReferenceValue } from '@/lib/daily-data/targets'

interface ColumnWeeksChartProps {
  column: DailyDataColumn
  weeks: IsoDay[]
  figures: ColumnWeekFigure[]
  shownWeek: IsoDay
}

/** The column's figure of each week, and its target as a step line. */
export function ColumnWeeksChart({ column, weeks, figures, shownWeek }: ColumnWeeksChartProps) {
  // Pairs by position, so figures must have an entry for each week, in the same order; a missing
  // entry would throw here.
  const data = weeks.map((week, index) => ({
    week,
    value: figures[index]!.value,
    target: targetReferenceValue(figures[index]!.target),
  }))
  // Targets count towards the range as well as values. Nulls drop out on the way: a week with
  // value 7 and no target adds [7], and a week with neither adds nothing.
  const range = chartRange(
    column,
    data.flatMap(({ value, target }) => [value ?? [], target ?? []].flat()),
  )
  const isChoice = column.kind === 'choice'
  const hasTarget = data.some((week) => week.target !== null)
  // Looks at the last point, which stands for the shown week, so the list must end with that week.
  // Without a figure there, the chart gets no reference mark. A value of 0 still counts as filled,
  // and an empty list does not.
  const isShownFilled = data.at(-1)?.value != null
  const label = axisLabel(column, range)
  return (
    <div data-testid="dd-chart">
      <Chart
        height={176}
        label={`${column.label}, week by week`}
        data={data}
        nameKey="week"
        formatName={(week) => format(fromIsoDate(week), 'MMM d')}
        format={pointLabel(column, figures)}
        series={[
          ...(hasTarget
            ? [
                {
                  key: 'target' as const,
                  kind: 'line' as const,
                  label: 'Target',
                  color: 'muted-foreground' as const,
                  dashed: true,
                  props: {
                    type: 'stepAfter' as const,
                    connectNulls: true,
                    dot: false,
                    strokeWidth: 1,
                    activeDot: false,
                  },
                },
              ]
            : []),
          {
            key: 'value',
            kind: 'line',
            label: 'Week',
            color: 'primary',
            props: { type: 'linear', dot: { r: 2.5 } },
          },
        ]}
        references={isShownFilled ? [{ name: shownWeek }] : []}
        xAxis={{ interval: 3 }}
        yAxis={{
          domain: range,
          width: isChoice ? 56 : 44,
          tickFormatter: label,
          ticks: axisTicks(column, range),
          interval: 0,
        }}
      />
    </div>
  )
}
