/*
 * Times the requests behind a client's Metrics tab, and then how fast its chart and its table
 * answer the pointer and the arrow keys. The requests are sent without a browser, before one is
 * opened, so drawing plays no part in them. The page is then set up at full speed and slowed down
 * just before the two interactions are timed.
 */
import type { Browser, Page } from '@playwright/test'
import { startServer } from '../tests/support/server'
import { freshCoach, slowDown, untilFrame, untilQuiet } from './browser'
import { twoYearsOfTraining } from './practice'
import { type Figure, requestFigure, slowedFigure } from './table'
import { askAsCoach } from './training'

const TRIES = 8
const SLOW = 4
const AT_MOST = 50

/** What the Metrics tab asks for, by path below the client. */
const CALLS = {
  'weights of two years': 'metric-entries?metric_key=sys-weight',
  'calories of two years': 'metric-entries?metric_key=sys-calories',
  'which metrics have data': 'metric-entries?oldest=1',
}

/** The Metrics tab of a client who has answered 20 questions, and logged food, for two years. */
export async function measureMetrics(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await twoYearsOfTraining())
  const { ask, clientId } = await askAsCoach(server)
  const requests: Figure[] = []
  for (const [what, path] of Object.entries(CALLS)) {
    const tries: number[] = []
    // Counts from 0 up to and including TRIES, which makes nine timings for a path.
    for (let run = 0; run <= TRIES; run++) tries.push(await ask(`/clients/${clientId}/${path}`))
    requests.push(requestFigure(`Metrics: ${what}`, tries, AT_MOST))
  }

  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  await page.goto(`/clients/${clientId}?tab=progress`)
  await page.getByText('12M').click()
  await page.getByRole('button', { name: 'Data' }).click()
  await page.getByRole('grid').waitFor()
  // The page has to settle before it is slowed, or work left from opening the table would be
  // counted with the first tries.
  await untilQuiet(page)
  await slowDown(page, SLOW)
  const tooltips = await followPointer(page)
  const keys = await walkTable(page)
  await context.close()
  await server.stop()
  return [
    ...requests,
    slowedFigure('From the pointer over a year of weights to its tooltip', tooltips, AT_MOST),
    slowedFigure("Arrow key in a year's table", keys, AT_MOST),
  ]
}

async function followPointer(page: Page) {
  // The box is null for an element that isn't visible, so the chart must be showing by now.
  const { x, y, width } = (await page.getByRole('img', { name: 'Daily trend chart' }).boundingBox())!
  const tries: number[] = []
  for (let step = 1; step <= TRIES; step++) {
    // Eight stops at equal distances, from inside the left edge to 100 pixels before the right
    // one. In a chart 960 wide they are 100 apart, from 160 to 860, so the pointer really moves
    // each time.
    const move = () => page.mouse.move(x + 60 + (step * (width - 160)) / TRIES, y + 80)
    tries.push(await untilFrame(page, 'pointermove', move, '[role=status]'))
  }
  return tries
}

async function walkTable(page: Page) {
  // The one cell that can be reached by Tab must hold the focus, or the key presses would miss the
  // table.
  await page.locator('[data-cell][tabindex="0"]').focus()
  const tries: number[] = []
  for (let step = 0; step < TRIES; step++) {
    tries.push(await untilFrame(page, 'keydown', () => page.keyboard.press('ArrowUp')))
  }
  return tries
}
