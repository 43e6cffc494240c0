import { formatNumber } from '@/lib/base/formats'
import { roundTo, shownDifference } from '@/lib/base/numbers'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { clockOfMinutes } from '@/lib/daily-data/valueTexts'
import { isScaleInput } from './metricChartModel'

/**
 * How a metric's values are written: "clock" are minutes after midnight, "hm" are hours, "scale" are answers from 1 to
 * `scaleMax`, and the others are numbers in the unit that is shown.
 */
export interface MetricValueSpec {
  format: 'clock' | 'hm' | 'scale' | 'int' | 'decimal'
  decimals: number
  /** 0 for anything but a scale. */
  scaleMax: number
}

/** Nobody counts half a step. */
const COUNT_UNITS = ['steps', 'kcal', 'ml', 'reps', 'sets', 'bpm', 'ms', 'mg/dl', 'min', 'g']

type MeasuredMetric = Pick<OrgMetric, 'input_type' | 'key' | 'max_value' | 'decimal_places' | 'unit'>

export function valueSpecFor(metric: MeasuredMetric): MetricValueSpec {
  const { input_type, max_value } = metric
  if (input_type === 'time') return { format: 'clock', decimals: 0, scaleMax: 0 }
  if (metric.key === 'sys-sleep') return { format: 'hm', decimals: 0, scaleMax: 0 }
  if (isScaleInput(input_type)) {
    const usualTop = input_type === 'scale_5' || input_type === 'stars' ? 5 : 10
    return { format: 'scale', decimals: 0, scaleMax: max_value && max_value > 1 ? max_value : usualTop }
  }
  const decimals = metric.decimal_places ?? (COUNT_UNITS.includes((metric.unit ?? '').toLowerCase()) ? 0 : 1)
  return { format: decimals === 0 ? 'int' : 'decimal', decimals, scaleMax: 0 }
}

/** No "-0": a small loss that rounds to nothing has no sign. */
const rounded = (value: number, decimals: number) => roundTo(value, decimals) || 0

/** "7:30", "23:45", "7/10", "12,345", "72.5" */
export function formatMetricValue(value: number | null | undefined, spec: MetricValueSpec): string {
  if (value == null || !Number.isFinite(value)) return ''
  switch (spec.format) {
    case 'hm': {
      const minutes = Math.round(value * 60)
      return `${Math.floor(minutes / 60)}:${String(minutes - Math.floor(minutes / 60) * 60).padStart(2, '0')}`
    }
    case 'clock':
      return clockOfMinutes(value)
    case 'scale':
      return `${rounded(value, 1)}/${spec.scaleMax}`
    default:
      return formatNumber(rounded(value, spec.decimals), spec.decimals)
  }
}

/** From one value to another as they are written. */
export function writtenChange(from: number, to: number, { format, decimals }: MetricValueSpec): number {
  if (format === 'hm') return shownDifference(to * 60, from * 60) / 60
  return shownDifference(to, from, format === 'scale' ? 1 : decimals)
}

const signOf = (difference: number, size: number) => {
  if (size === 0) return '±'
  return difference > 0 ? '+' : '−'
}

/** "+15 min", "−1.3", "±0.0" */
export function formatDelta(difference: number, spec: MetricValueSpec, decimals?: number): string {
  if (!Number.isFinite(difference)) return ''
  if (spec.format === 'hm' || spec.format === 'clock') {
    const minutes = Math.round(Math.abs(spec.format === 'hm' ? difference * 60 : difference))
    return `${signOf(difference, minutes)}${minutes} min`
  }
  const shown = decimals ?? (spec.format === 'scale' ? 1 : spec.decimals)
  const size = roundTo(Math.abs(difference), shown)
  return `${signOf(difference, size)}${formatNumber(size, shown)}`
}

/** What stands after a value; durations, times and ratings say it themselves. */
export const unitSuffix = (unit: string, { format }: MetricValueSpec) =>
  format === 'int' || format === 'decimal' ? unit : ''

/** A value with its unit: "72.5 kg" */
export function formatWithUnit(value: number | null | undefined, spec: MetricValueSpec, unit: string): string {
  return [formatMetricValue(value, spec), unitSuffix(unit, spec)].filter(Boolean).join(' ')
}

/** "−0.23 kg/wk", "+6 min/wk" */
export function formatTrendPerWeek(perWeek: number, spec: MetricValueSpec, unit: string): string {
  const change = formatDelta(perWeek, spec, spec.decimals + 1)
  const suffix = unitSuffix(unit, spec)
  return `${change}${suffix && ` ${suffix}`}/wk`
}

/** "7.5h", "06:30", "12.5k"; a line at 1,250 is "1.25k", not "1.3k". */
export function formatAxisTick(value: number, spec: MetricValueSpec): string {
  switch (spec.format) {
    case 'hm':
      return `${rounded(value, 1)}h`
    case 'clock':
      return clockOfMinutes(value)
    case 'scale':
      return String(rounded(value, 0))
    case 'int':
      return Math.abs(value) >= 1000 ? `${rounded(value / 1000, 3)}k` : String(rounded(value, 0))
    default:
      return String(rounded(value, 2))
  }
}
