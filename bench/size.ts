import type { Browser, BrowserContext } from '@playwright/test'
import type { RunningServer } from '../tests/support/server'
import { freshCoach } from './browser'
import type { Figure } from './table'

/** The compressed JavaScript that a browser with an empty cache receives until the page stands. */
export async function measureSize(browser: Browser, server: RunningServer): Promise<Figure[]> {
  const dashboardStands = 'main [data-widget]'
  const visitor = () => browser.newContext({ baseURL: server.url })
  const coach = () => freshCoach(browser, server)
  return [
    await sizeFigure('JavaScript of the sign-in page, compressed', 130, visitor, '/login', 'button[type=submit]'),
    await sizeFigure('JavaScript until the dashboard stands, compressed', 200, coach, '/', dashboardStands),
  ]
}

async function sizeFigure(
  what: string,
  atMost: number,
  open: () => Promise<BrowserContext>,
  path: string,
  stands: string,
): Promise<Figure> {
  // The server makes files smaller in the background once they have been asked for; every later visitor gets those.
  let before = Number.POSITIVE_INFINITY
  let bytes = await received(await open(), path, stands)
  while (bytes < before) {
    before = bytes
    await new Promise((resolve) => setTimeout(resolve, 3000))
    bytes = await received(await open(), path, stands)
  }
  const kilobytes = bytes / 1000
  return { what, figure: `${kilobytes.toFixed(0)} KB`, target: `${atMost} KB`, missed: kilobytes > atMost }
}

/** Counts every script that was asked for before the page stood, whatever asked for it. */
async function received(context: BrowserContext, path: string, stands: string) {
  const page = await context.newPage()
  await page.goto(path)
  const moment = await page.waitForFunction(
    (stands) => document.querySelector(stands) && !document.querySelector('main .animate-pulse') && performance.now(),
    stands,
    { polling: 'raf' },
  )
  const stood = (await moment.jsonValue()) as number
  await page.waitForLoadState('networkidle')
  const bytes = await page.evaluate(
    (stood) =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter((file) => new URL(file.name).pathname.endsWith('.js') && file.startTime < stood)
        .reduce((sum, file) => sum + file.encodedBodySize, 0),
    stood,
  )
  await context.close()
  return bytes
}
