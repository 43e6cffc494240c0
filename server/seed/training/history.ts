/*
 * Builds each client's training past by assigning one program after another from their start and
 * deciding, for each workout that was due, whether it was done, missed or skipped. Done workouts
 * become logs with sets and feelings, and their calendar sessions are marked to match. Plans
 * follow each other without a gap, and the main plan is elected only when all of them exist. The
 * programs must already be in the library map, under the names in PATHS. A generator made from the
 * client's name supplies the choices for all of that client's plans.
 */
import { daysBetween, fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { momentOnDay } from '@/lib/training-log/logTime'
import type { WorkoutLog } from '@/lib/training-log/records'
import { clients } from '../../accounts'
import { calendarOf, type Planner } from '../../rooms/client-training/calendar'
import { electMainPlan } from '../../rooms/client-training/mainPlan'
import {
  type ClientPlanRow,
  type ClientSessionRow,
  clientPlans,
  clientSessions,
} from '../../rooms/client-training/records'
import { assignProgram } from '../../rooms/program/assign'
import type { ProgramRow } from '../../rooms/program/records'
import { workoutLogs } from '../../rooms/training-log/records'
import { type WorkoutRow, workouts } from '../../rooms/workout/records'
import type { SeededPerson } from '../clients'
import type { Practice } from '../practice'
import { Random } from '../random'
import { CARDIO_TEMPLATES } from './library'
import { addWorkout, cardioWorkout, PROGRAM_WEEKS } from './programs'
import { setsFor } from './sets'

/** What a client trains one after the other, by sessions a week. */
const PATHS: Record<number, string[]> = {
  2: ['Strong for Life'],
  3: ['Full Body Foundations', 'Full Body Strength'],
  4: ['Upper Lower Build', 'Upper Lower Strength'],
  5: ['Upper Lower Strength', 'Push Pull Legs Plus'],
}

/** How much of the plan gets done. */
const DILIGENCE = {
  thriving: 0.96,
  steady: 0.86,
  slipping: 0.8,
  quiet: 0.85,
  new: 0.92,
  paused: 0.8,
  archived: 0.75,
  lead: 0,
}

/** Gives every client the programs they have been through, and logs what they did. */
export function seedHistory(practice: Practice, library: Map<string, ProgramRow>) {
  const { store, today, people } = practice
  const planner: Planner = { store, now: today, user: null }
  const day = toIsoDate(today)
  for (const person of people.filter((one) => one.story !== 'lead')) {
    const random = new Random(`training ${person.name}`)
    const client = store.must(clients, person.clientId)
    // Sessions a week must be 2, 3, 4 or 5; another number has no path and fails at path.length
    // below.
    const path = PATHS[person.sessions]!
    // The start day itself if it is a Monday, otherwise the next one: Monday gives (8 - 1) % 7 = 0
    // days, Tuesday 6, Sunday 1.
    const firstMonday = shiftIsoDate(person.startDay, (8 - fromIsoDate(person.startDay).getDay()) % 7)
    // Has no end condition of its own; the break below stops it once a block would start after
    // today or after the client's last day.
    for (let index = 0; ; index++) {
      const start_date = shiftIsoDate(firstMonday, index * PROGRAM_WEEKS * 7)
      if (start_date > day || start_date > person.lastDay) break
      // Goes round the path again when it runs out, so a client with two programs gets the first
      // one back as their third block.
      const program = library.get(path[index % path.length]!)!
      const { client_plan_id } = assignProgram(planner, program, client, { start_date })
      const next = shiftIsoDate(start_date, PROGRAM_WEEKS * 7)
      const isOver = next <= day || person.story === 'archived'
      // An ended plan closes on the day before the next would start, or on the client's last day
      // if that is earlier. ISO dates sort correctly as text, so the first after sorting is the
      // earlier. A running plan keeps null.
      const end_date = isOver ? [shiftIsoDate(next, -1), person.lastDay].sort()[0]! : null
      // trainThrough reads end_date from the row returned here, so the update has to come before
      // it.
      const plan = store.update(clientPlans, client_plan_id, { end_date })
      trainThrough(practice, planner, person, plan, random)
      // Only a running plan gets the ride, and only after trainThrough has taken its calendar, so
      // no history is made up for it.
      if (!isOver && person.aim === 'fat_loss') addCardioWorkout(practice, plan)
    }
    electMainPlan(store, person.clientId, today)
  }
}

/** Rides beside the program, on days of the client's choice. */
function addCardioWorkout(practice: Practice, plan: ClientPlanRow) {
  const ride = cardioWorkout(practice, CARDIO_TEMPLATES[1]!)
  const scheduling = { mode: 'frequency', timesPerWeek: 2 }
  const content = { ...ride.content, builder_type: 'structured', scheduling }
  addWorkout(practice, { ...ride, content }, { workout_type: 'cardio', client_plan_id: plan.id })
}

/**
 * One workout on one day. The session is absent for a plan run in order, where dates are worked
 * out here and there is no calendar row to update.
 */
interface Due {
  date: IsoDay
  workout: WorkoutRow
  session?: ClientSessionRow
}

function trainThrough(practice: Practice, planner: Planner, person: SeededPerson, plan: ClientPlanRow, random: Random) {
  const { store, today } = practice
  const { phases, sessions } = calendarOf(planner, plan)
  // The history is written in one go; they were asked for in their time, also of somebody who has gone quiet since.
  for (const { id, laid_on } of sessions) if (laid_on) store.update(clientSessions, id, { laid_on: null })
  // Workout rows by id, loaded once from the plan's phases. Both branches below look up here and
  // rely on a hit.
  const known = new Map(phases.flatMap((phase) => phase.workouts.map(({ id }) => [id, store.must(workouts, id)])))
  // In an in-order plan the n-th workout of the rotation falls 3 * n days into each week. With two
  // workouts and a Monday start, that is Monday and Thursday; a phase whose firstWeek is 4 begins
  // 21 days after the plan.
  const due: Due[] =
    plan.run_mode === 'in_order'
      ? phases.flatMap((phase) =>
          turnsOf(plan.start_date!, phase).map(({ date, id }) => ({ date, workout: known.get(id)! })),
        )
      : sessions.map((session) => ({
          date: session.scheduled_date,
          workout: known.get(session.source_workout_session_id)!,
          session,
        }))

  // The earlier of the client's last day and the plan's end, so work is not logged past either of
  // them.
  const last = [person.lastDay, plan.end_date ?? person.lastDay].sort()[0]!
  for (const { date, workout, session } of due.filter((one) => one.date <= last)) {
    const isToday = date === toIsoDate(today)
    // Covers the last 28 days of a slipping client. It lowers both the odds of training and the
    // ratings given in feelings.
    const fades = person.story === 'slipping' && date > shiftIsoDate(person.lastDay, -28)
    // The factors multiply: a slipping client in the fading weeks trains with 0.8 * 0.55 = 0.44, a
    // thriving one today with 0.96 * 0.4 = 0.384.
    if (!random.chance(DILIGENCE[person.story] * (fades ? 0.55 : 1) * (isToday ? 0.4 : 1))) {
      // About three in ten missed sessions are marked as skipped; the others keep their status.
      // Today's is left alone, as it can still be done.
      if (session && !isToday && random.chance(0.3)) {
        store.update(clientSessions, session.id, { status: 'skipped', skipped_by: 'client' })
      }
      continue
    }
    // Today's workouts are put between 05:10 and 05:59 in the client's timezone, so that they are
    // mostly over by the time of seeding.
    const hour = isToday ? 5 : random.whole(6, 18)
    const time = `${String(hour).padStart(2, '0')}:${random.whole(10, 59)}`
    const completed_at = momentOnDay(date, time, person.timezone)
    // A first start early in the morning finds today's workouts still to be done.
    if (completed_at >= today.toISOString()) continue
    store.insert(workoutLogs, {
      org_id: plan.org_id,
      client_id: person.clientId,
      client_session_id: session?.id ?? null,
      source_workout_session_id: workout.id,
      plan_id: plan.id,
      workout_name: workout.name,
      workout_type: workout.workout_type,
      is_optional: false,
      program_phase_id: workout.program_phase_id,
      order_index: workout.order_index,
      status: 'completed',
      completed_at,
      log_date: date,
      duration_minutes: Math.round((workout.estimated_minutes ?? 50) * random.between(0.85, 1.2, 2)),
      rating: random.whole(3, 5),
      ...feelings(random, fades),
      set_logs: setsFor(person, workout, daysBetween(person.startDay, date) / 7, random),
      logged_by: 'client',
      reactions: date > shiftIsoDate(person.lastDay, -10) && random.chance(0.4) ? [praise(practice, random)] : [],
      created_at: completed_at,
      updated_at: completed_at,
    })
    // Follows the log, so that calendar and log agree that the session was done.
    if (session) store.update(clientSessions, session.id, { status: 'completed' })
  }
}

/** A program in order is done on two days of the client's choice. */
const turnsOf = (
  start: IsoDay,
  { firstWeek, lastWeek, rotation }: { firstWeek: number; lastWeek: number; rotation: string[] },
) =>
  Array.from({ length: lastWeek - firstWeek + 1 }, (_, week) =>
    rotation.map((id, turn) => ({ id, date: shiftIsoDate(start, 7 * (firstWeek - 1 + week) + 3 * turn) })),
  ).flat()

const praise = ({ ownerId }: Practice, random: Random) => ({ emoji: random.pick(['💪', '🔥', '👏']), user_id: ownerId })

const NOTES = [
  'Felt strong today, the last set moved well.',
  'Short on time, rested less than planned.',
  'Slept badly, kept the weights from last week.',
  'Gym was packed, did the rows on the machine next door.',
  'New best on the first lift!',
  'Left knee a bit stiff in the warm-up, fine afterwards.',
]

function feelings(random: Random, isTired: boolean): Pick<WorkoutLog, 'feedback_json' | 'notes'> {
  // Shifts the middle by up to 1.1 either way, rounds, and keeps the result within 1 to 5. A
  // middle of 3.7 gives 3 to 5, a tired 2.6 gives 2 to 4.
  const scale = (middle: number) => Math.min(5, Math.max(1, Math.round(middle + random.between(-1.1, 1.1))))
  const middle = isTired ? 2.6 : 3.7
  // Drawn once and used twice, so a pain location appears only together with the "Minor" flag.
  const hurts = random.chance(0.04)
  return {
    notes: random.chance(0.12) ? random.pick(NOTES) : null,
    feedback_json: {
      rpe: scale(3.6),
      performance: scale(middle),
      training_quality: scale(middle + 0.2),
      pump_quality: scale(middle),
      pain_flag: hurts ? 'Minor' : 'None',
      ...(hurts && { pain_location: random.pick(['Left knee', 'Lower back', 'Right shoulder']) }),
    },
  }
}
