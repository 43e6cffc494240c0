/*
 * Exercises the client list from a new account with one client to messages, exports and changes to
 * many at once. Requests are made to fail in two ways: some break off, while others reach the
 * server and lose their answer, so that trying again could do the work twice. Several tests
 * therefore end by asking the server what it holds. Selections, filters and drafts build up within
 * a test, so its steps depend on their order, and some tests open a second page to see what
 * another visitor would get.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { criticalFindings } from '../support/accessibility'
import { ask, breakOnce, expect, loseAnswerOnce, test } from '../support/journey'

test('a new coach adds the first client, who fills in their profile with the link', async ({
  page,
  browser,
  server,
}) => {
  // Starts without the signed-in coach that the other tests use, as the account is made here.
  await page.goto('/register')
  await page.getByLabel('Full name').fill('Nora Lind')
  await page.getByLabel('Email').fill('nora@example.com')
  await page.getByLabel('Password', { exact: true }).fill('long enough')
  await page.getByLabel('Confirm password').fill('long enough')
  await page.getByRole('button', { name: 'Create account' }).click()
  await expect(page).toHaveURL('/')

  await page.goto('/clients?new=1')
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Full Name *').fill('Cleo Fox')
  // The part of the address that opened the dialog is gone again, so a reload would not ask for a
  // new client.
  await expect(page).toHaveURL('/clients')
  await dialog.getByLabel('Notes').fill('Sore knee')
  // The first response is lost on its way back: the client was made all the same, and only once.
  await loseAnswerOnce(page, '**/api/clients')
  await dialog.getByRole('button', { name: 'Add Client' }).click()
  await expect(page.getByText('Failed to create client')).toBeVisible()
  // The client and the invitation are separate requests. This one breaks the second, so the client
  // is reported as added while the link needs another try.
  await breakOnce(page, 'POST', /onboarding-invite$/)
  await dialog.getByRole('button', { name: 'Add Client' }).click()
  await expect(dialog.getByText('Cleo Fox has been added successfully.')).toBeVisible()
  await dialog.getByRole('button', { name: 'Try again' }).click()
  const link = (await dialog.getByText(/\/onboard\//).textContent()) as string

  // A fresh context shares no cookies with the coach, so the link has to work without a login.
  const client = await (await browser.newContext()).newPage()
  await client.goto(link)
  // Filled in from the first word of the full name.
  await expect(client.getByLabel('First name')).toHaveValue('Cleo')
  await client.getByRole('button', { name: 'Continue' }).click()
  await client.getByText('Female', { exact: true }).click()
  await client.getByLabel('Birth date').fill('1990-04-12')
  // Metres for centimetres, and a lost decimal point.
  await client.getByLabel('Height').fill('1.71')
  await client.getByLabel('Current weight').fill('684')
  await client.keyboard.press('Enter')
  // Both values are out of range: 1.71 lies under 50 and 684 over 400. Checking the description
  // makes sure that the message is tied to its field for screen readers too.
  await expect(client.getByLabel('Height')).toHaveAccessibleDescription(/50 to 280 cm/)
  await expect(client.getByLabel('Current weight')).toHaveAccessibleDescription(/20 to 400 kg/)
  await client.getByLabel('Height').fill('171')
  await client.getByLabel('Current weight').fill('68.4')
  await client.getByRole('button', { name: 'Continue' }).click()
  await client.getByText('Lightly Active').click()
  await client.getByRole('button', { name: 'Finish' }).click()
  await expect(client.getByText('All set!')).toBeVisible()

  // The coach's page has stood open with this dialog while the client answered.
  await dialog.getByRole('button', { name: 'Go to client dashboard' }).click()
  await expect(page).toHaveURL(/\/clients\/[\w-]+$/)
  await expect(page.getByRole('heading', { name: 'Cleo Fox' })).toBeVisible()
  const clientId = new URL(page.url()).pathname.split('/').at(-1)
  expect(await ask(page, `/clients/${clientId}`)).toMatchObject({ activity_level: 'lightly_active' })
  // A list of one must match in length, so adding the client twice has not doubled the note.
  expect(await ask(page, `/clients/${clientId}/notes`)).toMatchObject([{ content: 'Sore knee' }])
  await page.getByRole('button', { name: /Client Info/ }).click()
  for (const answer of ['Female', '171 cm']) await expect(dialog.getByText(answer, { exact: true })).toBeVisible()
  await page.goto(`${server.url}/clients`)
  // A fresh load of the list proves that the repeated request made no second client.
  await expect(page.getByText('1 total clients')).toBeVisible()
})

test('a filtered list can be linked to; five clients get one message and become a table', async ({
  coach,
  context,
}) => {
  await coach.goto('/clients')
  await coach.getByRole('combobox', { name: 'Health' }).click()
  await coach.getByRole('option', { name: 'Gone quiet' }).click()
  // The closing list gives the focus back first.
  await expect(coach.getByRole('combobox', { name: 'Health' })).toBeFocused()
  // Typed key by key, as a person would, and the address must end up with the whole word.
  await coach.getByLabel('Search clients').pressSequentially('en')
  await expect(coach).toHaveURL('/clients?health=at-risk&q=en')
  // Reads the names as they are at that moment without waiting, so both pages first have to show
  // their result line.
  const names = (page: Page) => page.locator('tbody a .font-medium').allTextContents()
  await expect(coach.getByText(/^Showing \d of \d+ clients$/)).toBeVisible()
  // Opened in the same context, so it shares the coach's login but gets the filters from the
  // address alone.
  const other = await context.newPage()
  await other.goto(coach.url())
  await expect(other.getByText(/^Showing \d of \d+ clients$/)).toBeVisible()
  expect(await names(other)).toEqual(await names(coach))
  await other.close()
  // The way back from a client leads to the list as it was left.
  const byName = coach.getByRole('columnheader', { name: 'Client', exact: true })
  await byName.getByRole('button').click()
  await coach.locator('tbody').getByRole('link').first().click()
  await coach.getByRole('navigation', { name: 'Back' }).getByRole('link', { name: 'Clients' }).click()
  await expect(coach).toHaveURL('/clients?health=at-risk&q=en')
  // The order is not part of the address checked above, so it has to be remembered in another way.
  await expect(byName).toHaveAttribute('aria-sort', 'ascending')
  await coach.getByRole('button', { name: 'Clear all filters' }).click()
  await expect(coach).toHaveURL('/clients')
  await expect(coach.getByLabel('Search clients')).toHaveValue('')

  // A client's own name must not run in a spreadsheet.
  await coach.getByRole('button', { name: 'Add Client' }).click()
  // The name starts like a formula and contains a comma, which tries both the protection and the
  // quoting of the export.
  await coach.getByLabel('Full Name *').fill('=1+1, Eve')
  await coach.getByRole('dialog').getByRole('button', { name: 'Add Client' }).click()
  await expect(coach.getByRole('heading', { name: 'Client created' }).last()).toBeVisible()
  await coach.keyboard.press('Escape')

  const select = (name: string) => coach.getByRole('checkbox', { name: `Select ${name}` }).click()
  await coach.getByLabel('Search clients').fill('eve')
  await select('=1+1, Eve')
  // Ticked clients stay so when the list shows others.
  await coach.getByLabel('Search clients').fill('')
  for (const name of ['Eleni Markou', 'Anna Keller', 'Ben Okafor', 'Clara Dumont']) await select(name)
  const bar = coach.getByRole('toolbar', { name: 'Selection' })
  await coach.getByLabel('Search clients').fill('anna keller')
  // Five are ticked and the search leaves one of them in view, which makes 4 not shown.
  await expect(bar).toContainText('5 selected, 4 of them not shown')
  // Waiting starts before the click, so a quick download is not missed.
  const download = coach.waitForEvent('download')
  await bar.getByRole('button', { name: 'Export CSV' }).click()
  const lines = (await readFile(await (await download).path(), 'utf8')).split('\n')
  // One heading and five clients, with no line break after the last.
  expect(lines).toHaveLength(6)
  // The file starts with a byte order mark, by which spreadsheets recognise UTF-8.
  expect(lines[0]).toBe('\uFEFFName,Email,Status,Check-in Day')
  // The apostrophe makes a spreadsheet take the name as text, and the quotes keep its comma from
  // starting a new column. The empty place is the missing email.
  expect(lines).toContain(`"'=1+1, Eve",,active,Monday`)

  await bar.getByRole('button', { name: 'Message 5 clients' }).click()
  const text = coach.getByRole('textbox', { name: 'Message' })
  await text.fill('Hi , how are you?')
  await text.press('Home')
  // Three steps to the right, one for each character of the greeting, put the cursor just before
  // the comma, where the button inserts the placeholder.
  for (const _ of 'Hi ') await text.press('ArrowRight')
  await coach.getByRole('button', { name: '{first name}' }).click()
  await expect(text).toHaveValue('Hi {first name}, how are you?')
  // A slip of the hand takes nothing away.
  await coach.mouse.click(20, 20)
  await coach.getByRole('button', { name: 'Keep editing' }).click()
  await coach.getByRole('button', { name: 'Send to 5 clients' }).click()
  await loseAnswerOnce(coach, '**/api/messaging/bulk-message')
  // The exact name keeps this apart from the button that names the number of clients.
  await coach.getByRole('button', { name: 'Send', exact: true }).click()
  await expect(coach.getByText('The message could not be sent.')).toBeVisible()
  await coach.getByRole('button', { name: 'Send', exact: true }).click()
  await expect(coach.getByText('Sent to 5 clients')).toBeVisible()
  await expect(bar).toBeHidden()
  const conversations = await ask(coach, '/conversations')
  const body = 'Hi Eleni, how are you?'
  const hers = conversations.find((one: { last_message: { body: string } | null }) => one.last_message?.body === body)
  const messages = await ask(coach, `/conversations/${hers.id}/messages`)
  // The first try reached the server although the coach saw it fail, so the second must not
  // deliver the message again. The placeholder has become the first name.
  expect(messages.filter((one: { body: string }) => one.body === body)).toHaveLength(1)
})

test('what fails on the list is not shown as done, and a deleted client leaves no tab behind', async ({
  coach,
  context,
}) => {
  await coach.goto('/clients?status=active')
  await coach.getByRole('checkbox', { name: 'Select all clients' }).click()
  const bar = coach.getByRole('toolbar', { name: 'Selection' })
  // Breaks the first of the requests that go out per client, so that one fails and the others
  // succeed.
  await breakOnce(coach, 'PATCH', /\/api\/clients\//)
  await bar.getByRole('button', { name: 'Pause' }).click()
  await expect(coach.getByText(/^\d+ clients paused$/)).toBeVisible()
  await expect(coach.getByText('Failed to pause 1 client')).toBeVisible()
  // Paused clients drop out of the filtered list, which leaves the one that failed.
  await expect(coach.getByText(/^Showing 1 of \d+ clients$/)).toBeVisible()
  // The failed client stays selected, so the coach can try again without searching for them.
  await expect(bar).toContainText('1 selected')

  await bar.getByRole('button', { name: 'Tags' }).click()
  const tag = coach.getByRole('checkbox', { name: 'Stage' })
  await expect(tag).not.toBeChecked()
  await context.setOffline(true)
  await tag.click()
  await expect(coach.getByText('Failed to update tags')).toBeVisible()
  // The box must not keep a tick for a change that never reached the server.
  await expect(tag).not.toBeChecked()
  await context.setOffline(false)
  await coach.keyboard.press('Escape')

  const link = coach.locator('tbody').getByRole('link').first()
  // Kept now, because the row and its link are gone once the client is deleted.
  const url = await link.getAttribute('href')
  await link.click({ modifiers: ['Control'] })
  await expect(coach.getByText(/added to tabs$/)).toBeVisible()
  await coach.getByRole('button', { name: 'Client actions' }).click()
  await coach.getByRole('menuitem', { name: 'Delete Client' }).click()
  await coach.getByRole('button', { name: 'Delete', exact: true }).click()
  await expect(coach.getByText('Client deleted')).toBeVisible()
  // Matches links anywhere on the page, so it covers the tab as well as the row.
  await expect(coach.locator(`a[href="${url}"]`)).toHaveCount(0)
})

test('a client is tagged by keyboard, and the row counts the tags that it has no room for', async ({ coach }) => {
  await coach.goto('/clients?q=holloway')
  const row = coach.getByRole('link', { name: /Grace Holloway-Fitzgerald/ })
  await expect(row).toContainText('+6')
  await coach.getByRole('button', { name: 'Client actions' }).press('Enter')
  // The arrow key opens the submenu and moves the focus to its first box.
  await coach.getByRole('menuitem', { name: 'Tags' }).press('ArrowRight')
  await expect(coach.getByRole('checkbox', { name: 'Beginner' })).toBeFocused()
  await coach.keyboard.press('ArrowDown')
  await expect(coach.getByRole('checkbox', { name: 'Call this week' })).toBeFocused()
  await coach.keyboard.press('Space')
  // The client had this tag already, so the space bar takes it off and one tag fewer is without
  // room.
  await expect(row).toContainText('+5')
  // Runs while the submenu is open, so that it is examined along with the page.
  expect(await criticalFindings(coach)).toEqual([])
  await coach.keyboard.press('ArrowLeft')
  await expect(coach.getByRole('menuitem', { name: 'Tags' })).toBeFocused()
})

test('the browser’s back button takes neither a note nor a message to many away', async ({ coach }) => {
  // Goes there by a click and not by loading the address, so that going back stays within the
  // running app.
  await coach.getByRole('navigation', { name: 'Main' }).getByRole('link', { name: 'Clients' }).click()
  await coach
    .locator('tbody')
    .getByRole('link', { name: /Hanna Lind/ })
    .click()
  const clientPath = new URL(coach.url()).pathname
  await coach.getByRole('button', { name: 'Add note' }).first().click()
  await coach.getByPlaceholder('Write your note here...').fill('Back in March')
  // Called inside the page because the app holds the move back, and nothing has to wait for a
  // navigation.
  await coach.evaluate(() => history.back())
  await coach.getByRole('button', { name: 'Keep editing' }).click()
  await coach.getByRole('button', { name: 'Create Note' }).click()
  await expect(coach.getByText('Note created')).toBeVisible()
  await coach.goBack()
  // The move that was stopped earlier has not used up the step back to the list.
  await expect(coach).toHaveURL('/clients')
  // The page's path is also the path under which the server keeps this client.
  expect(await ask(coach, `${clientPath}/notes`)).toContainEqual(expect.objectContaining({ content: 'Back in March' }))

  const text = coach.getByRole('textbox', { name: 'Message' })
  // Selects everybody anew, which is needed again after the reload, since that clears the ticks.
  async function writeToAll() {
    await coach.getByRole('checkbox', { name: 'Select all clients' }).click()
    await coach.getByRole('button', { name: /^Message \d+ clients$/ }).click()
  }
  await writeToAll()
  await text.fill('The gym is closed on Monday')
  await coach.evaluate(() => history.back())
  await coach.getByRole('button', { name: 'Keep editing' }).click()
  // Even after a reload against the browser's question, the words are there again.
  coach.once('dialog', (prompt) => prompt.accept())
  await coach.reload()
  await writeToAll()
  await expect(text).toHaveValue('The gym is closed on Monday')
  await coach.getByRole('button', { name: 'Cancel' }).click()
  await coach.getByRole('button', { name: 'Discard' }).click()
  // Discarding removes the words but not the selection, so the button can be used straight away.
  await coach.getByRole('button', { name: /^Message \d+ clients$/ }).click()
  // A discarded draft must not return, unlike the one that was lost with the page.
  await expect(text).toHaveValue('')
})
