/*
 * Changes the quantities of foods in the nutrition plan that a client follows, in two steps.
 * Preparing finds the wished lines in the plan, scales each food with its macros and alternatives,
 * and hands back a preview for the card beside the finished content, without storing anything.
 * Applying reads the plan again, prepares the same wishes a second time and stores the result only
 * when the lines come out exactly as on the card. Days laid in by a strategy are passed over both
 * when lines are listed and when quantities are written, so the two always have to agree on that
 * test.
 */
import { randomUUID } from 'node:crypto'
import { isDeepStrictEqual } from 'node:util'
import type { DayMacros, PlanQuantitiesPreview, QuantityChange } from '@/lib/assistant/records'
import { activeClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { carbsForDisplay } from '@/lib/foods/carbDisplay'
import type {
  Macros,
  NutritionPlanContent,
  PlanContentAlternative,
  PlanContentIngredient,
  PlanContentMeal,
} from '@/lib/nutrition/planContent'
import { isStrategyDay, nutritionPlanDayAverages } from '@/lib/nutrition/planDays'
import { hasNumberedUnit, unitNameOf } from '@/lib/nutrition/unitNames'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import { conflict, invalid } from '../../../errors'
import type { Store } from '../../../store'
import { type ClientNutritionPlanRow, clientNutritionPlans, keepVersion } from '../../client-nutrition'
import { servingUnitsOf } from '../../foods/catalogue'
import { settingsOf } from '../../settings/orgSettings'

/** A food of a plan, and the meal it stands in. */
export interface PlanLine {
  ingredient: PlanContentIngredient
  meal: PlanContentMeal
  day: string
  /** In what the food is counted, as people write it: "g", "medium egg". */
  unit: string
}

/**
 * Only a food with a numbered unit needs the catalogue's serving units to be named; for the others
 * an empty list spares the lookup.
 */
const unitIn = (store: Store, orgId: string, food: PlanContentAlternative) =>
  unitNameOf(food, hasNumberedUnit(food) ? servingUnitsOf(store, orgId, food.foodId) : [])

/** The plan that the client follows, when it has days. */
export function mainPlanOf(store: Store, client: Pick<ClientRow, 'id'>): ClientNutritionPlanRow | undefined {
  // A plan without content, or with an empty list of days, counts as no plan at all. Callers rely
  // on it: preparing reads the content without checking it for null again.
  const plan = activeClientNutritionPlan(store.list(clientNutritionPlans, { client_id: client.id }))
  return plan?.content_json?.days?.length ? plan : undefined
}

/** What can be changed in a plan. Days that a diet strategy laid into it follow the strategy. */
export const linesOf = (store: Store, plan: Pick<ClientNutritionPlanRow, 'org_id' | 'content_json'>): PlanLine[] =>
  (plan.content_json?.days ?? [])
    .filter((day) => !isStrategyDay(day))
    .flatMap((day) =>
      (day.meals ?? []).flatMap((meal) =>
        (meal.options ?? []).flatMap((option) =>
          (option.ingredients ?? []).map((ingredient) => ({
            ingredient,
            meal,
            day: day.name,
            unit: unitIn(store, plan.org_id, ingredient),
          })),
        ),
      ),
    )

const MACROS = ['calories', 'protein', 'carbs', 'fats', 'fiber'] as const satisfies (keyof Macros)[]
/**
 * Keeps three decimals: 33.33333 becomes 33.333.
 */
const MOST_PRECISE = 1000

/** A food in another quantity, with the macros that this brings. */
function scaled<Food extends PlanContentAlternative>(food: Food, factor: number): Food {
  // A missing amount counts as 0. From 150 g to 200 g the factor is 1.333…, so 247.5 kcal become
  // 330.
  const times = (amount: number) => Math.round(Number(amount || 0) * factor * MOST_PRECISE) / MOST_PRECISE
  const macros = Object.fromEntries(MACROS.map((macro) => [macro, times(food[macro])]))
  return { ...food, ...macros, quantity: times(food.quantity) }
}

/** The plan with other quantities. What the client may take instead grows and shrinks alike. */
function withQuantities(content: NutritionPlanContent, quantities: Map<string, number>): NutritionPlanContent {
  const changed = (ingredient: PlanContentIngredient) => {
    const quantity = quantities.get(ingredient.id)
    // Without a wish the food stays the very same object. One with quantity 0 stays, too, since no
    // factor can be had by dividing by it.
    if (quantity === undefined || !ingredient.quantity) return ingredient
    const factor = quantity / ingredient.quantity
    const alternatives = (ingredient.alternatives ?? []).map((other) => scaled(other, factor))
    // The wished quantity is set after the scaled values and so wins over the rounded product: a
    // wish of 66.6667 is kept as it is, not as 66.667.
    return { ...scaled(ingredient, factor), quantity, alternatives }
  }
  // Copies everything on the way down to the foods and leaves the given content untouched. The
  // preview needs that, as it works out the day before the change from the old content after this
  // has run.
  return {
    ...content,
    days: content.days?.map((day) =>
      isStrategyDay(day)
        ? day
        : {
            ...day,
            meals: day.meals.map((meal) => ({
              ...meal,
              options: meal.options.map((option) => ({ ...option, ingredients: option.ingredients.map(changed) })),
            })),
          },
    ),
  }
}

/** A day of the plan, as the organisation shows carbohydrate. */
export function dayOf(content: NutritionPlanContent | null, basis: CarbDisplayBasis): DayMacros {
  // Fibre is read only because showing carbohydrate may need it; it isn't part of the result.
  const { calories, protein, carbs, fats, fiber } = nutritionPlanDayAverages(content)
  return { calories, protein, carbs: carbsForDisplay(carbs, fiber, basis), fats }
}

export interface QuantityWish {
  ingredient_id: string
  /**
   * The whole new quantity in the line's own unit, not a difference.
   */
  to: number
}

const MOST_OF_A_FOOD = 100_000

/** Works out what other quantities would do to the client's plan; refuses lines that it doesn't have. */
export function preparePlanChange(
  call: Call,
  client: ClientRow,
  wishes: QuantityWish[],
  reason?: string,
): { preview: PlanQuantitiesPreview; content: NutritionPlanContent } {
  const plan = mainPlanOf(call.store, client)
  if (!plan) throw invalid('plan', `${client.full_name} has no main plan made of foods.`)
  // Foods on strategy days are not among these lines, so a wish for one of them is refused as
  // unknown.
  const lines = new Map(linesOf(call.store, plan).map((line) => [line.ingredient.id, line]))
  const basis = settingsOf(call.store, client.org_id).carbDisplayBasis
  const wanted = new Map<string, number>()
  // Counts different names of days that have foods. With a single one, the name of the meal is
  // enough to say where a food stands.
  const hasDays = new Set([...lines.values()].map(({ day }) => day)).size > 1
  // Besides building the lines of the card this fills the map of wanted quantities, so it has to
  // run before the new content is made.
  const shown = wishes.map(({ ingredient_id, to }): QuantityChange => {
    const line = lines.get(ingredient_id)
    // A line with quantity 0 is refused like an unknown one, because everything below rests on the
    // ratio of new to old.
    if (!line?.ingredient.quantity) throw invalid('plan', 'The plan has no such line.')
    // Written as a negation so that NaN is refused as well: each comparison with it is false.
    if (!(to > 0 && to <= MOST_OF_A_FOOD)) throw invalid('plan', 'A quantity must be more than 0.')
    wanted.set(ingredient_id, to)
    const { foodName, quantity, calories, alternatives = [] } = line.ingredient
    const instead = alternatives.map((other) => ({
      food: other.foodName,
      from: other.quantity,
      to: scaled(other, to / quantity).quantity,
      unit: unitIn(call.store, plan.org_id, other),
    }))
    // The change in kcal is that of this line alone, not of the day's average: 200 kcal at 100 g,
    // raised to 150 g, give 200 × (1.5 − 1) = 100.
    return {
      ingredient_id,
      where: hasDays ? `${line.day}, ${line.meal.name}` : line.meal.name,
      food: foodName,
      from: quantity,
      to,
      unit: line.unit,
      kcal_change: Math.round(Number(calories || 0) * (to / quantity - 1)),
      ...(instead.length > 0 && { instead }),
    }
  })
  if (shown.length === 0) throw invalid('plan', 'Nothing was to be changed.')
  const content = withQuantities(plan.content_json!, wanted)
  const preview = {
    client: client.full_name,
    plan: plan.name,
    plan_id: plan.id,
    lines: shown,
    before: dayOf(plan.content_json, basis),
    after: dayOf(content, basis),
    ...(reason && { reason }),
  }
  return { preview, content }
}

/** Changes the plan, unless this would by now do something else than the card shows. */
export function applyPlanChange(call: Call, client: ClientRow, preview: PlanQuantitiesPreview): string {
  const plan = mainPlanOf(call.store, client)
  const changedSince = conflict('The plan has changed since. Ask again, to work from what it holds now.')
  if (plan?.id !== preview.plan_id || !plan) throw changedSince
  // The lines of a preview carry the food's id and its new quantity, so they serve as wishes
  // again. Names, units, old quantities and alternatives are read afresh; a line that is gone by
  // now is already refused in there.
  const { content, preview: now } = preparePlanChange(call, client, preview.lines)
  // Only the lines are compared. A change elsewhere in the plan doesn't stand in the way, and it
  // isn't lost, since the content was built from the plan as just read.
  if (!isDeepStrictEqual(now.lines, preview.lines)) throw changedSince
  // Has to come before the update, while the row still holds the old content.
  keepVersion(call.store, plan, 'Before a change by the assistant')
  // The averages are stored beside the content and must be taken from the new one, or the two
  // would disagree. They are the plain figures, not carbohydrate as the organisation shows it.
  const numbers = nutritionPlanDayAverages(content)
  // Another revision, so that an open editor doesn't write over it unseen.
  call.store.update(clientNutritionPlans, plan.id, { content_json: content, ...numbers, revision: randomUUID() })
  return `“${plan.name}” is changed. The version before is in its history.`
}
