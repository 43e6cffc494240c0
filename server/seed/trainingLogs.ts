/*
 * Gives a few chosen clients the rarer kinds of training data, on top of logs that must already be
 * stored. Each case names its client by traits such as aim and story, and a function then rewrites
 * that client's logs, adds copies of them or changes settings on the client. Most of them start
 * from logsOf, whose order from newest to oldest decides which log is treated as the latest.
 * Comments also reach into the chat, where message and log point to each other.
 */
import { randomUUID } from 'node:crypto'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { KG_PER_LB } from '@/lib/training-log/loads'
import { momentOnDay } from '@/lib/training-log/logTime'
import type { SetLog } from '@/lib/training-log/records'
import { workingSets } from '@/lib/training-log/sets'
import { clients, users } from '../accounts'
import { showAsNewest } from '../rooms/chat/deliver'
import { chatMessages, conversations } from '../rooms/chat/records'
import { clientPlans } from '../rooms/client-training/records'
import { recordings, type WorkoutLogRow, workoutLogs } from '../rooms/training-log/records'
import { workouts } from '../rooms/workout/records'
import type { SeededPerson } from './clients'
import type { Practice } from './practice'
import { addWorkout } from './training/programs'

/*
 * The less usual ways to train and to log: pounds, sides, special sets, workouts outside the program, a coach who logs
 * and comments. Each lies with one client, found by who they are, so that the others stay plain.
 */
export function seedTrainingLogs(practice: Practice) {
  // Takes the first person who fits. If nobody does, the case is left out without an error, so a
  // change to the traits of the seeded people can make one disappear.
  const one = (
    isMeant: (person: SeededPerson) => boolean,
    seed: (practice: Practice, person: SeededPerson) => void,
  ) => {
    const person = practice.people.find(isMeant)
    if (person) seed(practice, person)
  }
  one(({ timezone, story }) => timezone === 'America/New_York' && story === 'steady', logsInPounds)
  one(({ aim, story }) => aim === 'maintenance' && story === 'thriving', weeksFromCheckInToCheckIn)
  one(({ aim, story, sessions }) => aim === 'maintenance' && story === 'steady' && sessions === 3, everyObservation)
  one(({ aim, story, sessions }) => aim === 'fat_loss' && story === 'steady' && sessions === 4, cardioInAllForms)
  one(
    ({ aim, story }) => aim === 'fat_loss' && story === 'new',
    (_, person) => {
      practice.store.update(clients, person.clientId, { cardio_target_minutes_per_week: 90 })
    },
  )
}

const logsOf = ({ store }: Practice, { clientId }: SeededPerson) =>
  store.list(workoutLogs, { client_id: clientId }, { order: '-log_date' })

/** An American who never got used to kilograms. His coach corrected one set in them. */
function logsInPounds(practice: Practice, person: SeededPerson) {
  practice.store.update(clients, person.clientId, { unit_system: 'imperial' })
  // Rounds to steps of five pounds: 60 kg is about 132.3 lb and becomes 130. A load of null or
  // zero stays as it is.
  const inPounds = (set: SetLog): SetLog => ({
    ...set,
    load_unit: 'lb',
    load_numeric: set.load_numeric && Math.round(set.load_numeric / KG_PER_LB / 5) * 5,
  })
  for (const [index, log] of logsOf(practice, person).entries()) {
    // The third set of the newest log keeps its kilograms; it is the one the coach corrected.
    const set_logs = log.set_logs.map((set, at) => (index === 0 && at === 2 ? set : inPounds(set)))
    // The old time of change is passed along, so that the log keeps it.
    practice.store.update(workoutLogs, log.id, { set_logs, updated_at: log.updated_at })
  }
}

const weeksFromCheckInToCheckIn = ({ store }: Practice, { clientId }: SeededPerson) =>
  void store.update(clients, clientId, { week_display: 'checkin_to_checkin' })

/** Copies that stand in this order. */
const withNewIds = (sets: SetLog[]) => sets.map((set, index) => ({ ...set, id: randomUUID(), set_index: index + 1 }))

/**
 * Repeats one workout of his program again and again: lately with more sets and more effort, but no more weight, without
 * one of the exercises, and with less joy in it. Another one is logged in every other way there is.
 */
function everyObservation(practice: Practice, person: SeededPerson) {
  const { store, today } = practice
  const plan = store.first(clientPlans, { client_id: person.clientId, is_main: true })
  // Newest first, only from the main plan and only with sets in them, because the copies below are
  // made from these sets.
  const ofPlan = logsOf(practice, person).filter((log) => log.plan_id === plan?.id && log.set_logs.length > 0)
  const repeated = ofPlan[0]
  const other = ofPlan.find((log) => log.source_workout_session_id !== repeated?.source_workout_session_id)
  // Needs logs of two different workouts: one to repeat, one to vary.
  if (!repeated || !other) return

  // Copies a log to another day, finished at 17:30 in the client's own time zone. The given fields
  // are spread after the times and can replace them. The sets get new ids and numbers from 1 in
  // any case, even when only a part of them is passed.
  const log = (daysAgo: number, original: WorkoutLogRow, fields: Partial<WorkoutLogRow> = {}) => {
    // The id must go, as the copy is a record of its own, and the reactions belong to the
    // original.
    const { id: _, reactions: __, ...copied } = original
    const log_date = shiftIsoDate(toIsoDate(today), -daysAgo)
    const moment = momentOnDay(log_date, '17:30', person.timezone)
    const times = { log_date, completed_at: moment, created_at: moment, updated_at: moment }
    const set_logs = withNewIds(fields.set_logs ?? copied.set_logs)
    return store.insert(workoutLogs, { ...copied, client_session_id: null, ...times, ...fields, set_logs })
  }

  // Days 1, 6, 11 and so on up to 51: eleven copies over almost eight weeks.
  for (let daysAgo = 1; daysAgo < 56; daysAgo += 5) log(daysAgo, repeated)
  // Has to follow the loop, since it looks up the copies in the store and rewrites them.
  loseJoy(practice, person, repeated)

  // The optional workout borrows the content of the other one, so the sets logged for it below
  // match its exercises.
  const content = store.must(workouts, other.source_workout_session_id!).content_json!
  const optional = addWorkout(
    practice,
    { name: 'Arms and abs (optional)', minutes: 25, content },
    { program_phase_id: other.program_phase_id, order_index: 9, is_optional: true },
  )
  const asOptional = { source_workout_session_id: optional.id, workout_name: optional.name, is_optional: true }
  log(5, other, { ...asOptional, order_index: 9, set_logs: specialSets(other.set_logs) })
  log(9, other, { ...OUTSIDE, workout_name: null, notes: 'Hotel gym.', set_logs: other.set_logs.slice(0, 6) })
  // The random id belongs to no stored workout, so only the name in the log still tells what was
  // trained.
  log(16, other, { source_workout_session_id: randomUUID(), workout_name: 'Old leg day' })
  // A session still under way: it has no end, no duration and no feedback, just the first three
  // sets. Its times are those of today itself and not 17:30, which could lie ahead.
  log(0, other, {
    status: 'in_progress',
    completed_at: null,
    duration_minutes: null,
    feedback_json: null,
    rating: null,
    set_logs: other.set_logs.slice(0, 3),
    created_at: today.toISOString(),
    updated_at: today.toISOString(),
  })

  const byCoach = log(7, other, { logged_by: 'coach', logged_by_name: 'Maria Lenk' })
  const edited = log(12, other, { edited_by: 'coach', edited_by_name: 'Maria Lenk' })
  const tom = store.first(users, { email: 'tom@northside.example' })
  comment(practice, byCoach, practice.ownerId, 'Great depth on the last set. Keep the same weight next time.')
  // Without this user the edited log stays, only without a comment.
  if (tom) comment(practice, edited, tom.id, 'Rest a little longer before the rows.')
}

function loseJoy(practice: Practice, person: SeededPerson, { source_workout_session_id, set_logs }: WorkoutLogRow) {
  const [first, second] = [...new Set(set_logs.map((set) => set.exercise_id))]
  // The first working set of the first exercise, so that the extra sets repeat its load and not
  // that of a warm-up.
  const again = workingSets(set_logs).find((set) => set.exercise_id === first)!
  // With exercises A, B and C of three sets each, this gives five sets of A, none of B and three
  // of C.
  const lately = [
    ...set_logs.filter((set) => set.exercise_id === first),
    ...[again, again],
    ...set_logs.filter((set) => set.exercise_id !== first && set.exercise_id !== second),
  ]
  // Finds the original as well as its copies, newest first.
  const repeats = logsOf(practice, person).filter((log) => log.source_workout_session_id === source_workout_session_id)
  for (const [index, { id, updated_at }] of repeats.entries()) {
    const isLate = index < 2
    // The two newest get the longer first exercise and the poorer feedback, the rest the original
    // sets with better marks. New ids are needed because the same sets go into many logs, and one
    // of them is even repeated within a log.
    practice.store.update(workoutLogs, id, {
      set_logs: withNewIds(isLate ? lately : set_logs),
      feedback_json: {
        rpe: isLate ? 5 : 3,
        performance: isLate ? 2 : 4,
        training_quality: isLate ? 2 : 4,
        pump_quality: 3,
        ...(index === 0 && { pain_flag: 'None', workout_notes: 'Ran out of steam after the first exercise.' }),
        ...(index === 1 && { pain_flag: 'Significant', pain_location: 'Left knee, going down stairs' }),
      },
      updated_at,
    })
  }
}

const SPECIAL_KINDS = ['drop-set', 'rest-pause', 'myo-reps', 'pauses', 'cluster', 'partials', 'mechanical-drop']

/** Every kind of set, with RPE and a note; some log what each side did, with one load or with two. */
const specialSets = (sets: SetLog[]) =>
  workingSets(sets).map((set, index): SetLog => {
    const own = {
      ...set,
      set_type: SPECIAL_KINDS[index - 3] ?? 'normal',
      rir_numeric: null,
      rpe_numeric: 7 + (index % 3),
    }
    // Different reps for each side but one load, which stays in load_numeric.
    if (index === 0) return { ...own, reps_numeric: null, reps_left: 10, reps_right: 8 }
    if (index === 1) return { ...own, notes: 'Belt on from here.' }
    if (index > 2) return own
    // Reached by the third set only: here each side has its own load, so the common fields are
    // emptied.
    const sides = { reps_left: 9, reps_right: 9, load_left: 14, load_right: 16 }
    return { ...own, reps_numeric: null, load_numeric: null, ...sides }
  })

/**
 * Cuts each link to workout, plan and phase, for a session done outside the program.
 */
const OUTSIDE = { source_workout_session_id: null, plan_id: null, program_phase_id: null, order_index: null }

/** As a coach writes it: on the log, and in the client's conversation. */
function comment({ store, orgId }: Practice, log: WorkoutLogRow, user_id: string, body: string) {
  // Without a direct conversation nothing is written, not even on the log, since the comment there
  // needs the id of the message.
  const conversation = store.first(conversations, { client_id: log.client_id, type: 'direct' })
  if (!conversation) return
  // Three hours after the end of the session, so 20:30 for one finished at 17:30. The log must
  // therefore be completed.
  const created_at = new Date(Date.parse(log.completed_at!) + 3 * 3_600_000).toISOString()
  const message = store.insert(chatMessages, {
    org_id: orgId,
    conversation_id: conversation.id,
    sender_type: 'coach',
    sender_id: user_id,
    body,
    attachment_url: null,
    attachment_type: null,
    delivery_status: 'sent',
    sent_at: created_at,
    created_at,
    frame_kind: 'workout_comment',
    frame_json: { workout_log_id: log.id, workout_name: log.workout_name, date: log.log_date, cardio: false },
  })
  // The message is dated back and may lie before others in the conversation. It is shown as the
  // newest only if no later one exists.
  const [last] = store.list(chatMessages, { conversation_id: conversation.id }, { order: '-created_at', limit: 1 })
  if (last?.id === message.id) showAsNewest(store, message)
  const times = { created_at, updated_at: created_at }
  store.update(workoutLogs, log.id, {
    comment: { body, user_id, message_id: message.id, ...times },
    updated_at: log.updated_at,
  })
}

/** Some sessions are typed by hand, some come with zones, and one watch lost the pulse for a while. */
function cardioInAllForms(practice: Practice, person: SeededPerson) {
  const { store } = practice
  store.update(clients, person.clientId, {
    cardio_target_minutes_per_week: 120,
    cardio_target_minutes_max_per_week: 180,
    cardio_target_sessions_per_week: 3,
  })
  const sessions = logsOf(practice, person).filter((log) => log.activity_type)
  // Among the cardio sessions with samples the newest gets the gap and the next one the zones.
  // With fewer of them, the missing case is skipped.
  const [withGap, withZones] = sessions.filter((log) => log.has_samples)
  const recording = withGap && store.get(recordings, withGap.id)
  if (recording) {
    // Drops the samples from second 600 to 780, both included, which leaves a hole of three
    // minutes while the times around it stay unchanged.
    store.update(recordings, recording.id, {
      samples: recording.samples.filter(({ t_sec }) => t_sec < 600 || t_sec > 780),
    })
  }
  if (withZones) {
    const hr_zones_json = { z1: 240, z2: 900, z3: 620, z4: 180, z5: 30 }
    store.update(workoutLogs, withZones.id, { hr_zones_json, updated_at: withZones.updated_at })
  }
  // At most the four newest sessions without samples become typed ones, entered by the coach and
  // with no highest pulse.
  for (const log of sessions.filter((one) => !one.has_samples).slice(0, 4)) {
    const typed = { source: 'manual', logged_by: 'coach', logged_by_name: 'Maria Lenk', max_hr: null } as const
    store.update(workoutLogs, log.id, { ...typed, updated_at: log.updated_at })
  }
}
