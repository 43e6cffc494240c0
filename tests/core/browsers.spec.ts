/*
 * Checks the application in browsers other than the usual one. One without CSS.registerProperty
 * has to show a message, and WebKit is driven through typing, dates and a dialog and then through
 * the listed pages. The safari fixture opens the WebKit page for the tests that ask for it, while
 * ids and stored values are read through the API, so that what was typed can be compared with what
 * was kept.
 */
import { demonstrationAccounts, openEveryRoute, routes } from '../support/everyRoute'
import { LOADING_SIGNS, showsContent } from '../support/inspection'
import { ask, test as base, COACH, expect } from '../support/journey'
import { isWebkitInstalled, KEYS, openWebkit, type WebkitPage } from '../support/webkit'

const test = base.extend<{ safari: WebkitPage }>({
  safari: async ({ server }, use, info) => {
    const page = await openWebkit(server.url)
    await use(page)
    // What follows use runs when the test is over. The picture is taken only when the outcome is
    // not the expected one, and before the page closes.
    if (info.status !== info.expectedStatus) {
      await info.attach('page', { body: await page.screenshot(), contentType: 'image/png' })
    }
    await page.close()
  },
})

test('a browser that is too old says so, where its page would stay empty', async ({ page }) => {
  // The script runs before any script of the page, so the application already finds the function
  // missing when it starts.
  await page.addInitScript(() => Reflect.deleteProperty(CSS, 'registerProperty'))
  await page.goto('/')
  await expect(page.getByText('This browser is too old for Kalvoro.')).toBeVisible()
})

// Every browser on an iPhone has this engine. Typing, selecting and the look of fields are what it does differently.
test.describe('in the engine of Safari', () => {
  test.skip(!isWebkitInstalled, 'Left out: WebKitWebDriver and Xvfb are not installed')

  test('typing into numbers, searches, dates and a dialog', async ({ safari: page }) => {
    test.slow()
    await page.goto('/login')
    await page.click('[type=email]')
    await page.type(COACH.email)
    await page.click('[type=password]')
    await page.type(COACH.password + KEYS.enter)
    await expect.poll(() => page.evaluate(() => location.pathname)).toBe('/')

    const [{ id: orgId }] = await ask(page, '/organizations')
    // Looks the id up by exact name within the organization. A name that is not in the list makes
    // this throw, before any page is opened.
    const idOf = async (list: string, name: string) =>
      (await ask(page, `${list}?org_id=${orgId}`)).find((one: { name: string }) => one.name === name).id
    const isDialogOpen = () => page.evaluate(() => document.querySelector('[role=dialog]') !== null)
    // Reads the field that has the focus, so it also shows that the focus stayed where the click
    // put it.
    const typedInto = () => page.evaluate(() => (document.activeElement as HTMLInputElement).value)

    await page.goto(`/workout/edit/${await idOf('/workout-sessions', 'Upper Body')}`)
    await page.click('input[aria-label^="Sets"]')
    await page.type('6')
    // The old number has to be replaced, not added to: if the field held 3 and the click only
    // placed the cursor behind it, this would read 36.
    expect(await typedInto()).toBe('6')
    await page.click('[placeholder^="Search exercises"]')
    await page.type('hip thrust')
    await expect.poll(() => page.evaluate(() => document.body.textContent)).toContain('Machine Hip Thrust')

    await page.goto(`/nutrition/plan/edit/${await idOf('/nutrition-plans', 'Flexible Dieting - 2500 kcal')}`)
    await page.click('input[aria-label^="Protein"]')
    await page.type('190')
    expect(await typedInto()).toBe('190')

    const [{ id: clientId }] = await ask(page, `/clients?org_id=${orgId}`)
    await page.goto(`/clients/${clientId}?tab=progress`)
    await page.click('button', 'Add Entry')
    await page.click('[role=dialog] [type=date]')
    // Fills two parts of the date and leaves the year alone. Both are 01, so it does not matter
    // whether the day or the month comes first.
    await page.type(`01${KEYS.right}01`)
    expect(await typedInto()).toMatch(/-01-01$/)
    // Until it is known what is stored for that day, Enter does nothing.
    const canSave = () => page.evaluate(() => document.querySelector('[role=dialog] [type=submit]:enabled') !== null)
    await expect.poll(canSave).toBe(true)
    await page.click('[role=dialog] [role=spinbutton]')
    // The comma has to arrive as a decimal sign: 81,5 typed here is looked for below as the number
    // 81.5.
    await page.type(`81,5${KEYS.enter}`)
    await expect.poll(isDialogOpen).toBe(false)
    expect(await ask(page, `/clients/${clientId}/metric-entries`)).toContainEqual(
      expect.objectContaining({ value: 81.5, recorded_date: expect.stringMatching(/-01-01$/) }),
    )

    // The keyboard is back on the button that opened the dialog.
    await page.type(KEYS.enter)
    await expect.poll(isDialogOpen).toBe(true)
    await page.type(KEYS.escape)
    await expect.poll(isDialogOpen).toBe(false)
  })

  test('every page opens', async ({ safari: page, request }) => {
    const pages = routes.filter((route) => !route.includes('?'))
    // The limit grows with the list: 20 pages would get 60,000 + 200,000 ms, which is 260 seconds.
    test.setTimeout(60_000 + pages.length * 10_000)
    await openEveryRoute(pages, page, await demonstrationAccounts(request), async () => {
      const isFilled = () => page.evaluate(showsContent, LOADING_SIGNS)
      await expect.poll(isFilled, { timeout: 30_000, intervals: [100] }).toBe(true)
      return page.evaluate(() =>
        document.body.textContent.includes('This page could not be shown') ? ['could not be shown'] : [],
      )
    })
  })
})
