import { formatNumber } from '@/lib/base/formats'
import type { EffectiveValue } from '@/lib/metrics/effectiveMetrics'

/** Values from these sources get a dot: somebody entered them besides the daily log. */
export const MARKED_VALUE_SOURCES = ['client_correction', 'form_submission', 'import', 'manual']

const ASKED_SOURCES = ['daily_log', 'manual', 'form_submission', 'import']

/** The value follows from what was logged elsewhere. */
export const isAutomaticSource = (source: string | null | undefined) =>
  Boolean(source) && !ASKED_SOURCES.includes(source as string)

const SOURCE_TEXTS: Record<string, string> = {
  food_log: 'From the food log',
  workout_log: 'From logged cardio workouts',
  workout_feedback: 'From the post-workout Effort (1-5, doubled to 1-10)',
  client_correction: 'Corrected by the client',
  form_submission: 'From a check-in answer',
  import: 'Imported',
  manual: 'Entered by the coach',
}

/** Where a value comes from, in words; null where that needs none. */
export function valueSourceText(source: string | null | undefined, effective?: EffectiveValue): string | null {
  const text = SOURCE_TEXTS[source ?? '']
  if (!text) return null
  if (source !== 'client_correction' || effective?.auto_value == null) return text
  const { auto_value, auto_source } = effective
  const origin = auto_source ? (SOURCE_TEXTS[auto_source]?.replace(/^From /, '') ?? auto_source) : 'the automatic value'
  return `${text}. Automatic value: ${formatNumber(auto_value, Number.isInteger(auto_value) ? 0 : 1)} (${origin})`
}
