/*
 * Carries out what changes a plan as a whole: making it main, copying or reactivating it, ending
 * it, deleting it and moving its dates. Copying, reactivating and deleting take two steps: the
 * first opens a dialog, the second does the work. After a change the client's plans are refreshed,
 * and when the plan on view was ended or deleted, the page moves to another one if there is a
 * fitting one.
 */
import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { flushEverything } from '@/lib/base/saveChain'
import {
  changeClientPlanStart,
  deleteClientPlan,
  duplicateClientPlan,
  fetchClientPlanRunInfo,
  reactivateClientPlan,
  setMainClientPlan,
  updateClientPlan,
} from '@/lib/client-training/api'
import { clientPlansChanged } from '@/lib/client-training/cache'
import { planDay } from '@/lib/client-training/planLabels'
import { type ClientPlanSummary, isPastPlan } from '@/lib/client-training/plans'
import type { ClientPlanRunInfo, ClientPlanRunSettings } from '@/lib/client-training/records'
import { tellWithoutDay } from './tellWithoutDay'

interface PlanLifecycleOptions {
  clientId: string
  /** The client's. */
  today: IsoDay
  /** The plan on view. */
  planId: string
  plans: ClientPlanSummary[]
  /** Shows another plan; with null the one that is shown when none was chosen. */
  onSwitchPlan: (planId: string | null) => void
}

/** A copy of the plan, or the plan itself, is to start: with what it holds now. */
export interface PlanRestart {
  kind: 'duplicate' | 'reactivate'
  planId: string
  info: ClientPlanRunInfo
}

interface PlanStart extends PlanRestart {
  startDate: IsoDay
  settings: ClientPlanRunSettings
}

const wordsFor = (failed: string) => ({ title: 'Error', failed })
const LEFT_CALENDAR = 'Its upcoming days were taken off the calendar. Past and logged workouts stay.'

/** What a coach does with a client's plan as a whole. */
export function usePlanLifecycle({ clientId, today, planId, plans, onSwitchPlan }: PlanLifecycleOptions) {
  const restartDialog = useDialog<PlanRestart>()
  const removal = useDialog<ClientPlanSummary>()
  // Where the page goes once the plan on view is ended. With no other active plan it stays where
  // it is.
  const otherActive = plans.find((plan) => plan.id !== planId && plan.status === 'active')
  const plansChanged = () => clientPlansChanged(clientId)

  const setMain = useMutation({
    meta: wordsFor('Could not set the main program'),
    mutationFn: setMainClientPlan,
    onSuccess: async () => {
      await plansChanged()
      toast.success('Main program set', { description: 'The Roadmap and calendar now follow this program.' })
    },
  })

  const askRestart = useMutation({
    meta: wordsFor('Could not read the program'),
    // What was asked for goes along with the answer, so the result is a whole PlanRestart and can
    // be the dialog's subject. A failed read leaves the dialog closed.
    mutationFn: async (wanted: Pick<PlanRestart, 'kind' | 'planId'>) => ({
      ...wanted,
      info: await fetchClientPlanRunInfo(wanted.planId),
    }),
    onSuccess: restartDialog.show,
  })

  const restart = useMutation({
    meta: wordsFor('Something went wrong'),
    // Reactivating keeps the plan's id, which is put beside the answer so that onSuccess can
    // switch to the plan in both cases alike.
    mutationFn: async ({ kind, planId, startDate, settings }: PlanStart) => {
      if (kind === 'duplicate') return duplicateClientPlan(planId, startDate, settings)
      return { client_plan_id: planId, ...(await reactivateClientPlan(planId, startDate, settings)) }
    },
    // The plans are refreshed before the switch, since the list so far doesn't have the id of a
    // new copy.
    onSuccess: async ({ client_plan_id, slots_created, without_day }, { kind, startDate }) => {
      await plansChanged()
      onSwitchPlan(client_plan_id)
      if (kind === 'duplicate') {
        toast.success('Program duplicated', {
          description: `Workouts, calendar (${slots_created} days), Progressions and Fatigue copied.`,
        })
      } else {
        toast.success('Program reactivated', {
          description: `Current again from ${planDay(startDate)}, ${slots_created} days on the calendar.`,
        })
      }
      tellWithoutDay(without_day)
    },
  })

  const archive = useMutation({
    meta: wordsFor('Failed to archive program'),
    // Ends it yesterday, so that today is no longer one of its days.
    mutationFn: () => updateClientPlan(planId, { end_date: shiftIsoDate(today, -1) }),
    onSuccess: async () => {
      await plansChanged()
      if (otherActive) onSwitchPlan(otherActive.id)
      toast.success('Program archived', { description: LEFT_CALENDAR })
    },
  })

  const moveToPast = useMutation({
    meta: wordsFor('Could not move the program'),
    // Unlike archiving, this takes the last day from the caller instead of cutting the plan off at
    // yesterday.
    mutationFn: (finishedOn: IsoDay) => updateClientPlan(planId, { end_date: finishedOn }),
    onSuccess: async (_, finishedOn) => {
      await plansChanged()
      if (otherActive) onSwitchPlan(otherActive.id)
      toast.success('Moved to Past Programs', { description: `Ended ${planDay(finishedOn)}.` })
    },
  })

  const remove = useMutation({
    meta: wordsFor('Failed to delete program'),
    mutationFn: async ({ id }: ClientPlanSummary) => {
      // The last edits of its phases and workouts would come too late and fail.
      await flushEverything()
      await deleteClientPlan(id)
    },
    onSuccess: async (_, { id }) => {
      const isOnView = id === planId
      // Here the switch comes before the refresh, or the page could look for a plan that the new
      // list lacks. The list at hand may still hold the deleted plan, so it is left out by its id.
      // With no plan left, null is passed.
      if (isOnView) onSwitchPlan(plans.find((plan) => plan.id !== id)?.id ?? null)
      await plansChanged()
      toast.success('Program deleted', isOnView ? { description: LEFT_CALENDAR } : undefined)
    },
  })

  const changeDates = useMutation({
    meta: wordsFor('Failed to update dates'),
    // Two requests, the start first. If the second fails the start has moved already, so the plans
    // are read again after a failure, too. A plan without an end date gets none here.
    mutationFn: async ({ startDate, endDate }: { startDate: IsoDay; endDate: IsoDay }) => {
      await changeClientPlanStart(planId, startDate)
      const plan = plans.find(({ id }) => id === planId)
      // A past program stays past: another last day could make it a current one again.
      if (plan?.end_date && !isPastPlan(plan, today)) await updateClientPlan(planId, { end_date: endDate })
    },
    onSuccess: () => toast.success('Dates updated'),
    onSettled: plansChanged,
  })

  return {
    setMain: (id: string) => setMain.mutate(id),
    // Only reads the run info and opens the dialog; the copying is done by restart.
    duplicate: (id: string) => askRestart.mutate({ kind: 'duplicate', planId: id }),
    reactivate: (id: string) => askRestart.mutate({ kind: 'reactivate', planId: id }),
    restartDialog,
    restart,
    archive: () => archive.mutate(),
    moveToPast,
    /** Asks first. */
    remove: (plan: ClientPlanSummary) => removal.show(plan),
    removal,
    // Call it only after remove has put a plan in the dialog. The promise settles once the
    // deletion and the refresh are through.
    confirmRemoval: () => remove.mutateAsync(removal.subject!),
    changeDates,
    isBusy: archive.isPending || moveToPast.isPending,
  }
}
