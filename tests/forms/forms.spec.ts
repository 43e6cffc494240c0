/*
 * Follows a form from its name to the copies that clients hold, then looks at answers that were
 * already sent in. The first test builds on its own steps: the question typed early is lost,
 * restored, published, reworded and at last searched for in a client's copy. The second needs
 * stored check-ins with photos and changes none of them. Both work through the screen, and the
 * first also asks the server what was really stored.
 */
import { ask, breakOnce, expect, test } from '../support/journey'

test('a coach makes a check-in, tries it out, publishes it and gives it to three clients', async ({ coach }) => {
  // The same words can be on the page more than once, and a locator with several matches would
  // fail, hence the first one. The promise is returned, so callers have to await it.
  const toast = (text: string | RegExp) => expect(coach.getByText(text).first()).toBeVisible()
  await coach.goto('/forms?new=1')
  await coach.getByLabel('Form Name *').fill('Spring Restart')
  await coach.keyboard.press('Enter')
  await expect(coach).toHaveURL(/\/forms\/[^/]+\/builder$/)

  await coach.getByRole('button', { name: 'Publish' }).click()
  await toast('Not published. The form has no questions yet.')
  await coach.getByRole('button', { name: 'Scale', exact: true }).click()
  await coach.getByPlaceholder('Type your question').fill('How fresh do you feel?')
  // A tab that is closed too early loses nothing, and neither does a lost connection.
  coach.once('dialog', (prompt) => prompt.accept())
  // The handler above must be registered before this reload, which raises the browser's question
  // about leaving.
  await coach.reload()
  await toast('Your unsaved changes are back')
  await breakOnce(coach, 'PATCH', /\/forms\//)
  await coach.getByRole('button', { name: 'Save', exact: true }).click()
  await toast('Failed to save form')
  await coach.getByRole('button', { name: 'Publish' }).click()
  await toast('Form published')
  // The save failed just before, so publishing has to store the open changes as well.
  await expect(coach.getByText('Unsaved', { exact: true })).toBeHidden()

  await coach.getByRole('button', { name: 'Preview' }).click()
  const preview = coach.getByRole('dialog')
  await expect(preview.getByText('How fresh do you feel?')).toBeVisible()
  await coach.keyboard.press('Escape')

  // What is on screen is given, also when it was not saved yet.
  await coach.getByRole('button', { name: 'How fresh do you feel?' }).click()
  await coach.getByPlaceholder('Type your question').fill('How fresh do you feel today?')
  await coach.getByRole('tab', { name: 'Assignments' }).click()
  await coach.getByRole('button', { name: 'Assign to Clients' }).first().click()
  const dialog = coach.getByRole('dialog')
  for (const name of ['Callum Reid', 'Katerina Doukas', 'Ruth Adler']) {
    await dialog.getByRole('searchbox').fill(name)
    // The pattern matches part of the label, so the box is found whatever else its label says.
    await dialog.getByRole('checkbox', { name: new RegExp(name) }).click()
  }
  // Each search replaces the one before, so the 3 shows that ticks outlast a change of the list.
  await dialog.getByRole('button', { name: 'Assign (3)' }).click()
  // Two of them only bought a program: one has a check-in to lose.
  await expect(dialog.getByText('now: In-Depth Check-in')).toBeVisible()
  await dialog.getByRole('button', { name: 'Replace' }).click()
  await toast('Assigned to 3 clients.')
  await expect(coach.getByRole('row', { name: /Ruth Adler/ })).toContainText('Pending')
  const [ruth] = (await ask(coach, '/clients')).filter((one: { full_name: string }) => one.full_name === 'Ruth Adler')
  const copies: { name: string; fields_json: unknown }[] = await ask(coach, `/forms?client_id=${ruth.id}`)
  // Searching the copy as text keeps the test independent of how the fields are nested. If no copy
  // has that name, there is no text to search and the check fails too.
  expect(JSON.stringify(copies.find((copy) => copy.name === 'Spring Restart'))).toContain(
    'How fresh do you feel today?',
  )
  await expect(coach.getByText(/The 3 clients who already have it keep their own copy/)).toBeVisible()
})

test('what came back can be looked at and played, in the inbox and with its form', async ({ coach }) => {
  await coach.goto('/check-ins?tab=inbox')
  await coach.getByRole('tab', { name: /^Done/ }).click()
  await coach.getByRole('searchbox').fill('In-Depth')
  const opened = coach.getByRole('article')
  const rows = coach.getByTestId('checkin-row')
  // Photos come with every second check-in.
  await expect(async () => {
    // Listing the rows does not wait for them. An empty or half-loaded list ends in the error
    // below, which starts another attempt.
    for (const row of (await rows.all()).slice(0, 6)) {
      await row.getByRole('button').first().click()
      await expect(opened.getByText('Progress Photos')).toBeVisible()
      // This looks once without waiting, which is why the heading is awaited first. Returning ends
      // the search with this check-in still open, as the steps after it need.
      if (await opened.getByTestId('answer-photos').first().isVisible()) return
    }
    // Without an error the block would count as passed although no photos were found.
    throw new Error('No check-in with photos')
  }).toPass()
  await opened.getByTitle('Open photo').first().click()
  await expect(coach.getByText('Photo 1 of 3')).toBeVisible()
  // Going back from the first photo wraps round to the last, from 1 to 3.
  await coach.getByRole('button', { name: 'Previous photo' }).click()
  await expect(coach.getByText('Photo 3 of 3')).toBeVisible()
  await coach.keyboard.press('Escape')

  await opened.getByRole('link', { name: 'In-Depth Check-in' }).click()
  await expect(coach).toHaveURL(/\/builder$/)
  await coach.getByRole('tab', { name: 'Submissions' }).click()
  // Counting starts at 0, so this is the second row of the table.
  await coach.getByRole('row').nth(1).click()
  await expect(coach.getByRole('dialog').getByText('Body weight')).toBeVisible()
})
