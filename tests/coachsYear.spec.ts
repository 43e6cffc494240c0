/*
 * Plays a coach's work through in one browser page, from an account without data to a client with
 * a program, a meal plan, logs, messages, a shared file and a group. The steps share that page and
 * build on each other, so they only work in this order: the client added in the second step is the
 * one who later gets the plans, and the last step reads the results back from her page and from
 * the API. The coach moves on by links, tabs and the search dialog, so whatever the application
 * keeps in memory has to stay right from step to step.
 */
import type { Page } from '@playwright/test'
import { test } from './support/emptyAccount'
import { ask, expect } from './support/journey'

/** To another page without loading the application anew. */
async function follow(coach: Page, name: string) {
  await coach.keyboard.press('Control+k')
  await coach.getByRole('dialog').getByRole('combobox').fill(name)
  // The name goes into the pattern unescaped, so it has to be plain words: a bracket or a plus
  // sign would change what matches. The anchor leaves out options that merely contain the name,
  // and the first of those that begin with it is taken.
  await coach
    .getByRole('option', { name: new RegExp(`^${name}`) })
    .first()
    .click()
}

/**
 * Works from any page that shows exactly one link with the client's name, since Playwright refuses
 * to click when a locator matches several.
 */
const toClient = (coach: Page, tab: string) =>
  coach
    .getByRole('link', { name: /Cleo Fox/ })
    .click()
    .then(() => coach.getByRole('tab', { name: tab }).click())

test('from an empty account to a client who is coached, without a sample or a reload', async ({ coach, browser }) => {
  // This one limit of five minutes covers all the steps together, the client's own visit included.
  test.setTimeout(300_000)
  // Waits for the text to appear. Taking the first match keeps a text that stands on the page
  // twice, say in a message and in a list, from failing as ambiguous.
  const said = (text: string | RegExp) => expect(coach.getByText(text).first()).toBeVisible()
  // A locator is looked up anew at each use, so this one constant stands for whichever dialog is
  // open at that moment. It fails when two are open, which is why the setup step narrows it.
  const dialog = coach.getByRole('dialog')

  await test.step('runs the setup wizard', async () => {
    await coach.getByRole('button', { name: 'Account menu' }).click()
    await coach.getByRole('menuitem', { name: 'Setup Wizard' }).click()
    await coach.getByText('Full Coaching').click()
    // No wait is needed between the clicks: each one holds until the button is visible, at rest
    // and enabled.
    for (let step = 0; step < 5; step++) await coach.getByRole('button', { name: 'Next' }).click()
    await coach.getByRole('button', { name: 'Complete Setup' }).click()
    await said('Setup complete! Your preferences have been saved.')
  })

  await test.step('adds a client, who fills in the onboarding page', async () => {
    await coach.getByRole('link', { name: 'Clients' }).click()
    await coach
      .getByRole('button', { name: /Add Client/ })
      .first()
      .click()
    await dialog.getByLabel('Full Name *').fill('Cleo Fox')
    await dialog.getByRole('button', { name: 'Add Client' }).click()
    const link = await dialog.getByText(/\/onboard\//).innerText()
    // A page opened from the browser gets a context of its own, without the coach's cookies and
    // storage. The link alone has to let the client in.
    const client = await browser.newPage()
    await client.goto(link)
    await client.getByRole('button', { name: 'Continue' }).click()
    await client.getByText('Female', { exact: true }).click()
    await client.getByLabel('Birth date').fill('1990-04-12')
    await client.getByLabel('Height').fill('171')
    await client.getByLabel('Current weight').fill('68.4')
    await client.getByRole('button', { name: 'Continue' }).click()
    await client.getByText('Lightly Active').click()
    await client.getByRole('button', { name: 'Finish' }).click()
    await expect(client.getByText('All set!')).toBeVisible()
    await client.close()
    // The coach's dialog has stayed open all the while, so the work goes on from it with the
    // client's answers already given.
    await dialog.getByRole('button', { name: 'Go to client dashboard' }).click()
  })

  await test.step('sets the client up: a check-in, a daily log, a phase and a nutrition goal', async () => {
    // Editors open while the setup is still there, so more than one dialog can match. The text in
    // each filter picks the one that is meant: "Step " for the setup, "Check-in form" and "What
    // the client sees" for the two editors.
    const setup = dialog.filter({ hasText: 'Step ' })
    // Without the exact match, a button whose name merely contains "next" would be found too.
    const next = () => setup.getByRole('button', { name: 'Next', exact: true }).click()
    await coach.getByRole('button', { name: 'Continue setup' }).click()
    await setup.getByRole('button', { name: 'Assign check-in' }).click()
    await coach.getByRole('button', { name: /^Create new for this client/ }).click()
    const editor = dialog.filter({ hasText: 'Check-in form' })
    await editor.getByRole('button', { name: 'Scale', exact: true }).click()
    await editor.getByPlaceholder('Type your question').fill('How fresh do you feel?')
    await editor.getByRole('button', { name: 'Save & back to setup' }).click()
    await setup.getByRole('combobox', { name: 'Check-in Day' }).click()
    await coach.getByRole('option', { name: 'Thursday' }).click()
    // The day is confirmed before the setup moves on, so the click on Next cannot overtake the
    // change.
    await said('Check-in day updated')
    await next()

    await setup.getByRole('button', { name: 'Assign daily log' }).click()
    await coach.getByRole('button', { name: /^Create new for this client/ }).click()
    const log = dialog.filter({ hasText: 'What the client sees' })
    await log.getByRole('switch').first().click()
    await log.getByRole('button', { name: 'Save & back to setup' }).click()
    await next()
    // The second click passes a step that is left as it stands.
    await next()

    await setup.getByRole('button', { name: 'Choose a phase' }).click()
    await coach.getByRole('dialog', { name: 'New phase' }).getByLabel('Weeks').fill('10')
    await coach.getByRole('button', { name: 'Start now' }).click()
    await setup.getByRole('button', { name: 'Continue', exact: true }).click()
    await setup.getByRole('button', { name: 'Calculate with BMR / TDEE' }).click()
    await coach.getByRole('button', { name: 'Use as goal' }).click()
    await coach.getByRole('button', { name: 'Save goal' }).click()
    await next()
    await setup.getByRole('button', { name: 'Finish setup' }).click()
    await said('Everything is set.')
    // No step types this number. It has to come out of the calculation that was taken over as the
    // goal.
    await said(/^2,188/)
  })

  await test.step('builds a program and gives it', async () => {
    await follow(coach, 'New Program')
    await coach.getByLabel('Program Name *').fill('First Steps')
    await coach.getByRole('button', { name: 'Create Program' }).click()
    await coach.getByRole('button', { name: 'Create New' }).click()
    await coach.getByLabel('Workout Name').fill('Full Body')
    await coach.keyboard.press('Enter')
    await coach.getByRole('button', { name: 'Add Exercise Start' }).click()
    await coach.getByPlaceholder(/Search exercises/).fill('Bench Press')
    await coach.getByRole('button', { name: 'Add Bench Press', exact: true }).click()
    await coach.getByRole('button', { name: 'Program Calendar' }).click()
    await coach.getByTestId('day-1-0').getByRole('button', { name: 'Add to this day' }).click()
    await coach.getByRole('combobox', { name: /^Workout from/ }).click()
    await coach.getByRole('option', { name: 'Full Body' }).click()
    await coach.getByRole('button', { name: 'Add to Schedule' }).click()
    await coach.getByRole('button', { name: 'Save Program' }).click()
    // The program has to be stored before the client's page can offer it, so the message is
    // awaited before leaving.
    await said('First Steps has been saved')

    await toClient(coach, 'Training')
    await coach.getByRole('button', { name: 'Assign Program' }).click()
    await dialog.getByRole('button', { name: /^First Steps/ }).click()
    await dialog.getByRole('button', { name: 'Assign Program' }).click()
    await said('Program assigned')
  })

  await test.step('lets the smart builder write a meal plan and gives it', async () => {
    await follow(coach, 'Meal Plan Templates')
    await coach.getByRole('button', { name: 'Create Nutrition Plan' }).first().click()
    await coach.getByText('Start Building').click()
    await coach.getByLabel('Plan title').fill('Cutting week')
    // The keys are the names of the number fields, which lets one loop fill them in turn: Protein
    // gets 150, Carbs 220 and Fat 70.
    const grams = { Protein: '150', Carbs: '220', Fat: '70' }
    for (const [name, amount] of Object.entries(grams)) await coach.getByRole('spinbutton', { name }).fill(amount)
    await coach.getByRole('button', { name: 'Create plan' }).click()
    await coach.getByRole('button', { name: 'Save plan' }).click()
    await coach.getByRole('button', { name: 'Save', exact: true }).click()
    // Saving leads back to the list of templates. Waiting for that address keeps the next click
    // from leaving while the plan is still being saved.
    await expect(coach).toHaveURL('/nutrition/meal-plan-templates')

    await toClient(coach, 'Nutrition')
    await coach.getByRole('button', { name: 'Assign Template' }).first().click()
    await dialog.getByRole('button', { name: /^Cutting week/ }).click()
    await coach.getByRole('button', { name: 'Assign Plan' }).click()
    await said('Plan assigned')
  })

  await test.step('logs a workout, enters a weight and imports earlier ones', async () => {
    // There is no navigation here, because the step before has left the coach on the client's
    // page.
    await coach.getByRole('tab', { name: 'Calendar' }).click()
    const workout = coach.getByRole('button', { name: 'Full Body' }).first()
    await workout.hover()
    // The Actions button stands beside the workout's button and not inside it. Going up to the
    // parent finds the one that belongs to this workout instead of that of another day.
    await workout.locator('..').getByRole('button', { name: 'Actions' }).click()
    await coach.getByRole('menuitem', { name: 'Log workout' }).click()
    const first = coach.getByRole('group', { name: 'Set S1' })
    await first.getByLabel('Reps').fill('8')
    await first.getByLabel('Load').fill('50')
    await coach.getByRole('button', { name: 'Save workout' }).click()
    await said('Workout logged')

    await coach.getByRole('tab', { name: 'Metrics' }).click()
    await coach.getByRole('button', { name: 'Add Entry' }).click()
    // The decimal comma is deliberate: a weight has to be accepted the way many countries write
    // it.
    await dialog.getByLabel('Weight (kg)').fill('68,2')
    await dialog.getByRole('button', { name: 'Save' }).click()
    await said('Entry saved')

    // Takes whole days of 86,400,000 ms from now and keeps the first ten characters of the ISO
    // text, which is the date in UTC. For day(20) that is 1,728,000,000 ms back, so the imported
    // rows lie well before the weight entered above.
    const day = (daysAgo: number) => new Date(Date.now() - daysAgo * 86_400_000).toISOString().slice(0, 10)
    const table = `date,name,weight (kg)\n${day(20)},Cleo Fox,69.6\n${day(13)},Cleo Fox,69.2\n`
    await follow(coach, 'Data Import')
    await coach
      .getByLabel('Spreadsheet to import')
      .setInputFiles({ name: 'weights.csv', mimeType: 'text/csv', buffer: Buffer.from(table) })
    // The click waits up to 30 seconds for the button to be usable. The table has a header and two
    // rows, hence the two entries in the message.
    await coach.getByRole('button', { name: 'Import', exact: true }).click({ timeout: 30_000 })
    await said('2 entries written')
  })

  await test.step('writes, shares a file and starts a group', async () => {
    await coach.getByRole('link', { name: /^Inbox/ }).click()
    await coach.getByRole('button', { name: 'New Conversation' }).click()
    await coach.getByRole('menuitem', { name: 'Direct Message' }).click()
    await dialog.getByRole('option', { name: /Cleo Fox/ }).click()
    await coach.getByRole('textbox', { name: 'Message' }).fill('Welcome, Cleo!')
    await coach.keyboard.press('Enter')
    await said('Welcome, Cleo!')

    await follow(coach, 'Content Library')
    await coach.getByRole('button', { name: 'Upload Files' }).first().click()
    await dialog
      .getByLabel('Files to upload')
      .setInputFiles({ name: 'Week 1.txt', mimeType: 'text/plain', buffer: Buffer.from('Rest on Friday') })
    await dialog
      .getByRole('button', { name: /^Upload/ })
      .last()
      .click()
    // With force, the click does not check whether something else lies over the button at that
    // point.
    await coach.getByRole('button', { name: 'Actions for Week 1.txt' }).click({ force: true })
    await coach.getByRole('menuitem', { name: 'Assign' }).click()
    await dialog.getByRole('checkbox', { name: /Cleo Fox/ }).click()
    await dialog.getByRole('button', { name: 'Give to 1' }).click()
    // The closed dialog is the sign that the file has been given; only then does the coach leave
    // the page.
    await expect(dialog).toHaveCount(0)

    await coach.getByRole('link', { name: /^Groups/ }).click()
    await coach.getByRole('button', { name: 'Create Group' }).click()
    await dialog.getByLabel('Group Name').fill('Winter Team')
    await dialog.getByRole('button', { name: 'Create Group' }).click()
    await coach.getByRole('button', { name: 'Winter Team' }).click()
    await coach.getByRole('button', { name: 'Invite' }).click()
    await dialog.getByRole('checkbox').first().click()
    await dialog.getByRole('button', { name: 'Add (1)' }).click()
    // One person was added and two are counted, so the new group had a member from the start.
    await expect(coach.getByRole('tab', { name: 'Members (2)' })).toBeVisible()
  })

  await test.step('finds all of it on the client’s page', async () => {
    await toClient(coach, 'Dashboard')
    await said('Fat Loss')
    await said('Week 1.txt')
    await expect(coach.getByRole('button', { name: 'Done Groups 1' })).toBeVisible()
    // Cleo is the only client this test has added, so the first of the list is taken. Her first
    // log has to be the workout saved above, now completed.
    const [client] = await ask(coach, '/clients')
    const [log] = await ask(coach, `/clients/${client.id}/workout-logs`)
    expect(log).toMatchObject({ status: 'completed' })
  })
})
