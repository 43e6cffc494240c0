/*
 * Builds a program on a phone-sized layout by touch, moves its one scheduled workout to another
 * day and checks what was stored. Playwright's taps do the building, while holdAndMove sends raw
 * touch events for the drag. The steps depend on each other: the workout must exist before it can
 * be scheduled, and the chip must be on its day before it can be moved.
 */
import type { Locator, Page } from '@playwright/test'
import { afterDrag, ask, expect, test } from '../support/journey'

/** Rests a finger on one element until it lifts, and lets go on the other. */
async function holdAndMove(page: Page, from: Locator, to: Locator) {
  // A tap cannot rest or travel, so the touches go through the DevTools protocol, which ties this
  // helper to Chromium.
  const finger = await page.context().newCDPSession(page)
  // Scrolling comes before measuring, because the boxes are relative to the viewport. The target
  // must be in view as well after this.
  await from.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  const middle = async (element: Locator) => {
    const { x, y, width, height } = (await element.boundingBox())!
    return { x: x + width / 3, y: y + height / 2 }
  }
  const [start, end] = [await middle(from), await middle(to)]
  const touch = (type: 'touchStart' | 'touchMove', x: number, y: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y }] })
  await touch('touchStart', start.x, start.y)
  // The finger rests before it moves, so that the touch is taken as a hold and not as a scroll.
  await page.waitForTimeout(600)
  // The way is covered in parts, with time to react to each: from 100 to 300 the finger passes
  // 120, 180 and 240.
  for (const part of [0.1, 0.4, 0.7, 1]) {
    await touch('touchMove', start.x + (end.x - start.x) * part, start.y + (end.y - start.y) * part)
    await page.waitForTimeout(50)
  }
  // A lift carries no touch points; the finger lets go where the last move ended.
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await afterDrag(page)
}

test('a program is built with one thumb, and its calendar follows the finger', async ({ coach: page }) => {
  test.slow()
  await page.goto('/program/new')
  await page.getByLabel('Program Name *').fill('By Thumb')
  await page.getByRole('button', { name: 'Create Program' }).tap()

  await page.getByTestId('mobile-program-create-new').tap()
  await page.getByLabel('Workout Name').fill('Pull')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Pull 0 exercises' }).tap()
  const screen = page.getByTestId('mobile-program-workout-screen')
  await page.getByTestId('mobile-add-section-fab').tap()
  await page.getByTestId('mobile-section-rename').fill('Main')
  await page.keyboard.press('Enter')
  await screen
    .getByRole('button', { name: /Add exercise/i })
    .first()
    .tap()
  await page.getByTestId('exercise-picker-search').fill('Pull-Up')
  const hit = page.getByTestId('exercise-picker-row').first()
  await expect(hit).toContainText('Pull-Up')
  await hit.tap()
  await page.getByRole('button', { name: 'Done' }).tap()
  await expect(screen.getByTestId('mobile-exercise-row')).toHaveCount(1)
  await screen.getByRole('button', { name: /Back/ }).tap()

  await page.getByTestId('mobile-program-calendar-chip').tap()
  const day = (week: number, weekday: number) => page.getByTestId(`day-${week}-${weekday}`)
  await day(1, 0).getByRole('button', { name: 'Add to this day' }).tap()
  await page.getByRole('combobox', { name: /^Workout from/ }).tap()
  await page.getByRole('option', { name: 'Pull' }).tap()
  await page.getByRole('button', { name: 'Add to Schedule' }).tap()
  const chip = page.locator('[data-chip]')
  await expect(day(1, 0).locator(chip)).toHaveText('Pull')
  // While the dialog closes it still lies under the finger.
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await holdAndMove(page, day(1, 0).locator(chip), day(1, 2))
  await expect(day(1, 2).locator(chip)).toHaveText('Pull')

  await page.getByTestId('mobile-program-save').tap()
  // The new address shows that the program was saved, so the list read next can contain it.
  await expect(page).toHaveURL(/program\/edit/)
  const programs = await ask(page, '/programs')
  const stored = programs.find((program: { name: string }) => program.name === 'By Thumb')
  // The array must have exactly one entry, so a move that left a copy on the first day would fail.
  // Weeks count from 1 and weekdays from 0.
  expect(stored.schedule_json).toMatchObject([{ workout_name: 'Pull', week_index: 1, day_index: 2 }])
})
