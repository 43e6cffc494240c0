import type { Locator, Page } from '@playwright/test'
import { ask, expect, test } from '../support/journey'

/** At ordinary speed: the server has answered the first click before the second one comes. */
async function doubleClick(page: Page, button: Locator) {
  const { x, y, width, height } = (await button.boundingBox())!
  await page.mouse.move(x + width / 2, y + height / 2)
  for (const clickCount of [1, 2]) {
    await page.mouse.down({ clickCount })
    await page.mouse.up({ clickCount })
    if (clickCount === 1) await page.waitForTimeout(200)
  }
}

test('what a double click creates is there once', async ({ coach }) => {
  const [client] = (await ask(coach, '/clients?search=Anna%20Keller')) as { id: string; full_name: string }[]
  const count = async (what: string) => (await ask(coach, `/clients/${client!.id}/${what}`)).length
  const before = { plans: await count('nutrition-plans'), calculations: await count('bmr-calculations') }
  await coach.goto(`/clients/${client!.id}?tab=nutrition`)

  await coach.getByRole('button', { name: 'Calculator' }).first().click()
  await doubleClick(coach, coach.getByRole('button', { name: 'Save calculation' }))
  await expect(coach.getByText('Calculation saved').first()).toBeVisible()
  await coach.keyboard.press('Escape')

  await coach.getByRole('button', { name: 'Create New' }).click()
  await doubleClick(coach, coach.getByRole('dialog').getByRole('button', { name: /Detailed Plan/ }))
  await expect(coach.getByText('Plan created. Start building').first()).toBeVisible()
  await expect(coach.getByRole('dialog')).toBeHidden()

  expect(await count('bmr-calculations')).toBe(before.calculations + 1)
  expect(await count('nutrition-plans')).toBe(before.plans + 1)
})
