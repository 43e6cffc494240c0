/*
 * Holds the form for a new coaching phase and stores it. The form keeps only what differs from the
 * goal and targets in force; each render lays those differences over the current values, and the
 * texts, the checks and the request are made from the result. Saving checks the input, creates the
 * milestones one by one and stores the phase last, either started or planned. The request also
 * names the goal and phase that it is to replace.
 */
import { useMemo, useState } from 'react'
import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { useSentAgainst } from '@/hooks/editing/useSentAgainst'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { toast } from '@/hooks/toast'
import { useFormValues } from '@/hooks/useFormValues'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { newId } from '@/lib/base/ids'
import { changedFields } from '@/lib/base/objects'
import { isUnanswered } from '@/lib/core/apiError'
import {
  buildPhaseChanges,
  goalNow,
  type NewPhaseTyped,
  type NutritionNumbers,
  nutritionChangeTexts,
  phaseProblem,
  type TypedTargets,
  targetChangeTexts,
  targetsNow,
} from '@/lib/goals/newPhase'
import type { PhaseChanges } from '@/lib/goals/phaseChanges'
import { type PhaseInput, phasesReplacedText } from '@/lib/goals/phases'
import { useClientToday } from './useClientToday'
import { useCoachingPhases } from './useCoachingPhases'
import { useCreateMilestone } from './useMilestones'
import { clientProgramLabel, usePhaseMaterial } from './usePhaseMaterial'
import { useTargetsToday } from './useTargetsToday'

/**
 * The id only tells entries apart in the form; it isn't sent when the milestone is created.
 */
interface MilestoneToCreate {
  id: string
  name: string
  date: string
}

export type MaterialKind = 'plan' | 'prog'

const FIRST_VALUES = {
  type: 'fat_loss',
  /** Nothing for the client's today. */
  start: null as string | null,
  weeks: null as number | null,
  name: '',
  goal: '',
  /** What differs from the values in force: these fill the rest, also when they arrive late or a colleague changes them. */
  nutrition: {} as Partial<NutritionNumbers>,
  targets: {} as Partial<TypedTargets>,
  material: {} as PhaseChanges,
  milestones: [] as MilestoneToCreate[],
  milestoneName: '',
  milestoneDate: '',
}

const NEEDS_WEEKS = 'Enter the planned weeks to plan it for later'

/** A phase that is being made: what is in force, what was typed, and how it is stored. */
export function useNewPhase(clientId: string, orgId: string) {
  const today = useClientToday(clientId)
  const coaching = useCoachingPhases(clientId, orgId, { includeProjected: true })
  const goal = useNutritionGoal(clientId)
  const targets = useTargetsToday(clientId)
  const material = usePhaseMaterial(clientId, orgId)
  const basis = useCarbDisplayBasis()
  const createMilestone = useCreateMilestone(clientId)
  const { values, change, isDirty } = useFormValues(FIRST_VALUES)
  /** What was changed in the client's own editors, above this one. It is stored there. */
  const [edited, setEdited] = useState<Record<MaterialKind, boolean>>({ plan: false, prog: false })

  // What the form is compared with and what the request replaces come from this one snapshot, so
  // the ids in replaces belong to the values that the coach was shown. Memoized, so that it is a
  // new object only when one of its sources changes.
  const [inForce, holdInForce] = useSentAgainst(
    useMemo(
      () => ({
        phaseId: coaching.currentPhase?.id ?? null,
        goalId: goal.data?.current?.id ?? null,
        goal: goalNow(goal.data?.current, basis),
        targets: targetsNow(targets.data),
      }),
      [coaching.currentPhase, goal.data, targets.data, basis],
    ),
  )
  // The later spread wins: with 2000 and 150 in force and only the first changed to 2200, typed
  // holds 2200 and 150. If the 150 becomes 160 elsewhere, typed follows, because the form never
  // stored it.
  const typed: NewPhaseTyped = {
    goal: inForce.goal,
    nutrition: { ...inForce.goal.numbers, ...values.nutrition },
    targets: { ...inForce.targets, ...values.targets },
    targetsNow: inForce.targets,
    sessionsPerWeek: targets.data?.cardio?.sessions_per_week ?? null,
    material: values.material,
  }
  const texts = {
    nutrition: nutritionChangeTexts(inForce.goal, typed.nutrition),
    targets: targetChangeTexts(inForce.targets, typed.targets),
    material: materialTexts(values.material, material, edited),
    milestones: values.milestones.map(({ name, date }) => `Milestone ${name} · ${formatMonthDay(date)}`),
  }

  // Only null falls back to today. A date field that was emptied gives '', which stays and turns
  // canSave off.
  const start = values.start ?? today
  const needsName = values.type === 'custom' && values.name.trim() === ''

  // One filled field is enough to count as typed, so a half-filled milestone stops the save
  // instead of being lost silently.
  const isMilestoneTyped = values.milestoneName.trim() !== '' || values.milestoneDate !== ''

  /** Puts what stands in the fields into the list, and returns that; false when something is missing. */
  function addMilestone(): MilestoneToCreate[] | false {
    const name = values.milestoneName.trim()
    const date = values.milestoneDate
    if (!name || !date) {
      toast.info('Name and date are needed')
      return false
    }
    // The new list is returned as well as stored, because values in a running save still holds the
    // list from before this change.
    const milestones = [...values.milestones, { id: newId(), name, date }]
    change({ milestones, milestoneName: '', milestoneDate: '' })
    return milestones
  }

  /** Stores the phase, running from its start or planned for later. False when something is missing. */
  async function save(isForLater: boolean): Promise<boolean> {
    // The checks come before the first request, so a refused form leaves nothing stored.
    const problem = phaseProblem(typed)
    if (problem) {
      toast.error(problem)
      return false
    }
    // Zero weeks are refused like missing ones. A phase that starts right away may go without.
    if (isForLater && !values.weeks) {
      toast.info(NEEDS_WEEKS)
      return false
    }
    // An empty list is truthy and passes; only false from addMilestone ends the save here.
    let milestones = isMilestoneTyped ? addMilestone() : values.milestones
    if (!milestones) return false
    // Takes the first milestone until none is left. With A and B, if B fails, A is stored, the
    // form keeps B alone and the rejection ends save before the phase is sent; the next try begins
    // with B.
    while (milestones[0]) {
      const [{ name, date }, ...rest]: MilestoneToCreate[] = milestones
      await createMilestone.mutateAsync({ name, date, note: null })
      // A second try after a later failure must not bring it again.
      milestones = rest
      change({ milestones })
    }
    const changes = buildPhaseChanges(typed)
    // The places in replaces have a meaning: first the goal, then the phase. The goal is named
    // only if the changes bring a new one, and the running phase only if this one doesn't wait for
    // later.
    const input: PhaseInput = {
      phaseType: values.type,
      customLabel: values.name,
      goal: values.goal,
      plannedWeeks: values.weeks,
      startDate: start,
      changes,
      replaces: [changes.nutrition_goal ? inForce.goalId : null, isForLater ? null : inForce.phaseId],
    }
    const { mutateAsync } = isForLater ? coaching.planPhase : coaching.startPhase
    // The error is thrown on after the hold, so save rejects when a request fails and resolves to
    // false only for input that is missing or wrong.
    await mutateAsync(input).catch((error) => {
      // After a refusal the values in force are nobody's but a colleague's: they are shown.
      if (isUnanswered(error)) holdInForce()
      throw error
    })
    return true
  }

  return {
    today,
    replacedText: phasesReplacedText(coaching.phases, start, today),
    values,
    change,
    // The edit is laid over the complete numbers and then reduced to the differences again. With
    // 2000 in force, typing 2100 stores 2100; typing 2000 again removes the field, and it follows
    // the value in force once more.
    changeNutrition: (changes: Partial<NutritionNumbers>) =>
      change({ nutrition: changedFields(inForce.goal.numbers, { ...typed.nutrition, ...changes }) }),
    changeTargets: (changes: Partial<TypedTargets>) =>
      change({ targets: changedFields(inForce.targets, { ...typed.targets, ...changes }) }),
    isDirty,
    start,
    typed,
    texts,
    goal,
    targets,
    material,
    edited,
    // Nothing here sets a mark back, so it lasts as long as the hook is mounted.
    markEdited: (kind: MaterialKind) => setEdited((last) => ({ ...last, [kind]: true })),
    needsName,
    canSave: !needsName && start !== '',
    laterHint: values.weeks ? undefined : NEEDS_WEEKS,
    addMilestone,
    save,
  }
}

export type NewPhase = ReturnType<typeof useNewPhase>

/**
 * Tells what the phase brings, with at most one line for the plan and one for the program. A
 * chosen plan or program takes precedence over a mark that the client's own was edited.
 */
function materialTexts(
  changes: PhaseChanges,
  { nutritionPlans, clientPrograms, programs }: ReturnType<typeof usePhaseMaterial>,
  edited: Record<MaterialKind, boolean>,
): string[] {
  // The ids are looked up in lists that may still be loading or lack the entry, so each lookup has
  // a text to fall back on.
  const { nutrition_plan_id, client_plan_id, program_template_id } = changes
  const texts: string[] = []
  if (nutrition_plan_id) {
    texts.push(`Plan: ${nutritionPlans?.find(({ id }) => id === nutrition_plan_id)?.name ?? 'new plan'}`)
  } else if (edited.plan) texts.push('Plan edited, from today')
  // A program from the library goes before one of the client's own if both ids are set.
  if (program_template_id) {
    texts.push(`Program: ${programs?.find(({ id }) => id === program_template_id)?.name ?? 'library'}`)
  } else if (client_plan_id) {
    texts.push(`Program: ${clientProgramLabel(clientPrograms?.find(({ id }) => id === client_plan_id) ?? {})}`)
  } else if (edited.prog) texts.push('Program edited, from today')
  return texts
}
