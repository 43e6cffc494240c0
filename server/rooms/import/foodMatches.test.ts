import { expect, test } from 'vitest'
import { seedPlatformFoods } from '../../seed/food/platformFoods'
import { practice } from '../../testing'
import { importer } from '../../testing/imports'
import { nutritionPlans } from '../nutrition'

/** Imports a meal for each text, and says what is stored of it. */
async function stored(texts: string[], headings = 'Meal,Food') {
  const here = practice()
  seedPlatformFoods(here.store)
  const { review, confirm } = importer(here)
  const rows = texts.map((text, at) => `Meal ${at + 1},${headings === 'Meal,Food' ? `"${text}"` : text}`)
  const job = await review('Nutrition plan.csv', [headings, ...rows].join('\n'))
  await confirm(job)
  const [plan] = here.store.list(nutritionPlans, { org_id: here.orgId })
  const meals = plan!.content_json.days!.flatMap((day) => day.meals)
  return {
    foods: job.preview!.nutrition_plans![0]!.foods!,
    meals: meals.map(({ options }) =>
      options[0]!.ingredients.map(({ foodName, calories }) => `${foodName} ${calories}`).join(' + '),
    ),
  }
}

const WRITTEN: [text: string, food: string][] = [
  // In which state it is weighed, wherever that stands
  ['Cooked rice 200 g', 'Rice, white, cooked 260'],
  ['Rice (200 g cooked)', 'Rice, white, cooked 260'],
  ['80 g rice (dry weight)', 'Rice, white, uncooked 292'],
  ['Φακές βρασμένες 200 γρ', 'Lentils, boiled 232'],
  ['Rice 200 g', 'Rice 0'],
  ['Roasted buckwheat 60 g', 'Roasted buckwheat 0'],
  // What is another food
  ['Oat milk 200 ml', 'Oat drink 92'],
  ['200 ml γάλα σόγιας', 'Soya drink, unsweetened 66'],
  ['Skimmed milk 200 ml', 'Milk, skimmed 68'],
  ['Chocolate milk 200 ml', 'Chocolate milk 0'],
  ['Cheese 30 g', 'Cheese 0'],
  ['Steak 200 g', 'Steak 0'],
  ['Wine 150 ml', 'White wine 123'],
  ['Μοσχαρίσιος κιμάς 150 γρ', 'Μοσχαρίσιος κιμάς 0'],
  // What is called otherwise
  ['1 salmon fillet', 'Salmon, raw 312'],
  ['150 g shrimp', 'Prawns, raw 128'],
  ['0% Greek yogurt 170 g', 'Greek yoghurt, 0 % fat 100'],
  ['1 κ.σ. ελαιόλαδο', 'Olive oil 119'],
  // One of it
  ['10 almonds', 'Almonds 70'],
  ['10 grapes', 'Grapes 34'],
  ['5 walnuts', 'Walnuts 131'],
  ['Half an avocado', 'Avocado 114'],
  ['1 grapefruit', 'Grapefruit 103'],
  ['1 pizza', 'Pizza Margherita 884'],
  ['3 large eggs', 'Egg, whole, raw 257'],
  ['6 prawns', 'Prawns, raw 61'],
  ['6 oven chips', 'oven chips 0'],
  ['1 baguette', 'baguette 0'],
  ['1 cup granola', 'Granola 597'],
  ['1 cup broccoli florets', 'Broccoli, raw 31'],
  ['1 cup almond milk', 'Almond drink, unsweetened 36'],
  ['3 egg omelette', 'egg omelette 0'],
  ['1 tin chickpeas, drained', 'Chickpeas, canned 334'],
  ['1 can cola', 'Cola 135'],
  // How much
  ['Oats 2 x 30 g', 'Rolled oats 227'],
  ['Potatoes 1,000 g', 'Potatoes, raw 770'],
  ['2 slices (60 g) rye bread', 'Rye bread 155'],
  ['Lentils', 'Lentils 0'],
  ['1 ½ cups cooked rice', 'Rice, white, cooked 308'],
  ['Banana 100', 'Banana 89'],
  ['Recipe 12', 'Recipe 12 0'],
  ['3 new potatoes', 'new potatoes 0'],
]

test('a food of an imported plan is the one that was meant in the amount that was meant, or is kept as it is written', async () => {
  const { meals, foods } = await stored(WRITTEN.map(([text]) => text))
  expect(WRITTEN.map(([text], at) => [text, meals[at]])).toEqual(WRITTEN)
  // The review says what becomes of each.
  expect(foods).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ name: 'Cooked rice', matched_name: 'Rice, white, cooked' }),
      expect.objectContaining({ name: 'almonds', status: 'matched', matched_name: undefined }),
      expect.objectContaining({
        name: 'oven chips',
        reason: 'nobody knows what one piece of it weighs, so it counts 0 kcal',
      }),
      expect.objectContaining({ name: 'Lentils', reason: 'no amount is given, so it counts 0 kcal' }),
    ]),
  )
})

test('an amount’s own column says the state as well, and energy of the file settles what was meant', async () => {
  const rows = [
    'Rice,200 g cooked,',
    'Quinoa,2 x 50 g dry,',
    'Quinoa,"1/2 cup, cooked",',
    'Rice,200 g,250',
    'Chicken breast,180 g,297',
    'Milk,200 ml,300',
    'Milk,250 ml semi skimmed,',
    'Milk,8 fl oz rice,',
    'Salmon,150 g after training,',
    'Eggs,2 τμχ,',
    'Soup,,240',
    'Chicken breast,4 ½ oz,',
    'Broccoli,1+ cups,',
    'Almonds,20,',
    'Prawns,12,',
    'Honey,20,',
  ]
  const { meals, foods } = await stored(rows, 'Meal,Food,Amount,Calories')
  expect(foods).toContainEqual(expect.objectContaining({ name: 'Almonds, 20', status: 'kept' }))
  expect(meals).toEqual([
    'Rice, white, cooked 260',
    'Quinoa, uncooked 368',
    'Quinoa, cooked 111',
    'Rice, white, cooked 260',
    'Chicken breast, roasted 297',
    'Milk 300',
    'Milk, semi-skimmed 1.5 % 115',
    'Milk, rice 0',
    'Salmon, raw 312',
    'Egg, whole, raw 143',
    'Soup 240',
    'Chicken breast, raw 153',
    'Broccoli, 1+ cups 0',
    // Pieces or grams
    'Almonds, 20 0',
    'Prawns, 12 0',
    'Honey 61',
  ])
})

test.each([
  ['All weights in grams\nMeal,Food,Amount', [83, 44, 143, 0, 14, 8]],
  ['All weights in ounces\nMeal,Food,Amount', [2352, 0, 0, 0, 388, 0]],
  ['Meal,Food,Weight', [0, 0, 0, 0, 14, 0]],
  // Nobody eats six steaks.
  ['Meal,Food,Amount', [0, 0, 143, 878, 14, 0]],
])('numbers without a unit below "%s" are what that says, or stay as they are written', async (headings, calories) => {
  const foods = ['Cashew nuts,15', 'Olive oil,5', 'Eggs,2', 'Parmesan,8', 'Turkey breast,12', 'Beef sirloin steak,6']
  const { meals } = await stored(foods, headings)
  expect(meals.map((meal) => Number(/\d+$/.exec(meal)![0]))).toEqual(calories)
})
