import { useMemo } from 'react'
import { useDebounced } from '@/hooks/useDebounced'
import { useVolumeRules } from '@/hooks/workout/useVolumeRules'
import type { WorkoutSection } from '@/lib/workout/records'
import { computeMuscleVolume } from '@/lib/workout/volume'

/** The volume of the workout being edited, by the organisation's rules. */
export function useWorkoutVolume(sections: WorkoutSection[], isCardio: boolean) {
  const rules = useVolumeRules(isCardio)
  const { exerciseMap, countingMode: mode, fractionalValue, countingModalities, countOnVolume } = rules
  // Counted after what is typed has been rendered.
  const settled = useDebounced(sections)
  const result = useMemo(
    () => computeMuscleVolume(settled, exerciseMap, { mode, fractionalValue, countingModalities, countOnVolume }),
    [settled, exerciseMap, mode, fractionalValue, countingModalities, countOnVolume],
  )
  // Without the library every exercise would be one that wasn't found, and a workout just loaded counts a moment later.
  const isCounted = exerciseMap.size > 0 && (settled.length > 0 || sections.length === 0)
  return { result: isCounted ? result : undefined, rules }
}
