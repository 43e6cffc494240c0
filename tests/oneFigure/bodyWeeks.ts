import type { Page } from '@playwright/test'
import { format } from 'date-fns'
import { clientLocalDate } from '@/lib/base/clientDates'
import { fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { weekStartIndex } from '@/lib/base/weekStart'
import { metricFieldFromCatalog } from '@/lib/daily-data/dailyLog'
import { weekStartKey } from '@/lib/training-log/weeks'
import { ask } from '../support/journey'

export interface Somebody {
  full_name: string
  timezone: string
  unit_system: 'metric' | 'imperial'
  /** Weeks run from one to the next; from Monday without one. */
  check_in_day?: string
  /** As typed: first and last day of the week before; first, fourth (client, then coach) and last of the week; today's week. */
  weights: [number, number, number, number, number, number, number]
}

export interface BodyWeeks {
  id: string
  full_name: string
  /** The first day of the whole week that the figures are about. */
  week: IsoDay
}

/**
 * Two whole weeks of a client and the first day of a third: values on the edges of the week, two weigh-ins on one day,
 * three of four workouts done.
 */
export async function addBodyWeeks(coach: Page, person: Somebody): Promise<BodyWeeks> {
  const { check_in_day, weights, ...fields } = person
  const [{ org_id }] = await ask(coach, '/clients')
  const week_display = check_in_day ? 'checkin_to_checkin' : 'monday_sunday'
  const client = { org_id, status: 'active', check_in_day, week_display, ...fields }
  const { id } = await ask(coach, '/clients', 'POST', client)
  const thisWeek = weekStartKey(clientLocalDate(person.timezone), weekStartIndex(week_display, check_in_day))
  const day = (week: number, at: number) => shiftIsoDate(thisWeek, 7 * week + at)

  const asked = ['sys-weight', 'sys-steps', 'sys-sleep']
  const fields_json = asked.map((key, index) => metricFieldFromCatalog(key, index))
  await ask(coach, `/clients/${id}/daily-log-config`, 'PUT', { fields_json })
  const phase = { phase_type: 'fat_loss', status: 'active', start_date: day(-2, 0), planned_weeks: 8 }
  await ask(coach, `/clients/${id}/coaching-phases`, 'POST', phase)

  const value = (metric_key: string, recorded_date: IsoDay, amount: number, source_type = 'daily_log') => ({
    metric_key,
    recorded_date,
    value: amount,
    source_type,
    ...(metric_key === 'sys-weight' && { unit: person.unit_system === 'imperial' ? 'lb' : 'kg' }),
  })
  const [before, lastBefore, first, byClient, byCoach, last, now] = weights
  const entries = [
    value('sys-weight', day(-2, 0), before),
    value('sys-weight', day(-2, 6), lastBefore),
    value('sys-weight', day(-1, 0), first),
    value('sys-weight', day(-1, 3), byClient),
    value('sys-weight', day(-1, 3), byCoach, 'manual'),
    value('sys-weight', day(-1, 6), last),
    value('sys-weight', day(0, 0), now),
    ...[9000, 7000, 8400].map((steps, index) => value('sys-steps', day(-1, 3 * index), steps)),
    ...[7.5, 6, 8].map((hours, index) => value('sys-sleep', day(-1, 3 * index), hours)),
  ]
  await ask(coach, `/clients/${id}/metric-entries/upsert`, 'POST', { entries })

  const workout = await ask(coach, '/workout-sessions', 'POST', { org_id, name: 'Full Body', client_id: id })
  for (const [week, at, isDone] of [
    [-1, 0, true],
    [-1, 2, false],
    [-1, 4, true],
    [-1, 6, true],
    [0, 0, false],
  ] as const) {
    const session = { client_id: id, source_workout_session_id: workout.id, scheduled_date: day(week, at) }
    const planned = await ask(coach, '/client-sessions', 'POST', session)
    if (isDone) await ask(coach, '/workout-logs', 'POST', { client_id: id, client_session_id: planned.id })
  }
  return { id, full_name: person.full_name, week: day(-1, 0) }
}

/** "Thursday" */
export const weekdayOf = (day: IsoDay) => format(fromIsoDate(day), 'EEEE')
