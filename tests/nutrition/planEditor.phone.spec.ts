/*
 * Two phone tests edit stored plans through the page and check what comes of it. The first adds a
 * meal to the second day, gives its food an alternative, saves the meal as a recipe and reads plan
 * and recipe back from the API. The second creates a plan by API with a food the library does not
 * know, fills in its values once and expects the total of both meals to follow.
 */
import { ask, expect, test } from '../support/journey'

test('on a phone a plan is edited through sheets alone, and a meal becomes a recipe', async ({ coach: page }) => {
  const plans: { id: string; name: string }[] = await ask(page, '/nutrition-plans')
  const { id } = plans.find((plan) => plan.name === 'Training and rest days')!
  await page.goto(`/nutrition/plan/edit/${id}`)
  // A disabled "Saved" button shows that the plan is loaded and has no changes yet, so the edits
  // below start from the stored state.
  await expect(page.getByRole('button', { name: 'Saved' })).toBeDisabled()

  await page.getByRole('button', { name: 'Training day' }).click()
  await page
    .getByRole('button', { name: /Rest day/ })
    .first()
    .click()
  await page.getByRole('button', { name: 'Add meal' }).click()
  await page.getByLabel('Meal name').fill('Late snack')
  await page.keyboard.press('Enter')

  await page.getByRole('button', { name: 'Add food', exact: true }).last().click()
  await page.getByLabel('Search food').fill('skyr, plain')
  await page.getByRole('button', { name: /^Skyr, plain/ }).click()
  await page.getByRole('button', { name: 'Done' }).click()
  await page
    .getByRole('button', { name: /^Skyr, plain/ })
    .last()
    .click()
  const amount = page.getByRole('spinbutton', { name: 'Quantity' })
  await page.getByLabel('Unit').selectOption('g')
  // The amount is typed with a decimal comma, as many European keyboards offer it.
  await amount.fill('150,5')
  await page.getByRole('button', { name: 'More', exact: true }).last().click()
  await page.getByRole('button', { name: 'Add alternative' }).click()
  await page.getByLabel('Search food').fill('cottage cheese')
  await page
    .getByRole('button', { name: /^Cottage cheese/ })
    .first()
    .click()
  await expect(page.getByRole('button', { name: 'Remove alternative Cottage cheese' })).toBeVisible()
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Meal actions' }).last().click()
  await page.getByText('Save as recipe').click()
  await page.getByLabel('Name *').fill('Skyr before bed')
  await page.getByRole('button', { name: 'Save Recipe' }).click()
  await expect(page.getByText('Recipe saved successfully')).toBeVisible()

  await page.getByRole('button', { name: 'Save plan' }).click()
  await expect(page).toHaveURL('/nutrition/meal-plan-templates')
  const { content_json } = await ask(page, `/nutrition-plans/${id}`)
  // The rest day is the second day of the plan, and a new meal is put at the end of its day.
  const meal = content_json.days[1].meals.at(-1)
  // Fields not named here may hold anything, but arrays must match in length: one option, one
  // ingredient and one alternative.
  expect(meal).toMatchObject({
    name: 'Late snack',
    options: [{ ingredients: [{ foodName: 'Skyr, plain', alternatives: [{ foodName: 'Cottage cheese' }] }] }],
  })
  const recipes: { name: string; calories: number }[] = await ask(page, '/recipes')
  const line = meal.options[0].ingredients[0]
  // The meal has a single ingredient, so the recipe's calories must be that line's, rounded. The
  // alternative must not be added to them.
  expect(recipes.find((recipe) => recipe.name === 'Skyr before bed')?.calories).toBe(Math.round(line.calories))
})

test('on a phone a food that was only typed gets its values, wherever the plan has it', async ({ coach: page }) => {
  // A fresh random id belongs to no food in the library, which leaves the line with the values it
  // carries itself.
  const typed = { foodId: crypto.randomUUID(), foodName: 'Macadamia', quantity: 30, unitId: 'g', alternatives: [] }
  const line = { ...typed, category: 'other', calories: 30, protein: 1.5, carbs: 3, fats: 0.9, fiber: 0.3 }
  const options = [{ id: 'a', label: 'A', ingredients: [line] }]
  // Both meals get the same line, so that one entry of values has to reach two places.
  const content_json = {
    days: [{ id: 'd', name: 'Day 1', meals: ['Snack', 'Supper'].map((name) => ({ name, options })) }],
  }
  // The plan needs the coach's organisation, which is borrowed from the first recipe; at least one
  // must exist.
  const [{ org_id }] = await ask(page, '/recipes')
  const plan = { org_id, name: 'Nuts', plan_type: 'structured', content_json }
  const { id } = await ask(page, '/nutrition-plans', 'POST', plan)

  await page.goto(`/nutrition/plan/edit/${id}`)
  await page
    .getByRole('button', { name: /^Macadamia.*placeholder values/ })
    .first()
    .click()
  await page.getByRole('button', { name: 'Enter values' }).click()
  const editor = page.getByRole('dialog', { name: 'Add New Food' })
  await expect(editor.getByLabel('Food Name')).toHaveValue('Macadamia')
  await editor.getByRole('spinbutton', { name: /^Calories/ }).fill('720')
  await editor.getByRole('button', { name: 'Add Food' }).click()
  // 720 kcal per 100 g make 216 for 30 g, and two meals make 432. Had just the tapped line been
  // changed, the total would be 216 + 30 = 246.
  await expect(page.getByText('432 kcal')).toBeVisible()
  await expect(page.getByText('placeholder values')).toBeHidden()
})
