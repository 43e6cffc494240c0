/*
 * Sends writing requests again under idempotency keys, as after a lost answer, and checks what is
 * left in the store. The same key alone asks for the first answer once more. A list such as 'b,a'
 * carries a corrected request: its own new key comes first, then those of the earlier tries it
 * replaces, newest first. The first two tests walk the examples of one shared sweep and roll back
 * after each; the others set up a practice() of their own and follow single cases. Most of these
 * use small helpers that send one request and return what is stored afterwards, so that each
 * expectation shows the state after that try.
 */
import type Database from 'libsql'
import { beforeAll, expect, test, vi } from 'vitest'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { newId } from '@/lib/base/ids'
import { clients, memberships, users } from './accounts'
import { createApp } from './app'
import { uploads } from './files'
import { clientPlanPhases, clientPlans, clientSessions } from './rooms/client-training/records'
import { formAssignments, forms } from './rooms/forms/records'
import { groupMembers } from './rooms/groups/records'
import { invitations } from './rooms/settings/invitations'
import { workouts } from './rooms/workout/records'
import { collections } from './store/collection'
import { ANNAS_TIME_ZONE, type Person, practice } from './testing'
import type { Example } from './testing/requests'
import { nameOf, Sweep } from './testing/sweep'

// Three minutes for each test and hook, as the sweep is prepared in a hook and its examples then
// run one after another within a single test.
vi.setConfig({ testTimeout: 180_000, hookTimeout: 180_000 })

/** Sends what a browser sends: each time with the same key when it tries again. */
async function send(person: Person, method: string, path: string, body: unknown, key: string, answer = person.fetch) {
  // A form goes without a content type, because Request has to set the multipart one itself, with
  // the boundary it has chosen.
  const isForm = body instanceof FormData
  const headers = { authorization: `Bearer ${person.token}`, 'idempotency-key': key }
  const response = await answer(
    new Request(`http://test.local/api${path}`, {
      method,
      headers: isForm ? headers : { ...headers, 'content-type': 'application/json' },
      body: isForm ? body : method === 'DELETE' ? undefined : JSON.stringify(body),
    }),
  )
  // The body stays plain text, so that two answers can be compared character for character.
  return { status: response.status, text: await response.text() }
}

/**
 * Shared by the two tests that walk the examples. What an example writes has to be rolled back, or
 * the next one would start from other records.
 */
const sweep = new Sweep()
beforeAll(() => sweep.prepare(({ method }) => method !== 'GET'))

/**
 * Fills the parameters into the route: the segments 'clients', ':id', 'notes' with the id 'a/b'
 * become '/clients/a%2Fb/notes'.
 */
const pathOf = ({ route, params }: Example) =>
  route.segments.map((one) => `/${one.startsWith(':') ? encodeURIComponent(params[one.slice(1)]!) : one}`).join('')

/**
 * Runs the work in a transaction that is rolled back, also when the work throws. What it returns
 * outlives the rollback, so anything to be compared later has to be read from the store inside it.
 * Calls must follow one another, never nest or overlap, since SQLite refuses a BEGIN within an
 * open transaction.
 */
async function takenBack<T>(work: () => Promise<T>): Promise<T> {
  const inner = sweep.store as unknown as { depth: number; db: Database.Database }
  inner.db.exec('BEGIN')
  // Tells the store that a transaction is already open on its connection; it is set back to 0
  // before the rollback.
  inner.depth = 1
  try {
    return await work()
  } finally {
    inner.depth = 0
    inner.db.exec('ROLLBACK')
  }
}

test('whatever makes or sends something does so once, when the answer is lost and it is tried again', async () => {
  const { server, store, examples, user } = sweep
  server.allowsUndeclared = true
  store.update(users, user.id, { is_super_admin: true })
  const person = server.person(user)
  // The spy lets the inserts through and only records their arguments and results.
  const inserted = vi.spyOn(store, 'insert')
  /** Sends a request, and returns its answer and the kinds of what it has made. */
  const outcomeOf = async (example: Example, key: string) => {
    // Forgets the inserts of the request before, which would otherwise count as made by this one
    // too.
    inserted.mockClear()
    const { text } = await send(person, example.route.method, pathOf(example), example.input, key)
    // Calls and results share their positions, so each result finds its collection in the first
    // argument of its call.
    const records = inserted.mock.results.map(({ value }, at) => ({ of: inserted.mock.calls[at]![0], id: value?.id }))
    // Counts only what is still there after the answer: logs, inserts without an id and records
    // that were removed again during the request drop out.
    return { text, made: records.flatMap(({ of, id }) => (of.isLog || !id || !store.get(of, id) ? [] : of.name)) }
  }
  const making: string[] = []
  const faults: string[] = []
  for (const example of examples.filter(({ isAccepted }) => isAccepted)) {
    const key = newId()
    // Both tries share one transaction, as the second has to find what the first has left. The
    // array is evaluated in order, so the second is sent only after the first is answered.
    const [first, second] = await takenBack(async () => [await outcomeOf(example, key), await outcomeOf(example, key)])
    const name = nameOf(example.route)
    // A request that makes nothing is no fault, but it does not count towards the minimum below
    // either.
    if (first.made.length > 0) making.push(name)
    if (second.made.length > 0) faults.push(`${name} makes ${second.made} again`)
    if (first.made.length > 0 && example.route.method === 'POST' && second.text !== first.text)
      faults.push(`${name} answers otherwise`)
  }
  inserted.mockRestore()
  // Without this minimum the test would pass with no examples at all, since the list of faults
  // would be empty then too.
  expect(making.length).toBeGreaterThan(70)
  expect(faults).toEqual([])
})

/** What no form sends: one click, with nothing to type or choose, or a form that names the id of what it makes. */
const NEVER_CORRECTED = [
  'POST /admin/accounts/:id/impersonate',
  'POST /admin/accounts/:id/suspend',
  'POST /ai/approvals/:id',
  'POST /ai/assistant/threads',
  'POST /ai/assistant/threads/:id/send',
  'POST /ai/clients/:id/brief',
  'POST /ai/conversations/:id/summary',
  'POST /client-plans',
  'POST /clients',
  'POST /clients/:id/onboarding-invite',
  'POST /clients/:id/shopping-list/send',
  'POST /coach-favorite-poses/toggle',
  'POST /exercise-aliases',
  'POST /logout',
  'POST /org-metrics/for-question',
  'POST /programs/:id/duplicate',
  'POST /recipes/generate-images',
  'POST /section-templates/:id/duplicate',
  'POST /work-ping',
  'POST /workout-sessions/:id/duplicate',
]

test('what a form sends after a lost answer and a correction leaves what it would have left alone', async () => {
  const { server, store, examples, user } = sweep
  server.allowsUndeclared = true
  const person = server.person(store.update(users, user.id, { is_super_admin: true }))
  // Logs and deleted_records are not compared, so a replaced try may leave its traces there.
  const kinds = [...collections.values()].filter(({ name, isLog }) => !isLog && name !== 'deleted_records')
  // Remembers a version for each kind, which later shows what a request has touched without
  // comparing all records.
  const versions = () => new Map(kinds.map(({ name }) => [name, store.changes.versionOf(name)]))
  // Sorted, so that the order of the records does not matter. contentOf drops fields such as
  // client_id or created_at, which differ between two runs, while one like scheduled_date stays.
  const recordsOf = (of: (typeof kinds)[number]) => store.list(of).map(contentOf).sort()

  // Counts the examples whose input mentions this id anywhere.
  const isOf = (id: string) => examples.filter(({ input }) => JSON.stringify(input).includes(id)).length
  // Picks the two active clients that the examples mention most. With 9, 2 and 5 mentions, the
  // ones with 9 and 5 are taken, so that swapping them below changes as many inputs as possible.
  const [anna, boris] = store.list(clients, { status: 'active' }).sort((a, b) => isOf(b.id) - isOf(a.id))

  const faults: string[] = []
  for (const example of examples.filter(({ isAccepted, route }) => isAccepted && route.method === 'POST')) {
    const name = nameOf(example.route)
    if (NEVER_CORRECTED.includes(name)) continue
    // An editor that names its version sends the newest one.
    const { id: _, follows: __, revision: ___, is_main: ____, ...typed } = example.input
    // Makes two corrections: another text, and on the next line another client. The quotes are
    // part of the search, so only a value that is exactly "Some text" changes. An input with
    // neither is sent again as it was, under a new key.
    const otherwise = JSON.stringify(typed).replaceAll('"Some text"', '"Some other text"')
    const corrected = JSON.parse(otherwise.replaceAll(anna!.id, boris!.id))
    const write = (body: unknown, key: string) => send(person, 'POST', pathOf(example), body, key)
    const before = versions()
    // The measure: what the corrected request leaves when nothing went before it. The records are
    // read here, before the rollback takes them away.
    const wanted = await takenBack(async () => {
      const { status } = await write(corrected, newId())
      const changed = kinds.filter((of) => store.changes.versionOf(of.name) !== before.get(of.name))
      return { status, records: changed.map((of) => ({ of, left: recordsOf(of) })) }
    })
    // The same start, but now the mistyped request goes first and its answer counts as lost. The
    // corrected one names that key after its own.
    await takenBack(async () => {
      const lost = newId()
      await write(typed, lost)
      const { status } = await write(corrected, `${newId()},${lost}`)
      if (status !== wanted.status) faults.push(`${name} answers ${status}`)
      for (const { of, left } of wanted.records) {
        // Looks for contents that the measure does not have. The count is needed as well: if one
        // "x" is wanted and two are left, nothing is extra, but 2 is not 1.
        const extra = recordsOf(of).filter((one) => !left.includes(one))
        if (extra.length > 0 || store.count(of) !== left.length)
          faults.push(`${name} leaves ${of.name}: ${extra[0]?.slice(0, 300)}`)
      }
    })
  }
  expect(faults).toEqual([])
})

/** Without ids, moments, and what is made of them. */
const contentOf = (record: object) =>
  JSON.stringify(Object.fromEntries(Object.entries(record).sort()), (key, value) =>
    /(^|_)(ids?|at|hash|revision|key|index)$/.test(key) ? undefined : value,
  ).replace(/"[\da-f]{8}-[\da-f-]{27}"/g, '""')

test('the first answer is given again to the same person alone, over a restart too, while what it made is there', async () => {
  const { server, store, owner, restricted, stranger, anna, orgId } = practice()
  const path = `/clients/${anna.id}/notes`
  const body = { content: 'Sleeps badly since Tuesday' }
  const write = (person: Person, key: string, answer?: Person['fetch']) => send(person, 'POST', path, body, key, answer)
  const count = async () => (await owner.get(path)).data.length

  // A refused request does not use up its key: the valid note below goes through under the same
  // 'a'.
  const refused = await send(owner, 'POST', path, { content: 7 }, 'a')
  expect(refused.status).toBe(422)
  const first = await write(owner, 'a')
  expect(first.status).toBe(200)
  // A second app over the same store and files stands for a restart. It can know the first answer
  // only from what was stored, not from the memory of the first app.
  const restarted = createApp({ store, files: server.files })
  expect(await write(owner, 'a', restarted)).toEqual(first)
  expect(await count()).toBe(1)
  // Both searches together give one hit, so the words of the note are not stored a second time for
  // the sake of the repeated answer.
  expect(store.textsLike('*request_answers*').concat(store.textsLike('*Sleeps badly*'))).toHaveLength(1)

  // The same key of somebody else, and another key, are requests of their own.
  for (const other of [await write(restricted, 'a'), await write(owner, 'b')]) expect(other.text).not.toBe(first.text)
  // One note from the first key, one from the other person and one from key 'b'.
  expect(await count()).toBe(3)

  // So are those of one person in two practices.
  const [here, elsewhere] = [
    orgId,
    store.insert(memberships, { org_id: stranger.orgId, user_id: owner.user!.id, role: 'admin' }).org_id,
  ]
  // All three are sent under key 'c' without waiting for each other. The practice tells them
  // apart: the third gets the task of the first, the second one of its own.
  const made = [here, elsewhere, here].map((org) =>
    send(owner, 'POST', `/coach-tasks?working_in=${org}`, { title: 'Invoices' }, 'c'),
  )
  const tasks = (await Promise.all(made)).map(({ text }) => JSON.parse(text).data)
  expect(tasks.map(({ org_id }) => org_id)).toEqual([here, elsewhere, here])
  expect(tasks[2].id).toBe(tasks[0].id)

  // Once the note is gone its answer no longer holds, and the same key makes a new one: 3 notes,
  // less 1, plus 1.
  await owner.delete(`${path}/${JSON.parse(first.text).data.id}`)
  expect((await write(owner, 'a')).text).not.toBe(first.text)
  expect(await count()).toBe(3)

  // Whoever has left the practice is refused and does not get the kept answer, although the key is
  // known.
  store.remove(memberships, store.first(memberships, { user_id: restricted.user!.id })!.id)
  expect((await write(restricted, 'a')).status).toBe(403)
})

test('what makes several at once makes them anew when more was typed after a lost answer', async () => {
  const { owner, anna, boris, orgId, store } = practice()
  // Plans one message for each day and returns the texts of all that are planned then. The days
  // must have one digit, as the date puts a 0 before them.
  const planned = async (body: string, days: number[], key: string) => {
    const items = days.map((day) => ({
      client_id: anna.id,
      activity_type: 'auto_message',
      scheduled_date: `2126-03-0${day}`,
      config_json: { body },
    }))
    await send(owner, 'POST', '/scheduled-activities', { items }, key)
    const { data } = await owner.get(`/clients/${anna.id}/scheduled-activities`)
    return data.map((one: { config_json: { body: string } }) => one.config_json.body)
  }
  expect(await planned('Drink', [1, 2, 3], 'a')).toHaveLength(3)
  // The three messages of 'a' give way to two. Had they stayed there would be five, and had they
  // been matched one by one, a 'Drink' would be left over.
  expect(await planned('Drink water', [1, 2], 'b,a')).toEqual(['Drink water', 'Drink water'])
  // Every further correction carries the whole chain of keys; here it replaces the two messages of
  // 'b'.
  expect(await planned('Drink more water', [1], 'c,b,a')).toEqual(['Drink more water'])

  const { data: workout } = await owner.post('/workout-sessions', { org_id: orgId, name: 'Legs' })
  const trained = async (days: number[], key: string) => {
    const items = days.map((day) => ({
      client_id: anna.id,
      source_workout_session_id: workout.id,
      scheduled_date: `2126-03-0${day}`,
    }))
    await send(owner, 'POST', '/client-sessions', { items }, key)
    return store.list(clientSessions).map(({ scheduled_date }) => scheduled_date)
  }
  expect(await trained([1, 2], 'r')).toEqual(['2126-03-01', '2126-03-02'])
  // Neither of the first two days is in the correction, so both go and only the third is left.
  expect(await trained([3], 's,r')).toEqual(['2126-03-03'])

  const written = async (body: string, client_ids: string[], key: string) => {
    await send(owner, 'POST', '/messaging/bulk-message', { org_id: orgId, client_ids, body }, key)
    const { data } = await owner.get(`/conversations?org_id=${orgId}`)
    return data.map((one: { last_message: { body: string } | null }) => one.last_message?.body)
  }
  // Key 'a' was used above for scheduled activities. At another address it is a new request, so
  // these messages are sent.
  expect(await written('Closed on Friady', [anna.id, boris.id], 'a')).toEqual(['Closed on Friady', 'Closed on Friady'])
  // Boris is no longer among the recipients. His message is taken back but his conversation stays,
  // now without a last message, hence the undefined.
  expect(await written('Closed on Friday', [anna.id], 'b,a')).toEqual(['Closed on Friday', undefined])
  expect(store.textsLike('*Friady*')).toEqual([])
  // Uploads a file, sends it to both clients and then corrects that message by adding words to the
  // same attachment. Returns the names of all stored uploads.
  const withFile = async (name: string, key: string) => {
    const form = new FormData()
    form.set('file', new File(['%PDF'], name))
    form.set('organization_id', orgId)
    const { url } = (await owner.post('/media/upload', form)).data
    const message = { org_id: orgId, client_ids: [anna.id, boris.id], attachment_url: url }
    await send(owner, 'POST', '/messaging/bulk-message', message, key)
    await send(owner, 'POST', '/messaging/bulk-message', { ...message, body: 'Our hours' }, `again,${key}`)
    return store.list(uploads).map(({ original_name }) => original_name)
  }
  // The corrected message uses the same file, so taking back the first message must not take the
  // upload along.
  expect(await withFile('wrong.pdf', 'f')).toEqual(['wrong.pdf'])
  // This time the file itself was wrong. With the last message that used it, the upload of
  // 'wrong.pdf' goes as well.
  expect(await withFile('hours.pdf', 'g,again,f')).toEqual(['hours.pdf'])

  const item = { org_id: orgId, kind: 'habit', input_type: 'number' }
  await send(owner, 'POST', '/coach-library', { ...item, name: 'Walk' }, 'd')
  await send(owner, 'POST', '/coach-library', { ...item, name: 'Walk the dog' }, 'e,d')
  // Searches the answer as text, so the names are found at whatever depth they stand; each match
  // runs up to the closing quote.
  const names = JSON.stringify((await owner.get(`/coach-library?org_id=${orgId}`)).data).match(/Walk[^"]*/g)
  expect(names).toEqual(['Walk the dog'])

  const { data: program } = await owner.post('/programs', { org_id: orgId, name: 'Base' })
  const plansFrom = async (start_date: string, client_ids: string[], key: string) => {
    await send(owner, 'POST', `/programs/${program.id}/assign`, { client_ids, start_date }, key)
    return store.list(clientPlans).map((plan) => [plan.client_id, plan.start_date])
  }
  expect(await plansFrom('2126-03-04', [anna.id, boris.id], 'h')).toHaveLength(2)
  // Two plans from 4 March give way to a single one from 11 March, and Boris is left without a
  // plan.
  expect(await plansFrom('2126-03-11', [anna.id], 'i,h')).toEqual([[anna.id, '2126-03-11']])

  const { data: form } = await owner.post('/forms', {
    org_id: orgId,
    name: 'Intake',
    category: 'intake',
    fields_json: [{ id: 'q', type: 'text', label: 'Injuries?' }],
  })
  const askedOn = async (scheduled_date: string, key: string) => {
    const once = { form_id: form.id, client_id: anna.id, one_off: true, due_date: scheduled_date, scheduled_date }
    await send(owner, 'POST', '/form-assignments', once, key)
    return store.list(formAssignments, { client_id: anna.id }).map(({ due_date }) => due_date)
  }
  expect(await askedOn('2126-03-04', 'j')).toEqual(['2126-03-04'])
  expect(await askedOn('2126-03-05', 'k,j')).toEqual(['2126-03-05'])

  // Leaves out one-off assignments, as askedOn has just left one for Anna.
  const askedFor = async (client_ids: string[], key: string) => {
    await send(owner, 'POST', `/forms/${form.id}/assign`, { client_ids }, key)
    return store.list(formAssignments).flatMap((one) => (one.one_off ? [] : one.client_id))
  }
  expect(await askedFor([anna.id, boris.id], 'n')).toEqual([anna.id, boris.id])
  expect(await askedFor([anna.id], 'o,n')).toEqual([anna.id])

  const checkIn = async (name: string) => {
    const fields_json = [{ id: 'q', type: 'text', label: 'How was it?' }]
    return (await owner.post('/forms', { org_id: orgId, name, category: 'check_in', fields_json })).data.id
  }
  // Gives both clients a weekly check-in for the next request to replace.
  await owner.post(`/forms/${await checkIn('Weekly')}/assign`, {
    client_ids: [anna.id, boris.id],
    check_in_day: 'Friday',
  })
  const longer = await checkIn('Longer')
  const askedWeekly = async (client_ids: string[], key: string) => {
    await send(owner, 'POST', `/forms/${longer}/assign`, { client_ids, replace: true }, key)
    const names = new Map(store.list(forms).map((one) => [one.id, one.name]))
    const current = store.list(formAssignments).map((one) => [one.client_id, names.get(one.form_id)])
    // Lists for Anna and then for Boris the names of the forms they have now.
    return [anna, boris].map(({ id }) => current.filter(([of]) => of === id).map(([, name]) => name))
  }
  // Anna still has 'Intake' from the steps above, so her list only has to contain 'Longer'. Boris
  // has nothing else, and his must match exactly.
  expect(await askedWeekly([anna.id, boris.id], 'v')).toEqual([expect.arrayContaining(['Longer']), ['Longer']])
  // Taking back also restores what the first try had replaced: Boris, left out of the correction,
  // has his 'Weekly' again.
  expect(await askedWeekly([anna.id], 'w,v')).toEqual([expect.arrayContaining(['Longer']), ['Weekly']])

  const { data: chat } = await owner.post('/conversations', { org_id: orgId, type: 'group', name: 'Trip' })
  const inChat = async (client_ids: string[], key: string) => {
    const members = client_ids.map((client_id) => ({ client_id, conversation_id: chat.id }))
    await send(owner, 'POST', '/conversation-members', { members }, key)
    const { data } = await owner.get(`/conversations/${chat.id}/members`)
    return data.map((one: { client_id: string }) => one.client_id)
  }
  expect(await inChat([anna.id, boris.id], 't')).toEqual([anna.id, boris.id])
  // Both were added by the first try; Boris is taken out of the chat again, since the correction
  // names only Anna.
  expect(await inChat([anna.id], 'u,t')).toEqual([anna.id])

  const { data: group } = await owner.post('/groups', { org_id: orgId, name: 'Runners' })
  const inGroup = async (client_ids: string[], key: string) => {
    const members = client_ids.map((client_id) => ({ client_id, group_id: group.id }))
    await send(owner, 'POST', '/group-members', { members }, key)
    // Members without a client are left out of the list.
    return store.list(groupMembers).flatMap(({ client_id }) => client_id ?? [])
  }
  expect(await inGroup([anna.id, boris.id], 'p')).toEqual([anna.id, boris.id])
  expect(await inGroup([boris.id], 'q,p')).toEqual([boris.id])

  const invited = async (email: string, key: string) => {
    await send(owner, 'POST', '/team/memberships', { org_id: orgId, email, role: 'coach' }, key)
    return store.list(invitations).map((one) => one.email)
  }
  expect(await invited('dora@tset.example', 'l')).toEqual(['dora@tset.example'])
  // The invitation to the mistyped address must not stay open beside the corrected one.
  expect(await invited('dora@test.example', 'm,l')).toEqual(['dora@test.example'])
})

// Each row holds the words for the title, the address to post to, a function that makes the body
// and the permissions Leo has after his first try. With null his membership is removed instead.
test.each([
  ['who has left the practice', 'programs', (org_id: string) => ({ org_id, name: 'Base' }), null],
  ['who has lost the right', 'programs', (org_id: string) => ({ org_id, name: 'Base' }), { can_edit_training: false }],
  [
    'whose client was given to somebody else',
    'chat-messages',
    (org_id: string, conversation_id: string) => ({ conversation_id, body: `Hello ${org_id}` }),
    { restrict_to_assigned_clients: true },
  ],
])('a second try takes nothing back of somebody %s', async (_, kind, body, permissions) => {
  const { server, store, owner, anna, orgId } = practice()
  const leo = server.coach('Leo')
  const membership = { org_id: orgId, user_id: leo.user!.id, role: 'coach' } as const
  const { id } = store.insert(memberships, membership)
  // A client in Leo's own practice, where he keeps his rights whatever happens to him in the other
  // one.
  const { data: own } = await leo.post('/clients', { org_id: leo.orgId, full_name: 'Own' })
  const chatWith = async (person: typeof leo | typeof owner, client_id: string) =>
    (await person.post('/conversations', { org_id: person.orgId, type: 'direct', client_id })).data.id
  // The first try is made in the owner's practice, while Leo may still write there.
  const made = await send(leo, 'POST', `/${kind}`, body(orgId, await chatWith(owner, anna.id)), 'one')
  expect(made.status).toBe(200)

  if (permissions) store.update(memberships, id, { permissions })
  else store.remove(memberships, id)
  // The second try goes to Leo's own practice and is allowed there, but it names key 'one', whose
  // record lies where he has lost his access.
  const again = await send(leo, 'POST', `/${kind}`, body(leo.orgId, await chatWith(leo, own.id)), 'two,one')
  expect(again.status).toBe(200)
  expect(JSON.parse(again.text).data.id).not.toBe(JSON.parse(made.text).data.id)
  // The record of the first try is still there, and the second try has made one of its own.
  expect(store.isTaken(JSON.parse(made.text).data.id)).toBe(true)
})

test('a key holds at the address where it was made, and what was done for a client stays once they are somebody else’s', async () => {
  const { store, owner, restricted, anna, boris, orgId } = practice()
  const { data: client } = JSON.parse(
    (await send(owner, 'POST', '/clients', { org_id: orgId, full_name: 'Dora Lind' }, 'one')).text,
  )
  // Names key 'one', which made a client at '/clients'. At '/organizations' it stands for nothing,
  // so the client stays.
  await send(owner, 'POST', '/organizations', { name: 'Mine' }, 'two,one')
  expect(store.get(clients, client.id)).toBeDefined()

  const fields_json = [{ id: 'q', type: 'text', label: 'How was it?' }]
  const { data: form } = await owner.post('/forms', {
    org_id: orgId,
    name: 'Weekly',
    category: 'check_in',
    fields_json,
  })
  const give = (client_id: string, key: string) =>
    send(restricted, 'POST', `/forms/${form.id}/assign`, { client_ids: [client_id] }, key)
  await give(anna.id, 'a')
  const member = store.first(memberships, { user_id: restricted.user!.id })!
  // From here on only Boris is assigned to this person, so the form given to Anna under 'a' is out
  // of reach for 'b,a' and both assignments remain.
  store.update(memberships, member.id, { assigned_client_ids: [boris.id] })
  await give(boris.id, 'b,a')
  expect(store.list(formAssignments).map(({ client_id }) => client_id)).toEqual([anna.id, boris.id])
})

test('a client’s folder inside another gets the name that is typed after a lost answer', async () => {
  const { owner, anna } = practice()
  const folders = `/clients/${anna.id}/folders`
  const { data: scans } = await owner.post(folders, { name: 'Scans' })
  const make = (name: string, key: string) => send(owner, 'POST', folders, { name, parent_folder_id: scans.id }, key)
  await make('Keen', 'a')
  await make('Knee', 'b,a')
  // The arrays must have the same length, so this also shows that 'Keen' is gone.
  expect((await owner.get(`${folders}?parent_folder_id=${scans.id}`)).data).toMatchObject([{ name: 'Knee' }])
})

test('what somebody has worked with since an unanswered try stays when that is corrected', async () => {
  const { owner, restricted, anna, orgId, store } = practice()
  const { data: program } = await owner.post('/programs', { org_id: orgId, name: 'Base' })
  const give = (start_date: string, key: string) =>
    send(owner, 'POST', `/programs/${program.id}/assign`, { client_ids: [anna.id], start_date }, key)
  await give('2126-03-04', 'a')
  const [plan] = store.list(clientPlans)
  const addPhase = (name: string, key: string) => send(owner, 'POST', `/client-plans/${plan!.id}/phases`, { name }, key)
  const { data: phase } = JSON.parse((await addPhase('Biuld', 'c')).text)
  // Puts a workout into the mistyped phase. From now on it holds work of its own and may not be
  // taken back.
  await owner.post('/workout-sessions', { org_id: orgId, name: 'For her knee', program_phase_id: phase.id })
  const phases = () => store.list(clientPlanPhases).map(({ name }) => name)
  await addPhase('Build', 'd,c')
  expect(phases()).toEqual(['Biuld', 'Build'])
  await addPhase('Build up', 'e,d,c')
  // Nobody has touched 'Build', so it gives way to 'Build up', while 'Biuld' stays although its
  // key is in the chain too.
  expect(phases()).toEqual(['Biuld', 'Build up'])
  // A changed name alone counts as work: the next correction leaves this phase and adds another.
  store.update(clientPlanPhases, store.first(clientPlanPhases, { name: 'Build up' })!.id, { name: 'Her knee' })
  await addPhase('Build', 'm,e,d,c')
  expect(phases()).toEqual(['Biuld', 'Her knee', 'Build'])

  // The plan of 'a' has phases in it by now, so it stays and the corrected one is added beside it.
  await give('2126-03-11', 'b,a')
  expect(store.list(clientPlans).map((one) => one.start_date)).toEqual(['2126-03-04', '2126-03-11'])

  // Planned for one more day, and a form that a client has got.
  const { data: strength } = await owner.post(`/programs/${program.id}/phases`, { name: 'Strength' })
  await owner.post('/workout-sessions', { org_id: orgId, name: 'Squats', program_phase_id: strength.id })
  const copyPhase = (days: number[], key: string) =>
    send(
      owner,
      'POST',
      `/client-plans/${plan!.id}/import-phase`,
      { program_id: program.id, phase_id: strength.id, days },
      key,
    )
  await copyPhase([2], 'i')
  const squats = store.first(workouts, { client_id: anna.id, name: 'Squats' })!
  const day = { client_id: anna.id, source_workout_session_id: squats.id, scheduled_date: '2126-06-01' }
  // Somebody else plans the copied workout for a day, which must keep the copy when its import is
  // corrected.
  expect((await restricted.post('/client-sessions', day)).status).toBe(200)
  await copyPhase([3], 'j,i')
  // The whole record is compared, so the workout is not only still there but also unchanged.
  expect(store.get(workouts, squats.id)).toEqual(squats)

  const fields_json = [{ id: 'q', type: 'text', label: 'Injuries?' }]
  const { data: form } = await owner.post('/forms', { org_id: orgId, name: 'Intake', category: 'intake', fields_json })
  const saveAs = async (name: string, key: string) =>
    JSON.parse((await send(owner, 'POST', `/forms/${form.id}/save-as-template`, { name }, key)).text).data.id
  const saved = await saveAs('Intkae', 'k')
  // A client has got the mistyped template, so the correction may neither remove nor rename it.
  await restricted.post(`/forms/${saved}/assign`, { client_ids: [anna.id] })
  await saveAs('Intake for runners', 'l,k')
  expect(store.get(forms, saved)?.name).toBe('Intkae')
  // This template was given to nobody but has been renamed since, and that is enough to keep it as
  // it is.
  const renamed = store.update(forms, await saveAs('Intake for riders', 'n'), { name: 'Intake of riders' })
  await saveAs('Intake for all', 'o,n')
  expect(store.get(forms, renamed.id)).toEqual(renamed)

  const openPractice = async (name: string, key: string) =>
    JSON.parse((await send(owner, 'POST', '/organizations', { name }, key)).text).data.id
  const empty = await openPractice('Secnd', 'f')
  const second = await openPractice('Second', 'g,f')
  // Nothing had been done in the first practice, so the correction removes it from the owner's
  // list.
  expect((await owner.get('/organizations')).data.map(({ id }: { id: string }) => id)).not.toContain(empty)
  await owner.post('/clients', { org_id: second, full_name: 'Dora Lind' })
  await openPractice('Second practice', 'h,g,f')
  // The second practice has a client by now, and it survives a further correction together with
  // her.
  expect((await owner.get(`/clients?org_id=${second}`)).data).toHaveLength(1)
})

test('what makes nothing new can be sent again after a lost answer', async () => {
  const { owner, anna } = practice()
  const planned = {
    phase_type: 'fat_loss',
    status: 'projected',
    start_date: shiftIsoDate(clientLocalDate(ANNAS_TIME_ZONE), 30),
    planned_weeks: 4,
  }
  const { data: phase } = await owner.post(`/clients/${anna.id}/coaching-phases`, planned)
  const start = () => send(owner, 'POST', `/coaching-phases/${phase.id}/activate`, {}, 'a')
  // The second try finds the phase as the first has left it and must still get the same status,
  // not a refusal.
  expect([(await start()).status, (await start()).status]).toEqual([200, 200])
})

test('an upload that is sent again while the first is still under way is stored once', async () => {
  const { store, owner } = practice()
  // Builds a new form for each call, always with the same key.
  const upload = () => {
    const form = new FormData()
    form.append('file', new File(['Rest on Friday'], 'week.txt', { type: 'text/plain' }))
    form.append('org_id', owner.orgId)
    return send(owner, 'POST', '/media/upload', form, 'a')
  }
  // Started together, so the later ones arrive before there is an answer to repeat.
  const [first, ...others] = await Promise.all([upload(), upload(), upload()])
  expect(first!.status).toBe(200)
  // They get the status and text of the first upload, not a refusal because it is still under way.
  expect(others).toEqual([first, first])
  expect(store.textsLike('*week.txt*')).toHaveLength(1)
})
