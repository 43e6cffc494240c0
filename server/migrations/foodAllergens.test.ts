/*
 * Stores three recipes and a nutrition plan with the allergens of an earlier save, runs the
 * migration once and compares what they hold then. What the names tell is added to the stored
 * allergens and doesn't replace them.
 */
import { expect, test } from 'vitest'
import { foods } from '../rooms/foods/records'
import { nutritionPlans } from '../rooms/nutrition'
import { recipes } from '../rooms/nutrition/recipes/records'
import { practice } from '../testing'
import { findMoreAllergens } from './foodAllergens'

test('older recipes and templates get the allergens that their foods’ names tell now', () => {
  const { store, orgId: org_id } = practice()
  // The default `foodId` belongs to no stored food, so that the name alone can tell an allergen.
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
  // Gluten joins the celery that was stored, and sesame stays although the name Salad doesn't tell
  // it.
  expect(found).toEqual([['gluten', 'celery'], ['sesame'], ['gluten']])
  // A stored null counts as an empty list, so the dairy of Feta is new.
  expect(store.must(nutritionPlans, plan).detected_allergens_json).toEqual(['dairy'])
})
