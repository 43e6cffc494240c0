import type { APIRequestContext, Locator, Page } from '@playwright/test'
import { openEveryRoute, routes, signIn } from '../support/everyRoute'
import { test } from '../support/journey'

/*
 * Goes through the pages as an assistant, who may change next to nothing: fills in what is there and what opens with a
 * button, and saves it. An editor that takes words and is refused for lack of a right has lost them. It declares its
 * `right` instead. All routes: ROUTES=/ npm run journeys -- viewOnly
 */

const ASSISTANT = 'ines@northside.example'
const OPENS_A_FORM = /^(Add|New|Create|Edit|Assign|Log|Set|Write|Upload|Customize)\b/
/** The operator's, those without a session, and those whose records lie in the browser. */
const NOT_HERS =
  /^(\*|\/(login|register|onboard|audit-report|admin|business|marketing|products|automations|setup-wizard))/

const FIELDS = 'input:not([type=search], [type=file], [type=checkbox], [type=radio], [role=combobox]), textarea'
const SAVING = /^(Save|Create|Add|Update|Assign|Send|Upload|Apply)\b/

/** All of them take minutes: without ROUTES only those that most of her role may read but not change. */
const pages = routes.filter(
  (route) => !NOT_HERS.test(route) && (process.env.ROUTES || /^\/(forms|content)/.test(route)),
)
test.use({ trace: 'off', contextOptions: { reducedMotion: 'reduce' } })
test.describe.configure({ timeout: 60_000 + pages.length * 60_000 })

test('nobody is let to write what they may not save', ({ page, request }) => tryEveryForm(page, request))

async function tryEveryForm(page: Page, request: APIRequestContext) {
  const refused = new Set<string>()
  let place = ''
  /** A refused click has lost nothing. While something is typed, it may be sent by itself. */
  let hasTyped = false
  page.on('response', (response) => {
    const method = response.request().method()
    if (hasTyped && method !== 'GET' && response.status() === 403)
      refused.add(`${method} ${new URL(response.url()).pathname.replace(/[\da-f-]{36}/g, ':id')}, ${place}`)
  })
  page.on('dialog', (question) => question.accept())
  const tried = new Set<string>()

  const assistant = await signIn(request, ASSISTANT)
  // Another account each time, so that every page begins anew and none asks about what is unsaved on the one before.
  await openEveryRoute(
    pages,
    page,
    () => ({ ...assistant }),
    async () => {
      const url = page.url()
      place = new URL(url).pathname.replace(/[\da-f-]{36}/g, ':id') + new URL(url).search
      const main = page.locator('main')
      await main.waitFor()
      await settled(page)
      const names = await main.getByRole('button', { name: OPENS_A_FORM }).evaluateAll(namesOf)
      hasTyped = true
      hasTyped = await fill(main)
      await save(page, main)
      for (const name of new Set(names)) {
        if (tried.has(name)) continue
        tried.add(name)
        hasTyped = false
        await page.goto(url)
        await settled(page)
        place = `"${name}"`
        const button = main.getByRole('button', { name, exact: true }).first()
        if (!(await press(button))) continue
        await settled(page)
        const dialog = page.getByRole('dialog').last()
        if (!(await dialog.isVisible())) continue
        hasTyped = true
        hasTyped = await fill(dialog)
        await save(page, dialog)
      }
      const found = [...refused]
      refused.clear()
      return found
    },
  )
}

const namesOf = (buttons: Element[]) =>
  buttons
    .filter((button) => button.checkVisibility() && !button.matches(':disabled'))
    .map((button) => (button.getAttribute('aria-label') ?? button.textContent ?? '').trim())

const press = (button: Locator) =>
  button.click({ timeout: 1000 }).then(
    () => true,
    () => false,
  )

/** A list of suggestions may have taken the field's place. */
const textOf = (field: Locator) => field.inputValue({ timeout: 500 }).catch(() => '')

/** Types into the first fields and turns a switch. Returns whether one of them has taken it. */
async function fill(area: Locator) {
  let hasTyped = false
  for (const field of (await area.locator(FIELDS).all()).slice(0, 6)) {
    if (!(await field.isVisible()) || !(await field.isEditable())) continue
    const type = await field.getAttribute('type')
    const isNumber = type === 'number' || (await field.getAttribute('inputmode'))
    const value = type === 'date' ? '2031-01-15' : type === 'time' ? '10:00' : isNumber ? '5' : 'Some words'
    const before = await textOf(field)
    // A field of another kind takes no words.
    await field.fill(value, { timeout: 500 }).catch(() => {})
    hasTyped ||= (await textOf(field)) !== before
    await field.blur({ timeout: 500 }).catch(() => {})
  }
  const choice = area.getByRole('switch').first()
  if (await choice.isVisible()) {
    const before = await choice.isChecked()
    await press(choice)
    hasTyped ||= (await choice.isChecked({ timeout: 500 }).catch(() => before)) !== before
  }
  return hasTyped
}

async function save(page: Page, area: Locator) {
  const save = area.getByRole('button', { name: SAVING, disabled: false }).last()
  if (await save.isVisible()) await press(save)
  await settled(page)
}

/** Nothing has been loading for a moment. `networkidle` takes half a second each time, and there are hundreds. */
async function settled(page: Page) {
  for (let quiet = 0, left = 100; quiet < 3 && left > 0; left--) {
    const isLoading = await page.evaluate(async () => {
      const before = performance.getEntriesByType('resource').length
      await new Promise((resolve) => setTimeout(resolve, 40))
      const signs = [...document.querySelectorAll('.animate-pulse, .animate-spin')]
      return performance.getEntriesByType('resource').length > before || signs.some((sign) => sign.checkVisibility())
    })
    quiet = isLoading ? 0 : quiet + 1
  }
}
