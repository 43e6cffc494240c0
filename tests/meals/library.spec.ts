/*
 * Two journeys through the plan library that end at a client: a seven-day nutrition plan built
 * from macro numbers, and a supplement protocol put in another order. Each one saves, selects the
 * result in the list and hands it out with assign. plansOf then asks the API for the client's
 * plans, so the tests check what the server holds and not just what the page says.
 */
import type { Page } from '@playwright/test'
import { ask, breakOnce, expect, test } from '../support/journey'

const notice = (page: Page, text: string | RegExp) => page.locator('[data-sonner-toast]').filter({ hasText: text })

/**
 * Hands out whatever is selected on the page, so the caller has to tick the plan first. The last
 * button has a bracket after its name, which tells it from the one that opens the dialog.
 */
async function assign(page: Page, names: string[]) {
  await page.getByRole('button', { name: 'Assign', exact: true }).click()
  for (const name of names) await page.getByRole('dialog').getByText(name).click()
  await page.getByRole('button', { name: /^Assign \(/ }).click()
}

/**
 * kind is the last part of the path, such as nutrition-plans or supplement-plans. The client has
 * to exist, as the id is taken from the search result without a check.
 */
async function plansOf(page: Page, client: string, kind: string): Promise<any[]> {
  const clients: { id: string; full_name: string }[] = await ask(page, '/clients')
  return ask(page, `/clients/${clients.find(({ full_name }) => full_name === client)!.id}/${kind}`)
}

test('a week is built from numbers, one meal swapped, and two clients get what the coach saved', async ({
  coach: page,
}) => {
  test.slow()
  await page.goto('/nutrition/meal-plan-templates')
  await page.getByRole('button', { name: 'Create Nutrition Plan' }).click()
  await page.getByText('Start Building').click()
  await page.getByLabel('Plan title').fill('Seven days')
  for (const [macro, grams] of [
    ['Protein', '150'],
    ['Carbs', '200'],
    ['Fat', '67'],
  ] as const)
    await page.getByRole('spinbutton', { name: macro }).fill(grams)
  await page.getByRole('radiogroup', { name: 'Days', exact: true }).getByText('7').click()
  await page.getByRole('radiogroup', { name: 'Meals a day' }).getByText('5').click()
  await page.getByRole('button', { name: 'Batch cooking' }).click()
  await page.getByRole('button', { name: 'Create plan' }).click()

  const meal = page.getByRole('list', { name: 'Meals' }).getByRole('listitem').nth(2)
  await meal.getByRole('button', { name: 'Swap' }).click()
  // Climbs from the "Current" mark to its list item and takes the next one, whatever dish that is.
  // It finds nothing if the current dish is the last of the list.
  const other = page.getByText('Current', { exact: true }).locator('xpath=ancestor::li[1]/following-sibling::li[1]')
  await other.getByRole('button').click()
  await page.getByRole('button', { name: 'Save plan' }).click()

  // The plan editor stores what was built, and every day keeps to the numbers.
  await expect(page).toHaveURL('/nutrition/plan/new/structured')
  await page.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(page).toHaveURL('/nutrition/meal-plan-templates')
  const saved = (await ask(page, '/nutrition-plans')).find(({ name }: { name: string }) => name === 'Seven days')
  expect(saved.content_json.days).toHaveLength(7)
  // 150 g of protein and 200 g of carbs at 4 kcal and 67 g of fat at 9 kcal make 600 + 800 + 603 =
  // 2003. The saved plan may be off by less than 5 percent, about 100 kcal either way.
  expect(Math.abs(saved.calories - 2003)).toBeLessThan(2003 * 0.05)

  await page.getByRole('button', { name: 'Seven days', exact: true }).click()
  await expect(page.getByRole('dialog').getByRole('button', { name: 'Day Profile' })).toBeVisible()
  // The dialog has to be gone before the plan can be ticked in the list behind it.
  await page.keyboard.press('Escape')
  await page.getByLabel('Select Seven days').click()
  await assign(page, ['Clara Dumont', 'Daniel Frost'])
  await expect(notice(page, 'Assigned to 2 clients')).toBeVisible()
  for (const name of ['Clara Dumont', 'Daniel Frost']) {
    expect((await plansOf(page, name, 'nutrition-plans')).map((plan) => plan.name)).toContain('Seven days')
  }
})

test('a supplement protocol is put in order by keyboard, survives a failed save and reaches a client', async ({
  coach: page,
}) => {
  await page.goto('/nutrition/supplements')
  await page.getByText('Everyday basics').first().click()
  const names = page.getByRole('combobox', { name: 'Supplement name' })
  await expect(names).toHaveCount(3)
  // Read from the page, so the test holds whichever supplement stands first.
  const first = await names.first().inputValue()

  await page.getByRole('button', { name: 'Drag to reorder' }).first().focus()
  await page.keyboard.press('Space')
  // The pauses let the list take in one key before the next. An ArrowDown that comes before the
  // drag has begun would not move the item.
  await page.waitForTimeout(200)
  await page.keyboard.press('ArrowDown')
  await page.waitForTimeout(200)
  await page.keyboard.press('Space')
  await expect(names.nth(1)).toHaveValue(first)

  // The first save has to fail with the dialog still open and the new order still in it. The
  // second press then goes through, as one request alone is broken.
  await breakOnce(page, 'PATCH', /supplement-plans/)
  await page.getByRole('button', { name: /^Save/ }).click()
  await expect(notice(page, /Out of order|Failed/)).toBeVisible()
  await expect(names.nth(1)).toHaveValue(first)
  await page.getByRole('button', { name: /^Save/ }).click()
  await expect(page.getByRole('dialog')).toBeHidden()

  await page.getByLabel('Select Everyday basics').click()
  await assign(page, ['Clara Dumont'])
  await expect(notice(page, 'Assigned to 1 client')).toBeVisible()
  const [given] = (await plansOf(page, 'Clara Dumont', 'supplement-plans')).filter(
    (plan) => plan.name === 'Everyday basics',
  )
  // Index 1 is the second place, where ArrowDown had put the supplement that was first: the client
  // gets the new order.
  expect(given.supplements_json[1].name).toBe(first)
})
