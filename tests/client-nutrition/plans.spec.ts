/*
 * Follows one plan from template to restored version on the desktop page, comparing what the page
 * shows with what the server holds. The quantity of one food carries the story: it is changed to
 * 100, must survive an attempt to leave and a failed save, and falls back to 60 when the earlier
 * version is restored. The calories of the two stored states must differ accordingly.
 */
import type { Page } from '@playwright/test'
import { ask, breakOnce, expect, test } from '../support/journey'

async function openNutrition(page: Page, name: string) {
  const clients: { id: string; full_name: string }[] = await ask(page, '/clients')
  const { id } = clients.find((client) => client.full_name === name)!
  await page.goto(`/clients/${id}?tab=nutrition`)
  // A function and not a list, so that each call reads the plans as they are stored at that
  // moment.
  return { id, plans: () => ask(page, `/clients/${id}/nutrition-plans`) }
}

const notice = (page: Page, text: string) => page.locator('[data-sonner-toast]').filter({ hasText: text })

test('a template becomes the client’s plan, is edited and saved, and its earlier version comes back', async ({
  coach: page,
}) => {
  const { plans } = await openNutrition(page, 'Eleni Markou')
  await page.getByRole('button', { name: 'Assign Template' }).first().click()
  await page.getByPlaceholder('Search templates...').fill('training and')
  await page.getByRole('button', { name: /^Training and rest days/ }).click()
  await page.getByRole('button', { name: 'Assign Plan' }).click()
  await expect(notice(page, 'Plan assigned')).toBeVisible()

  const quantity = page.getByRole('spinbutton', { name: 'Quantity of Rolled oats' })
  await quantity.fill('100')
  // Changing tabs with an unsaved edit raises a question, and staying must not lose the 100.
  await page.getByRole('tab', { name: 'Training' }).click()
  await page.getByRole('button', { name: 'Stay' }).click()
  await expect(quantity).toHaveValue('100')

  // Only the first save meets the failure; the same button pressed again has to succeed without
  // the edit being typed anew.
  await breakOnce(page, 'POST', /\/nutrition-plan-snapshots$/)
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(notice(page, 'Error')).toBeVisible()
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(notice(page, 'Nutrition plan saved')).toBeVisible()
  const [saved] = await plans()
  const oats = saved.content_json.days[0].meals[0].options[0].ingredients[0]
  expect(oats).toMatchObject({ quantity: 100, category: expect.any(String) })

  await page.getByText('History (1)').click()
  await page.getByRole('button', { name: 'Restore' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Restore' }).click()
  await expect(quantity).toHaveValue('60')
  // Restoring adds an entry to the history too, so the count goes from 1 to 2.
  await expect(page.getByText('History (2)')).toBeVisible()
  const [restored] = await plans()
  expect(restored.calories).toBeLessThan(saved.calories)
})
