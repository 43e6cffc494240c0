/*
 * Walks through the business and marketing pages as a coach: leads, payments, expenses, planner
 * and referrals, then a full storage and two open tabs. What is entered on one page is looked up
 * on another or after a reload, so a value that lives only in the form does not pass. Row locators
 * are looked up again at each use, which is why one constant can serve before and after a change
 * of tab or page.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/journey'

const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).click()
/**
 * Finds the paragraph that consists of the label alone and steps up to its parent, which holds the
 * figure too. The anchors keep "Revenue" from matching a longer label that contains it.
 */
const tile = (page: Page, label: string) => page.locator('p', { hasText: new RegExp(`^${label}$`) }).locator('..')

test('a lead comes through a form, is won, and its planned pause survives a changed note', async ({ coach }) => {
  await coach.goto('/business/leads')
  await coach.getByRole('button', { name: 'Create Form' }).click()
  await coach.getByLabel('Form Name *').fill('Spring Reset')
  await coach.getByRole('dialog').getByRole('button', { name: 'Create' }).click()
  await openTab(coach, 'Forms')
  const form = coach.getByRole('row', { name: /Spring Reset/ })
  await form.getByRole('button', { name: 'Form actions' }).click()
  await coach.getByRole('menuitem', { name: 'Simulate submission' }).click()
  await expect(form.getByRole('button', { name: '1 submissions' })).toBeVisible()

  await openTab(coach, 'Leads')
  const lead = coach.getByRole('row', { name: /Spring Reset/ })
  await lead.getByRole('button', { name: 'Add note' }).click()
  await coach.getByPlaceholder('Add a note...').fill('Wants to start in May')
  // A click beside the small form must not lose the note.
  await coach.getByRole('heading', { name: 'Leads' }).click({ force: true })
  // The click before this was forced because Playwright otherwise refuses one that another element
  // would receive. It has to raise a question here, not close the form.
  await coach.getByRole('button', { name: 'Keep editing' }).click()
  await coach.getByRole('button', { name: 'Save note' }).click()
  await lead.getByRole('button', { name: 'Add reminder' }).click()
  // A fixed day in the past gives the row a known text, "May 4", that the snooze must then
  // replace.
  await coach.getByLabel('Due date').fill('2020-05-04')
  await coach.getByRole('dialog').getByRole('button', { name: 'Add reminder' }).click()

  await openTab(coach, 'Reminders')
  const reminder = coach.getByRole('listitem').filter({ hasText: /New Lead/ })
  await expect(reminder).toContainText('May 4')
  await reminder.getByRole('button', { name: 'Snooze' }).click()
  await coach.getByRole('menuitem', { name: '+3 days' }).click()
  await expect(coach.getByText('Snoozed for 3 days')).toBeVisible()
  await expect(reminder).not.toContainText('May 4')

  await openTab(coach, 'Leads')
  await lead.getByRole('button', { name: /^New Lead/ }).click()
  await expect(coach.getByLabel('Notes')).toHaveValue(/Wants to start in May/)
  await coach.getByLabel('Next Step').fill('Send the welcome pack')
  // The next step typed just above has not been saved on its own, so this button has to store it
  // along with the new status.
  await coach.getByRole('button', { name: /Mark as Won/ }).click()

  await expect(coach).toHaveURL('/business/payments?tab=subscriptions')
  await expect(coach.getByRole('heading', { name: 'Payments' })).toBeVisible()
  // Winning the lead has to produce a subscription under the same name, without anything being
  // entered on the payments page.
  const plan = coach.getByRole('row', { name: /New Lead/ })
  await plan.getByRole('button').click()
  await coach.getByLabel('Pause between').click()
  await coach.getByLabel('Start', { exact: true }).fill('2030-07-01')
  await coach.getByLabel('End', { exact: true }).fill('2030-07-14')
  await coach.getByRole('button', { name: 'Save' }).click()
  await expect(plan).toContainText('Pause: Jul 1 - Jul 14')
  // The second edit touches the notes alone. A form that failed to load the stored pause would
  // save the plan without it; the reload afterwards shows that the pause was stored and not just
  // displayed.
  await plan.getByRole('button').click()
  await coach.getByLabel('Notes').fill('Pays in cash')
  await coach.getByRole('button', { name: 'Save' }).click()
  await expect(coach.getByRole('dialog')).toBeHidden()
  await expect(plan).toContainText('Pause: Jul 1 - Jul 14')
  await coach.reload()
  await expect(plan).toContainText('Pause: Jul 1 - Jul 14')

  // What was typed beside "Mark as Won" was kept too.
  await coach.goto('/business/leads')
  await lead.getByRole('button', { name: /^New Lead/ }).click()
  await expect(coach.getByLabel('Next Step')).toHaveValue('Send the welcome pack')
})

// One zone lies behind UTC and one ahead, so a date that slips a day is caught in either
// direction. Midnight UTC of July 1 is still June 30 in Los Angeles, and local midnight of July 1
// in Athens is still June 30 in UTC. On the 1st such a slip also changes the month.
for (const timezoneId of ['America/Los_Angeles', 'Europe/Athens']) {
  test.describe(`with the browser in ${timezoneId}`, () => {
    test.use({ timezoneId, contextOptions: { reducedMotion: 'reduce' } })

    test('a payment and an expense of the 1st are all that the month has, without the samples', async ({ coach }) => {
      await coach.goto('/business/stats')
      // Keeps digits, points and minus signs, so that "Revenue$1,234" becomes 1234. It works only
      // while the tile holds no other number.
      const figure = async (label: string) => Number((await tile(coach, label).textContent())!.replace(/[^\d.-]/g, ''))
      // The samples have to be there first, or their absence at the end would prove nothing.
      await expect.poll(() => figure('Revenue')).toBeGreaterThan(0)
      await expect(coach.getByText('Sample figures')).toHaveCount(4)

      await coach.goto('/business/payments')
      await coach.getByRole('button', { name: 'Record Offline Payment' }).click()
      await coach.getByLabel('Client *').fill('Ελένη Παπαδάκη')
      // The comma is a decimal sign here: the amount is 120.5, which the overview later shows as
      // 121. Read as a thousands separator it would give 1205.
      await coach.getByLabel('Amount *').fill('120,5')
      await coach.getByRole('button', { name: 'Save' }).click()
      await expect(coach.getByText('Payment recorded')).toBeVisible()

      await coach.goto('/business/stats')
      await openTab(coach, 'Expenses')
      await coach.getByRole('button', { name: 'Add Expense' }).click()
      const dialog = coach.getByRole('dialog')
      // Takes the month from the date the form proposes and sets the day to 01, so 2030-07-14
      // becomes 2030-07-01. The expense thus falls in the current month whenever the test runs.
      const first = (await dialog.getByLabel('Date *').inputValue()).replace(/\d\d$/, '01')
      await dialog.getByLabel('Date *').fill(first)
      await dialog.getByRole('combobox', { name: /Category/ }).click()
      await coach.getByPlaceholder('Search or add category...').fill('Room rent')
      await coach.keyboard.press('Enter')
      await dialog.getByLabel('Amount *').fill('80')
      const receipt = dialog.getByLabel('Invoice / Receipt')
      const attach = (name: string, buffer: Buffer) =>
        receipt.setInputFiles({ name, mimeType: 'application/pdf', buffer })
      // One byte more than a million, which must be refused. The input has to be empty afterwards,
      // so that the rejected file is not taken for the receipt.
      await attach('scan.pdf', Buffer.alloc(1_000_001))
      await expect(coach.getByText('This file is too large')).toBeVisible()
      await expect(receipt).toHaveValue('')
      await attach('receipt.pdf', Buffer.from('rent'))
      await dialog.getByRole('button', { name: 'Add Expense' }).click()
      const row = coach.getByRole('row', { name: /Room rent/ })
      // The comma right after the 1 matters: "Jul 1, " passes, while "Jul 10, " and "Jun 30, " do
      // not.
      await expect(row).toContainText(/^\w{3} 1, /)

      const downloading = coach.waitForEvent('download')
      await coach.getByRole('button', { name: 'Export CSV' }).click()
      const file = await downloading
      expect(file.suggestedFilename()).toBe(`expenses-${first.slice(0, 7)}.csv`)
      const csv = await (await file.createReadStream()).toArray()
      // Drops the header and compares all that is left, so a second expense, a sample row or a
      // trailing line break would fail as well.
      const lines = Buffer.concat(csv).toString().split('\n').slice(1)
      expect(lines).toEqual([`${first},Room rent,80,"",No,receipt.pdf`])

      await openTab(coach, 'Overview')
      // An exact figure is possible only because the first real entries push the samples out of
      // the sums.
      await expect.poll(() => figure('Revenue')).toBe(121)
      await expect.poll(() => figure('Expenses')).toBe(80)
      await expect(coach.getByText('Sample figures')).toHaveCount(0)
    })
  })
}

test.describe('on a phone', () => {
  // Without hasTouch the taps below would throw; the narrow viewport brings up the mobile buttons
  // and cards.
  test.use({ viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true })

  test('a caption and an idea reach the planner, and a referral its reward', async ({ coach }) => {
    // On a phone the sections sit behind one button, so each change takes two taps: open the
    // choice, then pick from it.
    const openSection = async (name: RegExp) => {
      await coach.getByRole('button', { name: /^Section:/ }).tap()
      await coach.getByRole('radio', { name }).tap()
    }
    await coach.goto('/marketing/brand-vault')
    await openSection(/Hook & Caption Lab/)
    await coach.getByRole('tab', { name: 'Captions' }).tap()
    await coach.getByPlaceholder('Or type a custom hook...').fill('Three lifts for busy people')
    await coach.getByLabel('Body').fill('Squat, row, press.')
    await coach.getByRole('button', { name: 'Send to Planner' }).tap()

    await coach.goto('/marketing/ideas-bank')
    await coach.getByRole('button', { name: 'Actions for My Morning Routine' }).tap()
    await coach.getByRole('button', { name: 'Send to Planner' }).tap()

    await coach.goto('/marketing/content-planner')
    // Both entries came from other pages and are found here by title alone. Each gets a time and a
    // status, and the time must show on its button.
    for (const title of ['Three lifts for busy people', 'My Morning Routine']) {
      await coach.getByRole('button', { name: title }).tap()
      await coach.getByLabel('Time').fill('18:30')
      await coach.getByLabel('Status').tap()
      await coach.getByRole('option', { name: 'Scheduled' }).tap()
      await coach.getByRole('button', { name: 'Update Slot' }).tap()
      await expect(coach.getByRole('button', { name: title })).toContainText('18:30')
    }

    await coach.goto('/marketing/referral-program')
    await coach.getByTestId('mobile-new-offer').tap()
    await coach.getByLabel('Offer Name').fill('Bring a friend')
    await coach.getByLabel('Referrer Reward').fill('One session')
    await coach.getByLabel('Referee Reward').fill('10% off')
    await coach.getByRole('button', { name: 'Save' }).tap()
    await coach.getByTestId('mobile-new-code').tap()
    await coach.getByLabel('Client Name').fill('Ana')
    await coach.getByLabel('Offer', { exact: true }).tap()
    await coach.getByRole('option', { name: 'Bring a friend' }).tap()
    // Typed in small letters, the code is offered further down as "ANA26 (Ana)", in capitals and
    // with its client.
    await coach.getByLabel(/^Code/).fill('ana26')
    await coach.getByRole('button', { name: 'Create Code' }).tap()
    await coach.getByTestId('mobile-log-referral').tap()
    await coach.getByLabel('Referred Person Name').fill('Bo Finch')
    await coach.getByLabel('Code Used').tap()
    await coach.getByRole('option', { name: 'ANA26 (Ana)' }).tap()
    await coach.getByRole('button', { name: 'Log Referral' }).tap()
    // The menu is opened anew for each step, and the order counts: the referral is converted
    // before it is rewarded.
    for (const step of ['Mark as converted', 'Mark as rewarded']) {
      await coach.getByRole('button', { name: 'Actions for Bo Finch' }).tap()
      await coach.getByRole('button', { name: step }).tap()
    }

    // After a reload the counts can no longer come from the state of the open page.
    await coach.reload()
    await expect(tile(coach, 'Rewarded')).toContainText('1')
    await expect(coach.getByTestId('mobile-codes-cards')).toContainText(/Uses\s*1/)
    await coach.goto('/marketing/content-planner')
    await expect(coach.getByRole('button', { name: 'Three lifts for busy people' })).toContainText('18:30')
  })
})

test('with the storage full nothing is reported as saved, and what was typed stays', async ({ coach }) => {
  await coach.goto('/business/leads')
  await expect(coach.getByText('Amelia Hart')).toBeVisible()
  // Fills the storage almost to the last character. A piece that fits is followed by another of
  // the same size, one that does not by half the size, from 4,000,000 down to a last attempt at
  // 15. The counter also moves on after a failure, so no piece overwrites an earlier one.
  await coach.evaluate(() => {
    let size = 4_000_000
    for (let at = 0; size > 10; at++) {
      try {
        localStorage.setItem(`filler${at}`, 'x'.repeat(size))
      } catch {
        size = Math.floor(size / 2)
      }
    }
  })
  await coach.getByRole('button', { name: 'Add Lead' }).click()
  await coach.getByLabel('Name *').fill('Ελένη')
  await coach.getByRole('button', { name: 'Save' }).click()
  // The message has to stand inside the dialog, which stays open with the name still in it.
  await expect(coach.getByRole('dialog').getByRole('alert')).toContainText('full or switched off')
  await expect(coach.getByLabel('Name *')).toHaveValue('Ελένη')
  await expect(coach.getByText('Lead added')).toBeHidden()
  // Removes the filler alone and leaves the application's own entries. The same form can then be
  // saved without typing anything again.
  await coach.evaluate(() => {
    for (const key of Object.keys(localStorage)) if (key.startsWith('filler')) localStorage.removeItem(key)
  })
  await coach.getByRole('button', { name: 'Save' }).click()
  await expect(coach.getByRole('row', { name: /Ελένη/ })).toBeVisible()
})

// Pages of one context share localStorage, but each keeps its own state in memory. A tab that
// wrote back the list it had loaded would wipe out what the other added since; the third lead,
// added in the first tab after the second tab's, is the case that shows it.
test('two tabs that add leads in turn lose none, and each shows them all', async ({ coach, context }) => {
  const other = await context.newPage()
  const add = async (page: Page, name: string) => {
    await page.bringToFront()
    await page.getByRole('button', { name: 'Add Lead' }).click()
    await page.getByLabel('Name *').fill(name)
    await page.getByRole('button', { name: 'Save' }).click()
    await expect(page.getByRole('row', { name: new RegExp(name) })).toBeVisible()
  }
  // Both tabs are loaded before the first lead is added, so each starts from a list without the
  // new ones.
  for (const page of [coach, other]) await page.goto('/business/leads')
  await add(coach, 'First Person')
  await add(other, 'Second Person')
  await add(coach, 'Third Person')
  for (const page of [coach, other]) {
    for (const name of ['First', 'Second', 'Third']) await expect(page.getByRole('row', { name })).toBeVisible()
  }
})
