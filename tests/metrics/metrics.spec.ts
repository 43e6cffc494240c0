/*
 * Tests a client's progress page from three sides: chart and table that lead to each other while
 * an entry is added and deleted, the kind of chart that a metric gets, and check-ins that are read
 * and compared. openMetrics finds the client through the API and opens the page, and the sidebar
 * then leads to other metrics or to the check-ins. The API also prepares a value for the first
 * test and confirms a stored setting in the second.
 */
import type { Page } from '@playwright/test'
import { criticalFindings } from '../support/accessibility'
import { ask, expect, test } from '../support/journey'

/**
 * Waits for the "Weight" heading, so later steps meet a loaded page. It also ties the helper to a
 * page that opens on weight, which the first test builds on.
 */
async function openMetrics(coach: Page, name: string) {
  const client = (await ask(coach, '/clients')).find((one: { full_name: string }) => one.full_name === name)
  await coach.goto(`/clients/${client.id}?tab=progress`)
  await expect(coach.getByRole('heading', { name: 'Weight' })).toBeVisible()
}

const sidebar = (coach: Page) => coach.getByRole('navigation', { name: 'Progress' })
const selectedRow = (coach: Page) => coach.locator('tr[aria-selected=true]')

test('a point of the chart leads to its row, a row to its point, and a correction reaches Daily Data', async ({
  coach,
}) => {
  const { id, timezone } = (await ask(coach, '/clients')).find(
    (one: { full_name: string }) => one.full_name === 'Julia Renner',
  )
  // The Swedish form writes a date as 2026-05-04. The client's time zone decides which day it is,
  // so that near midnight the entry doesn't land on the machine's today instead of the client's.
  const recorded_date = new Date().toLocaleDateString('sv', { timeZone: timezone })
  const logged = { metric_key: 'sys-weight', recorded_date, value: 65.2, unit: 'kg', source_type: 'daily_log' }
  // This 65.2 has two uses: the entry dialog has to mention it, and it has to remain when the
  // coach's own value is deleted at the end.
  await ask(coach, `/clients/${id}/metric-entries/upsert`, 'POST', { entries: [logged] })
  await openMetrics(coach, 'Julia Renner')
  await coach.getByText('12M').click()
  await coach.getByRole('button', { name: 'Data' }).click()
  const chart = coach.getByRole('img', { name: 'Daily trend chart' })
  const { x, y, width } = (await chart.boundingBox())!
  await coach.mouse.move(x + width / 2, y + 100)
  // Read while the pointer rests on the chart, so that the row selected by the click can be
  // compared with the day that was shown.
  const day = await coach.getByRole('status').locator('p').first().innerText()
  await coach.mouse.down()
  await coach.mouse.up()
  await expect(selectedRow(coach)).toBeInViewport()
  // Takes the weekday off the front: "Mon, 4 May 2026" becomes "4 May 2026", which the row has to
  // contain.
  await expect(selectedRow(coach)).toContainText(day.replace(/^\w+, /, ''))

  await selectedRow(coach).locator('td').first().click()
  const before = await selectedRow(coach).innerText()
  // The arrows move through the grid and Enter selects the row that was reached, so another row
  // has to be selected afterwards.
  for (const key of ['ArrowDown', 'ArrowRight', 'ArrowDown', 'Enter']) await coach.keyboard.press(key)
  // before was read with innerText, so the comparison has to use it too. The default text has no
  // breaks between the cells and would differ even for the same row.
  await expect(selectedRow(coach)).not.toHaveText(before, { useInnerText: true })
  expect(await criticalFindings(coach)).toEqual([])

  await coach.getByRole('button', { name: 'Add Entry' }).click()
  const dialog = coach.getByRole('dialog')
  // On some days a check-in has recorded the weight too.
  await expect(dialog.getByText(/^Also recorded that day: .*65\.2 \(daily log\)/)).toBeVisible()
  await expect(dialog.getByLabel('Weight (kg)')).toBeFocused()
  // Typed with a decimal comma, while the table has to show 66.6 kg. The keys land in the weight
  // field because the focus was checked just before.
  await coach.keyboard.type('66,6')
  await coach.keyboard.press('Enter')
  // The element around the grid is the one that scrolls, and the newest row is expected at its
  // lower end.
  const showNewest = () =>
    coach.getByRole('grid').evaluate((table) => table.parentElement!.scrollTo(0, table.parentElement!.scrollHeight))
  await expect(dialog).toBeHidden()
  await showNewest()
  await expect(coach.getByRole('gridcell', { name: '66.6 kg' })).toBeVisible()
  await sidebar(coach).getByRole('button', { name: 'Check-ins' }).click()
  await expect(coach.getByTestId('dd-table-week').getByText('66.6').first()).toBeVisible()

  await sidebar(coach).getByRole('button', { name: 'Body Composition' }).click()
  await sidebar(coach).getByRole('button', { name: 'Weight', exact: true }).click()
  // The table opens with the newest value and its buttons in reach, although it is wider than its place.
  const own = coach.getByRole('row', { name: /66\.6 kg/ })
  await own.hover()
  await own.getByRole('button', { name: /^Delete/ }).click()
  await coach.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  await expect(coach.getByText('66.6 kg')).toBeHidden()
  // Deleting takes away just the coach's own entry; the value from the daily log has to stand.
  await expect(coach.getByRole('gridcell', { name: '65.2 kg' })).toBeVisible()
})

test('every kind of metric has a chart, and a coach’s own one is drawn alike for every client', async ({ coach }) => {
  await openMetrics(coach, 'Jonas Weber')
  const search = coach.getByPlaceholder('Search metrics...')
  // Maps a metric to its group in the sidebar and to the beginning of its chart's name: "Steps" is
  // under "Activity", and its chart has to be called "Daily bars chart".
  const charts = {
    'Body Fat': ['Body Composition', 'Occasional measurement'],
    Arms: ['Body Measurements', 'Left and right'],
    Steps: ['Activity', 'Daily bars'],
    Bedtime: ['Sleep', 'Time of day'],
    Motivation: ['Wellness', 'Line 1-10'],
    'Energy Level': ['Wellness', 'Calendar 1-10'],
    'Nutrition Adherence': ['Nutrition', 'Yes/no calendar'],
    'Bowel Movement': ['Nutrition', 'Options per week'],
    'Bike commute': ['Wellness', 'Weekly total'],
    Calories: ['Nutrition', 'Daily bars'],
  }
  const opened = new Set<string>()
  for (const [name, [group, chart]] of Object.entries(charts)) {
    await search.fill(name)
    // A group is clicked just once, although "Wellness" and "Nutrition" come up three times each.
    // A second click could fold it up again and hide the metric.
    if (!opened.has(group!)) await sidebar(coach).getByRole('button', { name: group, exact: true }).click()
    opened.add(group!)
    // Anchored at both ends, so that a longer name containing this one doesn't match. A metric
    // with two sides may carry "(L/R)" after its name.
    await sidebar(coach)
      .getByRole('button', { name: new RegExp(`^${name}( \\(L/R\\))?$`) })
      .click()
    await expect(coach.getByRole('img', { name: `${chart} chart` })).toBeVisible()
  }
  // The loop ends with "Calories", so this is the target shown for that metric.
  await expect(coach.getByText(/^Target 1,/)).toBeVisible()

  await search.fill('Bike')
  await sidebar(coach).getByRole('button', { name: 'Bike commute' }).click()
  await coach.getByRole('button', { name: 'Chart: Weekly total' }).click()
  await coach.getByRole('menuitemradio', { name: 'Daily bars' }).click()
  await expect(coach.getByRole('img', { name: 'Daily bars chart' })).toBeVisible()
  // The choice is looked up in the list of the organization's metrics and not at Jonas, which is
  // what makes it count for other clients too.
  const [metric] = (await ask(coach, '/org-metrics')).filter((one: { key: string }) => one.key === 'custom-bike')
  expect(metric.chart_kind).toBe('daily_bars')
})

test('check-ins are read across a replaced form, and two are chosen to compare', async ({ coach }) => {
  await openMetrics(coach, 'Sofia Lang')
  await sidebar(coach).getByRole('button', { name: 'Check-ins' }).click()
  await coach.getByRole('tab', { name: 'Weekly' }).click()
  const table = coach.getByRole('table')
  await expect(table.getByText(/^New form: /)).toBeAttached()
  await expect(table.getByTitle('Not in the form that week').first()).toBeAttached()
  const boxes = table.getByRole('checkbox')
  // Two is the limit: the boxes at 0 and 2 take the places, so the third click, on box 3, has to
  // leave it empty.
  for (const place of [0, 2, 3]) await boxes.nth(place).click()
  await expect(boxes.nth(3)).not.toBeChecked()
  await expect(coach.getByRole('button', { name: 'Compare 2/2' })).toBeEnabled()
  await coach.getByText('Timeline').click()
  // The same two have to be chosen in the timeline, so the choice outlives the change of view.
  await expect(coach.getByRole('checkbox', { checked: true })).toHaveCount(2)
  await coach
    .getByRole('button', { name: /^Open the check-in of/ })
    .first()
    .click()
  await expect(coach.getByRole('dialog')).toContainText('Body weight')
})
