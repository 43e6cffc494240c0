/*
 * Keeps a client's diet strategies, tells on which days they hold, and replaces those days. The
 * hooks of the resource and the schedule route share one rule: before numbers or days change,
 * keepPastDays sets the days that are over apart as rows of their own, carrying the strategy as it
 * was. That has to come before the stored strategy or its rows are touched, because it reads both.
 * The coming rows can then be removed or replaced without altering the past.
 */
import { randomUUID } from 'node:crypto'
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { StrategyScheduleRow } from '@/lib/client-nutrition/strategies'
import { clientOf, reachable } from '../../access'
import { type Call, route } from '../../app'
import { invalid } from '../../errors'
import { freeForm, isoDay } from '../../fields'
import { resource } from '../../resource'
import type { Store } from '../../store'
import { removePlan } from './planRemoval'
import { clientNutritionPlans, type DietStrategyRow, dietStrategies, strategySchedule } from './records'
import { strategyDaysOf } from './strategyDays'
import { keepPastDays, removeComingRows } from './strategyPast'

const id = z.string().max(200)
const grams = z.number().min(0).max(100_000).nullish()

/**
 * A change to one of these splits the past off in beforeWrite. A new name or note does not, so it
 * also shows on past days not yet set apart.
 */
const NUMBERS = ['calories', 'protein', 'carbs', 'fats', 'fiber'] as const

resource<DietStrategyRow>({
  path: '/diet-strategies',
  of: dietStrategies,
  only: ['list', 'create', 'update', 'remove'],
  fields: z.object({
    client_id: id,
    client_nutrition_plan_id: id.nullish(),
    strategy_type: z.enum(['refeed', 'off_plan', 'diet_break']),
    name: z.string().trim().min(1, 'Please give the strategy a name.').max(300),
    calories: z.number().positive('Calories must be above 0.').max(100_000).nullable().default(null),
    protein: grams,
    carbs: grams,
    fats: grams,
    fiber: grams,
    meals_json: freeForm(100, z.array(z.unknown()).max(500)).default([]),
    override_plan_id: id.nullish(),
    plan_day_id: id.nullish(),
    owns_plan_copy: z.boolean().default(false),
    notes: z.string().max(10_000).nullish(),
  }),
  filters: ['client_id', 'client_nutrition_plan_id'],
  order: 'created_at',
  write: 'can_edit_nutrition',
  beforeWrite: (sent, call, before) => {
    const { store } = call
    // Whom it is for, what it is and which plan it was made beside are settled once.
    const fixed = before && {
      client_id: before.client_id,
      strategy_type: before.strategy_type,
      client_nutrition_plan_id: before.client_nutrition_plan_id,
    }
    // The settled values are spread last, so a sent client or type cannot win, and the checks
    // below judge the strategy as it will be. Sending only null calories for a stored refeed is
    // refused, as its type comes from before.
    const strategy = { ...before, ...sent, ...fixed }
    if (strategy.strategy_type !== 'off_plan' && strategy.calories === null) {
      throw invalid('calories', 'Set the calories for these days.')
    }
    // An id that is sent back unchanged is not looked up again, so a plan deleted since does not
    // block an edit of something else.
    for (const field of ['client_nutrition_plan_id', 'override_plan_id'] as const) {
      const planId = strategy[field]
      if (planId && planId !== before?.[field]) mustBePlanOf(store, strategy.client_id!, planId, field)
    }
    if (!before) return { ...sent, entered_on: clientLocalDate(clientOf(call, sent.client_id!).timezone, call.now) }
    // The old strategy is what the past days must carry, so this passes before and not the merged
    // one. Sending 1800 calories where 1800 is stored counts as no change.
    if (NUMBERS.some((field) => sent[field] !== undefined && sent[field] !== before[field])) keepPastDays(call, before)
    return { ...sent, ...fixed }
  },
  // The past is cut out of the coming rows, so it is set apart before they are deleted. For a
  // strategy entered today nothing is set apart and all its days go.
  beforeRemove: (strategy, call) => {
    keepPastDays(call, strategy)
    removeComingRows(call, strategy)
    removeOwnCopy(call, strategy)
  },
})

function mustBePlanOf(store: Store, clientId: string, planId: string, field: string) {
  if (store.get(clientNutritionPlans, planId)?.client_id !== clientId) {
    throw invalid(field, 'This is no nutrition plan of the client.')
  }
}

/** The plan or the days that were copied for a strategy go with it. A plan that the client also has without it stays. */
function removeOwnCopy(call: Call, strategy: DietStrategyRow) {
  const { store } = call
  for (const plan of store.list(clientNutritionPlans, { client_id: strategy.client_id })) {
    if (strategy.owns_plan_copy && plan.id === strategy.override_plan_id && plan.plan_category === 'override') {
      removePlan(call, plan)
      continue
    }
    // Other plans lose only the days that carry this strategy's id. A plan without such days is
    // not written and keeps its revision.
    const days = plan.content_json?.days ?? []
    const others = days.filter((day) => day.strategyId !== strategy.id)
    if (others.length < days.length) {
      const content_json = { ...plan.content_json, days: others }
      store.update(clientNutritionPlans, plan.id, { content_json, revision: randomUUID() })
    }
  }
}

/** On which days the strategies of a client hold, or one of them alone. */
route('GET', '/strategy-schedule', (call): StrategyScheduleRow[] => {
  const { client_id, strategy_id } = call.query
  const strategy = strategy_id ? reachable(call, dietStrategies, strategy_id) : undefined
  if (client_id) clientOf(call, client_id)
  const clientId = client_id || strategy?.client_id
  if (!clientId) throw invalid('client_id', 'Name a client or a strategy.')
  const rows = strategyDaysOf(call.store, clientId)
  return strategy ? rows.filter((row) => row.strategy_id === strategy.id && !row.is_past) : rows
})

const singleDate = z.object({ scheduled_date: isoDay, is_recurring: z.literal(false) })
const weekly = z
  .object({
    scheduled_date: z.null(),
    is_recurring: z.literal(true),
    recurring_day_of_week: z.number().int().min(0).max(6),
    starts_on: isoDay,
    ends_on: isoDay.nullable().default(null),
  })
  .refine(({ starts_on, ends_on }) => !ends_on || ends_on >= starts_on, 'The last day lies before the first.')
const schedule = z.object({ rows: z.array(z.union([singleDate, weekly])).max(1000) })

/** Replaces all days of a strategy but those that are over. They are dated anew, so it holds the days that it shares with others. */
route('PUT', '/diet-strategies/:id/schedule', 'can_edit_nutrition', (call) => {
  const strategy = reachable(call, dietStrategies, call.params.id!)
  const { id: strategy_id, client_id, org_id } = strategy
  const { rows } = schedule.parse(call.body)
  // The body is parsed before this, so a refused one changes nothing. If today is 10 March, the
  // old rows are cut off at the 9th and the new ones hold from the 10th. Null, for a strategy
  // entered today or without coming rows, sets no such limit.
  const holds_from = keepPastDays(call, strategy)
  removeComingRows(call, strategy)
  return rows.map((row) => call.store.insert(strategySchedule, { ...row, holds_from, strategy_id, client_id, org_id }))
})
