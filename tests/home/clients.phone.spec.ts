/*
 * Uses the client list and the calendar by touch, then turns the screen on its side to compare
 * where buttons lie. The first test follows one client from a search to their own calendar, while
 * the second measures positions and changes no data.
 */
import { expect, test } from '../support/journey'

test('on a phone a coach finds a client, tags them and sees their day', async ({ coach }) => {
  await coach.goto('/clients')
  await coach.getByRole('searchbox').fill('keller')
  await expect(coach.getByText(/^Showing 1 of \d+ clients$/)).toBeVisible()
  await coach.getByRole('button', { name: 'Client actions' }).tap()
  await coach.getByRole('button', { name: /^Tags/ }).tap()
  await coach.getByPlaceholder('New tag...').fill('Marathon ')
  await coach.getByRole('button', { name: 'Create tag' }).tap()
  await expect(coach.getByRole('checkbox', { name: 'Marathon' })).toBeChecked()
  await coach.keyboard.press('Escape')
  await expect(coach.getByTitle('Marathon')).toBeVisible()

  await coach.goto('/coach-calendar')
  await coach.getByRole('button', { name: 'Filters' }).tap()
  await coach.getByRole('radio', { name: 'Anna Keller' }).tap()
  await coach.getByRole('button', { name: 'Done' }).tap()
  // The pattern stops before the ending, so it fits one activity as well as several.
  await coach
    .getByRole('button', { name: /^Monday .*, \d+ activit/ })
    .first()
    .tap()
  await coach
    .getByRole('region', { name: 'Agenda' })
    .getByRole('link', { name: /Anna Keller/ })
    .first()
    .tap()
  await expect(coach).toHaveURL(/\/clients\/[\w-]+\?tab=calendar$/)
})

test('on a phone on its side the round buttons cover nothing of the toolbar', async ({ coach }) => {
  await coach.setViewportSize({ width: 844, height: 390 })
  await coach.goto('/clients')
  const placeOf = async (name: string | RegExp) => (await coach.getByRole('button', { name }).boundingBox())!
  await expect(async () => {
    const view = await placeOf(/^Switch to/)
    // The right edge of the first button must lie left of the second. A button that is not drawn
    // yet has no box, which raises an error and leads to another try.
    expect(view.x + view.width).toBeLessThan((await placeOf('Add Client')).x)
  }).toPass()
})
