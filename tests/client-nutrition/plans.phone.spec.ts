/*
 * Drives the nutrition tab of one client on a phone as a coach would: choose a day whose refeed
 * raises the target, start a plan from nothing, put one food in it, then switch to another plan.
 * Leaving is what saves the new plan, so the end of the test asks the server for it instead of
 * reading the page, which by then shows the other plan.
 */
import { ask, expect, test } from '../support/journey'

test('on a phone a plan is built from nothing, saved, and left for another', async ({ coach: page }) => {
  const clients: { id: string; full_name: string }[] = await ask(page, '/clients')
  const client = clients.find(({ full_name }) => full_name === 'Grace Holloway-Fitzgerald')!
  await page.goto(`/clients/${client.id}?tab=nutrition`)
  const editor = page.getByTestId('mobile-nutrition-editor')
  // A refeed's day is to reach the refeed's calories, not the goal's.
  await editor.getByRole('button', { name: 'Training day', exact: true }).tap()
  await page.getByRole('button', { name: /^Long-run Saturday/ }).tap()
  await expect(page.getByLabel('Day totals')).toContainText('/ 2,300 kcal')

  // A locator is looked up anew at each use, so this means whichever button comes first in the
  // editor at that moment, and its text follows the open plan.
  const plansChip = editor.getByRole('button').first()
  await plansChip.tap()
  await page.getByRole('button', { name: 'Create new' }).tap()
  await page.getByTestId('plan-type-detailed').tap()
  await expect(page.getByText('This plan has no days yet')).toBeVisible()

  await page.getByRole('button', { name: 'Add meal' }).tap()
  await page.getByLabel('Meal name').fill('Breakfast')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Add food', exact: true }).tap()
  await page.getByLabel('Search food').fill('skyr, plain')
  await page.getByRole('button', { name: /^Skyr, plain/ }).tap()
  await page.getByRole('button', { name: 'Done' }).tap()

  await plansChip.tap()
  await page.getByRole('button', { name: /^Weeks on the road/ }).tap()
  await page.getByRole('button', { name: 'Save & Leave' }).tap()
  await expect(plansChip).toHaveText('Weeks on the road')
  const plans = await ask(page, `/clients/${client.id}/nutrition-plans`)
  // The test never types a name, so the plan is found by the one it was given on creation.
  const made = plans.find(({ name }: { name: string }) => name === 'Custom Nutrition Plan')
  expect(made.calories).toBeGreaterThan(0)
  expect(made.content_json.days).toMatchObject([{ name: 'Day 1', meals: [{ name: 'Breakfast' }] }])
})
