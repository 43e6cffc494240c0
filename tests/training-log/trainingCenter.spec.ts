/*
 * Drives a coach's view of one client's training through a browser. Both tests start in
 * openCenter, which looks the client up by name over the API and returns his id for later
 * requests. One goes from a pain report to the log behind it, changes a load and looks for the new
 * figure in the open windows and in the stored records. The other follows a comment from the log
 * to the conversation and back. Each step needs the state that the steps before it left on the
 * page.
 */
import type { Page } from '@playwright/test'
import { ask, expect, test } from '../support/journey'

/** Repeats one workout, has pain, and was written to by his coach. */
async function openCenter(coach: Page) {
  const client = (await ask(coach, '/clients')).find((one: { full_name: string }) => one.full_name === 'Emre Aydin')
  await coach.goto(`/clients/${client.id}?tab=progress&view=training&t=1`)
  return client.id as string
}

test('from an observation to a corrected log, and every figure follows', async ({ coach }) => {
  const clientId = await openCenter(coach)
  // Of the three parameters in the address opened above, `tab` alone may remain. The `$` makes a
  // leftover `view` or `t` fail.
  await expect(coach).toHaveURL(/\?tab=progress$/)
  await coach.getByRole('button', { name: /^Pain reported/ }).click()
  await coach.getByRole('listitem').filter({ hasText: 'Left knee' }).getByRole('button').click()

  // A locator is looked up again at each use, so this finds the observation's window even while
  // the log lies over it. It hides the global `window` within this test.
  const window = coach.getByRole('dialog').first()
  await expect(window.getByText('“Left knee, going down stairs”')).toBeVisible()
  const opened = window.getByRole('columnheader', { name: /this workout/ })
  await opened.getByRole('button', { name: /^Review workout log/ }).click()
  await coach.getByRole('button', { name: 'Edit log' }).click()

  const first = coach.getByRole('group', { name: 'Set S1' }).first()
  await first.getByLabel('Load').fill('200')
  await coach.getByRole('button', { name: 'Save changes' }).click()
  await expect(coach.getByText('Log updated')).toBeVisible()

  // The window was open before the edit and isn't reopened, so the cell shows 200 only if saving
  // refreshed it.
  await expect(window.getByRole('cell', { name: /^200 × / })).toBeVisible()
  await opened.getByRole('button', { name: /^Review workout log/ }).click()
  await expect(coach.getByText('Edited by Maria Lenk')).toBeVisible()
  await coach.keyboard.press('Escape')
  // The exercise of the corrected set.
  await window.getByRole('rowheader').first().getByRole('button').click()
  await expect(coach.getByText(/^with 1\+ rep/)).toBeVisible()
  await expect(coach.getByText(/^200 kg × /).first()).toBeVisible()
  // With no record at 200 kg the filter gives an empty list, `record` is undefined and the check
  // below fails.
  const [record] = (await ask(coach, `/clients/${clientId}/exercise-records`)).filter(
    (one: { real_1rm: { load_kg: number } }) => one.real_1rm.load_kg === 200,
  )
  expect(record).toBeDefined()

  // One Escape for the exercise, one for the window under it. Waiting for the 1RM text to go keeps
  // the second key from arriving while the upper layer is still open.
  await coach.keyboard.press('Escape')
  await expect(coach.getByText('Best estimated 1RM')).toHaveCount(0)
  await coach.keyboard.press('Escape')
  await expect(coach.getByRole('dialog')).toHaveCount(0)
  await expect(coach.getByRole('heading', { name: 'Needs attention' })).toBeVisible()
})

test('a comment stands in the conversation, opens its log from there, and leaves a trace when it is removed', async ({
  coach,
}) => {
  const clientId = await openCenter(coach)
  await coach.getByRole('tab', { name: 'Workouts', exact: true }).click()
  await coach
    .getByRole('button', { name: /exercises · \d+ sets/ })
    .first()
    .click()
  await coach
    .getByRole('button', { name: /^Review workout log/ })
    .first()
    .click()
  await coach.getByRole('textbox', { name: 'Comment' }).fill('Strong finish today!')
  await coach.getByRole('button', { name: 'Send comment' }).click()
  await expect(coach.getByText('Comment sent to the client’s conversation')).toBeVisible()
  await coach.getByRole('button', { name: 'React with an emoji' }).click()
  await coach.getByRole('button', { name: '💪', exact: true }).first().click()
  await expect(coach.getByRole('button', { name: '💪 by You' })).toBeVisible()

  // Conversations have ids of their own, so the chat is found through the client's id.
  const chat = (await ask(coach, '/conversations')).find((one: { client_id: string }) => one.client_id === clientId)
  await coach.goto(`/messages?c=${chat.id}`)
  // The text may stand in more than one place on the page, and a locator with two matches would
  // fail here without `last()`.
  await expect(coach.getByText('Strong finish today!').last()).toBeVisible()
  await coach
    .getByRole('button', { name: /^Comment on your workout/ })
    .last()
    .click()
  await expect(coach.getByRole('dialog').getByText('Strong finish today!')).toBeVisible()
  await coach.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await expect(coach.getByText('Comment deleted')).toBeVisible()
  await coach.keyboard.press('Escape')
  // The comment's text is deleted, but the conversation keeps this line in its place.
  await expect(coach.getByText('Comment removed').last()).toBeVisible()
})
