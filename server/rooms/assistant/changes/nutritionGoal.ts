import { isDeepStrictEqual } from 'node:util'
import type { DayMacros, NutritionGoalPreview } from '@/lib/assistant/records'
import { formatInt } from '@/lib/base/formats'
import { toTenth } from '@/lib/base/numbers'
import type { TrackingLevel } from '@/lib/client-nutrition/energy'
import {
  caloriesFromMacros,
  goalValuesOf,
  LEVEL_MACROS,
  type NutritionGoal,
  type NutritionGoalWrite,
} from '@/lib/client-nutrition/nutritionGoal'
import { strategiesGoingOn } from '@/lib/client-nutrition/strategySchedule'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import { conflict, invalid } from '../../../errors'
import { strategyDaysOf } from '../../client-nutrition/strategyDays'
import { goalStateOf, setNutritionGoal } from '../../goals/nutritionGoal'

/** As the questions about a client's calories take at most. Beyond it a digit has slipped in. */
const MOST_CALORIES = 10_000

/** The values of a day that a goal is to have; those left out stay. Carbohydrate as the organisation shows it. */
export type GoalWish = DayMacros

/** A goal as its cards show it: only what its level tracks. */
export function shownGoal({ values }: Pick<NutritionGoal, 'values'>, basis: CarbDisplayBasis): DayMacros {
  const { calories = null, protein = null, carbs = null, fats = null, fiber = null } = values ?? {}
  return { calories, protein, carbs: carbs === null ? null : carbsForDisplay(carbs, fiber, basis), fats }
}

/** What is sent to set the goal. Level, fibre and tolerance stay; on full macros the calories follow the grams. */
function writeFor(current: NutritionGoal | null, wish: GoalWish, basis: CarbDisplayBasis): NutritionGoalWrite {
  const before = current ? shownGoal(current, basis) : {}
  const merged = { ...before, ...Object.fromEntries(Object.entries(wish).filter(([, value]) => value != null)) }
  const wishesAll = LEVEL_MACROS.full_macros.every((macro) => wish[macro] != null)
  const level: TrackingLevel = current?.level ?? (wishesAll ? 'full_macros' : 'calories')
  const fiber = current?.values?.fiber ?? null
  const write: NutritionGoalWrite = { level, mode: 'grams', fiber, tolerance_pct: current?.tolerance_pct ?? null }
  for (const macro of LEVEL_MACROS[level]) write[macro] = merged[macro] == null ? null : toTenth(merged[macro])
  if (level !== 'full_macros')
    return { ...write, calories: merged.calories == null ? null : Math.round(merged.calories) }

  // Calories without carbohydrate: that is what takes up the difference.
  const { protein, carbs, fats } = write
  if (wish.calories == null || wish.carbs != null || protein == null || carbs == null || fats == null) return write
  const difference = wish.calories - caloriesFromMacros({ protein, carbs, fats, fiber }, basis)
  if (carbs + difference / 4 < 0) throw invalid('calories', 'So few calories leave no room for protein and fat.')
  return { ...write, carbs: toTenth(carbs + difference / 4) }
}

/** Works out the goal that a wish leads to. */
export function prepareGoalChange(
  call: Call,
  client: ClientRow,
  wish: GoalWish,
  reason?: string,
): NutritionGoalPreview {
  const { current, scheduled, carb_basis, today } = goalStateOf(call, client)
  const write = writeFor(current, wish, carb_basis)
  const after = shownGoal({ values: goalValuesOf(write, carb_basis) }, carb_basis)
  if (!after.calories) throw invalid('calories', 'A goal needs calories.')
  if (after.calories > MOST_CALORIES) {
    throw invalid('calories', `${formatInt(after.calories)} kcal a day is more than anybody eats.`)
  }
  const going_on = strategiesGoingOn(strategyDaysOf(call.store, client.id), today, null)
  return {
    client: client.full_name,
    ...(current && { before: shownGoal(current, carb_basis) }),
    after,
    level: write.level,
    ...(scheduled[0] && { until: scheduled[0].effective_date }),
    ...(going_on.length > 0 && { going_on }),
    ...(reason && { reason }),
  }
}

/** Sets the goal from the client's today, unless another one holds by now than the card shows. */
export function applyGoalChange(call: Call, client: ClientRow, preview: NutritionGoalPreview): string {
  const { current, carb_basis } = goalStateOf(call, client)
  const before = current && shownGoal(current, carb_basis)
  if (!isDeepStrictEqual(before, preview.before ?? null)) {
    throw conflict('The goal has changed since. Ask again, to work from the one that holds now.')
  }
  setNutritionGoal(call, client, writeFor(current, preview.after, carb_basis))
  return `The new goal holds from today.${preview.going_on ? ' Refeeds and breaks keep their own numbers.' : ''}`
}
