/*
 * Gathers workout logs, planned days and cardio minutes into one record of training for each day.
 * Completed logs are entered first, as strength or cardio; a second pass over the days then fills
 * in cardio known only by its minutes, adds up totals and marks rest days. That order matters,
 * since the second pass looks at what the logs have left. The helpers above it condense the sets
 * of an exercise into a line.
 */
import { clientClockTime } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import type { WeekStart } from '@/lib/base/weekStart'
import { amountsOf, formatAmounts } from '@/lib/training-log/amounts'
import { CARDIO_ACTIVITY_LABELS } from '@/lib/training-log/cardio'
import type { SetLog, WorkoutLog } from '@/lib/training-log/records'
import { weekStartKey } from '@/lib/training-log/weeks'
import type { DaySessions, StrengthSession } from './cells'
import { formatTenths } from './valueTexts'

/** Answers given after a workout that have columns of their own. */
export const FEEDBACK_SCALE_KEYS = ['focus', 'training_quality', 'performance', 'rpe', 'pump_quality']

/** "Run"; what is no activity of the list stays as it is written. */
export function cardioTypeLabel(activity: string | null | undefined): string | null {
  if (!activity) return null
  return activity === 'other' ? 'Cardio' : (CARDIO_ACTIVITY_LABELS[activity] ?? activity)
}

interface SummarySet {
  reps?: number | null
  /** Where more than repetitions was counted, all of it: "45 sec", "8 · 30 sec". */
  amount?: string
  load?: number | null
  unit?: string | null
}

/** "3 × 8 · 100 kg", "100 kg × 8, 8 · 105 kg × 6", "2 × 45 sec, 40 sec": the working sets of one exercise in a line. */
export function setSummary(sets: SummarySet[]): string {
  if (sets.length === 0) return ''
  // Sets without a unit take the first one found, so 100 and 100 kg count as the same load.
  const usualUnit = sets.find((set) => set.unit)?.unit ?? 'kg'
  // Repetitions win over the amount, even at 0; a set with neither adds nothing.
  const doneIn = (some: SummarySet[]) => some.flatMap((set) => set.reps ?? (set.amount || []))
  // One log may hold pounds and kilograms.
  const byLoad = groupBy(
    sets.filter((set) => set.load != null),
    (set) => `${formatTenths(set.load as number)} ${set.unit ?? usualUnit}`,
  )
  // With several loads each gets its own list of repetitions, and sets without a load are left
  // out.
  if (byLoad.size > 1) {
    return [...byLoad].map(([load, some]) => [load, doneIn(some).join(', ')].filter(Boolean).join(' × ')).join(' · ')
  }
  const done = [...new Set(doneIn(sets))]
  const reps = done.filter((one) => typeof one === 'number').sort((a, b) => a - b)
  // Only pure repetitions become a range: 10, 8, 8 gives "8–10", and 8, 8 gives "8" because the
  // Set joins equal ends. With nothing counted it is empty, and the next line tells just the
  // number of sets.
  const range = reps.length === done.length ? [...new Set([reps[0], reps.at(-1)])].join('–') : done.join(', ')
  const count = range ? `${sets.length} × ${range}` : `${sets.length} sets`
  const [load] = byLoad.keys()
  return load === undefined ? count : `${count} · ${load}`
}

const summaryOf = (sets: SetLog[]) =>
  setSummary(
    sets.map((set) => {
      // With an amount, repetitions move into its text, so they must not be passed as reps too:
      // those would hide the amount in the summary.
      const reps = set.reps_numeric ?? set.reps_left
      const amount = formatAmounts(amountsOf(set))
      return {
        ...(amount ? { amount: [reps, amount].filter(Boolean).join(' · ') } : { reps }),
        load: set.load_numeric ?? set.load_left,
        unit: set.load_unit,
      }
    }),
  )

function exercisesOf(log: WorkoutLog): StrengthSession['exercises'] {
  // Warm-ups go before grouping, so an exercise with nothing else does not appear.
  const working = (log.set_logs ?? []).filter((set) => set.set_type !== 'warmup')
  return [...groupBy(working, (set) => set.exercise_name || 'Exercise')].map(([name, sets]) => ({
    name,
    summary: summaryOf(sets),
  }))
}

function feedbackOf({ feedback_json: answers }: WorkoutLog) {
  // One of the keys is enough, and then all answers are returned, not just the scales.
  const isAnswered = answers && typeof answers === 'object' && FEEDBACK_SCALE_KEYS.some((key) => key in answers)
  return isAnswered ? answers : null
}

export const dayOfLog = ({ log_date, scheduled_date }: Pick<WorkoutLog, 'log_date' | 'scheduled_date'>) =>
  log_date || scheduled_date || null

interface TrainingSources {
  logs: WorkoutLog[]
  /** The days on which sessions were planned. */
  plannedDays: IsoDay[]
  /**
   * Must be in ascending order: the first and last day bound the logs that are read.
   */
  days: IsoDay[]
  /** The cardio minutes in force on a day. */
  cardioMinutesOn: (date: IsoDay) => number | null | undefined
  today: IsoDay
  timezone: string | null | undefined
  weekStartsOn: WeekStart
}

/** The training of each day that had any, or was a rest day. */
export function sessionsByDay({
  logs,
  plannedDays,
  days,
  cardioMinutesOn,
  today,
  timezone,
  weekStartsOn,
}: TrainingSources): Map<IsoDay, DaySessions> {
  const sessions = new Map<IsoDay, DaySessions>()
  const [from, to] = [days[0] ?? '', days.at(-1) ?? '']
  // Creates a day's record at first need. Code that only looks uses sessions.get, so days with
  // nothing to tell stay out of the map.
  const on = (date: IsoDay) => {
    const known = sessions.get(date)
    if (known) return known
    const none: DaySessions = { strength: [], cardio: [], cardioMinutes: null, rest: false, feedback: null }
    sessions.set(date, none)
    return none
  }

  // A log without a status counts as completed. The filter makes a new array, so sorting leaves
  // the caller's logs in their order.
  const completed = logs
    .filter((log) => (log.status ?? 'completed') === 'completed')
    .sort((a, b) => ((a.completed_at ?? '') < (b.completed_at ?? '') ? -1 : 1))
  for (const log of completed) {
    const date = dayOfLog(log)
    // ISO days compare correctly as text. Without days both bounds are empty and every log is
    // skipped.
    if (!date || date < from || date > to) continue
    const day = on(date)
    // An activity type alone makes a log cardio, whatever its workout type.
    if (log.workout_type === 'cardio' || log.activity_type) {
      const minutes = log.duration_minutes == null ? null : Number(log.duration_minutes)
      const name = log.workout_name || cardioTypeLabel(log.activity_type) || 'Cardio'
      day.cardio.push({ id: log.id, name, minutes, source: 'workout' })
      continue
    }
    const feedback = feedbackOf(log)
    day.strength.push({
      id: log.id,
      name: log.workout_name || (log.source_workout_session_id ? 'Workout' : 'Outside the program'),
      time: clientClockTime(timezone, log.completed_at),
      completedAt: log.completed_at,
      exercises: exercisesOf(log),
      feedback,
    })
    // Logs run from earliest to latest, so the last answered feedback stands; a later session
    // without any does not erase it.
    day.feedback = feedback ?? day.feedback
  }

  const planned = new Set(plannedDays)
  // Weeks without a planned session get no rest days, as nothing tells rest from a lack of plan.
  const plannedWeeks = new Set(plannedDays.map((date) => weekStartKey(date, weekStartsOn)))
  for (const date of days) {
    const minutes = cardioMinutesOn(date) ?? 0
    // Minutes from the metric make a session only where no cardio was logged; otherwise the day
    // would count it twice.
    if (minutes > 0 && !sessions.get(date)?.cardio.length) {
      on(date).cardio.push({ id: `metric:${date}`, name: 'Cardio', minutes, source: 'metric' })
    }
    const day = sessions.get(date)
    if (day?.cardio.length) {
      // Logged minutes come first. If they add up to 0, as when two logs have none, a metric of 30
      // gives the total of 30.
      day.cardioMinutes = day.cardio.reduce((sum, session) => sum + (session.minutes ?? 0), 0) || Math.max(0, minutes)
    }
    const isTrained = day && day.strength.length + day.cardio.length > 0
    // With Monday and Wednesday planned, an untrained Tuesday is rest once it is today or past. A
    // missed Wednesday is not, nor is a day still to come.
    if (!isTrained && date <= today && !planned.has(date) && plannedWeeks.has(weekStartKey(date, weekStartsOn))) {
      on(date).rest = true
    }
  }
  return sessions
}

/** The seven days of a week. */
export const daysOfWeek = (weekStart: IsoDay): IsoDay[] =>
  Array.from({ length: 7 }, (_, index) => shiftIsoDate(weekStart, index))
