import { useDeferredValue, useMemo } from 'react'
import { useExerciseLibrary } from '@/hooks/exercises/useExerciseLibrary'
import type { OrgSettings } from '@/lib/settings/orgSettings'
import type { WorkoutSection } from '@/lib/workout/records'
import { buildVolumeExerciseMap, computeMuscleVolume } from '@/lib/workout/volume'

/** The volume of the workout being edited, by the organisation's rules. */
export function useWorkoutVolume(sections: WorkoutSection[], settings: OrgSettings, cardio: boolean) {
  const { exercises } = useExerciseLibrary()
  const exerciseMap = useMemo(() => buildVolumeExerciseMap(exercises), [exercises])
  const exerciseNames = useMemo(() => new Map(exercises.map(({ id, name }) => [id, name])), [exercises])
  // Counted after what is typed has been drawn.
  const settledSections = useDeferredValue(sections)
  const { volumeCountingMode, volumeFractionalValue, volumeCountingModalities } = settings
  const result = useMemo(
    () =>
      computeMuscleVolume(settledSections, exerciseMap, {
        mode: volumeCountingMode,
        fractionalValue: volumeFractionalValue,
        countingModalities: volumeCountingModalities,
        countOnVolume: !cardio,
      }),
    [settledSections, exerciseMap, volumeCountingMode, volumeFractionalValue, volumeCountingModalities, cardio],
  )
  const card = {
    exerciseMap,
    countingMode: volumeCountingMode,
    fractionalValue: volumeFractionalValue,
    countingModalities: volumeCountingModalities,
    countOnVolume: !cardio,
  }
  return { result, card, exerciseNames }
}
