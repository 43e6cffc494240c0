/*
 * Takes one exercise from its creation to its deletion, then customises a platform exercise and
 * resets it. Requests are made to fail on the way, and the same button is pressed again, so the
 * editor must keep what was entered and finish the work without doubling it. The result counter of
 * the library is the measure for searches, filters and deletion.
 */
import type { Page } from '@playwright/test'
import { breakOnce, expect, loseAnswerOnce, test } from '../support/journey'

const CLIP = 'server/seed/exercises/clips/squat-side.mp4'

const shownCount = (page: Page) => page.getByTestId('exercise-result-count')

/**
 * The exact name keeps the menu of an exercise apart from those whose names merely contain it.
 */
async function choose(page: Page, exercise: string, action: string) {
  await page.getByRole('button', { name: `Actions for ${exercise}`, exact: true }).click()
  await page.getByRole('menuitem', { name: action }).click()
}

test('a coach makes an exercise, finds and plays it, and customises one of the platform, through failures', async ({
  coach,
}) => {
  await coach.goto('/exercise-library')
  const search = coach.getByPlaceholder('Search exercises or aliases...')
  await coach.getByRole('button', { name: 'Create Exercise' }).click()
  const editor = coach.getByRole('dialog')
  await editor.getByLabel('Exercise Name').fill('Garage Row')
  await editor.getByLabel('Also Known As').fill('Towel pull')
  await coach.keyboard.press('Enter')
  await editor.getByLabel('Video file').setInputFiles(CLIP)
  await expect(editor.getByText('squat-side.mp4')).toBeVisible()
  await editor.getByRole('button', { name: 'Classification' }).click()
  await editor.getByRole('checkbox', { name: 'Strength' }).click()
  await editor.getByPlaceholder('Add tags...').click()
  await coach.getByRole('option', { name: 'At home' }).click()

  // The exercise is stored, but the response never comes.
  await loseAnswerOnce(coach, /\/api\/exercises$/)
  await editor.getByRole('button', { name: 'Create Exercise' }).click()
  await expect(coach.getByText('Error', { exact: true })).toBeVisible()

  // The second press gets past the exercise itself and fails at its alias, so the third has to
  // finish something half done.
  await breakOnce(coach, 'POST', /\/exercise-aliases$/)
  await editor.getByRole('button', { name: 'Create Exercise' }).click()
  await expect(coach.getByText('Out of order')).toBeVisible()
  await editor.getByRole('button', { name: 'Create Exercise' }).click()
  await expect(coach.getByText('Garage Row has been added to your library')).toBeVisible()
  await expect(editor).toBeHidden()

  await search.fill('garage row')
  // A single result after three presses shows that the retries made no second Garage Row. The
  // search by alias below shows that the alias was stored in the end.
  await expect(shownCount(coach)).toHaveText('1')
  await search.fill('towel pull')
  await expect(shownCount(coach)).toHaveText('1')
  // The wait for the new page starts before the click and is awaited after it. Started later, it
  // could miss a page that has already opened.
  const player = coach.context().waitForEvent('page')
  await coach.getByRole('link', { name: 'Play video of Garage Row' }).click()
  const video = (await player).locator('video')
  // The duration is NaN until the browser has read the clip's metadata, and NaN is not greater
  // than 0, so the poll goes on until the video can really be read.
  await expect.poll(() => video.evaluate((clip: HTMLVideoElement) => clip.duration)).toBeGreaterThan(0)
  await (await player).close()

  // With the search emptied, the tag alone decides the count: 3 with Garage Row, 2 after its
  // deletion.
  await search.fill('')
  await coach.getByRole('button', { name: 'Filters' }).click()
  await coach.getByRole('button', { name: 'Tags' }).click()
  await coach.getByRole('button', { name: 'At home' }).click()
  await coach.keyboard.press('Escape')
  await expect(shownCount(coach)).toHaveText('3')
  await choose(coach, 'Garage Row', 'Delete')
  await coach.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  await expect(shownCount(coach)).toHaveText('2')
  await coach.getByRole('button', { name: 'Remove filter At home' }).click()

  await search.fill('πιέσεις πάγκου')
  await breakOnce(coach, 'PUT', /\/override$/)
  await choose(coach, 'Bench Press', 'Customize')
  await editor.getByLabel('Instructions').fill('As we practised it.')
  await editor.getByRole('button', { name: 'Save Customizations' }).click()
  await expect(coach.getByText('Out of order')).toBeVisible()
  // The dialog is still open after the failed save, so the same instructions are sent again
  // without being retyped.
  await editor.getByRole('button', { name: 'Save Customizations' }).click()
  await expect(coach.getByText('Customized', { exact: true })).toBeVisible()
  await choose(coach, 'Bench Press', 'Reset to Platform')
  await coach.getByRole('button', { name: 'Reset to Defaults' }).click()
  await expect(coach.getByText('Customized', { exact: true })).toBeHidden()
})
