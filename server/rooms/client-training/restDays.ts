import { z } from 'zod'
import { programWeekNumber, programWeekRange } from '@/lib/client-training/planWeeks'
import type { RestDay } from '@/lib/client-training/records'
import { clientOf, reachable } from '../../access'
import { type Call, route } from '../../app'
import { nextFreeDay } from '../../engines/calendar'
import { invalid } from '../../errors'
import { isoDay } from '../../fields'
import { ifGiven } from '../../store'
import { workouts } from '../workout/records'
import { applyToCalendar, calendarOf, upcoming } from './calendar'
import { type ClientSessionRow, clientPlans, clientSessions, restDays } from './records'

route('GET', '/client-rest-days', (call) => {
  const { client_plan_id, client_id } = call.query
  if (client_plan_id) reachable(call, clientPlans, client_plan_id)
  else if (client_id) clientOf(call, client_id)
  else throw invalid('client_plan_id', 'Name a program or a client.')
  return call.store.list(
    restDays,
    { client_plan_id: ifGiven(client_plan_id), client_id: ifGiven(client_id) },
    { order: 'date' },
  )
})

const body = z.object({
  client_plan_id: z.string(),
  date: isoDay,
  reason: z.string().trim().max(1000).nullable().default(null),
  is_mandatory: z.boolean().default(false),
})

/** A day named twice is one rest day: the coach may send days again after a failure. */
route('POST', '/client-rest-days', 'can_edit_training', (call) => {
  const day = body.parse(call.body)
  const plan = reachable(call, clientPlans, day.client_plan_id)
  const id = `${plan.id}:${day.date}`
  const existing = call.store.get(restDays, id)
  if (existing) return existing
  const saved = call.store.insert(restDays, { ...day, id, client_id: plan.client_id, org_id: plan.org_id })
  freeDay(call, saved)
  return saved
})

/**
 * The day's workout moves to the next free day of its program week; when there is none it is left out, as cardio with
 * a fixed day is.
 */
function freeDay(call: Call, { client_plan_id, date }: Pick<RestDay, 'client_plan_id' | 'date'>) {
  const plan = call.store.must(clientPlans, client_plan_id)
  const calendar = calendarOf(call, plan)
  const { dates, sessions, isRestDay } = calendar
  const week = dates && programWeekNumber(dates.start, date, dates.weekStartsOn)
  if (!week) return
  const [, lastDay] = programWeekRange(dates.start, week, dates.weekStartsOn)
  const taken = new Set(sessions.map((session) => session.scheduled_date))
  for (const session of upcoming(calendar).filter((one) => one.scheduled_date === date)) {
    const free = nextFreeDay(date, lastDay, (day) => taken.has(day) || isRestDay(day))
    if (free) taken.add(free)
    applyToCalendar(call, plan, free ? { move: [{ id: session.id, scheduled_date: free }] } : { remove: [session] })
  }
  const ofPlan = call.store.list(clientSessions, { client_plan_id, scheduled_date: date, status: 'scheduled' })
  const isCardio = (session: ClientSessionRow) =>
    call.store.get(workouts, session.source_workout_session_id)?.client_plan_id === client_plan_id
  if (date >= calendar.today) applyToCalendar(call, plan, { remove: ofPlan.filter(isCardio) })
}

route('DELETE', '/client-rest-days/by-date', 'can_edit_training', (call) => {
  const { client_plan_id, date } = z.object({ client_plan_id: z.string(), date: z.string() }).parse(call.query)
  const plan = reachable(call, clientPlans, client_plan_id)
  call.store.remove(restDays, `${plan.id}:${date}`)
  return null
})
