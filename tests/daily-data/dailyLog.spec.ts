/*
 * Covers the questions a client gets each day, from the editor to the places where they show up.
 * The first test loads a template, takes it back, adds a metric, reorders the cards by mouse and
 * keyboard, saves, and then looks for the new column in the table's list. The second renames a
 * metric in the library and reads a client's stored log through the API to see that the name has
 * reached it.
 */
import type { Page } from '@playwright/test'
import { criticalFindings } from '../support/accessibility'
import { ask, expect, test } from '../support/journey'

const idOf = async (page: Page, name: string): Promise<string> =>
  (await ask(page, '/clients')).find((client: { full_name: string }) => client.full_name === name).id

/**
 * The template's name is the start of a pattern, because the button's accessible name may go on
 * after it. A name with special characters of regular expressions would need escaping. The dialog
 * comes back as a locator, which is looked up anew at each use.
 */
const openDailyLog = async (page: Page, template: string) => {
  await page.getByRole('button', { name: 'Quick Actions' }).click()
  await page.getByRole('menuitem', { name: 'Assign daily log' }).click()
  await page.getByRole('button', { name: new RegExp(`^${template}`) }).click()
  return page.getByRole('dialog', { name: 'Daily Log' })
}

test('a coach arranges what a client is asked, and finds the answer’s column marked as new', async ({ coach }) => {
  const id = await idOf(coach, 'Ivo Petrov')
  // The first look remembers the columns that are there.
  await coach.goto(`/clients/${id}?tab=cockpit`)
  await coach.getByTestId('dd-table-week').waitFor()

  const editor = await openDailyLog(coach, 'Light')
  await expect(editor.getByText('Loaded Light: 3 questions.')).toBeVisible()
  // Undo brings back the 8 questions from before the template. The count of 9 cards further down
  // is these 8 and the new metric.
  await editor.getByRole('button', { name: 'Undo' }).click()
  await expect(editor.getByText('Same as Essentials · 8 questions')).toBeVisible()

  await editor.getByRole('button', { name: 'Add Custom Metric' }).click()
  await editor.getByPlaceholder('e.g. Caffeine Intake').fill('Late snack')
  await editor.getByText('Choice', { exact: true }).last().click()
  await editor.getByPlaceholder('Option 1').fill('No')
  await editor.getByPlaceholder('Option 2').fill('Yes')
  await editor.getByRole('button', { name: 'Add metric' }).click()
  await expect(coach.getByText('"Late snack" is in your library')).toBeVisible()
  expect(await criticalFindings(coach)).toEqual([])

  const cards = editor.getByRole('button', { name: /Alt and arrow keys move it$/ })
  // A card's label begins with the question's name and a full stop, so the part before the first
  // stop is the name: "Steps. …" gives "Steps".
  const order = () => cards.evaluateAll((all) => all.map((card) => card.getAttribute('aria-label')!.split('.')[0]))
  await expect(cards).toHaveCount(9)
  const from = (await editor.getByRole('button', { name: 'Drag Steps' }).boundingBox())!
  const to = (await cards.first().boundingBox())!
  await coach.mouse.move(from.x + 8, from.y + 8)
  await coach.mouse.down()
  // Lets go 6 pixels below the upper edge of the first card, so that Steps lands before Weight and
  // not after it.
  await coach.mouse.move(to.x + 40, to.y + 6, { steps: 8 })
  // The indicator shows that the list has taken in the drag. Releasing earlier could drop the card
  // with no place chosen.
  await expect(editor.getByTestId('drop-indicator')).toBeVisible()
  await coach.mouse.up()
  await expect.poll(async () => (await order()).slice(0, 2)).toEqual(['Steps', 'Weight'])

  // One step down by the keyboard moves it past its neighbour.
  await editor.getByRole('button', { name: 'Drag Steps' }).focus()
  await coach.keyboard.press('Space')
  // Waits until the card has really been picked up; an arrow pressed before that would not move
  // it.
  await expect(editor.getByRole('button', { name: 'Drag Steps' })).toHaveAttribute('data-takes-escape', 'true')
  await coach.keyboard.press('ArrowDown')
  await expect(editor.getByTestId('drop-indicator')).toBeVisible()
  await coach.keyboard.press('Space')
  await expect.poll(async () => (await order()).slice(0, 2)).toEqual(['Weight', 'Steps'])

  await editor.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(editor).toBeHidden()
  await coach.getByTestId('dd-columns-button').click()
  await expect(coach.getByTestId('dd-columns-list').getByText('Late snack')).toBeVisible()
  // Exactly one mark: the columns remembered at the first look must not count as new.
  await expect(coach.getByTestId('dd-columns-list').getByText('New', { exact: true })).toHaveCount(1)
})

test('a library metric is renamed for every client who is asked it', async ({ coach }) => {
  const anna = await idOf(coach, 'Anna Keller')
  await coach.goto('/forms?category=daily_log&tab=coaching_data')
  await coach.getByRole('button', { name: /^Your library/ }).click()
  await coach.getByRole('button', { name: 'Settings of Cravings' }).last().click()
  await coach.getByLabel('Name of this question').fill('Appetite for sweets')
  await coach.keyboard.press('Enter')
  await expect(coach.getByText('Renamed to "Appetite for sweets"')).toBeVisible()
  const log = await ask(coach, `/clients/${anna}/daily-log-config`)
  // Finds the question by its key, which stays the same while the label changes.
  expect(log.fields_json.find((field: { key: string }) => field.key === 'custom-cravings').label).toBe(
    'Appetite for sweets',
  )
})
