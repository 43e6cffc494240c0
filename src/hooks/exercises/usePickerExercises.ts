import { pickerExercises } from '@/lib/exercises/pickerLists'
import { useExerciseAliasMap } from './useExerciseAliases'
import { useExerciseLibrary } from './useExerciseLibrary'

/** What an open picker offers: the current organisation's exercises without archived ones, by name. */
export function usePickerExercises() {
  const { exercises, ...library } = useExerciseLibrary()
  const aliases = useExerciseAliasMap()
  return { exercises: pickerExercises(exercises)(aliases), ...library }
}
