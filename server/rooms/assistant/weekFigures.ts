import { localDayFinder } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { meanOf, parseNumberInput } from '@/lib/base/numbers'
import { formQuestions } from '@/lib/forms/questions'
import { KG_PER_LB } from '@/lib/training-log/loads'
import type { ClientRow } from '../../accounts'
import type { Store } from '../../store'
import type { SubmissionRow } from '../forms/records'
import { clientValues } from '../metrics/values'

/** By metric: what the client says of their week in a check-in, and what was logged on its days, on average. */
export interface WeekFigures {
  answered: Map<string, number>
  logged: Map<string, number>
}

export function weekFigures(store: Store, client: ClientRow, submission: SubmissionRow): WeekFigures {
  const to = localDayFinder(client.timezone)(submission.submitted_at)
  const byMetric = new Map<string, number[]>()
  for (const day of clientValues(store, client, { from: shiftIsoDate(to, -6), to }).values()) {
    for (const [metric, { value, source }] of Object.entries(day)) {
      // Otherwise a check-in would confirm itself.
      if (source !== 'form_submission') byMetric.set(metric, [...(byMetric.get(metric) ?? []), value])
    }
  }

  const answered = formQuestions(submission.form_fields_json).flatMap(({ id, type, metricId, unit }) => {
    const value = type === 'number' && metricId ? parseNumberInput(String(submission.responses_json[id] ?? '')) : null
    if (value === null) return []
    return [[metricId!, /^lbs?$/i.test(unit ?? '') ? value * KG_PER_LB : value] as const]
  })
  return {
    answered: new Map(answered),
    logged: new Map([...byMetric].map(([metric, values]) => [metric, meanOf(values)])),
  }
}
