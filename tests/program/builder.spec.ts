/*
 * Tests the program builder on the desktop in three independent journeys: building a program
 * before its first save, giving single weeks their own values by keyboard, and editing a copy
 * without touching its source. The helpers at the top find programs through the API and calendar
 * days by week and weekday. Within a journey the order matters, since later checks count on
 * earlier edits, undos and saves. The last two journeys need programs that exist beforehand under
 * the names they look up.
 */
import type { Page } from '@playwright/test'
import { ask, expect, test } from '../support/journey'

/**
 * The name must belong to a stored program; with none, reading the id throws.
 */
const programIdOf = async (page: Page, name: string): Promise<string> => {
  const programs: { id: string; name: string }[] = await ask(page, '/programs')
  return programs.find((program) => program.name === name)!.id
}

const day = (page: Page, week: number, weekday: number) => page.getByTestId(`day-${week}-${weekday}`)
const chips = (page: Page) => page.locator('[data-chip]')

/**
 * The week has to be on display already, since this does not turn the calendar.
 */
async function addToDay(page: Page, week: number, weekday: number, workout: string) {
  await day(page, week, weekday).getByRole('button', { name: 'Add to this day' }).click()
  await page.getByRole('combobox', { name: /^Workout from/ }).click()
  await page.getByRole('option', { name: workout }).click()
  await page.getByRole('button', { name: 'Add to Schedule' }).click()
}

test('a program is built before it is saved, and all of it is there after a reload', async ({ coach: page }) => {
  await page.goto('/program/new')
  await page.getByLabel('Program Name *').fill('Built Whole')
  // Closed, the dialog keeps the name: the program can take shape first.
  await page.keyboard.press('Escape')
  await page.getByRole('main').getByRole('button', { name: 'Expand sidebar' }).click()
  await page.getByRole('button', { name: 'Add Phase' }).click()
  await page.getByRole('button', { name: /^Phase 2 Week/ }).click()
  await page.getByRole('button', { name: 'Create New' }).click()
  await page.getByLabel('Workout Name').fill('Push')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Add Exercise Start' }).click()
  await page.getByPlaceholder(/Search exercises/).fill('Bench Press')
  await page.getByRole('button', { name: 'Add Bench Press', exact: true }).click()
  await expect(page.locator('[data-exercise-row-id]')).toHaveCount(1)

  await page.getByRole('button', { name: 'Program Calendar' }).click()
  // The calendar has to be turned before week 5, where the workout goes, can be reached.
  await page.getByRole('button', { name: 'Next weeks' }).click()
  await addToDay(page, 5, 0, 'Push')
  await chips(page)
    .first()
    .dragTo(day(page, 6, 2))
  await expect(day(page, 6, 2).locator('[data-chip]')).toHaveText('Push')
  // The undo takes back the move alone and not the adding before it. The checks after the reload
  // build on the workout being in week 5 again.
  await page.keyboard.press('Control+z')
  await expect(day(page, 5, 0).locator('[data-chip]')).toHaveText('Push')

  // A message needs a saved program. Until then it stays where it was written.
  await day(page, 5, 1).getByRole('button', { name: 'Add to this day' }).click()
  await page.getByText('Message', { exact: true }).click()
  await page.getByPlaceholder('Message content...').fill('Half way!')
  await page.getByRole('button', { name: 'Add to Schedule' }).click()
  await expect(page.getByText('Save the program first')).toBeVisible()
  await expect(page.getByPlaceholder('Message content...')).toHaveValue('Half way!')
  // There is text in the message, so cancelling asks for a confirmation before it is dropped.
  await page.getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('button', { name: 'Discard' }).click()

  // The copy takes the last edit along, although its autosave may still be waiting.
  await page.getByRole('button', { name: 'Actions for Phase 2' }).click()
  await page.getByRole('menuitem', { name: 'Duplicate' }).click()
  await expect(page.getByText('1 workout copied with its calendar.')).toBeVisible()
  await expect(page.locator('[data-exercise-row-id]')).toHaveCount(1)

  await page.getByRole('button', { name: 'Save Program' }).click()
  // The reload must wait for the address of the saved program, or it would load the page for a new
  // one.
  await expect(page).toHaveURL(/program\/edit/)
  await page.reload()
  await page.getByRole('button', { name: /^Phase 2 \(Copy\)/ }).click()
  await expect(page.locator('[data-exercise-row-id]')).toContainText('Bench Press')
  await page.getByRole('button', { name: 'Program Calendar' }).click()
  await page.getByRole('button', { name: 'Next weeks' }).click()
  await expect(day(page, 5, 0).locator('[data-chip]')).toHaveText('Push')
  await page.getByRole('button', { name: 'Next weeks' }).click()
  // The copy has the workout on the same weekday four weeks later: week 5 of the phase becomes
  // week 9.
  await expect(day(page, 9, 0).locator('[data-chip]')).toHaveText('Push')
})

test('a week gets values of its own by keyboard alone, and a refetch leaves them alone', async ({ coach: page }) => {
  await page.goto(`/program/edit/${await programIdOf(page, 'Upper Lower Build')}`)
  await page.getByRole('button', { name: 'Upper A actions' }).click()
  await page.getByRole('menuitem', { name: 'View Progressions' }).click()
  await page.getByRole('button', { name: /^Bench Press, week 1:/ }).focus()
  await page.keyboard.press('Enter')
  const box = page.getByTestId('week-box')
  await expect(box.getByLabel('Sets')).toBeFocused()
  // One above the upper limit, to bring up the message about the range.
  await page.keyboard.type('21')
  await expect(box.getByRole('alert')).toHaveText('From 1 to 20')
  // Enter normally goes on to the next week. With a value out of range it must stay at week 1.
  await page.keyboard.press('Enter')
  await expect(box).toContainText('week 1', { ignoreCase: true })
  await box.getByLabel('Sets').fill('6')
  await page.keyboard.press('Enter')
  await expect(box).toContainText('week 2', { ignoreCase: true })
  // No field is focused here on purpose: the keys reach the sets of week 2 only if the box has
  // moved the focus there by itself.
  await page.keyboard.type('7')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  await page.keyboard.type('3')
  await page.keyboard.press('Tab')
  // Closing the box must give the focus back to the cell of the week last edited, or the keyboard
  // would lose its place.
  await page.keyboard.press('Escape')
  await expect(page.getByRole('button', { name: /^Bench Press, week 2: 7×6-8/ })).toBeFocused()
  // The three are the 6 sets of week 1, the 7 sets of week 2 and the 3 typed further along in week
  // 2. The refused 21 does not count.
  await expect(page.getByTestId('unsaved-count')).toHaveText('3 unsaved changes')

  // Listening starts before the event that sets off the refetch, so that its reply cannot slip by.
  const refetch = page.waitForResponse((reply) => reply.url().includes('/progressions'))
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  // A refetch may also fail to come, so the wait ends after a second at the latest; either way the
  // count must not change.
  await Promise.race([refetch, page.waitForTimeout(1000)])
  await expect(page.getByTestId('unsaved-count')).toHaveText('3 unsaved changes')
  await page.keyboard.press('Control+z')
  await page.keyboard.press('Control+z')
  // Two steps back and one forward leave something unsaved, which the dialog must then report on
  // the way out.
  await page.keyboard.press('Control+Shift+z')
  await page.getByTestId('progressions-back').click()
  await expect(page.getByTestId('unsaved-changes-dialog')).toContainText('unsaved change')
  await page.getByTestId('unsaved-save-leave').click()
  await expect(page.getByTestId('progressions-view')).toBeHidden()
})

test('a copy is edited, reverted and discarded, and its source stays as it was', async ({ coach: page }) => {
  const id = await programIdOf(page, 'Full Body Foundations')
  // Puts the program and the workouts of its phases into one string. The lists keep the order of
  // the phases, so two states are equal only if content and order both are.
  const state = async () => {
    const program = await ask(page, `/programs/${id}`)
    const lists = await Promise.all(
      program.phases.map((phase: { id: string }) => ask(page, `/workout-sessions?program_phase_id=${phase.id}`)),
    )
    return JSON.stringify([program, lists])
  }
  const before = await state()
  const names = async () => (await ask(page, '/programs')).map((program: { name: string }) => program.name)

  await page.goto(`/program/edit/${id}`)
  // This edit is made on the source just before it is duplicated. The copy must take it along, and
  // the source must not keep it.
  await page.getByRole('textbox', { name: 'Phase name' }).fill('Renamed')
  await page.getByRole('button', { name: 'Program menu' }).click()
  await page.getByRole('menuitem', { name: 'Duplicate Program' }).click()
  await expect(page.getByRole('heading', { name: 'Full Body Foundations (Copy)' })).toBeVisible()
  await expect(page.getByRole('textbox', { name: 'Phase name' })).toHaveValue('Renamed')

  await page.getByLabel('Sets').first().fill('9')
  // Reverting waits until the edit is stored, so it has to undo more than what is on the screen.
  await expect(page.getByText('Saved', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: 'Revert' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Revert' }).click()
  // The revert goes back past the rename too, to the name that the phase has in the source.
  await expect(page.getByRole('textbox', { name: 'Phase name' })).toHaveValue('Learn')
  await page.getByRole('button', { name: 'Back to programs' }).click()
  await page.getByTestId('unsaved-discard').click()
  await expect(page).toHaveURL('/master-programs')
  // The copy may disappear a little after the page has changed, so the list is asked for
  // repeatedly.
  await expect.poll(names).not.toContain('Full Body Foundations (Copy)')
  expect(await state()).toBe(before)
})
