import type { IsoDay } from '@/lib/base/dates'
import type { ClientRow } from '../../accounts'
import type { Week } from '../../engines/days'
import { collection, type Row, type Store } from '../../store'

/** What a client said about a week as a whole, such as their steps a day. It counts for no single day. */
interface WeekAnswerRow extends Row {
  org_id: string
  client_id: string
  metric_key: string
  /** A day in the week that is meant. */
  day: IsoDay
  value: number
  submission_id: string
}

export const weekAnswers = collection<WeekAnswerRow>('week_answers', {
  org: 'org_id',
  client: 'client_id',
  parent: 'submission_id',
  key: 'metric_key',
  day: 'day',
  label: 'Answer',
})

/** Asked for as the total of a week; everything else is asked for as it is on a usual day. */
const TOTALS = ['sys-cardio-duration']

export interface WeekAnswerSummary {
  source: 'week_answer'
  sum?: number
  avg?: number
}

/** By metric, what the client answered for each of the weeks; of several answers the last one. */
export function weekAnswerSummaries(store: Store, client: ClientRow, weeks: Week[]) {
  const days = { from: weeks[0]?.week_start, to: weeks.at(-1)?.week_end }
  const answers = store.list(weekAnswers, { client_id: client.id, day: days }, { order: ['day', 'created_at'] })
  return ({ week_start, week_end }: Week): Record<string, WeekAnswerSummary> =>
    Object.fromEntries(
      answers
        .filter(({ day }) => day >= week_start && day <= week_end)
        .map(({ metric_key, value }) => [
          metric_key,
          { source: 'week_answer', ...(TOTALS.includes(metric_key) ? { sum: value } : { avg: value }) },
        ]),
    )
}
