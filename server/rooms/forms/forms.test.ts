/*
 * Exercises forms from template to answer over the server's own routes: giving them to clients,
 * planning check-ins, replying, private notes, metric values, poses and the question library. Each
 * test builds a practice of its own with `studio`, acts as one of its people and then reads the
 * result through a route or straight from the store. The clock stands still on a Monday unless a
 * test moves it, and the expected days are counted from there.
 */
import { setImmediate } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { isDraft } from '@/lib/chat/thread'
import type { FormAssignment } from '@/lib/forms/records'
import { clients, memberships } from '../../accounts'
import { routes } from '../../app'
import { uploads } from '../../files'
import { type Person, practice } from '../../testing'
import { chatMessages } from '../chat/records'
import { clientNotes } from '../client/records'
import { scheduledActivities } from '../client-training/records'
import { recordSubmission } from './answerValues'
import { QUESTION_RULES } from './questionRules'
import { formAssignments, formSubmissions, forms, type SubmissionRow } from './records'

/**
 * The first Friday after it is 5 June and the first Tuesday 2 June. Changing this date shifts
 * nearly every planned day that the tests expect.
 */
const MONDAY = new Date('2026-06-01T09:00:00Z')

/**
 * The helpers close over one fresh store and server, so nothing carries over from test to test.
 * `give` hands back the whole answer, for tests that look at refusals, while `template` hands back
 * just the data and doesn't check that the form was made.
 */
async function studio() {
  const people = practice()
  const { owner, server, store, orgId, anna, boris } = people
  server.now = () => MONDAY
  const template = async (name: string, more = {}) => {
    const fields_json = [{ id: 'q1', type: 'scale', label: 'Energy:' }]
    return (
      await owner.post('/forms', { org_id: orgId, name, category: 'check_in', status: 'active', fields_json, ...more })
    ).data
  }
  // It gives to Anna and Boris both, on Fridays. `more` is spread last, so a test can replace the
  // day, even by null, or agree to a replacement with `replace`.
  const give = (formId: string, more = {}) =>
    owner.post(`/forms/${formId}/assign`, { client_ids: [anna.id, boris.id], check_in_day: 'Friday', ...more })
  // Days of whatever status or assignment, in order of date: single forms are among them, and so
  // are items already completed.
  const planned = (client = anna) =>
    store
      .list(scheduledActivities, { client_id: client.id }, { order: 'scheduled_date' })
      .map((one) => one.scheduled_date)
  // Written straight to the store and not through `recordSubmission`, for tests that need a
  // check-in but no metric values. The form `gone` doesn't exist, so name and questions have to
  // come from the submission itself unless a test passes a real `form_id`.
  const submit = (more: Partial<SubmissionRow> = {}) =>
    store.insert(formSubmissions, {
      org_id: orgId,
      form_id: 'gone',
      client_id: anna.id,
      form_name: 'Weekly',
      form_category: 'check_in',
      submitted_at: '2026-05-30T10:00:00.000Z',
      reviewed_at: null,
      responses_json: { q1: 8 },
      form_fields_json: [{ id: 'q1', type: 'scale', label: 'Energy:' }],
      ...more,
    })
  return { ...people, template, give, planned, submit }
}

test('a template is made, changed, copied and deleted by those who respond to check-ins', async () => {
  const { owner, assistant, stranger, template, orgId } = await studio()
  const weekly = await template('Weekly')
  expect((await owner.patch(`/forms/${weekly.id}`, { name: ' ' })).status).toBe(422)
  expect((await owner.patch(`/forms/${weekly.id}`, { fields_json: 'x' })).status).toBe(422)
  // An assistant may read a template but not change it and gets 403. A stranger gets 404, which
  // doesn't even tell that the form exists.
  expect((await assistant.get(`/forms/${weekly.id}`)).data).toMatchObject({ name: 'Weekly', started_by_count: 0 })
  expect((await assistant.patch(`/forms/${weekly.id}`, { name: 'x' })).status).toBe(403)
  expect((await stranger.get(`/forms/${weekly.id}`)).status).toBe(404)
  await owner.post(`/forms/${weekly.id}/save-as-template`, { name: 'Weekly 2' })
  await owner.delete(`/forms/${weekly.id}`)
  // `toMatchObject` compares the length of arrays, too: the deleted original must be missing, and
  // the copy must have outlived it.
  expect((await owner.get(`/forms?org_id=${orgId}&category=check_in`)).data).toMatchObject([
    { name: 'Weekly 2', client_id: null, status: 'active' },
  ])
})

test('who gives a form to hundreds holds up nobody, and whoever is deleted meanwhile gets none', async () => {
  const { owner, template, store, orgId: org_id } = await studio()
  // These go directly into the store, as 120 requests would only slow the test down. `as never`
  // lets a row through that has just the fields needed here.
  const people = Array.from({ length: 120 }, (_, at) => store.insert(clients, { org_id, full_name: `${at}` } as never))
  const { id } = await template('Weekly')
  // Not awaited on purpose: the request has to be still running while the next lines look at the
  // store and delete a client.
  const given = owner.post(`/forms/${id}/assign`, { client_ids: people.map((one) => one.id), check_in_day: 'Friday' })
  // Each turn lets the event loop go on until the first assignment is written. If the route did
  // all its work in one go, all 120 would be there at that moment and the next check would fail.
  while (store.count(formAssignments) === 0) await setImmediate()
  expect(store.count(formAssignments)).toBeLessThan(people.length)
  // The last client is the one most surely still waiting for their turn. They are passed over
  // without failing the rest, so 119 are counted both in the answer and in the store.
  await owner.delete(`/clients/${people.at(-1)!.id}`)
  expect((await given).data).toEqual({ assigned: 119 })
  expect(store.count(formAssignments)).toBe(119)
})

test('each client gets a copy of their own, and their check-in stands on the calendar', async () => {
  const { owner, restricted, template, give, planned, store, anna, boris, orgId } = await studio()
  const weekly = await template('Weekly')
  expect((await give((await template('Empty', { fields_json: [], status: 'draft' })).id)).body.message).toBe(
    'The form has no questions yet.',
  )
  // The restricted coach has Anna but not Boris, so for them Boris doesn't exist.
  expect((await restricted.post(`/forms/${weekly.id}/assign`, { client_ids: [boris.id] })).status).toBe(404)
  expect((await give(weekly.id, { check_in_frequency: 'biweekly' })).data).toEqual({ assigned: 2 })

  expect((await owner.get(`/forms/${weekly.id}`)).data.started_by_count).toBe(2)
  // The two are the templates "Weekly" and "Empty". The copies just made for Anna and Boris must
  // not show up among them.
  expect((await owner.get(`/forms?org_id=${orgId}`)).data).toHaveLength(2)
  const [assignment] = (await owner.get(`/form-assignments?client_id=${anna.id}&category=check_in`)).data
  expect(assignment).toMatchObject({
    check_in_day: 'Friday',
    due_date: '2026-06-05',
    status: 'pending',
    form: { source_form_id: weekly.id },
    client: { full_name: 'Anna Berg' },
  })
  // Every second week from the first Friday on: 5 June, then 14 days later 19 June.
  expect(planned().slice(0, 2)).toEqual(['2026-06-05', '2026-06-19'])
  expect(store.get(clients, anna.id)!.check_in_day).toBe('Friday')

  // Both the day and the pace change, so the plan is laid anew from today: Tuesday 2 June and
  // weekly from there. The client's own check-in day has to follow, as the next lines check.
  await owner.patch(`/form-assignments/${assignment.id}`, { check_in_day: 'Tuesday', check_in_frequency: 'weekly' })
  expect(planned().slice(0, 2)).toEqual(['2026-06-02', '2026-06-09'])
  expect(store.get(clients, anna.id)!.check_in_day).toBe('Tuesday')
  // Switching check-ins off empties the calendar but keeps the assignment, now without a due day.
  // That is why switching them on again can bring the plan back, twelve weekly days of it, without
  // giving the form anew.
  await owner.patch(`/clients/${anna.id}`, { check_in_mode: 'none' })
  expect(planned()).toEqual([])
  expect((await owner.get(`/form-assignments?client_id=${anna.id}`)).data).toMatchObject([{ due_date: null }])
  await owner.patch(`/clients/${anna.id}`, { check_in_mode: 'on' })
  expect(planned()).toHaveLength(12)
  await owner.delete(`/form-assignments/${assignment.id}`)
  expect(planned()).toEqual([])
})

test('a current check-in is replaced only when the coach agrees, and keeps its day', async () => {
  const { owner, template, give, store, anna, boris } = await studio()
  const [first, second] = [await template('First'), await template('Second')]
  // Only Anna has a check-in before the form is given to both, on a Monday and not on the Friday
  // that `give` asks for. The two differences show below who is refused and whose day is kept.
  await owner.post(`/clients/${anna.id}/forms`, {
    category: 'check_in',
    source_form_id: first.id,
    check_in_day: 'Monday',
  })
  const refused = await give(second.id)
  expect(refused.status).toBe(409)
  expect(refused.body).toMatchObject({
    needs_confirm: true,
    clients: [{ id: anna.id, full_name: 'Anna Berg', current_form: 'First' }],
    current_form: { name: 'First' },
  })
  // One client in the way stops the whole request: Boris had nothing to replace and still must not
  // have got the form.
  expect(store.count(formAssignments, { client_id: boris.id })).toBe(0)

  expect((await give(second.id, { replace: true })).status).toBe(200)
  // Anna keeps her Monday although the request said Friday, because the new check-in takes over
  // the day of the one it replaces. Boris had none and gets the Friday.
  const days = store.list(formAssignments).map((one) => [one.client_id === anna.id, one.check_in_day])
  expect(days).toEqual([
    [true, 'Monday'],
    [false, 'Friday'],
  ])
  const ofAnna = store.list(forms, { client_id: anna.id }).map((form) => [form.name, form.status])
  // The old copy is archived and not deleted.
  expect(ofAnna).toEqual([
    ['First', 'archived'],
    ['Second', 'active'],
  ])
})

test('a new check-in form takes over what was missed and answered under the old one', async () => {
  const { owner, server, template, store, anna } = await studio()
  const [first, second] = [await template('First'), await template('Second')]
  const give = async (source: { id: string; fields_json: unknown }) => {
    // The questions travel along with the request, so that the form can still be made when its
    // template has been deleted, as happens to the second one below.
    const body = { category: 'check_in', source_form_id: source.id, fields_json: source.fields_json, replace: true }
    return (await owner.post(`/clients/${anna.id}/forms`, { ...body, check_in_day: 'Monday' })).data
  }
  const { assignment: old } = await give(first)
  // Two weeks on, again a Monday: 1 and 8 June have gone by unanswered, and 15 June is the current
  // day.
  server.now = () => new Date('2026-06-15T09:00:00Z')
  // The id of a planned item is made of its assignment and its day, which lets the test name it
  // without searching.
  store.update(scheduledActivities, `${old.id}:2026-06-15`, { status: 'completed' })

  await owner.delete(`/forms/${second.id}`)
  const { form, assignment } = await give(second)
  // With the template gone there is nothing to refer to, so the source is null while the questions
  // are those that were sent.
  expect(form).toMatchObject({ source_form_id: null, fields_json: [{ id: 'q1' }] })
  const items = store.list(scheduledActivities, { client_id: anna.id }, { order: 'scheduled_date' })
  // No item may be left with the old assignment, not even a past one, or missed and completed
  // check-ins would drop out of sight with it.
  expect(new Set(items.map((item) => item.source_assignment_id))).toEqual(new Set([assignment.id]))
  expect(items.slice(0, 4).map((item) => [item.scheduled_date, item.status])).toEqual([
    ['2026-06-01', 'pending'],
    ['2026-06-08', 'pending'],
    ['2026-06-15', 'completed'],
    ['2026-06-22', 'pending'],
  ])
  // Answered today, it is due again in a week.
  expect((await owner.get(`/form-assignments?client_id=${anna.id}`)).data).toMatchObject([{ due_date: '2026-06-22' }])
})

test('days that a coach has taken off or moved stay so under another check-in form, and once the first is back', async () => {
  const { owner, template, planned, anna } = await studio()
  const [first, second] = [await template('First'), await template('Second')]
  const give = async (source: { id: string }) => {
    const body = { category: 'check_in', source_form_id: source.id, replace: true, check_in_day: 'Friday' }
    return (await owner.post(`/clients/${anna.id}/forms`, body)).data.assignment
  }
  const { id } = await give(first)
  // One Friday is taken off, and the next is moved to a Sunday. The moved item keeps its id with
  // 12 June in it, which is how it is addressed again further down.
  await owner.delete(`/scheduled-activities/${id}:2026-06-05`)
  await owner.patch(`/scheduled-activities/${id}:2026-06-12`, { scheduled_date: '2026-06-14' })
  const days = planned()
  expect(days.slice(0, 3)).toEqual(['2026-06-14', '2026-06-19', '2026-06-26'])
  // First a different form, then the original one again: a day taken off must not come back, nor a
  // moved one return to its Friday, in either direction.
  for (const source of [second, first]) {
    await give(source)
    expect(planned()).toEqual(days)
  }
  // Back on its own day, it is a check-in like any other.
  await owner.patch(`/scheduled-activities/${id}:2026-06-12`, { scheduled_date: '2026-06-12' })
  await give(second)
  expect(planned().slice(0, 2)).toEqual(['2026-06-12', '2026-06-19'])
})

test('an unfinished template can be saved, but neither published nor given to clients; what a client is asked stays finished', async () => {
  const { owner, template, give, anna } = await studio()
  // The text is a single blank, which has to count as no text at all.
  const unfinished = { fields_json: [{ id: 'q1', type: 'scale', label: ' ' }] }
  const reason = 'Fix this question first. "Untitled question": The question has no text.'
  const { id } = await template('Weekly')
  // Saving half-done questions works when the status isn't part of the request. Asking for
  // `active` is what brings the check, and giving the form to clients runs into the same one.
  expect((await owner.patch(`/forms/${id}`, unfinished)).status).toBe(200)
  const refused = await owner.patch(`/forms/${id}`, { status: 'active' })
  expect([refused.status, refused.body.message]).toEqual([422, reason])
  expect((await give(id)).body.message).toBe(reason)
  expect((await owner.patch(`/forms/${id}`, { status: 'paused' })).status).toBe(200)

  const { fields_json } = await template('Monthly')
  const own = (await owner.post(`/clients/${anna.id}/forms`, { category: 'check_in', fields_json })).data.form
  // A client's copy is already being asked, so here the same questions are refused even without a
  // status. Sent together with `paused` they are accepted, since then nobody is asked them.
  expect((await owner.patch(`/forms/${own.id}`, unfinished)).body.message).toBe(reason)
  expect((await owner.patch(`/forms/${own.id}`, { ...unfinished, status: 'paused' })).status).toBe(200)
})

test("a check-in without a day falls on the client's own; pausing their copy plans no more of it", async () => {
  const { owner, template, give, planned, store, anna, orgId } = await studio()
  store.update(clients, anna.id, { check_in_day: 'Thursday' })
  const weekly = await template('Weekly')
  // Null takes the place of the Friday in `give`, so the day must come from the client: the first
  // Thursday is 4 June.
  await give(weekly.id, { check_in_day: null })
  expect(planned()[0]).toBe('2026-06-04')

  const own = store.first(forms, { client_id: anna.id })!
  // Pausing the template leaves the copies alone, so all twelve days stay. Pausing Anna's own copy
  // clears them and her due day, and activating it plans twelve again.
  await owner.patch(`/forms/${weekly.id}`, { status: 'paused' })
  expect(planned()).toHaveLength(12)
  await owner.patch(`/forms/${own.id}`, { status: 'paused' })
  expect(planned()).toEqual([])
  expect((await owner.get(`/form-assignments?org_id=${orgId}&client_id=${anna.id}`)).data[0].due_date).toBeNull()
  await owner.patch(`/forms/${own.id}`, { status: 'active' })
  expect(planned()).toHaveLength(12)
})

test('a form other than a check-in replaces only an unanswered copy of the same template', async () => {
  const { template, give, store, anna } = await studio()
  const [health, habits] = [
    await template('Health', { category: 'intake' }),
    await template('Habits', { category: 'intake' }),
  ]
  // The third round gives "Health" again while the first copy is unanswered, so it replaces that
  // copy without asking. "Habits" is of the same category but from another template and stays,
  // which leaves two and not three or one.
  for (const { id } of [health, habits, health]) await give(id, { check_in_day: null })
  const owed = store.list(formAssignments, { client_id: anna.id }).map((one) => store.get(forms, one.form_id)!.name)
  expect(owed.sort()).toEqual(['Habits', 'Health'])
})

test('a single form stands on its day and leaves the weekly check-in alone', async () => {
  const { owner, template, give, planned, orgId, anna } = await studio()
  const weekly = await template('Weekly')
  await give(weekly.id)
  const once = { form_id: weekly.id, client_id: anna.id, org_id: orgId, one_off: true, due_date: '2026-06-03' }
  expect((await owner.post('/form-assignments', once)).data).toMatchObject({ one_off: true, due_date: '2026-06-03' })
  // The single form stands on Wednesday 3 June and the weekly one still on Friday 5 June. If a
  // single form replaced the check-in as a second weekly one would, the Friday would be gone.
  expect(planned().slice(0, 2)).toEqual(['2026-06-03', '2026-06-05'])
  expect((await owner.get(`/form-assignments?client_id=${anna.id}`)).data).toHaveLength(2)
  expect((await owner.post('/form-assignments', { ...once, due_date: '3 June' })).status).toBe(422)
})

test('a check-in waits, is drafted on and answered as one reply', async () => {
  const { server, store, owner, assistant, submit, orgId, anna } = await studio()
  const { id } = submit()
  const read = async () => (await owner.get(`/form-submissions/${id}`)).data
  expect(await read()).toMatchObject({
    form: { name: 'Weekly', category: 'check_in' },
    reply: null,
    reply_status: null,
  })
  // Nothing has been written yet, so there is nothing to send and the check-in can't be called
  // done.
  expect((await owner.post(`/check-ins/${id}/done`)).status).toBe(409)

  // A message that names a submission is kept as a draft and not sent at once. The two together
  // make up one reply, which has no messages until "Done" sends them.
  const chat = (await owner.post('/conversations', { org_id: orgId, client_id: anna.id, type: 'direct' })).data
  const write = (body: string) =>
    owner.post('/chat-messages', { conversation_id: chat.id, body, form_submission_id: id })
  await write('Great week')
  await write('See https://example.com')
  expect(await read()).toMatchObject({ reply_status: 'draft', reply: { draft_count: 2, messages: [] } })
  expect((await assistant.post(`/check-ins/${id}/done`)).status).toBe(403)

  const draft_ids = store.list(chatMessages, { form_submission_id: id }).map((draft) => draft.id)
  await owner.post(`/check-ins/${id}/done`, { draft_ids })
  // A colleague presses "Done" on the same drafts; without any there is nothing to send.
  const colleague = server.member('Tom', orgId, 'coach')
  // Drafts that are already sent are no mistake: the colleague wanted what has happened, and gets
  // 200. Without any ids the request asks to send what is there, and there is nothing, hence 409.
  expect((await colleague.post(`/check-ins/${id}/done`, { draft_ids })).status).toBe(200)
  expect((await colleague.post(`/check-ins/${id}/done`)).status).toBe(409)
  const answered = await read()
  expect(answered).toMatchObject({ reply_status: 'answered', reply: { draft_count: 0, kinds: ['text', 'link'] } })
  expect(answered.reply.messages.map((message: { body: string }) => message.body)[0]).toBe('Great week')
  // The newest message in the conversation is the one drafted last, so the drafts went out in the
  // order in which they were written.
  expect((await owner.get(`/conversations?org_id=${orgId}`)).data[0].last_message.body).toBe('See https://example.com')
})

test('"Done" sends the drafts that the coach saw, and leaves the check-in open for what a colleague has begun since', async () => {
  const { owner, submit, server, store, orgId, anna } = await studio()
  const colleague = server.member('Tom', orgId, 'coach')
  const { id } = submit()
  const chat = (await owner.post('/conversations', { org_id: orgId, client_id: anna.id, type: 'direct' })).data
  const write = async (who: typeof colleague, body: string) =>
    (await who.post('/chat-messages', { conversation_id: chat.id, body, form_submission_id: id })).data.id
  // What the coach had on screen: one draft of their own and one of the colleague's. The two
  // written after it are not in this list and must be treated differently, depending on whose they
  // are.
  const seen = [await write(owner, 'Great week'), await write(colleague, 'Sleep more')]
  await write(colleague, 'Half a sentence about your kn')
  await write(owner, 'See you on Monday')

  await owner.post(`/check-ins/${id}/done`, { draft_ids: seen })
  const { reply } = (await owner.get(`/form-submissions/${id}`)).data
  // The coach's own later draft goes along although its id wasn't sent. The colleague's half
  // sentence doesn't, because the coach never saw it.
  expect(reply.messages.map((message: { body: string }) => message.body)).toEqual([
    'Great week',
    'Sleep more',
    'See you on Monday',
  ])
  expect(reply.draft_count).toBe(1)
  const waiting = async () => (await owner.get(`/form-submissions?org_id=${orgId}&awaiting=true`)).data
  // The one draft left over belongs to somebody who can still finish it, so the check-in goes on
  // waiting and has no review.
  expect(await waiting()).toMatchObject([{ id, reply_status: 'draft', reviewed_at: null }])

  // Once the colleague has left, their half is still named and goes only when it is chosen, but keeps nothing open.
  store.removeWhere(memberships, { org_id: orgId, user_id: colleague.user!.id })
  const [left] = (await owner.get(`/conversations/${chat.id}/messages`)).data.filter(isDraft)
  expect(left).toMatchObject({ body: 'Half a sentence about your kn', drafted_by: 'Tom' })
  // The former colleague's draft is not among the ids, so it stays a draft. It no longer holds the
  // check-in open, as its writer can't come back to send it.
  await owner.post(`/check-ins/${id}/done`, { draft_ids: [await write(owner, 'Bye')] })
  expect(await waiting()).toEqual([])
  expect(store.must(chatMessages, left.id)).toMatchObject({ delivery_status: 'draft' })
  // Who sends it has said it.
  await owner.post(`/check-ins/${id}/done`)
  const names = store
    .list(chatMessages, { form_submission_id: id }, { order: 'created_at' })
    .map(({ sender_id }) => sender_id)
  const [own, theirs] = [owner.user!.id, colleague.user!.id]
  expect(names).toEqual([own, theirs, own, own, own])
})

test("a check-in has one private note among the client's notes; lines quote its answers", async () => {
  const { owner, stranger, submit, store, anna } = await studio()
  const { id } = submit()
  expect((await owner.get(`/check-ins/${id}/note`)).body).toMatchObject({ success: true, data: null })
  await owner.put(`/check-ins/${id}/note`, { content: 'One' })
  // Writing again replaces the note, which is why just one is counted below, and the blanks around
  // the text are cut off. A note of blanks alone is refused, not taken as a wish to delete it.
  expect((await owner.put(`/check-ins/${id}/note`, { content: ' Two ' })).data).toMatchObject({
    content: 'Two',
    client_id: anna.id,
  })
  expect((await owner.put(`/check-ins/${id}/note`, { content: ' ' })).status).toBe(422)
  expect(store.count(clientNotes, { client_id: anna.id })).toBe(1)
  // The label "Energy:" already ends in a colon, and the line must not get a second one. A scale
  // answer is quoted with its upper end.
  expect((await owner.post(`/check-ins/${id}/note-line`, { field_id: 'q1' })).data.line).toBe('Energy: 8 / 10')
  expect((await owner.post(`/check-ins/${id}/note-line`, { field_id: 'q2' })).status).toBe(404)
  expect((await stranger.get(`/check-ins/${id}/note`)).status).toBe(404)
})

test('submissions are newest first, reviewed once, and seen only by those who see the client', async () => {
  const { owner, restricted, template, submit, orgId, boris } = await studio()
  const form_id = (await template('Weekly')).id
  // The second answer is a blank. It must not count as given, so `answered-fields` names `q1`
  // alone.
  const old = submit({ form_id, responses_json: { q1: 8, q2: ' ' } })
  const late = submit({ form_id, client_id: boris.id, submitted_at: '2026-05-31T10:00:00.000Z' })
  const ids = (answer: { data: { id: string }[] }) => answer.data.map((one) => one.id)
  // Boris sent his a day later than Anna and so comes first. The restricted coach sees Anna's
  // only, whether asking for the organisation or for the form.
  expect(ids(await owner.get(`/form-submissions?org_id=${orgId}`))).toEqual([late.id, old.id])
  expect(ids(await restricted.get(`/form-submissions?org_id=${orgId}`))).toEqual([old.id])
  expect(ids(await restricted.get(`/forms/${form_id}/submissions`))).toEqual([old.id])
  expect((await owner.get(`/forms/${form_id}/answered-fields`)).data).toEqual(['q1'])
  expect((await restricted.patch(`/form-submissions/${late.id}/review`, {})).status).toBe(404)
  expect((await owner.patch(`/form-submissions/${old.id}/review`, {})).data.reviewed_at).toBe(MONDAY.toISOString())
  // One has been reviewed, so the other is left waiting. Deleting that one then empties the list,
  // and it must not linger in Boris's own either.
  expect(ids(await owner.get(`/form-submissions?org_id=${orgId}&awaiting=true`))).toEqual([late.id])
  expect((await owner.get(`/check-ins/done-count?org_id=${orgId}`)).data).toEqual({ done: 1 })
  await owner.delete(`/form-submissions/${late.id}`)
  expect(ids(await owner.get(`/form-submissions?org_id=${orgId}&awaiting=true`))).toEqual([])
  expect(ids(await owner.get(`/clients/${boris.id}/form-submissions`))).toEqual([])
})

/**
 * Taken from the table of routes and not listed by hand, so that a new route for one submission is
 * tested without anybody thinking of it. The segments are joined by blanks, hence the blank before
 * `:id`.
 */
const ofOneSubmission = routes.filter(({ segments }) =>
  /(^| )(form-submissions|check-?ins) :id/.test(segments.join(' ')),
)

test('a coach who may not view check-ins reads none, whatever else they may do, and gets their rights back with that one', async () => {
  const { owner, server, submit, orgId } = await studio()
  const coach = server.member('Bo', orgId, 'coach')
  // Null takes the personal setting away again and leaves what the role allows, which is why the
  // coach can review at the end.
  const setRight = (can_view_check_ins: boolean | null) =>
    owner.put('/team/permissions', { org_id: orgId, user_id: coach.user!.id, can_view_check_ins })
  await setRight(false)
  const { id } = submit()
  // If the pattern no longer matched anything, the loop would run over nothing and the test would
  // pass without testing.
  expect(ofOneSubmission.length).toBeGreaterThan(8)
  for (const { method, segments } of ofOneSubmission) {
    const path = `/${segments.join('/').replace(':id', id)}`
    const headers = { authorization: `Bearer ${coach.token}` }
    // A GET request can't be built with a body. The others get an empty object, so that the
    // missing right is what they are refused for and not unreadable JSON.
    const body = method === 'GET' ? null : '{}'
    const answer = await coach.fetch(new Request(`http://test.local/api${path}`, { method, headers, body }))
    // Method and path are compared only so that a failure names the route. "Energy" is the text of
    // the question: it must not slip out even in the message of a refusal.
    expect([method, path, answer.status, await answer.text()]).toEqual([
      method,
      path,
      403,
      expect.not.stringContaining('Energy'),
    ])
  }
  await setRight(null)
  expect((await coach.patch(`/form-submissions/${id}/review`, {})).data.form.fields_json[0].label).toBe('Energy:')
})

test('who is late with a form is told only to those who see check-ins', async () => {
  const { owner, server, template, orgId, anna } = await studio()
  const blind = server.member('Bo', orgId, 'coach', { permissions: { can_view_check_ins: false } })
  const once = { form_id: (await template('Weekly')).id, client_id: anna.id, org_id: orgId, one_off: true }
  // Seen from 1 June one is past and one is to come. The future one must look the same to both
  // coaches, as it says nothing about lateness.
  for (const due_date of ['2026-05-28', '2026-06-28']) await owner.post('/form-assignments', { ...once, due_date })
  const listed = async (person: Person) =>
    (await person.get(`/form-assignments?client_id=${anna.id}`)).data.map((one: FormAssignment) => [
      one.status,
      one.due_date,
    ])
  expect(await listed(owner)).toEqual([
    ['overdue', '2026-05-28'],
    ['pending', '2026-06-28'],
  ])
  // The past day is left out along with the status, for with a pending form it would give the
  // lateness away.
  expect(await listed(blind)).toEqual([
    ['pending', null],
    ['pending', '2026-06-28'],
  ])
})

test('a check-in stays open while a colleague who has the client writes a reply, and says whose it is', async () => {
  const { owner, restricted, template, submit, store, orgId, anna } = await studio()
  const { id } = submit({ form_id: (await template('Weekly')).id })
  const conversation = (await owner.post('/conversations', { org_id: orgId, client_id: anna.id, type: 'direct' })).data
  const draft = { conversation_id: conversation.id, body: 'Stop lunges today', form_submission_id: id }
  await restricted.post('/chat-messages', draft)
  // The empty body ticks the check-in off. It is refused while another coach's draft is open, and
  // the message names that coach.
  const close = (who = owner) => who.patch(`/form-submissions/${id}/review`, {})
  expect(await close()).toMatchObject({
    status: 409,
    body: { message: 'Rita has written a reply that is not sent yet.' },
  })
  // Unless she can't send it any more.
  const rita = store.first(memberships, { user_id: restricted.user!.id })!
  // Two ways to lose the reply: the client is no longer hers, or she may not respond to check-ins.
  // Each starts from her original membership, so that the second case isn't passing because of the
  // first.
  for (const change of [{ assigned_client_ids: [] }, { permissions: { can_respond_check_ins: false } }]) {
    store.update(memberships, rita.id, { ...rita, ...change })
    expect((await close()).data.reviewed_at).toBeTruthy()
    // Opened again by hand, or the second round would find the check-in already reviewed and prove
    // nothing.
    store.update(formSubmissions, id, { reviewed_at: null })
  }
})

test("a template lists what clients sent for their copies, and counts only the reader's clients", async () => {
  const { owner, restricted, template, give, submit, store, anna, boris } = await studio()
  const weekly = await template('Weekly')
  await give(weekly.id)
  // The submissions belong to the clients' copies and not to the template itself, so the template
  // finds them only through where the copies come from.
  for (const { id } of [anna, boris]) submit({ client_id: id, form_id: store.first(forms, { client_id: id })!.id })
  const path = `/forms/${weekly.id}/submissions`
  expect((await owner.get(path)).data).toMatchObject([{ responses_json: { q1: 8 } }, {}])
  const [listed] = (await restricted.get(`${path}?answers=false`)).data
  expect(listed).toMatchObject({ client: { full_name: 'Anna Berg' }, form: { name: 'Weekly' } })
  // With `answers=false` the answers must be missing altogether, not empty; the client and the
  // form are still told.
  expect(listed).not.toHaveProperty('responses_json')
  expect((await owner.get(`/forms/${weekly.id}`)).data.started_by_count).toBe(2)
  expect((await restricted.get(`/forms/${weekly.id}`)).data.started_by_count).toBe(1)
})

test('answers to linked questions become values of their metrics, and go with the submission', async () => {
  const { owner, server, store, orgId, anna, boris, template } = await studio()
  const yesNo = [
    { label: 'Yes', value: 'yes', score: 1 },
    { label: 'No', value: 'no', score: 0 },
  ]
  // Each kind of answer ends up differently: "81,4" becomes the number 81.4, an option with a
  // score gives the score, so "no" gives 0, and an option without one gives its label "Lunch".
  // Mood has no metric yet, and steps count for the week, so neither has a value for the day.
  const questions = [
    { id: 'weight', type: 'number', label: 'Weight', unit: 'kg', metricId: 'sys-weight' },
    { id: 'energy', type: 'scale', label: 'Energy', metricId: 'sys-energy' },
    { id: 'ill', type: 'radio', label: 'Ill?', metricId: 'custom-ill', options: yesNo },
    {
      id: 'meal',
      type: 'radio',
      label: 'Best meal?',
      metricId: 'custom-meal',
      options: [{ label: 'Lunch', value: 'l' }],
    },
    { id: 'steps', type: 'number', label: 'Steps a day', metricId: 'sys-steps' },
    { id: 'mood', type: 'scale', label: 'Mood' },
  ]
  const form = await template('Weekly', { fields_json: questions })
  // It has to go through `recordSubmission`, as this is what turns the answers into metric values.
  // The insert used by `submit` would leave them out.
  const submission = recordSubmission(store, {
    org_id: orgId,
    form_id: form.id,
    client_id: anna.id,
    form_name: 'Weekly',
    form_category: 'check_in',
    // Already Friday where the client lives.
    submitted_at: '2026-05-28T22:30:00.000Z',
    reviewed_at: null,
    responses_json: { weight: '81,4', energy: 7, ill: 'no', meal: 'l', steps: 9000, mood: 6 },
    form_fields_json: questions,
  })
  // Keyed by metric, so a test can compare everything at once. It shows one entry per metric, so
  // it can't tell if there were two.
  const values = async () =>
    Object.fromEntries(
      (await owner.get(`/clients/${anna.id}/metric-entries`)).data.map((entry: any) => [
        entry.metric_key,
        [entry.recorded_date, entry.value ?? entry.text_value],
      ]),
    )
  const friday = '2026-05-29'
  const sent = {
    'sys-weight': [friday, 81.4],
    'sys-energy': [friday, 7],
    'custom-ill': [friday, 0],
    'custom-meal': [friday, 'Lunch'],
  }
  expect(await values()).toEqual(sent)

  // Steps are asked for the week: they count for no day, and only while no day has any.
  const steps = async () =>
    (await owner.get(`/clients/${anna.id}/effective-metrics?from=${friday}&to=${friday}&keys=sys-steps`)).data.weeks[0]
      .metrics['sys-steps']
  expect(await steps()).toEqual({ source: 'week_answer', avg: 9000 })
  // 26 May lies in the same week as that Friday. A single day with a value is enough to put the
  // week's answer of 9000 aside, and the average is then that day's 4000.
  const walked = { metric_key: 'sys-steps', recorded_date: '2026-05-26', value: 4000 }
  await owner.post(`/clients/${anna.id}/metric-entries/upsert`, { entries: [walked] })
  expect(await steps()).toMatchObject({ source: 'days', avg: 4000 })

  // Whatever a form asks in, weeks are compared in kilograms and centimetres.
  const usual = { id: 'usual', type: 'number', label: 'Usual weight', unit: 'lb', metricId: 'sys-weight' } as const
  recordSubmission(store, {
    ...submission,
    id: 'pounds',
    client_id: boris.id,
    responses_json: { usual: 200, hips: 40.2 },
    form_fields_json: [
      { ...usual, metricPeriod: 'week' },
      { ...usual, id: 'hips', unit: 'in', metricId: 'sys-hips', metricPeriod: 'week' },
    ],
  })
  const weighed = await owner.get(`/clients/${boris.id}/effective-metrics?from=${friday}&to=${friday}`)
  // 200 lb times 0.4536 is 90.72 kg, and 40.2 in times 2.54 is 102.108 cm. The comparison allows
  // for rounding in the third decimal.
  expect(weighed.data.weeks[0].metrics['sys-weight'].avg).toBeCloseTo(90.72)
  expect(weighed.data.weeks[0].metrics['sys-hips'].avg).toBeCloseTo(102.108)

  // Linking a question afterwards reaches back to answers already given: the 6 for mood was sent
  // before there was a metric for it.
  const linked = questions.map((one) => (one.id === 'mood' ? { ...one, metricId: 'sys-mood' } : one))
  await owner.patch(`/forms/${form.id}`, { fields_json: linked })
  expect(await values()).toMatchObject({ ...sent, 'sys-mood': [friday, 6] })

  // A later form of the same day corrects the weight, for as long as it is there.
  const later = { ...submission, id: 'later', submitted_at: '2026-05-29T03:00:00.000Z', responses_json: { weight: 81 } }
  const corrected = recordSubmission(store, later)
  expect(await values()).toMatchObject({ 'sys-weight': [friday, 81], 'sys-energy': [friday, 7] })
  await owner.delete(`/form-submissions/${corrected.id}`)
  expect(await values()).toMatchObject(sent)

  const photo = server.files.save(
    store,
    { name: 'a.png', type: 'image/png', bytes: new Uint8Array(1) },
    { org_id: orgId },
  )
  // The answers are overwritten just to make the submission refer to an uploaded file. Deleting it
  // has to take the file along with its values, while the steps that were entered apart from any
  // form remain.
  store.update(formSubmissions, submission.id, { responses_json: { photos: [{ url: server.files.publicUrl(photo) }] } })
  await owner.delete(`/form-submissions/${submission.id}`)
  expect(Object.keys(await values())).toEqual(['sys-steps'])
  expect(store.get(uploads, photo.id)).toBeUndefined()
})

test('poses of the platform are shared, own ones are added; favourites are personal', async () => {
  const { owner, server, restricted, orgId } = await studio()
  const platform = { org_id: '22222222-2222-2222-2222-222222222222', name: 'Front', order_index: 1 }
  const front = (await server.operator().post('/pose-library', platform)).data
  const own = (await owner.post('/pose-library', { org_id: orgId, name: 'Flexed', order_index: 100 })).data
  expect([front.is_system, own.is_system, own.category]).toEqual([true, false, 'custom'])
  // The list joins the platform's pose and the organisation's own. Being listed doesn't make the
  // shared one editable, so changing it is refused.
  expect((await owner.get(`/pose-library?org_id=${orgId}`)).data).toHaveLength(2)
  expect((await owner.patch(`/pose-library/${front.id}`, { name: 'x' })).status).toBe(403)
  await owner.post('/coach-favorite-poses/toggle', { org_id: orgId, pose_id: front.id })
  expect((await owner.get(`/coach-favorite-poses?org_id=${orgId}`)).data).toMatchObject([{ pose_id: front.id }])
  // Same organisation, different coach: the favourite belongs to the person who set it and must
  // not appear here.
  expect((await restricted.get(`/coach-favorite-poses?org_id=${orgId}`)).data).toEqual([])
})

test('every question of the library has a type that forms know, and feeds a metric that exists', async () => {
  const { owner, nobody, orgId } = await studio()
  const categories = (await owner.get('/smart-field-categories')).data
  const definitions = (await owner.get('/smart-field-definitions')).data
  const types = ['text', 'textarea', 'number', 'scale', 'radio', 'checkbox', 'date', 'time', 'email', 'phone']
  for (const one of definitions) {
    // The slug is passed as the message, so that a failure says which question is wrong. A metric
    // may be missing, but one that is named has to exist.
    expect(types, one.slug).toContain(one.field_type)
    expect(one.metric_id === null || SYSTEM_METRICS.some((metric) => metric.key === one.metric_id), one.slug).toBe(true)
    expect(categories.some((category: { id: string }) => category.id === one.category_id)).toBe(true)
  }
  expect(new Set(definitions.map((one: { id: string }) => one.id)).size).toBe(definitions.length)
  // A rule is tied to its question by slug alone, and so are the questions its `showIf` depends
  // on. A misspelt slug would go unnoticed otherwise, so both sides are looked up in the library.
  const named = Object.entries(QUESTION_RULES).flatMap(([slug, { showIf }]) => [slug, ...(showIf?.slugs ?? [])])
  expect(named.filter((slug) => !definitions.some((one: { slug: string }) => one.slug === slug))).toEqual([])
  const conditions = definitions.find((one: { slug: string }) => one.slug === 'medical-conditions')
  expect(conditions.config_json.options.at(-1)).toEqual({
    label: 'None of these',
    value: 'none-of-these',
    exclusive: true,
  })
  expect((await nobody.get('/smart-field-categories')).status).toBe(401)

  await owner.put('/org-settings', { org_id: orgId, settings_json: { unitSystem: 'imperial' } })
  // The same question is read again after the organisation has switched units. Unit and limits
  // must change together, or sensible weights in pounds would fall outside the range, while the
  // metric stays the same.
  const inPounds = (await owner.get('/smart-field-definitions')).data
  const weight = inPounds.find((one: { id: string }) => one.id === 'body-measurements:weight')
  expect(weight).toMatchObject({ unit: 'lb', metric_id: 'sys-weight', config_json: { min: 44, max: 882 } })
})

test('a question that gets a metric takes over past answers that still mean the same', async () => {
  const { owner, store, orgId, anna, template } = await studio()
  // The values are numbered by position, so exchanging the first label keeps `option-1` but turns
  // its meaning from "bad" into "perfect". The second option stays as it was.
  const question = (first: string, more = {}) => ({
    id: 'sleep',
    type: 'radio',
    label: 'Ύπνος',
    options: [first, 'Μέτρια'].map((label, at) => ({ label, value: `option-${at + 1}`, score: at + 1 })),
    ...more,
  })
  const form = await template('Weekly', { fields_json: [question('Κακά')] })
  for (const [day, sleep] of [
    ['25', 'option-1'],
    ['26', 'option-2'],
  ]) {
    const about = {
      org_id: orgId,
      form_id: form.id,
      client_id: anna.id,
      form_name: 'Weekly',
      form_category: 'check_in',
    }
    const submitted_at = `2026-05-${day}T10:00:00.000Z`
    const answered = { responses_json: { sleep }, form_fields_json: [question('Κακά')] }
    recordSubmission(store, { ...about, ...answered, submitted_at, reviewed_at: null } as never)
  }
  // Of the two past answers only that of 26 May may become a value, with its score of 2. The one
  // of 25 May chose `option-1`, which now says something else, so taking it over would falsify it.
  await owner.patch(`/forms/${form.id}`, { fields_json: [question('Τέλεια', { metricId: 'sys-sleep-quality' })] })
  const { data } = await owner.get(`/clients/${anna.id}/metric-entries`)
  expect(data.map((entry: any) => [entry.recorded_date, entry.value])).toEqual([['2026-05-26', 2]])
})

test('values go with their question to another metric, and what they had covered counts again', async () => {
  const { owner, store, orgId, anna, template } = await studio()
  const question = (metricId?: string, unit = 'kg') => [{ id: 'q', type: 'number', label: 'How much?', unit, metricId }]
  const sent = (form: { id: string }, day: string, q: number, fields: object[], time = '10:00') =>
    recordSubmission(store, {
      org_id: orgId,
      client_id: anna.id,
      form_id: form.id,
      form_name: 'Weekly',
      form_category: 'check_in',
      submitted_at: `${day}T${time}:00.000Z`,
      reviewed_at: null,
      responses_json: { q },
      form_fields_json: fields,
    } as never)
  // Just the day of the month and the value, sorted, as the order of the route isn't what is
  // tested.
  const values = async (metric_key: string) =>
    (await owner.get(`/clients/${anna.id}/metric-entries?metric_key=${metric_key}`)).data
      .map((entry: any) => [entry.recorded_date.slice(8), entry.value])
      .toSorted()
  const [weight, form] = [await template('Weight'), await template('Weekly', { fields_json: question() })]
  const link = (metricId?: string) => owner.patch(`/forms/${form.id}`, { fields_json: question(metricId) })
  // Two forms are answered on 4 May, one hour apart. At first only the earlier one feeds the
  // weight; the later one has no metric yet and so covers nothing.
  sent(weight, '2026-05-04', 80, question('sys-weight'), '09:00')
  sent(form, '2026-05-04', 120, question())
  sent(form, '2026-05-11', 121, question())

  await link('sys-weight')
  // Once linked, the 120 was sent later on 4 May than the 80 and takes its place. The 80 is
  // covered, not lost, which the next change of metric shows.
  expect(await values('sys-weight')).toEqual([
    ['04', 120],
    ['11', 121],
  ])
  // Unlike the two before it, this one was answered when the question already had a metric, and
  // that decides what happens to it at the end.
  sent(form, '2026-05-18', 122, question('sys-weight'))
  await link('sys-hips')
  expect(await values('sys-weight')).toEqual([['04', 80]])
  // All three values move along, even the one that was answered as a weight, and nothing of this
  // form stays behind under the old metric.
  expect(await values('sys-hips')).toEqual([
    ['04', 120],
    ['11', 121],
    ['18', 122],
  ])
  // What only linking had brought in goes; what was answered to the linked question stays.
  await link()
  expect(await values('sys-hips')).toEqual([['18', 122]])
  expect(await values('sys-weight')).toEqual([['04', 80]])
})
