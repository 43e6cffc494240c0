/*
 * Checks how the rows of a workout read and fit on screens of different sizes. Workouts come from
 * the builder or, through openFromLibrary, from the stored library by name. Several tests measure
 * the drawn page: helpers run in the browser and return the values or labels of controls that are
 * cut off, covered or too small, so an empty list means success and a failure names the culprits.
 * Layout settles with a delay, so several of these measurements are repeated until they fit.
 */
import type { Locator, Page } from '@playwright/test'
import { ask, expect, test } from '../support/journey'

const rowOf = (page: Page, name: string) => page.locator('[data-exercise-row-id]').filter({ hasText: name })

async function openFromLibrary(page: Page, name: string) {
  const library: { id: string; name: string }[] = await ask(page, '/workout-sessions?program_phase_id=null')
  // The name has to exist in the library: without a match `find` gives undefined and the test
  // stops here. Of two workouts with one name, the first in the list is opened.
  await page.goto(`/workout/edit/${library.find((workout) => workout.name === name)!.id}`)
}

test('a workout with the defaults untouched reads the same in the builder, the volume, the preview and on a phone', async ({
  coach: page,
}) => {
  await page.goto('/workout/new/structured')
  await page.getByLabel('Workout Name').fill('Defaults')
  for (const name of ['Bench Press', 'Dumbbell Row', 'Back Squat']) {
    await page.getByPlaceholder(/Search exercises/).fill(name)
    await page.getByRole('button', { name: `Add ${name}`, exact: true }).click()
    await expect(rowOf(page, name).getByLabel('Sets')).toHaveValue('3')
  }
  // The one value that is typed. The sets stay at their default, and three exercises of 3 sets
  // make the 9 expected below.
  await rowOf(page, 'Bench Press').getByLabel('Reps', { exact: true }).fill('5')
  await expect(page.getByText('3 exercises • 9 sets')).toBeVisible()
  await expect(page.getByRole('row', { name: /^Chest 3 / })).toBeVisible()
  await expect(page.getByRole('row', { name: /^Quads 3 / })).toBeVisible()
  await expect(rowOf(page, 'Dumbbell Row')).toContainText('L/R')
  await page.getByRole('button', { name: 'Save Workout' }).click()

  await expect(page).toHaveURL('/master-workouts')
  await page.getByText('Defaults', { exact: true }).click()
  const preview = page.getByRole('dialog')
  await expect(preview).toContainText('3 exercises · 9 sets')
  // Text of neighbouring elements is joined without a space: the name, then 3 default sets of the
  // 5 typed reps. Back Squat has no reps, so its sets stand alone.
  await expect(preview).toContainText('Bench Press3x5')
  // The estimate is read here, not written into the test. The phone has to show the same minutes,
  // whatever they are.
  const minutes = /~\d+ min/.exec(await preview.innerText())![0]
  await expect(preview).toContainText('Back Squat3 sets')

  await page.setViewportSize({ width: 390, height: 844 })
  await openFromLibrary(page, 'Defaults')
  // A list of patterns also fixes the number of rows and their order.
  await expect(page.getByTestId('mobile-exercise-row')).toHaveText([/3x5/, /3 sets/, /3 sets/])
  await expect(page.getByText(`3 exercises · 9 sets · ${minutes}`)).toBeVisible()
})

/**
 * An input whose content is wider than its box hides part of it. The values of such inputs are
 * returned, so that a failure shows which text was cut.
 */
const cutValues = (page: Page) =>
  page
    .locator('[data-field] input')
    .evaluateAll((inputs: HTMLInputElement[]) =>
      inputs.filter((one) => one.scrollWidth > one.clientWidth).map((one) => one.value),
    )

test('long prescriptions stand whole and in columns at every width', async ({ coach: page }) => {
  await openFromLibrary(page, 'Pyramids and a Run')
  // Eight steps in one field, the longest value the columns have to hold.
  await rowOf(page, 'Bench Press').first().getByLabel('Reps', { exact: true }).fill('12,10,8,6,4,4,2,AMRAP')

  for (const width of [1920, 1440, 1280, 1024]) {
    await page.setViewportSize({ width, height: 1400 })
    await expect.poll(() => cutValues(page), `at ${width}`).toEqual([])
    // Only the first of these rows has a third metric.
    const rests = page.getByRole('region', { name: 'Main lifts' }).getByTestId('rest-input')
    const lefts = await rests.evaluateAll((all) => all.map((one) => one.getBoundingClientRect().left))
    // Compares left edges with the first one. The list of three also fails if a row is missing or
    // added.
    expect(lefts, `at ${width}`).toEqual([lefts[0], lefts[0], lefts[0]])
  }

  await page.setViewportSize({ width: 1280, height: 720 })
  const volume = page.getByRole('region', { name: 'Workout Volume' })
  await expect(volume.getByText('Side Plank (Core)')).toBeInViewport({ ratio: 1 })
  // At most 30% of the window may go to the volume: less than 216 of 720 pixels.
  expect((await volume.boundingBox())!.height).toBeLessThan(0.3 * 720)
})

/** The names of the visible controls in a part of the page that lie under a toast. */
const underToasts = (part: Locator) =>
  part.evaluate((element) => {
    const toasts = [...document.querySelectorAll('[data-sonner-toast]')].map((one) => one.getBoundingClientRect())
    // Without this an absent toast would give an empty list, and the test would pass having
    // measured nothing.
    if (toasts.length === 0) return 'no toast'
    return [...element.querySelectorAll('input, button')]
      .filter((control) => {
        const { top, right, bottom, left } = control.getBoundingClientRect()
        // Two boxes overlap when each starts before the other ends, in both directions. Edges that
        // merely touch don't count: a toast starting at 600 leaves a control ending at 600 free.
        return toasts.some((one) => one.top < bottom && one.bottom > top && one.left < right && one.right > left)
      })
      .map((control) => control.ariaLabel ?? control.textContent)
  })

test('the toast about a new exercise lies neither on its row nor on "Add Section"', async ({ coach: page }) => {
  await page.setViewportSize({ width: 1280, height: 720 })
  await page.goto('/workout/new/structured')
  for (const name of [
    'Bench Press',
    'Back Squat',
    'Plank',
    'Lat Pulldown',
    'Hip Thrust',
    'Leg Press',
    'Dumbbell Row',
  ]) {
    await page.getByRole('button', { name: `Add ${name}`, exact: true }).click()
    await expect(page.getByText(`Added ${name}`)).toBeInViewport({ ratio: 1 })
    // Checked after each exercise, because the canvas grows and its last row and the button move
    // towards the toast. The name is the message on failure.
    await expect.poll(() => underToasts(page.getByRole('region', { name: 'Canvas' })), name).toEqual([])
  }
})

test('the chart library is downloaded only when a chart is asked for', async ({ coach: page }) => {
  const downloads = () =>
    page.evaluate(() =>
      performance
        .getEntriesByType('resource')
        .map(({ name }) => name)
        .join(),
    )
  await openFromLibrary(page, 'Pyramids and a Run')
  // The body figure is awaited first. Asking earlier could find no chart code simply because the
  // page was still loading.
  await page.getByRole('img', { name: 'Sets by muscle, front' }).waitFor()
  expect(await downloads()).not.toContain('/plots-')

  await page.getByRole('button', { name: 'Radar Chart' }).click()
  await page.getByLabel('Sets by body part').focus()
  // Focus alone has to bring up the figures, without a mouse. Label and number are joined in the
  // text: 8 direct sets for the chest.
  await expect(page.getByRole('status').filter({ hasText: 'Chest' })).toContainText('Direct sets8')
  expect(await downloads()).toContain('/plots-')
})

test.describe('on a tablet', () => {
  test.use({ viewport: { width: 1024, height: 768 }, hasTouch: true, isMobile: true })

  // The shorter side decides: a button of 60 by 40 pixels is reported, as 40 is below 44. One
  // without an `ariaLabel` appears as null, which still fails the comparison with an empty list.
  const tooSmall = (controls: Locator) =>
    controls.evaluateAll((all) =>
      all
        .filter((one) => Math.min(one.getBoundingClientRect().width, one.getBoundingClientRect().height) < 44)
        .map((one) => one.ariaLabel),
    )

  test('every control of a row is as large as a finger, and a value is copied down by tapping', async ({
    coach: page,
  }) => {
    await openFromLibrary(page, 'Pyramids and a Run')
    const row = rowOf(page, 'Back Squat')
    // The field is in use before measuring, so that the buttons it brings up are measured too.
    await row.getByTestId('rest-input').tap()
    // The tick box has an invisible margin.
    const controls = row.locator('input, button, [role="button"]').and(page.locator(':visible:not([role="checkbox"])'))
    expect(await tooSmall(controls)).toEqual([])
    expect(await cutValues(page)).toEqual([])

    await row.getByTestId('fill-down-rest').tap()
    await expect(rowOf(page, 'Romanian Deadlift').getByTestId('rest-input')).toHaveValue('2-3')

    // The buttons of the field in use leave those of the row free.
    await row.getByLabel('RIR', { exact: true }).tap()
    await row.getByRole('button', { name: 'More actions' }).tap()
    await expect(page.getByRole('menuitem', { name: 'Duplicate' })).toBeVisible()
  })
})
