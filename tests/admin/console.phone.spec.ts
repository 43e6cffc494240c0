/*
 * Takes one payee on the compliance page from an empty form to an exported year: the profile is
 * saved, given a file and saved again in its dialog, then a filing is opened and the CSV is read
 * from disk. The order matters, because the export is checked for the number that the first save
 * stored. That number is typed into the form, placed inside the uploaded file and then searched
 * for in the export.
 */
import { readFileSync } from 'node:fs'
import { expect, signIn, test } from '../support/journey'
import { COACH } from '../support/server'

const TIN = '12-3456789'

test('on a phone the operator collects a W-9 with its file, opens a filing and exports the year', async ({ page }) => {
  await signIn(page, { ...COACH, email: 'operator@kalvoro.example' })
  // Of yesterday: nobody has been paid anything on New Year's morning.
  const year = new Date(Date.now() - 86_400_000).getFullYear()
  await page.goto(`/admin/compliance?year=${year}`)
  const card = page.getByRole('listitem').filter({ hasText: 'Prairie Lifters' })
  await card.getByRole('button', { name: 'Profile' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Form held').selectOption('w9')
  await expect(dialog.getByLabel('US person')).toBeChecked()
  await dialog.getByLabel('TIN type').selectOption('ein')
  await dialog.getByLabel('TIN', { exact: true }).fill(TIN)
  await dialog.getByRole('button', { name: 'Save profile' }).click()
  // The new label proves that the number was stored, the empty field that it does not stay in the
  // form in full.
  await expect(dialog.getByLabel('TIN (on file ···6789; type to replace)')).toHaveValue('')

  // What is typed while the file goes up stays.
  await dialog.getByLabel('City').fill('Fargo')
  await dialog.locator('input[type="file"]').setInputFiles({
    name: 'w9.pdf',
    mimeType: 'application/pdf',
    buffer: Buffer.from(`%PDF-1.7 ${TIN}`),
  })
  await expect(dialog.getByRole('button', { name: 'Download form' })).toBeVisible()
  await expect(dialog.getByLabel('City')).toHaveValue('Fargo')
  await dialog.getByRole('button', { name: 'Save profile' }).click()
  await expect(page.getByText('Profile saved').last()).toBeVisible()
  await dialog.getByRole('button', { name: 'Close', exact: true }).last().click()
  await expect(dialog).toBeHidden()

  await card.getByRole('button', { name: 'Open 1099-K' }).click()
  await expect(card.getByRole('button', { name: /1099-K.*draft/ })).toBeVisible()
  // Listening starts before the click; a download that began earlier would be missed.
  const download = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export 1099-K CSV' }).click()
  const csv = readFileSync(await (await download).path(), 'utf8')
  expect(csv).toContain('Prairie Lifters')
  expect(csv).toContain('···6789')
  // Finding the masked number is not enough, since the full one could still stand in another
  // column.
  expect(csv).not.toContain(TIN)
})
