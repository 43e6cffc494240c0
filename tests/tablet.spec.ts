import { expect, test } from './support/journey'

const PLACES: [url: string, tab?: string][] = [
  ['/business/payments', 'Subscriptions'],
  ['/business/payments', 'Single Payments'],
  ['/business/leads'],
  ['/business/stats', 'Expenses'],
  ['/data-import'],
  ['/nutrition/food-database'],
  ['/nutrition/supplements', 'My Supplements'],
]

test('on an upright tablet every column of a list is in sight', async ({ coach: page }) => {
  await page.setViewportSize({ width: 768, height: 1024 })
  for (const [url, tab] of PLACES) {
    await page.goto(url)
    if (tab) await page.getByRole('tab', { name: tab }).click()
    const table = page.getByRole('table').last()
    await expect(table.getByRole('row').nth(1)).toBeVisible()
    const beyond = () =>
      table.evaluate((element) => {
        const frame = element.matches('table') ? element.parentElement! : element
        return frame.scrollWidth - frame.clientWidth
      })
    await expect.poll(beyond, `${url} ${tab ?? ''}`).toBeLessThanOrEqual(1)
  }
})

test('the bar of a selection leaves the round button beside it free', async ({ coach: page }) => {
  await page.setViewportSize({ width: 1024, height: 768 })
  await page.goto('/clients')
  await page.getByRole('table').getByRole('checkbox').first().click()
  const bar = (await page.getByRole('toolbar', { name: 'Selection' }).boundingBox())!
  const assistant = (await page.getByRole('button', { name: /^Assistant/ }).boundingBox())!
  expect(bar.x + bar.width).toBeLessThanOrEqual(assistant.x)
})
