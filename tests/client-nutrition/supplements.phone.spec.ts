/*
 * Makes a supplement plan with taps only, adding one product from the search and one typed by
 * hand, then a note. The first attempt to save is made to fail, and a second tap on the same
 * button must store everything entered before. Accessibility is checked twice, once with the
 * supplement's sheet open and once after it is closed.
 */
import { criticalFindings } from '../support/accessibility'
import { ask, breakOnce, expect, test } from '../support/journey'

test('by touch alone a supplement plan is made, filled and saved, also when the first save fails', async ({
  coach: page,
}) => {
  const clients: { id: string; full_name: string }[] = await ask(page, '/clients')
  const { id } = clients.find((client) => client.full_name === 'Jonas Weber')!
  await page.goto(`/clients/${id}?tab=supplements`)
  await page.getByRole('button', { name: 'Create Custom' }).tap()
  await page.getByTestId('mobile-supplements-name').tap()
  await page.getByTestId('mobile-supplements-name-input').fill('Last weeks')
  await page.getByRole('button', { name: 'Done' }).tap()

  await page.getByTestId('mobile-add-supplement-fab').tap()
  await page.getByTestId('add-supplement-search').fill('crea')
  // A tap demands a single match, so the search for "crea" has to leave exactly one row.
  await page.getByTestId('add-supplement-row').tap()
  await page.getByTestId('add-supplement-search').fill('Collagen')
  await page.getByTestId('add-supplement-custom').tap()
  await page.getByTestId('supplement-sheet').getByRole('button', { name: 'Evening' }).tap()
  expect(await criticalFindings(page)).toEqual([])
  await page.getByTestId('supplement-sheet').getByRole('button', { name: 'Close' }).tap()
  expect(await criticalFindings(page)).toEqual([])
  await page.getByTestId('mobile-supplements-notes').tap()
  await page.getByTestId('supplement-text-input').fill('Nothing new in the last ten days.')
  // Tapping near the top of the screen, away from the text field, ends the editing; the note must
  // be kept although no button confirmed it.
  await page.touchscreen.tap(190, 60)
  await expect(page.getByTestId('mobile-supplements-notes')).toContainText('Nothing new')

  // The plan already exists on the server by now, so saving its contents is a PATCH and that is
  // the request to break.
  await breakOnce(page, 'PATCH', /\/supplement-plans\//)
  const save = page.getByTestId('mobile-supplements-save')
  await save.tap()
  await expect(page.locator('[data-sonner-toast]').filter({ hasText: 'Failed to update plan' })).toBeVisible()
  await save.tap()
  // Waiting for this mark ensures that the second save has ended before the stored plan is read.
  await expect(save).toHaveAttribute('data-dirty', 'false')
  // The two supplements must come back in the order in which they were added, with no third;
  // fields not named here are ignored.
  expect(await ask(page, `/clients/${id}/supplement-plans`)).toMatchObject([
    {
      name: 'Last weeks',
      notes: 'Nothing new in the last ten days.',
      supplements_json: [{ name: 'Creatine monohydrate' }, { name: 'Collagen', timeOfDay: 'Evening' }],
    },
  ])
})
