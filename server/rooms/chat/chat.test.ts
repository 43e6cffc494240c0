/*
 * Runs the chat routes end to end: direct and group threads, the sync with its unread counts,
 * reactions, drafts, bulk messages and voice notes. Coaches act through requests, while client
 * messages are written straight into the store, and checks look at answers and at stored rows.
 * Many steps build on earlier ones within a test, since read marks, sync cursors and client
 * assignments carry over from one expectation to the next.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { memberships } from '../../accounts'
import { uploads } from '../../files'
import { practice } from '../../testing'
import { withAi } from '../../testing/ai'
import { formSubmissions } from '../forms/records'
import { directConversation, showAsNewest } from './deliver'
import { chatMessages } from './records'
import { writeTranscripts } from './transcripts'

async function chat() {
  const people = practice()
  const { owner, orgId, store, anna } = people
  // Also serves to look a thread up: opening a client's direct conversation again gives back the
  // one that exists.
  const open = async (client: { id: string }) =>
    (await owner.post('/conversations', { org_id: orgId, client_id: client.id, type: 'direct' })).data
  /** The client's own application is not part of this server: their messages are written as it would. */
  const clientWrites = (client: typeof anna, body: string, conversation_id = directConversation(store, client).id) => {
    const message = store.insert(chatMessages, {
      conversation_id,
      org_id: orgId,
      sender_type: 'client',
      sender_id: client.id,
      from_client_id: client.id,
      body,
      attachment_url: null,
      attachment_type: null,
    })
    // The insert goes past the message route, so this step has to be made by hand, and after it,
    // because it takes the stored row.
    showAsNewest(store, message)
    return message
  }
  // An empty cursor leaves the since parameter out of the address altogether, which asks for a
  // first sync.
  const sync = async (since = '') =>
    (await owner.get(`/messaging/sync?org_id=${orgId}${since && `&since=${since}`}`)).data
  return { ...people, open, clientWrites, sync }
}
/**
 * Keeps the order of the answer, so comparing with toEqual checks the sequence as well as the
 * texts.
 */
const bodies = (answer: { data: { body: string }[] }) => answer.data.map((message) => message.body)

test('a client has one direct conversation; messages are read in order by those who see the client', async () => {
  const { owner, restricted, stranger, clientRole, open, anna, boris, orgId } = await chat()
  const conversation = await open(anna)
  expect((await open(anna)).id).toBe(conversation.id)
  const send = (body: string, more = {}) =>
    owner.post('/chat-messages', { conversation_id: conversation.id, body, ...more })
  // The sender is taken from who is signed in: the body claims to be a client, yet the stored
  // message carries the owner's id and the coach type.
  expect((await send('One', { sender_id: 'forged', sender_type: 'client' })).data).toMatchObject({
    sender_id: owner.user!.id,
    sender_type: 'coach',
  })
  await send('Two')
  // Spaces alone count as no text, and an attachment has to be one of this server's own files,
  // even if the path looks right. Neither refused message shows up in the thread read below.
  expect((await send('  ')).status).toBe(422)
  expect((await send('', { attachment_url: 'https://evil.example/api/files/abc/x.png' })).status).toBe(422)
  expect(bodies(await restricted.get(`/conversations/${conversation.id}/messages`))).toEqual(['One', 'Two'])
  expect((await owner.get(`/conversations?org_id=${orgId}`)).data).toMatchObject([
    { client: { full_name: 'Anna Berg' }, last_message: { body: 'Two' }, last_message_sender_name: 'Olga' },
  ])

  const other = await open(boris)
  // Two conversations exist by now, but the restricted coach is assigned only the first client and
  // so is listed one.
  expect((await restricted.get(`/conversations?org_id=${orgId}`)).data).toHaveLength(1)
  for (const outsider of [restricted, stranger, clientRole]) {
    // The status is 404 and not 403, so the answer does not tell an outsider that the conversation
    // exists. Writing is closed in the same way as reading.
    expect((await outsider.get(`/conversations/${other.id}/messages`)).status).toBe(404)
    expect((await outsider.post('/chat-messages', { conversation_id: other.id, body: 'x' })).status).toBe(404)
  }
})

test('a message sent again after a lost answer is not added twice, and nobody takes over the id of another', async () => {
  const { owner, restricted, open, anna, boris, store } = await chat()
  const conversation = await open(anna)
  // The sender picks the id, which is what makes a repeated request recognizable. Only the same
  // person repeating it in the same conversation gets the stored message back; another person or
  // another conversation gets 409.
  const message = { id: crypto.randomUUID(), conversation_id: conversation.id, body: 'Once' }
  await owner.post('/chat-messages', message)
  expect((await owner.post('/chat-messages', message)).data).toMatchObject({ id: message.id, body: 'Once' })
  expect((await restricted.post('/chat-messages', { ...message, body: 'Mine' })).status).toBe(409)
  expect((await owner.post('/chat-messages', { ...message, conversation_id: (await open(boris)).id })).status).toBe(409)
  // Counts over the whole store, so neither the repeat nor the two refused requests left a row
  // anywhere.
  expect(store.list(chatMessages).map(({ body }) => body)).toEqual(['Once'])
})

test('the sync names what changed since the cursor, and each coach has their own unread messages', async () => {
  const { restricted, owner, clientWrites, sync, anna, boris, orgId, store } = await chat()
  // Each answer carries its own moment as now, and that is the cursor for the next call.
  const first = await sync()
  expect(first).toMatchObject({ changed: [], unread: {}, unread_total: 0 })
  const { conversation_id: id } = clientWrites(anna, 'Hi')
  clientWrites(anna, 'Are you there?')
  const second = await sync(first.now)
  // Two messages in one thread make one changed entry but two unread.
  expect(second).toMatchObject({ changed: [id], unread: { [id]: 2 }, unread_total: 2 })
  expect((await sync(second.now)).changed).toEqual([])

  // Looking at a thread is not reading it.
  await owner.post(`/conversations/${id}/read`)
  // Reading counts as a change too: no message came in since the second cursor, yet the thread is
  // named again, now with nothing unread.
  const third = await sync(second.now)
  expect(third).toMatchObject({ changed: [id], unread_total: 0 })
  const theirs = (await restricted.get(`/messaging/sync?org_id=${orgId}`)).data
  // Read marks are kept per coach, so the owner's reading leaves both messages unread here.
  expect(theirs.unread_total).toBe(2)
  const { conversation_id: foreign } = clientWrites(boris, 'Secret')
  // The same cursor gives different answers: the thread of a client this coach does not have is
  // left out, while the owner is told of it.
  expect((await restricted.get(`/messaging/sync?org_id=${orgId}&since=${third.now}`)).data.changed).toEqual([])
  expect((await sync(third.now)).changed).toEqual([foreign])

  const message = store.first(chatMessages, { conversation_id: id })!
  await owner.post(`/chat-messages/${message.id}/reactions`, { emoji: '🔥' })
  // The flag mine is relative to who asks: the owner's reaction comes first and is not Rita's, her
  // own is.
  const twice = (await restricted.post(`/chat-messages/${message.id}/reactions`, { emoji: '🔥' })).data
  expect(twice.reactions).toMatchObject([{ mine: false }, { mine: true, reactor_name: 'Rita' }])
  // Without on, the request toggles: the owner's second one takes their reaction back and leaves
  // Rita's.
  expect((await owner.post(`/chat-messages/${message.id}/reactions`, { emoji: '🔥' })).data.reactions).toHaveLength(1)
  // With on given, the request sets a state instead of toggling, so repeating it is harmless.
  // Rita's reaction stays throughout, hence 2, 2 with the owner's and 1, 1 without.
  const set = (on: boolean) => owner.post(`/chat-messages/${message.id}/reactions`, { emoji: '🔥', on })
  for (const [on, count] of [
    [true, 2],
    [true, 2],
    [false, 1],
    [false, 1],
  ] as const)
    expect((await set(on)).data.reactions).toHaveLength(count)
  expect((await owner.delete(`/chat-messages/${message.id}`)).status).toBe(409)
})

test('a client who is handed over brings as unread what nobody has read, and nobody brings any to a member who comes back', async () => {
  const { restricted, owner, clientWrites, anna, boris, orgId, store } = await chat()
  const unread = async () => (await restricted.get(`/messaging/sync?org_id=${orgId}`)).data.unread_total
  const { conversation_id } = clientWrites(boris, 'For Olga')
  await owner.post(`/conversations/${conversation_id}/read`)
  const who = { org_id: orgId, team_user_id: restricted.user!.id }
  // The list replaces the coach's whole set of clients: whoever is left out, as Boris is further
  // down, is taken away.
  await owner.put('/team/client-assignments', { ...who, client_ids: [anna.id, boris.id] })
  // The owner has read this message already, so it does not come along as unread.
  expect(await unread()).toBe(0)
  clientWrites(boris, 'Hello Rita')
  expect(await unread()).toBe(1)
  await owner.put('/team/client-assignments', { ...who, client_ids: [anna.id] })
  clientWrites(boris, 'My knee hurts')
  await owner.put('/team/client-assignments', { ...who, client_ids: [anna.id, boris.id] })
  // The greeting she had not read and the message written while the client was not hers both come
  // back, as nobody has read either: 1 + 1.
  expect(await unread()).toBe(2)

  await restricted.post(`/conversations/${conversation_id}/read`)
  // Drops the id and the creation time, so that the insert below makes a new membership instead of
  // restoring the old one.
  const { id, created_at: _, ...member } = store.first(memberships, { org_id: orgId, user_id: restricted.user!.id })!
  store.remove(memberships, id)
  clientWrites(boris, 'While she was away')
  const { created_at } = store.insert(memberships, member)
  // The message is older than her new membership, so coming back does not by itself make it
  // unread.
  expect(await unread()).toBe(0)
  // Times have millisecond steps. Waiting until the clock is past the membership's creation makes
  // the handover below strictly later; otherwise both could carry the same time.
  await vi.waitUntil(() => new Date().toISOString() > created_at!)
  // First takes the client away and then gives him back, so the second request is a real handover
  // within the new membership.
  for (const client_ids of [[anna.id], [anna.id, boris.id]]) {
    await owner.put('/team/client-assignments', { ...who, client_ids })
  }
  // Only the message from her absence counts, since she or the owner had read the earlier ones.
  expect(await unread()).toBe(1)
})

test('a question that only a coach has read who then leaves is unread for who has the client now, unless answered', async () => {
  const { restricted, owner, clientWrites, anna, boris, orgId, store, server } = await chat()
  const unread = async () => (await restricted.get(`/messaging/sync?org_id=${orgId}`)).data.unread_total
  const handOver = (client_ids: string[]) =>
    owner.put('/team/client-assignments', { org_id: orgId, team_user_id: restricted.user!.id, client_ids })
  // The cases are: read but unanswered with the coach leaving after the handover, the same with
  // the coach leaving before it, and answered with the coach leaving after it.
  for (const [isAnswered, isGoneFirst] of [
    [false, false],
    [false, true],
    [true, false],
  ]) {
    // Each round needs a new coach, because the one before has lost the membership by its end.
    const tom = server.member('Tom', orgId, 'coach')
    const leave = () => store.removeWhere(memberships, { org_id: orgId, user_id: tom.user!.id })
    const { conversation_id } = clientWrites(boris, 'Which weight now?')
    await tom.post(`/conversations/${conversation_id}/read`)
    if (isAnswered) await tom.post('/chat-messages', { conversation_id, body: '60 kg' })
    if (isGoneFirst) leave()
    await handOver([anna.id, boris.id])
    // While the coach who read it is still a member, the question counts as taken care of; once he
    // has left, the handover brings it as unread.
    expect(await unread()).toBe(isGoneFirst ? 1 : 0)
    leave()
    // Leaving after the handover also turns the question unread, unless he had answered it. Where
    // he was gone before, this second removal finds nothing and the count stays 1.
    expect(await unread()).toBe(isAnswered ? 0 : 1)
    // Clears the count and then gives the client back, so the next round starts from zero and with
    // a handover of its own.
    await restricted.post(`/conversations/${conversation_id}/read`)
    expect(await unread()).toBe(0)
    await handOver([anna.id])
  }
})

test('a message to many greets each by name, and tells who did not get it', async () => {
  const { owner, open, anna, boris, orgId, store } = await chat()
  await owner.patch(`/clients/${boris.id}`, { status: 'archived' })
  // In a replacement string, $& stands for the matched text. A name put in that way would bring
  // the placeholder back, so the expected greeting holds the characters as they are, in both
  // places.
  await owner.patch(`/clients/${anna.id}`, { full_name: '$& Berg' })
  const message = { org_id: orgId, client_ids: [anna.id, boris.id, 'nobody'], body: 'Hi {first name}, {first name}!' }
  const { sent, failed } = (await owner.post('/messaging/bulk-message', message)).data
  // The archived client is named, while an id that matches nobody gets a general label. Neither
  // stops the message to the one who can get it.
  expect([sent, failed.map((one: { name: string }) => one.name)]).toEqual([1, ['Boris Dahl', 'Unknown client']])
  expect(bodies(await owner.get(`/conversations/${(await open(anna)).id}/messages`))).toEqual(['Hi $&, $&!'])
  expect(store.count(chatMessages)).toBe(1)
})

test('a file is shown from where it lies now; a voice note without an AI has no transcript', async () => {
  const { owner, open, anna, orgId, store } = await chat()
  const form = new FormData()
  form.set('file', new File(['sound'], 'note.webm', { type: 'audio/webm' }))
  form.set('type', 'chat')
  form.set('organization_id', orgId)
  const { url, path } = (await owner.post('/media/upload', form)).data
  const conversation = await open(anna)
  const voice = { conversation_id: conversation.id, attachment_url: url, attachment_type: 'voice' }
  // The message has no text of its own, which is allowed as it has an attachment; the name comes
  // from the uploaded file. No provider is set up in this test, so the transcript fails at once
  // instead of waiting.
  const sent = (await owner.post('/chat-messages', voice)).data
  expect(sent).toMatchObject({
    body: null,
    attachment_name: 'note.webm',
    attachment_src: url,
    transcript_status: 'failed',
  })
  // Files that messages show could once be deleted.
  store.remove(uploads, path)
  // Without its upload row the message is still listed, just with no source to show the file from.
  const [left] = (await owner.get(`/conversations/${conversation.id}/messages`)).data
  expect(left).not.toHaveProperty('attachment_src')
})

test('group chats keep at least two members and are closed to who may not see one of them', async () => {
  const { owner, restricted, stranger, clientWrites, anna, boris, orgId } = await chat()
  const wanted = { id: crypto.randomUUID(), org_id: orgId, type: 'group', name: 'Runners' }
  // Both requests carry the same id, and the lists below show the name from the second, so a
  // repeat updates the group instead of adding another.
  await owner.post('/conversations', { ...wanted, name: 'Runer' })
  // Sent again, as after a response that got lost.
  const group = (await owner.post('/conversations', wanted)).data
  // The id is taken by another organization's group, and naming one's own organization does not
  // open it.
  expect((await stranger.post('/conversations', { ...wanted, org_id: stranger.orgId })).status).toBe(404)
  const member = (client: { id: string }) => ({ conversation_id: group.id, org_id: orgId, client_id: client.id })
  const members = (await owner.post('/conversation-members', { members: [member(anna), member(boris)] })).data
  expect((await owner.get(`/conversations/${group.id}/members`)).data).toMatchObject([
    { client: { full_name: 'Anna Berg' } },
    { client: { full_name: 'Boris Dahl' } },
  ])
  expect((await owner.get(`/conversation-members?client_id=${anna.id}`)).data).toMatchObject([
    { conversation: { type: 'group', name: 'Runners' } },
  ])
  clientWrites(anna, 'Count me in', group.id)
  expect((await owner.get(`/conversations?org_id=${orgId}`)).data).toMatchObject([
    { name: 'Runners', member_count: 2, unread_count: 1, last_message_sender_name: 'Anna Berg' },
  ])
  // The group has exactly two members, so removing either would leave one.
  expect((await owner.delete(`/conversation-members/${members[0].id}`)).status).toBe(409)
  expect((await owner.patch(`/conversations/${group.id}`, { name: ' ' })).status).toBe(422)
  expect((await owner.patch(`/conversations/${group.id}`, { name: 'Joggers' })).data.member_count).toBe(2)
  // This coach may see the first member but not the second, and one hidden member closes the whole
  // thread.
  expect((await restricted.get(`/conversations/${group.id}/messages`)).status).toBe(404)
})

test('telling the moment of the last message is no failure, and moves nothing', async () => {
  const { owner, anna } = await chat()
  const { id } = (await owner.post('/conversations', { type: 'direct', client_id: anna.id })).data
  // The time is accepted with 200 but not taken over: the thread has no messages, and the answer
  // holds no last moment.
  const told = await owner.patch(`/conversations/${id}`, { last_message_at: '2099-01-01T00:00:00.000Z' })
  expect([told.status, told.data.last_message_at]).toEqual([200, undefined])
})

test('an answer to a check-in is a draft of that client only', async () => {
  const { owner, open, anna, boris, orgId, store } = await chat()
  const submission = (client: { id: string }) =>
    store.insert(formSubmissions, {
      org_id: orgId,
      form_id: 'form',
      client_id: client.id,
      form_name: 'Weekly',
      form_category: 'check_in',
      submitted_at: '2026-01-05T10:00:00.000Z',
      reviewed_at: null,
      responses_json: {},
    })
  const conversation = await open(anna)
  // Naming a submission is what makes this message a draft: the request asks for no status, and
  // the answer has no sending time.
  const draft = { conversation_id: conversation.id, body: 'Well done', form_submission_id: submission(anna).id }
  expect((await owner.post('/chat-messages', draft)).data).toMatchObject({
    delivery_status: 'draft',
    sent_at: null,
    checkin_submitted_at: '2026-01-05T10:00:00.000Z',
  })
  // A draft does not count as the last message, so the list still shows the conversation as having
  // none.
  expect((await owner.get(`/conversations?org_id=${orgId}`)).data[0].last_message).toBeFalsy()
  // Only the submission differs from the accepted draft: it belongs to another client than the
  // conversation does.
  const wrong = { ...draft, form_submission_id: submission(boris).id }
  expect((await owner.post('/chat-messages', wrong)).status).toBe(422)
})

test('a sent message stays, a draft can be removed by who may answer check-ins', async () => {
  const { owner, stranger, restricted, open, boris, store } = await chat()
  const { id: conversation_id } = await open(boris)
  const { data: sent } = await owner.post('/chat-messages', { conversation_id, body: 'Sent' })
  expect((await owner.delete(`/chat-messages/${sent.id}`)).status).toBe(409)
  // Changes the status of the same row directly, so the refusal above and the removal below differ
  // in nothing else.
  store.update(chatMessages, sent.id, { delivery_status: 'draft' })
  // Neither may see this client, so to them the draft does not exist; the owner's removal
  // afterwards shows that it was still there.
  for (const outsider of [stranger, restricted]) {
    expect((await outsider.delete(`/chat-messages/${sent.id}`)).status).toBe(404)
  }
  expect((await owner.delete(`/chat-messages/${sent.id}`)).status).toBe(200)
  expect(store.count(chatMessages)).toBe(0)
})

test('a voice note for many clients is written down once, also after the server was stopped or the provider wanted a rest', async () => {
  const { owner, server, open, anna, boris, orgId } = await chat()
  const provider = await withAi()
  provider.hears = 'See you on Monday'
  const form = new FormData()
  form.set('file', new File(['sound'], 'note.webm', { type: 'audio/webm' }))
  form.set('type', 'chat')
  form.set('organization_id', orgId)
  const { url } = (await owner.post('/media/upload', form)).data
  const voice = { org_id: orgId, client_ids: [anna.id, boris.id], attachment_url: url, attachment_type: 'voice' }
  await owner.post('/messaging/bulk-message', voice)
  const noteTo = async (client: typeof anna) =>
    (await owner.get(`/conversations/${(await open(client)).id}/messages`)).data[0]
  // The request only marks the note as pending; the transcript is written by the job, which the
  // test runs by hand.
  expect(await noteTo(anna)).toMatchObject({ transcript_status: 'pending' })

  // Only the date is faked, so timers and promises keep running while the test moves the clock.
  // The cleanup is registered at once and also runs when an expectation fails.
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  // The provider refuses and asks for 60 seconds of rest. That must leave the note pending and not
  // failed, or the later run would have nothing to pick up.
  provider.refuses = () => ({ status: 429, headers: { 'retry-after': '60' } })
  await writeTranscripts(server.jobContext())
  expect(await noteTo(anna)).toMatchObject({ transcript_status: 'pending' })
  provider.refuses = () => null
  // One second more than the rest asked for, so the next run may ask again.
  vi.advanceTimersByTime(61_000)

  // What a stopped server left is all in the database, where the job looks.
  await writeTranscripts(server.jobContext())
  for (const client of [anna, boris]) {
    expect(await noteTo(client)).toMatchObject({ transcript_status: 'done', transcript: 'See you on Monday' })
  }
  // One refused request and one that succeeded. Both clients' messages show the same upload, so
  // the second message costs no request of its own.
  expect(provider.asked).toHaveLength(2)
})
