/*
 * Sends requests as the people whom practice() provides and checks the answers, and here and there
 * the rows in the store. The tests cover metrics, habits, the coach library, daily logs and their
 * templates, and how a change to one of them reaches the others. Each test calls practice() for
 * itself, but within a test the steps build on one another, so their order counts. Where a state
 * can't be reached through the routes, a test writes it straight into the store and then runs a
 * migration or a request on it.
 */
import { expect, test } from 'vitest'
import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { type OrgMetric, systemMetricRows } from '@/lib/daily-data/orgMetrics'
import { metricDescriptor } from '@/lib/metrics/descriptors'
import { normalizeMetricEntries } from '@/lib/metrics/normalizeEntries'
import { aggregateMetricPeriods } from '@/lib/metrics/periodRows'
import { tableCells } from '@/lib/metrics/tableCells'
import { memberships } from '../../accounts'
import { settleDefaultTemplates } from '../../migrations/defaultTemplates'
import { recallFormerQuestions } from '../../migrations/formerQuestions'
import { practice } from '../../testing'
import { metricEntries } from '../metrics/entries'
import { orgSettings } from '../settings/orgSettings'
import { dailyLogConfigs, dailyLogTemplates, habitEntries, orgHabits, orgMetrics } from './records'

test('seeding brings in what is missing and leaves what coaches changed', async () => {
  const { owner, assistant, stranger, store, orgId } = practice()
  // The last row has a key that is not among the built-in metrics. The list checked below holds
  // only the built-in ones, so seeding has to pass it over.
  const seed = { metrics: [...systemMetricRows(orgId), { org_id: orgId, key: 'sys-made-up', name: 'x' }] }
  // Takes the metric of what was eaten off the end, since it is listed without being seeded. What
  // remains can be compared with SYSTEM_METRICS one to one.
  const list = async () => {
    const metrics = (await owner.get(`/org-metrics?org_id=${orgId}`)).data
    expect(metrics.pop().key).toBe('nutrition_consumed')
    return metrics
  }
  expect((await stranger.post('/org-metrics/seed', seed)).status).toBe(403)
  await assistant.post('/org-metrics/seed', seed)
  expect((await list()).map((metric: any) => metric.key)).toEqual(SYSTEM_METRICS.map((metric) => metric.key))

  // Relies on height and weight being the first two built-in metrics, in this order.
  const [height, weight] = await list()
  // Only the name may change here: the key and is_system are sent along to show further down that
  // they had no effect.
  await owner.patch(`/org-metrics/${weight.id}`, { name: 'Morning weight', key: 'other', is_system: false })
  // An outdated category and a missing metric are what the second seeding has to mend. It puts
  // back 'body_composition' and the height, yet leaves the coach's "Morning weight" alone.
  store.update(orgMetrics, weight.id, { category: 'body' })
  store.remove(orgMetrics, height.id)
  await owner.post('/org-metrics/seed', seed)
  const after = await list()
  expect(after).toHaveLength(SYSTEM_METRICS.length)
  expect(after[1]).toMatchObject({
    key: 'sys-weight',
    name: 'Morning weight',
    category: 'body_composition',
    is_system: true,
  })
})

test("an organisation's own metrics are made, changed and deleted by its coaches", async () => {
  const { owner, assistant, stranger, store, orgId } = practice()
  // is_system is sent as true and has to come back false, so nobody can make a built-in metric
  // this way.
  const grip = { org_id: orgId, key: 'metric-1', name: 'Grip', is_system: true }
  const made = (await owner.post('/org-metrics', grip)).data
  expect(made).toMatchObject({ is_system: false, category: 'custom', input_type: 'number' })
  // The first repeats a metric that exists, the second has a key that begins like the built-in
  // ones, and the third has nothing but a space for a name.
  for (const wrong of [grip, { ...grip, key: 'sys-grip' }, { ...grip, key: 'metric-2', name: ' ' }]) {
    expect((await owner.post('/org-metrics', wrong)).status).toBe(422)
  }
  // A member without the right to change metrics gets 403, somebody from outside the organisation
  // 404.
  expect((await assistant.patch(`/org-metrics/${made.id}`, { name: 'x' })).status).toBe(403)
  expect((await stranger.delete(`/org-metrics/${made.id}`)).status).toBe(404)
  expect((await owner.patch(`/org-metrics/${made.id}`, { chart_kind: 'daily_bars' })).data.chart_kind).toBe(
    'daily_bars',
  )
  expect((await owner.patch(`/org-metrics/${made.id}`, { chart_kind: 'notes' })).status).toBe(422)
  expect((await owner.delete(`/org-metrics/${made.id}`)).status).toBe(200)

  // Goes straight into the store, because the route would have made it an ordinary metric that its
  // coach may delete.
  const builtIn = store.insert(orgMetrics, systemMetricRows(orgId)[0] as any)
  expect((await owner.delete(`/org-metrics/${builtIn.id}`)).status).toBe(403)
})

test('a metric keeps a name of its own, sound ranges and the values recorded on it', async () => {
  const { owner, store, orgId, anna } = practice()
  const add = async (key: string, name: string) => (await owner.post('/org-metrics', { org_id: orgId, key, name })).data
  const grip = await add('metric-1', 'Grip')
  const change = async (id: string, changes: object) => (await owner.patch(`/org-metrics/${id}`, changes)).status
  const other = await add('metric-2', 'Reach')
  // Names are compared regardless of case, so "GRIP" collides with "Grip". A metric doesn't
  // collide with itself, which is why "Reach" may become "reach".
  expect(await change(other.id, { name: 'GRIP' })).toBe(422)
  expect(await change(other.id, { name: 'reach' })).toBe(200)
  expect(await change(grip.id, { range_good_min: 30 })).toBe(200)
  // The request holds only the upper end. It is refused because 20 lies below the 30 already
  // stored, so the check has to look at the row as it would be after the change.
  expect(await change(grip.id, { range_good_max: 20 })).toBe(422)

  const energy = store.insert(orgMetrics, systemMetricRows(orgId).find(({ key }) => key === 'sys-energy') as any)
  const scaleOf = async (input_type: string) => {
    const { data } = await owner.patch(`/org-metrics/${energy.id}`, { input_type })
    return [data.min_value, data.max_value, data.unit]
  }
  // The types are tried one after the other on the same metric, and its range and unit have to
  // survive each change. The type is passed as the message, to tell which one failed.
  for (const type of ['stars', 'boolean', 'scale_10']) expect(await scaleOf(type), type).toEqual([1, 10, '/10'])

  const value = { metric_key: grip.key, recorded_date: '2026-03-01', value: 40 }
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [value] })
  // One recorded value is enough to keep "Grip", and the message gives the number. "Reach" has
  // none and can go.
  const refused = await owner.delete(`/org-metrics/${grip.id}`)
  expect([refused.status, refused.body.message]).toEqual([409, expect.stringContaining('1 recorded value')])
  expect((await owner.delete(`/org-metrics/${other.id}`)).status).toBe(200)
})

test('whoever edits forms may make the metric of a question, whatever others are called', async () => {
  const { server, owner, assistant, orgId } = practice()
  // Has the role of an assistant like the other one, but with a permission that the other lacks.
  // That alone makes the difference between 403 and a metric.
  const editor = server.member('Edda', orgId, 'assistant', { permissions: { can_respond_check_ins: true } })
  await owner.post('/org-metrics/seed', { metrics: systemMetricRows(orgId) })
  const ask = (key: string, person = editor) =>
    person.post('/org-metrics/for-question', { org_id: orgId, key, name: 'Mood', input_type: 'scale', max_value: 5 })
  expect((await ask('custom-1', assistant)).status).toBe(403)
  // The plain name is taken after the seeding, so the first question gets "Mood (2)" and the
  // second "Mood (3)". Asking again with custom-1 returns the metric already made, not a fourth
  // name. The requests run in turn, as each name depends on those before it.
  const names = [await ask('custom-1'), await ask('custom-2'), await ask('custom-1')].map(({ data }) => data.name)
  expect(names).toEqual(['Mood (2)', 'Mood (3)', 'Mood (2)'])
})

test('library items are each coach’s own, stand among the metrics, and stay while somebody is asked about them', async () => {
  const { owner, restricted, assistant, stranger, anna, orgId } = practice()
  const item = {
    org_id: orgId,
    kind: 'metric',
    name: 'Cold plunge!',
    input_type: 'scale',
    min: 1,
    max: 5,
    category: 'sleep',
  }
  const plunge = (await owner.post('/coach-library', item)).data
  expect(plunge).toMatchObject({ key: 'custom-cold-plunge', kind: 'metric', min: 1, max: 5, category: 'sleep' })
  // The same name from another coach is allowed; only the key gets a number, as it has to be
  // unique in the organisation.
  expect((await restricted.post('/coach-library', item)).data.key).toBe('custom-cold-plunge-2')
  expect((await owner.get(`/org-metrics?org_id=${orgId}`)).data[0]).toMatchObject({ key: plunge.key, max_value: 5 })

  const library = (await restricted.get(`/coach-library?org_id=${orgId}`)).data
  expect(library.mine).toMatchObject([{ key: 'custom-cold-plunge-2' }])
  expect(library.others).toMatchObject([{ key: plunge.key, owner_name: 'Olga' }])

  const address = `/coach-library/${plunge.key}`
  const renamed = await owner.patch(address, { org_id: orgId, name: 'Ice bath' })
  // Only the name was sent, so the upper limit and the category have to be what they were.
  expect(renamed.data).toMatchObject({ name: 'Ice bath', max: 5, category: 'sleep' })
  // The restricted coach may have a library, but not change what another coach made, as long as
  // that coach is a member. The assistant may not add items at all.
  expect((await restricted.patch(address, { org_id: orgId, name: 'x' })).status).toBe(403)
  expect((await assistant.post('/coach-library', item)).status).toBe(403)
  expect((await stranger.get(`/coach-library?org_id=${orgId}`)).status).toBe(403)
  expect((await owner.post('/coach-library', { ...item, name: '' })).status).toBe(422)

  const config = `/clients/${anna.id}/daily-log-config`
  // While a daily log asks about the metric it can't be deleted. Emptying the log lifts this, and
  // the same is then tried with a form.
  await owner.put(config, { fields_json: [{ key: plunge.key, label: 'Ice bath' }] })
  const refused = await owner.delete(`${address}?org_id=${orgId}`)
  expect([refused.status, refused.body.message]).toEqual([409, expect.stringContaining('1 daily log')])
  await owner.put(config, { fields_json: [] })

  // The form that a client had before this one is on no list.
  const fields_json = [{ id: 'q', type: 'scale', label: 'Ice bath', metricId: plunge.key }]
  // With `replace` the client's earlier check-in form gives way to the new one. Only the form in
  // use counts, so the second call below frees the metric.
  const give = (fields: object[]) =>
    owner.post(`/clients/${anna.id}/forms`, { category: 'check_in', fields_json: fields, replace: true })
  await give(fields_json)
  expect((await owner.delete(`${address}?org_id=${orgId}`)).body.message).toContain('1 form')
  await give([{ id: 'q', type: 'scale', label: 'Energy' }])
  expect((await owner.delete(`${address}?org_id=${orgId}`)).status).toBe(200)
  // What is left is the restricted coach's metric of the same name and nutrition_consumed.
  expect((await owner.get(`/org-metrics?org_id=${orgId}`)).data).toHaveLength(2)
})

test('what a client ate is listed as a metric that nobody makes, changes or records', async () => {
  const { owner, anna, orgId } = practice()
  const [consumed] = (await owner.get(`/org-metrics?org_id=${orgId}`)).data
  expect(consumed).toMatchObject({ key: 'nutrition_consumed', category: 'nutrition', is_system: true })
  const entry = { metric_key: consumed.key, recorded_date: '2026-03-01', value: 2000 }
  const refused = await Promise.all([
    owner.post('/org-metrics', { org_id: orgId, key: consumed.key, name: 'Mine' }),
    owner.patch(`/org-metrics/${consumed.id}`, { name: 'Mine' }),
    owner.delete(`/org-metrics/${consumed.id}`),
    owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [entry] }),
  ])
  // In the order of the requests: its key can't be taken for a new metric, it is not found for
  // changing or deleting, and no value can be recorded on it.
  expect(refused.map(({ status }) => status)).toEqual([422, 404, 404, 422])
})

test('answers that a coach rewords in one daily log stay as they are in others, and in what was answered', async () => {
  const { owner, anna, boris, orgId, store } = practice()
  // The stored value is the label in lower case, so the tests below can tell an untouched answer,
  // 'sweet', from one that was given its words, 'Sweet'.
  const option = (label: string, numeric_value: number) => ({ value: label.toLowerCase(), label, numeric_value })
  const options = [option('Sweet', 1), option('Salty', 2), option('Both', 3)]
  const item = { org_id: orgId, kind: 'metric', name: 'Cravings', input_type: 'select', options }
  const { key } = (await owner.post('/coach-library', item)).data
  const config = ({ id }: { id: string }) => `/clients/${id}/daily-log-config`
  const asking = (asked: object[]) => ({ fields_json: [{ key, label: 'Cravings', config: { options: asked } }] })
  // Two answers have a text and two only a number, which has to be matched with an option's
  // numeric_value. Each falls on a day of its own, so ordering by date gives them back in this
  // order.
  const answers = [{ value: 1, text_value: 'sweet' }, { value: 1 }, { value: 2, text_value: 'salty' }, { value: 3 }]
  const entries = answers.map((answer, day) => ({ ...answer, metric_key: key, recorded_date: `2026-03-0${day + 1}` }))
  const dora = (await owner.post('/clients', { org_id: orgId, full_name: 'Dora Beck' })).data
  for (const client of [anna, boris, dora]) {
    // Dora gets no daily log. With no options of her own she depends on those of the library,
    // while the logs of Anna and Boris hold a copy.
    if (client !== dora) await owner.put(config(client), asking(options))
    await owner.post(`/clients/${client.id}/metric-entries/upsert`, { entries })
  }
  const saidBy = ({ id }: { id: string }) =>
    store.list(metricEntries, { client_id: id }, { order: 'recorded_date' }).map((entry) => entry.text_value)
  const before = saidBy(boris)

  // "Sweet" gets another label under the same value, "Salty" stays and "Both" is dropped. So
  // answers of 1 and 3 need their old words, and those of 2 don't.
  const reworded = [{ ...options[0], label: 'Chocolate' }, options[1]!]
  await owner.patch(`/coach-library/${key}`, { org_id: orgId, options: reworded })
  // A change without options must not touch the answers again. It also shows that a log takes over
  // the new name but keeps its own options.
  await owner.patch(`/coach-library/${key}`, { org_id: orgId, name: 'Hunger' })
  expect((await owner.get(config(boris))).data.fields_json[0]).toMatchObject({ label: 'Hunger', config: { options } })
  expect([saidBy(anna), saidBy(boris)], 'nothing is saved yet').toEqual([before, before])
  // For Dora 'sweet' and the bare 1 both become 'Sweet' and the bare 3 becomes 'Both'. 'salty' is
  // still an option with the same label, so it stays as stored.
  expect(saidBy(dora), 'who is asked as the library has it').toEqual(['Sweet', 'Sweet', 'salty', 'Both'])

  // Now Anna's own log changes, and her answers get the words of the log it replaces. Boris's log
  // was not saved, so his stay as they were.
  await owner.put(config(anna), asking(reworded))
  expect([saidBy(anna), saidBy(boris)]).toEqual([['Sweet', 'Sweet', 'salty', 'Both'], before])
})

test('what a client has answered keeps its column in Daily Data when their log no longer asks for it', async () => {
  const { owner, anna, orgId, store } = practice()
  const url = `/clients/${anna.id}/daily-log-config`
  const { key } = (await owner.post('/coach-library', { org_id: orgId, kind: 'metric', name: 'Καφές' })).data
  // The label is the key itself, so the lists below show which questions came straight from the
  // saved log and which were renamed since.
  const field = (key: string) => ({ key, label: key })
  const long = { fields_json: ['sys-blood-pressure', 'sys-energy', key].map(field), habits_json: [field('read')] }
  await owner.put(url, long)
  // Blood pressure is answered under the key of one of its parts, sys-bp-systolic, and must still
  // count as answered. Energy gets no value, so it has to be missing from the former questions.
  const entries = ['sys-bp-systolic', key].map((metric_key) => ({ metric_key, recorded_date: '2026-03-01', value: 2 }))
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  const answer = { org_id: orgId, client_id: anna.id, habit_key: 'read', recorded_date: '2026-03-01' }
  store.insert(habitEntries, { ...answer, value: null, completed: true })

  // Saves a log and returns the names of the questions it no longer asks, those of fields before
  // those of habits.
  const former = async (log: object) => {
    await owner.put(url, log)
    const { former_fields_json, former_habits_json } = (await owner.get(url)).data
    return [...former_fields_json, ...former_habits_json].map((one) => one.label ?? one.name)
  }
  expect(await former({ fields_json: [field('sys-weight')], habits_json: [] })).toEqual([
    'sys-blood-pressure',
    key,
    'read',
  ])
  // The new name has to reach a question that is only among the former ones. Saving yet another
  // log then must not lose those remembered from before.
  await owner.patch(`/coach-library/${key}`, { org_id: orgId, name: 'Coffee' })
  expect(await former({ fields_json: [field('sys-steps')] })).toEqual(['sys-blood-pressure', 'Coffee', 'read'])

  // As earlier versions left it.
  for (const { id } of store.list(metricEntries)) store.update(metricEntries, id, { source_type: 'daily_log' })
  // Without the two lists, recallFormerQuestions has to work them out from the recorded answers.
  // It can't take the labels from the log either, which is why the habit is added below: "Read" is
  // its name there.
  store.update(dailyLogConfigs, anna.id, { former_fields_json: undefined, former_habits_json: undefined })
  store.insert(orgHabits, { org_id: orgId, key: 'read', name: 'Read', input_mode: 'boolean' } as never)
  recallFormerQuestions(store)
  // Sorted, since only which questions come back matters here, not their order.
  expect((await former({})).toSorted()).toEqual(['Blood Pressure', 'Coffee', 'Read'])
  // Once the log asks for all of them again, none is a former question.
  expect(await former(long)).toEqual([])
})

test('a renamed library metric is renamed wherever it is asked, and stays while it has values', async () => {
  const { owner, anna, orgId, store } = practice()
  const make = (name: string) => owner.post('/coach-library', { org_id: orgId, kind: 'metric', name })
  const { key } = (await make('Καφές')).data
  const config = `/clients/${anna.id}/daily-log-config`
  // The label is stored in the fields and again in the columns, and both copies have to follow a
  // change of name.
  const log = { fields_json: [{ key, label: 'Καφές' }], columns_json: [{ key, label: 'Καφές' }] }
  await owner.put(config, log)
  await owner.post('/daily-log-templates', { org_id: orgId, name: 'Short', ...log })

  const options = [{ value: 'none', label: 'None', numeric_value: 0 }]
  await owner.patch(`/coach-library/${key}`, { org_id: orgId, name: 'Coffee', category: 'nutrition', options })
  const [template] = (await owner.get(`/daily-log-templates?org_id=${orgId}`)).data
  for (const asked of [(await owner.get(config)).data, template]) {
    // Compared as a whole: name and category are taken over, but the library's new options are not
    // written into a log or template that has none of its own.
    expect(asked.fields_json).toEqual([{ key, label: 'Coffee', category: 'nutrition' }])
    expect(asked.columns_json[0].label).toBe('Coffee')
  }
  const [metric] = (await owner.get(`/org-metrics?org_id=${orgId}`)).data
  // The same metric is changed through the general list this time, which has to reach the daily
  // log just as well.
  await owner.patch(`/org-metrics/${metric.id}`, { name: 'Cups' })
  expect((await owner.get(config)).data.fields_json[0]).toMatchObject({ label: 'Cups', category: 'nutrition' })

  const entry = { metric_key: key, recorded_date: '2026-03-01', value: 2 }
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [entry] })
  // The log and the template stop asking, so the recorded value is the only thing left that can
  // prevent the deletion.
  await owner.put(config, { fields_json: [] })
  await owner.delete(`/daily-log-templates/${template.id}`)
  const remove = () => owner.delete(`/coach-library/${key}?org_id=${orgId}`)
  expect((await remove()).body.message).toBe('"Cups" has 1 recorded value, which would lose their meaning.')
  // Earlier versions deleted it all the same. Its key stays with the values.
  const values = store.list(metricEntries, { metric_key: key })
  // With its values out of the way the metric can be deleted. One value is then put back, which
  // leaves an answer whose metric is gone.
  store.removeWhere(metricEntries, { metric_key: key })
  expect((await remove()).status).toBe(200)
  store.insert(metricEntries, values[0]!)
  // The old key still has a value, so freeKey must pass it over, or the new metric would show an
  // answer given to the other.
  expect((await make('Τσάι')).data.key).not.toBe(key)
})

test('a habit with answers stays, and what a coach who has left had in the library is everybody’s', async () => {
  const { owner, restricted, anna, orgId, store } = practice()
  const item = { org_id: orgId, kind: 'habit', input_type: 'boolean' }
  const { key } = (await restricted.post('/coach-library', { ...item, name: 'Stretch' })).data
  const day = { recorded_date: '2026-03-01', value: null, completed: true }
  const answer = store.insert(habitEntries, { org_id: orgId, client_id: anna.id, habit_key: key, ...day })
  const [path, library] = [`/coach-library/${key}?org_id=${orgId}`, `/coach-library?org_id=${orgId}`]
  expect((await owner.get(library)).data).toMatchObject({ mine: [], others: [{ key, owner_name: 'Rita' }] })
  // Refused because of whose habit it is. The answer to it only comes into play further down, when
  // the same request gets 409.
  expect((await owner.delete(path)).status).toBe(403)

  // Ends the membership but leaves the habit's created_by as it is. With its maker no longer a
  // member, the habit counts as the owner's own and may be changed.
  store.removeWhere(memberships, { user_id: restricted.user!.id })
  expect((await owner.get(library)).data).toMatchObject({ mine: [{ key }], others: [] })
  expect((await owner.patch(path, { org_id: orgId, name: 'Mobility' })).status).toBe(200)
  expect((await owner.delete(path)).status).toBe(409)
  // The answer was the last obstacle; without it the habit can be deleted.
  store.remove(habitEntries, answer.id)
  expect((await owner.delete(path)).status).toBe(200)
})

test('a habit that is renamed after a lost answer is made once, under its last name', async () => {
  const { owner, orgId } = practice()
  // Builds the request by hand to set the idempotency key.
  const send = (name: string, key: string) =>
    owner.fetch(
      new Request('http://test.local/api/org-habits', {
        method: 'POST',
        headers: { authorization: `Bearer ${owner.token}`, 'content-type': 'application/json', 'idempotency-key': key },
        body: JSON.stringify({ org_id: orgId, key: 'custom-stretch', name, input_mode: 'boolean' }),
      }),
    )
  await send('Strech', 'first')
  // The second request names its own key and that of the first, whose answer is taken as lost. The
  // habit made then has to give way, or there would be two, or a refusal because custom-stretch is
  // taken.
  expect((await send('Stretch', 'second,first')).status).toBe(200)
  expect((await owner.get(`/org-habits?org_id=${orgId}`)).data).toMatchObject([{ name: 'Stretch' }])
})

test('habits are seeded once and shared; a coach’s own ones are in the library', async () => {
  const { owner, restricted, stranger, anna, orgId } = practice()
  const protein = { org_id: orgId, key: 'sys-hit-protein', name: 'Hit Protein Target', input_mode: 'boolean' }
  // Two people seed the same habit. Together with the coach's own one the list further down has
  // two entries, so the second seeding added nothing.
  for (const person of [owner, restricted]) await person.post('/org-habits/seed', { habits: [protein] })
  const own = {
    org_id: orgId,
    key: 'custom-stretch',
    name: 'Stretch',
    input_mode: 'numeric',
    goal_value: 10,
    goal_unit: 'min',
  }
  await owner.post('/org-habits', own)
  expect((await owner.post('/org-habits', own)).body.errors.name[0]).toContain('"Stretch"')
  expect((await stranger.post('/org-habits', own)).status).toBe(403)
  expect((await owner.get(`/org-habits?org_id=${orgId}`)).data).toHaveLength(2)

  const { mine, shared } = (await owner.get(`/coach-library?org_id=${orgId}`)).data
  expect(shared).toMatchObject([{ key: protein.key, kind: 'habit' }])
  // The library has its own words for a habit's columns: numeric reads as number and goal_unit as
  // unit.
  expect(mine).toMatchObject([{ key: own.key, input_type: 'number', unit: 'min', goal_value: 10 }])

  const config = `/clients/${anna.id}/daily-log-config`
  // Anna's goal is 20 and differs from the library's. The change below brings her the new name but
  // not the goal of 15, as hers was set for her.
  await owner.put(config, { habits_json: [{ key: own.key, name: own.name, goal_value: 20 }] })
  await owner.patch(`/coach-library/${own.key}`, { org_id: orgId, name: 'Mobility', goal_value: 15 })
  expect((await owner.get(config)).data.habits_json).toEqual([{ key: own.key, name: 'Mobility', goal_value: 20 }])
  expect((await owner.delete(`/coach-library/${own.key}?org_id=${orgId}`)).status, 'Anna is asked about it').toBe(409)
})

test('the default daily log template is the one that new clients get, wherever it was chosen', async () => {
  const { store, owner, assistant, stranger, orgId } = practice()
  const make = async (name: string) =>
    (await owner.post('/daily-log-templates', { org_id: orgId, name, is_default: true })).data
  // Both are made as the default, one after the other. The second takes this from the first, and
  // the settings name the second without having been saved by anybody.
  const [first, second] = [await make('Short'), await make('Long')]
  const defaults = async () =>
    (await owner.get(`/daily-log-templates?org_id=${orgId}`)).data
      .map((one: any) => `${one.name} ${one.is_default}`)
      .sort()
  const settings = async () => (await owner.get(`/org-settings?org_id=${orgId}`)).data?.settings_json
  expect(await defaults()).toEqual(['Long true', 'Short false'])
  expect(await settings()).toEqual({ defaultDailyLogTemplateId: second.id })
  await owner.patch(`/daily-log-templates/${first.id}`, { is_default: true })
  expect(await defaults()).toEqual(['Long false', 'Short true'])
  expect(await settings()).toEqual({ defaultDailyLogTemplateId: first.id })
  // Chooses the default from the other side, through the settings. The mark on the templates has
  // to follow.
  const choose = (id: string | null) =>
    owner.put('/org-settings', {
      org_id: orgId,
      settings_json: { unitSystem: 'metric', defaultDailyLogTemplateId: id },
    })
  await choose(second.id)
  expect(await defaults()).toEqual(['Long true', 'Short false'])
  await owner.patch(`/daily-log-templates/${second.id}`, { is_default: false })
  // Taking the mark away clears the choice in the settings and leaves the unit system beside it
  // untouched.
  expect(await settings()).toEqual({ unitSystem: 'metric', defaultDailyLogTemplateId: null })
  await choose(first.id)

  // Before, each place had a default of its own.
  store.update(dailyLogTemplates, first.id, { is_default: false })
  // Now the marks say "Long" while the settings say "Short". The migration has to go by the
  // settings.
  store.update(dailyLogTemplates, second.id, { is_default: true })
  settleDefaultTemplates(store)
  expect(await defaults(), 'what new clients got').toEqual(['Long false', 'Short true'])
  // With nothing in the settings, the marked template is entered there instead.
  store.update(orgSettings, orgId, { settings_json: {} })
  settleDefaultTemplates(store)
  expect(await settings(), 'nothing had been chosen').toEqual({ defaultDailyLogTemplateId: first.id })

  expect((await owner.patch(`/daily-log-templates/${first.id}`, { fields_json: 'none' })).status).toBe(422)
  expect((await assistant.delete(`/daily-log-templates/${second.id}`)).status).toBe(403)
  expect((await stranger.delete(`/daily-log-templates/${second.id}`)).status).toBe(404)
  // Deleting a template that isn't the default leaves the default where it is.
  await owner.delete(`/daily-log-templates/${second.id}`)
  expect(await defaults()).toEqual(['Short true'])
})

test("a client's daily log keeps the parts that a save leaves out", async () => {
  const { owner, restricted, assistant, stranger, anna, boris } = practice()
  const config = `/clients/${anna.id}/daily-log-config`
  // A client without a saved log is no error: the answer succeeds with null.
  expect((await owner.get(config)).body).toMatchObject({ success: true, data: null })
  await restricted.put(config, { template_id: 't1', columns_json: [{ key: 'sys-weight' }] })
  // Sends only fields, so the template and columns that the other coach saved have to remain. The
  // client in the body is ignored in favour of the one in the address, or the log would end up
  // with Boris.
  const saved = (await owner.put(config, { fields_json: [{ key: 'sys-steps' }], client_id: boris.id })).data
  expect(saved).toMatchObject({ client_id: anna.id, template_id: 't1', columns_json: [{ key: 'sys-weight' }] })
  expect((await owner.get(config)).data).toEqual(saved)

  expect((await owner.put(config, { habits_json: [{ name: 'without a key' }] })).status).toBe(422)
  // The restricted coach can save Anna's log above, but Boris is not found for the same person.
  expect((await restricted.get(`/clients/${boris.id}/daily-log-config`)).status).toBe(404)
  expect((await assistant.put(config, {})).status).toBe(403)
  expect((await stranger.put(config, {})).status).toBe(404)
})

// Each case changes a metric's unit and back. From L to ml the 2.4 is converted to 2,400. Between
// mg/dL and mmol/L nothing is converted, so each value keeps the unit it was given in. From hours
// to hrs only the word changes. Weights are shown in kg even when lb is chosen, so a later 5 lb
// reads 5 × 0.4536, or 2.27 kg.
test.each<[was: string, unit: string, value: number, shown: string, later: string, back: string]>([
  ['L', 'ml', 2.4, '2,400 ml', '5 ml', '2.4 L'],
  // Nobody can say how much of one is the other, which is no reason to call it that.
  ['mg/dL', 'mmol/L', 99, '99 mg/dL', '5 mmol/L', '99 mg/dL'],
  ['hours', 'hrs', 7.5, '7.5 hrs', '5 hrs', '7.5 hours'],
  ['kg', 'lb', 80, '80 kg', '2.27 kg', '80 kg'],
])('after a change from %s to %s, a value of %d reads %s', async (was, unit, value, shown, later, back) => {
  const { owner, orgId, anna } = practice()
  const entries = `/clients/${anna.id}/metric-entries`
  const record = (recorded_date: string, value: number, more = {}) =>
    owner.post(`${entries}/upsert`, { entries: [{ metric_key: 'own', recorded_date, value, ...more }] })
  // Takes the entries through the same steps as a table of days: brought to the metric's unit,
  // grouped by day, then written out. The three days of the span give three readings.
  const table = async (metric: OrgMetric) => {
    const descriptor = metricDescriptor(metric)
    const reading = { displayUnit: descriptor.unit, storedUnit: descriptor.storedUnit }
    const recorded = normalizeMetricEntries((await owner.get(entries)).data, reading)
    const span = { from: '2026-03-02', to: '2026-03-04' }
    const rows = aggregateMetricPeriods({ entries: recorded, granularity: 'daily', span })
    return rows.map((row) => tableCells(row, descriptor).values[0])
  }
  const { id } = (await owner.post('/org-metrics', { org_id: orgId, key: 'own', name: 'Own', unit: was })).data
  // A value that names no unit is in that of its metric.
  await record('2026-03-02', value)
  const changed = (await owner.patch(`/org-metrics/${id}`, { unit })).data
  await record('2026-03-03', 5, { unit })
  // Forms and daily logs go on asking as they did.
  await record('2026-03-04', value, { unit: was })
  // The first value named no unit and the third names the old one. Both have to read the same, so
  // the first must not be taken for a value in the new unit.
  expect(await table(changed)).toEqual([shown, later, shown])
  expect((await table((await owner.patch(`/org-metrics/${id}`, { unit: was })).data))[0]).toBe(back)
})

// A figure counts only if its unit is the built-in one under some name. "Schritte" is German for
// steps, so 9000 stays 9000, while 9 cups must not pass for 9 of the unit that water is counted
// in.
test.each<[key: string, unit: string, value: number, counted: number | undefined]>([
  ['sys-water', 'cups', 9, undefined],
  ['sys-steps', 'Schritte', 9000, 9000],
])('%s in %s: of %d, figures in the built-in unit count %s', async (metric_key, unit, value, counted) => {
  const { owner, orgId, anna } = practice()
  await owner.post('/org-metrics/seed', { metrics: [{ org_id: orgId, key: metric_key }] })
  const [metric] = (await owner.get(`/org-metrics?org_id=${orgId}`)).data
  await owner.patch(`/org-metrics/${metric.id}`, { unit })
  const entries = [{ metric_key, recorded_date: '2026-03-02', value }]
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries })
  const { days } = (await owner.get(`/clients/${anna.id}/effective-metrics?from=2026-03-02&to=2026-03-02`)).data
  // A metric left out of the day gives undefined here, which is what the case of the cups expects.
  expect(days[0].values[metric_key]?.value).toBe(counted)
})
