/*
 * Takes a coach with a mouse and keyboard through a client's file: a note is written, found again
 * and pinned, an injury added, three documents uploaded and paged through, a library folder given
 * and the brief refreshed. It relies on a client whose file already has entries, as it presses
 * "Load more" before looking for the new note.
 */
import { ask, expect, test } from '../support/journey'
import { threeFiles } from './threeFiles'

test('a coach keeps a client’s file: notes, an injury, documents and the brief', async ({ coach }) => {
  const client = (await ask(coach, '/clients')).find((one: { full_name: string }) => one.full_name === 'Sam Whitlock')
  await coach.goto(`/clients/${client.id}`)

  await coach.getByRole('button', { name: 'Add note' }).first().click()
  await coach.getByLabel('Title').fill('Spring race')
  await coach.getByPlaceholder('Write your note here...').fill('Wants to run 10 km in April')
  await coach.getByRole('button', { name: 'Create Note' }).click()
  await coach
    .getByRole('button', { name: /^Load more/ })
    .first()
    .click()
  const note = coach.getByRole('button', { name: /Spring race/ })
  await note.click()
  // Without the exact match, "Pin" would also fit any button whose name merely contains it, such
  // as "Pinned".
  await coach.getByRole('button', { name: 'Pin', exact: true }).click()
  await expect(note.getByRole('img', { name: 'Pinned' })).toBeVisible()

  await coach.getByRole('button', { name: 'Add', exact: true }).last().click()
  await coach.getByLabel('Title').fill('Sprained ankle')
  await coach.getByRole('switch').click()
  await coach.getByRole('dialog').getByRole('button', { name: 'Add', exact: true }).click()
  await expect(coach.getByRole('button', { name: /Sprained ankle/ })).toBeVisible()

  await coach.getByRole('button', { name: 'New folder' }).click()
  await coach.getByPlaceholder('Folder name').fill('Blood tests')
  await coach.keyboard.press('Enter')
  await coach.getByRole('button', { name: 'Blood tests', exact: true }).click()
  // The files go straight into the input, so no chooser opens. They are handed over oldest first,
  // which puts May at the top of the list.
  await coach.getByLabel('Files to upload').setInputFiles(threeFiles.toReversed())
  await coach.getByRole('button', { name: /^May\.txt/ }).click()
  const preview = coach.getByRole('dialog')
  // The first file is added once more at the end: after July the right arrow has to lead round to
  // May.
  for (const { name, buffer } of [...threeFiles, threeFiles[0]!]) {
    await expect(preview.getByRole('heading', { name })).toBeVisible()
    // Heading and text are compared in each round, so a preview that changed its title but kept
    // the former file's contents would fail.
    await expect(preview.getByText(buffer.toString())).toBeVisible()
    await coach.keyboard.press('ArrowRight')
  }
  await coach.keyboard.press('Escape')

  await coach.getByRole('button', { name: 'Add from library' }).click()
  const folder = coach.getByRole('checkbox', { name: /^Give / }).first()
  const folderName = (await folder.getAttribute('aria-label'))!.replace('Give ', '')
  await folder.click()
  await coach.getByRole('button', { name: 'Give 1' }).click()
  await expect(coach.getByRole('region', { name: 'Material' }).getByText(folderName)).toBeVisible()

  await coach.getByRole('tab', { name: 'Brief' }).click()
  await coach.getByRole('button', { name: 'Refresh' }).click()
  await expect(coach.getByText(/^Written less than a minute ago/)).toBeVisible()
  await coach.getByRole('button', { name: 'Add to the file' }).first().click()
  await expect(coach.getByText('Added to the client file.')).toBeVisible()
  // One such button has to be left after the first was pressed, so what was added is no longer
  // offered and the rest still is.
  await expect(coach.getByRole('button', { name: 'Add to the file' })).toHaveCount(1)
})
