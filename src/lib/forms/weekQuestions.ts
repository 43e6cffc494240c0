import type { FormCategory } from './records'
import type { FormField } from './structure'

/** What a weekly check-in asks for sums up the week, unless the coach says otherwise. */
const ASKED_BY_THE_WEEK = [
  'sys-steps',
  'sys-water',
  'sys-sleep',
  'sys-calories',
  'sys-protein',
  'sys-carbs',
  'sys-fats',
  'sys-fiber',
  'sys-cardio-duration',
]

/** Whether an answer counts for the week as a whole, and for no single day. */
export function countsForWeek(
  { metricId, metricPeriod }: FormField,
  category: FormCategory | null | undefined,
): boolean {
  if (metricPeriod) return metricPeriod === 'week'
  return category === 'check_in' && ASKED_BY_THE_WEEK.includes(metricId ?? '')
}
