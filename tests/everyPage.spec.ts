import { demonstrationAccounts, OF_A_CLIENT, openEveryRoute, routes, signUp } from './support/everyRoute'
import { watchForFaults } from './support/inspection'
import { test } from './support/journey'
import { openPopups } from './support/openPopups'

/*
 * Opens every route and every tab of a client's page and of the settings, on desk and phone, in the demonstration and in an empty account.
 * On the demonstration's desk it also opens some dialogs, popovers and menus of each.
 * `support/inspection.ts` says what counts as a fault. Only some routes: ROUTES=/forms npm run journeys -- everyPage
 */

const SCREENS = {
  desk: { viewport: { width: 1280, height: 720 } },
  phone: { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true },
}

// A trace of so many pages would double the time of a second try, and each fault names its place.
test.use({ trace: 'off', contextOptions: { reducedMotion: 'reduce' } })
test.describe.configure({ timeout: 60_000 + routes.length * 10_000 })

for (const [screen, options] of Object.entries(SCREENS)) {
  test.describe(`on a ${screen}`, () => {
    test.use(options)

    test('every page of the demonstration opens without a fault', async ({ page, request }) => {
      const faultsSoFar = watchForFaults(page)
      const faultsOfPage = screen === 'desk' ? openPopups(page, faultsSoFar) : faultsSoFar
      await openEveryRoute(routes, page, await demonstrationAccounts(request), faultsOfPage)
    })

    test('every page of an empty account opens without a fault', async ({ page, request }) => {
      const empty = await signUp(request, 'nora@example.com')
      const withClient = await signUp(request, 'nils@example.com')
      await withClient.post('/clients', { org_id: withClient.orgId, full_name: 'Cleo Fox' })
      await openEveryRoute(
        routes,
        page,
        (route) => (OF_A_CLIENT.test(route) ? withClient : empty),
        watchForFaults(page),
      )
    })
  })
}
