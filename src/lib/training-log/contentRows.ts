import type { ExerciseGroup, ExerciseRow, WorkoutSection } from '@/lib/workout/records'

/** A row as workouts of any age hold it. */
export type StoredExerciseRow = Partial<ExerciseRow> & { exercise_id?: string; exerciseName?: string }

export interface ContentRow {
  exerciseId: string
  row: StoredExerciseRow
  section: WorkoutSection
}

const listOf = <T>(value: unknown): T[] => (Array.isArray(value) ? value : [])

/** The sections of a stored workout: older ones are the bare list. */
export function sectionsOfContent(content: unknown): WorkoutSection[] {
  const sections = Array.isArray(content) ? content : (content as { sections?: unknown } | null | undefined)?.sections
  return listOf<WorkoutSection | null>(sections).flatMap((section) =>
    section ? { ...section, groups: listOf<ExerciseGroup>(section.groups) } : [],
  )
}

/** Every row of a stored workout that holds an exercise, in order. */
export function contentRows(content: unknown): ContentRow[] {
  return sectionsOfContent(content).flatMap((section) =>
    section.groups.flatMap((group) =>
      listOf<StoredExerciseRow>(group?.exercises).flatMap((row) => {
        const exerciseId = row.exerciseId || row.exercise_id
        return exerciseId ? { exerciseId, row, section } : []
      }),
    ),
  )
}

export const rowExerciseName = ({ exercise, exerciseName }: StoredExerciseRow) => exercise?.name || exerciseName || ''
