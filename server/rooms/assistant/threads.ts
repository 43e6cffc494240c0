/*
 * Keeps a coach's conversations with the assistant and carries out, on the coach's word, the
 * changes it prepares. Typed and spoken questions both end in `ask`, which stores the question,
 * waits for the answer and then writes reply, prepared actions and the clients concerned in one
 * transaction. Those client ids decide later what is shown: `isOfSeen` holds turns and titles
 * against the clients whom the caller may see now. An action starts as pending and leaves that
 * state once, for applied, failed or discarded, and `pendingAction` stands before each of these.
 */
import { readFile } from 'node:fs/promises'
import { z } from 'zod'
import type { AssistantReply, AssistantThread } from '@/lib/assistant/records'
import { clientOf, clientsSeen, reachable, visibleClients } from '../../access'
import { transcribe } from '../../ai'
import { asyncRoute, type Call, Reply, route } from '../../app'
import { conflict, invalid, notFound, Refusal } from '../../errors'
import { organisationAsked } from '../../resource'
import { type Answer, answerTo } from './answers'
import { applyAction, clientToChange } from './changes'
import { type ActionRow, actions, type ThreadRow, type TurnRow, threads, turns } from './records'
import { clientsNamed, isWrittenIn } from './rules/names'
import { cut } from './rules/words'

/**
 * 26,214,400 bytes, handed to `receive` as the limit for an upload.
 */
const MAX_RECORDING_BYTES = 25 * 1024 * 1024

/** Conversations with the assistant are private to the coach who leads them. */
function threadOf(call: Call, id = call.params.id!): ThreadRow {
  const thread = reachable(call, threads, id)
  if (thread.user_id !== call.user!.id) throw notFound('Conversation')
  return thread
}

/** A client who has another coach by now takes along what the assistant told of them. */
function isOfSeen(call: Call, orgId: string) {
  // No set means no restriction. An empty list passes as well, since `every` holds for it: a turn
  // that tells of nobody stays visible.
  const seen = clientsSeen(call, orgId)
  return (clientIds: string[] = []) => !seen || clientIds.every((id) => seen.has(id))
}

function turnsSeen(call: Call, { id, org_id }: ThreadRow): TurnRow[] {
  const isSeen = isOfSeen(call, org_id)
  return call.store.list(turns, { thread_id: id }).filter(({ client_ids }) => isSeen(client_ids))
}

route('GET', '/ai/assistant/threads', (call): AssistantThread[] => {
  const client = call.query.client_id ? clientOf(call, call.query.client_id) : null
  const org_id = client?.org_id ?? organisationAsked(call)
  // Without a client the filter carries `client_id: null` instead of leaving the key out, so it
  // asks for threads that belong to no client.
  const own = { user_id: call.user!.id, org_id, client_id: client?.id ?? null }
  const isSeen = isOfSeen(call, org_id)
  return call.store
    .list(threads, own, { order: '-updated_at' })
    .map(({ title_client_ids, ...thread }) => (isSeen(title_client_ids) ? thread : { ...thread, title: null }))
})

const newThread = z.object({ title: z.string().trim().max(200).nullish(), client_id: z.string().nullish() })

route('POST', '/ai/assistant/threads', 'member', (call): AssistantThread => {
  const { title, client_id } = newThread.parse(call.body)
  const client = client_id ? clientOf(call, client_id) : null
  // An empty title becomes null, here by `||` and not `??`, so that `ask` can still name the
  // thread after its first question.
  return call.store.insert(threads, {
    org_id: client?.org_id ?? organisationAsked(call),
    user_id: call.user!.id,
    client_id: client?.id ?? null,
    title: title || null,
  })
})

route('GET', '/ai/assistant/threads/:id', (call): AssistantThread => {
  const thread = threadOf(call)
  // Fetched once for the thread and dealt out by turn. The actions of a turn that is held back are
  // left out with it.
  const prepared = call.store.list(actions, { thread_id: thread.id })
  const messages = turnsSeen(call, thread).map((turn) => ({
    ...turn,
    created_at: turn.created_at!,
    actions: prepared.filter((action) => action.turn_id === turn.id),
  }))
  const { title_client_ids, ...shown } = thread
  return { ...shown, title: isOfSeen(call, thread.org_id)(title_client_ids) ? thread.title : null, messages }
})

route('DELETE', '/ai/assistant/threads/:id', 'member', (call) => {
  // Comes first, so that nothing is removed before the thread has proved to be the caller's.
  const thread = threadOf(call)
  call.store.removeWhere(turns, { thread_id: thread.id })
  call.store.removeWhere(actions, { thread_id: thread.id })
  call.store.remove(threads, thread.id)
  return null
})

/** Whom a question and its answer tell of. "And her sleep?" goes on about the same. */
function toldOf(call: Call, { org_id }: ThreadRow, question: string, answer: Answer, last?: TurnRow) {
  const { text, actions = [], client_ids = [] } = answer
  const all = visibleClients(call, org_id)
  const named = [...clientsNamed(all, question), ...all.filter(isWrittenIn(text))]
  // A client can be named in the question, in the answer and by an action at once; the set keeps
  // each id once. The turn before counts only if these sources yield nobody.
  const ids = new Set([...named.map(({ id }) => id), ...actions.map((action) => action.client_id), ...client_ids])
  return ids.size > 0 ? [...ids] : (last?.client_ids ?? [])
}

/** The question is stored before it is answered: a failed answer must not cost the coach what they typed. */
async function ask(call: Call, thread: ThreadRow, message: string): Promise<AssistantReply> {
  const { store } = call
  // Read before the question is inserted, or the question would turn up in its own history. Turns
  // out of sight are dropped first, so the twelve are counted among those that the coach may see.
  const earlier = turnsSeen(call, thread).slice(-12)
  const question = store.insert(turns, { thread_id: thread.id, role: 'user', content: message, lookups: [] })
  store.update(threads, thread.id, { title: thread.title ?? cut(message, 60) })

  const answer = await answerTo(call, { thread, message, earlier })
  const { text, lookups, actions: prepared = [] } = answer
  // Both checks stand before the first write, so a thread or client that is refused leaves the
  // stored question as it was, without an answer.
  store.transaction(() => {
    // It may have been deleted meanwhile, alone or with its client, and so may others whom the answer tells of.
    threadOf(call, thread.id)
    for (const id of answer.client_ids ?? []) clientOf(call, id)
    const client_ids = toldOf(call, thread, message, answer, earlier.at(-1))
    store.update(turns, question.id, { client_ids })
    // Looks at the row handed to `ask`: a thread that came without a title was named after this
    // question, and its title has to disappear with the clients whom the question tells of.
    if (!thread.title) store.update(threads, thread.id, { title_client_ids: client_ids })
    const turn = store.insert(turns, { thread_id: thread.id, role: 'assistant', content: text, lookups, client_ids })
    for (const action of prepared) {
      store.insert(actions, { ...action, thread_id: thread.id, turn_id: turn.id, status: 'pending' } as NewAction)
    }
  })
  return { reply: text, lookups }
}
type NewAction = Omit<ActionRow, 'id'>

asyncRoute('POST', '/ai/assistant/threads/:id/send', 'member', async (call) => {
  // Trimmed before it is measured, so a message of blanks alone is refused.
  const { message } = z.object({ message: z.string().trim().min(1).max(20_000) }).parse(call.body)
  return ask(call, threadOf(call), message)
})

asyncRoute('POST', '/ai/assistant/threads/:id/voice', 'member', async (call) => {
  // Looked up before the upload is received, so nobody sends a recording into a thread that isn't
  // theirs.
  const thread = threadOf(call)
  return call.files.receive(call, MAX_RECORDING_BYTES, async ({ file }): Promise<AssistantReply> => {
    if (!file) throw invalid('audio', 'There is no recording.')
    const bytes = await readFile(call.files.pathOf(file))
    const transcript = await transcribe(call, { bytes, name: file.name, type: file.type }, thread.org_id)
    // Refused ahead of `ask`, so silence leaves no empty question in the thread.
    if (!transcript) throw invalid('audio', 'Nothing was said in this recording.')
    return { transcript, ...(await ask(call, thread, transcript)) }
  })
})

function pendingAction(call: Call) {
  // The id in the path is the action's, so `threadOf` gets its thread from the row and not from
  // the path.
  const action = call.store.must(actions, call.params.id!)
  threadOf(call, action.thread_id)
  if (action.status !== 'pending') throw conflict('This was decided already.')
  return action
}

route('POST', '/ai/assistant/actions/:id/apply', 'member', (call) => {
  const action = pendingAction(call)
  // Who lacks the right is refused here, and the card waits for somebody who has it.
  const client = clientToChange(call, action, action.client_id)
  try {
    const message = call.store.transaction(() => applyAction(call, action, client))
    return new Reply(call.store.update(actions, action.id, { status: 'applied', result: { message } }), { message })
  } catch (error) {
    // Other errors pass through and leave the action pending, to be tried again. The failed status
    // is written outside the transaction, or it would be undone together with the half-made
    // change.
    if (!(error instanceof Refusal || error instanceof z.ZodError)) throw error
    const message = error instanceof Refusal ? error.message : 'The assistant prepared this change badly.'
    const failed = call.store.update(actions, action.id, { status: 'failed', result: { message } })
    return new Reply(failed, { success: false, message })
  }
})

route('POST', '/ai/assistant/actions/:id/discard', 'member', (call) =>
  call.store.update(actions, pendingAction(call).id, { status: 'discarded' }),
)
