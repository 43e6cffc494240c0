import { readFile } from 'node:fs/promises'
import { z } from 'zod'
import type { AssistantReply, AssistantThread } from '@/lib/assistant/records'
import { clientOf, reachable, visibleClients } from '../../access'
import { askAiFor, transcribe } from '../../ai'
import { asyncRoute, type Call, Reply, route } from '../../app'
import { activityOfClients } from '../../engines/activity'
import { conflict, invalid, notFound, Refusal } from '../../errors'
import { organisationAsked } from '../../resource'
import { clientNotes } from '../client/records'
import { materialOf, materialText } from './material'
import { type ActionRow, actions, type ThreadRow, threads, turns } from './records'
import { cut } from './rules/words'

const MAX_RECORDING_BYTES = 25 * 1024 * 1024

interface Applier {
  /** Tells the AI what it may prepare, and in which form. */
  offer: string
  /** Carries out a prepared change and says what was done. */
  apply: (call: Call, action: ActionRow, thread: ThreadRow) => string
}
const appliers: Partial<Record<ActionRow['kind'], Applier>> = {
  client_note: {
    offer:
      'client_note with preview {title, category, content, reason} for something to keep in the file of the client',
    apply: (call, { preview }, { client_id, org_id }) => {
      const { title, content, category } = noteForm.parse(preview)
      call.store.insert(clientNotes, {
        client_id: client_id!,
        org_id,
        title,
        content,
        category,
        author_id: call.user!.id,
      })
      return 'The note is in the client file.'
    },
  },
}
const noteForm = z.object({
  title: z.string().nullish(),
  content: z.string().min(1),
  category: z.enum(['general', 'session', 'progress', 'medical', 'nutrition', 'training']).catch('general'),
})

/** Conversations with the assistant are private to the coach who leads them. */
function threadOf(call: Call, id = call.params.id!): ThreadRow {
  const thread = reachable(call, threads, id)
  if (thread.user_id !== call.user!.id) throw notFound('Conversation')
  return thread
}

route('GET', '/ai/assistant/threads', (call): AssistantThread[] => {
  const client_id = call.query.client_id ? clientOf(call, call.query.client_id).id : null
  return call.store.list(threads, { user_id: call.user!.id, client_id }, { order: '-updated_at' })
})

const newThread = z.object({ title: z.string().trim().max(200).nullish(), client_id: z.string().nullish() })

route('POST', '/ai/assistant/threads', 'member', (call): AssistantThread => {
  const { title, client_id } = newThread.parse(call.body)
  const client = client_id ? clientOf(call, client_id) : null
  return call.store.insert(threads, {
    org_id: client?.org_id ?? organisationAsked(call),
    user_id: call.user!.id,
    client_id: client?.id ?? null,
    title: title || null,
  })
})

route('GET', '/ai/assistant/threads/:id', (call): AssistantThread => {
  const thread = threadOf(call)
  const prepared = call.store.list(actions, { thread_id: thread.id })
  const messages = call.store.list(turns, { thread_id: thread.id }).map((turn) => ({
    ...turn,
    created_at: turn.created_at!,
    actions: prepared.filter((action) => action.turn_id === turn.id),
  }))
  return { ...thread, messages }
})

route('DELETE', '/ai/assistant/threads/:id', 'member', (call) => {
  const thread = threadOf(call)
  call.store.removeWhere(turns, { thread_id: thread.id })
  call.store.removeWhere(actions, { thread_id: thread.id })
  call.store.remove(threads, thread.id)
  return null
})

const answerForm = z.object({
  reply: z.string(),
  actions: z.array(z.object({ kind: z.string(), preview: z.record(z.string(), z.unknown()) })).default([]),
})

const task = (about: string) => `You assist a fitness and nutrition coach with questions about ${about}.
Use only the records given and say when they do not tell. Be brief; **bold** marks what matters.
Answer with a JSON object: reply (text) and actions (a list, usually empty, of {kind, preview}). You change nothing yourself:
an action is shown to the coach, who applies it. Kinds: ${Object.values(appliers)
  .map((one) => one.offer)
  .join('; ')}.`

/** The question is stored before the AI is asked: a failed answer must not cost the coach what they typed. */
async function ask(call: Call, thread: ThreadRow, message: string): Promise<AssistantReply> {
  const { store } = call
  const earlier = store.list(turns, { thread_id: thread.id }).slice(-12)
  store.insert(turns, { thread_id: thread.id, role: 'user', content: message, lookups: [] })
  store.update(threads, thread.id, { title: thread.title ?? cut(message, 60) })

  const { about, records, lookups } = recordsFor(call, thread)
  const talk = earlier.map((turn) => `${turn.role}: ${turn.content}`).join('\n')
  const material = `${records}\n\nThe conversation so far:\n${talk}\nuser: ${message}`
  const question = { feature: 'assistant', task: task(about), material, orgId: thread.org_id }
  const answer = await askAiFor(call, question, answerForm)
  if (!answer) throw new Refusal(502, 'The AI provider returned an error.', { extra: { code: 'upstream' } })

  store.transaction(() => {
    const turn = store.insert(turns, { thread_id: thread.id, role: 'assistant', content: answer.reply, lookups })
    for (const { kind, preview } of answer.actions) {
      const known = kind as ActionRow['kind']
      if (!appliers[known] || !thread.client_id) continue
      const shown = { ...preview, client: clientOf(call, thread.client_id).full_name }
      store.insert(actions, {
        thread_id: thread.id,
        turn_id: turn.id,
        kind: known,
        status: 'pending',
        preview: shown,
      } as never)
    }
  })
  return { reply: answer.reply, lookups }
}

function recordsFor(call: Call, thread: ThreadRow) {
  if (thread.client_id) {
    const client = clientOf(call, thread.client_id)
    const lookups = ['check-ins', 'messages', 'notes', 'workouts', 'weight']
    return { about: `the client ${client.full_name}`, records: materialText(materialOf(call, client)), lookups }
  }
  const all = visibleClients(call, thread.org_id)
  const activity = activityOfClients(call.store, all, call.now)
  const lines = all.map((client) => {
    const { days_since_activity: days, is_quiet } = activity.get(client.id)!
    const seen =
      days === undefined ? 'no activity yet' : `last active ${days} days ago${is_quiet ? ', unusually quiet' : ''}`
    return `${client.full_name} (${client.status}): ${seen}`
  })
  return { about: 'all their clients', records: lines.join('\n'), lookups: ['clients'] }
}

asyncRoute('POST', '/ai/assistant/threads/:id/send', 'member', async (call) => {
  const { message } = z.object({ message: z.string().trim().min(1).max(20_000) }).parse(call.body)
  return ask(call, threadOf(call), message)
})

asyncRoute('POST', '/ai/assistant/threads/:id/voice', 'member', async (call) => {
  const thread = threadOf(call)
  return call.files.receive(call.request, MAX_RECORDING_BYTES, async ({ file }): Promise<AssistantReply> => {
    if (!file) throw invalid('audio', 'There is no recording.')
    const bytes = await readFile(call.files.pathOf(file))
    const transcript = await transcribe(call, { bytes, name: file.name, type: file.type }, thread.org_id)
    if (!transcript) throw invalid('audio', 'Nothing was said in this recording.')
    return { transcript, ...(await ask(call, thread, transcript)) }
  })
})

function pendingAction(call: Call) {
  const action = call.store.must(actions, call.params.id!)
  const thread = threadOf(call, action.thread_id)
  if (action.status !== 'pending') throw conflict('This was decided already.')
  return { action, thread }
}

route('POST', '/ai/assistant/actions/:id/apply', 'member', (call) => {
  const { action, thread } = pendingAction(call)
  try {
    const message = call.store.transaction(() => appliers[action.kind]!.apply(call, action, thread))
    return new Reply(call.store.update(actions, action.id, { status: 'applied', result: { message } }), { message })
  } catch (error) {
    if (!(error instanceof Refusal || error instanceof z.ZodError)) throw error
    const message = error instanceof Refusal ? error.message : 'The assistant prepared this change badly.'
    const failed = call.store.update(actions, action.id, { status: 'failed', result: { message } })
    return new Reply(failed, { success: false, message })
  }
})

route('POST', '/ai/assistant/actions/:id/discard', 'member', (call) =>
  call.store.update(actions, pendingAction(call).action.id, { status: 'discarded' }),
)
