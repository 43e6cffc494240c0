// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { ANNAS_TIME_ZONE, network, practice, renderWithServer } from '@/testing/renderWithServer'
import { pauses } from '../../../server/rooms/client/pauses'
import { targetVersions } from '../../../server/rooms/goals/targets'
import { foodLogs } from '../../../server/rooms/nutrition-center'
import { NutritionCenterLoader } from './NutritionCenterLoader'
import { NutritionWidget } from './NutritionWidget'

/**
 * Taken in Anna's time zone, so that the seeded days match hers even when the machine's date
 * differs.
 */
const today = clientLocalDate(ANNAS_TIME_ZONE)

/** Anna has eaten 2,100 calories a day for two weeks, and today perhaps only breakfast. */
function practiceWithFood(todaysKcal = 2100) {
  const made = practice()
  // Today is 0 and the oldest day 13: one entry on each of fourteen days, which the averages, the
  // "×14" and the streaks below count on.
  for (let back = 0; back < 14; back++) {
    made.store.insert(foodLogs, {
      org_id: made.orgId,
      client_id: made.anna.id,
      logged_date: shiftIsoDate(today, -back),
      logged_time: '12:00',
      food_name: 'Rice',
      quantity_grams: 300,
      meal_slot: 'lunch',
      nutrients_snapshot_json: { kcal: back === 0 ? todaysKcal : 2100, protein: 100, carbs: 200, fat: 50, fiber: 20 },
    } as never)
  }
  return made
}

// What reads as an answer where none was given.
const READS = [
  {
    pattern: 'GET /clients/:id/effective-metrics',
    says: 'What the client ate could not be loaded',
    not: 'Nothing to note.',
  },
  {
    pattern: 'GET /clients/:id/targets',
    says: 'What the client ate could not be loaded',
    not: 'no calorie goal',
  },
  {
    pattern: 'GET /clients/:id/food-logs',
    says: 'The food diary could not be loaded',
    not: 'Nothing needs attention in this period.',
  },
  {
    pattern: 'GET /clients/:id/workout-logs',
    says: 'The workouts could not be loaded',
    not: 'Logs on rest days only, nothing to compare yet.',
  },
  { pattern: 'GET /clients/:id/week-stats', says: 'The weights could not be loaded', not: /needs 4 full weeks/ },
] as const

// For each read, the failure must be told and the text that would pass for a real answer must be
// absent. After the repair the same page has to recover through its own buttons, without being
// rendered again.
test.each(READS)('a failed $pattern says so in its place, and comes back', async ({ pattern, says, not }) => {
  const { owner, anna, orgId } = practiceWithFood()
  // The returned function ends the failure; until it is called, trying again fails too.
  const mend = network.fail(pattern)
  await renderWithServer(owner, <NutritionCenterLoader clientId={anna.id} orgId={orgId} />)
  const user = userEvent.setup()
  expect((await screen.findAllByText(says, {}, { timeout: 10_000 })).length).toBeGreaterThan(0)
  expect(screen.queryByText(not)).toBeNull()
  // Chosen while the read still fails, so that the last check can show that recovering doesn't
  // reset it.
  await user.click(screen.getByRole('button', { name: '4 weeks' }))
  mend()
  // The diary of the week and that of the period are read apart.
  await waitFor(async () => {
    // Each pass presses the first button that is left and then expects no message. A failed
    // expectation makes waitFor run the pass again, so several failed places are retried one after
    // another.
    const [again] = screen.queryAllByRole('button', { name: 'Try again' })
    if (again) await user.click(again)
    expect(screen.queryAllByText(says)).toEqual([])
  })
  expect(within(await screen.findByTestId('nc-avg-calories')).getByText('2,100')).toBeTruthy()
  expect(await within(await screen.findByTestId('nc-what-they-eat')).findByText('×14')).toBeTruthy()
  expect(screen.getByTestId('nc-across-weeks').dataset.weeks, 'what the coach chose stays').toBe('4')
})

test('after breakfast nothing is off target yet, and the days in a row stand', async () => {
  const { owner, anna, store, orgId } = practiceWithFood(400)
  // Starts before the oldest log, 13 days back, so that every seeded day has a goal to be judged
  // by.
  store.insert(targetVersions, {
    client_id: anna.id,
    org_id: orgId,
    kind: 'nutrition',
    effective_date: shiftIsoDate(today, -30),
    values: { calories: 2100 },
    source: 'initial',
    created_at: `${shiftIsoDate(today, -30)}T08:00:00Z`,
  } as never)
  await renderWithServer(owner, <NutritionWidget clientId={anna.id} size="L" />)
  const squareOf = (day: string) =>
    screen.getByTestId('nutrition-30-grid').querySelector<HTMLElement>(`[data-date="${day}"]`)!.dataset.status
  // 400 of 2,100 calories leaves today open instead of missed, while yesterday's 2,100 is a hit.
  await waitFor(() => expect([squareOf(today), squareOf(shiftIsoDate(today, -1))]).toEqual(['open', 'hit']))
  // Fourteen days have food. Today is still open, so it neither counts nor breaks the row, and 13
  // are left.
  expect(screen.getByTestId('nutrition-streak').textContent).toContain('13d streak')
  expect(screen.getByTestId(`nutrition-day-value-${today}`).className).toContain('text-muted-foreground')
})

test('a pause without food breaks no streak', async () => {
  const { owner, anna, orgId, store } = practiceWithFood()
  await owner.post(`/clients/${anna.id}/nutrition-goal`, { level: 'calories', mode: 'grams', calories: 2100 })
  const goal = store.first(targetVersions, { client_id: anna.id })!
  // Moved back to before the oldest log, so that the goal covers all the days with food.
  store.update(targetVersions, goal.id, { effective_date: shiftIsoDate(today, -20) })
  const day = (back: number) => shiftIsoDate(today, -back)
  // Empties two days in the middle of the row; the pause inserted next covers exactly these two.
  for (const log of store.list(foodLogs, { logged_date: [day(4), day(5)] })) store.remove(foodLogs, log.id)
  store.insert(pauses, { org_id: orgId, client_id: anna.id, from: day(5), until: day(4) })
  await renderWithServer(owner, <NutritionWidget clientId={anna.id} />)
  // Today and the three days before it make 4, days 6 to 13 back make 8: 12 together. The paused
  // days are passed over, not counted.
  expect((await screen.findByTestId('nutrition-streak')).textContent).toContain('12d streak')
})

test('the Nutrition Center judges each day by its own goal, so it can do without the current one', async () => {
  const { owner, anna, orgId } = practiceWithFood()
  // Left failing to the end, so the average below must come about without this read.
  network.fail('GET /clients/:id/nutrition-goal')
  await renderWithServer(owner, <NutritionCenterLoader clientId={anna.id} orgId={orgId} />)
  expect(within(await screen.findByTestId('nc-avg-calories', {}, { timeout: 10_000 })).getByText('2,100')).toBeTruthy()
  // Asked only once the average is there; on a page still loading, the absence of a message would
  // prove nothing.
  expect(screen.queryByText(/could not be loaded/)).toBeNull()
})

test('the nutrition card tells a failure from a client without a goal', async () => {
  // Neither food nor a goal is seeded, so "No nutrition goal" is the true answer here, but it may
  // be given only after the read has succeeded.
  const { owner, anna } = practice()
  const mend = network.fail('GET /clients/:id/nutrition-goal')
  await renderWithServer(owner, <NutritionWidget clientId={anna.id} />)
  await screen.findByText('The nutrition could not be loaded', {}, { timeout: 10_000 })
  mend()
  await userEvent.setup().click(screen.getByRole('button', { name: 'Try again' }))
  expect(await screen.findByText(/^No nutrition goal\. Set one/)).toBeTruthy()
})

test('the card reports the week it shows, from the first drawing on', async () => {
  const { owner, anna } = practiceWithFood()
  const weeks: string[] = []
  await renderWithServer(
    owner,
    <NutritionWidget clientId={anna.id} size="S" onWeekChange={(week) => weeks.push(week)} />,
  )
  const user = userEvent.setup()
  await screen.findByText('2,100 kcal avg', {}, { timeout: 10_000 })
  await user.click(screen.getByRole('button', { name: 'Previous week' }))
  // Comparing the whole list demands exactly two reports: the week of the first drawing, and the
  // one seven days earlier after the click. A week reported twice would fail.
  expect(weeks).toEqual([weeks[0], shiftIsoDate(weeks[0]!, -7)])
  expect(screen.getByTestId('nutrition-widget').dataset.weekStart).toBe(weeks[1])
  // The smallest card leaves out fibre, days and calendar.
  for (const part of ['nutrition-macro-fiber', 'nutrition-days-box', 'nutrition-30-days']) {
    expect(screen.queryByTestId(part)).toBeNull()
  }
})
