/*
 * Combines a client's volume, the exercise library and the organisation's counting rules into
 * volume by week and muscle. The library becomes an exercise map first, and the weeks are worked
 * out from that map once the volume is there too. Until then callers get an empty result.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useCurrentOrgSettings } from '@/hooks/settings/useOrgSettings'
import { exerciseLibraryQuery } from '@/lib/exercises/cache'
import { mergeExerciseOverrides } from '@/lib/exercises/records'
import { clientVolumeQuery } from '@/lib/training-log/cache'
import { type MuscleVolumeWeeks, muscleVolumeByWeek } from '@/lib/training-log/muscleVolume'
import { buildVolumeExerciseMap } from '@/lib/workout/volume'

/**
 * Shared, so `byWeek` and `muscles` keep their identity between renders while nothing is ready.
 */
const NO_VOLUME: MuscleVolumeWeeks = { byWeek: {}, muscles: [] }

/**
 * The client's planned and done volume per week and muscle, by the organisation's volume rules. `ready` is false until
 * everything has loaded; `failed` tells that it won't.
 */
export function useMuscleVolume(clientId: string, orgId: string, from: string, to: string) {
  const volume = useQuery(clientVolumeQuery(clientId, { from, to }))
  const library = useQuery(exerciseLibraryQuery(orgId))
  const { volumeCountingMode: mode, volumeFractionalValue, volumeCountingModalities } = useCurrentOrgSettings()

  // A memo of its own, so new dates or rules don't rebuild the map. It stays undefined until the
  // library is there.
  const exercises = useMemo(
    () =>
      library.data && buildVolumeExerciseMap(mergeExerciseOverrides(library.data.exercises, library.data.overrides)),
    [library.data],
  )
  const weeks = useMemo(() => {
    if (!volume.data || !exercises) return null
    const rules = { mode, fractionalValue: volumeFractionalValue, countingModalities: volumeCountingModalities }
    return muscleVolumeByWeek(volume.data, exercises, rules)
  }, [volume.data, exercises, mode, volumeFractionalValue, volumeCountingModalities])

  // A refetch that fails while earlier data is still held leaves `failed` false, since the weeks
  // can still be shown.
  return {
    ...(weeks ?? NO_VOLUME),
    ready: weeks !== null,
    failed: !weeks && (volume.isError || library.isError),
    // Asks again only for what failed; an answer that did arrive is kept.
    retry: () => Promise.all([volume, library].filter((query) => query.isError).map((query) => query.refetch())),
  }
}
