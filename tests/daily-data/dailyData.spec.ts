/*
 * Drives the weekly table and the full sheet of a client's daily data with mouse and keyboard.
 * Clients are looked up by name through the API, because the page addresses need their ids. The
 * first test changes Sofia's layout, turns it into the coach's default and then reads the result
 * on Jonas's page, so its steps depend on their order. The second follows the sheet as earlier
 * weeks are put in above the one in view.
 */
import type { Page } from '@playwright/test'
import { criticalFindings } from '../support/accessibility'
import { ask, expect, test } from '../support/journey'

const idOf = async (page: Page, name: string): Promise<string> =>
  (await ask(page, '/clients')).find((client: { full_name: string }) => client.full_name === name).id

/**
 * Gives the column keys in the order of the document. evaluateAll doesn't wait for anything, so a
 * caller that expects a change has to poll.
 */
const columnsOf = (page: Page) =>
  page
    .locator('[data-testid=dd-table-week] [data-dd-col]')
    .evaluateAll((heads) => heads.map((head) => head.getAttribute('data-dd-col')))

test('a coach reads a week, moves a column to another group and makes that the default', async ({ coach }) => {
  const [sofia, jonas] = [await idOf(coach, 'Sofia Lang'), await idOf(coach, 'Jonas Weber')]
  await coach.goto(`/clients/${sofia}?tab=cockpit`)
  const table = coach.getByTestId('dd-table-week')
  await table.waitFor()
  await coach.getByTestId('dd-prev-week-button').click()
  await expect(coach.getByTestId('dd-week-sub')).toHaveText('1 week ago')
  await table.locator('[data-dd-col="sys-weight"] button').click()
  // Either form of the chart will do. When both locators match, first() keeps the assertion from
  // failing on more than one element.
  await expect(
    coach.getByTestId('dd-chart').getByRole('img').or(coach.getByTestId('dd-chart').locator('svg')).first(),
  ).toBeVisible()
  // The open panel doesn't cover the week's buttons.
  await coach.getByTestId('dd-next-week-button').click()
  await coach.getByTestId('dd-prev-week-button').click()
  await coach.getByTestId('dd-panel-close').click()
  await table.locator('tr.dd-day').nth(2).click()
  await expect(coach.getByTestId('dd-day-panel')).toContainText('Nutrition')
  await coach.keyboard.press('Escape')
  await expect(coach.getByTestId('dd-drawer')).toBeHidden()

  // Clear of the page's header, so that the panel has room below the button.
  await coach.getByTestId('dd-columns-button').evaluate((button) => {
    button.style.scrollMarginTop = '80px'
    button.scrollIntoView()
  })
  await coach.getByTestId('dd-columns-button').click()
  const handle = coach.getByTestId('dd-item-handle-sys-weight')
  const target = coach.getByTestId('dd-columns-item-sys-period-flow')
  await expect(target).toBeVisible()
  // Both boxes are measured after the scrolling and once the target shows, because the mouse works
  // with fixed coordinates that a later scroll would make stale.
  const [from, to] = [(await handle.boundingBox())!, (await target.boundingBox())!]
  await coach.mouse.move(from.x + 8, from.y + 8)
  await coach.mouse.down()
  // Ends 6 pixels above the lower edge of the target, in its bottom part. The 6 steps send moves
  // in between, so the list sees a drag and not a single leap.
  await coach.mouse.move(to.x + 60, to.y + to.height - 6, { steps: 6 })
  await coach.mouse.up()
  await expect(coach.getByText('Saved for Sofia only. Your default stays as it is.')).toBeVisible()
  await expect.poll(async () => (await columnsOf(coach))[0]).toBe('sys-period-start')
  expect(await criticalFindings(coach)).toEqual([])

  await coach.getByTestId('dd-switch-sys-bp-diastolic').click()
  await coach.getByTestId('dd-make-default').click()
  await expect(coach.getByText('Now your default. Clients with a custom layout keep theirs.')).toBeVisible()
  // Sofia now has a layout of her own, so the default can only be seen on another client. The
  // column switched off for her must be off for Jonas too.
  await coach.goto(`/clients/${jonas}?tab=cockpit`)
  await coach.getByTestId('dd-columns-button').click()
  await expect(coach.getByTestId('dd-switch-sys-bp-diastolic')).toHaveAttribute('aria-checked', 'false')
})

test('the sheet begins with the current week and leads back to the first one without a jump', async ({ coach }) => {
  const id = await idOf(coach, 'Jonas Weber')
  await coach.goto(`/clients/${id}?tab=cockpit`)
  await coach.getByTestId('dd-table-week').waitFor()
  await coach.getByRole('button', { name: 'Open full sheet' }).first().click()
  const sheet = coach.getByTestId('dd-sheet')
  const area = coach.getByTestId('dd-sheet-scroll')
  await expect(sheet.locator('tr.dd-today')).toBeInViewport()
  await expect(sheet.getByText(/Scroll up for earlier weeks/)).toBeAttached()

  await sheet.locator('tr.dd-today').click()
  await expect(coach.getByTestId('dd-sheet-panel')).toBeVisible()
  // One Escape closes only the panel. The sheet below it has to stay open, as the rest of the test
  // works in it.
  await coach.keyboard.press('Escape')
  await expect(coach.getByTestId('dd-sheet-panel')).toBeHidden()
  await expect(sheet).toBeVisible()

  const first = sheet.locator('tr.dd-band').first()
  // Remembers the week by its key and not by its position: once earlier weeks are added, first()
  // means another row.
  const before = await first.getAttribute('data-week')
  const place = () => sheet.locator(`[data-week="${before}"]`).evaluate((row) => row.getBoundingClientRect().top)
  await area.hover()
  await area.evaluate((element) => {
    element.scrollTop = 200
  })
  await expect(sheet.getByText('WK 1', { exact: true })).toBeAttached()
  // The remembered row may lie less than 400 pixels from the upper edge of the area, above or
  // below. With the area at 100, a top between -300 and 500 passes; a jump by many weeks doesn't.
  expect(Math.abs((await place()) - (await area.boundingBox())!.y)).toBeLessThan(400)
  await area.evaluate((element) => {
    element.scrollTop = 0
  })
  await expect(sheet.getByText('WK 1', { exact: true })).toBeVisible()
})
