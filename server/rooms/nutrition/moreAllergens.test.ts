/*
 * Checks that stored allergen lists catch up with what is known now, first by calling the search
 * directly and then by changing a food through its route. Lists only gain from this: what was
 * stored before stays.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'
import { foods } from '../foods/records'
import { nutritionPlans } from '.'
import { findMoreAllergens } from './moreAllergens'
import { recipes } from './recipes/records'

test('older recipes and templates get the allergens that their foods’ names tell now', () => {
  const { store, orgId: org_id } = practice()
  // Written straight to the store, since saving through the route would already have worked out
  // the allergens.
  const recipe = (foodName: string, detected_allergens_json: string[], foodId = 'unknown') =>
    store.insert(recipes, { org_id, detected_allergens_json, ingredients_json: [{ foodId, foodName }] } as never).id
  const known = store.insert(foods, { org_id, name: 'Pancakes', allergens_json: ['gluten'] } as never).id
  const ingredients = [{ foodId: 'unknown', foodName: 'Feta' }]
  const content_json = { days: [{ meals: [{ options: [{ label: 'A', ingredients }] }] }] }
  const plan = store.insert(nutritionPlans, { org_id, content_json, detected_allergens_json: null } as never).id
  const [spaghetti, salad, pancakes] = [
    recipe('Spaghetti', ['celery']),
    recipe('Salad', ['sesame']),
    recipe('Pancakes', ['gluten'], known),
  ]
  findMoreAllergens(store)
  const found = [spaghetti, salad, pancakes].map((id) => store.must(recipes, id).detected_allergens_json)
  // Spaghetti gains gluten from its name and keeps celery, which no name explains. Salad and
  // pancakes yield nothing new and stay as they were.
  expect(found).toEqual([['gluten', 'celery'], ['sesame'], ['gluten']])
  expect(store.must(nutritionPlans, plan).detected_allergens_json).toEqual(['dairy'])
})

test('the allergens that somebody gives a food reach the recipes that have it', async () => {
  const { store, owner, orgId: org_id } = practice()
  const nutrients_per_gram_json = { caloriesPerG: 3, proteinPerG: 0, carbsPerG: 0, fatsPerG: 0, fiberPerG: 0 }
  const sent = { org_id, name: 'Grandma’s bake', category: 'other', macro_group: 'carbs', nutrients_per_gram_json }
  const bake = (await owner.post('/food-library', sent)).data
  const recipe = async (foodId: string) => {
    // The name Bake tells nothing, so both recipes start without allergens and only the library
    // can add one.
    const ingredients_json = [{ id: 'line', foodId, foodName: 'Bake' }]
    return (await owner.post('/recipes', { org_id, name: 'Supper', ingredients_json })).data.id
  }
  const [supper, other] = [await recipe(bake.id), await recipe('another')]
  const given = { allergens_json: ['gluten'], was: { allergens_json: [] } }
  expect((await owner.patch(`/food-library/${bake.id}`, given)).status).toBe(200)
  const found = [supper, other].map((id) => store.must(recipes, id).detected_allergens_json)
  // The second recipe names another food, so gluten must not reach it.
  expect(found).toEqual([['gluten'], []])
})
