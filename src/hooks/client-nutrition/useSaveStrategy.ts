/*
 * Saves a diet strategy as a chain of separate requests, so that a failure halfway can be taken up
 * again by calling save once more. The ids of the strategy and its copies outlive a failed try,
 * and a set of copy ids records what may have to be cleared away. What a strategy eats comes down
 * to three plan fields: a diet break points to a whole plan, the other types to a day within the
 * main plan. The mutations at the end make and delete the plans that belong to a diet break alone.
 */
import { useMutation } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useAttemptId } from '@/hooks/editing/useAttemptId'
import { newId } from '@/lib/base/ids'
import { changesSince, LAST_WINS } from '@/lib/base/objects'
import {
  createClientNutritionPlan,
  deleteClientNutritionPlan,
  fetchClientNutritionPlan,
  fetchStrategySchedule,
  updateClientNutritionPlan,
} from '@/lib/client-nutrition/api'
import { clientNutritionPlansChanged, clientNutritionPlansQuery } from '@/lib/client-nutrition/cache'
import { type ClientNutritionPlan, clientNutritionPlanBody, copyOfPlan } from '@/lib/client-nutrition/plans'
import { DIET_STRATEGY_TYPES, type DietStrategy, type DietStrategyType } from '@/lib/client-nutrition/strategies'
import { type StrategyFormState, scheduleRowsFromForm, strategyNumbers } from '@/lib/client-nutrition/strategyForm'
import {
  breakPlanName,
  type PlanPlace,
  strategyPlansOf,
  withCopiedDay,
  withoutCopiedDays,
} from '@/lib/client-nutrition/strategyMeals'
import { daysAfterEdit } from '@/lib/client-nutrition/strategySchedule'
import { isNotFound, isTakenId } from '@/lib/core/apiError'
import { queryClient } from '@/lib/core/cache'
import { Refusal } from '@/lib/core/failures'
import { clientTodayFromCache } from '@/lib/metrics/cache'
import type { PlanContentDay } from '@/lib/nutrition/planContent'
import { useUpdateClientNutritionPlan } from './useClientNutritionPlans'
import {
  type DietStrategies,
  useCreateDietStrategy,
  useScheduleDietStrategy,
  useUpdateDietStrategy,
} from './useDietStrategies'

type PlanFields = Pick<DietStrategy, 'plan_day_id' | 'override_plan_id' | 'owns_plan_copy'>

/**
 * The base for every newly made choice. Since all three fields are always sent along, switching
 * from a copy back to the usual meals also clears the old link and the ownership.
 */
const AS_USUAL: PlanFields = { plan_day_id: null, override_plan_id: null, owns_plan_copy: false }

interface Saving {
  clientId: string
  orgId: string
  /** As it was when the form opened; null for a new one. */
  edited: DietStrategy | null
  /** The form as it opened. */
  opened: StrategyFormState
  /**
   * Plans, calendar and goal as the form shows them; the main plan in here is checked against the
   * server before anything is copied.
   */
  data: DietStrategies
}

/**
 * Saves a strategy with what it eats and its days. First comes the copy that it needs, then the strategy, then its days,
 * and last goes the copy that it needs no more. A second try after a failure goes on with the same records.
 */
export function useSaveStrategy({ clientId, orgId, edited, opened, data }: Saving) {
  // Drawn once per mounted form, so a new strategy keeps its id over renders and over repeated
  // tries.
  const [id] = useState(() => edited?.id ?? newId())
  const copyIdFor = useAttemptId()
  /** Plans or plan days that were copied for this strategy, also in a try that failed; all but the chosen one go. */
  const copies = useRef(new Set(edited?.owns_plan_copy ? [edited.override_plan_id ?? edited.plan_day_id ?? ''] : []))
  const updatePlan = useUpdateClientNutritionPlan().mutateAsync
  const createCopy = useCreateBreakPlan().mutateAsync
  const removePlans = useRemoveBreakPlans().mutateAsync
  const create = useCreateDietStrategy().mutateAsync
  const update = useUpdateDietStrategy().mutateAsync
  const schedule = useScheduleDietStrategy().mutateAsync

  // With a staleTime of 0 the cached plans are never good enough: this asks the server each time,
  // and the answer lands in the cache too.
  const readPlans = () => queryClient.fetchQuery({ ...clientNutritionPlansQuery(clientId, orgId), staleTime: 0 })

  /** Changes the days of the client's plans as they are now on the server. */
  async function changePlanDays(change: (days: PlanContentDay[], plan: ClientNutritionPlan) => PlanContentDay[]) {
    for (const plan of await readPlans()) {
      const before = Array.isArray(plan.content_json?.days) ? plan.content_json.days : []
      const days = change(before, plan)
      // Only a different number of days counts as a change. A callback that altered a day in place
      // would have nothing stored.
      if (days.length !== before.length)
        await updatePlan({
          id: plan.id,
          content_json: { ...plan.content_json, days },
          follows: [plan.revision ?? null],
        })
    }
  }

  // Settles which plan or day the strategy points to, and makes the copy if the choice asks for
  // one. isCopied is true only if this call took the copying path, not if the strategy already had
  // a copy.
  async function prepareMeals(form: StrategyFormState, name: string, numbers: ReturnType<typeof strategyNumbers>) {
    const { eats, type } = form
    const { main, isStructured, days } = data.plans
    // With the same choice as at opening, the stored links stay. Otherwise changing just the name
    // or the dates would produce another copy and drop the one that may have been edited.
    if (edited && eats === opened.eats) {
      const { plan_day_id, override_plan_id, owns_plan_copy } = edited
      return { fields: { plan_day_id, override_plan_id, owns_plan_copy }, isCopied: false }
    }
    if (!main || eats === 'usual') return { fields: AS_USUAL, isCopied: false }
    // What is copied into a plan that a colleague has put aside meanwhile, the client would never see.
    if (strategyPlansOf(await readPlans()).main?.id !== main.id)
      throw new Refusal('The client follows another plan by now. Check the meal plan, then save again.')
    if (type === 'diet_break') {
      if (eats !== 'copy') {
        // Any other choice names an existing plan: "plan:abc" gives "abc". The strategy doesn't
        // own that plan, so it isn't put among the copies to remove.
        return { fields: { ...AS_USUAL, override_plan_id: eats.slice('plan:'.length) }, isCopied: false }
      }
      const override_plan_id = copyIdFor(eats)
      // Noted before the request goes out. If the plan is made but the answer gets lost, a later
      // save still knows the id and can remove it.
      copies.current.add(override_plan_id)
      await createCopy({ id: override_plan_id, main, numbers })
      return { fields: { ...AS_USUAL, override_plan_id, owns_plan_copy: true }, isCopied: true }
    }
    // Splits at the first colon only, so an id may hold colons itself: "day:a:b" gives "day" and
    // "a:b". Without a colon the id is empty.
    const [choice, dayId = ''] = eats.split(/:(.*)/s)
    if (!isStructured || !days.some((day) => day.id === dayId)) return { fields: AS_USUAL, isCopied: false }
    if (choice === 'day') return { fields: { ...AS_USUAL, plan_day_id: dayId }, isCopied: false }
    const plan_day_id = copyIdFor(eats)
    copies.current.add(plan_day_id)
    const copy = { id: plan_day_id, strategy: { id, name, strategy_type: type } }
    // The change is offered every plan of the client, but only the main one gets the day; the
    // others come back as they were and aren't written.
    await changePlanDays((all, plan) => (plan.id === main.id ? withCopiedDay(all, dayId, copy) : all))
    return { fields: { ...AS_USUAL, plan_day_id, owns_plan_copy: true }, isCopied: true }
  }

  async function removeOldCopies(type: DietStrategyType, { plan_day_id, override_plan_id }: PlanFields) {
    const old = [...copies.current].filter((copy) => copy !== plan_day_id && copy !== override_plan_id)
    if (old.length === 0) return
    if (type === 'diet_break') await removePlans({ ids: old, clientId })
    else await changePlanDays((days) => withoutCopiedDays(days, old))
    // Forgotten only after the removal went through. If it throws, the ids stay in the set and the
    // next save tries them again.
    for (const copy of old) copies.current.delete(copy)
  }

  async function daysOf(form: StrategyFormState) {
    const days = scheduleRowsFromForm(form, data.calendar)
    if (!edited) return days
    // Read at the time of saving, so the rows are worked out from three states: the form now, the
    // form as it opened, and what is stored by now.
    const stored = await fetchStrategySchedule({ strategyId: id })
    return daysAfterEdit(days, scheduleRowsFromForm(opened, data.calendar), stored, form.type === 'diet_break')
  }

  /** Gives the new copy, if there is one: it waits to be edited. */
  return async function save(form: StrategyFormState): Promise<PlanPlace | null> {
    const name = form.name.trim() || DIET_STRATEGY_TYPES[form.type].label
    const numbers = strategyNumbers(form, data.goal)
    // Has to come before the strategy is written, which refers to the copy by its id. A refusal
    // here leaves the strategy and its days untouched.
    const { fields, isCopied } = await prepareMeals(form, name, numbers)
    const changes = { name, ...numbers, ...fields, notes: form.notes.trim() || null }
    if (edited) {
      await update({ id, ...changesSince<Partial<DietStrategy>>(edited, changes) })
    } else {
      await create({
        id,
        org_id: orgId,
        client_id: clientId,
        client_nutrition_plan_id: data.plans.main?.id ?? null,
        strategy_type: form.type,
        fiber: null,
        meals_json: [],
        ...changes,
      })
    }
    await schedule({ clientId, strategyId: id, rows: await daysOf(form) })
    // Comes last because the stored strategy may point to the old copy until the update above has
    // gone through.
    await removeOldCopies(form.type, fields)
    // A copied day lies in the main plan, so that plan's id is given. It can't be missing here:
    // without a main plan prepareMeals returns before it copies.
    return isCopied ? { planId: fields.override_plan_id ?? data.plans.main!.id, dayId: fields.plan_day_id } : null
  }
}

interface BreakPlan {
  id: string
  main: ClientNutritionPlan
  numbers: ReturnType<typeof strategyNumbers>
}

/** A plan for a diet break alone: it never becomes the client's main plan. */
const useCreateBreakPlan = () =>
  useMutation({
    mutationFn: async ({ id, main, numbers }: BreakPlan) => {
      const { client_id } = main
      // What was typed wins, and the main plan fills the gaps: 2500 kcal with no protein typed, on
      // a main plan with 150 g, gives 2500 and 150. A typed 0 stays 0, as only null or undefined
      // falls back.
      const macros = {
        calories: numbers.calories ?? main.calories,
        protein: numbers.protein ?? main.protein,
        carbs: numbers.carbs ?? main.carbs,
        fats: numbers.fats ?? main.fats,
      }
      const plan = {
        ...copyOfPlan(await fetchClientNutritionPlan(main)),
        name: breakPlanName(main),
        description: 'Diet break copy for adjusted nutrition',
        ...macros,
      }
      const body = clientNutritionPlanBody(plan, clientTodayFromCache(queryClient, client_id))
      // Spread last in the request, so its id, category and status replace those in the body.
      const asOverride = { id, plan_category: 'override', status: 'inactive' }
      return createClientNutritionPlan(client_id, { ...body, ...asOverride }).catch((error) => {
        if (!isTakenId(error)) throw error
        // Made by an earlier try, for which other numbers may have been typed.
        return updateClientNutritionPlan(id, { ...macros, was: LAST_WINS })
      })
    },
    meta: { title: 'Error', failed: 'Failed to create nutrition plan' },
    onSuccess: (_plan, { main }) => clientNutritionPlansChanged(main.client_id),
  })

const useRemoveBreakPlans = () =>
  useMutation({
    mutationFn: async ({ ids }: { ids: string[]; clientId: string }) => {
      for (const id of ids) {
        await deleteClientNutritionPlan(id).catch((error) => {
          // A plan that is already gone counts as removed. Its id was noted before it was made, so
          // it may never have existed. Any other error ends the loop.
          if (!isNotFound(error)) throw error
        })
      }
    },
    meta: { title: 'Error', failed: 'Failed to delete the copied plan' },
    onSuccess: (_nothing, { clientId }) => clientNutritionPlansChanged(clientId),
  })
