import { z } from 'zod'
import type { IsoDay } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { programWeekNumber, programWeekRange } from '@/lib/client-training/planWeeks'
import type { CalendarGaps, EmptyWeeks } from '@/lib/client-training/records'
import { reachable } from '../../access'
import { route } from '../../app'
import { earliest, programEnd, usualWeekdays, weekdayOf } from '../../engines/calendar'
import { invalid } from '../../errors'
import {
  applyToCalendar,
  calendarOf,
  DEFAULT_TRAINING_DAYS,
  filledWeeks,
  ofPhase,
  ofRun,
  type PlanCalendar,
  type PlanPhase,
  reassignDays,
  rotationSlots,
  sharingDays,
} from './calendar'
import { layFurtherWeeks } from './furtherWeeks'
import { planAsked, planChange } from './plans'
import { type ClientPlanRow, clientPlans, isByHand } from './records'

export const weekdays = z
  .array(z.number().int().min(0).max(6))
  .max(7)
  .refine((days) => new Set(days).size === days.length)

/**
 * The weekdays on which a phase trains; those of the nearest phase before or after it while it has no workouts on the
 * calendar. Its weeks from the present one on say it best, and at least its last two, as one alone may be out of order.
 */
export function usualDays(calendar: PlanCalendar, phase = phaseNow(calendar)): number[] {
  const { dates, today, phases } = calendar
  if (!dates || !phase) return []
  const present = ofRun(calendar)
  const sessions = present.length > 0 ? present : calendar.sessions
  const workoutsOf = (one: PlanPhase) => sessions.filter(ofPhase(one))
  const at = phases.indexOf(phase)
  const nearest = [...phases.slice(0, at + 1).reverse(), ...phases.slice(at + 1)]
  const own = nearest.map(workoutsOf).find((found) => found.length > 0) ?? sessions
  const weekOf = (day: IsoDay) => programWeekRange(day, 1, dates.weekStartsOn)[0]
  const weeks = [...new Set(own.map((session) => weekOf(session.scheduled_date)))]
  const from = earliest(weekOf(today), weeks.at(-2) ?? weeks[0] ?? today)
  // Several workouts on a day make one day.
  const byDay = groupBy(
    own.filter((session) => session.scheduled_date >= from),
    (session) => session.scheduled_date,
  )
  return usualWeekdays(
    [...byDay].map(([day, found]) => ({
      weekday: found[0]!.place?.weekday ?? weekdayOf(day),
      isByHand: found.every(isByHand),
    })),
  )
}

/** The phase in which the client is: before the start the first one, after the end the last. */
function phaseNow({ dates, today, phases }: PlanCalendar): PlanPhase | undefined {
  const week = (dates && programWeekNumber(dates.start, today, dates.weekStartsOn)) ?? 1
  return phases.find((phase) => week <= phase.lastWeek) ?? phases.at(-1)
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
    days_guess: usualDays(
      calendar,
      phases.find((phase) => phase.id === empty_weeks[0]?.block_id),
    ),
    program_end: programEnd(calendar),
  }
}

const EVERY_DAY = [0, 1, 2, 3, 4, 5, 6]

/**
 * The phase's weeks that lack workouts and can still get some on its usual days, neighbouring ones as one range. So on a
 * Saturday, this week lacks nothing of a program for Monday to Friday.
 */
function emptyWeeks(calendar: PlanCalendar, phase: PlanPhase): EmptyWeeks[] {
  const { dates, today } = calendar
  if (!dates) return []
  const usual = usualDays(calendar, phase)
  const canTrain = (week: number) =>
    rotationSlots(calendar, phase, usual.length > 0 ? usual : EVERY_DAY, {
      from: today,
      weeks: { firstWeek: week, lastWeek: week },
    }).length > 0
  const filled = filledWeeks(calendar)
  const ranges: EmptyWeeks[] = []
  for (let week = phase.firstWeek; week <= phase.lastWeek; week++) {
    if (filled.has(week) || !canTrain(week)) continue
    const [from, to] = programWeekRange(dates.start, week, dates.weekStartsOn)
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

/** The last day of the last week with workouts, where the program has later ones that lack them: then the client has nothing to do. */
export function endOfWorkouts(calendar: PlanCalendar): IsoDay | null {
  const { plan, dates, phases } = calendar
  const last = Math.max(...[...filledWeeks(calendar)].map((week) => week ?? 0))
  if (!dates || last < 1 || plan.run_mode === 'in_order') return null
  const [, end] = programWeekRange(dates.start, last, dates.weekStartsOn)
  const later = phases.filter(({ lastWeek }) => lastWeek > last)
  return later.some((phase) => emptyWeeks(calendar, phase).some(({ from }) => from > end)) ? end : null
}

const inNewOrder = (calendar: PlanCalendar, phase: PlanPhase) =>
  reassignDays(calendar, phase, sharingDays(calendar, phase.rotation))

/** Workouts that no day points to, and that would get one of the phase's coming days. */
function newWorkouts(calendar: PlanCalendar, phase: PlanPhase) {
  const placed = new Set(ofRun(calendar).map((session) => session.source_workout_session_id))
  const given = new Set(inNewOrder(calendar, phase).move.map((session) => session.source_workout_session_id))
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

planChange('/client-plans/:id/calendar-fill', (call) => {
  const plan = planAsked(call)
  const { fill_weeks, days, add_workouts } = fillBody.parse(call.body)
  if (!fill_weeks && !add_workouts) throw invalid('fill_weeks', 'Say what to put on the calendar.')

  refuseInOrder(plan)

  let slots_replanned = 0
  if (add_workouts) {
    const calendar = calendarOf(call, plan)
    for (const phase of calendar.phases.filter((one) => newWorkouts(calendar, one).length > 0)) {
      const change = inNewOrder(calendar, phase)
      applyToCalendar(call, plan, change)
      slots_replanned += change.move.length
    }
  }

  const calendar = calendarOf(call, plan)
  const chosen = [days, gapsOf(calendar).days_guess ?? [], DEFAULT_TRAINING_DAYS].find((one) => one.length > 0)!
  const laid = (fill_weeks ? calendar.phases : []).flatMap((phase) =>
    emptyWeeks(calendar, phase).map(({ from_week, to_week }) => {
      const weeks = { firstWeek: phase.firstWeek + from_week - 1, lastWeek: phase.firstWeek + to_week - 1 }
      return layFurtherWeeks(calendar, phase, chosen, weeks)
    }),
  )
  const add = laid.flatMap((one) => one.add)
  const off = [...(calendar.plan.taken_off?.workouts ?? []), ...laid.flatMap((one) => one.off)]
  applyToCalendar(call, plan, { add, off, ...(add.length > 0 && { training_days: chosen }) })
  return { gaps: gapsOf(calendarOf(call, plan)), slots_created: add.length, slots_replanned }
})
