/*
 * Fills a client's file from a phone, section by section: a pinned note, a limitation, a folder
 * with three files, a folder from the library and the brief. Each step ends with a check that its
 * result is on the page before the next begins. The shared list of files sets the order in which
 * the preview has to show them.
 */
import { ask, expect, test } from '../support/journey'
import { threeFiles } from './threeFiles'

test('on a phone a coach keeps a client’s file', async ({ coach }) => {
  const client = (await ask(coach, '/clients')).find((one: { full_name: string }) => one.full_name === 'Sam Whitlock')
  await coach.goto(`/clients/${client.id}`)
  const dialog = coach.getByRole('dialog')
  const row = (name: string | RegExp) => coach.getByRole('button', { name })

  await coach.getByRole('button', { name: 'Add note' }).last().tap()
  await coach.getByLabel('Title').fill('Spring race')
  await coach.getByPlaceholder('Write your note here...').fill('Wants to run 10 km in April')
  await coach.getByRole('switch', { name: 'Pin to top' }).tap()
  await coach.getByRole('button', { name: 'Create Note' }).tap()
  await expect(row(/^Spring race/)).toBeVisible()

  await row('Add limitation').tap()
  await coach.getByLabel('Title').fill('Sprained ankle')
  await coach.getByRole('switch').tap()
  await dialog.getByRole('button', { name: 'Add', exact: true }).tap()
  await expect(row(/^Sprained ankle/)).toBeVisible()

  await row('Add file or folder').tap()
  await row('New folder').tap()
  await coach.getByPlaceholder('Folder name').fill('Blood tests')
  await dialog.getByRole('button', { name: 'Create' }).tap()
  await row(/^Blood tests/).tap()
  await row('Add file or folder').tap()
  // The wait begins before the tap that opens the chooser, otherwise the event could pass
  // unnoticed.
  const choosing = coach.waitForEvent('filechooser')
  await row(/^Upload files/).tap()
  // Uploaded as July, June, May, so that May is the newest and stands first. The reversed list is
  // a copy, which leaves the shared one as it was.
  await (await choosing).setFiles(threeFiles.toReversed())
  await row(/^May\.txt/).tap()
  // Four rounds: May, June, July and May again, which shows that the next file after the last is
  // the first.
  for (const { name } of [...threeFiles, threeFiles[0]!]) {
    await expect(dialog.getByRole('heading', { name })).toBeVisible()
    await row('Next file').tap()
  }
  await dialog.getByRole('button', { name: 'Close' }).tap()

  await row(/^Add from library/).tap()
  const folder = coach.getByRole('checkbox', { name: /^Give / }).first()
  // The label reads "Give" and the folder's name; what remains is looked for under the client's
  // material afterwards.
  const folderName = (await folder.getAttribute('aria-label'))!.replace('Give ', '')
  await folder.tap()
  await row('Give 1').tap()
  await expect(coach.getByRole('region', { name: 'Material' }).getByText(folderName)).toBeVisible()

  await row(/Change section/).tap()
  await coach.getByRole('radio', { name: /^Brief/ }).tap()
  await row('Refresh').tap()
  await expect(coach.getByText(/^Written less than a minute ago/)).toBeVisible()
  await row('Add note').last().tap()
  await expect(coach.getByText('Added to the client file.')).toBeVisible()
})
