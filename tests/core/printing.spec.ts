/*
 * Prints pages to PDF and reads the text back, to check what comes onto paper and what must stay
 * off it. The workout is created through the API and changed on screen without saving, so the
 * print has to follow the screen and leave the change in place.
 */
import type { Page } from '@playwright/test'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { row, section, single } from '../../src/lib/workout/fixtures'
import { ask, expect, test } from '../support/journey'

/** The text of each page, as it comes onto A4 with the margins of a printer. */
async function printed(page: Page) {
  const paper = await page.pdf({ format: 'A4', margin: { top: '1cm', right: '1cm', bottom: '1cm', left: '1cm' } })
  const pdf = await getDocument({ data: new Uint8Array(paper) }).promise
  const pages = Array.from({ length: pdf.numPages }, async (_, at) => {
    const { items } = await (await pdf.getPage(at + 1)).getTextContent()
    // Some items only mark structure and carry no text; they count as empty.
    return items.map((item) => ('str' in item ? item.str : '')).join(' ')
  })
  return Promise.all(pages)
}

test('a workout and a plan come onto paper whole, as the desk shows them, and keep what is not saved', async ({
  coach: page,
}) => {
  // Thirty different values, from 1-50 to 30-50, so a row that is lost, doubled or out of order
  // shows in the comparison.
  const reps = Array.from({ length: 30 }, (_, at) => `${at + 1}-50`)
  const rows = reps.map((metric1Value) => single(row(metric1Value, { metric1Value })))
  const [{ org_id }] = await ask(page, '/workout-sessions?program_phase_id=null')
  const content_json = { notes: '', sections: [section('main', rows)] }
  const workout = { org_id, name: 'Long', workout_type: 'structured', content_json }
  await page.goto(`/workout/edit/${(await ask(page, '/workout-sessions', 'POST', workout)).id}`)
  const sets = page.getByLabel('Sets').first()
  await sets.fill('77')
  // Scrolls the first rows away: the print must not depend on what is in view.
  await page.locator('[data-canvas]').evaluate((canvas) => canvas.scrollBy(0, 400))

  const pages = await printed(page)
  expect(pages.length).toBeGreaterThan(1)
  expect(pages.join(' ').match(/\d+-50/g)).toEqual(reps)
  expect(pages[0]).toMatch(/Sets\s+77/)
  expect(pages[0]).not.toContain('Dashboard')
  // The workout contains no such exercise, so the name could only come from what surrounds it on
  // the screen.
  expect(pages.join(' ')).not.toContain('Bench Press')
  // Printing must not reset the field to its stored value.
  await expect(sets).toHaveValue('77')

  const plans: { id: string; name: string }[] = await ask(page, '/nutrition-plans')
  await page.goto(`/nutrition/plan/edit/${plans.find(({ name }) => name === 'Steady week, 7 days')!.id}`)
  await expect(page.getByText('Rolled oats').first()).toBeVisible()
  const plan = (await printed(page)).join(' ')
  for (const text of ['Steady week, 7 days', 'Breakfast', 'Dinner', 'Green beans']) expect(plan).toContain(text)
})

test('a check-in comes onto paper without the names of other clients', async ({ coach: page }) => {
  await page.goto('/check-ins')
  const rows = page.getByTestId('checkin-row')
  // A second row has to be there, or there would be no other name to look for.
  await expect(rows.nth(1)).toBeVisible()
  const [name, other] = await rows.locator('.font-medium').allTextContents()
  await rows.first().click()
  // Waits for the opened check-in, since the PDF takes the page as it is at that moment.
  await expect(page.getByRole('button', { name: 'Mark Reviewed', exact: true })).toBeVisible()
  const paper = (await printed(page)).join(' ')
  expect(paper).toContain(name)
  expect(paper).not.toContain(other)
})
