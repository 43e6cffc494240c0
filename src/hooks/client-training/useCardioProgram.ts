/*
 * Lists the cardio workouts of one client plan and lets the coach create, rename, remove and
 * schedule them. Each stored workout is mapped to an entry with its schedule read out, and one
 * entry is selected by id, or the first if that id is not in the list. All changes end in
 * `changed`, which covers the workouts as well as the client's sessions. A schedule being saved is
 * laid over the loaded entries until its mutation has settled.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useMemo, useState } from 'react'
import type { Renaming } from '@/hooks/editing/useRenaming'
import { toast } from '@/hooks/toast'
import { deleteEditedWorkout } from '@/hooks/workout/useWorkoutEditor'
import { saveCardioScheduling } from '@/lib/client-training/api'
import { cardioWorkoutsChanged, cardioWorkoutsQuery, clientSessionsChanged } from '@/lib/client-training/cache'
import {
  type CardioScheduling,
  DEFAULT_CARDIO_SCHEDULING,
  readCardioScheduling,
} from '@/lib/client-training/cardioScheduling'
import type { ClientPlan } from '@/lib/client-training/records'
import { type PhaseWorkoutItem, phaseWorkoutOf } from '@/lib/program/phaseWorkouts'
import { createWorkoutSession, updateWorkoutSession } from '@/lib/workout/api'
import type { WorkoutSession } from '@/lib/workout/records'

export interface CardioEntry extends PhaseWorkoutItem {
  scheduling: CardioScheduling
}

const cardioEntryOf = (workout: WorkoutSession): CardioEntry => ({
  ...phaseWorkoutOf(workout),
  scheduling: readCardioScheduling(workout),
})

/**
 * One shared array, so that `entries` keeps the same identity between renders while nothing has
 * loaded.
 */
const NONE: CardioEntry[] = []
const wordsFor = (failed: string) => ({ title: 'Error', failed })

/** The cardio workouts of a plan. They stand beside its phases and have a schedule of their own. */
export function useCardioProgram({ id: planId, client_id: clientId, org_id: orgId }: ClientPlan) {
  const query = useQuery({
    ...cardioWorkoutsQuery(orgId, planId),
    select: (workouts: WorkoutSession[]) => workouts.map(cardioEntryOf),
  })
  const [chosenId, choose] = useState<string | null>(null)

  const changed = () => Promise.all([cardioWorkoutsChanged(), clientSessionsChanged(clientId)])

  const create = useMutation({
    meta: wordsFor('Failed to create cardio workout'),
    mutationFn: (name: string) =>
      createWorkoutSession({
        org_id: orgId,
        name,
        workout_type: 'cardio',
        client_plan_id: planId,
        program_phase_id: null,
        content_json: { builder_type: 'structured', scheduling: DEFAULT_CARDIO_SCHEDULING } as never,
        day_of_week: null,
        order_index: query.data?.length ?? 0,
      }),
    onSuccess: async ({ id }) => {
      // Awaited before choosing, since an id that the list does not hold yet would make `selected`
      // fall back to the first entry.
      await changed()
      choose(id)
      toast.success('Cardio workout created')
    },
  })
  const rename = useMutation({
    meta: wordsFor('Failed to rename workout'),
    // `was` carries the name that the coach saw when renaming, next to the new one.
    mutationFn: ({ id, name, seen }: Renaming) => updateWorkoutSession(id, { name, was: { name: seen } }),
    onSuccess: changed,
  })
  const remove = useMutation({
    meta: wordsFor('Failed to delete workout'),
    mutationFn: deleteEditedWorkout,
    onSuccess: changed,
  })
  const schedule = useMutation({
    meta: wordsFor('Failed to save the schedule'),
    mutationFn: ({ id, scheduling }: { id: string; scheduling: CardioScheduling }) =>
      saveCardioScheduling(id, scheduling),
    // One after another: the last choice is the one that stays.
    scope: { id: `cardio-scheduling:${planId}` },
    onSettled: changed,
  })

  const entries = useMemo(() => {
    // `onSettled` returns the promise of `changed`, so the mutation stays pending until that
    // resolves. Dropping the overlay earlier could briefly show the old schedule again. Only the
    // entry with the id in `variables` is replaced; the others pass through as loaded.
    const { variables, isPending } = schedule
    // The new schedule shows at once, while the server is told.
    return query.data?.map((entry) =>
      isPending && entry.id === variables.id ? { ...entry, scheduling: variables.scheduling } : entry,
    )
  }, [query.data, schedule.isPending, schedule.variables, schedule])

  return {
    query,
    entries: entries ?? NONE,
    selected: entries?.find(({ id }) => id === chosenId) ?? entries?.[0],
    select: choose,
    create,
    rename,
    remove,
    schedule: (id: string, scheduling: CardioScheduling) => schedule.mutate({ id, scheduling }),
  }
}
