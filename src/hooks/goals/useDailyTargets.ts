/*
 * Gathers a client's daily and weekly targets into one object: the core vitals, the cardio summary
 * and the custom goals. Vitals are changed through updateClientOverrides, which is handed
 * functions that work from the overrides current at that time, so an edit doesn't rest on what
 * this render saw. Custom goals have their own query and deletion.
 */
import { VITAL_DEFINITIONS, type VitalKey } from '@/data/goals/vitals'
import { useUndoToast } from '@/hooks/editing/useUndoToast'
import { isCardioNote } from '@/lib/goals/clientGoals'
import { formatVitalRange, type Vital, withoutVital, withVital, withVitalRange } from '@/lib/goals/coreVitals'
import { useCardioTarget } from './useCardioTarget'
import { useClientCoreVitals } from './useClientCoreVitals'
import { useClientGoals, useDeleteClientGoal } from './useClientGoals'

/** All that a client is to reach every day or week, and its edits. */
export function useDailyTargets(clientId: string, orgId: string) {
  const core = useClientCoreVitals(clientId, orgId)
  const goals = useClientGoals(clientId)
  const deleteGoal = useDeleteClientGoal()
  const offerUndo = useUndoToast()
  const { summary: cardio } = useCardioTarget(clientId, orgId)
  const { vitals, enabledKeys, updateClientOverrides } = core

  const texts = vitals.map((vital) => `${vital.label} ${formatVitalRange(vital, vital.targetMin, vital.targetMax)}`)
  // Cardio reaches the summary only from here; cardio notes are filtered out of customGoals below.
  if (cardio) texts.push(`Cardio ${cardio}`)

  return {
    vitals,
    available: VITAL_DEFINITIONS.filter(({ key }) => !enabledKeys.includes(key)),
    customGoals: (goals.data ?? []).filter((goal) => !isCardioNote(goal)),
    summary: texts.join(' · ') || 'none',
    isLoading: core.isLoading || goals.isLoading,
    isFailed: core.isFailed || (goals.isError && !goals.data),
    reload: () => Promise.all([core.reload(), goals.refetch()]),

    // Returns the promise, so the caller can wait for the save and sees its rejection; addVital
    // and removeVital return nothing.
    setRange: ({ key }: Vital, min: number, max: number) =>
      updateClientOverrides.mutateAsync((current) => withVitalRange(current, key, min, max)),
    addVital: (key: VitalKey) => updateClientOverrides.mutate((current) => withVital(current, key)),
    removeVital: ({ key, label }: Vital) => {
      // The place is read before the removal, so that undo can restore the order: with a, b, c and
      // b removed, at is 1, and putting b into a, c at 1 gives a, b, c. If the list has become
      // shorter than that meanwhile, toSpliced adds at the end.
      const at = enabledKeys.indexOf(key)
      // Its range is still there.
      const putBack = () =>
        updateClientOverrides.mutate((current) => ({ ...current, enabled: current.enabled.toSpliced(at, 0, key) }))
      updateClientOverrides.mutate((current) => withoutVital(current, key), {
        onSuccess: () => offerUndo(`${label} removed`, putBack),
      })
    },
    deleteGoal: (id: string) => deleteGoal.mutateAsync({ id, clientId }),
  }
}

export type DailyTargets = ReturnType<typeof useDailyTargets>
