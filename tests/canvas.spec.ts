/*
 * Builds a workout in the editor with the mouse and the keyboard, saves it with a shortcut and
 * opens it again by the id from the server's answer. The order of the rows is read from the page
 * after each move, so a drop is judged by its result. Values typed before saving are compared only
 * after loading, which covers both the entry and the storage.
 */
import { expect, test } from './support/journey'

test('a workout takes shape by dragging, typing and undoing, and is there again after a reload', async ({
  coach: page,
}) => {
  const rows = page.locator('[data-exercise-row-id]')
  const row = (name: string) => rows.filter({ hasText: name })
  const fromLibrary = (name: string) => page.locator('[draggable="true"]').filter({ hasText: name }).first()
  const names = () => rows.locator('[role="combobox"]').allInnerTexts()

  await page.goto('/workout/new/structured')
  await page.getByLabel('Workout Name').fill('Drag and drop')
  await fromLibrary('Bench Press').dragTo(page.getByText('or drag an exercise here'))
  await expect(row('Bench Press')).toBeVisible()

  // Above the row, then below it.
  await fromLibrary('Back Squat').dragTo(row('Bench Press'), { targetPosition: { x: 300, y: 4 } })
  // Positions count from the row's top left corner: 4 is near the upper edge, 40 near the lower
  // one, and 22 further down is the middle.
  await fromLibrary('Lat Pulldown').dragTo(row('Bench Press'), { targetPosition: { x: 300, y: 40 } })
  await expect.poll(names).toEqual(['Back Squat', 'Bench Press', 'Lat Pulldown'])

  // Onto the middle of another row: a superset.
  const grip = row('Back Squat').locator('[data-drag-handle]')
  await grip.dragTo(row('Lat Pulldown'), { targetPosition: { x: 300, y: 22 } })
  await expect(page.getByText('Superset A')).toBeVisible()
  // The dragged row also moves, to stand right behind its partner. A single undo has to take back
  // both the grouping and the move.
  await expect.poll(names).toEqual(['Bench Press', 'Lat Pulldown', 'Back Squat'])
  await page.keyboard.press('Control+z')
  await expect(page.getByText('Superset A')).toBeHidden()
  await expect.poll(names).toEqual(['Back Squat', 'Bench Press', 'Lat Pulldown'])

  // Down a column with Enter, and one value for all rows below.
  await row('Back Squat').getByLabel('Reps', { exact: true }).fill('5')
  // Enter must carry the focus to the reps of the next row, because the text that follows is typed
  // without naming a field. It is expected in Bench Press later.
  await page.keyboard.press('Enter')
  await page.keyboard.type('8-10')
  await row('Back Squat').getByTestId('rest-input').fill('2 min')
  await row('Back Squat').getByTestId('fill-down-rest').click()
  // Set up before the shortcut, so that a quick answer is not missed.
  const answer = page.waitForResponse(
    (reply) => reply.request().method() === 'POST' && reply.url().endsWith('/workout-sessions'),
  )
  await page.keyboard.press('Control+s')
  const { data } = await (await answer).json()

  await page.goto(`/workout/edit/${data.id}`)
  await expect.poll(names).toEqual(['Back Squat', 'Bench Press', 'Lat Pulldown'])
  await expect(row('Back Squat').getByLabel('Reps', { exact: true })).toHaveValue('5')
  await expect(row('Bench Press').getByLabel('Reps', { exact: true })).toHaveValue('8-10')
  // What was typed as "2 min" two rows above comes back as a number and a separate unit.
  await expect(row('Lat Pulldown').getByTestId('rest-input')).toHaveValue('2')
  await expect(row('Lat Pulldown').getByRole('button', { name: 'Rest unit: min' })).toBeVisible()
})
