/*
 * Gives four clients, picked by their aim, story and length or number of sessions, a calendar with
 * something unusual in it. One gets every kind of activity, rest days and odd sessions on top of
 * the main program, one a cardio plan beside it, and two a program of their own. Plans, phases and
 * workouts are stored first, and then the calendar functions place them, because those work from
 * what the plan holds at that moment. Clients with their main programs and sessions must already
 * exist.
 */
import { fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'
import { clients } from '../accounts'
import { applyToCalendar, calendarOf, type Planner, rotationSlots } from '../rooms/client-training/calendar'
import { syncCardioDays } from '../rooms/client-training/cardioDays'
import {
  type ClientPlanRow,
  clientPlanPhases,
  clientPlans,
  clientSessions,
  restDays,
  scheduledActivities,
} from '../rooms/client-training/records'
import { assign } from '../rooms/forms/assign'
import { forms } from '../rooms/forms/records'
import { workoutLogs } from '../rooms/training-log/records'
import { removeWorkout } from '../rooms/workout/records'
import type { SeededPerson } from './clients'
import type { Person } from './people'
import type { Practice } from './practice'
import { CARDIO_TEMPLATES } from './training/library'
import { addWorkout, cardioWorkout } from './training/programs'
import { workoutsFrom } from './training/workouts'

/** Calendars that hold more than a program: the cases that a coach meets one by one. */
export function seedClientCalendars(practice: Practice) {
  // Returns the first match, or undefined when nobody fits; that case is then skipped.
  const find = (concerns: (person: Person) => boolean) => practice.people.find(concerns)
  const busy = find(({ aim, story, sessions }) => aim === 'gaining' && story === 'thriving' && sessions === 5)
  const rider = find(({ aim, story, weeks }) => aim === 'fat_loss' && story === 'steady' && weeks === 11)
  const own = find(({ aim, story, weeks }) => aim === 'gaining' && story === 'steady' && weeks === 12)
  const next = find(({ aim, story, weeks }) => aim === 'maintenance' && story === 'steady' && weeks === 26)
  if (busy) fillCalendar(practice, busy)
  if (rider) addCardioPlan(practice, rider)
  // Started two weeks ago, so part of it already lies in the past; the next one starts on the
  // coming Monday.
  if (own) addCustomPlan(practice, own, { startsIn: -2, days: [2, 6], hasGap: true })
  if (next) addCustomPlan(practice, next, { startsIn: 1, days: [1, 4], hasGap: false })
}

const plannerOf = ({ store, today }: Practice): Planner => ({ store, now: today, user: null })

/** The Monday of a week, counted from this one. */
function mondayIn(today: Date, weeks: number): IsoDay {
  const day = toIsoDate(today)
  // `getDay` counts from Sunday as 0, and adding 6 modulo 7 turns that into days since Monday. A
  // Wednesday gives 2 and a Sunday 6, so Sunday still belongs to the week that began six days
  // before. With `weeks` at -1, a Wednesday goes back 9 days.
  return shiftIsoDate(day, 7 * weeks - ((fromIsoDate(day).getDay() + 6) % 7))
}

function addPlan({ store, orgId }: Practice, { clientId }: SeededPerson, plan: Partial<ClientPlanRow>, weeks: number) {
  // The defaults describe a secondary program without dates; whatever `plan` holds replaces them.
  // A single phase then covers all the weeks.
  const stored = store.insert(clientPlans, {
    client_id: clientId,
    org_id: orgId,
    mode: 'copy',
    start_date: null,
    end_date: null,
    run_mode: 'calendar',
    sessions_per_week: null,
    progression_basis: 'week',
    is_main: false,
    is_cardio: false,
    ...plan,
  })
  const phase = store.insert(clientPlanPhases, {
    org_id: orgId,
    client_id: clientId,
    client_plan_id: stored.id,
    name: 'Phase 1',
    duration_value: weeks,
    duration_type: 'weeks',
    order_index: 0,
    notes: null,
  })
  return { plan: stored, phase }
}

/** A second program that runs beside the first, on a day of its own. */
function addCardioPlan(practice: Practice, person: SeededPerson) {
  const start_date = mondayIn(practice.today, -1)
  const { plan } = addPlan(practice, person, { template_name: 'Saturday Rides', start_date, is_cardio: true }, 8)
  const ride = cardioWorkout(practice, CARDIO_TEMPLATES[1]!)
  // The weekday stands both in the content's scheduling and on the workout row, and the two have
  // to agree.
  const content = { ...ride.content, builder_type: 'structured', scheduling: { mode: 'day', dayOfWeek: 6 } }
  addWorkout(practice, { ...ride, content }, { workout_type: 'cardio', client_plan_id: plan.id, day_of_week: 6 })
  // Comes after the workout is stored: it gets only the plan, and would find no ride to place
  // before that.
  syncCardioDays(plannerOf(practice), plan)
}

/**
 * Two workouts, separated by a blank line, in the text form that `workoutsFrom` reads. The first
 * goes onto calendars right away; the second serves for the cases where something is left out.
 */
const OWN_WORKOUTS = `
Grip and Carries | 25 | Strength
Farmer's Carry 3x8-10 @2 90

Core Finisher | 15 | Strength
Dead Bug 3x8-10 @3 45`

/**
 * `startsIn` counts weeks from the current one, negative for the past, and `days` are the weekdays
 * to train on.
 */
interface CustomPlan {
  startsIn: number
  days: number[]
  /** The calendar is behind the program: its last week is empty, and a workout stands on no day. */
  hasGap: boolean
}

/** A program built for the client alone. */
function addCustomPlan(practice: Practice, person: SeededPerson, { startsIn, days, hasGap }: CustomPlan) {
  const planner = plannerOf(practice)
  const { plan, phase } = addPlan(practice, person, { start_date: mondayIn(practice.today, startsIn) }, 4)
  const [first, ...others] = workoutsFrom(practice.store, OWN_WORKOUTS)
  const add = (workout: typeof first, order_index: number) =>
    addWorkout(practice, workout!, { program_phase_id: phase.id, order_index })
  add(first, 0)
  // The order makes the gap. Without one, all workouts exist before the calendar is read and take
  // part in the rotation. With one, the others are added only after the days are filled, and so
  // stand on none.
  if (!hasGap) others.forEach((workout, index) => add(workout, index + 1))
  const calendar = calendarOf(planner, plan)
  const [span] = calendar.phases
  // The phase lasts four weeks; stopping at week 3 leaves the last one empty.
  const weeks = { firstWeek: 1, lastWeek: hasGap ? 3 : 4 }
  applyToCalendar(planner, plan, { add: rotationSlots(calendar, span!, days, { weeks }) })
  if (hasGap) others.forEach((workout, index) => add(workout, index + 1))
}

/** Everything that can stand on a day, done and to come. */
function fillCalendar(practice: Practice, person: SeededPerson) {
  const { store, orgId, ownerId, today } = practice
  const planner = plannerOf(practice)
  const here = toIsoDate(today)
  const owner = { org_id: orgId, client_id: person.clientId }
  // Everything below hangs on the main program, so a client without one gets nothing.
  const plan = store.list(clientPlans, { client_id: person.clientId, is_main: true })[0]
  if (!plan) return
  // `day` is an offset from today, negative for the past. The activity is spread last, so it can
  // replace the pending status and the empty configuration.
  const put = (day: number, activity: Partial<ScheduledActivity> & Pick<ScheduledActivity, 'activity_type'>) =>
    store.insert(scheduledActivities, {
      ...owner,
      scheduled_date: shiftIsoDate(here, day),
      status: 'pending',
      config_json: {},
      recurrence_json: null,
      created_by: ownerId,
      ...activity,
    })
  const note = (body: string, send_time = '09:00') => ({ config_json: { body, send_time, attachment_url: null } })

  put(-9, { activity_type: 'body_stats', status: 'completed', config_json: { metric_keys: ['sys-weight'] } })
  put(-7, { activity_type: 'photos', status: 'skipped', config_json: { pose_ids: [] } })
  put(-5, { activity_type: 'auto_message', status: 'completed', ...note('Heavy week ahead. Sleep comes first!') })
  // Six entries share this day, with cardio and automatic messages twice each, so a single day
  // shows how a crowd looks.
  const fullDay = 3
  put(fullDay, { activity_type: 'body_stats', config_json: { metric_keys: ['sys-weight', 'sys-arms', 'sys-thighs'] } })
  put(fullDay, { activity_type: 'photos', config_json: { pose_ids: [] } })
  put(fullDay, { activity_type: 'cardio', config_json: { note_text: '20 minutes of easy walking' } })
  put(fullDay, { activity_type: 'auto_message', ...note('Measurements before breakfast, please.', '07:00') })
  put(fullDay, { activity_type: 'auto_message', ...note('How did the photos go?', '20:00') })
  put(fullDay, { activity_type: 'cardio', config_json: { note_text: 'Stretch for ten minutes' } })
  // Takes a form that belongs to no single client and isn't a check-in.
  const form = store.list(forms, { org_id: orgId }).find((one) => !one.client_id && one.category !== 'check_in')
  if (form) {
    const due_date = shiftIsoDate(here, 5)
    // Asked for once, and due on the day it appears. This goes through `assign` and not `put`,
    // since a form needs more than a row on the calendar.
    const once = { form_id: form.id, one_off: true, due_date, scheduled_date: due_date }
    assign(planner, store.must(clients, person.clientId), once)
  }
  for (const day of [9, 10]) {
    const date = shiftIsoDate(here, day)
    const id = `${plan.id}:${date}`
    // Plan and date form the id, so a plan has one rest day per date.
    store.insert(restDays, { id, client_plan_id: plan.id, ...owner, date, reason: 'Family visit', is_mandatory: false })
    // Training planned for these dates goes away, or a workout would stand on a day off.
    for (const session of store.list(clientSessions, { client_plan_id: plan.id, scheduled_date: date })) {
      store.remove(clientSessions, session.id)
    }
  }

  const done = store.list(clientSessions, { client_plan_id: plan.id, status: 'completed' }, { order: 'scheduled_date' })
  // Sorted by date, so this takes the fourth and the third from the end: of 12 completed sessions,
  // the 9th and the 10th. With fewer than four it starts at the first, and either may be missing.
  const [moved, byCoach] = done.slice(-4)
  if (moved) store.update(clientSessions, moved.id, { moved_by: 'client' })
  const log = byCoach && store.list(workoutLogs, { client_session_id: byCoach.id })[0]
  if (log) store.update(workoutLogs, log.id, { logged_by: 'coach' })

  const phase = store.list(clientPlanPhases, { client_plan_id: plan.id }, { order: 'order_index' }).at(-1)!
  // Indexes 90 and 91 put them behind the phase's regular workouts. Only the first is optional.
  const [extra, dropped] = workoutsFrom(store, OWN_WORKOUTS).map((workout, index) =>
    addWorkout(practice, workout, { program_phase_id: phase.id, order_index: 90 + index, is_optional: index === 0 }),
  )
  const placed = { ...owner, client_plan_id: plan.id, metadata_json: { scheduled_by: 'coach' } }
  store.insert(clientSessions, {
    ...placed,
    source_workout_session_id: extra!.id,
    status: 'scheduled',
    scheduled_date: shiftIsoDate(here, 2),
  })
  store.insert(clientSessions, {
    ...placed,
    source_workout_session_id: dropped!.id,
    status: 'skipped',
    skipped_by: 'client',
    scheduled_date: shiftIsoDate(here, -3),
  })
  // Must come last: the skipped session above takes its workout's id, so the workout is removed
  // only after it has been on the calendar.
  removeWorkout(store, dropped!)
}
