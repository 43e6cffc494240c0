/*
 * Walks through settings on a phone by the page's own back button and by the browser's, and checks
 * that unsaved input is not lost on the way.
 */
import { expect, test } from '../support/journey'

test('on a phone each setting has its own page, and the way back leads to the list', async ({ coach: page }) => {
  await page.goto('/settings')
  await page.getByRole('button', { name: 'Tags' }).tap()
  await expect(page.getByRole('heading', { level: 1, name: 'Tags' })).toBeVisible()
  await page.getByRole('button', { name: 'Back to Settings' }).tap()
  await expect(page).toHaveURL('/settings')

  await page.getByRole('button', { name: 'Profile' }).tap()
  await page.getByLabel('First Name').fill('Marie')
  // Leaving with a changed name raises a question, and staying must keep the text.
  await page.goBack()
  await page
    .getByRole('alertdialog')
    .getByRole('button', { name: /Keep|Stay/ })
    .tap()
  await expect(page.getByLabel('First Name')).toHaveValue('Marie')
  await page.getByRole('button', { name: 'Save Changes' }).tap()
  await expect(page.getByText('Profile saved')).toBeVisible()
  // Once saved, the same step back goes through to the list.
  await page.goBack()
  await expect(page.getByRole('heading', { level: 1, name: 'Settings' })).toBeVisible()
})
