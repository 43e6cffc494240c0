import { memoize } from '@/lib/base/memoize'
import {
  type ExerciseAliasMap,
  isCardioExercise,
  type LibraryExercise,
  type MergedExercise,
  toLibraryExercise,
} from './records'
import { compareNames, searchableList } from './search'

/** What pickers offer: the library without archived exercises, by name. */
export const pickerExercises = memoize((exercises: MergedExercise[]) =>
  memoize((aliases: ExerciseAliasMap): LibraryExercise[] =>
    exercises
      .filter((exercise) => !exercise.is_archived)
      .map((exercise) => toLibraryExercise(exercise, aliases))
      .sort(compareNames),
  ),
)

export const cardioExercises = memoize((exercises: LibraryExercise[]) => exercises.filter(isCardioExercise))

const preparedList = memoize((exercises: readonly LibraryExercise[]) =>
  searchableList(exercises, (exercise) => ({
    aliases: exercise.aliases,
    extras: [exercise.primaryMuscles.join(' '), exercise.equipment.join(' ')],
  })),
)

/** The exercises found by name, alias, primary muscle or equipment, best first; all of them for a blank text. */
export const searchPickerExercises = (
  exercises: readonly LibraryExercise[],
  query: string,
): readonly LibraryExercise[] => preparedList(exercises)(query)
