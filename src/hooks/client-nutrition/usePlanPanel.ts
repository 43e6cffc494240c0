import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import type { DirtyGuard } from '@/hooks/editing/dirtyGuards'
import { hasPendingText, takePendingText } from '@/hooks/editing/pendingText'
import { isHoverlessDevice } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { strategySchedulesQuery } from '@/lib/client-nutrition/cache'
import type { ClientPlanDraft } from '@/lib/client-nutrition/planDraft'
import {
  activeClientNutritionPlan,
  type ClientNutritionPlan,
  clientPlanGroups,
  type NutritionPlanSnapshot,
} from '@/lib/client-nutrition/plans'
import type { StrategyScheduleRow } from '@/lib/client-nutrition/strategies'
import { breakDaysOf, breaksFollowing } from '@/lib/client-nutrition/strategySchedule'
import { queryClient } from '@/lib/core/cache'
import { fetchPlannedPhases } from '@/lib/goals/api'
import { clientTodayFromCache } from '@/lib/metrics/cache'
import { parseNutritionGoal, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import { useClientPlanActions } from './useClientPlanActions'
import { useClientPlanEditor } from './useClientPlanEditor'
import { useNutritionGoal } from './useNutritionGoal'
import { useNutritionPlanSnapshots } from './useNutritionPlanSnapshots'
import { useSaveAsNewVersion } from './useSaveAsNewVersion'

export interface PlanPanelOptions {
  /** The plan on view, if there is one. */
  planId: string | null
  /** The day that it opens on, in place of its first. */
  firstDayId?: string | null
  clientId: string
  orgId: string
  allPlans: ClientNutritionPlan[]
  onSwitchPlan: (planId: string) => void
  onAssignTemplate: () => void
  onCreateCustom: () => void
  /** The plan on view has gone to the past ones. */
  onPlanDeactivated: () => void
  onOpenCalculator: () => void
  /** The plan on view has unsaved edits, or with null no longer. */
  onEdit: (plan: ClientNutritionPlan | null) => void
}

export type PlanPanel = ReturnType<typeof usePlanPanel>

/** A client's plans, one of them being edited, for the desk and for phones. Unsaved edits are asked about before they go. */
export function usePlanPanel(options: PlanPanelOptions, confirmLeave: (guard: DirtyGuard) => Promise<boolean>) {
  const { planId, clientId, orgId, allPlans, onSwitchPlan, onEdit } = options
  const plan = allPlans.find(({ id }) => id === planId)
  const editing = useClientPlanEditor(clientId, orgId, plan)
  const actions = useClientPlanActions(clientId)
  const newVersion = useSaveAsNewVersion()
  const versions = useNutritionPlanSnapshots(planId)
  const goal = useNutritionGoal(clientId).data
  const goalValues = parseNutritionGoal(goal?.current?.values)
  const [view, setView] = useState<'editor' | 'history'>('editor')
  const [isRestoring, setIsRestoring] = useState(false)
  const shoppingList = useDialog()
  const deletion = useDialog<ClientNutritionPlan>()
  const deactivation = useDialog<ClientNutritionPlan>()

  const edited = (editing.isDirty && plan) || null
  useEffect(() => onEdit(edited), [onEdit, edited])

  const isEdited = ({ id }: ClientNutritionPlan) => id === planId && editing.guard.isDirty()

  const guarded = (act: () => void) => async () => {
    if (await confirmLeave(editing.guard)) act()
  }

  function show(id: string) {
    setView('editor')
    onSwitchPlan(id)
  }

  async function switchPlan(id: string) {
    if (id === planId) setView('editor')
    else await guarded(() => show(id))()
  }

  async function saveAsNewVersion(old: ClientNutritionPlan) {
    if (old.id !== planId) return newVersion.mutate({ plan: old })
    if (hasPendingText()) await takePendingText().catch(() => {})
    let saved: ClientPlanDraft | undefined
    const readContent = async () => {
      const { draft, content } = await editing.currentContent()
      saved = draft
      return content
    }
    const next = await newVersion.mutateAsync({ plan: old, readContent }).catch(() => undefined)
    if (!next || !saved) return
    editing.continueIn(next.id, saved)
    show(next.id)
  }

  const isPlanned = async ({ id }: ClientNutritionPlan) =>
    (await fetchPlannedPhases(orgId, [id]).catch(() => [])).length > 0

  const schedules = { ...strategySchedulesQuery(clientId, orgId), staleTime: 0 }
  const groups = clientPlanGroups(allPlans)
  const scheduled = useQuery({ ...schedules, enabled: deletion.wasOpened || groups.overrides.length > 0 }).data
  const breaksOn = ({ id }: ClientNutritionPlan, rows: StrategyScheduleRow[] = []) =>
    breaksFollowing(id, rows, clientTodayFromCache(queryClient, clientId))
  const isForBreak = async (one: ClientNutritionPlan) =>
    breaksOn(one, await queryClient.fetchQuery(schedules).catch(() => [])).length > 0

  async function deactivate(one: ClientNutritionPlan) {
    const isOnView = one.id === planId
    if (isOnView && !(await confirmLeave(editing.guard))) return
    if ((await actions.deactivate(one)) && isOnView) options.onPlanDeactivated()
  }

  async function remove(one: ClientNutritionPlan) {
    const isRemoved = await actions.remove(one)
    if (isRemoved && one.id === planId) {
      editing.guard.discard()
      onEdit(null)
    }
    return isRemoved
  }

  return {
    ...options,
    plan,
    groups,
    /** A diet break's own plan is stored as inactive, also while the client follows it. */
    stateOf: ({ id, status, plan_category }: ClientNutritionPlan) =>
      (plan_category === 'override' && breakDaysOf(id, scheduled ?? [], clientTodayFromCache(queryClient, clientId))) ||
      status,
    /** The plan that the client follows now, whether or not a coach has set it as main. */
    followedId: activeClientNutritionPlan(allPlans)?.id,
    editing,
    /** Whether this coach may save what they change in a plan. */
    canEdit: actions.canEdit,
    versions,
    goal: goalValues,
    tolerancePct: resolveTolerancePct(goal?.current, goal?.default_tolerance_pct),
    view,
    setView,
    shoppingList,
    deletion,
    /** The diet breaks to come that lose their plan by the deletion. */
    breaksWithoutPlan: deletion.subject ? breaksOn(deletion.subject, scheduled) : [],
    deactivation,
    deactivate,
    isBusy: editing.isSaving || newVersion.isPending,
    onAssignTemplate: guarded(options.onAssignTemplate),
    onCreateCustom: guarded(options.onCreateCustom),
    switchPlan,
    saveAsNewVersion,
    /** Also when a first try got as far as archiving the plan, and only the answer was lost. */
    canSaveAsNewVersion: (one: ClientNutritionPlan) =>
      one.status === 'active' || (newVersion.isError && newVersion.variables.plan.id === one.id),
    /** A planned phase may need the plan. */
    async askToDeactivate(one: ClientNutritionPlan) {
      if (await isPlanned(one)) deactivation.show(one)
      else void deactivate(one)
    },
    remove,
    /** A finger slips more easily than a mouse, and a planned phase or a diet break may need the plan. */
    async askToRemove(one: ClientNutritionPlan) {
      if (isHoverlessDevice() || (await isPlanned(one)) || (await isForBreak(one))) deletion.show(one)
      else void remove(one)
    },
    async duplicate(one: ClientNutritionPlan) {
      const copy = await actions.duplicate(one, isEdited(one))
      if (copy) await switchPlan(copy.id)
    },
    async reactivate(one: ClientNutritionPlan) {
      if (await actions.reactivate(one)) await switchPlan(one.id)
    },
    saveAsTemplate: (one: ClientNutritionPlan) => actions.saveAsTemplate(one, isEdited(one)),
    rename: actions.rename,
    setMain: actions.setMain,
    canUseAsGoal: actions.canUseAsGoal,
    takeAsGoal: actions.takeAsGoal,
    /** Whatever is typed meanwhile would be replaced. */
    isRestoring,
    async restoreVersion(version: NutritionPlanSnapshot) {
      setIsRestoring(true)
      if (await editing.restoreVersion(version)) setView('editor')
      setIsRestoring(false)
    },
  }
}
