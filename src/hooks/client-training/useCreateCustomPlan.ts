import { useMutation } from '@tanstack/react-query'
import { useRef } from 'react'
import { toast } from '@/hooks/toast'
import type { IsoDay } from '@/lib/base/dates'
import { newId } from '@/lib/base/ids'
import { isSameValue } from '@/lib/base/sameValue'
import { createClientPlan, createClientPlanPhase, deleteClientPlan, fetchClientPlans } from '@/lib/client-training/api'
import { clientPlansChanged } from '@/lib/client-training/cache'
import type { ClientPlanRunSettings, NewClientPlan } from '@/lib/client-training/records'
import { acceptStored } from '@/lib/core/apiError'
import { PHASE_WEEKS } from '@/lib/program/editor'
import { fetchWorkoutSessions } from '@/lib/workout/api'

interface CustomPlan {
  startDate: IsoDay
  settings: ClientPlanRunSettings
}

interface Attempt {
  plan: NewClientPlan
  id: string
  phaseId: string
}

/**
 * Asked for again, also in a dialog that was opened anew, the same program goes on where it stopped. Once something was built
 * in it, or it was deleted, a new dialog makes another one.
 */
let unfinished: Attempt | null = null

/** An empty program with one phase. Returns its id. */
export function useCreateCustomPlan(clientId: string, orgId: string) {
  /** In this dialog: a program with other settings takes its place. */
  const madeHere = useRef<Attempt | null>(null)
  return useMutation({
    meta: { title: 'Error', failed: 'Failed to create program' },
    mutationFn: async ({ startDate, settings }: CustomPlan) => {
      const run_mode = settings.run_mode ?? 'calendar'
      const sessions_per_week = run_mode === 'in_order' ? (settings.sessions_per_week ?? null) : null
      const plan = {
        client_id: clientId,
        org_id: orgId,
        mode: 'copy',
        start_date: startDate,
        run_mode,
        sessions_per_week,
      }
      const isOfEarlierDialog = unfinished !== madeHere.current
      if (
        !unfinished ||
        !isSameValue(unfinished.plan, plan) ||
        (isOfEarlierDialog && !(await isStoredEmpty(unfinished)))
      ) {
        const before = madeHere.current
        if (before && (await isStoredEmpty(before))) await deleteClientPlan(before.id)
        unfinished = { plan, id: newId(), phaseId: newId() }
        madeHere.current = unfinished
      }
      const { id, phaseId } = unfinished
      await createClientPlan({ id, ...plan }).catch(acceptStored)
      await createClientPlanPhase(id, {
        id: phaseId,
        org_id: orgId,
        name: 'Phase 1',
        duration_value: PHASE_WEEKS.usual,
        duration_type: 'weeks',
        order_index: 0,
      }).catch(acceptStored)
      unfinished = null
      return id
    },
    // Its first step may have worked.
    onError: () => void clientPlansChanged(clientId),
    onSuccess: async (_, { settings }) => {
      await clientPlansChanged(clientId)
      toast.success('Program created', {
        description:
          settings.run_mode === 'in_order'
            ? `Start building the program. It runs in order, ${settings.sessions_per_week} workouts a week.`
            : 'Start building the program. Its workouts come on the calendar once you have confirmed the days.',
      })
    },
  })
}

/** After a lost answer the program may be in the list. Somebody may have built in it by then, or deleted it. */
async function isStoredEmpty({ plan, id, phaseId }: Attempt): Promise<boolean> {
  const stored = (await fetchClientPlans(plan.client_id, plan.org_id)).find((one) => one.id === id)
  if (!stored || stored.phases.some((phase) => phase.id !== phaseId)) return false
  return (await fetchWorkoutSessions(plan.org_id, { programPhaseId: phaseId })).length === 0
}
