/*
 * Reworks the nutrition goals of clients that are already seeded, and gives one more client two
 * energy calculations and a shopping list in the chat. Clients are picked by aim, story and weeks,
 * and a search that matches nobody skips its part. The goal versions, the client's plan and the
 * foods are read from the store, so they have to be there first: without versions the retyping
 * changes nothing, and without a plan to shop for no list is made. Dates are counted back from the
 * practice's today.
 */
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { BMR_FORMULAS, type BmrFormulaKey, computeFormulaBmr } from '@/lib/client-nutrition/bmr'
import { calculationToSave, energyNeedOf } from '@/lib/client-nutrition/bmrForm'
import { type ActivityLevelKey, activityLevelByKey } from '@/lib/client-nutrition/energy'
import { goalValuesOf, type NutritionGoalWrite } from '@/lib/client-nutrition/nutritionGoal'
import {
  buildShoppingList,
  planToShopFor,
  shoppingFoodIds,
  shoppingListText,
  shoppingListToSave,
} from '@/lib/client-nutrition/shoppingList'
import { normalizeFood } from '@/lib/foods/normalizeFood'
import type { Food } from '@/lib/foods/records'
import type { NutritionTarget } from '@/lib/training-log/statistics'
import { clients } from '../../accounts'
import { sendToClient, showAsNewest } from '../../rooms/chat/deliver'
import { chatMessages } from '../../rooms/chat/records'
import { clientNutritionPlans } from '../../rooms/client-nutrition'
import { bmrCalculations } from '../../rooms/client-nutrition/calculations'
import { shoppingLists } from '../../rooms/client-nutrition/shoppingList'
import { foods } from '../../rooms/foods/records'
import { targetVersions } from '../../rooms/goals/targets'
import type { SeededPerson } from '../clients'
import type { Person } from '../people'
import type { Practice } from '../practice'

/** Goals of the other kinds, the calculations they came from, and a shopping list that was sent. */
export function seedNutritionGoals(practice: Practice) {
  // The first match in the order of practice.people wins, so a change to that order or to a
  // person's aim, story or weeks can move these goals to someone else.
  const find = (concerns: (person: Person) => boolean) => practice.people.find(concerns)
  const counter = find(({ aim, story }) => aim === 'reverse_diet' && story === 'steady')
  const beginner = find(({ aim, story, weeks }) => aim === 'health' && story === 'new' && weeks > 0)
  const planner = find(({ aim, story, weeks }) => aim === 'gaining' && story === 'steady' && weeks === 12)
  const gainer = find(({ aim, story, weeks }) => aim === 'gaining' && story === 'thriving' && weeks === 26)

  // No tolerance is passed here, so tolerance_pct is stored as null; the two calls below store 10
  // and 8.
  if (counter) retypeGoals(practice, counter, { level: 'calories_protein', mode: 'grams', fiber: null })
  if (beginner) retypeGoals(practice, beginner, { level: 'calories', mode: 'grams', fiber: null }, 10)
  if (planner) {
    // The three shares have to fill the day together: 20 + 55 + 25 = 100.
    const shares = { protein_pct: 20, carbs_pct: 55, fats_pct: 25 }
    retypeGoals(practice, planner, { level: 'full_macros', mode: 'percent', fiber: 35, ...shares }, 8)
  }
  if (gainer) {
    calculate(practice, gainer, { daysAgo: 180, formula: 'mifflin_st_jeor', level: 'lightly_active', percent: 0 })
    calculate(practice, gainer, {
      daysAgo: 70,
      formula: 'ten_haaf',
      level: 'moderately_active',
      percent: 10,
      notes: 'Weight has stood still for three weeks. Four sessions now, and she walks to work.',
    })
    sendShoppingList(practice, gainer)
  }
}

/** The same calories, typed another way. */
function retypeGoals(
  { store }: Practice,
  { clientId }: SeededPerson,
  typed: NutritionGoalWrite,
  tolerance_pct: number | null = null,
) {
  // What is left after level, mode and fiber is the percentages: three for the planner, an empty
  // object for the other two.
  const { level, mode, fiber, ...percents } = typed
  // Each nutrition version of the client is rewritten, not just the latest, so the history keeps
  // one way of typing.
  for (const version of store.list(targetVersions, { client_id: clientId, kind: 'nutrition' })) {
    const { calories, protein } = version.values as NutritionTarget
    // Protein is carried over only at the level calories_protein. At other levels the condition is
    // false, and spreading false adds no key, so the input holds only what that level asks for.
    const input = { calories, ...percents, ...(level === 'calories_protein' && { protein }) }
    // The values are worked out again from the typed input, so the two agree. tolerance_pct comes
    // after the spread and therefore has the last word.
    const values = { ...goalValuesOf({ level, mode, fiber, ...input }, 'us'), tolerance_pct }
    store.update(targetVersions, version.id, { level, mode, input, values: values as NutritionTarget })
  }
}

interface SeededCalculation {
  daysAgo: number
  formula: BmrFormulaKey
  level: ActivityLevelKey
  percent: number
  notes?: string
}

function calculate(
  { store, orgId, today }: Practice,
  { clientId, gender, age, weightKg, heightCm }: SeededPerson,
  { daysAgo, level, percent, notes = '', ...wanted }: SeededCalculation,
) {
  // Only the formula key is left in wanted. The lookup is asserted to succeed, so a key missing
  // from BMR_FORMULAS would fail further on, not here.
  const formula = BMR_FORMULAS.find(({ key }) => key === wanted.formula)!
  // Body fat is null, so a formula chosen for a seeded calculation has to manage with sex, age,
  // weight and height.
  const figures = { sex: gender, age, weight: weightKg, height: heightCm, bodyFat: null }
  const pal = activityLevelByKey(level).start
  const need = energyNeedOf(computeFormulaBmr(formula, figures), pal, percent)!
  const settings = { clientId, orgId, formula, figures, system: 'metric', level, pal, percent, notes } as const
  // created_at follows the spread, so the calculation is dated daysAgo days back even if
  // calculationToSave brings a date of its own.
  store.insert(bmrCalculations, {
    ...calculationToSave(need, settings),
    created_at: `${shiftIsoDate(toIsoDate(today), -daysAgo)}T10:15:00.000Z`,
  })
}

/** As the coach's screen makes it: it stands in the conversation, and the client's record keeps it. */
function sendShoppingList({ store, orgId, ownerId, today }: Practice, { clientId }: SeededPerson) {
  const plan = planToShopFor(store.list(clientNutritionPlans, { client_id: clientId }))
  if (!plan) return
  const day = shiftIsoDate(toIsoDate(today), -6)
  const sentAt = `${day}T16:40:00.000Z`
  // An id without a stored food turns into an empty array, which flatMap drops, so the list is
  // built from the foods that exist.
  const used = shoppingFoodIds(plan.content_json).flatMap((id) => store.get(foods, id) ?? [])
  const units = new Map(used.map((food) => [food.id, normalizeFood(food as unknown as Food).servingUnits]))
  // The list is given the moment of sending as its now, which matches last_sent_at and the day
  // written in the message.
  const list = buildShoppingList(plan, { weeks: 1, excluded: [], units, now: new Date(sentAt) })
  store.insert(shoppingLists, {
    ...shoppingListToSave(list, []),
    client_id: clientId,
    org_id: orgId,
    last_sent_at: sentAt,
  })
  const body = shoppingListText(list, formatDayMonthYear(day))
  // Both times are set to the sending moment, so the message stands six days back in the
  // conversation and not at the time of seeding.
  const more = { created_at: sentAt, sent_at: sentAt }
  const message = sendToClient(store, store.must(clients, clientId), { id: ownerId }, { body, more })
  // The message is dated in the past, so later ones may already stand in the thread. The last one
  // by created_at that is not a draft is handed on as the newest, whichever that is.
  const thread = store.list(chatMessages, { conversation_id: message.conversation_id }, { order: 'created_at' })
  showAsNewest(store, thread.findLast((one) => one.delivery_status !== 'draft')!)
}
