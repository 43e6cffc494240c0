/*
 * Drives the builder by touch, on a phone and on a tablet. Helpers add sections and exercises
 * through the sheets and drag with raw touch events. The tests then check that a workout survives
 * saving and reopening, a lost response, a reload, a closed tab, a dead connection and a rising
 * keyboard. Sections and rows are held as locators, which are looked up afresh at each use and so
 * stay valid after a reorder or a reload.
 */
import type { Locator, Page } from '@playwright/test'
import { afterDrag, expect, test } from '../support/journey'

const sections = (page: Page) => page.getByTestId('mobile-section-card')
const rowsOf = (section: Locator) => section.getByTestId('mobile-exercise-row')

/** Taps the first hit of each search, then closes the picker. */
async function addExercises(page: Page, names: string[]) {
  for (const name of names) {
    await page.getByTestId('exercise-picker-search').fill(name)
    // Looked up at each use, so after a new search it means the new first row.
    const firstHit = page.getByTestId('exercise-picker-row').first()
    // The list follows the typing after a pause: until then a tap would meet the rows of before.
    await expect(firstHit).toContainText(name)
    await firstHit.tap()
  }
  await page.getByRole('button', { name: 'Done' }).tap()
  // The sheet has to be gone before the caller taps what lay beneath it.
  await expect(page.getByTestId('exercise-picker-sheet')).toBeHidden()
}

async function addSection(page: Page, name: string, protocol?: string) {
  await page.getByTestId('mobile-add-section-fab').tap()
  await page.getByTestId('mobile-section-rename').fill(name)
  await page.keyboard.press('Enter')
  // Found by its text and not by its place, so the result still fits after sections are moved. The
  // name must not occur in another card.
  const section = sections(page).filter({ hasText: name })
  if (!protocol) return section
  await section.getByTestId('mobile-section-actions').tap()
  await page.getByRole('switch', { name: 'Timed section' }).tap()
  await page.getByRole('button', { name: 'Timed settings' }).tap()
  const settings = page.getByTestId('timed-settings-sheet')
  // Choosing the protocol is the one setting made here. Its times stay at what the builder fills
  // in.
  await settings.getByRole('button', { name: protocol, exact: true }).tap()
  await settings.getByRole('button', { name: 'Done' }).tap()
  await expect(settings).toBeHidden()
  return section
}

/** Rests a finger on one element until it lifts, and lets go once it has passed the other, which may be out of sight. */
async function holdAndMove(page: Page, from: Locator, to: Locator) {
  // Playwright's touchscreen can tap but not hold and move, so the touches are sent through the
  // browser's debugging protocol. This works in Chromium only.
  const finger = await page.context().newCDPSession(page)
  await from.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  // Measured after the scrolling above, which changes both places. The target may lie outside the
  // window, but has to be rendered to have a box.
  const [start, end] = [await from.boundingBox(), await to.boundingBox()]
  const x = start!.x + 100
  const touch = (type: 'touchStart' | 'touchMove', y: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y }] })
  const top = start!.y + start!.height / 2
  // A finger can't leave the screen. On one of 844 pixels, a target centred at 1200 gives 824,
  // close to the lower edge, and the page has to scroll the rest of the way.
  const bottom = Math.min(end!.y + end!.height / 2, page.viewportSize()!.height - 20)
  await touch('touchStart', top)
  // The row lifts after a hold whose length the test doesn't know. One pixel of movement is
  // repeated until the list item has the z-index of a lifted one. Moving on earlier could scroll
  // the page instead of dragging.
  await expect(async () => {
    await touch('touchMove', top + 1)
    await expect(from.locator('xpath=ancestor::li[1]')).toHaveCSS('z-index', '10', { timeout: 100 })
  }).toPass()
  // Goes down in steps, as a finger would. From 300 to 500 these are 360, 420, 480 and 500.
  for (const part of [0.3, 0.6, 0.9, 1]) await touch('touchMove', top + (bottom - top) * part)
  // Compares the upper edges and waits until the dragged element lies lower than the other. This
  // also covers the time the page needs to scroll, and limits the helper to moves downwards.
  await expect.poll(async () => (await from.boundingBox())!.y - (await to.boundingBox())!.y).toBeGreaterThan(0)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await afterDrag(page)
}

test('a coach builds a workout with one thumb, leaves at once, and finds all of it again', async ({ coach: page }) => {
  test.slow()
  await page.goto('/workout/new/structured')
  await page.getByTestId('mobile-builder-name').fill('Thursday')

  const strength = await addSection(page, 'Strength')
  await strength.getByTestId('mobile-section-actions').tap()
  await page.getByRole('button', { name: 'Add superset' }).tap()
  await strength.getByRole('button', { name: 'Add to Superset A' }).tap()
  await addExercises(page, ['Back Squat', 'Pull-Up'])
  // One tap for the superset as a whole: its sets go to 4, which is checked again after the
  // reload.
  await strength.getByRole('button', { name: 'Increase sets' }).tap()
  await rowsOf(strength).first().tap()
  const sheet = page.getByTestId('exercise-sheet')
  await sheet.getByLabel('Metric 1 value').fill('5')
  await sheet.getByRole('button', { name: '90s' }).tap()
  // A tap near the top of the screen, outside the sheet, closes it. What was entered has to be
  // kept.
  await page.touchscreen.tap(200, 20)
  await expect(sheet).toBeHidden()
  // The dot stands for whichever sign separates 4 sets from 5 reps.
  await expect(rowsOf(strength).first()).toContainText(/4.5, rest 90 sec/)

  const emom = await addSection(page, 'Engine', 'EMOM')
  await emom.getByTestId('mobile-add-exercise').tap()
  await addExercises(page, ['Burpee', 'Push-Up'])
  // The minute belongs to the place, not to the exercise. After the drag below, MIN 1 stays first
  // and Push-Up takes it over.
  await expect(rowsOf(emom)).toContainText([/MIN 1.*Burpee/, /MIN 2.*Push-Up/])
  await holdAndMove(page, rowsOf(emom).first(), rowsOf(emom).last())
  await expect(rowsOf(emom)).toContainText([/MIN 1.*Push-Up/, /MIN 2.*Burpee/])

  const amrap = await addSection(page, 'Finisher', 'AMRAP')
  await amrap.getByTestId('mobile-add-exercise').tap()
  await addExercises(page, ['Plank'])

  await page.getByRole('button', { name: 'One step back' }).tap()
  // The step back takes out Plank but leaves the section and its protocol, so redo has a place to
  // put it.
  await expect(rowsOf(amrap)).toHaveCount(0)
  await page.getByTestId('mobile-builder-more').tap()
  await page.getByTestId('mobile-builder-redo').tap()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(rowsOf(amrap)).toHaveCount(1)

  // The section is held by its title and dropped past the last card, which turns Strength, Engine,
  // Finisher into Engine, Finisher, Strength.
  await holdAndMove(page, strength.getByTitle('Rename section'), amrap)
  await expect(sections(page)).toContainText(['Engine', 'Finisher', 'Strength'])
  // The page scrolled along, and no farther than its end.
  await expect(strength).toBeInViewport()

  await rowsOf(amrap).tap()
  await sheet.getByLabel('Reps').fill('12')
  await page.touchscreen.tap(200, 20)
  await expect(sheet).toBeHidden()
  await page.getByTestId('mobile-builder-back').tap()
  // Set up before the tap that sends the request. The response carries the new workout's id, which
  // the reload below needs.
  const stored = page.waitForResponse(
    (answer) => answer.request().method() === 'POST' && answer.url().endsWith('/workout-sessions'),
  )
  await page.getByRole('button', { name: 'Save & Leave' }).tap()
  const { data } = await (await stored).json()
  await expect(page).toHaveURL('/master-workouts')

  await page.goto(`/workout/edit/${data.id}`)
  await expect(page.getByTestId('mobile-builder-name')).toHaveValue('Thursday')
  await expect(strength.getByTestId('mobile-superset')).toContainText('Superset A')
  await expect(strength.getByLabel('sets', { exact: true })).toHaveText('4')
  await expect(rowsOf(strength)).toContainText([/Back Squat.*4.5, rest 90 sec/, /Pull-Up/])
  // Neither 12 nor the 10 of the AMRAP was entered: both came with the protocol and have to be
  // stored with it.
  await expect(emom).toContainText('EMOM · 12′')
  await expect(rowsOf(emom)).toContainText([/MIN 1.*Push-Up/, /MIN 2.*Burpee/])
  await expect(amrap).toContainText('AMRAP 10′')
  await expect(rowsOf(amrap)).toContainText(/Plank.*12 reps/)
})

test('a page that the phone drops from memory comes back with its unsaved work, which is saved once', async ({
  coach: page,
}) => {
  // The browser may ask before it reloads a page with unsaved work. Once there is a listener it
  // has to answer, or the page would hang on the question.
  page.on('dialog', (question) => question.accept())
  const name = page.getByTestId('mobile-builder-name')
  const status = page.getByTestId('mobile-builder-save-status')
  const save = async () => {
    await page.getByTestId('mobile-builder-more').tap()
    await page.getByTestId('mobile-builder-save').tap()
  }
  await page.goto('/workout/new/structured')
  await name.fill('On the train')
  await addSection(page, 'Strength')

  // The workout arrives, its response doesn't.
  await page.route('**/api/workout-sessions', async (route) => {
    // Passes the request on to the server, so the workout is really stored. The page then sees a
    // broken connection and has to take the save for failed.
    await route.fetch()
    await route.abort('connectionreset')
  })
  await save()
  await expect(page.getByText('Could not save the workout')).toBeVisible()
  await page.unroute('**/api/workout-sessions')
  await page.reload()
  await expect(status).toHaveAttribute('data-status', 'unsaved')
  await expect(name).toHaveValue('On the train')
  await expect(sections(page)).toContainText(['Strength'])
  await save()
  await expect(page).toHaveURL('/master-workouts')
  // The first attempt was stored too. Exactly one entry shows that the second save met the same
  // workout and didn't create another, even across the reload.
  await expect(page.getByRole('button', { name: 'On the train', exact: true })).toHaveCount(1)

  // What has been saved, or given up, doesn't come back.
  await page.goto('/workout/new/structured')
  await expect(name).toHaveValue('')
})

test('work of a tab that was closed without a question is offered in the next one, and only until it is saved', async ({
  coach: page,
  context,
}) => {
  const openBuilder = async () => {
    const tab = await context.newPage()
    await tab.goto('/workout/new/structured')
    // An empty name shows that a new tab doesn't take over the lost work unasked.
    await expect(tab.getByTestId('mobile-builder-name')).toHaveValue('')
    return tab
  }
  const closed = await openBuilder()
  await closed.getByTestId('mobile-builder-name').fill('Swiped away')
  await addSection(closed, 'Strength')
  await closed.close()
  await page.waitForFunction(() => Object.keys(localStorage).some((key) => key.startsWith('unfinished:')))

  // A tab that comes and goes with nothing to keep leaves the work where it is.
  const passing = await openBuilder()
  await passing.getByRole('button', { name: 'Not now' }).tap()
  await passing.close()

  const next = await openBuilder()
  await next.getByRole('button', { name: 'Bring back' }).tap()
  await expect(sections(next)).toContainText(['Strength'])
  await next.getByTestId('mobile-builder-more').tap()
  await next.getByTestId('mobile-builder-save').tap()
  // The draft was saved from another tab than the one it began in, and still gives one workout.
  await expect(next.getByRole('button', { name: 'Swiped away', exact: true })).toHaveCount(1)
  await expect((await openBuilder()).getByText('Unsaved changes found')).toBeHidden()
})

test('notes can be written after the connection has gone, from the first letter', async ({ coach: page, context }) => {
  // The code of the notes comes in a file of its own. It has to arrive before the connection is
  // cut, without the notes having been opened.
  const notesCode = page.waitForResponse(/WorkoutNotesArea.*\.js/)
  await page.goto('/workout/new/structured')
  await notesCode
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  await page.getByTestId('mobile-workout-notes').tap()
  const notes = page.getByTestId('workout-notes-sheet').getByRole('textbox')
  await expect(notes).toBeFocused()
  // Phones zoom into anything smaller.
  await expect(notes).toHaveCSS('font-size', '16px')
  await page.keyboard.type('In the basement')
  // The button on the page shows the text at once, with the sheet still open.
  await expect(page.getByTestId('mobile-workout-notes')).toHaveText('In the basement')
})

test.describe('on a tablet', () => {
  const screen = { width: 1280, height: 800 }
  test.use({ viewport: screen, screen })

  test('the keyboard rises and leaves the field that is typed in', async ({ coach: page }) => {
    await page.goto('/workout/new/structured')
    const name = page.getByLabel('Workout Name')
    await name.tap()
    await page.keyboard.type('Upper')
    const tablet = await page.context().newCDPSession(page)
    // A keyboard that covers 360 of 800 pixels: the window shrinks to 440 while the screen keeps
    // its size.
    const halfCovered = {
      width: 1280,
      height: 440,
      screenWidth: 1280,
      screenHeight: 800,
      deviceScaleFactor: 1,
      mobile: true,
    }
    await tablet.send('Emulation.setDeviceMetricsOverride', halfCovered)
    await expect.poll(() => page.evaluate(() => window.innerHeight)).toBe(440)
    // Typed without touching the field again. If the new height made the page swap its layout, the
    // focus would be lost and the name would stay "Upper".
    await page.keyboard.type(' body')
    await expect(name).toHaveValue('Upper body')
  })
})
