import { ask, expect, test } from '../support/journey'

test('on a phone a plan is edited through sheets alone, and a meal becomes a recipe', async ({ coach: page }) => {
  const plans: { id: string; name: string }[] = await ask(page, '/nutrition-plans')
  const { id } = plans.find((plan) => plan.name === 'Training and rest days')!
  await page.goto(`/nutrition/plan/edit/${id}`)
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
  const meal = content_json.days[1].meals.at(-1)
  expect(meal).toMatchObject({
    name: 'Late snack',
    options: [{ ingredients: [{ foodName: 'Skyr, plain', alternatives: [{ foodName: 'Cottage cheese' }] }] }],
  })
  const recipes: { name: string; calories: number }[] = await ask(page, '/recipes')
  const line = meal.options[0].ingredients[0]
  expect(recipes.find((recipe) => recipe.name === 'Skyr before bed')?.calories).toBe(Math.round(line.calories))
})
