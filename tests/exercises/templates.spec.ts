/*
 * Puts workouts through the actions on several at once: tagging, duplicating and assigning, then
 * deletes one from its own menu. Two workouts are selected afresh before each of the group
 * actions. Failures are set up just before the step they should hit, and the toasts tell how much
 * of it succeeded.
 */
import type { Page } from '@playwright/test'
import { breakOnce, expect, test } from '../support/journey'

/**
 * The exact name matters once copies exist: "Deload Full Body" must not match a card that ends in
 * "(Copy)".
 */
const card = (page: Page, name: string) =>
  page.getByRole('listitem').getByRole('checkbox', { name: `Select ${name}`, exact: true })
const toast = (page: Page, text: string) => page.getByText(text, { exact: true })

test('workouts are made, tagged, copied, scheduled and deleted, through failures', async ({ coach }) => {
  await coach.goto('/master-workouts')
  await coach.getByRole('button', { name: 'New Workout' }).click()
  await coach.getByLabel('Workout Name').fill('Sunday Circuit')
  await coach.getByRole('button', { name: 'Save Workout' }).click()
  await expect(card(coach, 'Sunday Circuit')).toBeVisible()

  await card(coach, 'Deload Full Body').click()
  await card(coach, 'Arms and Shoulders').click()
  await coach.getByRole('button', { name: 'Edit tags' }).click()
  await coach.getByRole('dialog').getByRole('checkbox', { name: 'Travel' }).click()
  await coach.getByRole('button', { name: 'Add 1 tag' }).click()
  await expect(toast(coach, 'Added 1 tag on 2 workouts')).toBeVisible()
  await coach.getByRole('button', { name: 'Filters' }).click()
  await coach.getByRole('checkbox', { name: 'Travel' }).click()
  await coach.keyboard.press('Escape')
  await expect(coach.getByRole('button', { name: /^Actions for/ })).toHaveCount(4)

  // Only one of the two requests fails. The other must still go through, which leaves one copy and
  // a message that counts both outcomes.
  await breakOnce(coach, 'POST', /\/duplicate$/)
  await card(coach, 'Deload Full Body').click()
  await card(coach, 'Arms and Shoulders').click()
  await coach.getByRole('button', { name: 'Duplicate' }).click()
  await expect(toast(coach, 'Duplicated 1 of 2 workouts, 1 failed')).toBeVisible()
  await expect(coach.getByRole('checkbox', { name: /\(Copy\)$/ })).toHaveCount(1)

  const scheduled: string[] = []
  // Listens before the assignment is sent, so that no reply is missed. Only successful posts
  // count, and the date is taken from what was sent, not from the answer.
  coach.on('response', (reply) => {
    if (!reply.url().endsWith('/client-sessions') || reply.request().method() !== 'POST' || !reply.ok()) return
    scheduled.push(reply.request().postDataJSON().scheduled_date)
  })
  await card(coach, 'Deload Full Body').click()
  await card(coach, 'Arms and Shoulders').click()
  await coach.getByRole('button', { name: 'Assign' }).click()
  const dialog = coach.getByRole('dialog', { name: 'Assign to Clients' })
  await dialog.getByLabel('Start date').fill('2031-03-30')
  await dialog.getByLabel('Schedule the 2 items on consecutive days').click()
  // The first checkbox of the dialog is passed over: 0 and 1 become positions 1 and 2.
  for (const at of [0, 1])
    await dialog
      .getByRole('checkbox')
      .nth(at + 1)
      .click()
  await dialog.getByRole('button', { name: 'Assign (2 clients)' }).click()
  await expect(toast(coach, 'Assigned to 2 clients')).toBeVisible()
  // Two workouts for two clients make four sessions, the first workout on the start date and the
  // second a day later. Replies may come in any order, hence the sorting; dates written this way
  // sort correctly as text.
  expect(scheduled.sort()).toEqual(['2031-03-30', '2031-03-30', '2031-03-31', '2031-03-31'])

  await breakOnce(coach, 'DELETE', /\/workout-sessions\//)
  // The same deletion runs twice. The first fails and must leave the card in place, or the second
  // would find no menu to open.
  for (const message of ['Failed to delete workout', 'Workout deleted successfully']) {
    await coach.getByRole('button', { name: 'Actions for Deload Full Body', exact: true }).click()
    await coach.getByRole('menuitem', { name: 'Delete' }).click()
    await coach.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
    await expect(toast(coach, message)).toBeVisible()
  }
  await expect(card(coach, 'Deload Full Body')).toHaveCount(0)
})
