/*
 * Enters a food by the values of one serving, then opens and saves it again without touching a
 * field. The food is read from the library's response after a reload both times, and the two
 * readings must be equal, so a value that drifts in conversion or rounding would show.
 */
import { expect, test } from '../support/journey'

test('a food is entered from its label, and saving it once more changes no value', async ({ coach }) => {
  await coach.goto('/nutrition/food-database')
  await coach.getByRole('button', { name: 'Add Food' }).tap()
  const editor = coach.getByRole('dialog', { name: 'Add New Food' })
  await editor.getByLabel('Food Name').fill('Ψωμί χαρουπιού')
  await editor.getByRole('button', { name: 'Add Serving' }).tap()
  await editor.getByRole('textbox', { name: 'Serving name' }).last().fill('1 φέτα')
  await editor.getByLabel('Grams of 1 φέτα').fill('35')

  await editor.getByRole('combobox', { name: 'Nutrition per' }).tap()
  await coach.getByRole('option', { name: '1 φέτα' }).tap()
  // These amounts are for a slice of 35 g. Per 100 g, 3.1 g of protein would be 8.857… g, which
  // has no short decimal form.
  const label = { 'Protein (g)': '3.1', 'Carbs (g)': '16.9', 'Fat (g)': '0.7', 'Fiber (g)': '2.4' }
  for (const [field, amount] of Object.entries(label)) await editor.getByLabel(field).fill(amount)
  await editor.getByRole('button', { name: 'Add Food' }).tap()
  await expect(editor).toBeHidden()

  const stored = async () => {
    const search = await coach.waitForResponse((reply) => reply.url().includes('/food-library'))
    const { data } = await search.json()
    // The time of the update is left out, since a save may change it although the food stays the
    // same.
    const { updated_at: _, ...food } = data.foods.find(({ name }: { name: string }) => name === 'Ψωμί χαρουπιού')
    return food
  }
  // stored() comes first so that it is already listening when the reload sends its request.
  const [first] = await Promise.all([stored(), coach.reload()])
  await coach.getByPlaceholder('Search foods by name or tag...').fill('χαρουπι')
  await coach.getByRole('button', { name: 'Actions for Ψωμί χαρουπιού' }).tap()
  await coach.getByRole('button', { name: 'Edit' }).tap()
  const again = coach.getByRole('dialog', { name: 'Edit Food' })
  await again.getByRole('button', { name: 'Save Changes' }).tap()
  await expect(again).toBeHidden()
  const [second] = await Promise.all([stored(), coach.reload()])
  expect(second).toEqual(first)
})
