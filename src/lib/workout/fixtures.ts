/*
 * Builds workouts from short ids and prints groups back as one line, so that a test can compare
 * structure at a glance. Rows go into groups and groups into sections, and both are numbered by
 * position on the way. Overrides are spread last at each level, so they win over everything built
 * before them.
 */
import { newExerciseGroup, newExerciseRow, newSection } from './factories'
import type { EditorWorkout, ExerciseGroup, ExerciseRow, WorkoutSection } from './records'

/** Small workouts for tests: rows are named by their id, and every row holds an exercise unless told otherwise. */
export const row = (id: string, more: Partial<ExerciseRow> = {}): ExerciseRow => ({
  ...newExerciseRow(),
  id,
  exerciseId: `exercise-${id}`,
  ...more,
})

/**
 * Position decides orderIndex, even for a finished row that brings another one.
 */
const members = (rows: (ExerciseRow | string)[]) =>
  rows.map((one, orderIndex) => ({ ...(typeof one === 'string' ? row(one) : one), orderIndex }))

/**
 * An `exercises` in `more` replaces the rows as it is, without the numbering of members.
 */
const group = (
  type: ExerciseGroup['type'],
  id: string,
  rows: (ExerciseRow | string)[],
  more: Partial<ExerciseGroup>,
) => ({
  ...newExerciseGroup(0, type),
  id,
  exercises: members(rows),
  ...more,
})

/**
 * The group's id comes from its row: "a" stands in "g-a".
 */
export const single = (one: ExerciseRow | string, more: Partial<ExerciseGroup> = {}) =>
  group('single', `g-${typeof one === 'string' ? one : one.id}`, [one], more)
export const superset = (id: string, rows: (ExerciseRow | string)[], more: Partial<ExerciseGroup> = {}) =>
  group('superset', id, rows, more)
export const rest = (id: string, restSeconds = 60) => group('rest', id, [], { restSeconds })

/**
 * Groups arrive with orderIndex 0 and get their place here, on copies; the blank group of
 * newSection is replaced.
 */
export const section = (id: string, groups: ExerciseGroup[], more: Partial<WorkoutSection> = {}): WorkoutSection => ({
  ...newSection(),
  id,
  groups: groups.map((one, orderIndex) => ({ ...one, orderIndex })),
  ...more,
})

export const workout = (...sections: WorkoutSection[]): EditorWorkout => ({ id: 'w', name: 'W', notes: '', sections })

/** The shape of a section in one line: "a | [b c] | rest". */
export const shapeOf = (groups: ExerciseGroup[]) =>
  groups
    .map((one) => {
      const ids = one.exercises.map((member) => member.id).join(' ')
      if (one.type === 'rest') return 'rest'
      // An empty superset shows as "[]", an empty single group as "-".
      return one.type === 'superset' ? `[${ids}]` : ids || '-'
    })
    .join(' | ')
