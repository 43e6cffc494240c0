/*
 * Measures how much JavaScript a browser downloads for the sign-in page and for the dashboard, and
 * sets each against its limit. Each page is loaded in a browser context of its own, a plain one
 * and one from freshCoach, which sizeFigure closes after measuring. The second measurement starts
 * when the first has ended.
 */
import type { Browser, BrowserContext } from '@playwright/test'
import { firstDownload, MOST_JAVASCRIPT } from '../tests/support/firstDownload'
import type { RunningServer } from '../tests/support/server'
import { freshCoach } from './browser'
import type { Figure } from './table'

/** The compressed JavaScript that a browser with an empty cache receives until the page stands. */
export async function measureSize(browser: Browser, server: RunningServer): Promise<Figure[]> {
  const { signIn, dashboard } = MOST_JAVASCRIPT
  const visitor = await browser.newContext({ baseURL: server.url })
  const coach = await freshCoach(browser, server)
  return [
    await sizeFigure('JavaScript of the sign-in page, compressed', signIn, visitor, '/login', 'button[type=submit]'),
    await sizeFigure('JavaScript until the dashboard stands, compressed', dashboard, coach, '/', 'main [data-widget]'),
  ]
}

async function sizeFigure(what: string, atMost: number, context: BrowserContext, path: string, stands: string) {
  const kilobytes = await firstDownload(context, path, stands)
  await context.close()
  // The unrounded size decides: 130.4 against a limit of 130 prints as 130 KB and still counts as
  // missed.
  return { what, figure: `${kilobytes.toFixed(0)} KB`, target: `${atMost} KB`, missed: kilobytes > atMost }
}
