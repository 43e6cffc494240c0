/*
 * Pins down how a client's plan turns into a goal, a template, a draft and a short text. Most
 * cases build a bare plan with `planOf`, often around the content of `macroGoal`, and hand it to
 * the real functions. A goal takes two steps: `macrosOfContent` reads the daily numbers out of the
 * content, and these are spread over the plan before `goalFromPlan` or `goalMetByPlan` sees it.
 * Some templates go on from `templateOfClientPlan` to `nutritionPlanBody`, which checks the record
 * as well.
 */
import { expect, test } from 'vitest'
import type { MacrosPlanDay } from '@/lib/nutrition/planContent'
import { nutritionPlanBody } from '@/lib/nutrition/plans'
import { writtenContentOf } from '@/lib/nutrition/writtenPlan'
import { goalFromPlan, goalMetByPlan } from './goalFromPlan'
import { changeTarget, macroGoalContentOf } from './macroGoalPlan'
import { draftOfClientPlan, macrosOfContent, restoredContent, templateOfClientPlan } from './planDraft'
import type { ClientNutritionPlan } from './plans'
import { hasNoMeals, nutritionPlanSummary } from './planTexts'

/**
 * `more` is spread last, so a case can add numbers or a description, or replace a default. The
 * cast hides the fields left out: `protein` of such a plan is undefined, not null.
 */
const planOf = (plan_type: string, content_json: object, more = {}) =>
  ({ id: 'p', name: 'Cut', plan_type, content_json, end_date: null, ...more }) as ClientNutritionPlan

/**
 * The day gives calories and protein but no carbs, fats or fiber, so it holds more than the lowest
 * level tracks and less than the highest does.
 */
const macroGoal = (trackingLevel: string) => ({
  trackingLevel,
  days: [{ id: 'd', name: 'Day 1', mode: 'daily', dailyTargets: { calories: 2000, protein: 150 }, meals: [] }],
  notes: '',
  attachments: [],
})

test('a macro goal has the numbers that its level tracks, and a goal made of it asks for no others', () => {
  // A plan from `planOf` has no numbers of its own here, so those that follow from its content are
  // laid over it before a goal is made.
  const numbers = (level: string) => {
    const plan = planOf('macro_goal', macroGoal(level))
    return { ...plan, ...macrosOfContent(plan, plan.content_json) }
  }
  const calories = numbers('calories')
  // Protein is null although the day has 150 g: `macrosOfContent` blanks what the level doesn't
  // track, and the form then leaves that field empty.
  expect(calories).toMatchObject({ calories: 2000, protein: null, carbs: null, fats: null, fiber: null })
  expect(goalFromPlan(calories, 'us').initialForm).toMatchObject({ level: 'calories', calories: '2000', protein: '' })
  expect(goalFromPlan(numbers('calories_protein'), 'us').initialForm).toMatchObject({
    level: 'calories_protein',
    protein: '150',
  })
  // Fats are tracked at this level but absent from the day, which gives a 0 in the form and not an
  // empty field.
  expect(goalFromPlan(numbers('full_macros'), 'us').initialForm).toMatchObject({ level: 'full_macros', fats: '0' })
})

// Its fibre counts 0 kcal in a goal, and about 2 a gram in its foods.
const vegan = { calories: 1857, protein: 110, carbs: 215, fats: 48.1, fiber: 52 }
// The grams give 110 × 4 + 215 × 4 + 48.1 × 9, about 1,733 kcal, which is 124 short of 1,857. On
// the "us" basis the carbs shown include the fibre, 215 + 52 = 267. With 1,760 kcal the gap is
// only 27, and with 2,100 it is 367.
test.each([
  ['us', vegan, { fiberOn: false, carbs: '267' }, /fiber goal is left off.* by 124 kcal/],
  ['eu', vegan, { fiberOn: true, carbs: '215' }, /misses this goal by 124 kcal/],
  ['us', { ...vegan, calories: 1760 }, { fiberOn: true }, /differ a little\.$/],
  ['us', { ...vegan, calories: 2100 }, { fiberOn: true }, /misses this goal by 367 kcal/],
] as const)(
  'a goal taken from a plan is met by eating the plan, or says that it is not: %s %o',
  (basis, plan, form, note) => {
    const start = goalMetByPlan({ name: 'Cut', plan_type: 'smart_builder', ...plan }, basis, 5)
    expect(start.initialForm).toMatchObject(form)
    expect(start.note).toMatch(note)
  },
)

test('a goal taken from a plan whose days differ names those that miss it', () => {
  const day = (name: string, calories: number) => ({
    id: name,
    name,
    mode: 'daily',
    dailyTargets: { calories },
    meals: [],
  })
  const noteFor = (...days: object[]) => {
    const plan = planOf('macro_goal', { ...macroGoal('calories'), days })
    return goalMetByPlan({ ...plan, ...macrosOfContent(plan, plan.content_json) }, 'us', 5).note
  }
  // Both sets of days average 2,000 kcal, which becomes the goal. Days 50 kcal away from it bring
  // no note; days 200 away are named, while "Mixed", which meets it, is not.
  expect(noteFor(day('Training', 2050), day('Rest', 1950))).toBeUndefined()
  expect(noteFor(day('Training', 2200), day('Mixed', 2000), day('Rest', 1800))).toBe(
    'The plan’s days differ. Off this goal: Training (2,200 kcal), Rest (1,800 kcal).',
  )
})

test('with full macros the calories follow from the grams, whatever the fibre', () => {
  const day = { calories: 0, protein: 150, carbs: 200, fats: 70, fiber: 30 }
  // On the "us" basis carbs and fiber share one total, 200 + 30 = 230, so 40 g of fiber leave 190
  // g of carbs. The calories are then 150 × 4 + 190 × 4 + 70 × 9 = 1,990.
  expect(changeTarget(day, 'fiber', 40, 'full_macros', 'us')).toMatchObject({ carbs: 190, fiber: 40, calories: 1990 })
  // The 230 typed in includes the fiber; what is stored is 230 − 30 = 200.
  expect(changeTarget(day, 'carbs', 230, 'full_macros', 'us')).toMatchObject({ carbs: 200 })
  // Below full macros the grams don't settle the calories, so these keep the day's 0.
  expect(changeTarget(day, 'protein', 10, 'calories_protein', 'us').calories).toBe(0)
})

test('an earlier version takes nothing away that a diet strategy has copied since', () => {
  const day = (id: string, strategyId?: string) => ({ id, name: id, meals: [], ...(strategyId && { strategyId }) })
  const earlier = { days: [day('monday'), day('refeed', 's')] }
  const current = { days: [{ ...day('refeed', 's'), name: 'Edited' }, day('tuesday'), day('party', 't')] }
  // "refeed" is in both and comes back as it was earlier, without the edit. "tuesday" has no
  // strategy and goes, while "party" has one and is added at the end.
  expect(restoredContent(earlier, current)).toEqual({ days: [...earlier.days, day('party', 't')] })
  // An earlier content without days, such as guidelines, comes back unchanged.
  expect(restoredContent({ html: '' }, {})).toEqual({ html: '' })
})

test('only a plan of foods can lack meals', () => {
  const days = { days: [] }
  // The content is equally empty for each type, so only the type decides the answer.
  expect(['structured', 'smart_builder', 'text', 'macros'].map((type) => hasNoMeals(planOf(type, days)))).toEqual([
    true,
    true,
    false,
    false,
  ])
  // The goal's one day has no meals either, yet its summary gives the calories and not "no meals
  // yet".
  expect(nutritionPlanSummary(planOf('macro_goal', macroGoal('calories'), { calories: 2000 }), 2000, false)).toBe(
    '2,000 kcal · matches goal',
  )
})

test('the oldest macro goals open as one day', () => {
  const content = { mode: 'per_meal', meals: [{ id: 'm', name: 'Lunch', calories: 700 }], notes: 'Drink' }
  // Mode and meals stood at the top level, with no days and no level: they move into a single day,
  // and the level falls back to full macros.
  expect(macroGoalContentOf(content as object)).toMatchObject({
    trackingLevel: 'full_macros',
    days: [{ name: 'Day 1', mode: 'per_meal', dailyTargets: { calories: 0 }, meals: [{ name: 'Lunch' }] }],
    notes: 'Drink',
  })
})

test('as templates, plans keep their text, their files and their numbers', () => {
  const attachments = [{ id: 'a', name: 'List.pdf' }]
  const written = { days: [], notes: '<p>Eat</p>', attachments }
  const fromText = templateOfClientPlan(planOf('text', { textContent: '<p>Eat</p>', attachments }, { calories: 1800 }))
  expect(nutritionPlanBody('org', fromText)).toMatchObject({ plan_type: 'text', content_json: written, calories: 1800 })
  // Guidelines keep their text under `html`, a written plan here under `textContent`; both must
  // end up in `notes`.
  const fromGuidelines = templateOfClientPlan(planOf('guidelines', { html: '<p>Eat</p>', attachments }))
  expect(fromGuidelines).toMatchObject({ plan_type: 'text', content_json: written })
  // And back: a template that was assigned shows its text.
  expect(draftOfClientPlan(planOf('text', written))).toMatchObject({
    content: writtenContentOf(written as never, 'client'),
  })

  // Only a `strategyId` takes a day out of the template: "c" is marked as a refeed but has none,
  // so it stays.
  const days = [{ id: 'a' }, { id: 'b', strategyId: 's' }, { id: 'c', isRefeed: true }]
  const fromFoods = templateOfClientPlan(planOf('smart_builder', { days }))
  expect(fromFoods).toMatchObject({ plan_type: 'structured', content_json: { days: [{ id: 'a' }, { id: 'c' }] } })

  const goal = { ...macroGoal('calories_protein'), notes: 'Weigh it', attachments }
  const fromGoal = templateOfClientPlan(planOf('macro_goal', goal, { calories: 2000, description: 'Eight weeks' }))
  // The plan was given calories alone, so the 150 g of protein can only come from its day. The
  // goal's notes follow the description after a blank line.
  expect(nutritionPlanBody('org', fromGoal)).toMatchObject({
    plan_type: 'macros',
    description: 'Eight weeks\n\nWeigh it',
    calories: 2000,
    protein: 150,
    content_json: { days: [{ dayName: 'Day 1', dailyGoal: { calories: 2000 } }], attachments },
  })
})

test.each<[string, object]>([
  ['calories', { calories: 1500 }],
  ['calories_protein', { calories: 1500, protein: 120 }],
  ['full_macros', { calories: 1500, protein: 120, carbs: 165, fats: 64, fiber: 20 }],
])('a template made of a goal with the level "%s" asks only for what that shows', (trackingLevel, shown) => {
  // Every row gets all five numbers, as if left over from a fuller level, so the lower levels have
  // something to hide.
  const numbers = { calories: 1500, protein: 120, carbs: 165, fats: 64, fiber: 20 }
  const day = { id: 'd', name: 'Day', mode: 'daily', dailyTargets: numbers, meals: [] }
  const meal = { id: 'm', name: 'Lunch', notes: 'Warm', ...numbers }
  const days = [day, { ...day, id: 'e', mode: 'per_meal', meals: [meal] }]
  const { content_json } = templateOfClientPlan(planOf('macro_goal', { trackingLevel, days }))
  const [whole, byMeal] = content_json.days as unknown as MacrosPlanDay[]
  expect(whole!.dailyGoal).toEqual(shown)
  const place = { id: 'm', nutritionPlanDayId: 'e', mealIndex: 0 }
  // `toEqual` also fails on a number too many, so a hidden macro that slipped through, or a `name`
  // left beside `mealName`, would show up here.
  expect(byMeal!.meals).toEqual([{ ...place, mealName: 'Lunch', notes: 'Warm', ...shown }])
})
