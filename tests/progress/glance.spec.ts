/*
 * Takes the glance card and the Daily Data card three weeks back together, changes which metrics
 * the glance shows, and compares the weights in its large view with those of Daily Data. Both
 * cards must stand on the same week, or the figures could not be compared. A reload at the end
 * shows that the choice was stored.
 */
import { criticalFindings } from '../support/accessibility'
import { ask, expect, test } from '../support/journey'

test('a coach looks three weeks back, and the table has the figures of Daily Data', async ({ coach }) => {
  const clients: { id: string; full_name: string }[] = await ask(coach, '/clients')
  await coach.goto(`/clients/${clients.find(({ full_name }) => full_name === 'Anna Keller')!.id}?tab=cockpit`)
  const card = coach.locator('[data-slot="glance"]')
  const daily = coach.locator('[data-slot="daily"]')
  for (const weeks of ['1 week ago', '2 weeks ago', '3 weeks ago']) {
    await card.getByRole('button', { name: 'Previous week' }).click()
    // Waiting for the label after a click keeps the next click from coming before the week has
    // changed.
    await expect(card.getByText(weeks)).toBeVisible()
    await daily.getByRole('button', { name: 'Previous week' }).click()
    await expect(daily.getByText(weeks)).toBeVisible()
  }

  await card.getByRole('button', { name: 'Settings for this client' }).click()
  // Listening starts before the clicks, so a quick answer is not missed.
  const saved = coach.waitForResponse((response) => response.request().method() === 'PUT')
  await coach.getByRole('checkbox', { name: /Hunger Level/ }).click()
  await coach.getByRole('checkbox', { name: /Stress Level/ }).click()
  expect((await saved).ok()).toBe(true)
  await coach.keyboard.press('Escape')
  await expect(coach.getByText('Customized for this client')).toBeVisible()

  await card.getByRole('button', { name: 'Open the large view' }).click()
  const table = coach.getByRole('dialog', { name: 'Your week at a glance' })
  await expect(table.getByText('3 weeks ago')).toBeVisible()
  const weights = await daily.getByTestId('dd-table-week').last().locator('td[data-col="sys-weight"]').allTextContents()
  // Keeps texts that begin with a digit, so days without a weight drop out.
  const recorded = weights.slice(0, 7).filter((text) => /^\d/.test(text))
  // Without at least three figures the loop below would prove little, and with none it would pass
  // without checking anything.
  expect(recorded.length).toBeGreaterThan(2)
  for (const weight of recorded) await expect(table.getByText(weight, { exact: true }).first()).toBeVisible()

  await table.getByRole('button', { name: /Usual week/ }).click()
  // One average for each day of the week.
  await expect(table.getByText('avg')).toHaveCount(7)
  expect(await criticalFindings(coach)).toEqual([])

  // What was chosen is there again, for this client alone.
  await coach.reload()
  await card.getByRole('button', { name: 'Settings for this client' }).click()
  await expect(coach.getByRole('checkbox', { name: /Hunger Level/ })).toBeChecked()
  await expect(coach.getByRole('checkbox', { name: /Stress Level/ })).not.toBeChecked()
})
