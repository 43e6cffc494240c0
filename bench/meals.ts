/*
 * Measures how long a week of meals takes to build, and how quickly keys are answered in the
 * searches of large recipe and template libraries. The building runs in this process, straight on
 * the demonstration's database, with no server or browser involved. The searches run in a browser
 * against a server whose practice has been filled beforehand. Both halves get their many recipes
 * by varying the platform's own.
 */
import { join } from 'node:path'
import type { Browser } from '@playwright/test'
import { normalizeFood } from '@/lib/foods/normalizeFood'
import type { Food } from '@/lib/foods/records'
import { recipeCatalog } from '@/lib/meals/smart/candidates'
import { daySpec, effectiveDayTypes } from '@/lib/meals/smart/dayTargets'
import { makeBuildContext } from '@/lib/meals/smart/fitting'
import { repeatRule } from '@/lib/meals/smart/plan'
import { buildPlan } from '@/lib/meals/smart/search'
import { SMART_BUILDER_DEFAULTS, type SmartBuilderSettings } from '@/lib/meals/smart/settings'
import { toBuilderFood } from '@/lib/nutrition/builderFoods'
import type { Recipe } from '@/lib/nutrition/recipes'
import { PLATFORM_ORG_ID } from '../server/accounts'
import { foods } from '../server/rooms/foods/records'
import { nutritionPlans } from '../server/rooms/nutrition'
import { recipes } from '../server/rooms/nutrition/recipes/records'
import { PEOPLE } from '../server/seed/people'
import { Store } from '../server/store'
import { startServer } from '../tests/support/server'
import { freshCoach, typeSlowedDown } from './browser'
import { demonstration, practiceId, practiceOf } from './practice'
import { type Figure, median, ms, slowedFigure } from './table'

const RECIPES = 1000
const TEMPLATES = 200
const BUILDER_RECIPES = 500
const AT_MOST = 50
const BUILT_WITHIN = 1000

/** As many as are wanted, made of the platform's recipes in other amounts. */
const variants = (known: Recipe[], count: number): Recipe[] =>
  Array.from({ length: count }, (_, at) => {
    // Goes round the known recipes as often as needed, so there must be at least one.
    const recipe = known[at % known.length]!
    // Lies between 0.7 and about 1.37. As 7 and 11 share no factor, eleven successive recipes get
    // eleven different factors: the second gets 0.7 + 7/15, about 1.17, and the third 0.7 + 3/15 =
    // 0.9.
    const factor = 0.7 + ((at * 7) % 11) / 15
    // Scaling every other line changes the proportions of a recipe and not just its size. A
    // quantity that rounds to 0 becomes 1, so no ingredient vanishes.
    const ingredients_json = recipe.ingredients_json.map((line, place) => ({
      ...line,
      quantity: Math.round(line.quantity * (place % 2 ? factor : 1)) || 1,
    }))
    // The position is part of the id and the name, which keeps copies of one recipe apart.
    return { ...recipe, id: `${recipe.id}-${at}`, name: `${recipe.name} ${at}`, ingredients_json }
  })

function fillLibraries(store: Store) {
  const org_id = practiceId(store)
  const known = store.list(recipes, { org_id: PLATFORM_ORG_ID }) as unknown as Recipe[]
  for (const { id: _, ...recipe } of variants(known, RECIPES)) store.insert(recipes, { ...recipe, org_id } as never)
  // Read once before the loop, and needs at least one plan of the practice to copy from.
  const plans = store.list(nutritionPlans, { org_id })
  for (let at = 0; at < TEMPLATES; at++) {
    const { id: _, ...plan } = plans[at % plans.length]!
    store.insert(nutritionPlans, { ...plan, name: `${plan.name} ${at}` })
  }
}

/** Seven days of six meals, each meal compared with hundreds. */
function buildWeek(store: Store): number[] {
  const known = store.list(foods, { org_id: PLATFORM_ORG_ID }) as unknown as Food[]
  const foodsById = new Map(known.map((food) => [food.id, toBuilderFood(normalizeFood(food))]))
  const library = store.list(recipes, { org_id: PLATFORM_ORG_ID }) as unknown as Recipe[]
  // The foods and the catalogue are prepared outside the clock; the timings below leave them out.
  const catalog = recipeCatalog(variants(library, BUILDER_RECIPES), foodsById)
  const settings: SmartBuilderSettings = { ...SMART_BUILDER_DEFAULTS, days: 7, meals: 6, ease: ['shop'], fiberMin: 35 }
  // The numbers agree with each other: 150 × 4 + 200 × 4 + 67 × 9 = 2003 kcal.
  const goal = { kcal: 2003, p: 150, c: 200, f: 67 }
  // Five timings, each with its targets and its context made anew. The caller takes their median,
  // so a slow first run hardly counts.
  return Array.from({ length: 5 }, () => {
    const start = performance.now()
    const days = effectiveDayTypes(settings, goal).map((day) => daySpec(settings, day))
    buildPlan(days, repeatRule(settings), makeBuildContext(settings, catalog, foodsById, 5))
    return performance.now() - start
  })
}

/** Large libraries of recipes and templates, and a week that is built from them. */
export async function measureMeals(browser: Browser): Promise<Figure[]> {
  const store = new Store(join(await demonstration(), 'practice.db'))
  const built = median(buildWeek(store))
  store.close()
  const server = await startServer(await practiceOf('large-kitchen', PEOPLE, fillLibraries))
  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  await page.goto('/nutrition/meals-and-recipes')
  await page.getByPlaceholder('Search recipes...').focus()
  const inRecipes = await typeSlowedDown(page, 'chicken')
  // A second page in the same context shares its storage with the first, so there is no second
  // sign-in.
  const other = await context.newPage()
  await other.goto('/nutrition/meal-plan-templates')
  await other.getByPlaceholder('Search templates...').focus()
  const inTemplates = await typeSlowedDown(other, 'balanced')
  await context.close()
  await server.stop()
  return [
    {
      what: `A week of 42 meals built from ${BUILDER_RECIPES} recipes`,
      figure: ms(built),
      target: ms(BUILT_WITHIN),
      missed: built > BUILT_WITHIN,
    },
    slowedFigure(`Key in the search of ${RECIPES} recipes`, inRecipes, AT_MOST),
    slowedFigure(`Key in the search of ${TEMPLATES} plan templates`, inTemplates, AT_MOST),
  ]
}
