import { readFileSync } from 'node:fs'
import { type APIRequestContext, expect, type Page } from '@playwright/test'
import { CLIENT_TABS } from '../../src/lib/client/tabs'
import { SETTINGS_SECTIONS } from '../../src/lib/settings/sections'
import { setSession } from './journey'
import { COACH } from './server'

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
export const OF_A_CLIENT = /^\/(clients|onboard)\//

export const routes = [
  ...routePaths(),
  ...CLIENT_TABS.map(({ key }) => `/clients/:id?tab=${key}`),
  ...SETTINGS_SECTIONS.flatMap(({ tabs }) => tabs.map(({ value }) => `/settings?tab=${value}`)),
].filter((route) => route.startsWith(process.env.ROUTES ?? ''))

/** Opens each route as whoever may see it. The fault finder is asked once for each. */
export async function openEveryRoute(
  routes: string[],
  page: Pick<Page, 'goto' | 'evaluate'>,
  accountFor: (route: string) => Account,
  faultsSoFar: () => Promise<string[]>,
) {
  let signedIn: Account | null = null
  for (const route of routes) {
    const account = accountFor(route)
    const value = await PARAMETERS.find(([pattern]) => pattern.test(route))?.[1](account)
    const url = route.replace(/:\w+/g, value ?? UNKNOWN_ID).replace('*', NO_PAGE)
    const wanted = SIGNED_OUT.test(route) ? null : account
    if (wanted && wanted === signedIn) await navigate(page, url)
    else {
      await setSession(page, wanted?.token)
      await page.goto(url)
    }
    signedIn = wanted
    expect.soft(await faultsSoFar(), route).toEqual([])
  }
}

/** Several times quicker than a load. The detour over "not found" makes sure that the page before is gone. */
async function navigate(page: Pick<Page, 'evaluate'>, url: string) {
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

/** Who opens which route of the demonstration practice. */
export async function demonstrationAccounts(request: APIRequestContext) {
  const coach = await signIn(request, COACH.email)
  const operator = await signIn(request, 'operator@kalvoro.example')
  return (route: string) => (FOR_THE_OPERATOR.test(route) ? operator : coach)
}

export async function signIn(api: APIRequestContext, email: string) {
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

export async function signUp(api: APIRequestContext, email: string) {
  await api.post('/api/register', { data: { name: 'New Coach', email, password: COACH.password } })
  return signIn(api, email)
}

async function onboardingToken(account: Account) {
  const invite = await account.post(`/clients/${await account.firstId('/clients')}/onboarding-invite`, {})
  return invite.url.split('/').at(-1)
}
