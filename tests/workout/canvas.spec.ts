/*
 * Exercises the desktop workout builder: dragging, moving through fields by keyboard, undo and
 * shortcuts. The first test builds its workout by hand. The other two let openWorkout store one
 * over the API and open it, with rows made by rowsNamed, so that a row can be found by a known id
 * such as b30. Order is read from the rows in the page, and what was saved is checked after
 * opening the workout again.
 */
import type { Page } from '@playwright/test'
import { section, single } from '../../src/lib/workout/fixtures'
import type { WorkoutSection } from '../../src/lib/workout/records'
import { ask, expect, test } from '../support/journey'

/** A section whose rows are called after it: a1, a2 and so on. */
const rowsNamed = (name: string, count: number, more: Partial<WorkoutSection> = {}) =>
  section(
    name,
    Array.from({ length: count }, (_, at) => single(`${name}${at + 1}`)),
    more,
  )
const rowWithId = (page: Page, id: string) => page.locator(`[data-exercise-row-id="${id}"]`)

async function openWorkout(page: Page, sections: WorkoutSection[]) {
  // A new workout needs an organisation, which is borrowed from the first workout in the library.
  // An empty library would make this destructuring throw.
  const [{ org_id }] = await ask(page, '/workout-sessions?program_phase_id=null')
  const workout = { org_id, name: 'Long', workout_type: 'structured', content_json: { notes: '', sections } }
  const { id } = await ask(page, '/workout-sessions', 'POST', workout)
  await page.goto(`/workout/edit/${id}`)
}

test('a workout takes shape by dragging, typing and undoing, and is there again after a reload', async ({
  coach: page,
}) => {
  const rows = page.locator('[data-exercise-row-id]')
  const row = (name: string) => rows.filter({ hasText: name })
  const fromLibrary = (name: string) => page.locator('[draggable="true"]').filter({ hasText: name }).first()
  // Reads the rows as they are at that moment, without waiting. That is why the order is checked
  // with `expect.poll`, which calls this again until the list fits.
  const names = () => rows.locator('[role="combobox"]').allInnerTexts()

  await page.goto('/workout/new/structured')
  await page.getByLabel('Workout Name').fill('Drag and drop')
  await fromLibrary('Bench Press').dragTo(page.getByText('or drag an exercise here'))
  await expect(row('Bench Press')).toBeVisible()

  // Above the row, then below it.
  await fromLibrary('Back Squat').dragTo(row('Bench Press'), { targetPosition: { x: 300, y: 4 } })
  // The height of the drop decides its meaning: y 4 puts the exercise above the row, y 40 below
  // it, and y 22 further down joins the two.
  await fromLibrary('Lat Pulldown').dragTo(row('Bench Press'), { targetPosition: { x: 300, y: 40 } })
  await expect.poll(names).toEqual(['Back Squat', 'Bench Press', 'Lat Pulldown'])

  // Onto the middle of another row: a superset.
  const grip = row('Back Squat').locator('[data-drag-handle]')
  // The dragged row goes behind its target: Back Squat leaves the first place and ends after Lat
  // Pulldown.
  await grip.dragTo(row('Lat Pulldown'), { targetPosition: { x: 300, y: 22 } })
  await expect(page.getByText('Superset A')).toBeVisible()
  await expect.poll(names).toEqual(['Bench Press', 'Lat Pulldown', 'Back Squat'])
  await page.keyboard.press('Control+z')
  await expect(page.getByText('Superset A')).toBeHidden()
  await expect.poll(names).toEqual(['Back Squat', 'Bench Press', 'Lat Pulldown'])

  // Down a column with Enter, and one value for all rows below.
  await row('Back Squat').getByLabel('Reps', { exact: true }).fill('5')
  // Enter leads to the same field one row down, so the text typed next lands in the Reps of Bench
  // Press.
  await page.keyboard.press('Enter')
  await page.keyboard.type('8-10')
  await row('Back Squat').getByTestId('rest-input').fill('2 min')
  // Copies the rest to the rows below. The typed "2 min" is split into the value 2 and the unit
  // min, which the last row has to show after the reload.
  await row('Back Squat').getByTestId('fill-down-rest').click()
  // The wait starts before the key is pressed, since a quick response could otherwise be missed.
  const response = page.waitForResponse(
    (reply) => reply.request().method() === 'POST' && reply.url().endsWith('/workout-sessions'),
  )
  await page.keyboard.press('Control+s')
  const { data } = await (await response).json()

  await page.goto(`/workout/edit/${data.id}`)
  await expect.poll(names).toEqual(['Back Squat', 'Bench Press', 'Lat Pulldown'])
  await expect(row('Back Squat').getByLabel('Reps', { exact: true })).toHaveValue('5')
  await expect(row('Bench Press').getByLabel('Reps', { exact: true })).toHaveValue('8-10')
  await expect(row('Lat Pulldown').getByTestId('rest-input')).toHaveValue('2')
  await expect(row('Lat Pulldown').getByRole('button', { name: 'Rest unit: min' })).toBeVisible()
})

test('among 200 rows, Enter and a dragged row both reach rows that are far out of sight', async ({ coach: page }) => {
  test.slow()
  const timed = { isTimed: true, timedSchemaVersion: 2, timedProtocol: 'amrap' } as const
  await openWorkout(page, [rowsNamed('a', 2), rowsNamed('t', 30, timed), rowsNamed('b', 168)])
  const sets = (id: string) => rowWithId(page, id).getByLabel('Sets')

  // Past a screenful of rows without sets, and faster than rows are rendered.
  await sets('a2').click()
  // The 30 timed rows have no sets and are passed over. From a2 the first Enter reaches b1 and the
  // thirtieth b30.
  for (let step = 0; step < 30; step++) await page.keyboard.press('Enter')
  await expect(sets('b30')).toBeFocused()
  // Back from b30, 29 steps lead to b1, the thirtieth to a2 and the thirty-first to a1.
  for (let step = 0; step < 31; step++) await page.keyboard.press('Shift+Enter')
  await expect(sets('a1')).toBeFocused()

  await rowWithId(page, 'a1').locator('[data-drag-handle]').hover()
  await page.mouse.down()
  await page.mouse.move(400, 895, { steps: 3 })
  const last = rowWithId(page, 'b168')
  // `scrollTop` can be a fraction, so one pixel of difference still counts as the end.
  const isAtEnd = () =>
    page
      .getByRole('region', { name: 'Canvas' })
      .evaluate((area) => area.scrollHeight - area.scrollTop <= area.clientHeight + 1)
  // Only a browser with a screen repeats the event while the pointer rests.
  for (let turn = 0; !(await isAtEnd()); turn++) await page.mouse.move(turn % 2 ? 400 : 600, 895, { steps: 10 })
  await expect(last.getByLabel('Sets')).toBeVisible()
  // Measured after the scrolling has ended, as the row's place changes until then. Four pixels
  // above its lower edge means a drop below it, which makes a1 the last row.
  const { y, height } = (await last.boundingBox())!
  await page.mouse.move(400, y + height - 4, { steps: 3 })
  await page.mouse.up()
  await expect(page.locator('[data-exercise-row-id]').last()).toHaveAttribute('data-exercise-row-id', 'a1')
})

test('the keys of the builder work on a Greek keyboard, and leave the workout behind a dialog alone', async ({
  coach: page,
}) => {
  await openWorkout(page, [rowsNamed('a', 1), rowsNamed('b', 1)])
  const reps = rowWithId(page, 'a1').locator('[data-nav-field="metric1"]')
  await reps.fill('8')

  await page.getByLabel('Section menu').first().click()
  await page.getByRole('menuitem', { name: 'Save as Template' }).click()
  // Undo pressed in the dialog's own field must not reach the workout behind it: the 8 has to
  // survive.
  await page.getByLabel('Template Name').press('Control+z')
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(reps).toHaveValue('8')

  // The event names a Greek letter but the physical key of Z. Undo has to go by `code`, because a
  // check of `key` for "z" would miss it.
  await reps.dispatchEvent('keydown', { key: 'ζ', code: 'KeyZ', ctrlKey: true })
  await expect(reps).toHaveValue('')

  // From the name of a section to the exercises that go into it.
  await page.getByLabel('Section name').first().press('Enter')
  // Typing goes to whatever has the focus, so the test waits until the exercises are there to
  // choose from.
  await expect(page.getByRole('button', { name: 'Add Plank', exact: true })).toBeVisible()
  await page.keyboard.type('Plank')
  await page.keyboard.press('Enter')
  await expect(page.locator('[data-section-id="a"]')).toContainText('Plank')
})
