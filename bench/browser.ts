import { type Browser, type BrowserContext, chromium, type Page } from '@playwright/test'
import config from '../playwright.config'
import { COACH, type RunningServer } from '../tests/support/server'

export const openBrowser = (): Promise<Browser> => chromium.launch(config.use?.launchOptions)

const TOKEN_KEY = 'laravel_jwt_token'

export async function signIn(server: RunningServer, email = COACH.email): Promise<string> {
  const response = await fetch(`${server.url}/api/login`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ ...COACH, email }),
  })
  return ((await response.json()) as { data: { token: string } }).data.token
}

/** A browser with nothing in its cache, where the coach has signed in before. */
export async function freshCoach(browser: Browser, server: RunningServer, email?: string): Promise<BrowserContext> {
  const origins = [{ origin: server.url, localStorage: [{ name: TOKEN_KEY, value: await signIn(server, email) }] }]
  const context = await browser.newContext({
    baseURL: server.url,
    locale: 'en-GB',
    viewport: { width: 1440, height: 900 },
    storageState: { cookies: [], origins },
  })
  // The loader that runs this file marks functions by their names, also those that are sent into the page.
  await context.addInitScript('window.__name = (marked) => marked')
  return context
}

/** Makes the processor as slow as that of a cheap phone or an old laptop: 4 is four times slower. */
export async function slowDown(page: Page, rate: number) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate })
}

/**
 * Milliseconds from an event in the page to the first frame after it, or to the first one that shows `selector`.
 * The event counts from when the browser got it, so that a busy page can't hide its delay.
 */
export async function untilFrame(page: Page, event: string, act: () => Promise<unknown>, selector = 'body') {
  await page.evaluate(
    ([event, selector]) => {
      const measured = new Promise<number>((resolve, reject) => {
        setTimeout(() => reject(new Error(`No frame with "${selector}" came after "${event}".`)), 60_000)
        const begin = (event: Event) => {
          // "Control+Z" begins with pressing Control.
          if (event instanceof KeyboardEvent && ['Control', 'Shift'].includes(event.key)) return
          window.removeEventListener(event.type, begin, { capture: true })
          const look = () => {
            if (!document.querySelector(selector!)) return requestAnimationFrame(look)
            // What is posted while a frame is prepared arrives when it has been painted.
            const { port1, port2 } = new MessageChannel()
            port1.onmessage = () => resolve(performance.now() - event.timeStamp)
            port2.postMessage(null)
          }
          requestAnimationFrame(look)
        }
        window.addEventListener(event!, begin, { capture: true })
      })
      Object.assign(window, { measured })
    },
    [event, selector],
  )
  await act()
  return page.evaluate(() => (window as unknown as { measured: Promise<number> }).measured)
}

const SLOW = 4

/** Milliseconds from each key to the frame that shows it, on a slow machine; into whatever has the focus. */
export async function typeSlowedDown(page: Page, text: string) {
  await untilQuiet(page)
  await slowDown(page, SLOW)
  const tries: number[] = []
  for (const key of text) {
    tries.push(await untilFrame(page, 'keydown', () => page.keyboard.press(key === ' ' ? 'Space' : key)))
    await page.waitForTimeout(120)
  }
  await slowDown(page, 1)
  return tries
}

/** Waits until a page has stopped filling itself: rows beyond the screen and pictures come after the first frame. */
export const untilQuiet = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<void>((resolve) => {
        const done = () => {
          changes.disconnect()
          resolve()
        }
        let timer = setTimeout(done, 1000)
        const changes = new MutationObserver(() => {
          clearTimeout(timer)
          timer = setTimeout(done, 1000)
        })
        changes.observe(document.body, { childList: true, subtree: true })
      }),
  )
