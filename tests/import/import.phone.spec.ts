/*
 * Imports a Greek weight list twice and turns a pasted program into a draft, both on the data
 * import page of a phone.
 */
import { expect, test } from '../support/journey'

test('on a phone a coach imports a Greek list; the second time nothing is written twice', async ({ coach }) => {
  // Semicolons part the columns and 70,5 has a decimal comma. Both days are above 12, so the dates
  // can only be read day first.
  const text =
    'Ημερομηνία;Όνομα;Βάρος (kg)\n13/01/2026;Δήμητρα Παπακωνσταντίνου;70,5\n14/01/2026;Δήμητρα Παπακωνσταντίνου;70,1'
  // The same file goes in twice: its two rows make 2 entries, then 0, as they are already there.
  for (const written of ['2 entries written', '0 entries written']) {
    await coach.goto('/data-import')
    await coach
      .getByLabel('Spreadsheet to import')
      .setInputFiles({ name: 'ζυγίσεις.csv', mimeType: 'text/csv', buffer: Buffer.from(text) })
    await expect(coach.getByText('Matched', { exact: true })).toBeVisible({ timeout: 20_000 })
    await coach.getByRole('button', { name: 'Import', exact: true }).click()
    await expect(coach.getByText(written)).toBeVisible()
  }
})

test('a pasted program becomes a draft, and what could not be read is named', async ({ coach }) => {
  await coach.goto('/data-import')
  await coach
    .getByLabel('Program as text')
    .fill(
      'UPPER A\nA1 Bench press 4x6 @RPE8\nA2 Seated cable row 4x10\nLOWER\nBack squat 5x5\nhoist the moon\nFULL\nMoonwalk drag 3x8',
    )
  await coach.getByRole('button', { name: 'Read it into a draft' }).click()
  // This line is neither a heading in capitals nor has sets and reps such as 4x6.
  await expect(coach.getByText('Could not read: hoist the moon')).toBeVisible()
})
