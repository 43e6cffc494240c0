/*
 * Measures the Training Center for a client with two years of data: first its requests alone, then
 * the page in a browser. The requests go straight to the API through askAsCoach, which also finds
 * the client's id for the page's address. After that each browser run opens the Overview and types
 * into a workout log on the same page. Both parts share one server, which stops once the last run
 * is over.
 */
import type { Browser, Page } from '@playwright/test'
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { type RunningServer, startServer } from '../tests/support/server'
import { freshCoach, signIn, typeSlowedDown, untilFrame } from './browser'
import { EAGER, twoYearsOfTraining } from './practice'
import { type Figure, median, ms, requestFigure, slowedFigure } from './table'

const RUNS = 5
const AT_MOST = 50
const OVERVIEW_AT_MOST = 1000

/** What the Training Center asks for, by path below the client. */
const today = toIsoDate(new Date())
/**
 * Counts back from the day on which the module was loaded, so that every call ends on the same
 * date.
 */
const daysAgo = (days: number) => `from=${shiftIsoDate(today, -days)}&to=${today}`
const CALLS = {
  'all logs': 'workout-logs',
  'statistics of a year': `week-stats?${daysAgo(53 * 7)}`,
  'volume of two years': `week-stats/volume?${daysAgo(104 * 7)}`,
  'targets of 13 weeks': `targets?${daysAgo(13 * 7)}`,
  records: 'exercise-records',
  programs: 'training-timeline',
}

/** The Training Center of a client with two years of data, and the log of a workout. */
export async function measureTraining(browser: Browser): Promise<Figure[]> {
  const server = await startServer(await twoYearsOfTraining())
  const { ask, clientId } = await askAsCoach(server)
  const requests: Figure[] = []
  for (const [what, path] of Object.entries(CALLS)) {
    const tries: number[] = []
    // Six requests for five runs: requestFigure shows the first by itself and takes the median of
    // the rest.
    for (let run = 0; run <= RUNS; run++) tries.push(await ask(`/clients/${clientId}/${path}`))
    requests.push(requestFigure(`Training Center: ${what}`, tries, AT_MOST))
  }

  const overview: number[] = []
  const keys: number[] = []
  for (let run = 0; run < RUNS; run++) {
    const context = await freshCoach(browser, server)
    const page = await context.newPage()
    overview.push(await openOverview(page, clientId))
    // The key times of all runs go into one list, so the median is taken over single keys and not
    // over runs.
    keys.push(...(await typeInLog(page)))
    await context.close()
  }
  await server.stop()
  return [
    ...requests,
    {
      what: 'From a click to the Overview of the Training Center',
      figure: ms(median(overview)),
      target: ms(OVERVIEW_AT_MOST),
      missed: median(overview) > OVERVIEW_AT_MOST,
    },
    slowedFigure('Key in the log of a workout', keys, AT_MOST),
  ]
}

/** Requests as the coach sends them, and the client with two years of data. */
export async function askAsCoach(server: RunningServer) {
  const headers = { authorization: `Bearer ${await signIn(server)}` }
  const send = (path: string) => fetch(`${server.url}/api${path}`, { headers }).then((response) => response.json())
  const [{ id: orgId }] = (await send('/organizations')).data
  const { data } = await send(`/clients?org_id=${orgId}`)
  const client = data.find((one: { full_name: string }) => one.full_name === EAGER.name)
  const ask = async (path: string) => {
    const asked = performance.now()
    const response = await fetch(`${server.url}/api${path}`, { headers })
    // The body is read to its end before the clock stops, so the time includes the whole transfer.
    // A failed answer throws, as a quick error would otherwise pass for a good time.
    await response.arrayBuffer()
    if (!response.ok) throw new Error(`${path} answered ${response.status}`)
    return performance.now() - asked
  }
  return { ask, clientId: client.id as string }
}

async function openOverview(page: Page, clientId: string) {
  await page.goto(`/clients/${clientId}`)
  // Loading has to settle first, or its work would be counted in the time from the click to the
  // chart.
  await page.waitForLoadState('networkidle')
  await page.getByRole('tab', { name: 'Metrics' }).click()
  const center = page.getByRole('button', { name: 'Training Center' })
  await center.waitFor()
  return untilFrame(page, 'click', () => center.click(), 'svg[aria-label="Strength index by week"]')
}

/**
 * Carries on from the page as openOverview left it, with the Training Center open, and clicks
 * through to the first workout's log. Only the typing is timed.
 */
async function typeInLog(page: Page) {
  await page.getByRole('tab', { name: 'Workouts', exact: true }).click()
  await page
    .getByRole('button', { name: /exercises · .* sets/ })
    .first()
    .click()
  await page
    .getByRole('button', { name: /Review workout log/ })
    .first()
    .click()
  await page.getByRole('button', { name: 'Edit log' }).click()
  await page.getByRole('spinbutton', { name: 'Load' }).first().focus()
  return typeSlowedDown(page, '102.5')
}
