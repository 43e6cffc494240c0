/*
 * Shows the figures of one cardio log, in the client's unit system and against the highest heart
 * rate observed over the client's sessions.
 */
import { useOrgId } from '@/hooks/core/useOrgId'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import { useWorkoutProgressions } from '@/hooks/training-log/useWorkoutProgressions'
import { observedMaxHrOf } from '@/lib/training-log/cardio'
import type { WorkoutLogInstance } from '@/lib/training-log/history'
import { instancesOfKind } from '@/lib/training-log/summary'
import { CardioFigures } from './CardioSessionDetail'

/** What the client did in a cardio session, with the same figures as in the Training Center. */
export function LoggedCardio({ clientId, log }: { clientId: string; log: WorkoutLogInstance }) {
  const unitSystem = useClientUnitSystem(clientId, useOrgId())
  // Until the history has arrived the list is empty, and the figures are drawn anyway.
  const workouts = useWorkoutProgressions(clientId).data?.workoutTypes ?? []
  // Flattened over all workout types, so the observed maximum does not depend on the type of the
  // log shown.
  const sessions = workouts.flatMap((group) => instancesOfKind(group, true))
  return (
    <div className="@container flex flex-col gap-4">
      <CardioFigures log={log} unitSystem={unitSystem} observedMaxHr={observedMaxHrOf(sessions)} />
    </div>
  )
}
