/*
 * Checks that controls can be reached and told apart by finger, keyboard and screen reader.
 * Helpers measure boxes and hit areas or put together the words that are heard for a button, and
 * return the offenders, so an empty list means success. The tests then follow the focus through
 * lists, menus and dialogs, and compare the edges of bars, toasts and tables at several screen
 * sizes.
 */
import type { Locator, Page } from '@playwright/test'
import { COACH, expect, setSession, test } from '../support/journey'

async function boxOf(element: Locator) {
  // The box is measured from the corner of the viewport, so two of them can be compared only if
  // nothing scrolls in between.
  const box = await element.boundingBox()
  if (!box) throw new Error('The element is not visible')
  return { ...box, right: box.x + box.width, bottom: box.y + box.height }
}

/** The controls of the page whose hit area, invisible margin included, is less than 44 px either way. */
const smallControls = (page: Page) =>
  page.locator('main :is(a, button, input):visible').evaluateAll((controls) =>
    controls.flatMap((control) => {
      const { width, height } = control.getBoundingClientRect()
      const margin = getComputedStyle(control, '::after')
      // Takes the larger of the control's own size and that of its ::after. A button of 24 px with
      // an ::after of 44 px reaches 44 and passes. A size that is no number, such as auto, counts
      // as 0 and leaves the control's own.
      const reach = (own: number, around: string) => Math.round(Math.max(own, Number.parseFloat(around) || 0))
      const isSmall = reach(width, margin.width) < 44 || reach(height, margin.height) < 44
      return isSmall ? [control.getAttribute('aria-label') ?? control.textContent] : []
    }),
  )

/** Buttons that a screen reader says in the same words, those of the rows and cards around them included. */
const buttonsHeardTwice = (page: Page) =>
  page.getByRole('main').evaluate((main) => {
    // An aria-label wins over the element that aria-labelledby points to. The attribute is looked
    // up as one id, so a list of several would find nothing.
    const nameOf = (place: Element) =>
      place.ariaLabel ?? document.getElementById(place.getAttribute('aria-labelledby') ?? '')?.textContent
    const heard = [...main.querySelectorAll('button')].flatMap((button) => {
      const words = [button.ariaLabel ?? button.textContent]
      // Climbs from the button to main and adds the name of each group, article or table row on
      // the way. Two buttons "Edit" in the rows of Anna and Ben become "Edit, Anna" and "Edit,
      // Ben" and so differ.
      for (let place = button.parentElement; place && place !== main; place = place.parentElement) {
        if (place.matches('[role="group"], article')) words.push(nameOf(place) ?? '')
        if (place.matches('tr')) words.push(place.querySelector('[scope="row"]')?.textContent ?? '')
      }
      return button.checkVisibility() ? [words.join(', ')] : []
    })
    // Keeps the second and later occurrences: of "Edit, Anna", "Edit, Ben", "Edit, Anna" only the
    // last is returned.
    return heard.filter((words, at) => heard.indexOf(words) !== at)
  })

for (const [screen, viewport] of Object.entries({
  desk: { width: 1280, height: 720 },
  phone: { width: 390, height: 844 },
})) {
  test.describe(`on a ${screen}`, () => {
    test.use({ viewport })

    test('each button of a list says whose it is', async ({ coach, request }) => {
      const login = await request.post('/api/login', { data: { ...COACH, email: 'operator@kalvoro.example' } })
      // The order counts: the session changes to the operator's at the last path and is not
      // changed back. Each text beside a path shows that its list has loaded, since the search for
      // doubles reads the page at once.
      const lists = {
        '/business/leads': 'Bruno Vance',
        '/groups': 'Welcome, everybody!',
        '/settings?tab=team': 'Lotte Brink',
        '/admin/users': 'Lotte Brink',
      }
      for (const [path, item] of Object.entries(lists)) {
        if (path === '/admin/users') await setSession(coach, (await login.json()).data.token)
        await coach.goto(path)
        await expect(coach.getByRole('main').getByText(item).filter({ visible: true }).first()).toBeVisible()
        expect(await buttonsHeardTwice(coach), path).toEqual([])
      }
    })
  })
}

test.describe('on a touch tablet', () => {
  test.use({ viewport: { width: 1024, height: 768 }, hasTouch: true, isMobile: true })

  test('a finger reaches every control, and bar and toast cover neither each other nor the rail', async ({ coach }) => {
    await coach.goto('/clients')
    // The selection brings up the toolbar that is measured below.
    await coach.getByRole('checkbox', { name: 'Select Eleni Markou' }).tap()
    expect(await smallControls(coach)).toEqual([])

    const bar = coach.getByRole('toolbar', { name: 'Selection' })
    const rail = await boxOf(coach.getByRole('navigation', { name: 'Main' }))
    expect((await boxOf(bar)).x).toBeGreaterThan(rail.right)

    await coach.getByRole('button', { name: 'Client actions' }).first().tap()
    await coach.getByRole('menuitem', { name: 'Pause' }).tap()
    const toast = coach.getByRole('listitem').filter({ hasText: 'Client paused' })
    // Hovering waits until the toast has stopped moving, so its box is measured at rest.
    await toast.hover()
    expect((await boxOf(toast)).bottom).toBeLessThan((await boxOf(bar)).y)

    // Scrolling and measuring are repeated together until they fit, as the list may still change
    // its height. At the very end of the page, the table has to finish above the bar.
    await expect(async () => {
      await coach.getByRole('main').evaluate((page) => page.scrollTo(0, page.scrollHeight))
      expect((await boxOf(coach.getByRole('table'))).bottom).toBeLessThan((await boxOf(bar)).y)
    }).toPass()
  })
})

test('on a page enlarged to 200 % no control that gets the focus stands behind the tab bar', async ({ coach }) => {
  // A window of 1280 by 800 enlarged to 200 % leaves 640 by 400 CSS pixels.
  await coach.setViewportSize({ width: 640, height: 400 })
  await coach.goto('/clients')
  await coach.getByRole('checkbox', { name: 'Select Eleni Markou' }).focus()
  const bar = await boxOf(coach.getByRole('navigation', { name: 'Main' }))
  for (let step = 0; step < 15; step++) {
    await coach.keyboard.press('Tab')
    // The lower edge of the focused control may touch the top of the bar but not pass it. It is
    // measured after each Tab, because each one may scroll the page.
    expect((await boxOf(coach.locator(':focus'))).bottom).toBeLessThanOrEqual(bar.y)
  }
})

test('the keyboard skips the rail, and stays in the list when a client is archived', async ({ coach }) => {
  await coach.goto('/clients')
  const menus = coach.getByRole('button', { name: 'Client actions' })
  await expect(menus.first()).toBeVisible()
  await coach.keyboard.press('Tab')
  await expect(coach.getByRole('link', { name: 'Skip to content' })).toBeInViewport()
  await coach.keyboard.press('Enter')
  // After the skip link, the next Tab has to land on the first control of the content and not in
  // the rail.
  await coach.keyboard.press('Tab')
  await expect(coach.getByRole('button', { name: 'Add Client' })).toBeFocused()

  // The indexes differ by one because the first checkbox belongs to no client: checkbox 3 and menu
  // 2 are in the same row. The name is read now, as the row will be gone afterwards.
  const name = await coach.getByRole('checkbox').nth(3).getAttribute('aria-label')
  await menus.nth(2).press('Enter')
  await coach.getByRole('menuitem', { name: 'Archive' }).press('Enter')
  await coach.getByRole('alertdialog').getByRole('button', { name: 'Archive' }).press('Enter')
  await expect(coach.getByRole('alertdialog')).toHaveCount(0)
  await expect(coach.getByRole('checkbox', { name: String(name) })).toHaveCount(0)
  // The locator counts anew, so this is the menu of the client who has moved up into the archived
  // one's place.
  await expect(menus.nth(2)).toBeFocused()
})

test('a program is built by keyboard alone, and each new page and dialog leaves the focus where the work goes on', async ({
  coach,
}) => {
  const { keyboard } = coach
  const name = coach.getByRole('textbox', { name: 'Program Name *' })
  const goTo = async (control: Locator) => {
    await expect(control).toBeVisible()
    const isThere = () => control.evaluate((one) => one === document.activeElement)
    // Presses Tab until the control has the focus, at most 40 times, and not at all if it is there
    // already. The limit turns an unreachable control into a failure instead of an endless loop.
    for (let presses = 0; presses < 40 && !(await isThere()); presses++) await keyboard.press('Tab')
    await expect(control).toBeFocused()
  }

  await coach.goto('/program/new')
  await expect(name).toBeFocused()
  await keyboard.type('Strong at Sixty')
  await keyboard.press('Enter')
  await expect(coach.getByRole('heading', { name: 'Strong at Sixty' })).toBeVisible()
  await expect(coach.getByRole('main')).toBeFocused()

  // The button that opens the dialog is gone when it closes.
  await goTo(coach.getByRole('button', { name: 'Create New' }))
  await keyboard.press('Enter')
  await expect(coach.getByRole('textbox', { name: 'Workout Name' })).toBeFocused()
  await keyboard.type('Day A')
  await keyboard.press('Enter')
  await expect(coach.getByRole('dialog')).toHaveCount(0)
  // The focus must be somewhere in the content; had it fallen back to the body, nothing in main
  // would match.
  await expect(coach.locator('main :focus')).toHaveCount(1)

  await goTo(coach.getByRole('searchbox', { name: 'Search exercises' }))
  await keyboard.press('Control+k')
  await expect(coach.getByRole('combobox', { name: 'Search', exact: true })).toBeFocused()
  await keyboard.press('Escape')
  await expect(coach.getByRole('searchbox', { name: 'Search exercises' })).toBeFocused()

  // Goes into the search field without a click, because closing the dialog has given the focus
  // back to it.
  await keyboard.type('bench press')
  await goTo(coach.getByRole('button', { name: 'Add Bench Press', exact: true }))
  await keyboard.press('Enter')
  await goTo(coach.getByRole('button', { name: 'Add Incline Bench Press' }))
  await keyboard.press('Enter')
  const removal = coach.getByRole('button', { name: 'Delete exercise' })
  // The library beside the workout has a row of that name too.
  const exercise = (of: string) => coach.getByRole('group', { name: of, exact: true }).filter({ has: removal })
  await exercise('Bench Press').getByRole('button', { name: 'Delete exercise' }).press('Enter')
  await expect(exercise('Bench Press')).toHaveCount(0)
  // The focused button has vanished with its exercise, so the focus has to pass to the same button
  // of the one that remains.
  await expect(exercise('Incline Bench Press').getByRole('button', { name: 'Delete exercise' })).toBeFocused()
})
