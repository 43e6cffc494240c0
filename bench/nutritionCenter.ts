/*
 * Times the two requests that feed the Nutrition Center, and then the step from one week to the
 * week before in the open page. The requests go out first, without a browser. The page is then
 * opened, widened to 26 weeks and left to settle before it is slowed down and clicked through.
 */
import type { Browser } from '@playwright/test'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { NUTRITION_METRIC_KEYS } from '@/lib/nutrition-center/days'
import { startServer } from '../tests/support/server'
import { freshCoach, slowDown, untilFrame, untilQuiet } from './browser'
import { twoYearsOfFood } from './practice'
import { type Figure, requestFigure, slowedFigure } from './table'
import { askAsCoach } from './training'

const TRIES = 8
const AT_MOST = 50
const SLOW = 4

/** What the Nutrition Center asks for, of a client who has logged 15 foods a day for two years. */
export async function measureNutritionCenter(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await twoYearsOfFood())
  const { ask, clientId } = await askAsCoach(server)
  const daysBack = (days: number) => shiftIsoDate(toIsoDate(new Date()), -days)
  const sums: number[] = []
  const diary: number[] = []
  // Another range each time, so that nothing is measured that was worked out before.
  for (let run = 0; run <= TRIES; run++) {
    // Both ends move back together: run 0 covers 364 days ago until today, run 1 covers 365 days
    // ago until yesterday, so the length stays the same.
    const year = `from=${daysBack(364 + run)}&to=${daysBack(run)}&keys=${NUTRITION_METRIC_KEYS.join(',')}`
    sums.push(await ask(`/clients/${clientId}/effective-metrics?${year}`))
    // The windows lie end to end: 28 to 0 days back, then 56 to 28. Nine of them reach 252 days
    // back, well inside the two years of data.
    const window = `from=${daysBack(28 * (run + 1))}&to=${daysBack(28 * run)}`
    diary.push(await ask(`/clients/${clientId}/food-logs?${window}`))
  }

  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  await page.goto(`/clients/${clientId}?tab=cockpit`)
  await page.getByRole('button', { name: 'Open Nutrition Center' }).click()
  await page.getByRole('button', { name: 'Custom' }).click()
  // The most the field's label allows, so each step has the largest page to redraw.
  await page.getByRole('spinbutton', { name: 'Weeks, 2 to 26' }).fill('26')
  await untilQuiet(page)
  await slowDown(page, SLOW)
  const steps: number[] = []
  for (let run = 0; run < TRIES; run++) {
    // Read anew before each click, because the page has moved on by a week since the last one.
    const week = await page.getByTestId('nutrition-center').getAttribute('data-week-start')
    const back = page.getByTestId('nc-week-nav').getByRole('button', { name: 'Previous week' })
    // Matches once the page carries the start of the week before, so the old week can't be taken
    // for the answer.
    const shown = `[data-testid=nutrition-center][data-week-start="${shiftIsoDate(week!, -7)}"]`
    steps.push(await untilFrame(page, 'click', () => back.click(), shown))
    // Not counted in the timing; it gives work that trails behind one step time to end before the
    // next click.
    await page.waitForTimeout(500)
  }
  await context.close()
  await server.stop()
  return [
    requestFigure('Nutrition Center: a year of daily sums', sums, AT_MOST),
    requestFigure('Nutrition Center: 28 days of the food diary', diary, AT_MOST),
    slowedFigure('Nutrition Center: to the week before, with 26 weeks below', steps, 100),
  ]
}
