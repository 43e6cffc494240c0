// @vitest-environment jsdom
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, test, vi } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { systemMetricRows } from '@/lib/daily-data/orgMetrics'
import { DEFAULT_SERIES_VISIBILITY } from '@/lib/metrics/chart/legend'
import { weekStartKey } from '@/lib/training-log/weeks'
import { ANNAS_TIME_ZONE, network, practice, renderWithServer } from '@/testing/renderWithServer'
import { orgMetrics } from '../../../server/rooms/daily-data/records'
import { MetricChart, type MetricChartProps } from './chart/MetricChart'
import { MetricsTab } from './MetricsTab'

/**
 * The day as Anna's time zone has it, which can differ from the machine's around midnight.
 */
const today = clientLocalDate(ANNAS_TIME_ZONE)
const daysAgo = (days: number) => shiftIsoDate(today, -days)

type People = ReturnType<typeof practice>

// Charts are drawn once their box has a size.
beforeEach(() => {
  // jsdom does no layout and reports 0 for both sizes, so no chart would ever be drawn.
  vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(700)
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(300)
})

/**
 * Opens the tab as the owner unless another person is given, whose rights then apply. The url lets
 * a test arrive by a link.
 */
async function openTab(people: People, person: { fetch: unknown } = people.owner, url = '/') {
  const { anna, orgId } = people
  const { router } = await renderWithServer(person as never, <MetricsTab clientId={anna.id} orgId={orgId} />, { url })
  return { router, user: userEvent.setup() }
}

/**
 * Goes through the server's own route. The defaults, today and the daily log, stand before the
 * spread, so an entry can replace either.
 */
const record = ({ owner, anna }: People, ...entries: object[]) =>
  owner.post(`/clients/${anna.id}/metric-entries/upsert`, {
    entries: entries.map((entry) => ({ recorded_date: today, source_type: 'daily_log', ...entry })),
  })
/**
 * Asks the server rather than the screen, so a test sees what was really stored.
 */
const valuesOf = async ({ owner, anna }: People, key: string) =>
  (await owner.get(`/clients/${anna.id}/metric-entries?metric_key=${key}`)).data

type User = ReturnType<typeof userEvent.setup>

/** Opens the group of a metric and chooses it. */
async function choose(user: User, group: string, name: string | RegExp) {
  const sidebar = within(screen.getByRole('navigation', { name: 'Progress' }))
  // The press toggles: a group that is already open would fold, and its metric would not be found.
  await user.click(await sidebar.findByRole('button', { name: group }))
  await user.click(await sidebar.findByRole('button', { name }))
}

test('a coach’s value counts over the client’s, and once deleted the client’s is back', async () => {
  const people = practice()
  await record(people, { metric_key: 'sys-weight', value: 81, unit: 'kg' })
  const { user } = await openTab(people)
  await user.click(screen.getByRole('button', { name: 'Data' }))
  const table = within(await screen.findByRole('grid', { name: 'Weight progress data' }))
  expect(await table.findByText('81 kg')).toBeTruthy()

  // The client's 81 stays in its own daily log row; the coach's value becomes a second, manual row
  // of the same day.
  await user.click(screen.getByRole('button', { name: 'Add Entry' }))
  const dialog = within(await screen.findByRole('dialog'))
  await dialog.findByText('Also recorded that day: 81 (daily log).')
  // Nothing is typed yet and no manual row exists, so the entry is empty and Save is refused with
  // the dialog still open.
  await user.click(dialog.getByRole('button', { name: 'Save' }))
  await screen.findByText('Nothing to save')
  // A decimal comma is read as a point, and Enter submits like the button.
  await user.type(dialog.getByLabelText('Weight (kg)'), '80,5{Enter}')
  await screen.findByText('Entry saved')
  expect(await table.findByText('80.5 kg')).toBeTruthy()

  await user.click(table.getByRole('button', { name: "Delete the coach's entry of this day" }))
  await user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Delete' }))
  expect(await table.findByText('81 kg')).toBeTruthy()
  expect(await valuesOf(people, 'sys-weight')).toHaveLength(1)
})

// Returning to a day has to bring back its stored value and make Save available again, although
// that day was loaded a moment before.
test('an entry can be saved for a day that was left and chosen again at once', async () => {
  const people = practice()
  await record(people, { metric_key: 'sys-weight', value: 80.5, unit: 'kg', source_type: 'manual' })
  const { user } = await openTab(people)
  await user.click(screen.getByRole('button', { name: 'Add Entry' }))
  const dialog = within(await screen.findByRole('dialog'))
  const weight = await dialog.findByLabelText('Weight (kg)')
  // Today has a manual entry of 80.5 and the day before has none, so the field has to fill, empty
  // and fill again.
  for (const [day, shown] of [
    [today, '80.5'],
    [daysAgo(1), ''],
    [today, '80.5'],
  ] as const) {
    fireEvent.change(dialog.getByLabelText('Date'), { target: { value: day } })
    await waitFor(() => expect(weight).toHaveProperty('value', shown))
    // Save depends on fresh data for the day shown, so this waits for each day's query before the
    // date moves on.
    await waitFor(() => expect(dialog.getByRole('button', { name: 'Save' })).toHaveProperty('disabled', false))
  }
})

test('in a new practice the dialog has its metric as soon as there are metrics', async () => {
  // Held before the tab opens, so that the dialog is first seen with no metrics at all.
  const arrive = network.hold('POST /org-metrics/seed')
  const { user } = await openTab(practice())
  await user.click(await screen.findByRole('button', { name: 'Add Entry' }))
  const dialog = within(await screen.findByRole('dialog'))
  await dialog.findByText('Choose a metric')
  arrive()
  // The dialog was never closed: its metric is derived on each render, so weight appears once the
  // list arrives.
  expect(await dialog.findByLabelText('Weight (kg)')).toBeTruthy()
})

test('one side of a measurement is saved only when the other one is known, and then stays', async () => {
  const people = practice()
  const arms = { metric_key: 'sys-arms', left_value: 38.2, right_value: 38.6, unit: 'cm', source_type: 'manual' }
  await record(people, arms)
  const { user } = await openTab(people)
  await choose(user, 'Body Measurements', 'Arms (L/R)')
  expect(await screen.findByRole('img', { name: 'Left and right chart' })).toBeTruthy()
  expect(screen.getByText('Right minus left')).toBeTruthy()

  // Held only now, because the chart above is fed by the same route and has to be drawn first.
  const release = network.hold('GET /clients/:id/metric-entries')
  await user.click(screen.getByRole('button', { name: 'Add Entry' }))
  const dialog = within(await screen.findByRole('dialog'))
  // Until the day is read, the stored sides are unknown and nothing can be saved.
  expect(dialog.getByRole<HTMLButtonElement>('button', { name: 'Save' }).disabled).toBe(true)
  release()
  const right = dialog.getByLabelText('Arms Right')
  await waitFor(() => expect((right as HTMLInputElement).value).toBe('38.6'))
  await user.clear(right)
  await user.type(right, '39{Enter}')
  await screen.findByText('Entry saved')
  // Only the right side was typed; the left 38.2 comes from the stored row and would be lost
  // without it.
  expect(await valuesOf(people, 'sys-arms')).toMatchObject([{ left_value: 38.2, right_value: 39 }])
})

// A comma before three digits groups thousands in a count, where the same sign makes 80,5 a
// decimal for weight.
test('8,500 steps are thousands', async () => {
  const people = practice()
  const { user } = await openTab(people)
  await choose(user, 'Activity', 'Steps')
  await user.click(screen.getByRole('button', { name: 'Add Entry' }))
  const dialog = within(await screen.findByRole('dialog'))
  await waitFor(() => expect(dialog.getByRole<HTMLButtonElement>('button', { name: 'Save' }).disabled).toBe(false))
  await user.type(dialog.getByRole('spinbutton'), '8,500{Enter}')
  await screen.findByText('Entry saved')
  expect(await valuesOf(people, 'sys-steps')).toMatchObject([{ value: 8500 }])
})

test('what was typed stays when it can’t be saved, and moves along to another day', async () => {
  const people = practice()
  const { user } = await openTab(people)
  await user.click(await screen.findByRole('button', { name: 'Add Entry' }))
  const dialog = within(await screen.findByRole('dialog'))
  const field = await dialog.findByLabelText<HTMLInputElement>('Weight (kg)')
  await waitFor(() => expect(dialog.getByRole<HTMLButtonElement>('button', { name: 'Save' }).disabled).toBe(false))
  await user.type(field, '80')
  // Only the upsert fails; the reads go on, so Save is available and the attempt reaches the
  // server.
  const mend = network.fail('POST /clients/:id/metric-entries/upsert')
  await user.click(dialog.getByRole('button', { name: 'Save' }))
  await dialog.findByText('Could not save the entry')
  expect(field.value).toBe('80')
  mend()
  const date = dialog.getByLabelText('Date')
  // The day three days back has no manual row, so the typed 80 is allowed to move along.
  await user.clear(date)
  await user.type(date, daysAgo(3))
  await waitFor(() => expect(dialog.getByRole<HTMLButtonElement>('button', { name: 'Save' }).disabled).toBe(false))
  expect(field.value).toBe('80')
  await user.click(dialog.getByRole('button', { name: 'Save' }))
  await screen.findByText('Entry saved')
  // A single row, under the new day: the failed attempt left nothing behind for today.
  expect(await valuesOf(people, 'sys-weight')).toMatchObject([{ recorded_date: daysAgo(3), value: 80 }])
})

test('a metric that can’t be read says so, and never that there is nothing', async () => {
  const people = practice()
  await record(people, { metric_key: 'sys-weight', value: 81, unit: 'kg' })
  // Set after the value is recorded and before the tab opens, so there is data and already the
  // first read fails.
  const mend = network.fail('GET /clients/:id/metric-entries')
  const { user } = await openTab(people)
  await screen.findByText('This metric could not be loaded')
  mend()
  await user.click(screen.getByRole('button', { name: 'Try again' }))
  expect(await screen.findByRole('img', { name: 'Daily trend chart' })).toBeTruthy()
})

test('a coach’s own metric is drawn as its coach picks, and its table adds up what the bars do', async () => {
  const people = practice()
  const { owner, orgId } = people
  const bike = { org_id: orgId, key: 'bike', name: 'Bike', unit: 'km', category: 'wellness', input_type: 'number' }
  await owner.post('/org-metrics', bike)
  // The Monday of the week that holds the day seven days ago. It and the Tuesday after lie before
  // today on whichever weekday the test runs.
  const monday = weekStartKey(daysAgo(7), 1)
  const days = [monday, shiftIsoDate(monday, 1)]
  await record(people, ...days.map((recorded_date) => ({ metric_key: 'bike', value: 10, recorded_date })))
  const { user } = await openTab(people)
  await choose(user, 'Wellness', 'Bike')
  await user.click(await screen.findByRole('button', { name: 'Chart: Daily trend' }))
  await user.click(await screen.findByRole('menuitemradio', { name: 'Weekly total' }))
  expect(await screen.findByRole('button', { name: 'Chart: Weekly total' })).toBeTruthy()
  // The choice is stored on the metric itself, not just held in the chart.
  expect((await owner.get(`/org-metrics?org_id=${orgId}`)).data.find((one: any) => one.key === 'bike').chart_kind).toBe(
    'weekly_total',
  )
  await user.click(screen.getByRole('button', { name: 'Data' }))
  // Two days of 10 km each in one week make the 20.
  expect(await within(await screen.findByRole('grid')).findByText('20 km')).toBeTruthy()
})

test('a week’s total is that of all its days, also where the period begins in its middle', async () => {
  const people = practice()
  const { anna, orgId } = people
  const bike = { key: 'bike', name: 'Bike', unit: 'km', category: 'wellness', input_type: 'number' }
  // March 4, 2024 is a Monday. The span below starts on the Wednesday, so one ride lies before it
  // and one inside.
  const rides = ['2024-03-04', '2024-03-06'].map((recorded_date) => ({
    recorded_date,
    value: 10,
    source_type: 'import',
  }))
  const given = { metric: { ...bike, chart_kind: 'weekly_total' }, entries: rides } as never as Pick<
    MetricChartProps,
    'metric' | 'entries'
  >
  const span = { from: '2024-03-06', to: '2024-03-08' }
  const chart = (
    <MetricChart
      {...{ clientId: anna.id, orgId, span, show: DEFAULT_SERIES_VISIBILITY, ...given }}
      onToggle={vi.fn()}
    />
  )
  await renderWithServer(people.owner as never, chart)
  // 10 + 10 is 20.0; a total cut off at the start of the span would say 10.0.
  expect((await screen.findByText('Week of Mar 4 total')).parentElement?.textContent).toContain('20.0')
})

test('adherence in percent is a line of percentages, without the yes and no of before', async () => {
  const people = practice()
  const adherence = { metric_key: 'sys-nutrition-adherence' }
  // The oldest value has no unit and is a yes stored as 1; the later two are percentages. Drawn
  // together, the 1 would look like 1 %.
  await record(
    people,
    { ...adherence, value: 1, recorded_date: daysAgo(9) },
    { ...adherence, value: 40, unit: '%', recorded_date: daysAgo(1) },
    { ...adherence, value: 60, unit: '%' },
  )
  const { user } = await openTab(people)
  await user.type(screen.getByPlaceholderText('Search metrics...'), 'adherence')
  await choose(user, 'Nutrition', /Adherence/)
  expect(await screen.findByRole('img', { name: 'Daily trend chart' })).toBeTruthy()
  await user.click(screen.getByRole('button', { name: 'Data' }))
  const table = within(await screen.findByRole('grid'))
  expect(table.getByText('60 %')).toBeTruthy()
})

test('ratings out of 10 stay a scale when the coach calls them a "Yes / No", and a choice has no average', async () => {
  const people = practice()
  const { store, orgId } = people
  const quality = systemMetricRows(orgId).find(({ key }) => key === 'sys-sleep-quality')!
  // Written straight into the store: a system metric whose input type says boolean while its
  // values run to 10.
  store.insert(orgMetrics, { ...quality, input_type: 'boolean' } as never)
  const appetite = { key: 'appetite', name: 'Appetite', category: 'custom', input_type: 'select', is_system: false }
  store.insert(orgMetrics, { org_id: orgId, is_bilateral: false, ...appetite } as never)
  const monday = weekStartKey(daysAgo(7), 1)
  // One Poor in four answers makes 25%, three Good make 75%. The numbers behind them, 1, 3, 3 and
  // 3, would average 2.5, which must not appear.
  const answers = ['Poor', 'Good', 'Good', 'Good'].map((text_value, day) => ({
    metric_key: 'appetite',
    recorded_date: shiftIsoDate(monday, day),
    text_value,
    value: text_value === 'Good' ? 3 : 1,
  }))
  await record(people, { metric_key: 'sys-sleep-quality', value: 7 }, ...answers)
  const { user } = await openTab(people)
  await choose(user, 'Sleep', 'Sleep Quality')
  await user.click(screen.getByRole('button', { name: 'Data' }))
  expect(await within(await screen.findByRole('grid')).findByText('7/10')).toBeTruthy()
  expect(screen.queryByText('yes', { exact: false })).toBeNull()

  await choose(user, 'Custom', 'Appetite')
  const table = within(await screen.findByRole('grid', { name: 'Appetite progress data' }))
  const shares = await table.findByText('Good 75%')
  expect(shares.closest('td')?.textContent).toBe('Poor 25% · Good 75%')
  expect(table.queryByText('Difference')).toBeNull()
  expect(table.queryByText('2.5')).toBeNull()
})

// Water is recorded in litres while its metric is set to ml, so 3 L has to count as 3,000 and the
// target of 2,500 to 3,500 stays in ml. The blood sugar keeps its mg/dL, cannot go on an mmol/L
// axis, and the chart has to say so.
test.each<[key: string, unit: string, entry: object, said: string]>([
  ['sys-water', 'ml', { value: 3, unit: 'L' }, 'Target 2,500.0-3,500.0'],
  [
    'sys-blood-sugar',
    'mmol/L',
    { value: 99, unit: 'mg/dL', keeps_unit: true },
    'What was measured in mg/dL stands in the table only.',
  ],
])('the chart of %s in %s keeps its target, and says what it leaves out', async (key, unit, entry, said) => {
  const { owner, anna, orgId } = practice()
  const metric = { ...systemMetricRows(orgId).find((one) => one.key === key)!, unit }
  const given = { metric, entries: [{ ...entry, recorded_date: today, source_type: 'daily_log' }] } as never as Pick<
    MetricChartProps,
    'metric' | 'entries'
  >
  const shown = { clientId: anna.id, orgId, span: { from: daysAgo(6), to: today }, show: DEFAULT_SERIES_VISIBILITY }
  await renderWithServer(owner as never, <MetricChart {...shown} {...given} onToggle={vi.fn()} />)
  expect(await screen.findByText(said)).toBeTruthy()
  // A value left out of the drawing must not be reported as never measured.
  expect(screen.queryByText(/no measurements/i)).toBeNull()
})

test('notes are read as they were written, without a table that would call their days empty', async () => {
  const people = practice()
  // Weight gets a value too, because the tab opens on it and shows its Data button; only then does
  // the missing button for notes prove something.
  await record(
    people,
    { metric_key: 'sys-daily-note', text_value: 'Slept well' },
    { metric_key: 'sys-weight', value: 81, unit: 'kg' },
  )
  const { user } = await openTab(people)
  await screen.findByRole('button', { name: 'Data' })
  await user.type(screen.getByPlaceholderText('Search metrics...'), 'note')
  await choose(user, 'Wellness', 'Daily Note')
  expect(await screen.findByText('Slept well')).toBeTruthy()
  expect(screen.queryByRole('button', { name: 'Data' })).toBeNull()
})

test('links open the Training Center, and bring back the weight', async () => {
  const people = practice()
  await record(people, { metric_key: 'sys-weight', value: 81, unit: 'kg' })
  const { router } = await openTab(people, people.owner, '/?tab=progress&view=training&t=1&block=b7')
  expect(await screen.findByRole('tab', { name: 'Workout Progressions' })).toBeTruthy()
  // Once the link is followed, view, t and block are taken out of the address, and only the tab
  // stays.
  expect(router.state.location.search).toBe('?tab=progress')
  // A link with a new t and no view counts as a fresh arrival: it closes the Training Center and
  // shows the weight again.
  await router.navigate('/?tab=progress&t=2')
  expect(await screen.findByRole('img', { name: 'Daily trend chart' })).toBeTruthy()
})

test('whoever may not see check-ins is told so', async () => {
  const people = practice()
  const { server, anna, orgId } = people
  const coach = server.member('Cora', orgId, 'coach', { permissions: { can_view_check_ins: false } })
  const { user } = await openTab(people, coach)
  await user.click(await screen.findByRole('button', { name: 'Check-ins' }))
  await user.click(await screen.findByRole('tab', { name: 'Weekly' }))
  expect(await screen.findByText('Check-ins are not shared with you')).toBeTruthy()
  // The refusal is known beforehand, so the answers are never even requested.
  expect(network.sent(`GET /clients/${anna.id}/form-submissions` as 'GET /clients')).toEqual([])
})

test('what the client ate has periods and dates of its own', async () => {
  const { user } = await openTab(practice())
  await choose(user, 'Nutrition', 'Nutrition consumed')
  const weekly = await screen.findByRole<HTMLInputElement>('radio', { name: 'Weekly' })
  // Weekly is the starting granularity set in MetricsContent, not the chart's period.
  expect(weekly.checked).toBe(true)
  await user.click(screen.getByRole('radio', { name: '1Y' }))
  // Checked only if the new span ends today and starts exactly twelve months before, since the
  // header works this out from the dates.
  expect(screen.getByRole<HTMLInputElement>('radio', { name: '1Y' }).checked).toBe(true)
  expect(screen.getByRole('button', { name: /^Start: / })).toBeTruthy()
})
