/*
 * Measures the training calendar of a client, first through its requests and then through typing
 * in the dialog for a new activity. The page is opened before anything else, since the month is
 * filled from inside it with the coach's own token. That step also yields the id of the program
 * which two of the requests need. The typing is repeated after a reload each time, and its keys
 * are pooled into one row.
 */
import type { Browser, Page } from '@playwright/test'
import { endOfMonth, startOfMonth } from 'date-fns'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { startServer } from '../tests/support/server'
import { freshCoach, typeSlowedDown, untilQuiet } from './browser'
import { twoYearsOfTraining } from './practice'
import { type Figure, requestFigure, slowedFigure } from './table'
import { askAsCoach } from './training'

const RUNS = 3
const TRIES = 6
const REQUEST_AT_MOST = 50
const KEY_AT_MOST = 50
const ITEMS = 150

/** The calendar and the program of a client with two years of training, and typing above a month of 150 items. */
export async function measureClientTraining(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await twoYearsOfTraining())
  const { ask, clientId } = await askAsCoach(server)
  const context = await freshCoach(browser, server)
  const page = await context.newPage()
  await page.goto(`/clients/${clientId}?tab=calendar`)
  // The page must already be on the server's origin: the relative paths and the token in
  // localStorage depend on it.
  const planId = await fillMonth(page, clientId)

  // From the first to the last day of the current month, the same month that was just filled.
  const month = `from=${toIsoDate(startOfMonth(new Date()))}&to=${toIsoDate(endOfMonth(new Date()))}`
  const calls = {
    "a month's workouts": `/clients/${clientId}/client-sessions?${month}&with_names=1&with_logs=1`,
    'calendar gaps': `/client-plans/${planId}/calendar-gaps`,
    'run info': `/client-plans/${planId}/run-info`,
  }
  const requests: Figure[] = []
  for (const [what, path] of Object.entries(calls)) {
    const tries: number[] = []
    // Counts from 0 up to and including TRIES, which makes seven calls for each path.
    for (let run = 0; run <= TRIES; run++) tries.push(await ask(path))
    requests.push(requestFigure(`Client calendar: ${what}`, tries, REQUEST_AT_MOST))
  }

  const keys: number[] = []
  for (let run = 0; run < RUNS; run++) {
    // Each run starts from a freshly loaded calendar, without the dialog and the text of the run
    // before.
    await page.reload()
    await page.getByRole('button', { name: 'Add Activity', exact: true }).click()
    await page.getByRole('group', { name: 'Kind' }).getByRole('button', { name: 'Message' }).click()
    await untilQuiet(page)
    await page.getByRole('textbox', { name: 'Message' }).focus()
    // Seven characters in three runs give 21 times for the one figure.
    keys.push(...(await typeSlowedDown(page, ' things')))
  }
  await context.close()
  await server.stop()
  return [...requests, slowedFigure('Key in Add Activity, above a month of 150 items', keys, KEY_AT_MOST)]
}

/** Five items a day, as the coach would add them. Returns the client's main program. */
function fillMonth(page: Page, clientId: string): Promise<string> {
  const first = toIsoDate(startOfMonth(new Date()))
  // Item 0 to 4 fall on the first of the month, item 149 on day 30, since 149 / 5 rounds down to
  // 29. In a month of 31 days the last stays empty; in February the final items run over into
  // March.
  const items = Array.from({ length: ITEMS }, (_, at) => ({
    client_id: clientId,
    activity_type: 'cardio',
    scheduled_date: shiftIsoDate(first, Math.floor(at / 5)),
    config_json: { note_text: 'Easy walk' },
  }))
  // What the function uses has to be passed in as an argument, because it runs in the browser and
  // can't see the variables around it. The items are posted before the programs are read, and a
  // client without a main program makes the last step throw.
  return page.evaluate(
    async ({ items, clientId }) => {
      const headers = {
        authorization: `Bearer ${localStorage.getItem('laravel_jwt_token')}`,
        'content-type': 'application/json',
      }
      await fetch('/api/scheduled-activities', { method: 'POST', headers, body: JSON.stringify({ items }) })
      const { data } = await (await fetch(`/api/client-plans?client_id=${clientId}`, { headers })).json()
      return data.find((plan: { is_main: boolean }) => plan.is_main).id
    },
    { items, clientId },
  )
}
