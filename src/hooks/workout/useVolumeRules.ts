import { useMemo } from 'react'
import { useExerciseLibrary } from '@/hooks/exercises/useExerciseLibrary'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { buildVolumeExerciseMap } from '@/lib/workout/volume'

/** How the organisation counts the volume of a workout, as the volume card takes it. */
export function useVolumeRules(isCardio: boolean) {
  const settings = useCurrentOrgSettings()
  const { exercises } = useExerciseLibrary()
  const exerciseMap = useMemo(() => buildVolumeExerciseMap(exercises), [exercises])
  return {
    exerciseMap,
    countingMode: settings.volumeCountingMode,
    fractionalValue: settings.volumeFractionalValue,
    countingModalities: settings.volumeCountingModalities,
    countOnVolume: !isCardio,
  }
}
