/*
 * Fills the training library of a practice with structured workouts, cardio templates and
 * programs, and returns the stored programs by name. Plain descriptions are turned into content
 * first, then addWorkout stores them; the workouts inside program phases go the same way. A
 * program is built from the outside in: its own row, then each phase, the workouts of that phase
 * and their progressions. The schedule is written back last, because its entries need the ids of
 * phases and workouts. One tagger is shared by the whole run, so that a tag used twice is made
 * once.
 */
import type { ProgramScheduleEntry, ProgressionValues } from '@/lib/program/records'
import { newExerciseGroup, newExerciseRow, newSection } from '@/lib/workout/factories'
import type { WorkoutType } from '@/lib/workout/records'
import { noteExercisesUsed } from '../../rooms/exercises/usage'
import { markFatigue } from '../../rooms/program/fatigue'
import { programAsOwner } from '../../rooms/program/owner'
import { saveProgressions } from '../../rooms/program/progressions'
import { type ProgramRow, programPhases, programs } from '../../rooms/program/records'
import { addTags, tags } from '../../rooms/tags/links'
import { placeOfWorkout, type WorkoutRow, workouts } from '../../rooms/workout/records'
import { seededExerciseId } from '../exercises'
import type { Practice } from '../practice'
import { CARDIO_TEMPLATES, LIBRARY_WORKOUTS } from './library'
import { mixedWorkouts } from './mixedWorkout'
import { PROGRAMS, type SeedProgram } from './plans'
import { conditioningWorkout, olderWorkout } from './timedSections'
import { madeBefore, type SeedWorkout, snapshot, workoutsFrom } from './workouts'

const PHASE_WEEKS = 4
/**
 * Twelve weeks, which holds for programs of three phases. addProgram takes its phases from the
 * plan and does not compare their number with this.
 */
export const PROGRAM_WEEKS = 3 * PHASE_WEEKS

/** The library of the practice: programs, workouts and cardio templates, with their tags. */
export function seedPrograms(practice: Practice): Map<string, ProgramRow> {
  // Made once and kept for the whole run: a second tagger would start with no known tags and
  // insert the same names again.
  const tagged = tagger(practice)
  const { store, today } = practice
  const library = [
    olderWorkout(store),
    ...mixedWorkouts(store),
    ...workoutsFrom(store, LIBRARY_WORKOUTS),
    conditioningWorkout(store),
  ]
  for (const [index, workout] of library.entries()) {
    // The first entry gets the highest count and so the oldest date; the last gets 1, which
    // madeBefore turns into 12 days before today.
    const stored = addWorkout(practice, workout, { created_at: madeBefore(today, library.length - index) })
    tagged(stored, 'workout', workout.tag ?? 'Gym')
  }
  // Counted apart from the workouts above, so the newest cardio template is 12 days old as well.
  for (const [index, template] of CARDIO_TEMPLATES.entries()) {
    const more = { workout_type: 'cardio' as const, created_at: madeBefore(today, CARDIO_TEMPLATES.length - index) }
    tagged(addWorkout(practice, cardioWorkout(practice, template), more), 'workout', 'Cardio')
  }
  // The name is the key, so two programs of one name would both be stored but only the later one
  // found here.
  return new Map(
    PROGRAMS.map((program) => {
      const stored = addProgram(practice, program)
      for (const tag of program.tags) tagged(stored, 'program', tag)
      return [program.name, stored]
    }),
  )
}

const COLORS = ['bg-blue-500', 'bg-amber-500', 'bg-emerald-500', 'bg-rose-500', 'bg-violet-500', 'bg-cyan-500']

/** Puts a tag on a record; makes the tag when it is first named. */
function tagger({ store, orgId }: Practice) {
  const known = new Map<string, string>()
  return (record: { id: string; org_id: string }, category: 'workout' | 'program', name: string) => {
    // The category is part of the key: a workout tag and a program tag of the same name are two
    // records.
    const key = `${category}:${name}`
    // Taken before the new tag is counted, so the first gets blue and the seventh, 6 % 6 = 0, is
    // blue again. For a known tag the color goes unused.
    const color = COLORS[known.size % COLORS.length]!
    const id = known.get(key) ?? store.insert(tags, { org_id: orgId, name, color, category, is_system: false }).id
    known.set(key, id)
    addTags(store, record, [id])
  }
}

/**
 * Whatever is in more replaces the defaults below, which is how cardio templates get their type
 * and phase workouts their phase and position.
 */
export function addWorkout(
  { store, orgId }: Practice,
  workout: SeedWorkout,
  more: Partial<WorkoutRow> = {},
): WorkoutRow {
  const fields = {
    org_id: orgId,
    name: workout.name,
    workout_type: 'structured' as WorkoutType,
    content_json: workout.content,
    estimated_minutes: workout.minutes,
    program_phase_id: null,
    client_plan_id: null,
    order_index: 0,
    is_optional: false,
    ...more,
  }
  // placeOfWorkout sees the fields with more already merged in, and what it returns is spread
  // last, so it wins over them.
  const stored = store.insert(workouts, { ...fields, ...placeOfWorkout(store, fields)! })
  noteExercisesUsed(store, stored)
  return stored
}

/**
 * Makes one section with one group and one row, in which the intervals are the sets and the time
 * is what each set asks for. The minutes come straight from the template and are not estimated as
 * in workoutsFrom.
 */
export function cardioWorkout(
  { store }: Practice,
  [name, minutes, exercise, intervals, time]: (typeof CARDIO_TEMPLATES)[number],
) {
  const row = {
    ...newExerciseRow(0, { defaultSets: intervals, metric1Type: 'time', defaultMetric1Value: time }),
    exerciseId: seededExerciseId(exercise),
    exercise: snapshot(store, exercise),
    rowKind: 'cardio' as const,
  }
  const section = { ...newSection(), name: 'Main work', groups: [{ ...newExerciseGroup(), exercises: [row] }] }
  return { name, minutes, content: { notes: '', sections: [section] } }
}

function addProgram(practice: Practice, program: SeedProgram): ProgramRow {
  const { store, orgId, ownerId } = practice
  // A plan that names no days has no calendar: it runs in order, twice a week, and its schedule
  // stays empty.
  const isInOrder = program.days.length === 0
  const stored = store.insert(programs, {
    org_id: orgId,
    name: program.name,
    description: program.description,
    goal: program.goal,
    difficulty: program.difficulty,
    equipment_json: ['Full gym'],
    image_url: null,
    run_mode: isInOrder ? 'in_order' : 'calendar',
    sessions_per_week: isInOrder ? 2 : null,
    progression_basis: 'week',
    created_by: ownerId,
  })
  const schedule_json = program.phases.flatMap(([name, sets, reps, notes], order_index) => {
    const phase = store.insert(programPhases, {
      org_id: orgId,
      program_id: stored.id,
      name,
      duration_type: 'weeks',
      duration_value: PHASE_WEEKS,
      order_index,
      notes: `<p>${notes}</p>`,
    })
    // Each phase stores workouts of its own, read anew with the sets and reps of that phase, so
    // changing one phase leaves the others as they are.
    const inPhase = workoutsFrom(store, program.workouts, { sets, reps }).map((workout, index) =>
      addWorkout(practice, workout, { program_phase_id: phase.id, order_index: index }),
    )
    for (const workout of inPhase) {
      saveProgressions(store, stored, workout.id, 'week', progressionsOf(workout, order_index * PHASE_WEEKS))
    }
    return program.days.length > 0 ? placesOf(inPhase, program.days, phase.id, order_index * PHASE_WEEKS) : []
  })
  const saved = store.update(programs, stored.id, { schedule_json })
  // Start and repeat both equal the length of a phase, so the deload falls on weeks 4, 8 and 12,
  // the same weeks in which progressionsOf takes a set away.
  const deload = { type: 'deload' as const, duration: 1, start_week: PHASE_WEEKS, repeat_every: PHASE_WEEKS }
  markFatigue(store, programAsOwner(store, saved), { ...deload, notes: 'Two sets less everywhere.', replace: [] })
  return saved
}

/** The first lift gains a set in the third week of a phase and loses one in the last, which is a deload. */
function progressionsOf(workout: WorkoutRow, weeksBefore: number): ProgressionValues {
  const row = workout.content_json?.sections[0]?.groups[0]?.exercises[0]
  // Without a first row, or with no number of sets on it, there is nothing to count from and the
  // workout gets no progressions.
  if (!row?.setsCount) return {}
  const sets = (change: number) => ({ [row.id]: { sets: String(row.setsCount! + change) } })
  // Weeks are counted from 1 through the whole program. In the second phase weeksBefore is 4, so a
  // lift of 4 sets gets 5 in week 7 and 3 in week 8.
  return { [weeksBefore + 3]: sets(1), [weeksBefore + 4]: sets(-1) }
}

/**
 * Repeats the workouts of a phase in each of its weeks, on the same days. The workout at an index
 * takes the day at that index, so days needs at least as many entries as there are workouts. Three
 * workouts make 12 entries, and those of the second phase carry weeks 5 to 8.
 */
function placesOf(
  inPhase: WorkoutRow[],
  days: number[],
  phase_id: string,
  weeksBefore: number,
): ProgramScheduleEntry[] {
  return Array.from({ length: PHASE_WEEKS }, (_, week) =>
    inPhase.map((workout, index) => ({
      id: crypto.randomUUID(),
      workout_id: workout.id,
      workout_name: workout.name,
      phase_id,
      week_index: weeksBefore + week + 1,
      day_index: days[index]!,
    })),
  ).flat()
}
