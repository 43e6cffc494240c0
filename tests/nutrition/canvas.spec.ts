/*
 * One test builds a new structured plan with the mouse and reorders it by mouse and arrow keys.
 * The drag helper does the mouse work, for foods from the library as well as for lines, options
 * and meals already in the plan. After each move the order is read back from the page, and each
 * step starts from the order the last one left.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../support/journey'

/** In steps, as a hand moves: the place below must hear of it before the drop. */
async function drag(page: Page, from: Locator, to: Locator, { x, y }: { x?: number; y?: number } = {}) {
  await from.hover()
  await page.mouse.down()
  // Measured after the press, so that a layout that shifts when the drag begins is taken into
  // account.
  const place = (await to.boundingBox())!
  // x and y count from the target's top left corner; a missing one means the middle. With y: 6 the
  // drop lands 6 pixels below the upper edge.
  const [toX, toY] = [place.x + (x ?? place.width / 2), place.y + (y ?? place.height / 2)]
  await page.mouse.move(toX, toY - 8, { steps: 8 })
  await page.mouse.move(toX, toY, { steps: 3 })
  await page.mouse.up()
}

test('foods, options and meals are put in order by dragging, and by the arrow keys', async ({ coach: page }) => {
  await page.goto('/nutrition/plan/new/structured')
  const library = page.getByRole('complementary', { name: 'Food library' })
  const meals = page.locator('[data-meal]')
  const lines = meals.first().locator('[data-line]')
  const foods = () =>
    lines
      .getByRole('combobox', { name: 'Food' })
      .evaluateAll((all) => all.map((one) => (one as HTMLInputElement).value))
  const fromLibrary = (name: string) => library.locator('[draggable="true"]').filter({ hasText: name }).first()

  await drag(page, fromLibrary('Apple'), page.getByText('Start Building Your Day'))
  await expect.poll(foods).toEqual(['Apple'])
  // A drop near the upper edge puts the food before that line, while one on the totals below puts
  // it last.
  await drag(page, fromLibrary('Banana'), lines.first(), { y: 6 })
  await expect.poll(foods).toEqual(['Banana', 'Apple'])
  await drag(page, fromLibrary('Rolled oats'), meals.first().getByText('Totals'))
  await expect.poll(foods).toEqual(['Banana', 'Apple', 'Rolled oats'])

  const grip = (name: string) => meals.getByRole('button', { name: `Move ${name} with the arrow keys` })
  await drag(page, grip('Rolled oats'), lines.first(), { y: 4 })
  await expect.poll(foods).toEqual(['Rolled oats', 'Banana', 'Apple'])
  await grip('Rolled oats').press('ArrowDown')
  await expect.poll(foods).toEqual(['Banana', 'Rolled oats', 'Apple'])

  // The letters follow the places, names and foods their option.
  await meals.getByRole('button', { name: 'Add option' }).click()
  await meals.getByRole('button', { name: 'Actions for Option B' }).click()
  await page.getByRole('menuitem', { name: 'Rename' }).click()
  await page.getByRole('textbox', { name: 'Option name' }).fill('Ελαφρύ')
  await page.keyboard.press('Enter')
  const options = meals.locator('[aria-pressed]')
  // Once the renamed option comes first, the unnamed one stands second and must read "Option B",
  // though it began as the first.
  await drag(page, options.nth(1), options.first(), { x: 4 })
  await expect(options).toHaveText([/^Ελαφρύ/, /^Option B/])
  await expect(options.first()).toHaveAttribute('aria-pressed', 'true')

  await page.getByRole('button', { name: 'Add Meal' }).click()
  await drag(page, grip('Meal 2'), meals.first(), { y: 4 })
  await expect(meals.first()).toContainText('Meal 2')
  await grip('Meal 2').press('ArrowDown')
  await expect(meals.first()).toContainText('Meal 1')
})
