/*
 * Measures how quickly the business pages answer a key or a choice while the processor is slowed
 * down. The records live in localStorage, so the pages are opened once, the stored samples are
 * multiplied there, and the pages are loaded again. Everything then runs in one page of one
 * context, in a fixed order: leads, a note on a lead, payments, statistics. The lists of
 * milliseconds become rows of the results once browser and server are closed.
 */
import type { Browser } from '@playwright/test'
import { startServer } from '../tests/support/server'
import { freshCoach, slowDown, typeSlowedDown, untilFrame, untilQuiet } from './browser'
import { demonstration } from './practice'
import { type Figure, slowedFigure } from './table'

const SLOW = 4
const KEY_AT_MOST = 50
const PERIOD_AT_MOST = 200
const MONTHS = ['January', 'March', 'June', 'September', 'December']

/** The leads, payments and statistics of a coach with 1,000 leads and 3,000 payments, all in the browser. */
export async function measureBusiness(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await demonstration())
  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  const openPage = async (path: string) => {
    await page.goto(path)
    await page.waitForLoadState('networkidle')
    await untilQuiet(page)
  }

  await openPage('/business/leads')
  // The first visit must have left samples under both keys: without them JSON.parse gives null and
  // reading its length throws.
  await page.evaluate(() => {
    const grow = (key: string, count: number) => {
      const samples = JSON.parse(localStorage.getItem(key)!)
      // Repeats the samples in turn under new ids, each record seven hours older than the one
      // before. A thousand leads so reach back about 291 days and 3,000 payments about 875, which
      // spreads them over many months.
      const records = Array.from({ length: count }, (_, at) => ({
        ...samples[at % samples.length],
        id: `bench${at}`,
        date: new Date(Date.now() - at * 7 * 3_600_000).toISOString(),
      }))
      localStorage.setItem(key, JSON.stringify(records))
    }
    grow('demo_leads', 1000)
    grow('demo_transactions', 3000)
  })

  // Loading the page anew makes it start from the enlarged lists.
  await openPage('/business/leads')
  await page.getByPlaceholder('Search name, email, phone...').focus()
  const inLeads = await typeSlowedDown(page, 'felix brandt')
  await page.getByRole('button', { name: 'Add note' }).first().click()
  await page.getByPlaceholder('Add a note...').focus()
  const inNote = await typeSlowedDown(page, 'wants to start')

  await openPage('/business/payments?tab=single')
  await page.getByPlaceholder('Search payments...').focus()
  const inPayments = await typeSlowedDown(page, 'felix brandt')

  await openPage('/business/stats')
  const periods: number[] = []
  for (const month of MONTHS) {
    await page.getByRole('combobox', { name: 'Month' }).click()
    const option = page.getByRole('option', { name: month })
    // Opening the list and moving to the option happen at full speed; the slowdown begins just
    // before the click that is timed.
    await option.hover()
    await slowDown(page, SLOW)
    // The clock starts when the button is released and stops at a frame where the combobox is no
    // longer marked as open.
    periods.push(
      await untilFrame(page, 'pointerup', () => option.click(), `[aria-label="Month"]:not([data-state=open])`),
    )
    await slowDown(page, 1)
  }
  await context.close()
  await server.stop()
  return [
    slowedFigure('Key in the search of 1,000 leads', inLeads, KEY_AT_MOST),
    slowedFigure('Key in a quick note beside them', inNote, KEY_AT_MOST),
    slowedFigure('Key in the search of 3,000 payments', inPayments, KEY_AT_MOST),
    slowedFigure('Another month of their statistics', periods, PERIOD_AT_MOST),
  ]
}
