/*
 * Measures the daily figures of a client at the server and in the browser. The requests of the
 * week view are timed first, without a page. Then each run opens a new browser context, clicks
 * through days of the full sheet and types in the daily log's editor. That order matters within a
 * run: the sheet is closed again before the menu that leads to the editor is used. The times of
 * all runs are pooled before they become rows.
 */
import type { Browser, Page } from '@playwright/test'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { startServer } from '../tests/support/server'
import { freshCoach, slowDown, typeSlowedDown, untilFrame, untilQuiet } from './browser'
import { twoYearsOfTraining } from './practice'
import { type Figure, requestFigure, slowedFigure } from './table'
import { askAsCoach } from './training'

const RUNS = 3
const TRIES = 6
const SLOW = 4
const REQUEST_AT_MOST = 50
const KEY_AT_MOST = 50
const PANEL_AT_MOST = 200

/** What the week view asks for, by path below the client. */
const today = toIsoDate(new Date())
/**
 * Reaches 91 days back from today, and is worked out once when the module loads.
 */
const weeks = `from=${shiftIsoDate(today, -13 * 7)}&to=${today}`
const CALLS = {
  'answers of 13 weeks': `metric-entries?${weeks}`,
  'where each metric begins': 'metric-entries?oldest=1',
  'values in force': `effective-metrics?${weeks}`,
  habits: `habit-entries?${weeks}`,
  'planned workouts': `client-sessions?${weeks}`,
}

/** Daily Data and the daily log's editor, for a client who has answered 20 questions for two years. */
export async function measureDailyData(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await twoYearsOfTraining())
  const { ask, clientId } = await askAsCoach(server)
  const requests: Figure[] = []
  for (const [what, path] of Object.entries(CALLS)) {
    const tries: number[] = []
    // Seven calls for each entry, as the loop includes TRIES itself.
    for (let run = 0; run <= TRIES; run++) tries.push(await ask(`/clients/${clientId}/${path}`))
    requests.push(requestFigure(`Daily Data: ${what}`, tries, REQUEST_AT_MOST))
  }

  const panels: number[] = []
  const keys: number[] = []
  // A new context for each run, so that nothing cached or left open by one run speeds up or
  // disturbs the next.
  for (let run = 0; run < RUNS; run++) {
    const context = await freshCoach(browser, server)
    const page = await context.newPage()
    await page.goto(`/clients/${clientId}?tab=cockpit`)
    panels.push(...(await openDays(page)))
    keys.push(...(await typeInEditor(page)))
    await context.close()
  }
  await server.stop()
  return [
    ...requests,
    slowedFigure('From a click on a day of the sheet to its panel', panels, PANEL_AT_MOST),
    slowedFigure("Key in the daily log's editor", keys, KEY_AT_MOST),
  ]
}

/**
 * Times six clicks on days near the end of the sheet and leaves the sheet closed and the processor
 * at full speed.
 */
async function openDays(page: Page) {
  await page.getByRole('button', { name: 'Open full sheet' }).first().click()
  const days = page.getByTestId('dd-sheet').locator('tr.dd-day')
  await days.first().waitFor()
  // Waits for rows that are added later; counting before that would give a wrong end of the list.
  await untilQuiet(page)
  await slowDown(page, SLOW)
  const last = await days.count()
  const tries: number[] = []
  // Counts back from the end. With 100 rows, whose last index is 99, it clicks 98, 97 and so on
  // down to 93, so each try opens another day.
  for (let day = 2; day < 2 + TRIES; day++) {
    const click = () => days.nth(last - day).click({ position: { x: 60, y: 12 } })
    tries.push(await untilFrame(page, 'click', click, '[data-testid=dd-day-panel]'))
    await page.getByTestId('dd-panel-close').click()
    // The panel has to be gone before the next click. One that lingers would match the selector at
    // once, and the next time would come out too short.
    await page.getByTestId('dd-day-panel').waitFor({ state: 'detached' })
  }
  await slowDown(page, 1)
  await page.getByTestId('dd-sheet-close').click()
  return tries
}

/**
 * The way to the field is clicked at full speed; typeSlowedDown slows the processor for the keys
 * alone and resets it afterwards. Nothing is saved here, and the caller closes the context.
 */
async function typeInEditor(page: Page) {
  await page.getByRole('button', { name: 'Quick Actions' }).click()
  await page.getByRole('menuitem', { name: 'Assign daily log' }).click()
  await page.getByRole('dialog').getByRole('button', { name: /Full/ }).click()
  await page.getByRole('button', { name: /^Your library/ }).click()
  await page.getByRole('button', { name: 'Settings of Cravings' }).last().click()
  await page.getByLabel('Option', { exact: true }).last().focus()
  return typeSlowedDown(page, ' things')
}
