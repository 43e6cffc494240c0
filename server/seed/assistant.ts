/*
 * Gives one client a plan of four meals, a nutrition goal computed from that plan, and two
 * conversations with the assistant. Amounts come from the stored foods, the totals of the day
 * become the goal, and the questions asked afterwards go through `answerByRules`. What an answer
 * proposes is stored as actions under the turn, with the fate written beside the question; only
 * 'applied' carries the change out. Foods, clients and the owner must be in the store beforehand.
 */
import { roundTo } from '@/lib/base/numbers'
import type { PlanContentIngredient, PlanContentMeal } from '@/lib/nutrition/planContent'
import { nutritionPlanDayAverages } from '@/lib/nutrition/planDays'
import { clients, users } from '../accounts'
import type { Call } from '../app'
import { answerByRules } from '../rooms/assistant/answers'
import { applyAction } from '../rooms/assistant/changes'
import { dayOf } from '../rooms/assistant/changes/planQuantities'
import { type ActionRow, actions, type ThreadRow, threads, turns } from '../rooms/assistant/records'
import { clientNutritionPlans, makeMainPlan } from '../rooms/client-nutrition'
import { foods } from '../rooms/foods/records'
import { setNutritionGoal } from '../rooms/goals/nutritionGoal'
import { settingsOf } from '../rooms/settings/orgSettings'
import type { SeededPerson } from './clients'
import { platformFoodId } from './food/platformFoods'
import type { Practice } from './practice'

/** Name in the list of foods, and grams. */
const MEALS: [name: string, time: string, foods: [string, number][]][] = [
  [
    'Breakfast',
    '07:30',
    [
      ['Rolled oats', 60],
      ['Skyr, plain', 200],
      ['Blueberries', 100],
    ],
  ],
  [
    'Lunch',
    '13:00',
    [
      ['Chicken breast, grilled', 150],
      ['Basmati rice, cooked', 180],
      ['Mixed salad with olive oil', 150],
    ],
  ],
  [
    'Snack',
    '16:30',
    [
      ['Apple', 150],
      ['Almonds', 25],
    ],
  ],
  [
    'Dinner',
    '19:30',
    [
      ['Salmon, baked', 150],
      ['Broccoli, boiled', 200],
    ],
  ],
]

/** One client follows a plan of foods with a goal for every macro, and has been talked about with the assistant. */
export function seedAssistant(practice: Practice) {
  const person = practice.people.find(({ name }) => name === 'Marta Albuquerque de Oliveira')
  if (!person) return
  // The plan has to stand before the questions are put: they speak of its rice and its breakfast
  // oats.
  seedPlan(practice, person)
  seedThreads(practice, person)
}

function seedPlan(practice: Practice, { clientId }: SeededPerson) {
  const { store, orgId } = practice
  const meals = MEALS.map(
    ([name, time, dishes], index): PlanContentMeal => ({
      id: `meal-${index}`,
      name,
      time,
      options: [
        {
          id: `option-${index}`,
          label: 'A',
          ingredients: dishes.map(([food, grams]) => ingredientOf(practice, food, grams)),
        },
      ],
    }),
  )
  const content_json = { days: [{ id: 'day-1', name: 'Every day', meals }] }
  const plan = store.insert(clientNutritionPlans, {
    client_id: clientId,
    org_id: orgId,
    name: 'Four meals',
    plan_type: 'structured',
    mode: 'copy',
    source_nutrition_plan_id: null,
    description: null,
    content_json,
    ...nutritionPlanDayAverages(content_json),
    start_date: null,
    end_date: null,
    status: 'active',
    is_main: false,
    created_at: practice.today.toISOString(),
  })
  // The row goes in with `is_main` false and becomes the main plan here. The call takes the stored
  // row, so it can't come before the insert.
  makeMainPlan(store, plan)
  const { carbDisplayBasis } = settingsOf(store, orgId)
  // Totals the day on the carb basis of the organisation's settings. The cast vouches for all
  // three numbers: an undefined one would reach `Math.round` and put NaN into the goal.
  const { protein, carbs, fats } = dayOf(content_json, carbDisplayBasis) as Record<'protein' | 'carbs' | 'fats', number>
  // Whole grams of what the plan itself holds, so plan and goal start out in step: 149.6 g of
  // protein would become 150.
  const goal = {
    level: 'full_macros',
    protein: Math.round(protein),
    carbs: Math.round(carbs),
    fats: Math.round(fats),
    fiber: null,
  }
  setNutritionGoal(callOf(practice), store.must(clients, clientId), goal)
}

function ingredientOf({ store }: Practice, name: string, quantity: number): PlanContentIngredient {
  const food = store.must(foods, platformFoodId(name))
  const perGram = food.nutrients_per_gram_json
  // An undefined nutrient counts as 0. With 0.31 g of protein per gram, 150 g of a food give 46.5
  // g.
  const amount = (value = 0) => roundTo(value * quantity, 2)
  // The line id is built from the food alone, so a food listed twice in `MEALS` would give two
  // lines with the same id.
  return {
    id: `line-${food.id}`,
    foodId: food.id,
    foodName: name,
    category: food.category,
    quantity,
    unitId: 'g',
    unitLabel: 'g',
    calories: amount(perGram.caloriesPerG),
    protein: amount(perGram.proteinPerG),
    carbs: amount(perGram.carbsPerG),
    fats: amount(perGram.fatsPerG),
    fiber: amount(perGram.fiberPerG),
    alternatives: [],
  }
}

/** The owner at their desk on the day of the first start. */
const callOf = ({ store, ownerId, today }: Practice) =>
  ({ store, user: store.must(users, ownerId), now: today, query: {} }) as unknown as Call

/**
 * Becomes the status of every action that a question brings forth.
 */
type Fate = 'pending' | 'applied' | 'failed' | 'discarded'

/** Real answers to real questions; only what became of the cards is told. */
function seedThreads(practice: Practice, { clientId }: SeededPerson) {
  talk(practice, clientId, [
    ['Πώς πάει η διατροφή του σε σχέση με τον στόχο;'],
    ['Note: Travels for work every second week, hotel gym only', 'applied'],
    ['set the rice to 120 g', 'failed'],
    ['set protein to 150 g', 'discarded'],
    ['raise the breakfast oats by 30 g and update the nutrition goal', 'pending'],
  ])
  talk(practice, null, [['Ποιος με χρειάζεται σήμερα;'], ['Τι δουλεύει στους πελάτες μου;']])
}

/**
 * The first question doubles as the title, so the list must not be empty. A null client makes a
 * thread about nobody in particular.
 */
function talk(practice: Practice, client_id: string | null, questions: [string, Fate?][]) {
  const { store, orgId, ownerId } = practice
  const call = callOf(practice)
  const title = questions[0]![0]
  const thread: ThreadRow = store.insert(threads, { org_id: orgId, user_id: ownerId, client_id, title })
  for (const [message, fate = 'pending'] of questions) {
    store.insert(turns, { thread_id: thread.id, role: 'user', content: message, lookups: [] })
    // Earlier turns are passed as none, so each message has to make sense by itself.
    const answer = answerByRules(call, { thread, message, earlier: [] })
    const turn = store.insert(turns, {
      thread_id: thread.id,
      role: 'assistant',
      content: answer.text,
      lookups: answer.lookups,
    })
    for (const prepared of answer.actions ?? []) {
      const row = { ...prepared, thread_id: thread.id, turn_id: turn.id, status: fate } as Omit<ActionRow, 'id'>
      // Stored before it is applied, because `applyAction` works on the row with its id. The
      // change then really happens in the store, and its message becomes the result. 'failed' gets
      // a fixed message and changes nothing; the other two fates get null.
      const action = store.insert(actions, row)
      const result =
        fate === 'applied'
          ? { message: applyAction(call, action, store.must(clients, action.client_id)) }
          : fate === 'failed'
            ? { message: 'The plan has changed since. Ask again, to work from what it holds now.' }
            : null
      store.update(actions, action.id, { result })
    }
  }
}
