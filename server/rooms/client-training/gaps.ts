import { z } from 'zod'
import type { IsoDay } from '@/lib/base/dates'
import { programEndDate, programWeekRange } from '@/lib/client-training/planWeeks'
import type { CalendarGaps, EmptyWeeks } from '@/lib/client-training/records'
import { reachable } from '../../access'
import { route } from '../../app'
import { earliest, latest, trainingDays, usualWeekdays } from '../../engines/calendar'
import { invalid } from '../../errors'
import {
  applyToCalendar,
  type CalendarChange,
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
import { clientPlans, isOfRun, programWeekOf } from './records'

export const weekdays = z.array(z.number().int().min(0).max(6)).refine((days) => new Set(days).size === days.length)

/** The weekdays on which the plan trains. Its coming days say it best. */
export function daysGuess(calendar: PlanCalendar): number[] {
  const coming = upcoming(calendar)
  const days = (coming.length > 0 ? coming : calendar.sessions).map((session) => session.scheduled_date)
  return usualWeekdays(days)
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
  const ofRun = sessions.filter((session) => isOfRun(plan, session))
  const filled = new Set(ofRun.map((session) => programWeekOf(dates, session)))
  const ranges: EmptyWeeks[] = []
  for (let week = phase.firstWeek; week <= phase.lastWeek; week++) {
    const [from, to] = programWeekRange(dates.start, week, dates.weekStartsOn)
    if (filled.has(week) || !canTrain(from, to)) continue
    const weekInPhase = week - phase.firstWeek + 1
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

/** Workouts that no day points to although the phase has days to come. Filling empty weeks places the others. */
function newWorkouts(calendar: PlanCalendar, phase: PlanPhase) {
  const hasDays = upcoming(calendar).some(
    (session) => phaseOfWorkout(calendar, session.source_workout_session_id)?.id === phase.id,
  )
  const placed = new Set(calendar.sessions.map((session) => session.source_workout_session_id))
  const missing = hasDays ? phase.workouts.filter((workout) => !workout.is_optional && !placed.has(workout.id)) : []
  return missing.map(({ id, name }) => ({ id, name }))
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

  const move: NonNullable<CalendarChange['move']> = []
  if (add_workouts) {
    const calendar = calendarOf(call, plan)
    const changed = calendar.phases.filter((phase) => newWorkouts(calendar, phase).length > 0)
    for (const phase of changed) move.push(...(reassignDays(calendar, phase, phase.rotation) ?? []))
    applyToCalendar(call, plan, { move })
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
  return { gaps: gapsOf(calendarOf(call, plan)), slots_created: add.length, slots_replanned: move.length }
})
