/*
 * Measures typing in a very full meal plan, both as a template and as a client's plan, in the food
 * search beside it, and the request for a large library of recipes. One set of days is built with
 * the editor's own constructors, converted once to its stored form, and then used for the template
 * and the client's plan alike. The recipes borrow their ingredients from those days too. The two
 * plans are opened one after the other, each in its own browser context.
 */
import type { Browser } from '@playwright/test'
import { normalizeFood } from '@/lib/foods/normalizeFood'
import type { Food } from '@/lib/foods/records'
import { toBuilderFood } from '@/lib/nutrition/builderFoods'
import { newMealBlock, newMealOption, newPlanDay, newStructuredPlan, OPTION_LABELS } from '@/lib/nutrition/editorPlan'
import { lineForFood } from '@/lib/nutrition/lineOperations'
import { toStoredLine, toStoredPlanDays } from '@/lib/nutrition/planConverters'
import { nutritionPlanBody } from '@/lib/nutrition/plans'
import { recipeBody } from '@/lib/nutrition/recipes'
import { clients, PLATFORM_ORG_ID } from '../server/accounts'
import { clientNutritionPlans, makeMainPlan } from '../server/rooms/client-nutrition'
import { foods } from '../server/rooms/foods/records'
import { nutritionPlans } from '../server/rooms/nutrition'
import { recipes } from '../server/rooms/nutrition/recipes/records'
import { PEOPLE } from '../server/seed/people'
import type { Store } from '../server/store'
import { startServer } from '../tests/support/server'
import { freshCoach, typeSlowedDown } from './browser'
import { addFoods, EAGER, practiceId, practiceOf } from './practice'
import { type Figure, requestFigure, slowedFigure } from './table'
import { askAsCoach } from './training'

const FOODS = 5000
const RECIPES = 500
/**
 * With three options to a meal this makes 7 × 6 × 3 × 6 = 756 lines, the number named in the first
 * figure.
 */
const PLAN = { days: 7, meals: 6, lines: 6 }
const AT_MOST = 50
/**
 * Fixed, so that the editor's address can be written without looking the plan up.
 */
const PLAN_ID = 'plan-made-for-measuring'

function addLargePlan(store: Store) {
  addFoods(store, FOODS)
  const orgId = practiceId(store)
  const known = store.list(foods, { org_id: PLATFORM_ORG_ID }).map((food) => toBuilderFood(normalizeFood(food as Food)))
  // One counter for the whole plan: each line takes the next food and starts again at the first
  // when they run out, so neighbouring lines differ if there are at least two foods.
  let next = 0
  const line = (optionId: string, index: number) => lineForFood(known[next++ % known.length]!, optionId, index)
  const times = <T>(count: number, make: (index: number) => T) =>
    Array.from({ length: count }, (_, index) => make(index))

  const plan = newStructuredPlan('Large plan')
  // Built from the outside in, because a day needs the plan's id, a meal the day's, an option the
  // meal's and a line the option's.
  const days = times(PLAN.days, (dayIndex) => {
    const day = newPlanDay(plan.id, dayIndex)
    const mealBlocks = times(PLAN.meals, (mealIndex) => {
      const meal = newMealBlock(day.id, mealIndex)
      const options = OPTION_LABELS.map((key) => {
        const option = newMealOption(meal.id, key)
        return { ...option, ingredients: times(PLAN.lines, (index) => line(option.id, index)) }
      })
      return { ...meal, options, optionsEnabled: { A: true, B: true, C: true } }
    })
    return { ...day, mealBlocks }
  })
  const content_json = { days: toStoredPlanDays(days) }
  const body = nutritionPlanBody(orgId, { name: 'Large plan', plan_type: 'structured', status: 'ready', content_json })
  // The id is written after the spread, so it wins over one that the body may bring.
  store.insert(nutritionPlans, { ...body, id: PLAN_ID } as never)
  // The client is found by name and has to be among the people already in the store; with no
  // match, reading its id below would throw.
  const client = store.list(clients, { org_id: orgId, full_name: EAGER.name })[0]!
  const { name, plan_type } = body
  const ofClient = { client_id: client.id, org_id: orgId, name, plan_type, content_json, status: 'active' }
  // The plan is stored first, and the stored record is what gets made the main plan.
  makeMainPlan(store, store.insert(clientNutritionPlans, ofClient as never))

  for (let index = 0; index < RECIPES; index++) {
    // The remainders pick a day, a meal and an option: index 10 takes day 3, meal 4 and option 1,
    // counted from 0. As 7 and 6 share no factor, 42 recipes pass before a list of ingredients
    // comes round again.
    const { options } = days[index % PLAN.days]!.mealBlocks[index % PLAN.meals]!
    const ingredients_json = options[index % 3]!.ingredients.map((one) => toStoredLine(one))
    store.insert(recipes, {
      ...recipeBody(orgId, { name: `Recipe ${index + 1}`, category: 'Lunch', ingredients_json }),
      is_system: false,
    } as never)
  }
}

/** A full plan of a week, beside a large library. */
export async function measureNutritionPlans(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await practiceOf('large-plans', PEOPLE, addLargePlan))
  const { ask, clientId } = await askAsCoach(server)
  const library: number[] = []
  for (let run = 0; run < 6; run++) library.push(await ask('/recipes'))

  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  await page.goto(`/nutrition/plan/edit/${PLAN_ID}`)
  // Counted from 0, so this is the third quantity on the page.
  await page
    .getByRole('spinbutton', { name: /^Quantity of/ })
    .nth(2)
    .focus()
  // Digits alone, since the field takes a number.
  const inQuantity = await typeSlowedDown(page, '125375250')
  // The plan stays open, so its 756 lines are on the page while the search is typed in.
  await page.getByPlaceholder('Search foods...').focus()
  const inSearch = await typeSlowedDown(page, 'chicken br')
  await context.close()

  // A new context, opened after the first was closed, so the template's page takes no time from
  // this one.
  const atClient = await freshCoach(browser, server)
  const clientPage = await atClient.newPage()
  await clientPage.goto(`/clients/${clientId}?tab=nutrition`)
  await clientPage
    .getByRole('spinbutton', { name: /^Quantity of/ })
    .nth(2)
    .focus()
  const inClientPlan = await typeSlowedDown(clientPage, '125375250')
  await atClient.close()
  await server.stop()
  return [
    slowedFigure('Key in a quantity of a plan with 756 foods', inQuantity, AT_MOST),
    slowedFigure("The same in a client's plan", inClientPlan, AT_MOST),
    slowedFigure(`Key in the search beside it, ${FOODS} foods`, inSearch, AT_MOST),
    requestFigure(`${RECIPES} recipes`, library, AT_MOST),
  ]
}
