/*
 * Takes one coach task on the phone through three saves: notes closed right after typing, notes
 * typed while offline, and notes whose save works while the list request is refused. After each
 * save the task is opened again through openTasks and has to show the last text typed. The stages
 * build on one another, as they share the task and the open page.
 */
import { expect, test } from '../support/journey'

test('a task noted on the phone keeps every word, also when its notes are closed at once or without a connection', async ({
  coach,
}) => {
  await coach.getByRole('button', { name: 'Add', exact: true }).tap()
  await coach.getByRole('menuitem', { name: 'Add Coach Task' }).tap()
  await coach.getByLabel('Title').fill('Ask Jonas about Sunday')
  await coach.getByRole('button', { name: 'Add Task' }).tap()
  await expect(coach.getByText('Task created')).toBeVisible()

  const openTasks = async () => {
    await coach.getByRole('region', { name: 'Your day' }).getByRole('button', { name: 'Open Your day large' }).tap()
    await coach.getByRole('button', { name: 'Ask Jonas about Sunday' }).tap()
  }
  await openTasks()
  const notes = coach.getByRole('textbox', { name: 'Notes' })
  await notes.fill('He may be travelling.')
  // Armed before the tap, as the reply could come before a later listener exists. Awaiting it
  // keeps the reload from cutting the PATCH off.
  const saved = coach.waitForResponse((response) => response.request().method() === 'PATCH')
  await coach.getByRole('button', { name: 'Close' }).tap()
  await saved
  await coach.reload()
  await openTasks()
  await expect(notes).toHaveValue('He may be travelling.')

  await coach.context().setOffline(true)
  await notes.fill('He is back on Monday.')
  await coach.getByRole('button', { name: 'Close' }).tap()
  await expect(coach.getByText('Failed to update task').last()).toBeVisible()
  await openTasks()
  await expect(notes).toHaveValue('He is back on Monday.')
  // Nothing is tapped or typed once the connection is back, so the PATCH has to go out again by
  // itself.
  const savedAtLast = coach.waitForResponse((response) => response.request().method() === 'PATCH' && response.ok())
  await coach.context().setOffline(false)
  await savedAtLast

  // Saved, but the list can't be read again: the notes are still the new ones.
  await coach.route('**/api/coach-tasks?*', (route) => route.fulfill({ status: 403, json: { success: false } }))
  const refused = coach.waitForResponse((response) => response.status() === 403)
  await notes.fill('He is back on Tuesday.')
  // Shows that the list was asked for again after the edit and was refused before the notes are
  // closed.
  await refused
  await coach.getByRole('button', { name: 'Close' }).tap()
  await openTasks()
  await expect(notes).toHaveValue('He is back on Tuesday.')
})
