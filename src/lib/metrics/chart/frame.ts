import { roundTo } from '@/lib/base/numbers'
import type { WeekStart } from '@/lib/base/weekStart'
import { type DayNumber, type DayNumberRange, formatDayNumberShort, weekStartsOf } from './dayNumbers'
import { formatAxisTick, type MetricValueSpec } from './valueTexts'

/** Where days and values lie in a drawing, in pixels. */
export interface MetricChartFrame {
  W: number
  H: number
  /** Margins: left, right, top, bottom. */
  L: number
  R: number
  T: number
  B: number
  /** The values at the ends of the axis. */
  lo: number
  hi: number
  /** The x of a day's middle. */
  sx: (day: DayNumber) => number
  sy: (value: number) => number
  pxDay: number
  yTicks: { y: number; label: string }[]
  /** The borders between weeks; most have no label. */
  xTicks: { x: number; label: string }[]
}

const STEPS = [1, 2, 2.5, 5, 10]

/** A round step that divides a span into about so many parts. */
export function niceStep(span: number, count: number): number {
  const exact = span / count
  const power = 10 ** Math.floor(Math.log10(exact))
  return (STEPS.find((step) => exact / power <= step) ?? 10) * power
}

/** The axis of a line: some air around the values, and never less than a unit. */
export function paddedValueRange(min: number, max: number, decimals: number) {
  const air = Math.max(0.08 * (max - min), 2 * 10 ** -decimals, 0.5)
  return { lo: min - air, hi: max + air }
}

/** From this width on there is room for words beside the lines. */
const WIDE = 500
/** About the width of a bold letter of a label. */
const LETTER = 6.6

/** The margin that the words at the right end need; less on a narrow chart, which shows none. */
export const endMargin = (W: number, labels: { text: string }[] = []) =>
  W < WIDE ? 12 : Math.max(92, ...labels.map(({ text }) => Math.ceil(text.length * LETTER) + 12))

export interface FrameInput {
  W: number
  H: number
  range: DayNumberRange
  weekStartsOn: WeekStart
  lo: number
  hi: number
  spec: MetricValueSpec
  left?: number
  right?: number
  /** Low values at the top. */
  invert?: boolean
  /** Between the values that are named on the axis; a round one when left out. */
  step?: number
  axisFormat?: (value: number) => string
}

export function buildChartFrame(input: FrameInput): MetricChartFrame {
  const { W, H, range, weekStartsOn, lo, hi, spec, invert = false } = input
  const { left: L = spec.format === 'clock' ? 50 : 46, right: R = endMargin(W) } = input
  const { axisFormat = (value: number) => formatAxisTick(value, spec) } = input
  const [T, B] = [12, 24]
  const plotWidth = Math.max(1, W - L - R)
  const plotHeight = Math.max(1, H - T - B)

  // Each day has a slot of its own, with its point in the middle.
  const firstEdge = range.from - 0.5
  const pxDay = plotWidth / (Math.max(range.to, range.from) + 0.5 - firstEdge)
  const sx = (day: DayNumber) => L + (day - firstEdge) * pxDay
  const span = hi - lo || 1
  const sy = (value: number) => T + ((invert ? value - lo : hi - value) / span) * plotHeight

  const roundStep = niceStep(span, H > 420 ? 8 : 5)
  // No line stands at 52.5 beats: it would be named 53.
  const step = input.step ?? (spec.format === 'int' ? Math.max(1, Math.floor(roundStep)) : roundStep)
  const firstTick = Math.ceil(lo / step - 1e-9)
  const tickCount = Math.max(0, Math.floor(hi / step + 1e-9) - firstTick + 1)
  const yTicks = Array.from({ length: tickCount }, (_, index) => {
    const value = roundTo((firstTick + index) * step, 6)
    return { y: sy(value), label: axisFormat(value) }
  })

  const weekStarts = weekStartsOf(range, weekStartsOn).filter((start) => start >= range.from)
  const labelled = Math.max(1, Math.ceil(54 / (pxDay * 7)))
  const xTicks = weekStarts
    .map((start, index) => ({
      x: sx(start - 0.5),
      label: index % labelled === 0 ? formatDayNumberShort(start) : '',
    }))
    // Over many years the lines would run together.
    .filter(({ label }) => label || pxDay * 7 >= 3)
  return { W, H, L, R, T, B, lo, hi, sx, sy, pxDay, yTicks, xTicks }
}

/** The x of a day, or of the end of the range that it lies beyond. */
export const clampX = ({ sx }: MetricChartFrame, day: DayNumber, { from, to }: DayNumberRange) =>
  sx(Math.min(Math.max(day, from), to))

/** Where a week's bar stands and how wide it is. At the ends of a range only a part of the week is there. */
export function weekSlot({ sx, pxDay }: MetricChartFrame, start: DayNumber, { from, to }: DayNumberRange) {
  const [first, last] = [Math.max(start, from), Math.min(start + 6, to)]
  return { x: sx((first + last) / 2), width: Math.max(3, 0.62 * (last - first + 1) * pxDay) }
}

/** The points of a line as the drawing wants them. */
export const svgPoints = (pairs: [x: number, y: number][]) =>
  pairs.map(([x, y]) => `${x.toFixed(1)},${y.toFixed(1)}`).join(' ')
