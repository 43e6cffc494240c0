import { plainWords } from '@/data/import/headings'
import { newId } from '@/lib/base/ids'
import { groupBy } from '@/lib/base/objects'
import type { ProgramScheduleEntry } from '@/lib/program/records'
import { contentRows } from '@/lib/training-log/contentRows'
import type { Store } from '../../store'
import { markFatigue } from '../program/fatigue'
import { programAsOwner } from '../program/owner'
import { type ProgramRow, programPhases, programs } from '../program/records'
import { type WorkoutRow, workoutsIn } from '../workout/records'
import { isWeek, weekdaysIn } from './analysis/program'

const nameWeekdays = (all: { name: string }[]) => all.every(({ name }) => weekdaysIn(name).length > 0)

/** Workouts that name neither weeks nor weekdays follow each other and begin again. */
export const isCycle = (all: { name: string }[]) => !nameWeekdays(all) && !all.some(({ name }) => weekOf(name, false))

/** The days of a program that names neither weekdays nor weeks are chosen when a client gets it. */
export const onNamedDays = (store: Store, program: ProgramRow): ProgramRow => {
  const phases = store.list(programPhases, { program_id: program.id }).map(({ id }) => id)
  const all = workoutsIn(store, program.org_id, phases)
  const nameWeeks = all.every(({ name }) => weekOf(name, false))
  return nameWeeks || nameWeekdays(all) ? withSchedule(store, program.id) : program
}

/** Days with rest between them, Monday 0 to Sunday 6, for so many workouts a week. */
const TRAINING_DAYS = [
  [],
  [0],
  [0, 3],
  [0, 2, 4],
  [0, 1, 3, 4],
  [0, 1, 2, 4, 5],
  [0, 1, 2, 3, 4, 5],
  [0, 1, 2, 3, 4, 5, 6],
]

/** "Week 1" of "Week 1 - Push". A weekday that comes again is one of the next week: "Monday (2)" */
function weekOf(name: string, hasWeekdays: boolean): string {
  const [first = ''] = name.split(' - ')
  if (isWeek(first)) return first
  return (hasWeekdays && / \(\d+\)$/.exec(name)?.[0]) || ''
}

/**
 * A sheet names workouts and no dates: those of a week stay in it, on the weekdays that all of them name, and others
 * follow each other through the program.
 */
export function withSchedule(store: Store, programId: string): ProgramRow {
  const program = store.must(programs, programId)
  const phases = store.list(programPhases, { program_id: programId })
  const [{ id: phase_id, duration_value }] = phases as [(typeof phases)[number]]
  const all = workoutsIn(
    store,
    program.org_id,
    phases.map(({ id }) => id),
  ).toSorted((a, b) => (a.order_index ?? 0) - (b.order_index ?? 0))
  const hasWeekdays = nameWeekdays(all)
  const byWeek = [...groupBy(all, ({ name }) => weekOf(name, hasWeekdays)).values()]
  const weeks = byWeek.length > 1 ? byWeek.length : Math.max(duration_value, Math.ceil(all.length / 7))
  const schedule_json = Array.from({ length: weeks }, (_, week) => {
    const own = byWeek[week % byWeek.length]!
    const days = TRAINING_DAYS[Math.min(own.length, 7)]!
    const planned = hasWeekdays
      ? own.flatMap((workout) => weekdaysIn(workout.name).map((weekday) => ({ workout, day_index: (weekday + 6) % 7 })))
      : days.map((day_index, turn) => ({ workout: own[(week * days.length + turn) % own.length]!, day_index }))
    return planned.map(
      ({ workout: { id: workout_id, name: workout_name }, day_index }): ProgramScheduleEntry => ({
        id: newId(),
        workout_id,
        workout_name,
        phase_id,
        week_index: week + 1,
        day_index,
      }),
    )
  })
  store.update(programPhases, phase_id, { duration_value: weeks })
  const planned = store.update(programs, programId, { schedule_json: schedule_json.flat() })
  const owner = programAsOwner(store, planned)
  const workoutOf = new Map(all.map((workout) => [workout.id, workout]))
  for (const [week, own] of schedule_json.entries()) {
    const type = recoveryIn(own.map((entry) => workoutOf.get(entry.workout_id)!))
    if (type) markFatigue(store, owner, { type, duration: 1, start_week: week + 1, replace: [] })
  }
  return planned
}

/**
 * "Week 4 (deload)", or "Deload" in the notes of most of its days, asks for less on purpose: lighter loads are no loss of
 * strength then, nor the next ones a gain.
 */
function recoveryIn(own: WorkoutRow[]) {
  const saidBy = ({ name, content_json }: WorkoutRow, type: string) =>
    plainWords(name).split(' ').includes(type) ||
    contentRows(content_json).some(({ row }) =>
      // "Deload week: go light", but not "Deload if tired".
      row.coachNotesClientVisible
        ?.split(/ [·–-] |[:;,.]/)
        .some((note) => [type, `${type} week`].includes(plainWords(note))),
    )
  return (['deload', 'taper'] as const).find(
    (type) => own.filter((workout) => saidBy(workout, type)).length > own.length / 2,
  )
}
