import type { ReactNode } from 'react'
import {
  type DayNumber,
  dayNumberToIso,
  formatDayWithWeekday,
  monthAbbrevOf,
  weekdayInitials,
  weekStartsOf,
} from '@/lib/metrics/chart/dayNumbers'
import type { MetricChartPoint } from '@/lib/metrics/chart/points'
import { MetricChartEmpty } from '../ChartLayers'
import { type ChartHit, ChartSurface, TipCaption } from '../ChartSurface'
import { metricChartColors as colors } from '../colors'
import type { MetricKindProps } from '../contract'

export interface CalendarCell {
  fill: string
  stroke?: string
  text?: string
  textColor?: string
}

const NOT_LOGGED: CalendarCell = { fill: colors.empty }

type FromContract = 'points' | 'range' | 'weekStartsOn' | 'width' | 'height' | 'selectedDate' | 'onPointClick'

interface CalendarGridChartProps extends Pick<MetricKindProps, FromContract> {
  /** Names the chart. */
  label: string
  /** How a day looks; null for a day without an answer. */
  cell: (point: MetricChartPoint) => CalendarCell | null
  /** What the foot of the week is worked out from. */
  numberOf: (point: MetricChartPoint) => number | null
  weekText: (values: number[]) => string
  footLabel: string
  /** What the tooltip says below the date. */
  tip: (point: MetricChartPoint) => ReactNode
}

/** Left for the weekdays, above for the months, and below for the foot. */
const [GUTTER, HEAD, FOOT] = [30, 18, 24]

/** Every day of a period as a square: weeks are columns, weekdays are rows. */
export function CalendarGridChart(props: CalendarGridChartProps) {
  const { points, range, weekStartsOn, width: W, height: H, selectedDate, onPointClick } = props
  const { label, cell, numberOf, weekText, footLabel, tip } = props
  const answers = new Map(
    points.flatMap((point) => {
      const look = cell(point)
      return look ? [[point.t, { point, look }] as const] : []
    }),
  )
  if (answers.size === 0) return <MetricChartEmpty>Nothing logged in this period</MetricChartEmpty>

  const weeks = weekStartsOf(range, weekStartsOn)
  const size = Math.max(4, Math.min(60, Math.floor((W - GUTTER - 8) / weeks.length), Math.floor((H - HEAD - FOOT) / 7)))
  const side = size - (size >= 10 ? 2 : 1)
  // Years of tiny cells can be wider than their box: it scrolls, and opens at the newest.
  const fullWidth = Math.max(W, GUTTER + weeks.length * size + 8)
  const xOf = (column: number) => GUTTER + column * size
  const yOf = (row: number) => HEAD + row * size
  const hasFoot = size >= 24
  const footY = yOf(7) + 14

  const days = weeks.flatMap((start, column) =>
    Array.from({ length: 7 }, (_, row) => ({ t: start + row, x: xOf(column), y: yOf(row) })).filter(
      ({ t }) => t >= range.from && t <= range.to,
    ),
  )
  const hits: ChartHit[] = days.flatMap(({ t, x, y }) => {
    const point = answers.get(t)?.point
    if (!point) return []
    return {
      x: x + side / 2,
      y: y + side / 2,
      date: point.date,
      dot: false,
      tip: () => (
        <>
          <TipCaption>{formatDayWithWeekday(t)}</TipCaption>
          {tip(point)}
        </>
      ),
    }
  })

  const drawing = (
    <ChartSurface H={H} hits={hits} onPointClick={onPointClick} label={label} W={fullWidth} mode="2d">
      <g fill={colors.axis}>
        {monthNames(weeks, size, range.to).map(({ column, name }) => (
          <text key={column} x={xOf(column)} y={HEAD - 6}>
            {name}
          </text>
        ))}
        {weekdayInitials(weekStartsOn).map(
          (initial, row) =>
            (size >= 16 || (size >= 10 && row % 2 === 0)) && (
              <text key={row} x={GUTTER - 8} y={yOf(row) + side / 2} dy="0.34em" textAnchor="end">
                {initial}
              </text>
            ),
        )}
        {hasFoot && (
          <text x={GUTTER - 8} y={footY} textAnchor="end">
            {footLabel}
          </text>
        )}
      </g>
      {days.map(({ t, x, y }) => {
        const look = answers.get(t)?.look ?? NOT_LOGGED
        const isSelected = selectedDate === dayNumberToIso(t)
        return (
          <g key={t}>
            <rect
              x={x}
              y={y}
              width={side}
              height={side}
              rx={Math.min(4, size / 5)}
              fill={look.fill}
              stroke={isSelected ? colors.ink : look.stroke}
              strokeWidth={isSelected ? 2 : 1}
            />
            {look.text && size >= 22 && (
              <text
                x={x + side / 2}
                y={y + side / 2}
                dy="0.34em"
                textAnchor="middle"
                fill={look.textColor}
                className="font-medium tabular-nums"
              >
                {look.text}
              </text>
            )}
          </g>
        )
      })}
      {hasFoot &&
        weeks.map((start, column) => {
          const ofWeek = Array.from({ length: 7 }, (_, row) => answers.get(start + row)?.point)
          const values = ofWeek.flatMap((point) => (point && numberOf(point)) ?? [])
          return (
            values.length > 0 && (
              <text
                key={start}
                x={xOf(column) + side / 2}
                y={footY}
                textAnchor="middle"
                fill={colors.ink2}
                className="font-semibold tabular-nums"
              >
                {weekText(values)}
              </text>
            )
          )
        })}
    </ChartSurface>
  )
  if (fullWidth === W) return drawing
  return (
    <div ref={showEnd} className="overflow-x-auto">
      {drawing}
    </div>
  )
}

const showEnd = (box: HTMLElement | null) => {
  if (box) box.scrollLeft = box.scrollWidth
}

/** In pixels: what the name of a month takes. */
const NAME_WIDTH = 30

/** A month is named above the first week that ends in it. With tiny cells there is room for one name. */
function monthNames(weeks: DayNumber[], size: number, lastDay: DayNumber) {
  const months = weeks
    .map((start, column) => ({ column, name: monthAbbrevOf(Math.min(start + 6, lastDay)) }))
    .filter(({ column, name }, _index, all) => name !== all[column - 1]?.name)
  if (4 * size <= NAME_WIDTH) return months.slice(0, 1)
  // A period can begin with the last days of a month: the next name needs the place.
  return months.filter(({ column }, index) => ((months[index + 1]?.column ?? Infinity) - column) * size >= NAME_WIDTH)
}
