import { normalizeSearchText } from '@/lib/base/search'
import { inUnit, isSameMeasure } from '@/lib/daily-data/units'
import { type FieldKind, fieldKindOfQuestion, metricInputOf } from '@/lib/forms/questionKinds'
import type { FormField, FormFieldOption, PendingMetric } from '@/lib/forms/structure'
import { isScaleInput } from '@/lib/metrics/chart/metricChartModel'
import { scaleRange } from './questionChecks'

/** What a question's link needs to know of a metric. */
export interface LinkableMetric {
  key: string
  name: string
  unit?: string | null
  input_type?: string
  min_value?: number | null
  max_value?: number | null
}

/** What a question that feeds a metric may become without losing its column. */
export const METRIC_KIND_CHANGES: Partial<Record<FieldKind, readonly FieldKind[]>> = {
  number: ['number'],
  scale: ['scale', 'single_choice'],
  single_choice: ['single_choice', 'scale'],
  yes_no: ['yes_no'],
  time: ['time'],
  date: ['date'],
}

export const allowedMetricKinds = (kind: FieldKind): readonly FieldKind[] => METRIC_KIND_CHANGES[kind] ?? [kind]

const optionScores = (options: FormFieldOption[] | undefined) =>
  (options ?? []).flatMap((option) => (typeof option.score === 'number' ? option.score : []))

/** The lowest and the highest number that answers can be; nothing where that is open. */
export function metricRangeOfQuestion(field: FormField): { min: number; max: number } | undefined {
  const kind = fieldKindOfQuestion(field)
  if (kind === 'scale') return scaleRange(field)
  if (kind !== 'single_choice' && kind !== 'yes_no') return undefined
  const scores = optionScores(field.options)
  return scores.length ? { min: Math.min(...scores), max: Math.max(...scores) } : undefined
}

/** The key of a metric that is still to be made. */
export const newMetricKey = () => `custom-${Date.now()}`

/** The metric to be made for a question. */
export function newMetricFromQuestion(field: FormField, name = field.label): PendingMetric {
  const kind = fieldKindOfQuestion(field)
  const range = metricRangeOfQuestion(field)
  return {
    name: name.trim() || 'Custom metric',
    unit: field.unit ?? '',
    input_type: (kind && metricInputOf(kind)) ?? 'number',
    ...(range && { min_value: range.min, max_value: range.max }),
  }
}

/** "/10" says how far a scale goes, which its range does too. */
const unitOf = ({ unit }: { unit?: string | null }) => (/^\/\d+$/.test(unit ?? '') ? '' : (unit ?? ''))

/** Whether past answers mean the same as the metric's values: same unit, same scale. */
export function questionFitsMetric(field: FormField, metric: LinkableMetric): boolean {
  if (unitOf(field) !== unitOf(metric)) return false
  const range = metricRangeOfQuestion(field)
  const { min_value, max_value } = metric
  if (!range || (min_value == null && max_value == null)) return true
  return min_value != null && max_value != null && range.min === Number(min_value) && range.max === Number(max_value)
}

/** Options without a score get their place in the list. */
export const withDefaultOptionScores = (options: FormFieldOption[]): FormFieldOption[] =>
  options.map((option, index) => (typeof option.score === 'number' ? option : { ...option, score: index + 1 }))

/** Whether a metric takes the answers to a question as they are. One without a unit gets that of the metric. */
export function takesAnswersTo(field: FormField, metric: LinkableMetric): boolean {
  const takesUnit = !field.unit || isSameMeasure(field.unit, metric.unit)
  const isScaled = metricRangeOfQuestion(field) !== undefined
  return (
    questionFitsMetric(takesUnit ? { ...field, unit: metric.unit ?? undefined } : field, metric) &&
    (isScaled ? metric.min_value != null : metric.input_type === 'number')
  )
}

/** Whether a metric is about what a question asks for, be it on another scale or in another unit. */
export function measuresSame(field: FormField, metric: LinkableMetric): boolean {
  const kind = fieldKindOfQuestion(field)
  const isConverted = Boolean(field.unit && metric.unit) && inUnit(1, field.unit, metric.unit) !== null
  if (kind === 'scale') return isScaleInput(metric.input_type ?? '')
  return takesAnswersTo(field, metric) || (kind === 'number' && metric.input_type === 'number' && isConverted)
}

/** The metric that is called as the question and takes its answers: a second one would split the client's chart. */
export function metricOfSameName<Metric extends LinkableMetric>(
  field: FormField,
  metrics: Metric[],
  called = field.label,
) {
  const name = normalizeSearchText(called.trim())
  return metrics.find((metric) => normalizeSearchText(metric.name) === name && takesAnswersTo(field, metric))
}

/** One more than the highest score, for an option that is being added. */
export function nextOptionScore(options: FormFieldOption[]): number {
  const scores = optionScores(options)
  return scores.length ? Math.max(...scores) + 1 : options.length + 1
}

const STOP_WORDS =
  'how what was were your the this that week did you have with for and are per day today last average many much'
export const METRIC_MATCH_STOP_WORDS: ReadonlySet<string> = new Set(STOP_WORDS.split(' '))

const meaningfulWords = (text: string) =>
  normalizeSearchText(text)
    .split(/[^a-z0-9\u0370-\u03ff]+/)
    .filter((word) => word.length >= 3 && !METRIC_MATCH_STOP_WORDS.has(word))

/** The metric that a question most likely asks for: "How many steps today?" finds "Daily steps". */
export function matchMetricByLabel<Metric extends { name: string }>(
  label: string,
  metrics: Metric[],
): Metric | undefined {
  const asked = new Set(meaningfulWords(label))
  let best: { metric: Metric; score: number } | undefined
  for (const metric of metrics) {
    const words = meaningfulWords(metric.name)
    const shared = words.filter((word) => asked.has(word)).length
    const score = shared && shared / Math.min(words.length, asked.size)
    if (score >= 0.5 && score > (best?.score ?? 0)) best = { metric, score }
  }
  return best?.metric
}
