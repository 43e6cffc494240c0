/*
 * Plans a refeed for one day of a client's calendar and gives that day its own copy of a meal plan
 * day. The number of days in the main plan is the measure throughout: it is read before anything
 * happens, must be one higher after saving, and must be back at the start once the refeed is
 * deleted. In between, the targets of the chosen date are read from the server, and the copied day
 * is opened from the notice and saved.
 */
import type { Page } from '@playwright/test'
import { criticalFindings } from '../support/accessibility'
import { ask, expect, test } from '../support/journey'

const notice = (page: Page, text: string) => page.locator('[data-sonner-toast]').filter({ hasText: text })

test('a refeed on a copied day shows on the calendar and changes that day’s targets; deleting it takes the copy along', async ({
  coach: page,
}) => {
  const clients: { id: string; full_name: string }[] = await ask(page, '/clients')
  const { id } = clients.find((client) => client.full_name === 'Ivo Petrov')!
  // Counts the days of the main plan alone, reading it from the server on each call; a client
  // without a main plan would make this throw.
  const planDays = async () => {
    const plans: { is_main: boolean; content_json: { days: object[] } }[] = await ask(
      page,
      `/clients/${id}/nutrition-plans`,
    )
    return plans.find((plan) => plan.is_main)!.content_json.days.length
  }
  const before = await planDays()
  await page.goto(`/clients/${id}?tab=calendar`)
  await page.getByRole('button', { name: 'Diet', exact: true }).click()
  await page.getByTestId('strategy-add-refeed').click()

  const dialog = page.getByRole('dialog')
  await dialog.getByRole('button', { name: 'Next month' }).click()
  // The 20th exists in every month. The pattern wants a weekday, a comma, then 20 and a space, so
  // neither another day nor a year such as 2031 can match.
  const day = dialog.getByRole('button', { name: /^\w+, 20 / })
  // The date is taken from the button itself, so the later request for targets asks for the very
  // day that was pressed.
  const date = (await day.getAttribute('data-day'))!
  await day.click()
  await page.getByTestId('strategy-kcal').fill('3,000')
  await expect(page.getByTestId('strategy-kcal-line')).toContainText('vs the goal → carbs')
  await page.getByTestId('strategy-meal-plan').click()
  await page
    .getByRole('option', { name: /^A copy of/ })
    .first()
    .click()
  await page.getByTestId('strategy-more').click()
  await page.getByLabel('Name', { exact: true }).fill('Long run')
  expect(await criticalFindings(page)).toEqual([])
  // Leaving asks, and staying keeps every word.
  await page.getByTestId('strategy-back').click()
  await page.getByRole('button', { name: 'Keep editing' }).click()
  await page.getByTestId('strategy-save').click()
  await expect(notice(page, 'Saved')).toContainText('“Long run” added to')
  expect(await planDays()).toBe(before + 1)
  const { days } = await ask(page, `/clients/${id}/targets?from=${date}&to=${date}`)
  // With the same date as start and end there must be exactly one entry, as matching an array also
  // compares its length.
  expect(days).toMatchObject([
    { nutrition: { calories: 3000 }, nutrition_strategy: { type: 'refeed', name: 'Long run' } },
  ])

  await dialog.getByRole('button', { name: 'Close' }).click()
  await notice(page, 'Saved').getByRole('button', { name: 'Edit meals' }).click()
  await expect(dialog.getByRole('button', { name: /^Long run/, pressed: true })).toBeVisible()
  await dialog.getByRole('button', { name: 'Save & back' }).click()
  // The refeed lies a month ahead, so the calendar has to be turned before its badge can be found.
  await page.getByRole('button', { name: 'Next month' }).click()
  const badge = page.getByRole('button', { name: /Long run/ }).first()
  await badge.click()
  await page.getByTestId('strategy-delete').click()
  await dialog.getByRole('button', { name: 'Close' }).click()
  await expect(badge).toBeHidden()
  await page.reload()
  // The count is polled, since it may take a moment before the server's answer has dropped the
  // copied day.
  await expect.poll(planDays).toBe(before)
})
