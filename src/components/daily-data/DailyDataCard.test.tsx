// @vitest-environment jsdom
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, onTestFinished, test, vi } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { metricFieldFromCatalog } from '@/lib/daily-data/dailyLog'
import { weekStartKey } from '@/lib/training-log/weeks'
import { ANNAS_TIME_ZONE, network, practice, renderWithServer } from '@/testing/renderWithServer'
import { clients } from '../../../server/accounts'
import { DailyDataCard } from './DailyDataCard'

/**
 * Worked out once, when the module loads, so the dates stored by openCard and those expected by
 * the tests agree. It doesn't follow a clock that is faked later, which is why the test with a
 * fixed time expects a literal date.
 */
const today = clientLocalDate(ANNAS_TIME_ZONE)
/**
 * Builds questions from catalogue keys, numbered by their place in the call. The non-null
 * assertion takes for granted that each key is in the catalogue.
 */
const questions = (...keys: string[]) => keys.map((key, index) => metricFieldFromCatalog(key, index)!)

/**
 * Gives Anna two questions and three energy answers, then renders the card as owner. The change
 * callback runs after that setup and before the render, so what it writes replaces the defaults
 * and is there for the card's first load.
 */
async function openCard(change: (people: ReturnType<typeof practice>) => unknown = () => {}) {
  const people = practice()
  const { owner, anna, orgId } = people
  const client = `/clients/${anna.id}`
  await owner.put(`${client}/daily-log-config`, { fields_json: questions('sys-energy', 'sys-steps') })
  // The offsets are days: energy is 6 today, 7 days ago and 14 days ago, so the current week and
  // the two before it hold one answer each.
  const entries = [0, 7, 14].map((weeks) => ({
    metric_key: 'sys-energy',
    recorded_date: shiftIsoDate(today, -weeks),
    value: 6,
    source_type: 'daily_log',
  }))
  await owner.post(`${client}/metric-entries/upsert`, { entries })
  await change(people)
  await renderWithServer(owner, <DailyDataCard clientId={anna.id} orgId={orgId} />)
  return { ...people, client, user: userEvent.setup(), layout: `${client}/daily-data-layout` }
}

/**
 * Looks the table up anew on each call and waits until it is there, so tests don't hold on to an
 * element that a render has replaced.
 */
const table = () => screen.findByTestId('dd-table-week')

// Follows one layout through its stages: Anna's own, the default, undone, reset and undone again.
// The server's copy is read back at each stage, because the screen alone wouldn't show what was
// stored.
test('hiding a column gives the client columns of their own, which can become the default', async () => {
  const { user, owner, boris, layout } = await openCard()
  await table()
  await user.click(screen.getByTestId('dd-columns-button'))
  await user.click(await screen.findByTestId('dd-switch-sys-energy'))
  expect(await screen.findByText('Saved for Anna only. Your default stays as it is.')).toBeTruthy()
  expect(screen.queryByRole('button', { name: /^Energy/ })).toBeNull()
  expect((await owner.get(layout)).data.client.hidden).toContain('sys-energy')

  // Two quick changes build on each other.
  await user.click(screen.getByTestId('dd-switch-sys-energy'))
  // Energy is switched on again, protein is moved up by keyboard and the result is made the
  // default, with no wait for a save in between. A change that started from an outdated layout
  // would lose the one before it, and one of the two checks on the stored default would fail.
  screen.getByTestId('dd-columns-item-auto_protein').focus()
  await user.keyboard('{Alt>}{ArrowUp}{/Alt}')
  await user.click(screen.getByTestId('dd-make-default'))
  await screen.findByText('Now your default. Clients with a custom layout keep theirs.')
  const stored = (await owner.get(`/clients/${boris.id}/daily-data-layout`)).data
  expect(stored.default.hidden).not.toContain('sys-energy')
  const food = stored.default.groups.find((group: { key: string }) => group.key === 'nutrition')
  expect(food.columns.slice(0, 2)).toEqual(['auto_protein', 'auto_calories'])

  // Undoing must bring back both halves: Anna has her own layout again, equal to what was briefly
  // the default, and there is no default, as before.
  const own = { client: stored.default, default: null }
  await user.click(await screen.findByRole('button', { name: 'Undo' }))
  await waitFor(async () => expect((await owner.get(layout)).data).toEqual(own))
  await user.click(screen.getByTestId('dd-columns-button'))
  await user.click(screen.getByTestId('dd-reset-default'))
  await screen.findByText('Anna follows your default again')
  expect((await owner.get(layout)).data.client).toBeNull()
  // More than one notice with an Undo button may be on screen by now, hence the lookup of all of
  // them and the click on the first.
  await user.click((await screen.findAllByRole('button', { name: 'Undo' }))[0]!)
  await waitFor(async () => expect((await owner.get(layout)).data).toEqual(own))
})

test('columns that could not be read can’t be changed, and so are not overwritten', async () => {
  // Set before the card renders, so that its first read fails. Only the GET route is affected, so
  // the layout below can still be stored, and the returned function lifts the failure.
  const mend = network.fail('GET /clients/:id/daily-data-layout')
  const { user, owner, layout } = await openCard(({ owner, anna }) =>
    owner.put(`/clients/${anna.id}/daily-data-layout`, { layout: { groups: [], hidden: ['sys-steps'] } }),
  )
  await table()
  await user.click(screen.getByTestId('dd-columns-button'))
  await screen.findByText('The column layout could not be loaded')
  expect(screen.queryByText('My default')).toBeNull()
  // Clicked on purpose while the layout is unknown. If the click took effect, a layout built
  // without the stored one would be saved, and the last line would no longer find sys-steps as the
  // only hidden column.
  await user.click(screen.getByTestId('dd-switch-sys-energy'))
  mend()
  await user.click(screen.getByRole('button', { name: 'Try again' }))
  // A switch is on for a visible column, so false here shows that the stored layout has been read.
  await waitFor(() => expect(screen.getByTestId('dd-switch-sys-steps').getAttribute('aria-checked')).toBe('false'))
  expect((await owner.get(layout)).data.client.hidden).toEqual(['sys-steps'])
})

test('when the workouts can’t be read, the answers still stand', async () => {
  network.fail('GET /clients/:id/workout-logs')
  await openCard()
  const week = within(await table())
  expect(await screen.findByText('Workouts could not be loaded')).toBeTruthy()
  // The 6 is the energy answer from openCard. It has to show beside cells that say they could not
  // be loaded.
  expect(week.getAllByText('6').length).toBeGreaterThan(0)
  expect(week.getAllByTitle('This could not be loaded').length).toBeGreaterThan(0)
  expect(screen.queryByText('No daily check-in configured yet.')).toBeNull()
})

test('the week shown is the one of the client’s own today', async () => {
  // Sunday noon in Greenwich and in Athens, and Monday already for Anna.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-08T12:00:00Z') })
  // Registered before anything can fail, so the real clock returns even when an expectation
  // throws.
  onTestFinished(() => void vi.useRealTimers())
  await openCard()
  expect((await table()).querySelector('[data-date]')).toHaveProperty('dataset.date', '2026-03-09')
})

test('steps of a morning miss no target before the day and its week are over', async () => {
  const { user } = await openCard(async ({ owner, anna }) => {
    // This replaces the two questions of openCard with steps alone, at a goal of 8000 or more. The
    // 900 stored for today and for 7 days ago misses it both times.
    const [steps] = questions('sys-steps')
    const fields_json = [{ ...steps, goal_operator: 'gte', goal_value: 8000 }]
    await owner.put(`/clients/${anna.id}/daily-log-config`, { fields_json })
    const entries = [0, 7].map((days) => ({
      metric_key: 'sys-steps',
      recorded_date: shiftIsoDate(today, -days),
      value: 900,
      source_type: 'daily_log',
    }))
    await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  })
  // Waits for the numbers first: without them no row could be marked, and the check below would be
  // reading an unfinished table.
  await waitFor(async () => expect(within(await table()).getAllByText('900')).toHaveLength(3))
  const missed = async () => {
    const rows = (await table()).querySelectorAll('tr:has([title="Outside target"])')
    return [...rows].map((row) => row.querySelector('th')!.textContent)
  }
  // Today and its week can still reach the goal, so only the week before is marked. One week back,
  // the day with 900 and its week are both over, which makes two marked rows.
  expect(await missed()).toEqual(['Prev week'])
  await user.click(screen.getByTestId('dd-prev-week-button'))
  await waitFor(async () => expect(await missed()).toHaveLength(2))
})

test('a day opened by keyboard stays what it was while the coach pages away from it', async () => {
  const { user } = await openCard()
  const row = (await table()).querySelector<HTMLElement>(`[data-date="${today}"]`)!
  within(row).getByRole('button', { expanded: false }).focus()
  await user.keyboard('{Enter}')
  const panel = () => within(screen.getByTestId('dd-day-panel'))
  expect(panel().getByTitle('Energy Level').textContent).toContain('6')
  // The stored answers reach back 14 days and this pages back three weeks, so the 6 in the panel
  // can only come from the day that was opened.
  for (let week = 0; week < 3; week++) await user.click(screen.getByTestId('dd-prev-week-button'))
  await waitFor(() => expect(screen.getByTestId('dd-week-sub').textContent).toBe('3 weeks ago'))
  expect(panel().getByTitle('Energy Level').textContent).toContain('6')
  await user.keyboard('{Escape}')
  expect(screen.queryByTestId('dd-drawer')).toBeNull()
})

test('a day says where its food comes from, and when all that was logged is in hidden columns', async () => {
  const { user } = await openCard(({ owner, anna }) => {
    // The source type is what the panel's heading has to reflect: an imported value reads as
    // "Nutrition · imported".
    const eaten = { metric_key: 'sys-calories', recorded_date: today, value: 2100, source_type: 'import' }
    return owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [eaten] })
  })
  const openDay = async (day: string) => {
    const row = (await table()).querySelector<HTMLElement>(`[data-date="${day}"]`)!
    within(row).getByRole('button', { expanded: false }).focus()
    await user.keyboard('{Enter}')
    return screen.getByTestId('dd-day-panel')
  }
  expect((await openDay(today)).textContent).toContain('Nutrition · imported')
  await user.keyboard('{Escape}')
  await user.click(screen.getByTestId('dd-columns-button'))
  await user.click(await screen.findByTestId('dd-switch-sys-energy'))
  await user.keyboard('{Escape}')
  await user.click(screen.getByTestId('dd-prev-week-button'))
  // Energy is all that was logged 7 days ago and its column is now hidden, so the panel says so
  // instead of staying empty.
  expect((await openDay(shiftIsoDate(today, -7))).textContent).toBe('Nothing in the columns shown.')
})

test('weeks that run from check-in to check-in begin on that day at once', async () => {
  // Two days after the start of the week, which is the Wednesday set as check-in day below.
  const checkInDay = shiftIsoDate(weekStartKey(today, 1), 2)
  const { user } = await openCard(({ store, anna }) => store.update(clients, anna.id, { check_in_day: 'Wednesday' }))
  await table()
  await user.click(screen.getByTestId('dd-prev-week-button'))
  await user.click(screen.getByTestId('dd-columns-button'))
  await user.click(screen.getByTestId('dd-week-runs-checkin_to_checkin'))
  // ISO dates compare correctly as strings. On a Friday the running week began two days ago; on a
  // Tuesday this Wednesday is still to come, so it began the Wednesday before. The coach had paged
  // back a week, yet the table is expected to show the current one.
  const first = checkInDay <= today ? checkInDay : shiftIsoDate(checkInDay, -7)
  await waitFor(async () => expect((await table()).querySelector('[data-date]')).toHaveProperty('dataset.date', first))
})

test('a woman’s cycle is set up once, however many views are open', async () => {
  const people = practice()
  const { owner, store, anna, orgId } = people
  store.update(clients, anna.id, { gender: 'female' })
  await owner.put(`/clients/${anna.id}/daily-log-config`, { fields_json: questions('sys-energy') })
  // Two cards on one page mean two controllers that both find a cycle not yet set up.
  await renderWithServer(
    owner,
    <>
      <DailyDataCard clientId={anna.id} orgId={orgId} />
      <DailyDataCard clientId={anna.id} orgId={orgId} />
    </>,
  )
  // Waits until the setup is stored, so that the requests aren't counted too early.
  await waitFor(async () => expect((await owner.get(`/clients/${anna.id}/cycle-settings`)).data?.is_enabled).toBe(true))
  expect(network.sent('PUT /clients/:id/daily-log-config')).toHaveLength(1)
  expect((await screen.findAllByText('Cycle day')).length).toBeGreaterThan(1)
})
