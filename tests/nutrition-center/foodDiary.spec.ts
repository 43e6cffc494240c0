/*
 * Two browser tests follow a client's logged food from the coach's side. The first walks the food
 * diary back to a week with a meal photo, then holds the calories in that day's header against its
 * Day Profile. The second drives the table of what was eaten by chart, keyboard and period, then
 * opens the goal history. Both enter through openClient and run the accessibility check at points
 * where new content is open.
 */
import type { Page } from '@playwright/test'
import { criticalFindings } from '../support/accessibility'
import { ask, expect, test } from '../support/journey'

/**
 * The id is looked up by exact full name, so the test holds no fixed id. A name that is not in the
 * list makes the destructuring throw here, before any page is opened.
 */
const openClient = async (coach: Page, name: string, tab: string) => {
  const { id } = (await ask(coach, '/clients')).find((one: { full_name: string }) => one.full_name === name)
  await coach.goto(`/clients/${id}?tab=${tab}`)
}

test('the diary shows the photo of a meal, and what its day brought down to the vitamins', async ({ coach }) => {
  await openClient(coach, 'Ivo Petrov', 'progress')
  await coach.getByRole('button', { name: 'Nutrition Center', exact: true }).click()
  const center = coach.getByTestId('nutrition-center')
  await center.getByRole('tab', { name: 'Food diary' }).click()

  // He takes a photo of dinner on Fridays, unless he logs nothing at all.
  const camera = coach.getByRole('button', { name: "The meal's photo" })
  // count() answers at once without waiting, so the columns are waited for after each step back.
  // At most four steps are made; with no photo by then, the hover below fails.
  for (let back = 0; back < 4 && (await camera.count()) === 0; back++) {
    await center.getByRole('button', { name: 'Previous week' }).click()
    await center.getByTestId('nc-diary-columns').waitFor()
  }
  const day = center.locator('section', { has: camera })
  await camera.hover()
  const photo = coach.getByRole('img', { name: "The client's meal photo" })
  await expect(photo).toBeVisible()
  // A broken image can still count as visible. A natural width other than 0 shows that the picture
  // itself was loaded.
  await expect(photo).not.toHaveJSProperty('naturalWidth', 0)
  await coach.mouse.move(0, 0)
  await expect(photo).toBeHidden()
  expect(await criticalFindings(coach)).toEqual([])

  // The lookahead takes the number before the slash: from "1,953 / 2,400" it keeps "1,953". The
  // comma stays in, as the dialog is searched for the same spelling.
  const [calories] = (await day.locator('header').innerText()).match(/[\d,]+(?=\s*\/)/)!
  await day.getByRole('button', { name: 'Day Profile' }).click()
  const profile = coach.getByRole('dialog', { name: /^Day Profile/ })
  await expect(profile.getByText(`${calories} kcal`)).toBeVisible()
  await expect(profile.getByText('Magnesium').locator('..')).toContainText('%')
  expect(await criticalFindings(coach)).toEqual([])
  // Escape has to close the dialog alone and leave the Center behind it open.
  await coach.keyboard.press('Escape')
  await expect(profile).toBeHidden()
  await expect(center).toBeVisible()
})

test('what was eaten by week and by day, and the goals of that time', async ({ coach }) => {
  await openClient(coach, 'Ivo Petrov', 'progress')
  const sidebar = coach.getByRole('navigation', { name: 'Progress' })
  await sidebar.getByRole('button', { name: 'Nutrition', exact: true }).click()
  await sidebar.getByRole('button', { name: 'Nutrition consumed' }).click()
  const grid = coach.getByRole('grid', { name: 'Nutrition consumed data' })
  const selected = grid.locator('[aria-selected=true]')
  await expect(selected).toBeInViewport()

  // A click on the chart finds its week, however far up the table that is.
  const chart = coach.getByRole('application', { name: 'Nutrition consumed' })
  const { width, height } = (await chart.boundingBox())!
  const newest = await selected.innerText()
  await chart.click({ position: { x: width * 0.3, y: height / 2 } })
  // The changed text is checked before the position, since the old row was already in view and
  // would pass at once.
  await expect(selected).not.toHaveText(newest)
  await expect(selected).toBeInViewport()

  await coach.getByText('Daily', { exact: true }).click()
  await coach.getByText('All', { exact: true }).click()
  await expect(coach.getByText(/^Protein \d+g \(\d+%\)$/)).toBeVisible()
  await grid.focus()
  await coach.keyboard.press('Home')
  await expect(selected).toBeInViewport()
  await expect(coach.getByText('No data for selected period')).toBeVisible()
  await coach.keyboard.press('End')
  await expect(selected).toBeInViewport()

  await coach.getByRole('button', { name: 'View Goal History' }).click()
  await expect(coach.getByText('Start of range')).toBeVisible()
  await expect(coach.getByText(/Present/)).toBeVisible()
  expect(await criticalFindings(coach)).toEqual([])
})
