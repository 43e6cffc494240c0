/*
 * Goes through a client's progress page by touch alone: it picks bedtime as the metric, sets a
 * period, takes the daily points off the chart, reads the table and adds an entry. The metric
 * chosen at the start stays in force throughout, so chart, table and entry form are all about
 * bedtime.
 */
import { criticalFindings } from '../support/accessibility'
import { ask, expect, test } from '../support/journey'

test('by touch alone: another metric, a custom period, a line less, the table, and a bedtime', async ({ coach }) => {
  const client = (await ask(coach, '/clients')).find((one: { full_name: string }) => one.full_name === 'Jonas Weber')
  await coach.goto(`/clients/${client.id}?tab=progress`)
  await expect(coach.getByText(/^Latest, /).first()).toBeVisible()
  await coach.getByRole('button', { name: 'Weight', exact: true }).tap()
  const sheet = coach.getByRole('dialog', { name: 'Progress views' })
  await sheet.getByRole('button', { name: 'Sleep', exact: true }).tap()
  await sheet.getByRole('button', { name: 'Bedtime' }).tap()
  const chart = coach.getByRole('img', { name: 'Time of day chart' })
  await expect(chart).toBeVisible()

  await coach.getByRole('button', { name: '3M' }).tap()
  await coach.getByRole('button', { name: /^Custom/ }).tap()
  const from = coach.getByLabel('From')
  // Half a year number is on its way to a whole one.
  await from.fill('0002-08-01')
  await from.fill('2026-08-01')
  // The start in the year 2 must not stick: the period shown has to follow the second date.
  await expect(coach.getByText(/^1 Aug 2026 to/)).toBeVisible()
  await coach.keyboard.press('Escape')

  await coach.getByRole('button', { name: 'More chart options' }).tap()
  const daily = coach.getByRole('switch', { name: 'Daily points' })
  // The open sheet hides the page from roles.
  const dots = coach.locator('[aria-label="Time of day chart"] circle')
  const before = await dots.count()
  await daily.tap()
  // With 80 circles before, fewer than 40 may be left. The count is polled, as the chart needs a
  // moment to be drawn again.
  await expect.poll(() => dots.count()).toBeLessThan(before / 2)
  // Runs with the sheet still open, so its switches are examined as well.
  expect(await criticalFindings(coach)).toEqual([])
  await coach.getByRole('button', { name: /^Table view/ }).tap()
  // Bedtime has to be written as a clock time such as 23:40, not as a bare number.
  await expect(coach.getByRole('grid', { name: 'Bedtime progress data' })).toContainText(/\d\d:\d\d/)
  await coach.getByRole('button', { name: 'Close' }).tap()

  await coach.getByRole('button', { name: 'Add entry' }).tap()
  await coach.getByLabel('Bedtime').fill('23:40')
  await coach.getByRole('button', { name: 'Save' }).tap()
  await expect(coach.getByText('23:40').first()).toBeVisible()
})
