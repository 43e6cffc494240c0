import { useLatestMetricEntries } from '@/hooks/metrics/useLatestMetricEntries'
import { latestValueIn } from '@/lib/goals/overviewGoals'

/** In kilograms, whatever unit it was entered in; null when none is known. */
export function useClientLatestWeight(clientId: string | null | undefined): number | null {
  const latest = useLatestMetricEntries(clientId, ['sys-weight']).data
  return latestValueIn('kg', Object.values(latest ?? {})) || null
}
