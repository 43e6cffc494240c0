import { cpSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { test as base, expect, type Locator, type Page } from '@playwright/test'
import { COACH, type RunningServer, startServer } from './server'

interface Journey {
  /** This journey's own server, on its own copy of the demonstration practice. */
  server: RunningServer & { dataDir: string }
  /** A page that is signed in as the demonstration coach and stands on the dashboard. */
  coach: Page
}

export const test = base.extend<Journey>({
  // biome-ignore lint/correctness/noEmptyPattern: the test runner reads the names of the first argument
  server: async ({}, use) => {
    const dataDir = mkdtempSync(join(tmpdir(), 'kalvoro-journey-'))
    cpSync(process.env.PRACTICE_TEMPLATE!, dataDir, { recursive: true })
    const server = await startServer(dataDir)
    await use({ ...server, dataDir })
    await server.stop()
    rmSync(dataDir, { recursive: true, force: true })
  },
  baseURL: async ({ server }, use) => use(server.url),
  // A field that the server has no place for, and a colleague's words that are replaced, go without any sign on the screen.
  context: async ({ context }, use) => {
    const lost: string[] = []
    context.on('console', (line) => /^Not saved by|wrote over/.test(line.text()) && lost.push(line.text()))
    await context.addInitScript(keepSharp)
    await use(context)
    expect(lost).toEqual([])
  },
  page: async ({ page }, use) => {
    actLikeAHand(page)
    waitForRoutes(page)
    await use(page)
  },
  // Most journeys go on to another page at once: neither the login page nor the dashboard is waited for.
  coach: async ({ page, request }, use) => {
    const response = await request.post('/api/login', { data: COACH, failOnStatusCode: true })
    await setSession(page, (await response.json()).data.token)
    await page.goto('/', { waitUntil: 'commit' })
    await use(page)
  },
})

/** Without a graphics card, blurring the page behind a dialog takes the processor half a second for each frame. */
export function keepSharp() {
  const style = new CSSStyleSheet()
  style.replaceSync('.modal-overlay { backdrop-filter: none !important }')
  document.adoptedStyleSheets.push(style)
}

/**
 * Two taps at the same place within 450 ms are a double tap, of which the workspace may ignore the second half. A hand
 * that means two buttons takes longer. Nor does it reach a field behind a dialog that is still saving.
 */
function actLikeAHand(page: Page) {
  const locators: Locator = Object.getPrototypeOf(page.locator('body'))
  const { tap, fill } = locators
  if (tap.name === 'handTap') return
  let lastTap = 0
  locators.tap = async function handTap(this: Locator, options) {
    await this.page().waitForTimeout(Math.max(0, lastTap + 480 - Date.now()))
    await tap.call(this, options)
    lastTap = Date.now()
  }
  locators.fill = async function handFill(this: Locator, value, options) {
    const hidden = this.locator('xpath=ancestor::*[@aria-hidden="true"]').first()
    await hidden.waitFor({ state: 'detached', timeout: options?.timeout })
    await fill.call(this, value, options)
  }
}

/** On a busy machine a page hears of its first route a moment late: what it asks for right after would pass that by. */
function waitForRoutes(page: Page) {
  const route = page.route.bind(page)
  page.route = async (...declared) => {
    const routed = await route(...declared)
    const probe = '**/is-routed'
    await route(probe, (request) => request.fulfill({ status: 204 }))
    const isHeard = page.evaluate(async () => {
      while ((await fetch('/is-routed')).status !== 204);
    })
    // Another page, to which this one has just gone on, has heard of it from the beginning.
    await isHeard.catch(() => {})
    await page.unroute(probe)
    return routed
  }
}

/** For 50 ms after a drag a click counts as the end of it. No hand is that quick. */
export const afterDrag = (page: Page) => page.evaluate(() => new Promise((resolve) => setTimeout(resolve, 100)))

export async function signIn(page: Page, account = COACH) {
  await page.goto('/login')
  await page.getByLabel('Email').fill(account.email)
  await page.getByLabel('Password').fill(account.password)
  await page.getByRole('button', { name: 'Sign in' }).click()
  await expect(page).toHaveURL('/')
}

/** The next page opens for the owner of this session, or for nobody. */
export async function setSession(page: Pick<Page, 'goto' | 'evaluate'>, token: string | undefined) {
  // Any file of the site that runs no script gives access to its storage.
  await page.goto('/sw.js')
  await page.evaluate((token) => {
    localStorage.clear()
    if (token) localStorage.setItem('laravel_jwt_token', token)
  }, token)
}

/** What the server knows or does, asked as the person on this page. */
export const ask = (page: Pick<Page, 'evaluate'>, path: string, method = 'GET', body?: object) =>
  page.evaluate(
    async ({ path, method, body }) => {
      const authorization = `Bearer ${localStorage.getItem('laravel_jwt_token')}`
      const headers = { authorization, ...(body && { 'content-type': 'application/json' }) }
      return (await (await fetch(`/api${path}`, { method, headers, body })).json()).data
    },
    { path, method, body: body && JSON.stringify(body) },
  )

/** The next request of this kind fails as if the server had broken down; those after it go through. */
export async function breakOnce(page: Page, method: string, url: RegExp) {
  let isBroken = true
  await page.route(url, (route) => {
    if (!isBroken || route.request().method() !== method) return route.fallback()
    isBroken = false
    return route.fulfill({ status: 500, json: { success: false, message: 'Out of order', errors: null, data: null } })
  })
}

/** The next request there reaches the server, but its answer never comes back. */
export const loseAnswerOnce = (page: Page, url: string | RegExp) =>
  page.route(url, (route) => route.fetch().then(() => route.abort()), { times: 1 })

export { COACH, expect, startServer }
