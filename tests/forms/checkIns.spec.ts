/*
 * Walks one coach through the check-in inbox, from the dashboard and back to it. The locators at
 * the top are looked up afresh at each use, so they follow the page as check-ins open and close.
 * Two values carry the story: the number waiting at the start, which later steps expect one and
 * then two lower, and the name of the second check-in, which is opened next and then found among
 * the done ones.
 */
import { breakOnce, expect, test } from '../support/journey'

test('a coach works through the check-ins: notes one down, closes one, answers one', async ({ coach }) => {
  const badge = (count: number) => coach.getByRole('link', { name: `Check-ins ${count}` })
  const toAnswer = coach.getByRole('list', { name: 'Check-ins to answer' }).getByRole('listitem')
  const opened = coach.getByRole('article')
  const openedName = opened.getByRole('heading', { level: 2 })
  const note = opened.getByRole('textbox', { name: 'Check-in note' })

  const day = coach.getByRole('region', { name: 'Your day' })
  await day.getByRole('button', { name: /^Check-ins/ }).click()
  await coach.getByRole('button', { name: 'Review', exact: true }).first().click()
  await expect(opened).toBeVisible()
  // Reading a count does not wait for the list, so this comes after the opened check-in is
  // visible.
  const count = await toAnswer.count()
  await expect(badge(count)).toBeVisible()

  // What was typed waits while the coach looks at another check-in, and when it can't be saved.
  await toAnswer.first().getByRole('button').first().click()
  await opened.getByRole('button', { name: /^Note the answer to How was your energy/ }).click()
  await expect(note).toHaveValue(/energy.*: \d/)
  // Keys go to whatever has the focus, so the button must also have put the cursor at the end of
  // the note.
  await coach.keyboard.type(', ask why')
  await toAnswer.nth(1).getByRole('button').first().click()
  await expect(note).toBeHidden()
  const next = await openedName.innerText()
  await toAnswer.first().getByRole('button').first().click()
  await expect(note).toHaveValue(/, ask why$/)
  await breakOnce(coach, 'PUT', /\/note$/)
  await opened.getByRole('button', { name: 'Save note' }).click()
  await expect(coach.getByText('The note could not be saved.')).toBeVisible()
  // The second click sends the text that the failed save left in the field.
  await opened.getByRole('button', { name: 'Save note' }).click()
  await expect(note).toBeHidden()
  await expect(opened.getByText(/, ask why$/)).toBeVisible()

  // The one below takes the place of the one that is closed.
  await opened.getByRole('button', { name: 'Mark Reviewed' }).click()
  await expect(toAnswer).toHaveCount(count - 1)
  await expect(badge(count - 1)).toBeVisible()
  await expect(openedName).toHaveText(next)

  await opened.getByRole('link', { name: 'Reply' }).click()
  await coach.getByRole('textbox', { name: 'Message' }).fill('Keep it up!')
  await coach.keyboard.press('Enter')
  await coach.getByRole('button', { name: 'Done', exact: true }).click()
  await expect(coach).toHaveURL('/check-ins?tab=inbox')
  // With 5 waiting at first, closing one leaves 4 and the reply leaves 3.
  await expect(toAnswer).toHaveCount(count - 2)
  await coach.getByRole('tab', { name: /^Done/ }).click()
  await coach.getByRole('searchbox').fill(next)
  // The cached list shows first, without the check-in that was just answered.
  await expect(async () => {
    // A click on an outdated row opens the wrong check-in. The short wait below ends that attempt,
    // and the block clicks again on the list as it is then.
    await coach.getByRole('list', { name: 'Check-ins done' }).getByRole('button').first().click()
    await expect(opened.getByText('Keep it up!')).toBeVisible({ timeout: 3000 })
  }).toPass()

  await coach.getByRole('link', { name: 'Dashboard' }).click()
  await expect(day.getByRole('button', { name: /^Check-ins/ })).toContainText(`${count - 2} to review`)
})
