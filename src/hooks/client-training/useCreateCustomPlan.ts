import { useMutation } from '@tanstack/react-query'
import { useRef } from 'react'
import { useAttemptId } from '@/hooks/editing/useAttemptId'
import { toast } from '@/hooks/toast'
import type { IsoDay } from '@/lib/base/dates'
import { createClientPlan, createClientPlanPhase, deleteClientPlan } from '@/lib/client-training/api'
import { clientPlansChanged } from '@/lib/client-training/cache'
import type { ClientPlanRunSettings } from '@/lib/client-training/records'
import { acceptStored, isNotFound } from '@/lib/core/apiError'
import { PHASE_WEEKS } from '@/lib/program/editor'

interface CustomPlan {
  startDate: IsoDay
  settings: ClientPlanRunSettings
}

/** An empty program with one phase. Returns its id. A second try goes on with what the first one has stored. */
export function useCreateCustomPlan(clientId: string, orgId: string) {
  const idFor = useAttemptId()
  const unfinished = useRef<string | null>(null)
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
      const id = idFor(plan)
      if (unfinished.current && unfinished.current !== id) {
        await deleteClientPlan(unfinished.current).catch((error) => {
          if (!isNotFound(error)) throw error
        })
      }
      unfinished.current = id
      await createClientPlan({ id, ...plan }).catch(acceptStored)
      await createClientPlanPhase(id, {
        org_id: orgId,
        name: 'Phase 1',
        duration_value: PHASE_WEEKS.usual,
        duration_type: 'weeks',
        order_index: 0,
      })
      unfinished.current = null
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
