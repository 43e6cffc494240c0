/*
 * Builds conversations of a restricted coach as they were stored without client ids, runs the
 * migration and reads them through the API. What the coach gets back depends on the clients
 * assigned at that moment, so a thread is read both before and after Ben is taken away. The texts
 * make names hard to tell: questions without a name, first names only, and words that are names
 * too.
 */
import { expect, test } from 'vitest'
import { memberships } from '../accounts'
import { actions, threads, turns } from '../rooms/assistant/records'
import { practice } from '../testing'
import { noteClientsToldOf } from './toldClients'

test('what the assistant told of a client before the update goes with them to another coach', async () => {
  const { store, orgId: org_id, owner, restricted } = practice()
  const clientOf = async (full_name: string) => (await owner.post('/clients', { org_id, full_name })).data.id as string
  const [mia, ben] = [await clientOf('Mia Brandt'), await clientOf('Ben Okafor')]
  const member = store.first(memberships, { org_id, user_id: restricted.user!.id })!
  const assign = (assigned_client_ids: string[]) => store.update(memberships, member.id, { assigned_client_ids })
  assign([mia, ben])
  const own = { org_id, user_id: member.user_id, client_id: null }
  const thread = store.insert(threads, { ...own, title: 'How is Ben?', updated_at: '2026-01-02T10:00:00.000Z' })
  // 'And his sleep?' names nobody and still counts for Ben, like the question before it. From 'And
  // Mia?' on, at index 4, the turns count for Mia.
  const said = ['How is Ben?', 'He weighs 90 kg.', 'And his sleep?', '5 hours.', 'And Mia?', 'Mia Brandt is fine.']
  for (const [at, content] of said.entries()) {
    const role = at % 2 === 0 ? 'user' : 'assistant'
    // The migration reads turns in order of created_at, so each gets its own second.
    const created_at = `2026-01-01T10:00:0${at}.000Z`
    store.insert(turns, { thread_id: thread.id, role, content, lookups: [], created_at })
  }

  // No question comes before these, so each message is judged by the names in it.
  const digests = store.insert(threads, { ...own, title: 'Digest' })
  for (const content of ['Ben Okafor: quiet', 'Mia Brandt: quiet'])
    store.insert(turns, { thread_id: digests.id, role: 'assistant', content, lookups: [] })

  // Cleo is not assigned to this coach. Asking for her by first name ties both turns to her, so
  // both stay hidden.
  await clientOf('Cleo Marsh')
  const former = store.insert(threads, { ...own, title: 'how is cleo?' })
  for (const [at, content] of ['how is cleo?', 'Cleo sleeps less than Mia.'].entries()) {
    const role = at === 0 ? 'user' : 'assistant'
    store.insert(turns, {
      thread_id: former.id,
      role,
      content,
      lookups: [],
      created_at: `2026-01-01T10:00:0${at}.000Z`,
    })
  }

  // None of these is assigned to the coach. The second Ben is not meant, as the coach has a Ben
  // already; Will is passed over as a word, and Anna stands only in an answer.
  for (const name of ['Max Brown', 'Tom', 'Ben', 'Will Hunter', 'Anna Frey']) await clientOf(name)
  const generalWords = store.insert(threads, { ...own, title: 'Is brown rice fine?' })
  const aboutBen = [
    'Is brown rice fine for Ben?',
    'Yes. Tomorrow, too. Or ask: “What does Anna eat?”',
    'Will his max squat grow?',
    'Ben did 90 kg.',
  ]
  for (const [at, content] of aboutBen.entries()) {
    const role = at % 2 === 0 ? 'user' : 'assistant'
    const created_at = `2026-01-01T10:00:0${at}.000Z`
    store.insert(turns, { thread_id: generalWords.id, role, content, lookups: [], created_at })
  }

  const about = store.insert(threads, { ...own, client_id: mia, title: 'What should I note?' })
  const note = { kind: 'client_note', status: 'pending', preview: { content: 'Likes rowing.' } }
  // The action names no client and gets Mia from its thread.
  const action = store.insert(actions, { ...note, thread_id: about.id, turn_id: 'any' } as never)

  noteClientsToldOf(store)
  const applied = await restricted.post(`/ai/assistant/actions/${action.id}/apply`)
  expect(applied.data).toMatchObject({ status: 'applied', client_id: mia })
  expect(store.must(threads, thread.id).updated_at).toBe('2026-01-02T10:00:00.000Z')
  const read = async ({ id } = thread) => {
    const { title, messages } = (await restricted.get(`/ai/assistant/threads/${id}`)).data
    return [title, messages.map(({ content }: { content: string }) => content)]
  }
  expect(await read()).toEqual(['How is Ben?', said])
  expect(await read(former), 'who had another coach already').toEqual([null, []])
  expect((await read(generalWords))[1], 'words that are also names').toEqual(aboutBen)
  assign([mia])
  // The title counts for Ben, like the first question, and goes with it.
  expect(await read()).toEqual([null, said.slice(4)])
  expect(await read(digests)).toEqual(['Digest', ['Mia Brandt: quiet']])
})
