import { localDayFinder } from '@/lib/base/clientDates'
import { type DayRange, shiftIsoDate } from '@/lib/base/dates'
import { meanOf, parseNumberInput } from '@/lib/base/numbers'
import { comparedUnit } from '@/lib/daily-data/units'
import { formQuestions } from '@/lib/forms/questions'
import { DEFAULT_TOLERANCE_PCT, isOpenDay, positiveOrNull } from '@/lib/nutrition/macroStatus'
import type { ClientRow } from '../../accounts'
import { targetDays } from '../../engines/days'
import type { Store } from '../../store'
import type { SubmissionRow } from '../forms/records'
import { targetsOf } from '../goals/targets'
import { factorOf } from '../import/analysis/units'
import { clientValues } from '../metrics/values'

/** By metric: what the client says of their week in a check-in, and what was logged on its days, on average. */
export interface WeekFigures {
  answered: Map<string, number>
  logged: Map<string, number>
  /** Calories a day beside their goal, when food was logged on most days. */
  food?: { kcal: number; goal: number }
}

const MOST_DAYS = 4

/** Without the day of the check-in, as long as dinner may still bring it to its goal. */
function foodOf(store: Store, client: ClientRow, values: ReturnType<typeof clientValues>, { from, to }: DayRange) {
  const days = targetDays(targetsOf(store, client), from, to).flatMap(({ date, nutrition }) => {
    const { value: kcal, source } = values.get(date)?.['sys-calories'] ?? {}
    const goal = positiveOrNull(nutrition?.calories)
    if (
      !kcal ||
      !goal ||
      source === 'form_submission' ||
      isOpenDay({ date, calories: kcal }, { calories: goal }, DEFAULT_TOLERANCE_PCT, to)
    )
      return []
    return { kcal, goal }
  })
  if (days.length < MOST_DAYS) return undefined
  return { kcal: meanOf(days.map((day) => day.kcal)), goal: meanOf(days.map((day) => day.goal)) }
}

export function weekFigures(store: Store, client: ClientRow, submission: SubmissionRow): WeekFigures {
  const to = localDayFinder(client.timezone)(submission.submitted_at)
  const week = { from: shiftIsoDate(to, -6), to }
  const values = clientValues(store, client, week)
  const byMetric = new Map<string, number[]>()
  for (const day of values.values()) {
    for (const [metric, { value, source }] of Object.entries(day)) {
      // Otherwise a check-in would confirm itself.
      if (source !== 'form_submission') byMetric.set(metric, [...(byMetric.get(metric) ?? []), value])
    }
  }

  const answered = formQuestions(submission.form_fields_json).flatMap(({ id, type, metricId, unit }) => {
    const value = type === 'number' && metricId ? parseNumberInput(String(submission.responses_json[id] ?? '')) : null
    if (value === null) return []
    return [[metricId!, value * (factorOf(unit, comparedUnit(metricId!, unit)) ?? 1)] as const]
  })
  return {
    answered: new Map(answered),
    logged: new Map([...byMetric].map(([metric, values]) => [metric, meanOf(values)])),
    food: foodOf(store, client, values, week),
  }
}
