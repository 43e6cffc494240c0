/*
 * Measures the JavaScript that the sign-in page and the dashboard load, and holds each below its
 * own limit.
 */
import { firstDownload, MOST_JAVASCRIPT } from '../support/firstDownload'
import { expect, test } from '../support/journey'

test('the first screens wait for little JavaScript', async ({ browser, coach, baseURL }) => {
  const visitor = await browser.newContext({ baseURL })
  expect(await firstDownload(visitor, '/login', 'button[type=submit]')).toBeLessThan(MOST_JAVASCRIPT.signIn)

  const { origins } = await coach.context().storageState()
  // Takes over the coach's local storage without cookies. The new context has an empty cache, so
  // earlier downloads do not lower the figure.
  const newBrowser = await browser.newContext({ baseURL, storageState: { cookies: [], origins } })
  expect(await firstDownload(newBrowser, '/', 'main [data-widget]')).toBeLessThan(MOST_JAVASCRIPT.dashboard)
})
