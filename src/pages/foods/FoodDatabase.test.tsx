// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import type { Food } from '@/lib/foods/records'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { foods } from '../../../server/rooms/foods/records'
import { seedPlatformFoods } from '../../../server/seed/food/platformFoods'
import FoodDatabase from './FoodDatabase'

/**
 * kitchen() keeps these of the seeded foods, by exact name. The tests wait for 'Apple' to know
 * that the list has loaded, so it has to stay among them.
 */
const FOODS = ['Apple', 'Banana', 'Chicken breast, grilled', 'Wholemeal bread']

/** The usual people, with a few of the platform's foods. */
function kitchen() {
  // The store is trimmed before anything is rendered. `own` reads it again at each call, so it
  // sees what a test has saved since, and it leaves out the platform's foods because it asks for
  // the practice's org_id.
  const people = practice()
  seedPlatformFoods(people.store)
  for (const { id, name } of people.store.list(foods)) if (!FOODS.includes(name)) people.store.remove(foods, id)
  const own = () => people.store.list(foods, { org_id: people.orgId })
  return { ...people, own }
}

const search = () => screen.getByPlaceholderText('Search foods by name or tag...')
/**
 * A string name must match in full, so 'Apple' finds the name's own button and not 'Actions for
 * Apple' or 'Preferred: Apple' in the same row.
 */
const rowOf = async (name: string) => (await screen.findByRole('button', { name })).closest('tr')!
const gone = (name: string) => waitFor(() => expect(screen.queryByRole('button', { name })).toBeNull())
/**
 * The menu item is looked for on the whole screen and not in the row, so it is found wherever the
 * menu mounts.
 */
const act = async (name: string, action: string) => {
  await userEvent.click(within(await rowOf(name)).getByRole('button', { name: `Actions for ${name}` }))
  await userEvent.click(await screen.findByRole('menuitem', { name: action }))
}
/**
 * The first call may have to wait for the editor, whose code is imported on demand, hence the ten
 * seconds. The field is cleared first because typing adds to what already stands there.
 */
const fill = async (label: string, text: string) => {
  const field = await screen.findByRole('spinbutton', { name: label }, { timeout: 10_000 })
  await userEvent.clear(field)
  await userEvent.type(field, text)
}

test('a platform food found in Greek is customised, shows its new values everywhere, and is reset', async () => {
  const { owner } = kitchen()
  await renderWithServer(owner, <FoodDatabase />)
  await rowOf('Apple')
  await userEvent.type(search(), 'κοτόπουλο')
  const chicken = 'Chicken breast, grilled'
  expect(await rowOf(chicken)).toHaveProperty('textContent', expect.stringContaining('P30.5'))
  await gone('Apple')

  await act(chicken, 'Customize')
  // A decimal comma is typed on purpose: it has to be read as 28.5.
  await fill('Protein (g)', '28,5')
  await userEvent.click(screen.getByRole('button', { name: 'Save Customization' }))
  // The row is looked up again at each try, so a row that was replaced after the save is not read
  // in its old state.
  await waitFor(async () => expect((await rowOf(chicken)).textContent).toContain('P28.5'))

  await userEvent.click(await rowOf(chicken))
  const profile = await screen.findByRole('dialog', { name: chicken })
  expect(within(profile).getAllByText('28.5g')).toHaveLength(2)
  // The profile is closed first, since the next step uses the table behind it.
  await userEvent.keyboard('{Escape}')
  await act(chicken, 'Reset to Original')
  await waitFor(async () => expect((await rowOf(chicken)).textContent).toContain('P30.5'))
})

test('a food of the practice is entered, keeps every value when it is saved again, and leaves the list when archived', async () => {
  const { owner, own } = kitchen()
  await renderWithServer(owner, <FoodDatabase />)
  await rowOf('Apple')
  await userEvent.click(screen.getByRole('button', { name: 'Add Food' }))
  const editor = within(await screen.findByRole('dialog', { name: /Food/ }, { timeout: 10_000 }))
  const name = await editor.findByRole('textbox', { name: 'Food Name' })
  // In lower case this is still the name of the platform's Banana, so the editor warns. The
  // warning goes by the whole name, and typing on to 'banana bread' is accepted when the food is
  // saved.
  await userEvent.type(name, 'banana')
  expect(await editor.findByText(/already in the library/)).toBeTruthy()
  await userEvent.type(name, ' bread')
  await fill('Protein (g)', '6.1')
  await fill('Carbs (g)', '50')
  await fill('Fat (g)', '10')
  await fill('Fiber (g)', '3')
  // The calories follow from the grams typed above, with the fibre taken off the carbohydrate: 50
  // − 3 = 47. That gives 6.1 × 4 + 47 × 4 + 10 × 9 = 24.4 + 188 + 90 = 302.4, which the field
  // shows as 302.
  expect(editor.getByRole('spinbutton', { name: 'Calories' })).toHaveProperty('value', '302')
  await userEvent.click(editor.getByRole('button', { name: 'Add Serving' }))
  // The serving just added is the last of the list, after those the editor already shows.
  await userEvent.type(editor.getAllByRole('textbox', { name: 'Serving name' }).at(-1)!, '1 φέτα')
  // Another food of the library knows what a slice weighs.
  await userEvent.click(await editor.findByRole('button', { name: /^Set 1 φέτα to/ }))
  // Looked up within the editor, because the page behind it has an 'Add Food' button too.
  await userEvent.click(editor.getByRole('button', { name: 'Add Food' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  const [saved] = own()
  // Fibre counts as carbohydrate on this practice's labels, but not in its records.
  expect(saved!.nutrients_per_gram_json).toMatchObject({ carbsPerG: 0.47, caloriesPerG: expect.closeTo(3.024) })
  expect(saved!.serving_units_json).toHaveLength(3)

  await userEvent.type(search(), 'banana bread')
  await act('banana bread', 'Edit')
  // Saved without touching a field. The form showed 302 for a stored 3.024 per gram, so reading
  // the rounded number back would store 3.02 and fail the comparison below, which lets only
  // updated_at differ.
  await userEvent.click(await screen.findByRole('button', { name: 'Save Changes' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(own()).toEqual([{ ...saved, updated_at: expect.any(String) }])

  await act('banana bread', 'Archive')
  // This is the button of the confirmation; the entry chosen before it had the role of a menu
  // item, so the two don't clash.
  await userEvent.click(await screen.findByRole('button', { name: 'Archive' }))
  await gone('banana bread')
})

test('a library that fails to load says so, and not that it is empty', async () => {
  const { owner } = kitchen()
  // Switched on before the page renders, so that the first load meets it, and lifted before the
  // click, so that the retry can succeed.
  const restore = network.fail('GET /food-library')
  await renderWithServer(owner, <FoodDatabase />)
  const retry = await screen.findByRole('button', { name: 'Try again' }, { timeout: 15_000 })
  restore()
  await userEvent.click(retry)
  await rowOf('Apple')
})

test('somebody who may only read the library is told so', async () => {
  const { assistant } = kitchen()
  await renderWithServer(assistant, <FoodDatabase />)
  await rowOf('Apple')
  await userEvent.click(screen.getByRole('button', { name: 'Preferred: Apple' }))
  await screen.findByText('Failed to update preferred status')
  // After the refusal the button must stand unpressed, so a change shown ahead of the server's
  // answer can't remain.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Preferred: Apple', pressed: false })).toBeTruthy())
})

test('a public composition file is imported once, and a failed import gives the reason', async () => {
  const { owner, own } = kitchen()
  await renderWithServer(owner, <FoodDatabase />)
  await rowOf('Apple')
  const nutrients = [{ nutrient: { number: '208' }, amount: 41 }]
  const food = { fdcId: 7, description: 'Kohlrabi, raw', foodNutrients: nutrients }
  const choose = (content: object) => {
    // jsdom's files cannot be read as text.
    const file = Object.assign(new File([], 'foods.json'), { text: async () => JSON.stringify(content) })
    return userEvent.upload(screen.getByLabelText('Food composition file'), file)
  }

  // Valid JSON without a list that the import knows: the message speaks of the format and not of a
  // failed import.
  await choose({ recipes: [] })
  await screen.findByText('Unsupported JSON format. Expected USDA Foundation or SR Legacy structure.')
  // The failed request is logged once. The spy keeps that out of the test output and lets the call
  // be counted below.
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const restore = network.fail('POST /import-foods')
  await choose({ FoundationFoods: [food] })
  await waitFor(() => expect(screen.getAllByText('Import failed').length).toBeGreaterThan(0))
  expect(screen.queryByText('Import Complete')).toBeNull()
  expect(log).toHaveBeenCalledOnce()
  restore()

  // The same file goes in twice. The first run reports one new food, and the second finds it there
  // and reports it as skipped.
  for (const outcome of ['1New', '1Skipped']) {
    await choose({ FoundationFoods: [food] })
    const result = await screen.findByRole('dialog', { name: 'Import Complete' })
    const tiles = [...result.querySelectorAll('dl:first-of-type > div')].map((tile) => tile.textContent)
    // A tile's text may put label or number first. 'New1' is turned into '1New', while a text that
    // starts with its number doesn't match the pattern and stays as it is.
    expect(tiles.map((text) => text!.replace(/^(\D+)(\d+)$/, '$2$1'))).toContain(outcome)
    await userEvent.click(within(result).getByRole('button', { name: 'Done' }))
  }
  // Three uploads of this food, one failed and two completed, leave a single record.
  expect(own().map((one: Pick<Food, 'name'>) => one.name)).toEqual(['Kohlrabi, raw'])
})
