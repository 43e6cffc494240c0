import type { CardioTarget } from '@/lib/training-log/statistics'

/* How targets are typed and shown in the editors of goals, phases and daily targets. */

type Bound = number | null | undefined

const MINUTES_OF_A_WEEK = 10_080
const MINUTES_RANGE = /^(\d{1,5})(?:\s*[-–—]\s*(\d{1,5}))?$/

/** Minutes a week, "90" or "90-110"; null when it can't be read. An empty text clears them. */
export function parseMinutesRange(text: string): { min: number | null; max: number | null } | null {
  const typed = text.trim()
  if (!typed) return { min: null, max: null }
  const [, low, high] = MINUTES_RANGE.exec(typed) ?? []
  if (!low) return null
  const min = Number(low)
  const max = high === undefined ? min : Number(high)
  if (max < min || max > MINUTES_OF_A_WEEK) return null
  return { min, max: max > min ? max : null }
}

/** "90" or "90-110"; empty without a lower bound. */
export function formatMinMax(min: Bound, max: Bound): string {
  if (min == null) return ''
  return max != null && max > min ? `${min}-${max}` : String(min)
}

/** "90-110 min a week · 3 sessions"; null without a target. */
export function cardioTargetSummary(target: Partial<CardioTarget> | null | undefined): string | null {
  const { minutes_per_week = null, minutes_max_per_week, sessions_per_week = null } = target ?? {}
  const parts = [
    minutes_per_week !== null && `${formatMinMax(minutes_per_week, minutes_max_per_week)} min a week`,
    sessions_per_week !== null && `${sessions_per_week} ${sessions_per_week === 1 ? 'session' : 'sessions'}`,
  ].filter(Boolean)
  return parts.length ? parts.join(' · ') : null
}

export const toDecimalComma = (text: string) => text.replace('.', ',')

/* Steps are shown and typed in thousands. */

export const inThousands = (steps: number) => Math.round(steps / 100) / 10

/** "8", "8,5", "12,3" */
const formatThousandsComma = (steps: number) => toDecimalComma(String(inThousands(steps)))

/** "8-12k"; a single bound stands alone. */
export function formatStepsRangeK(min: Bound, max: Bound): string {
  const bounds = setBounds(min, max).map(formatThousandsComma)
  return bounds.length ? `${bounds.join('-')}k` : ''
}

/** Those that are set; a range from 3 to 3 is 3. */
export const setBounds = (...bounds: Bound[]) => [...new Set(bounds.filter((bound) => bound != null))]

const inEnglish = (value: number) => value.toLocaleString('en-US')

/** "2.5-3.5"; a single bound stands alone. */
export const formatBounds = (min: Bound, max: Bound) => setBounds(min, max).map(inEnglish).join('-')

/** "2.5-3.5 L" */
export const formatRangeWithUnit = (min: Bound, max: Bound, unit: string) => `${formatBounds(min, max)} ${unit}`

export const formatGoalNumber = (value: number) => value.toLocaleString('en-US', { maximumFractionDigits: 2 })
