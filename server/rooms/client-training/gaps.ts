import { z } from 'zod'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { programEndDate, programWeekRange } from '@/lib/client-training/planWeeks'
import type { CalendarGaps, EmptyWeeks } from '@/lib/client-training/records'
import { reachable } from '../../access'
import { route } from '../../app'
import { earliest, latest, trainingDays, usualWeekdays } from '../../engines/calendar'
import { invalid } from '../../errors'
import {
  applyToCalendar,
  calendarOf,
  DEFAULT_TRAINING_DAYS,
  type PlanCalendar,
  type PlanPhase,
  phaseOfWorkout,
  reassignDays,
  rotationSlots,
  upcoming,
} from './calendar'
import { planAsked } from './plans'
import { type ClientPlanRow, clientPlans, placeOf } from './records'

export const weekdays = z
  .array(z.number().int().min(0).max(6))
  .max(7)
  .refine((days) => new Set(days).size === days.length)

/**
 * The weekdays on which the plan trains. Its coming days say it best; when less than a whole week is to come, the last
 * four weeks do.
 */
export function daysGuess(calendar: PlanCalendar): number[] {
  const { sessions, today } = calendar
  const coming = upcoming(calendar)
  const last = sessions.at(-1)?.scheduled_date
  const isWholeWeek = coming.some((session) => session.scheduled_date >= shiftIsoDate(today, 7))
  const days = isWholeWeek || !last ? coming : sessions.filter((one) => one.scheduled_date > shiftIsoDate(last, -28))
  return usualWeekdays(days.map((session) => session.scheduled_date))
}

/** Workouts in turn and workouts on days would count twice. */
export function refuseInOrder({ run_mode }: ClientPlanRow) {
  if (run_mode !== 'in_order') return
  throw invalid('run_mode', 'This program runs in order. Switch it to "Calendar" first.')
}

/** What the program holds and the calendar lacks, from this week on. */
function gapsOf(calendar: PlanCalendar): CalendarGaps {
  const { plan, dates, phases } = calendar
  const runsOnCalendar = dates && plan.run_mode !== 'in_order'
  const empty_weeks = runsOnCalendar ? phases.flatMap((phase) => emptyWeeks(calendar, phase)) : []
  return {
    empty_weeks,
    new_workouts: runsOnCalendar ? phases.flatMap((phase) => newWorkouts(calendar, phase)) : [],
    days_guess: daysToFill(calendar, empty_weeks),
    program_end: dates && programEndDate(dates.start, phases.at(-1)?.lastWeek ?? 0, dates.weekStartsOn, plan.end_date),
  }
}

/** The weekdays of the phases that have empty weeks: others may train on other days. */
function daysToFill(calendar: PlanCalendar, empty: EmptyWeeks[]): number[] {
  const blocks = new Set(empty.map((span) => span.block_id))
  const sessions = calendar.sessions.filter((session) =>
    blocks.has(phaseOfWorkout(calendar, session.source_workout_session_id)?.id ?? ''),
  )
  return daysGuess(sessions.length > 0 ? { ...calendar, sessions } : calendar)
}

const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6]

/** The phase's coming weeks without a workout, neighbouring ones as one range. A phase without workouts needs none. */
function emptyWeeks(calendar: PlanCalendar, phase: PlanPhase): EmptyWeeks[] {
  const { plan, dates, sessions, today, isRestDay } = calendar
  if (!dates || phase.rotation.length === 0) return []
  const usual = daysGuess(calendar)
  // On a Saturday, this week lacks nothing of a program for Monday to Friday.
  const canTrain = (from: IsoDay, to: IsoDay) =>
    trainingDays(
      latest(from, today, dates.start),
      earliest(to, plan.end_date ?? to),
      usual.length > 0 ? usual : EVERY_DAY,
    ).some((day) => !isRestDay(day))
  const places = sessions.filter((session) => !session.of_earlier_run).map((session) => placeOf(calendar, session))
  const filled = new Set(places.map((place) => place?.phase_id === phase.id && place.week))
  const ranges: EmptyWeeks[] = []
  for (let week = phase.firstWeek; week <= phase.lastWeek; week++) {
    const [from, to] = programWeekRange(dates.start, week, dates.weekStartsOn)
    const weekInPhase = week - phase.firstWeek + 1
    if (filled.has(weekInPhase) || !canTrain(from, to)) continue
    const range = ranges.at(-1)
    if (range?.to_week === weekInPhase - 1) Object.assign(range, { to_week: weekInPhase, to })
    else
      ranges.push({
        block_id: phase.id,
        block_name: phase.name,
        from_week: weekInPhase,
        to_week: weekInPhase,
        from,
        to,
      })
  }
  return ranges
}

/** Workouts that no day points to, and that would get one of the phase's coming days. */
function newWorkouts(calendar: PlanCalendar, phase: PlanPhase) {
  const { move } = reassignDays(calendar, phase, phase.rotation)
  const ofRun = calendar.sessions.filter((session) => !session.of_earlier_run)
  const placed = new Set(ofRun.map((session) => session.source_workout_session_id))
  const given = new Set(move.map((session) => session.source_workout_session_id))
  return phase.workouts.filter(({ id }) => given.has(id) && !placed.has(id)).map(({ id, name }) => ({ id, name }))
}

route('GET', '/client-plans/:id/calendar-gaps', (call) =>
  gapsOf(calendarOf(call, reachable(call, clientPlans, call.params.id!))),
)

const fillBody = z.object({
  fill_weeks: z.boolean().default(false),
  days: weekdays.default([]),
  add_workouts: z.boolean().default(false),
})

route('POST', '/client-plans/:id/calendar-fill', 'can_edit_training', (call) => {
  const plan = planAsked(call)
  const { fill_weeks, days, add_workouts } = fillBody.parse(call.body)
  if (!fill_weeks && !add_workouts) throw invalid('fill_weeks', 'Say what to put on the calendar.')

  refuseInOrder(plan)

  let slots_replanned = 0
  if (add_workouts) {
    const calendar = calendarOf(call, plan)
    for (const phase of calendar.phases.filter((one) => newWorkouts(calendar, one).length > 0)) {
      const change = reassignDays(calendar, phase, phase.rotation)
      applyToCalendar(call, plan, change)
      slots_replanned += change.move.length
    }
  }

  const calendar = calendarOf(call, plan)
  const chosen = [days, gapsOf(calendar).days_guess ?? [], DEFAULT_TRAINING_DAYS].find((one) => one.length > 0)!
  const add = (fill_weeks ? calendar.phases : []).flatMap((phase) =>
    emptyWeeks(calendar, phase).flatMap(({ from_week, to_week }) => {
      const weeks = { firstWeek: phase.firstWeek + from_week - 1, lastWeek: phase.firstWeek + to_week - 1 }
      return rotationSlots(calendar, phase, chosen, { weeks, from: calendar.today })
    }),
  )
  applyToCalendar(call, plan, { add })
  return { gaps: gapsOf(calendarOf(call, plan)), slots_created: add.length, slots_replanned }
})
