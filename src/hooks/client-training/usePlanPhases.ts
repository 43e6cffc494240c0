import { useMutation } from '@tanstack/react-query'
import { useMemo } from 'react'
import { tellPhaseLeftOut } from '@/hooks/program/leftOut'
import { toast } from '@/hooks/toast'
import { flushWorkoutSave } from '@/hooks/workout/useWorkoutEditor'
import { newId } from '@/lib/base/ids'
import { flushEverything } from '@/lib/base/saveChain'
import { pluralize } from '@/lib/base/text'
import { clientActivitiesQuery } from '@/lib/client-training/activities/cache'
import {
  createClientPlanPhase,
  deleteClientPlanPhase,
  fetchClientPlans,
  updateClientPlan,
  updateClientPlanPhase,
} from '@/lib/client-training/api'
import { clientPlansChanged, planPhaseStored, restDaysQuery } from '@/lib/client-training/cache'
import { editorPhaseOfPlan, type PhaseChange, phaseChangeBody } from '@/lib/client-training/planPhases'
import { isPastPlan } from '@/lib/client-training/plans'
import { programEndDate, programWeekRange } from '@/lib/client-training/planWeeks'
import type { ClientPlan, PlannedAgain } from '@/lib/client-training/records'
import { acceptStored, isNotFound } from '@/lib/core/apiError'
import { queryClient } from '@/lib/core/cache'
import { Refusal } from '@/lib/core/failures'
import { type EditorPhase, newEditorPhase, type PhaseWeeks, phaseWeeks, totalWeeks } from '@/lib/program/editor'
import { duplicateWorkoutSession, fetchWorkoutSessions } from '@/lib/workout/api'
import type { useClientPrograms } from './useClientPrograms'

type Calendar = Pick<ReturnType<typeof useClientPrograms>, 'today' | 'weekStartsOn'>

interface PlanPhasesOptions extends Calendar {
  plan: ClientPlan
  /** Called after an edit that can leave the calendar behind the program. */
  watchGaps: () => void
  showPhase: (phaseId: string | null) => void
}

const wordsFor = (failed: string) => ({ title: 'Error', failed })

function tellPlannedAgain({ skipped_again }: PlannedAgain) {
  if (!skipped_again) return
  const title = `${pluralize(skipped_again, 'skipped workout')} planned again`
  toast.info(title, { description: 'Skipped workouts come again when their week moves.' })
}

/** The phases of a client's plan, and what a coach does with them. Everything is stored at once. */
export function usePlanPhases({ plan, watchGaps, showPhase, today, weekStartsOn }: PlanPhasesOptions) {
  const { id: planId, client_id: clientId, org_id: orgId } = plan
  // A plan that lost its first phase on the way shows one, which is stored with the first change.
  // biome-ignore lint/correctness/useExhaustiveDependencies: one for each plan
  const placeholder = useMemo(() => newEditorPhase(0), [planId])
  const phases = useMemo(
    () => (plan.phases.length > 0 ? plan.phases.map(editorPhaseOfPlan) : [placeholder]),
    [plan.phases, placeholder],
  )

  function createPhase(order_index: number, id?: string) {
    const { name, durationWeeks } = newEditorPhase(order_index)
    const phase = { id, org_id: orgId, name, duration_value: durationWeeks, order_index }
    return createClientPlanPhase(planId, { ...phase, duration_type: 'weeks' })
  }

  async function ensureStored() {
    if (plan.phases.length > 0) return
    await createPhase(0, placeholder.id).catch(acceptStored)
    if (plan.phases.length === 0) await clientPlansChanged(clientId)
  }

  /** Stores a change of the name or the length, and follows it on the calendar. */
  async function store(phaseId: string, change: PhaseChange) {
    await ensureStored()
    const stored = await updateClientPlanPhase(planId, phaseId, phaseChangeBody(change))
    if (change.durationWeeks !== undefined) watchGaps()
    tellPlannedAgain(stored)
    planPhaseStored(clientId, orgId, planId, stored)
    void clientPlansChanged(clientId)
    return editorPhaseOfPlan(stored)
  }

  const edit = useMutation({
    meta: wordsFor('Failed to update phase'),
    mutationFn: async ({ phaseId, change }: { phaseId: string; change: PhaseChange }) => {
      await store(phaseId, change)
      if (change.durationWeeks === undefined) return
      // The start may just have moved, and this page may have been open for long.
      const now = (await fetchClientPlans(clientId, orgId)).find(({ id }) => id === planId)
      // A past program stays past: another last day could make it a current one again.
      if (!now?.start_date || !now.end_date || isPastPlan(now, today)) return
      const weeks = totalWeeks(now.phases.map(editorPhaseOfPlan))
      const end_date = programEndDate(now.start_date, weeks, weekStartsOn) ?? now.start_date
      await updateClientPlan(planId, { end_date })
      await clientPlansChanged(clientId)
    },
    onSuccess: () => toast.success('Phase updated'),
  })

  const add = useMutation({
    meta: wordsFor('Failed to add phase'),
    mutationFn: async () => {
      await ensureStored()
      return createPhase(phases.length)
    },
    onSuccess: async ({ id }) => {
      watchGaps()
      await clientPlansChanged(clientId)
      showPhase(id)
      toast.success('Phase added')
    },
  })

  const remove = useMutation({
    meta: wordsFor('Failed to delete phase'),
    mutationFn: async (phaseId: string) => {
      // The last edits of its name or its workouts would come too late and fail.
      await flushEverything()
      return deleteClientPlanPhase(planId, phaseId)
    },
    onSuccess: async (result) => {
      await clientPlansChanged(clientId)
      toast.success('Phase deleted')
      tellPlannedAgain(result)
    },
  })

  /** What the program has in some of its weeks beside workouts. */
  async function othersIn({ firstWeek, lastWeek }: PhaseWeeks) {
    if (!plan.start_date) return []
    const [from] = programWeekRange(plan.start_date, firstWeek, weekStartsOn)
    const [, to] = programWeekRange(plan.start_date, lastWeek, weekStartsOn)
    const activities = await queryClient.fetchQuery(clientActivitiesQuery(clientId, from, to))
    const restDays = await queryClient.fetchQuery(restDaysQuery(planId))
    return [
      ...activities.filter((one) => one.client_plan_id === planId),
      ...restDays.filter(({ date }) => from <= date && date <= to),
    ]
  }

  const duplicate = useMutation({
    meta: wordsFor('Failed to duplicate phase'),
    mutationFn: async (phase: EditorPhase) => {
      await ensureStored()
      const workouts = await fetchWorkoutSessions(orgId, { programPhaseId: phase.id })
      await Promise.all(workouts.map(({ id }) => flushWorkoutSave(id)))
      const copyId = newId()
      const weeks = phaseWeeks(phases).find(({ id }) => id === phase.id)!
      const week_shift = totalWeeks(phases) + 1 - weeks.firstWeek
      try {
        await createClientPlanPhase(planId, {
          id: copyId,
          org_id: orgId,
          name: `${phase.name} (Copy)`,
          duration_value: phase.durationWeeks,
          duration_type: 'weeks',
          order_index: phases.length,
          notes: phase.notes,
        })
        for (const [order_index, { id, name }] of workouts.entries()) {
          await duplicateWorkoutSession(id, {
            name,
            program_phase_id: copyId,
            order_index,
            progressions_of_program: planId,
            week_shift,
          })
        }
      } catch (error) {
        // Half a phase would be taken for the whole. It can be there although its creation failed: the answer was lost.
        await deleteClientPlanPhase(planId, copyId).catch((left) => {
          if (isNotFound(left)) return
          throw new Refusal(`“${phase.name} (Copy)” may be there without all its workouts. Delete it, and try again.`)
        })
        throw error
      }
      return weeks
    },
    onSuccess: async (weeks) => {
      watchGaps()
      await clientPlansChanged(clientId)
      toast.success('Phase duplicated')
      void tellPhaseLeftOut({ kind: 'client_plan', id: planId }, weeks, () => othersIn(weeks))
    },
  })

  return {
    phases,
    ensureStored,
    store,
    edit,
    add,
    duplicate,
    remove,
    /** Says so and returns false when the phase is the only one. */
    canRemove: () => {
      if (phases.length > 1) return true
      toast.error('Cannot delete', { description: 'Program must have at least one phase' })
      return false
    },
  }
}
