// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { workOffPhotoRuns } from '../../../server/rooms/nutrition/recipes/photos'
import MealPlanTemplates from './MealPlanTemplates'
import MealsAndRecipes from './MealsAndRecipes'

/**
 * A recipe without an organisation, which the operator posts. The owner sees it in the list but
 * can't delete it.
 */
const PLATFORM = { org_id: null, is_system: true }
const click = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }))
const names = (records: { name: string }[]) => records.map(({ name }) => name)
/**
 * Takes the names from the labels of the checkboxes, in the order of the page, and drops the box
 * that selects all. It returns an empty list when there are none instead of throwing, so it can be
 * used before the page has settled.
 */
const shownRecipes = () =>
  screen
    .queryAllByLabelText(/^Select /)
    .map((box) => box.getAttribute('aria-label')!.replace('Select ', ''))
    .filter((name) => name !== 'all recipes')

/**
 * Porridge of the platform is there in each test that uses this, next to the recipes passed in,
 * which belong to the owner's organisation.
 */
async function kitchen(...recipes: object[]) {
  const people = practice()
  const { owner, orgId, server } = people
  await server.operator().post('/recipes', { ...PLATFORM, name: 'Porridge', category: 'breakfast' })
  for (const recipe of recipes) await owner.post('/recipes', { org_id: orgId, ...recipe })
  // Asks the server on each call, so a test sees what is stored and not what the page has cached.
  return { ...people, recipes: async () => (await owner.get(`/recipes?org_id=${orgId}`)).data }
}

test('recipes are found by words, stars and filters, and what can’t be deleted is named', async () => {
  // Between them these two cover the filters: a category alone and two in one string, a tag, and a
  // detected allergen. 800 kcal in 4 servings is where the 200 per serving come from.
  const { owner, recipes } = await kitchen(
    { name: 'Lunch 2 – Soup', category: 'Lunch', tags_json: ['gluten-free'], calories: 800, servings: 4 },
    { name: 'Toast', category: 'Snack, Dessert', detected_allergens_json: ['gluten'] },
  )
  await renderWithServer(owner, <MealsAndRecipes />)
  await screen.findByText('Soup')
  await screen.findByText('800 kcal total, 200 per serving')
  // The page shows 'Soup' as the title, but the checkbox keeps the full name, and the order goes
  // by that.
  expect(shownRecipes()).toEqual(['Lunch 2 – Soup', 'Porridge', 'Toast'])

  await click('Filters')
  await userEvent.click(await screen.findByLabelText('Breakfast'))
  await userEvent.click(screen.getByLabelText('Snack'))
  // Chosen categories add to each other: Porridge has one, Toast the other, the soup neither.
  // Toast counts although its category reads 'Snack, Dessert'.
  await waitFor(() => expect(shownRecipes()).toEqual(['Porridge', 'Toast']))
  // The pattern ends with the word so that it doesn't hit 'Gluten Free'. Here the choice takes
  // recipes away: Toast has gluten detected in it.
  await userEvent.click(screen.getByLabelText(/Gluten$/))
  await waitFor(() => expect(shownRecipes()).toEqual(['Porridge']))
  // The number is the sum of both categories and the allergen.
  await userEvent.click(screen.getByRole('button', { name: 'Clear all (3)' }))
  // This one goes by the tag, so Porridge isn't shown although nothing was detected in it.
  await userEvent.click(screen.getByLabelText('Gluten Free'))
  await waitFor(() => expect(shownRecipes()).toEqual(['Lunch 2 – Soup']))
  // The comma separates thousands. Read as 1, the limit would drop the soup with its 800 kcal.
  await userEvent.type(screen.getByLabelText('Calories (kcal), at most'), '1,000')
  expect(shownRecipes()).toEqual(['Lunch 2 – Soup'])
  await userEvent.keyboard('{Escape}')
  // No recipe is starred, so this leaves nothing to show. The next click has to lift the gluten
  // filter as well, or Porridge and Toast couldn't be selected below.
  await click('Favourites')
  await click('Clear search and filters')

  for (const name of ['Porridge', 'Toast']) await userEvent.click(await screen.findByLabelText(`Select ${name}`))
  await click('Delete')
  await userEvent.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Delete' }))
  // Toast goes, Porridge is refused. A count alone wouldn't tell which one is left, so a line that
  // begins with its name is expected too.
  await screen.findByText('Deleted 1 of 2 recipes, 1 failed')
  await screen.findByText(/^Porridge: /)
  expect(names(await recipes())).toEqual(['Lunch 2 – Soup', 'Porridge'])
  // The toolbar belongs to the selection, and nothing may stay selected after the deletion, not
  // even the recipe that failed.
  expect(screen.queryByRole('toolbar')).toBeNull()
})

test('a recipe is renamed, starred and duplicated where it stands; a failed list is no empty one', async () => {
  const { owner, recipes } = await kitchen({ name: 'Toast' })
  const repair = network.fail('GET /recipes')
  await renderWithServer(owner, <MealsAndRecipes />)
  await screen.findByText('Recipes could not be loaded')
  repair()
  await click('Try again')
  // A change of the platform's recipe would only be refused when it is saved.
  await click('Actions for Porridge')
  await screen.findByRole('menuitem', { name: 'Duplicate' })
  // Duplicate is the single entry for a recipe of the platform.
  expect(screen.getAllByRole('menuitem')).toHaveLength(1)
  await userEvent.keyboard('{Escape}')
  await click('Actions for Toast')
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Rename' }))
  const field = await screen.findByLabelText('Name')
  await userEvent.clear(field)
  // The blanks at both ends must be gone in the stored name, as the next line looks for the exact
  // text.
  await userEvent.type(field, ' Toast with jam {Enter}')
  await waitFor(async () => expect(names(await recipes())).toContain('Toast with jam'))
  // The second star is that of the owner's recipe, since Porridge comes first by name.
  await userEvent.click(screen.getAllByRole('button', { name: 'Add to favourites' })[1]!)
  await waitFor(async () => expect((await recipes()).find((one: any) => one.is_favourite)?.name).toBe('Toast with jam'))

  const { id } = (await recipes()).find((one: any) => one.is_favourite)
  // A colleague's change, which the page hasn't read.
  await owner.patch(`/recipes/${id}`, { description: 'Two slices', was: null })
  await click('Actions for Toast with jam')
  await userEvent.click(await screen.findByRole('menuitem', { name: 'Duplicate' }))
  await screen.findByText('Toast with jam (Copy)')
  // The page never read this description, so the copy must have been made from the stored recipe.
  expect((await recipes()).find((one: any) => one.name.endsWith('(Copy)')).description).toBe('Two slices')
})

test('a run of photos is followed past a lost request, waits for its turn and can be stopped', async () => {
  // Without these settings there would be no service to ask for pictures. The address is answered
  // by the stub further down and never reached.
  vi.stubEnv('AI_URL', 'https://ai.test/v1')
  vi.stubEnv('AI_PICTURE_MODEL', 'painter')
  const { owner, stranger, server } = await kitchen({ name: 'Soup' }, { name: 'Toast' })
  await stranger.post('/recipes', { org_id: stranger.orgId, name: 'Stew' })
  // Another organisation asks first and its run is still waiting, which puts the owner's run in
  // second place.
  await stranger.post('/recipes/generate-images', { org_id: stranger.orgId })
  // Only the timeouts are faked, and they also move on with real time. Otherwise the waiting
  // helpers of the testing library would stand still.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  // user-event waits between its actions with setTimeout, so it has to be told how to move the
  // fake clock.
  const user = userEvent.setup({ advanceTimers: vi.advanceTimersByTime })
  await renderWithServer(owner, <MealsAndRecipes />)
  await user.click(await screen.findByRole('button', { name: 'Photograph my recipes' }))
  await screen.findByText('Waiting for a slot (#2)')

  // Kept so that the stub can pass on each request that isn't meant for the picture service.
  const ourFetch = globalThis.fetch
  // Begins with the signature of a PNG file. The latin1 encoding turns each character into one
  // byte; in UTF-8 the first one would become two.
  const picture = Buffer.from('\x89PNG\r\n\x1a\n a picture', 'latin1').toString('base64')
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) =>
    String(url).startsWith('https://ai.test') ? Response.json({ data: [{ b64_json: picture }] }) : ourFetch(url, init),
  )
  // The page can't ask for the state of its run while the clock moves on and the server finishes
  // the work. After the repair it must ask again by itself, as nothing is clicked.
  const repair = network.fail('GET /recipe-image-jobs/:id')
  await vi.advanceTimersByTimeAsync(4100)
  await workOffPhotoRuns(server.jobContext())
  repair()
  await vi.advanceTimersByTimeAsync(4100)
  // Soup and Toast make two: neither Porridge of the platform nor the stranger's Stew is counted.
  await screen.findByText('2 photographed.')
  expect(await screen.findByRole('button', { name: 'Photograph my recipes' })).toBeTruthy()

  // Gives the second run something to do, as the other recipes of the owner have their photos by
  // now.
  await owner.post('/recipes', { org_id: owner.orgId, name: 'Salad' })
  await user.click(screen.getByRole('button', { name: 'Photograph my recipes' }))
  await user.click(await screen.findByRole('button', { name: 'Stop' }))
  // Nothing works off the queue this time, so the run is stopped before its first photo.
  await screen.findByText('0 photographed. Stopped.')
  // Timers and environment are shared by the tests of this file and have to be put back for the
  // next one.
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

test('a template is previewed, and clients get their copies from their own today on', async () => {
  const { owner, orgId, anna, boris } = practice()
  // One ingredient of 60 grams and 220 kcal, which the preview sums up as '60 g · 220 kcal'. The
  // options below change nothing but the name of the food.
  const line = { id: 'l', foodId: '', foodName: 'Oats', quantity: 60, unitId: 'gram', unitLabel: 'gram', calories: 220 }
  const option = (label: string, foodName: string) => ({ id: label, label, ingredients: [{ ...line, foodName }] })
  // Option A has no ingredients, so the preview is expected to open with B, the first one that has
  // something to show.
  const meal = {
    id: 'm',
    name: 'Breakfast',
    options: [{ id: 'A', label: 'A', ingredients: [] }, option('B', 'Oats'), option('C', 'Rye')],
  }
  // A meal of another shape: no options, but a dish with a number of servings. The preview has to
  // show both shapes in one day.
  const older = { meal: 'Lunch', name: 'Stew', servings: 2, calories: 500 }
  const days = [{ id: 'd', day: 'Monday', meals: [meal, older] }]
  const week = { org_id: orgId, name: 'Week', plan_type: 'structured', content_json: { days } }
  const { id } = (await owner.post('/nutrition-plans', week)).data
  await renderWithServer(owner, <MealPlanTemplates />)
  await click('Week')
  const preview = await screen.findByRole('dialog')
  await within(preview).findByText('60 g · 220 kcal')
  expect(
    within(preview)
      .getByRole('button', { name: /Option B/ })
      .getAttribute('aria-pressed'),
  ).toBe('true')
  // Rye appears only after the switch, which proves that the ingredients follow the chosen option.
  await userEvent.click(within(preview).getByRole('button', { name: /Option C/ }))
  await within(preview).findByText('Rye')
  within(preview).getByText('Stew × 2')
  await userEvent.keyboard('{Escape}')

  await userEvent.click(await screen.findByLabelText('Select Week'))
  await click('Assign')
  await userEvent.click(await screen.findByText('Anna Berg'))
  await userEvent.click(await screen.findByText('Boris Dahl'))
  // A colleague adds a line on their own page.
  await owner.patch(`/nutrition-plans/${id}`, { description: 'More water', was: null })
  await click('Assign (2 clients)')
  await screen.findByText('Assigned to 2 clients')
  // Both clients must get the description that was added after the page had read the template.
  for (const client of [anna, boris]) {
    const [copy] = (await owner.get(`/clients/${client.id}/nutrition-plans`)).data
    // The start date is worked out for each client's own time zone, so the two copies may begin on
    // different dates.
    expect(copy).toMatchObject({
      name: 'Week',
      description: 'More water',
      mode: 'copy',
      start_date: clientLocalDate(client.timezone),
    })
  }
})
