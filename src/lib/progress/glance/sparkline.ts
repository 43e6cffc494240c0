import type { IsoDay } from '@/lib/base/dates'
import type { GlanceChartData } from './week'

export interface SparkPoint {
  x: number
  y: number
  value: number
  weekStart: IsoDay
  /** Of the last week of the range. */
  isLast: boolean
}

const INSET = 6

/** The drawing of one value a week, as paths. There is an area once two weeks have values. */
export function sparkline(points: GlanceChartData['points'], width: number, height: number) {
  const values = points.flatMap(({ value }) => value ?? [])
  let [low, high] = [Math.min(...values), Math.max(...values)]
  // Equal values run across the middle.
  if (high - low < 0.000001) [low, high] = [low - 1, high + 1]

  const dots = points.flatMap(({ value, week_start }, index): SparkPoint[] => {
    if (value === null) return []
    const x = points.length === 1 ? width / 2 : INSET + (index * (width - 2 * INSET)) / (points.length - 1)
    const y = INSET + ((high - value) / (high - low)) * (height - 2 * INSET)
    return [{ x, y, value, weekStart: week_start, isLast: index === points.length - 1 }]
  })
  const place = ({ x, y }: SparkPoint) => `${x.toFixed(1)} ${y.toFixed(1)}`
  const follows = (dot: SparkPoint) => {
    const index = points.findIndex(({ week_start }) => week_start === dot.weekStart)
    return index > 0 && points[index - 1]!.value !== null
  }
  const line = dots.map((dot) => `${follows(dot) ? 'L' : 'M'}${place(dot)}`).join('')
  const [first, last] = [dots[0], dots.at(-1)]
  const area =
    first && last && dots.length > 1
      ? `M${first.x.toFixed(1)} ${height}L${dots.map(place).join('L')}L${last.x.toFixed(1)} ${height}Z`
      : null
  return { line, area, dots }
}
