/*
 * Tests the form builder with mouse, keyboard and touch. The desktop tests begin with an empty
 * form made through the API, while the phone test uses a form that is already there. After each
 * move the order is polled from the page, and the first test also compares it with what the API
 * has stored. Dragging is done with raw pointer or touch events, so positions and pauses matter.
 */
import type { Locator, Page } from '@playwright/test'
import { ask, expect, signIn, test } from '../support/journey'

const questions = (page: Page) => page.locator('[data-field-id]')
const question = (page: Page, text: string) => questions(page).filter({ hasText: text })
/**
 * Reads only the first child of the question's button, so that other text inside the button
 * doesn't mix with the question. A row without such a button gives undefined and doesn't throw.
 */
const textsOf = (page: Page) =>
  questions(page).evaluateAll((all) => all.map((one) => one.querySelector('[aria-pressed]')?.firstChild?.textContent))

/** Drags with the mouse to the upper or lower part of a target. */
async function drag(page: Page, from: Locator, to: Locator, part: 'top' | 'bottom' | 'middle' = 'middle') {
  await from.hover()
  await page.mouse.down()
  // Measured after the button is down, because hovering may have scrolled the page.
  const box = (await to.boundingBox())!
  // For a box at 100 with a height of 80, top gives 106, middle 140 and bottom 174.
  const y = box.y + { top: 6, middle: box.height / 2, bottom: box.height - 6 }[part]
  // Comes to rest 12 pixels above the goal first and then moves on to it, so the target gets
  // several moves before the release.
  await page.mouse.move(box.x + box.width / 2, y - 12, { steps: 6 })
  await page.mouse.move(box.x + box.width / 2, y, { steps: 3 })
  await page.mouse.up()
}

async function openNewForm(page: Page) {
  // The organisation is taken from the first form of the account, so at least one form has to
  // exist.
  const [{ org_id }] = await ask(page, '/forms')
  const form = await ask(page, '/forms', 'POST', {
    org_id,
    name: 'Monday check-in',
    category: 'check_in',
    fields_json: [],
  })
  await page.goto(`/forms/${form.id}/builder`)
  return form.id as string
}

test('a coach drags a form of two steps together, and it stands as saved', async ({ coach }) => {
  const id = await openNewForm(coach)
  const tile = (name: string) => coach.getByRole('button', { name, exact: true })
  const text = coach.getByRole('textbox', { name: 'Question text' })
  // Looks the handle up by the question's text, so it still fits after the question has changed
  // its place.
  const handle = (of: string) => question(coach, of).getByRole('button', { name: /^Drag question/ })

  await tile('Short text').click()
  // The typing below goes to whatever has the focus, so the new question's field must have it
  // first.
  await expect(text).toBeFocused()
  await coach.keyboard.type('How was your week?')
  await drag(coach, tile('Scale'), question(coach, 'How was your week?'), 'top')
  await expect(text).toBeFocused()
  await coach.keyboard.type('How hungry were you?')
  await expect.poll(() => textsOf(coach)).toEqual(['How hungry were you?', 'How was your week?'])

  await drag(coach, handle('How hungry'), question(coach, 'How was your week?'), 'bottom')
  await expect.poll(() => textsOf(coach)).toEqual(['How was your week?', 'How hungry were you?'])
  // Put down where it was taken up, nothing moves; neither does a slip of the hand on a tile add anything.
  await drag(coach, handle('How was your week?'), question(coach, 'How was your week?'))
  await drag(coach, tile('Date'), tile('Date'))
  await expect.poll(() => textsOf(coach)).toEqual(['How was your week?', 'How hungry were you?'])

  await coach.getByRole('button', { name: 'Split into steps' }).click()
  await coach.getByRole('button', { name: 'Step', exact: true }).click()
  // Step 1 has to be the open one, as the question to be dragged lies there. Number and name may
  // be joined with or without a space.
  await coach.getByRole('button', { name: /^1 ?Step 1$/ }).click()
  await drag(coach, handle('How hungry'), coach.getByRole('button', { name: /^2 ?Step 2$/ }))
  await expect.poll(() => textsOf(coach)).toEqual(['How was your week?'])

  await coach.getByRole('button', { name: 'Save', exact: true }).click()
  await expect(coach.getByText('Form saved')).toBeVisible()
  const { fields_json: saved } = await ask(coach, `/forms/${id}`)
  const labelOf = (fieldId: string) => saved.fields.find((field: { id: string }) => field.id === fieldId).label
  // Follows the stored form from step to sections, from sections to item ids, and from these to
  // labels. The result is one list of question texts for each step, which also proves their order.
  const inStep = (step: { sectionIds: string[] }) =>
    step.sectionIds.flatMap((sectionId) =>
      saved.sections.find((section: { id: string }) => section.id === sectionId).itemIds.map(labelOf),
    )
  expect(saved.steps.map(inStep)).toEqual([['How was your week?'], ['How hungry were you?']])
})

test('with the keyboard alone a question is added, moved and edited', async ({ coach }) => {
  await openNewForm(coach)
  await coach.getByRole('searchbox').focus()
  await coach.keyboard.type('First one?')
  await coach.keyboard.press('Enter')
  // Nothing is focused again here: after Enter the focus must be ready for the next question, or
  // this text would be lost.
  await coach.keyboard.type('Second one?')
  await coach.keyboard.press('Enter')
  await expect.poll(() => textsOf(coach)).toEqual(['First one?', 'Second one?'])

  const handle = question(coach, 'Second one?').getByRole('button', { name: /^Drag question/ })
  await handle.focus()
  await coach.keyboard.press('Alt+ArrowUp')
  await expect.poll(() => textsOf(coach)).toEqual(['Second one?', 'First one?'])
  // The handle must keep the focus through the move, so that a further key press moves the same
  // question on.
  await expect(handle).toBeFocused()

  await coach.getByRole('button', { name: 'First one?', exact: true }).focus()
  await coach.keyboard.press('Enter')
  await expect(coach.getByRole('textbox', { name: 'Question text' })).toBeFocused()
  // Puts the cursor at the end, so that the typed words are added to the question and don't land
  // in front of it or inside it.
  await coach.keyboard.press('End')
  await coach.keyboard.type(' Really?')
  await expect.poll(() => textsOf(coach)).toEqual(['Second one?', 'First one? Really?'])
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

  test('a question is dragged by press and hold', async ({ page }) => {
    await signIn(page)
    const [form] = (await ask(page, '/forms')).filter((one: { name: string }) => one.name === 'Weekly Check-in')
    await page.goto(`/forms/${form.id}/builder`)
    const rows = page.getByTestId('mobile-form-question-row')
    const names = () => rows.evaluateAll((all) => all.map((row) => row.getAttribute('data-field-id')))
    await expect(rows.nth(2)).toBeVisible()
    const before = await names()

    // Touches go through the browser's own protocol, because a press that is held and then moved
    // is more than a tap. This works in Chromium only.
    const finger = await page.context().newCDPSession(page)
    const touch = (type: string, x = 0, y = 0) =>
      finger.send('Input.dispatchTouchEvent', {
        type: type as 'touchStart',
        touchPoints: type === 'touchEnd' ? [] : [{ x, y }],
      })
    const from = (await rows.nth(0).boundingBox())!
    const to = (await rows.nth(2).boundingBox())!
    await touch('touchStart', from.x + 12, from.y + 20)
    // The chip tells that the question has been lifted.
    await expect(page.getByText('Body weight')).toHaveCount(2)
    for (const share of [0.3, 0.6, 0.9, 1]) {
      // The last share ends 8 pixels above the lower edge of the third row. With the first row at
      // 200 and the third at 400 and 60 high, the finger goes from 220 to 452, by way of 289.6 at
      // the share of 0.3.
      await touch('touchMove', from.x + 14, from.y + 20 + (to.y + to.height - 8 - from.y - 20) * share)
    }
    await expect(page.locator('[data-drop-line]')).toBeVisible()
    await touch('touchEnd')
    // The first question lands behind the third and the rest stay as they were: a, b, c, d becomes
    // b, c, a, d.
    await expect.poll(names).toEqual([before[1], before[2], before[0], ...before.slice(3)])
  })
})
