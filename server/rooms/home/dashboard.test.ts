/*
 * Calls the dashboard's routes as the people of a test practice, after putting sessions, logs,
 * weights and plans straight into the store. The expected percentages, day counts and sentences
 * follow from how far those rows lie from a clock that the tests set themselves. A test builds a
 * practice of its own, so nothing carries over to the next one. Within a test the order counts:
 * rows pile up, and the clock is moved forwards and sometimes back between two requests.
 */
import { expect, it } from 'vitest'
import { shiftIsoDate } from '@/lib/base/dates'
import type { NeedsYouEntry } from '@/lib/home/needsYou'
import type { PlanRow } from '@/lib/home/plansRenewal'
import { clients } from '../../accounts'
import { type Person, practice } from '../../testing'
import { clientNutritionPlans } from '../client-nutrition'
import { dietStrategies, strategySchedule } from '../client-nutrition/records'
import { clientPlanPhases, clientPlans, clientSessions } from '../client-training/records'
import { followPhases } from '../goals/phases'
import { metricEntries } from '../metrics/entries'
import { workoutLogs } from '../training-log/records'
import { workouts } from '../workout/records'

/**
 * A Thursday. The week that began on Monday 9 March has three whole days behind it, and the last
 * seven whole days run from 5 to 11 March.
 */
const TODAY = '2026-03-12'

/**
 * Replaces the clock of a new practice by one that stands at ten in the morning UTC. A test moves
 * time by assigning server.now again; the rows stay where they are.
 */
function onThursday() {
  const people = practice()
  people.server.now = () => new Date(`${TODAY}T10:00:00Z`)
  const { store, orgId } = people
  // Plans a workout on a day counted back from TODAY, not from the moved clock, and logs it as
  // well if it was completed. Any other status leaves a planned session without a log. A negative
  // number plans ahead: -7 is 19 March.
  const trained = (client: { id: string }, daysAgo: number, status = 'completed') => {
    const day = shiftIsoDate(TODAY, -daysAgo)
    const place = { org_id: orgId, client_id: client.id, source_workout_session_id: 'w' }
    const planned = { ...place, client_plan_id: null, scheduled_date: day, metadata_json: null }
    store.insert(clientSessions, { ...planned, status } as never)
    if (status === 'completed') store.insert(workoutLogs, { ...place, log_date: day, status, set_logs: [] } as never)
  }
  return { ...people, trained }
}

/**
 * The texts of all reasons in the order of the list. Entries that the coach has hidden are among
 * them, since the route still returns those.
 */
const reasonsOf = ({ data }: { data: { items: NeedsYouEntry[] } }) =>
  data.items.flatMap(({ reasons }) => reasons.map(({ text }) => text))

// A layout is stored under the user's id, so what the owner saves leaves the other coach at null.
// A body without widgets fails the schema and is answered with 422.
it('keeps a layout for each person; none is not the same as an empty one', async () => {
  const { owner, restricted, nobody } = practice()
  expect((await owner.get('/dashboard/layout')).data).toEqual({ widgets: null })
  await owner.put('/dashboard/layout', { widgets: [] })
  expect((await owner.get('/dashboard/layout')).data).toEqual({ widgets: [] })
  expect((await restricted.get('/dashboard/layout')).data).toEqual({ widgets: null })
  expect((await owner.put('/dashboard/layout', {})).status).toBe(422)
  expect((await nobody.get('/dashboard/layout')).status).toBe(401)
})

it('lists who has gone quiet until the coach hides them, for that day', async () => {
  const { server, store, owner, restricted, stranger, anna, boris, trained } = onThursday()
  store.update(clients, anna.id, { created_at: `${shiftIsoDate(TODAY, -30)}T08:00:00.000Z` })
  // Both clients train every second day, but Anna's row stops nine days ago while Boris trained
  // yesterday, so she alone counts as quiet.
  for (const daysAgo of [9, 11, 13, 15, 17]) trained(anna, daysAgo)
  for (const daysAgo of [1, 3, 5, 7]) trained(boris, daysAgo)
  const list = async (person: Person = owner) => (await person.get('/dashboard/needs-you')).data

  const [entry] = (await list()).items
  expect(await list()).toMatchObject({ total_clients: 2, counts: { quiet: 1, drop: 0, body: 0, wins: 0 } })
  expect(entry).toMatchObject({ client_id: anna.id, categories: ['quiet'], since_days: 9, hidden: false })
  // The sentence in words is made for the assistant, and the route takes it out of the items
  // before it answers.
  expect(entry).not.toHaveProperty('reason')
  // The clients list agrees.
  expect((await owner.get(`/clients/${anna.id}`)).data).toMatchObject({ is_quiet: true, days_since_activity: 9 })

  // An entry is hidden when the categories of all its reasons were dismissed. It stays among the
  // items with its flag set, but drops out of the counts.
  await owner.post('/dashboard/needs-you/dismiss', { client_id: anna.id, categories: ['quiet'] })
  expect(await list()).toMatchObject({ hidden_count: 1, counts: { quiet: 0 }, items: [{ hidden: true }] })
  // The dismissal is kept under the coach's id together with the client's, so it hides nothing
  // from a colleague, who has one client in all.
  expect(await list(restricted)).toMatchObject({ hidden_count: 0, total_clients: 1 })
  await owner.delete(`/dashboard/needs-you/dismiss/${anna.id}`)
  // Taking back what was already taken back succeeds too, so a repeated request does no harm.
  expect((await owner.delete(`/dashboard/needs-you/dismiss/${anna.id}`)).status).toBe(200)
  expect(await list()).toMatchObject({ hidden_count: 0 })

  // Hidden for another reason: they come back the same day.
  await owner.post('/dashboard/needs-you/dismiss', { client_id: anna.id, categories: ['wins'] })
  // The row now holds wins, while Anna is on the list for being quiet. That reason was not
  // dismissed, so she shows.
  expect(await list()).toMatchObject({ hidden_count: 0 })
  await owner.post('/dashboard/needs-you/dismiss', { client_id: anna.id, categories: ['quiet'] })
  // A dismissal counts while its day equals the coach's today. The row of 12 March is still stored
  // on the 13th, but is passed over.
  server.now = () => new Date(`${shiftIsoDate(TODAY, 1)}T10:00:00Z`)
  expect(await list()).toMatchObject({ hidden_count: 0 })
  // The client is looked up before anything is written, so somebody from outside gets 404 and
  // leaves no row.
  expect((await stranger.post('/dashboard/needs-you/dismiss', { client_id: anna.id })).status).toBe(404)
})

it('shows reported pain for seven days; hiding a client hides no further report', async () => {
  const { store, owner, orgId, anna } = onThursday()
  // Returns the id of the log, which a dismissal has to name for this report to count as seen.
  const report = (daysAgo: number, feedback_json: object) =>
    store.insert(workoutLogs, {
      ...{ org_id: orgId, client_id: anna.id, set_logs: [], status: 'in_progress' },
      ...{ log_date: shiftIsoDate(TODAY, -daysAgo), feedback_json },
    } as never).id
  const body = async () => {
    const { items, headline } = (await owner.get('/dashboard/needs-you')).data
    return items.map((item: NeedsYouEntry) => [item.reasons[0]!.text, item.since_days, item.hidden, headline])
  }
  // Seven days ago is one day too old, as a report has to be less than seven days back. The answer
  // None of today is no report of pain at all.
  report(7, { pain_flag: 'Significant', pain_location: 'Hip' })
  report(0, { pain_flag: 'None', mood: 'Good' })
  expect(await body()).toEqual([])
  const first = report(6, { pain_flag: 'Minor', pain_location: 'Lower back' })
  // In the order that body gives: text, days since, hidden, headline. Six days is the oldest age
  // that still counts.
  const shown = ['reported pain: **Minor: Lower back**', 6, false, '1 client reports pain.']
  expect(await body()).toEqual([shown])

  await owner.post('/dashboard/needs-you/dismiss', { client_id: anna.id, categories: ['body'], log_ids: [first] })
  // Nothing but the hidden flag changes. The headline is made from everybody found, hidden or not,
  // so it stays the same while the coach works through the list.
  expect(await body()).toEqual([shown.with(2, true)])
  // The category was dismissed, but the id of this log was not, so the whole entry comes back.
  // Both reports are minor, hence the newer one gives the text and the day.
  report(1, { pain_flag: 'Minor' })
  expect(await body()).toEqual([['reported pain: **Minor pain**', 1, false, '1 client reports pain.']])
})

it('measures each week by what was due', async () => {
  const { owner, anna, trained } = onThursday()
  // Monday done, Wednesday missed, today still to come; last week one of two.
  trained(anna, 3)
  // Wednesday's session is past and not done, so it is due; today's is not due yet. That makes one
  // of two, or 50. Counting today would give one of three.
  trained(anna, 1, 'scheduled')
  trained(anna, 0, 'scheduled')
  trained(anna, 8)
  // A skipped workout was due all the same: with the one done on 4 March the past week comes to
  // 50.
  trained(anna, 9, 'skipped')
  const { clients, total } = (await owner.get('/dashboard/consistency')).data
  const figures = clients.find((client: { client_id: string }) => client.client_id === anna.id)
  expect(total).toBe(2)
  // Weeks in which nothing was due have no percentage. They are null, not 0, so they do not read
  // as weeks in which the client did nothing.
  expect(figures.training).toEqual({ this_week: 50, history: [null, null, null, null, null, 50] })
  expect(figures.nutrition.this_week).toBeNull()
})

it('holds the last seven days against the same usual week that the consistency figures tell', async () => {
  const { owner, anna, trained } = onThursday()
  for (const daysAgo of [17, 15, 10, 8, 3]) trained(anna, daysAgo)
  // The session of six days ago, Friday 6 March, counts twice: in the calendar week from 2 to 8
  // March, and in the last seven whole days from 5 to 11 March.
  for (const daysAgo of [6, 2, 1]) trained(anna, daysAgo, 'scheduled')
  const [entry] = (await owner.get('/dashboard/needs-you')).data.items
  const { clients } = (await owner.get('/dashboard/consistency')).data
  const { history } = clients.find((client: { client_id: string }) => client.client_id === anna.id).training
  // The week from 23 February has two of two, the week from 2 March two of three, which rounds to
  // 67.
  expect(history.slice(-2)).toEqual([100, 67])
  // Usual is the mean of 100 and 67, so 83.5, shown as 84. The seven days hold Monday's workout
  // done and three sessions missed.
  expect(entry.reasons).toMatchObject([{ text: 'trained **1 of 4** times this past week, usually 84%' }])
})

it('tells of missed workouts on training days, too, and asks for none of today yet', async () => {
  const { server, store, owner, orgId, anna, boris, trained } = onThursday()
  // Both train on Monday and Thursday. Anna has never begun, and Boris has stopped, but goes out to run.
  const trainingDays = [24, 17, 10, 3, -4].flatMap((daysAgo) => [daysAgo, daysAgo - 3])
  // The pairs are a Monday and the Thursday after it, from 16 February to 19 March. Boris has done
  // his up to 5 March; Anna's begin on 9 March, none of them done.
  for (const daysAgo of trainingDays) {
    trained(boris, daysAgo, daysAgo > 3 ? 'completed' : 'scheduled')
    if (daysAgo <= 3) trained(anna, daysAgo, 'scheduled')
  }
  const run = { org_id: orgId, client_id: boris.id, status: 'completed', set_logs: [] }
  const missed = []
  for (const daysLater of [0, 1, 2, 3, 4, 5, 6, 7]) {
    const log_date = shiftIsoDate(TODAY, daysLater)
    server.now = () => new Date(`${log_date}T10:00:00Z`)
    // A run logged on the morning of each day asked about. It belongs to no planned session, so
    // Boris has fresh activity and still none of his planned workouts done.
    store.insert(workoutLogs, { ...run, log_date } as never)
    missed.push(reasonsOf(await owner.get('/dashboard/needs-you')).map((text) => text?.match(/\d of \d/)?.[0]))
  }
  // On 12 March one session is missed for each of them, that of the 9th, and nobody is listed.
  // From the 13th on the last seven whole days hold two missed ones. On 19 March these are the
  // 12th and the 16th, as that day's own workout is not asked for yet.
  expect(missed).toEqual([[], ...Array(7).fill(['0 of 2', '0 of 2'])])

  // Who begins today is off the list at once.
  trained(anna, -7)
  // The clock still stands at 19 March, the day on which Anna has now trained. The one reason left
  // is that of Boris.
  expect(reasonsOf(await owner.get('/dashboard/needs-you'))).toEqual([expect.stringMatching(/^trained/)])
})

it('asks for the workouts of a program in order only on the days on which it runs', async () => {
  const { server, store, owner, orgId, anna } = onThursday()
  const own = { org_id: orgId, client_id: anna.id }
  // Sets up a program whose workouts have no dates, just four to do in a week. It has no end date,
  // so its length comes from the weeks of its single phase. Without addWorkout it holds no
  // workouts.
  const program = (start_date: string, weeks: number) => {
    const run = { mode: 'copy' as const, run_mode: 'in_order' as const, sessions_per_week: 4, end_date: null }
    const plan = store.insert(clientPlans, { ...own, ...run, start_date, is_main: false, template_name: start_date })
    const phase = { name: 'Base', duration_value: weeks, duration_type: 'weeks' as const, order_index: 0 }
    const { id: kept_in } = store.insert(clientPlanPhases, { ...own, ...phase, client_plan_id: plan.id })
    return { id: plan.id, addWorkout: () => store.insert(workouts, { ...own, kept_in, name: 'Push' } as never) }
  }
  // Four weeks until Sunday 8 March, all of it done.
  const done = program('2026-02-09', 4)
  done.addWorkout()
  // Monday, Tuesday, Thursday and Saturday of the four weeks: four logs a week, as many as the
  // program asks for.
  for (const monday of ['2026-02-09', '2026-02-16', '2026-02-23', '2026-03-02'])
    for (const day of [0, 1, 3, 5]) {
      const log = { plan_id: done.id, log_date: shiftIsoDate(monday, day), status: 'completed', set_logs: [] }
      store.insert(workoutLogs, { ...own, ...log } as never)
    }
  const training = async () => {
    const { clients } = (await owner.get('/dashboard/consistency')).data
    return clients.find((client: { client_id: string }) => client.client_id === anna.id).training
  }
  // Keeps the reasons about training and drops others, such as one about a program that has ended.
  const asked = async () =>
    reasonsOf(await owner.get('/dashboard/needs-you')).filter((text) => text?.startsWith('trained'))
  // The two weeks before 9 February and the current week from 9 March lie outside the program.
  // Nothing was due in them, so they are null.
  expect(await training()).toEqual({ this_week: null, history: [null, null, 100, 100, 100, 100] })
  expect(await asked()).toEqual([])

  // The next one began this morning, and one that is still being written asks for nothing.
  const next = program(TODAY, 4)
  // Its eight weeks include the current one, but it has no workouts, so it changes none of the
  // figures.
  program('2026-03-02', 8)
  next.addWorkout()
  expect(await training()).toMatchObject({ this_week: null, history: [null, null, 100, 100, 100, 100] })
  expect(await asked()).toEqual([])
  server.now = () => new Date(`${shiftIsoDate(TODAY, 4)}T10:00:00Z`)
  // Now it is Monday 16 March. The week before held four days of the new program, Thursday to
  // Sunday, with nothing done: 0. The new week has no whole day behind it yet, so it is null.
  expect(await training()).toMatchObject({ this_week: null, history: [null, 100, 100, 100, 100, 0] })
})

it('judges body weight by the phase that ran while it changed', async () => {
  const { server, store, owner, orgId, anna } = onThursday()
  // Counts back from 1 April, twenty days after TODAY: 74 kg on 20 February, 72 on 12 March, 70 on
  // 1 April. That is a steady loss of 0.1 kg a day, part of it still to come when the test begins.
  for (let daysAgo = 0; daysAgo <= 40; daysAgo++)
    store.insert(metricEntries, {
      org_id: orgId,
      client_id: anna.id,
      metric_key: 'sys-weight',
      recorded_date: shiftIsoDate(TODAY, 20 - daysAgo),
      value: 70 + 0.1 * daysAgo,
      source_type: 'manual',
    } as never)
  const begin = (phase_type: string, start_date: string) =>
    owner.post(`/clients/${anna.id}/coaching-phases`, { phase_type, start_date, status: 'active' })
  const astray = async () => {
    const { items } = (await owner.get('/dashboard/needs-you')).data
    return items.flatMap((item: { reasons: { category: string; text: string }[] }) =>
      item.reasons.filter(({ category }) => category === 'body').map(({ text }) => text),
    )
  }
  await begin('fat_loss', '2026-01-05')
  expect(await astray()).toEqual([])
  await begin('gaining', TODAY)
  // The weight has been falling, but before this phase began. Gaining is not blamed for what
  // happened under the diet.
  expect(await astray()).toEqual([])
  server.now = () => new Date(`${shiftIsoDate(TODAY, 20)}T10:00:00Z`)
  // Fourteen days at 0.1 kg are 1.4 kg, and by 1 April all of them lie within the new phase.
  const lost = ['weight down **1.4 kg** in two weeks of Gaining']
  expect(await astray()).toEqual(lost)
  // Until the next phase begins, this one is judged.
  await begin('fat_loss', shiftIsoDate(TODAY, 27))
  // The next phase is posted as active but starts on 8 April, a week after the clock's day.
  expect(await astray()).toEqual(lost)
})

it('tells of a weight that stands still through a diet, also of who weighs in once a week', async () => {
  const { store, owner, orgId, anna } = onThursday()
  const own = { org_id: orgId, client_id: anna.id }
  const weigh = (daysAgo: number, value: number) => {
    const entry = { ...own, metric_key: 'sys-weight', recorded_date: shiftIsoDate(TODAY, -daysAgo), value }
    store.insert(metricEntries, { ...entry, source_type: 'daily_log' } as never)
  }
  // Starts before the oldest weigh-in of the test, 31 days ago, so all the weights fall within the
  // diet.
  const phase = { phase_type: 'fat_loss', start_date: shiftIsoDate(TODAY, -40), status: 'active' }
  await owner.post(`/clients/${anna.id}/coaching-phases`, phase)
  const reasons = async () => reasonsOf(await owner.get('/dashboard/needs-you'))
  // Four weigh-ins, 3, 10, 17 and 24 days ago, within 0.3 kg of each other. They do not reach back
  // far enough to call it a standstill; the fifth does.
  for (const [week, kg] of [81.2, 81.4, 81.1, 81.3].entries()) weigh(3 + 7 * week, kg)
  expect(await reasons()).toEqual([])
  weigh(31, 81.2)
  expect(await reasons()).toEqual(['weight **stands still** for two weeks of Fat Loss'])

  // It was meant to.
  const { id: strategy_id } = store.insert(dietStrategies, {
    ...own,
    strategy_type: 'diet_break',
    name: 'Break',
  } as never)
  // One scheduled day of a diet break within those two weeks is enough to take the reason away.
  store.insert(strategySchedule, { ...own, strategy_id, scheduled_date: shiftIsoDate(TODAY, -10) } as never)
  expect(await reasons()).toEqual([])
})

it('tells of a phase that has run out with nothing after it until something is done, unless the coach has just ended it', async () => {
  const { server, owner, anna } = onThursday()
  const path = `/clients/${anna.id}/coaching-phases`
  const fourWeeks = { phase_type: 'fat_loss', start_date: TODAY, planned_weeks: 4 }
  const { id } = (await owner.post(path, { ...fourWeeks, status: 'active' })).data
  // Counts from TODAY. The job has to run after the clock is set and before the list is read, so
  // that both see the same day.
  const after = async (days: number) => {
    server.now = () => new Date(`${shiftIsoDate(TODAY, days)}T10:00:00Z`)
    await followPhases(server.jobContext())
    return reasonsOf(await owner.get('/dashboard/needs-you'))
  }
  const [runsOn, ended] = ['Fat Loss is past its **planned weeks**', 'Fat Loss **has ended**']
  // The calls run one after another, as each moves the clock. Four weeks are 28 days, the last of
  // them day 27; from day 28 on the reason stands, and on day 90 it still does.
  expect([await after(27), await after(28), await after(90)]).toEqual([[], [runsOn], [runsOn]])

  await after(28)
  const next = { phase_type: 'health', planned_weeks: 4, status: 'projected', start_date: shiftIsoDate(TODAY, 40) }
  const planned = (await owner.post(path, next)).data
  expect(await after(28)).toEqual([])
  // Without this the planned phase would go on hiding the reason, and the checks below would find
  // nothing.
  await owner.delete(`/coaching-phases/${planned.id}`)

  await owner.patch(`/coaching-phases/${id}`, { end_date: shiftIsoDate(TODAY, 30) })
  // The end was set ahead of time, on day 28. Day 30 still belongs to the phase, and a day later
  // its end is news to the coach.
  expect([await after(30), await after(31)]).toEqual([[], [ended]])
  await after(30)
  await owner.patch(`/coaching-phases/${id}`, { end_date: shiftIsoDate(TODAY, 32) })
  await after(32)
  // Here the end is put on day 31 when it is day 32 already: the coach closes the phase after the
  // fact, so on day 33 there is nothing to tell them.
  await owner.patch(`/coaching-phases/${id}`, { end_date: shiftIsoDate(TODAY, 31) })
  expect(await after(33)).toEqual([])
})

it('names plans that end within two weeks, and those that ended with nothing after them', async () => {
  const { server, store, owner, restricted, stranger, orgId, anna, boris } = onThursday()
  // Without an end date the end follows from the start and the weeks of the one phase.
  const program = (client: { id: string }, start: string, weeks: number, end_date: string | null = null) => {
    const about = { org_id: orgId, client_id: client.id }
    const plan = store.insert(clientPlans, {
      ...about,
      mode: 'copy',
      template_name: `From ${start}`,
      start_date: start,
      end_date,
      is_main: false,
    })
    const phase = { name: 'Base', duration_value: weeks, duration_type: 'weeks' as const, order_index: 0 }
    store.insert(clientPlanPhases, { ...about, ...phase, client_plan_id: plan.id })
  }
  const menu = (client: { id: string }, name: string, end_date: string | null) =>
    store.insert(clientNutritionPlans, {
      org_id: orgId,
      client_id: client.id,
      name,
      end_date,
      status: 'active',
    } as never)

  // Four weeks from Monday 16 February end on Sunday 15 March.
  program(anna, '2026-02-16', 4)
  program(boris, '2026-01-05', 4)
  menu(anna, 'Old menu', '2026-02-01')
  menu(anna, 'Endless menu', null)
  // Fifteen days from 12 March, one too many for the two weeks, so it is missing from the plans
  // that expire.
  menu(boris, 'Late menu', '2026-03-27')
  const renewal = async (person: Person = owner) => (await person.get(`/org/${orgId}/plans-renewal`)).data
  // The old menu is not among the expired ones, because the endless one goes on after it. Boris's
  // program ended on 1 February, 39 days ago.
  expect(await renewal()).toMatchObject({
    expiring: [{ client_id: anna.id, plan_type: 'training', days_until: 3 }],
    expired: [{ client_id: boris.id, plan_type: 'training', days_ago: 39 }],
    nutrition_without_end: { count: 1, total: 3, clients: [{ name: 'Endless menu' }] },
  })
  // Only what has just ended is told of among the clients to turn to.
  const ended = async () => reasonsOf(await owner.get('/dashboard/needs-you'))
  expect(await ended()).toEqual([])
  // Ends on 8 March, four days ago. That is recent enough for the list, unlike the 39 days of the
  // one before.
  program(boris, '2026-02-09', 4)
  expect(await ended()).toEqual(['program **ended**, with nothing after'])
  program(boris, '2026-03-02', 12)
  expect(await ended()).toEqual([])
  expect((await renewal()).expired).toEqual([])
  // Of its twelve weeks one has workouts. Cardio beside them goes on.
  const { id } = store.list(clientPlans, { client_id: boris.id }, { order: '-start_date' })[0]!
  const program_phase_id = store.first(clientPlanPhases, { client_plan_id: id })!.id
  const place = { org_id: orgId, client_id: boris.id, client_plan_id: id }
  const on = (scheduled_date: string, source_workout_session_id: string) =>
    store.insert(clientSessions, { ...place, scheduled_date, source_workout_session_id, status: 'scheduled' } as never)
  on('2026-03-06', (await owner.post('/workout-sessions', { org_id: orgId, name: 'Squats', program_phase_id })).data.id)
  // This workout belongs to the plan itself and not to a phase, so its date in April does not
  // prolong the workout calendar.
  on('2026-04-06', (await owner.post('/workout-sessions', { org_id: orgId, name: 'Run', client_plan_id: id })).data.id)
  // The last workout of the phase is on 6 March, but the days are counted from Sunday 8 March, the
  // end of that week: four, not six.
  expect((await renewal()).expired).toMatchObject([{ name: 'Calendar of From 2026-03-02', days_ago: 4 }])
  expect(await ended()).toEqual(['workout calendar **ended**, with nothing after'])
  server.now = () => new Date('2026-03-05T10:00:00Z')
  const ending = async () => (await renewal()).expiring.map((row: PlanRow) => row.name)
  // Seen from 5 March, the calendar ends in three days and Anna's program in ten. The program from
  // 9 February also ends on 8 March, but has another one after it.
  expect(await ending()).toEqual(['Calendar of From 2026-03-02', 'From 2026-02-16'])
  // Starts the day after the calendar runs out, so Boris has something to go on with and his row
  // goes.
  program(boris, '2026-03-09', 12)
  expect(await ending()).toEqual(['From 2026-02-16'])
  // This coach sees the two menus of Anna and not the one of Boris.
  expect((await renewal(restricted)).nutrition_without_end.total).toBe(2)
  expect((await stranger.get(`/org/${orgId}/plans-renewal`)).status).toBe(403)
})
