import { useMutation } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { nameInLists, undoDeletions } from '@/hooks/editing/toastDeleted'
import type { Renaming } from '@/hooks/editing/useRenaming'
import { useUndoToast } from '@/hooks/editing/useUndoToast'
import { toast } from '@/hooks/toast'
import { deleteEditedWorkout, flushWorkoutSave } from '@/hooks/workout/useWorkoutEditor'
import { phaseWorkoutsChanged, phaseWorkoutsReordered } from '@/lib/program/cache'
import type { PhaseWorkoutItem } from '@/lib/program/phaseWorkouts'
import {
  createWorkoutSession,
  duplicateWorkoutSession,
  fetchWorkoutSession,
  nextSessionOrderIndex,
  updateWorkoutSession,
} from '@/lib/workout/api'
import type { WorkoutSession } from '@/lib/workout/records'

interface WorkoutOperationsOptions {
  /** The program or client's plan that sets the workouts' weekly loads; none before the program is saved. */
  ownerId: string | null
  phaseId: string
  /** For a phase of a client's plan: it is refused to one that somebody else has deleted. */
  clientPlanId?: string
  /** A list changed in a way that the program's own "Save" goes with. */
  onListChange: () => void
  onCreated: (workoutId: string) => void
  /** For an editor that takes additions back by itself. */
  onAdded?: (workout: WorkoutSession) => void
  /** For an editor that takes deletions back by itself. Returns what to do once the coach has done so. */
  onRemoved?: (workoutId: string) => () => void
}

const wordsFor = (failed: string) => ({ title: 'Error', failed })

/** What a coach does with the workouts of a phase. Everything is stored at once. */
export function useWorkoutOperations({
  ownerId,
  phaseId,
  clientPlanId: client_plan_id,
  onListChange,
  onCreated,
  onAdded,
  onRemoved,
}: WorkoutOperationsOptions) {
  const orgId = useOrgId()
  const offerUndo = useUndoToast()

  async function listChanged() {
    await phaseWorkoutsChanged()
    onListChange()
  }

  const create = useMutation({
    meta: wordsFor('Failed to create workout'),
    mutationFn: async (name: string) => {
      const order_index = await nextSessionOrderIndex(orgId, phaseId)
      const workout = { org_id: orgId, name, workout_type: 'structured' as const }
      return createWorkoutSession({ ...workout, program_phase_id: phaseId, client_plan_id, order_index })
    },
    onSuccess: async (workout) => {
      onAdded?.(workout)
      await listChanged()
      onCreated(workout.id)
      toast.success('Workout created', { description: 'Start adding exercises' })
    },
  })

  const addFromLibrary = useMutation({
    meta: wordsFor('Failed to add workout to phase'),
    mutationFn: async (id: string) => {
      const { session } = await fetchWorkoutSession(id)
      const order_index = await nextSessionOrderIndex(orgId, phaseId)
      return duplicateWorkoutSession(id, { name: session.name, program_phase_id: phaseId, client_plan_id, order_index })
    },
    onSuccess: async (workout) => {
      onAdded?.(workout)
      await listChanged()
      onCreated(workout.id)
      toast.success('Workout added', { description: `${workout.name} added to phase` })
    },
  })

  const duplicate = useMutation({
    meta: wordsFor('Failed to duplicate workout'),
    mutationFn: async ({ id, name, at }: { id: string; name: string; at: number }) => {
      // The copy has what is on the screen, also when its autosave is yet to come.
      await flushWorkoutSave(id)
      return duplicateWorkoutSession(id, {
        name: `${name} (Copy)`,
        program_phase_id: phaseId,
        order_index: at,
        progressions_of_program: ownerId ?? undefined,
      })
    },
    onSuccess: async (workout) => {
      onAdded?.(workout)
      await listChanged()
      toast.success('Workout duplicated', { description: `${workout.name} created` })
    },
  })

  const rename = useMutation({
    meta: wordsFor('Failed to rename workout'),
    mutationFn: ({ id, name, seen }: Renaming) => updateWorkoutSession(id, { name, was: { name: seen } }),
    onSuccess: async () => {
      await listChanged()
      toast.success('Workout renamed')
    },
  })

  const reorder = useMutation({
    meta: wordsFor('Failed to reorder workouts'),
    mutationFn: (workouts: PhaseWorkoutItem[]) =>
      Promise.all(workouts.map(({ id }, order_index) => updateWorkoutSession(id, { order_index }))),
    // The tab stays where it was dropped.
    onMutate: (workouts) => phaseWorkoutsReordered(orgId, phaseId, workouts),
    onSuccess: () => {
      onListChange()
      toast.success('Workout order updated', { duration: 1500 })
    },
    // Also after a failure: some may have moved.
    onSettled: () => phaseWorkoutsChanged(),
  })

  const remove = useMutation({
    meta: wordsFor('Failed to remove workout'),
    mutationFn: deleteEditedWorkout,
    onSuccess: async (_nothing, id) => {
      const putBack = onRemoved?.(id)
      const name = nameInLists(id)
      await listChanged()
      const undo = async () => {
        if (await undoDeletions([id])) putBack?.()
      }
      offerUndo('Workout removed', undo, name)
    },
  })

  return { create, addFromLibrary, duplicate, rename, reorder, remove }
}
