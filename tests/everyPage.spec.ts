import { readFileSync } from 'node:fs'
import type { APIRequestContext, Page } from '@playwright/test'
import { CLIENT_TABS } from '../src/lib/client/tabs'
import { SETTINGS_SECTIONS } from '../src/lib/settings/sections'
import { watchForFaults } from './support/inspection'
import { COACH, expect, test } from './support/journey'

/*
 * Opens every route and every tab of a client's page and of the settings, on desk and phone, in the demonstration and in an empty account.
 * `support/inspection.ts` says what counts as a fault. Only some routes: ROUTES=/forms npm run journeys -- everyPage
 */

/**
 * What a route's parameter is filled with. A route that isn't listed, or an account without such a record, gets an
 * unknown id, and so shows only how the page says "not found".
 */
const PARAMETERS: [route: RegExp, value: (account: Account) => Promise<string | undefined>][] = [
  [/^\/clients\//, (account) => account.firstId('/clients')],
  [/^\/onboard\//, onboardingToken],
  [/^\/program\//, (account) => account.firstId('/programs')],
  [/^\/workout\//, (account) => account.firstId('/workout-sessions')],
  [/^\/section-template\//, (account) => account.firstId('/section-templates')],
  [/^\/nutrition\/plan\/new\//, async () => 'structured'],
  [/^\/nutrition\/plan\/edit\//, (account) => account.firstId('/nutrition-plans')],
  [/^\/forms\//, (account) => account.firstId('/forms')],
  [/^\/admin\/accounts\//, async (account) => account.orgId],
]
const UNKNOWN_ID = '00000000-0000-4000-8000-000000000000'
const NO_PAGE = '/no-such-page'

const SIGNED_OUT = /^(\*|\/login|\/register|\/onboard)/
const FOR_THE_OPERATOR = /^\/admin/
const OF_A_CLIENT = /^\/(clients|onboard)\//

const SCREENS = {
  desk: { viewport: { width: 1280, height: 720 } },
  phone: { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true },
}

const routes = [
  ...routePaths(),
  ...CLIENT_TABS.map(({ key }) => `/clients/:id?tab=${key}`),
  ...SETTINGS_SECTIONS.flatMap(({ tabs }) => tabs.map(({ value }) => `/settings?tab=${value}`)),
].filter((route) => route.startsWith(process.env.ROUTES ?? ''))

// A trace of so many pages would double the time, and each fault names its place.
test.use({ trace: 'off', contextOptions: { reducedMotion: 'reduce' } })
test.describe.configure({ timeout: 60_000 + routes.length * 10_000 })

for (const [screen, options] of Object.entries(SCREENS)) {
  test.describe(`on a ${screen}`, () => {
    test.use(options)

    test('every page of the demonstration opens without a fault', async ({ page, request }) => {
      const coach = await signIn(request, COACH.email)
      const operator = await signIn(request, 'operator@kalvoro.example')
      await openEveryRoute(page, (route) => (FOR_THE_OPERATOR.test(route) ? operator : coach))
    })

    test('every page of an empty account opens without a fault', async ({ page, request }) => {
      const empty = await signUp(request, 'nora@example.com')
      const withClient = await signUp(request, 'nils@example.com')
      await withClient.post('/clients', { org_id: withClient.orgId, full_name: 'Cleo Fox' })
      await openEveryRoute(page, (route) => (OF_A_CLIENT.test(route) ? withClient : empty))
    })
  })
}

async function openEveryRoute(page: Page, accountFor: (route: string) => Account) {
  const faultsSoFar = watchForFaults(page)
  let signedIn: Account | null = null
  for (const route of routes) {
    const account = accountFor(route)
    const value = await PARAMETERS.find(([pattern]) => pattern.test(route))?.[1](account)
    const url = route.replace(/:\w+/g, value ?? UNKNOWN_ID).replace('*', NO_PAGE)
    const wanted = SIGNED_OUT.test(route) ? null : account
    if (wanted && wanted === signedIn) await navigate(page, url)
    else await load(page, url, wanted?.token)
    signedIn = wanted
    expect.soft(await faultsSoFar(), route).toEqual([])
  }
}

async function load(page: Page, url: string, token: string | undefined) {
  // Any file of the site that runs no script gives access to its storage.
  await page.goto('/sw.js')
  await page.evaluate((token) => {
    localStorage.clear()
    if (token) localStorage.setItem('laravel_jwt_token', token)
  }, token)
  await page.goto(url)
}

/** Several times quicker than a load. The detour over "not found" makes sure that the page before is gone. */
async function navigate(page: Page, url: string) {
  await page.evaluate(
    async ([noPage, url]) => {
      const showsNotFound = () => document.querySelector('h1')?.textContent === '404'
      for (const next of [noPage, url]) {
        history.replaceState({ ...history.state, key: crypto.randomUUID() }, '', next)
        dispatchEvent(new PopStateEvent('popstate'))
        const limit = Date.now() + 30_000
        while (showsNotFound() !== (next === noPage)) {
          if (Date.now() > limit) throw new Error(`The router did not go to ${next}`)
          await new Promise((resolve) => setTimeout(resolve, 10))
        }
      }
    },
    [NO_PAGE, url],
  )
}

/** Read from the text of the route table, which itself loads only in a browser. Builds have no `/kit`. */
function routePaths() {
  const table = readFileSync('src/routes.tsx', 'utf8')
  const paths = table.match(/(?<=\bpath: ')[/*][^']*/g) ?? []
  if (paths.length !== table.match(/\{\s+path\b/g)?.length) {
    throw new Error("Every path in src/routes.tsx must be written out whole, as in path: '/clients/:id'")
  }
  return paths.filter((path) => path !== '/kit')
}

type Account = Awaited<ReturnType<typeof signIn>>

async function signIn(api: APIRequestContext, email: string) {
  const send = async (method: string, path: string, data?: object, headers = {}) =>
    (await (await api.fetch(`/api${path}`, { method, data, headers, failOnStatusCode: true })).json()).data
  const { token }: { token: string } = await send('POST', '/login', { email, password: COACH.password })
  const headers = { authorization: `Bearer ${token}` }
  const [{ id: orgId }]: [{ id: string }] = await send('GET', '/organizations', undefined, headers)
  return {
    token,
    orgId,
    post: (path: string, data: object) => send('POST', path, data, headers),
    firstId: async (list: string): Promise<string | undefined> =>
      (await send('GET', `${list}?org_id=${orgId}`, undefined, headers))[0]?.id,
  }
}

async function signUp(api: APIRequestContext, email: string) {
  await api.post('/api/register', { data: { name: 'New Coach', email, password: COACH.password } })
  return signIn(api, email)
}

async function onboardingToken(account: Account) {
  const invite = await account.post(`/clients/${await account.firstId('/clients')}/onboarding-invite`, {})
  return invite.url.split('/').at(-1)
}
