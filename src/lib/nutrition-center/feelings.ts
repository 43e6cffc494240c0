/*
 * Finds the metrics that tell of hunger and satiety and sums up a week of their answers.
 * feelingMetrics picks them out by key or name and settles whether they are scales or choices;
 * feelingsInUse then keeps at most one for each feeling, judged by which have entries. The kind
 * and max found there are what summarizeFeelingWeek expects for the same metric.
 */
import type { IsoDay } from '@/lib/base/dates'
import { average } from '@/lib/base/numbers'
import { normalizeSearchText } from '@/lib/base/search'
import { capitalize } from '@/lib/base/text'
import { SUBJECTIVE_METRIC_KEYS } from '@/lib/daily-data/orgMetrics'

export type FeelingLabel = 'Hunger' | 'Satiety'

export interface FeelingMetric {
  key: string
  label: FeelingLabel
  /** As the coach calls it. */
  name: string
  kind: 'choice' | 'scale'
  max: number
}

export interface FeelingEntry {
  date: IsoDay
  value: number | null
  text: string | null
}

interface MetricShape {
  key: string
  name: string
  input_type: string
  max_value?: number | null
}

/** A coach's own metric counts by its name, in English and Greek. */
function labelOf({ key, name }: MetricShape): FeelingLabel | null {
  if (key === 'sys-hunger') return 'Hunger'
  if (key === 'sys-satiety') return 'Satiety'
  // Other built-in metrics stop here, so their names can't make them a feeling.
  if (key.startsWith('sys-')) return null
  const words = normalizeSearchText(name)
  // Satiety is tested first, so a name that holds both words, such as "Hunger and fullness",
  // counts as satiety.
  if (/satiety|fullness|κορεσμ/.test(words)) return 'Satiety'
  return /hunger|πεινα/.test(words) ? 'Hunger' : null
}

const CHOICES = ['select', 'select_3', 'select_5', 'boolean']
const OUT_OF_FIVE = ['scale_5', 'stars']

export const feelingMetrics = (metrics: MetricShape[]): FeelingMetric[] =>
  metrics.flatMap((metric) => {
    const label = labelOf(metric)
    if (!label) return []
    const { key, name, input_type, max_value } = metric
    // A maximum that is missing, 0 or negative falls back to the input type: 5 for stars and
    // scale_5, otherwise 10.
    const most = max_value && max_value > 0 ? max_value : OUT_OF_FIVE.includes(input_type) ? 5 : 10
    // The built-in ones are asked from 1 to 10, whatever the coach calls them.
    const isChoice = CHOICES.includes(input_type) && !SUBJECTIVE_METRIC_KEYS.includes(key)
    return [{ key, label, name, kind: isChoice ? 'choice' : 'scale', max: most }]
  })

/** One metric for hunger and one for satiety, of those that the client answers; the built-in one comes first. */
export function feelingsInUse(metrics: FeelingMetric[], entriesOf: (key: string) => FeelingEntry[]): FeelingMetric[] {
  return (['Hunger', 'Satiety'] as const).flatMap((label) => {
    const answered = metrics.filter((metric) => metric.label === label && entriesOf(metric.key).length > 0)
    const metric = answered.find(({ key }) => key.startsWith('sys-')) ?? answered[0]
    if (!metric) return []
    if (metric.kind === 'scale') return [metric]
    // The top of a choice is the highest code among its answers: codes 0, 1 and 2 give 2. It is at
    // least 1, even if the answers hold no number.
    return [{ ...metric, max: Math.max(1, ...entriesOf(metric.key).map(({ value }) => value ?? 0)) }]
  })
}

export type FeelingWeek =
  | { kind: 'scale'; avg: number; days: number; max: number }
  | { kind: 'choice'; label: string; count: number; days: number }

/** The mean of a scale; of a choice, the answer that was given most. */
export function summarizeFeelingWeek(
  entries: FeelingEntry[],
  dates: IsoDay[],
  kind: FeelingMetric['kind'],
  max: number,
): FeelingWeek | null {
  // Takes the first entry of each date and skips dates without one, so entries outside the dates
  // don't count.
  const counted = dates.flatMap((date) => entries.find((entry) => entry.date === date) ?? [])
  if (kind === 'scale') {
    // Null values drop out but 0 stays, and `days` counts just the values that went into the mean.
    const values = counted.flatMap(({ value }) => value ?? [])
    const avg = average(values)
    return avg === null ? null : { kind, avg, days: values.length, max }
  }
  const answers = new Map<string, { label: string; count: number; code: number }>()
  for (const { value, text } of counted) {
    // Text comes before the number, trimmed and capitalized, so "good" and "Good " are one answer.
    // Without text the number itself is the label.
    const label = text?.trim() ? capitalize(text.trim()) : value === null ? null : String(value)
    if (label === null) continue
    const answer = answers.get(label) ?? { label, count: 0, code: value ?? 0 }
    answers.set(label, { ...answer, count: answer.count + 1 })
  }
  // On a tie in count, the answer with the higher code wins. The code is that of the first entry
  // with this label.
  const [most] = [...answers.values()].sort((a, b) => b.count - a.count || b.code - a.code)
  return most ? { kind, label: most.label, count: most.count, days: counted.length } : null
}
