import type { DailyLogOption } from '@/lib/daily-data/dailyLogRecords'
import { catalogEntryOf } from '@/lib/daily-data/metricCatalog'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import type { MetricEntry } from './entries'

type Options = Pick<DailyLogOption, 'value' | 'label'>[] | null | undefined

export const isChoice = ({ input_type }: Pick<OrgMetric, 'input_type'>) => input_type.startsWith('select')

/**
 * The answers of a choice as people read them: "None today" for "none_today". `asked` are the options as the client's
 * daily log words them.
 */
export function withAnswerLabels(metric: OrgMetric, entries: MetricEntry[], asked: Options): MetricEntry[] {
  if (!isChoice(metric)) return entries
  const options = asked ?? metric.options ?? catalogEntryOf(metric.key)?.metric.options ?? []
  const labels = new Map(options.map(({ value, label }) => [String(value), label]))
  return entries.map((entry) => {
    const label = entry.text_value && labels.get(entry.text_value)
    return label ? { ...entry, text_value: label } : entry
  })
}
