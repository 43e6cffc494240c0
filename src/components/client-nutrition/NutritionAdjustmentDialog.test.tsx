// @vitest-environment jsdom
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { deleteStrategyWithUndo } from '@/hooks/client-nutrition/strategyDeletions'
import { flushEverything } from '@/lib/base/saveChain'
import { network, practice, renderWithServer } from '@/testing/renderWithServer'
import { NutritionAdjustmentDialog } from './NutritionAdjustmentDialog'

/** A client with a goal and a plan of one day, and the dialog open. */
async function openDialog() {
  // Everything goes through the server's own routes before the dialog is rendered: first the goal,
  // then the plan, then the call that makes this plan the main one. The plan's single day has the
  // id 'training', by which the tests below recognise it among copied days.
  const people = practice()
  const { owner, anna, orgId } = people
  const goal = { level: 'full_macros', mode: 'grams', protein: 150, carbs: 230, fats: 80, fiber: 30 }
  await owner.post(`/clients/${anna.id}/nutrition-goal`, goal)
  const day = { id: 'training', name: 'Training day', meals: [] }
  const content_json = { days: [day] }
  const body = { name: 'Cut', plan_type: 'structured', content_json, fiber: 30 }
  const plan = (await owner.post(`/clients/${anna.id}/nutrition-plans`, body)).data
  await owner.post(`/client-nutrition-plans/${plan.id}/set-main`)
  // The open prop stays true, so this mock only takes the calls. No test in here closes the dialog
  // through it.
  const onOpenChange = vi.fn()
  await renderWithServer(
    owner,
    <NutritionAdjustmentDialog open clientId={anna.id} orgId={orgId} clientName="Anna" onOpenChange={onOpenChange} />,
  )
  // Each call reads strategies, scheduled rows and plans from the server again. Expectations on it
  // therefore check what was saved, not what the dialog shows, and a result kept from before a
  // save is out of date.
  const stored = async () => ({
    strategies: (await owner.get(`/diet-strategies?client_id=${anna.id}`)).data,
    rows: (await owner.get(`/strategy-schedule?client_id=${anna.id}`)).data,
    plans: (await owner.get(`/clients/${anna.id}/nutrition-plans`)).data,
  })
  return { ...people, stored }
}

/**
 * Waits for the element before it clicks, so a press that follows a save also waits until the view
 * with that element has come back.
 */
const press = async (testId: string) => fireEvent.click(await screen.findByTestId(testId))

/** Radix opens a select on a press of the pointer; the keyboard does without one. */
async function choose(testId: string, option: string | RegExp) {
  // The options exist only once the select is open, hence the second wait. A string has to match
  // the whole name of the option, a pattern only part of it.
  fireEvent.keyDown(await screen.findByTestId(testId), { key: 'Enter' })
  fireEvent.click(await screen.findByRole('option', { name: option }))
}

/** A day of the next month. */
function pickDay() {
  // Going one month on keeps the 15th in the future on whatever day the tests run, and every month
  // has a 15th. The pattern fits button names made of a weekday, the day, a month and a year.
  fireEvent.click(screen.getByRole('button', { name: 'Next month' }))
  fireEvent.click(within(screen.getByRole('dialog')).getAllByRole('button', { name: /^\w+, 15 \w+ \d+$/ })[0]!)
}

test('a save that breaks off at any step goes on with the same refeed and the same copied day', async () => {
  const { stored } = await openDialog()
  await press('strategy-add-refeed')
  await press('strategy-save')
  expect(await screen.findByText('No dates selected')).toBeTruthy()
  pickDay()
  await press('strategy-save')
  expect(await screen.findByText('Calories needed')).toBeTruthy()
  // 150 g protein, 80 g fat and 200 g carbs without the 30 g fiber make 600 + 720 + 800 = 2120
  // kcal. Typing 2,520 adds 400 kcal, which is 100 g of carbs. The line on screen counts fiber
  // among the carbs, so it goes from 230 to 330 g.
  fireEvent.change(screen.getByTestId('strategy-kcal'), { target: { value: '2,520' } })
  expect(screen.getByTestId('strategy-kcal-line').textContent).toContain('+400 kcal vs the goal → carbs 230 → 330 g')
  await choose('strategy-meal-plan', 'A copy of Training day to edit')

  // One request fails per pass, and its own message proves that the save got as far as that
  // request. The form stays open in between, so every further press goes on from what the passes
  // before have already stored.
  for (const [request, words] of [
    ['PATCH /client-nutrition-plans/:id', /Failed to update nutrition plan/],
    ['POST /diet-strategies', /Failed to save strategy/],
    ['PUT /diet-strategies/:id/schedule', /Failed to schedule strategy/],
  ] as const) {
    const restore = network.fail(request)
    await press('strategy-save')
    expect(await screen.findByText(words)).toBeTruthy()
    // Has to come before the next pass, or the same request would fail again and the next message
    // would never appear.
    restore()
  }
  await press('strategy-save')
  expect(await screen.findByText('“Refeed” added to Cut.')).toBeTruthy()

  const { strategies, rows, plans } = await stored()
  // Matching against an array also checks its length, so four presses of save must have left
  // exactly one strategy. Its carbs are stored without fiber: 330 g on screen less 30 g gives 300.
  expect(strategies).toMatchObject([{ calories: 2520, protein: 150, carbs: 300, fats: 80, owns_plan_copy: true }])
  expect(rows).toHaveLength(1)
  // The copied day and the strategy point at each other, by strategyId and plan_day_id. A second
  // copy from a repeated save would make this list too long.
  expect(plans[0].content_json.days).toMatchObject([
    { id: 'training' },
    { id: strategies[0].plan_day_id, strategyId: strategies[0].id, copiedFrom: 'Training day' },
  ])

  // Going back to the usual plan has to take the copied day out of the plan and clear both fields
  // of the strategy that refer to it.
  await press('strategy-row')
  await choose('strategy-meal-plan', /^Cut, as usual/)
  await press('strategy-save')
  expect(await screen.findByText('Updated')).toBeTruthy()
  expect((await stored()).plans[0].content_json.days).toMatchObject([{ id: 'training' }])
  expect((await stored()).strategies).toMatchObject([{ plan_day_id: null, owns_plan_copy: false }])
})

test('days that a colleague gives a refeed meanwhile outlive an edit of its calories or of other days', async () => {
  const { owner, stored } = await openDialog()
  await press('strategy-add-refeed')
  pickDay()
  fireEvent.change(screen.getByTestId('strategy-kcal'), { target: { value: '2520' } })
  await press('strategy-save')
  await press('strategy-row')
  // ISO dates sort as text in the order of the calendar, so the comparisons below don't depend on
  // the order in which the server returns the rows.
  const days = async () => (await stored()).rows.map((row: { scheduled_date: string }) => row.scheduled_date).sort()
  const [first] = await days()
  const on = (scheduled_date: string) => ({ scheduled_date, is_recurring: false })
  const { id } = (await stored()).strategies[0]
  // The first eight characters are year, month and hyphens, so '20' makes it the 20th of the same
  // month.
  const added = `${first.slice(0, 8)}20`
  // The form was opened just before and knows only the 15th. If a save of the calories sent its
  // days along, the 20th added here would be lost.
  await owner.put(`/diet-strategies/${id}/schedule`, { rows: [on(first), on(added)] })

  fireEvent.change(await screen.findByTestId('strategy-kcal'), { target: { value: '2600' } })
  await press('strategy-save')
  await waitFor(async () => expect((await stored()).strategies).toMatchObject([{ calories: 2600 }]))
  await press('strategy-row')
  expect(await days()).toEqual([first, added])
  // Now the colleague drops the 15th and adds the 21st while the form is open, and the coach adds
  // the 22nd. Only the coach's own change may be applied to the stored days: 20, 21 and 22 remain,
  // and the 15th must not come back.
  await owner.put(`/diet-strategies/${id}/schedule`, { rows: [on(added), on(`${first.slice(0, 8)}21`)] })
  fireEvent.click(within(screen.getByRole('dialog')).getAllByRole('button', { name: /^\w+, 22 \w+ \d+$/ })[0]!)
  await press('strategy-save')
  await waitFor(async () => expect(await days()).toEqual([20, 21, 22].map((day) => `${first.slice(0, 8)}${day}`)))
})

test('a diet break has a plan of its own, which never becomes the main one and goes with the break', async () => {
  const { stored } = await openDialog()
  await press('strategy-add-diet_break')
  pickDay()
  fireEvent.change(screen.getByTestId('strategy-kcal'), { target: { value: '2600' } })
  fireEvent.click(screen.getByRole('button', { name: 'Change' }))
  const protein = screen.getByLabelText<HTMLInputElement>('Prot')
  fireEvent.change(protein, { target: { value: '152,5' } })
  fireEvent.blur(protein)
  // Read after the blur, when the field has settled on its final text. Had it kept the comma,
  // Number would give NaN and the comparison with the stored grams would fail.
  const shownProtein = Number(protein.value)
  await choose('strategy-meal-plan', 'A copy of Cut to edit')
  await press('strategy-save')
  expect(await screen.findByText('A copy of Cut is ready to edit.')).toBeTruthy()
  const { rows, plans, strategies } = await stored()
  // A single picked day gives a diet break of 14 scheduled days, where the refeed above got one.
  expect(rows).toHaveLength(14)
  expect(strategies, 'whole grams, as the field says').toMatchObject([{ protein: shownProtein }])
  // Found by the id that the strategy keeps in override_plan_id. A diet break copies the whole
  // plan, while a refeed copies one day inside it.
  expect(plans.find((plan: { id: string }) => plan.id === strategies[0].override_plan_id)).toMatchObject({
    name: 'Diet Break - Cut',
    plan_category: 'override',
    status: 'inactive',
    is_main: false,
    calories: 2600,
    fiber: 30,
  })

  await press('strategy-row')
  await press('strategy-delete')
  expect(await screen.findByText('Its copied plan is deleted too.')).toBeTruthy()
  expect(screen.queryByTestId('strategy-row')).toBeNull()
  fireEvent.click(screen.getByRole('button', { name: 'Undo' }))
  await press('strategy-row')
  await press('strategy-delete')
  // The second deletion has left the list but not the server, because it is held back as long as
  // Undo is on offer.
  expect((await stored()).strategies).toHaveLength(1)
  // Closing the page ends the time in which it can be taken back.
  window.dispatchEvent(new Event('pagehide'))
  await waitFor(async () =>
    expect(await stored()).toMatchObject({ strategies: [], rows: [], plans: [{ name: 'Cut' }] }),
  )
})

test('a deletion that could still be undone goes out before the session ends', async () => {
  const { owner, anna, stored } = await openDialog()
  const refeed = { client_id: anna.id, strategy_type: 'refeed', name: 'Refeed', calories: 2500 }
  // Called without the dialog, so the pending deletion has to reach the server with no component
  // on the page to send it.
  deleteStrategyWithUndo((await owner.post('/diet-strategies', refeed)).data)
  expect((await stored()).strategies).toHaveLength(1)
  await flushEverything()
  expect((await stored()).strategies).toEqual([])
})

test('without a goal nothing can be added, and what could not be loaded does not read as empty', async () => {
  const { owner, anna, orgId } = practice()
  // This client has no goal and no plan. The failure must be set before rendering, since the
  // dialog asks for the strategies at once.
  const restore = network.fail('GET /diet-strategies')
  await renderWithServer(
    owner,
    <NutritionAdjustmentDialog open clientId={anna.id} orgId={orgId} clientName="Anna" onOpenChange={() => {}} />,
  )
  const retry = await screen.findByRole('button', { name: 'Try again' })
  expect(screen.queryByText(/Nothing scheduled/)).toBeNull()
  // The request has to work again before the click, or the retry would end in the same failure.
  // After it the empty list may say so, and adding stays disabled for want of a goal.
  restore()
  fireEvent.click(retry)
  expect(await screen.findByText('Set a nutrition goal first.')).toBeTruthy()
  expect(screen.getByText(/Nothing scheduled/)).toBeTruthy()
  expect(screen.getByTestId('strategy-add-refeed')).toHaveProperty('disabled', true)
})
