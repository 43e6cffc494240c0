/*
 * Takes one recipe through its whole life on a phone: written, given a photo, renamed, copied, and
 * deleted together with its copy. The page is driven by touch, while the recipes helper asks the
 * API what is really stored. Later steps rely on earlier ones, namely on the current name and on
 * the search text that stays in its field.
 */
import { ask, expect, test } from '../support/journey'

const PHOTO = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==',
  'base64',
)

test('on a phone a recipe is written, gets a photo, is changed, copied and deleted', async ({ coach }) => {
  test.slow()
  // The prefix fits the first name, the new name and the copy, so an empty answer at the end means
  // that none of them is left.
  const recipes = async (): Promise<any[]> =>
    (await ask(coach, '/recipes')).filter(({ name }: { name: string }) => name.startsWith('Two bananas'))

  const card = (name: string) => coach.locator('[data-item=card]').filter({ hasText: name })

  await coach.goto('/nutrition/meals-and-recipes')
  await coach.getByRole('button', { name: 'Add New' }).tap()
  await coach.getByPlaceholder('Recipe name...').fill('Two bananas')
  await coach.getByRole('button', { name: 'Add Meal' }).tap()
  await coach.getByRole('button', { name: 'Add Food' }).tap()
  // Typed text goes to whatever has the focus: "Add Food" has to put it in the food search, and
  // the chosen option has to pass it on to the amount, where the 2 lands.
  await coach.keyboard.type('Banana')
  await coach
    .getByRole('option', { name: /Banana$/ })
    .first()
    .tap()
  await coach.keyboard.type('2')
  await coach.getByRole('button', { name: 'Save Recipe' }).tap()

  await coach.getByPlaceholder('Search recipes...').fill('two ban')
  // Armed before the taps, because a listener added after the file chooser has opened would wait
  // in vain.
  const choosing = coach.waitForEvent('filechooser')
  await card('Two bananas').getByRole('button', { name: 'Add photo' }).tap()
  await coach.getByRole('menuitem', { name: 'Upload a photo' }).tap()
  await (await choosing).setFiles({ name: 'bananas.png', mimeType: 'image/png', buffer: PHOTO })
  await expect(coach.getByRole('img', { name: 'Two bananas' })).toBeVisible()

  await coach.getByRole('button', { name: 'Two bananas', exact: true }).tap()
  await coach.getByRole('button', { name: 'Edit Recipe' }).tap()
  await coach.getByPlaceholder('Recipe name...').fill('Two bananas, peeled')
  await coach.getByRole('button', { name: 'Save Recipe' }).tap()
  await expect(coach.getByRole('button', { name: 'Two bananas, peeled', exact: true })).toBeVisible()
  const [recipe] = await recipes()
  expect(recipe).toMatchObject({ name: 'Two bananas, peeled', image_url: expect.any(String) })
  // A floor, not an exact sum: it fails when the food was not counted into the recipe.
  expect(recipe.calories).toBeGreaterThan(100)

  await coach.getByLabel('Select Two bananas, peeled').tap()
  await coach.getByRole('button', { name: 'Duplicate' }).tap()
  await expect(coach.getByRole('button', { name: 'Two bananas, peeled (Copy)', exact: true })).toBeVisible()
  // Without exact this would fit the label of the copy as well, since that one begins with the
  // same words.
  await coach.getByLabel('Select Two bananas, peeled', { exact: true }).tap()
  await coach.getByLabel('Select Two bananas, peeled (Copy)').tap()
  await coach.getByRole('button', { name: 'Delete' }).tap()
  await coach.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).tap()
  // The search for "two ban" still applies, so other recipes don't matter here.
  await expect(coach.getByText('No recipes found')).toBeVisible()
  expect(await recipes()).toEqual([])
})
