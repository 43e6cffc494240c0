import { queryOptions } from '@tanstack/react-query'
import { queryClient } from '@/lib/core/cache'
import { fetchAssistantThread, fetchAssistantThreads } from '../api'
import type { AssistantMessage, AssistantThread } from '../records'
import { type NewTurn, withLocalTurn } from './turns'

export const threadKeys = {
  list: (clientId?: string | null) => ['ai-assistant-threads', clientId ?? null] as const,
  thread: (threadId: string | null) => ['ai-assistant-thread', threadId] as const,
  creating: (clientId?: string | null) => ['ai-assistant-create', clientId ?? null] as const,
  sending: (threadId: string | null) => ['ai-assistant-send', threadId] as const,
  unheard: (threadId: string) => ['ai-assistant-unheard', threadId] as const,
}

/** The coach's talks with the assistant about one client, or about the whole roster. */
export const threadsQuery = (clientId?: string | null) =>
  queryOptions({
    queryKey: threadKeys.list(clientId),
    queryFn: () => fetchAssistantThreads(clientId),
    staleTime: 30_000,
  })

export const threadQuery = (threadId: string | null) =>
  queryOptions({
    queryKey: threadKeys.thread(threadId),
    queryFn: () => fetchAssistantThread(threadId!),
    enabled: Boolean(threadId),
    staleTime: 10_000,
  })

/** A thread was made or deleted: waits until the lists are read again. */
export const threadsChanged = () => queryClient.invalidateQueries({ queryKey: ['ai-assistant-threads'] })

/** A question was answered, or an action decided. */
export const threadChanged = (threadId: string) =>
  queryClient.invalidateQueries({ queryKey: threadKeys.thread(threadId) })

/** Shows a turn before the server's copy of the thread arrives. */
export const showTurn = (threadId: string, turn: NewTurn) =>
  queryClient.setQueryData<AssistantThread>(threadKeys.thread(threadId), (thread) => withLocalTurn(thread, turn))

const isOf = (question: string) => (turn: AssistantMessage) => turn.role === 'user' && turn.content === question

/** Takes back a question that was shown and did not arrive. */
export const hideQuestion = (threadId: string, question: string) =>
  queryClient.setQueryData<AssistantThread>(
    threadKeys.thread(threadId),
    (thread) =>
      thread && {
        ...thread,
        messages: thread.messages?.filter((turn) => !(turn.id.startsWith('tmp-') && isOf(question)(turn))),
      },
  )

/** A question that was spoken and didn't arrive. It is kept as long as the page is open. */
export const unheardQuery = (threadId: string) =>
  queryOptions<SpokenQuestion | null>({
    queryKey: threadKeys.unheard(threadId),
    queryFn: () => null,
    enabled: false,
    gcTime: Number.POSITIVE_INFINITY,
  })

export interface SpokenQuestion {
  blob: Blob
  ext: string
}

export const keepUnheard = (threadId: string, question: SpokenQuestion | null) =>
  queryClient.setQueryData(unheardQuery(threadId).queryKey, question)

/** How many questions the server holds, as far as the thread was read. */
export const questionsAsked = (threadId: string) =>
  queryClient
    .getQueryData<AssistantThread>(threadKeys.thread(threadId))
    ?.messages?.filter((turn) => !turn.id.startsWith('tmp-') && turn.role === 'user').length ?? 0

/** How often the server holds a question, as far as the thread was read. */
export const timesAsked = (threadId: string, question: string) =>
  queryClient
    .getQueryData<AssistantThread>(threadKeys.thread(threadId))
    ?.messages?.filter((turn) => !turn.id.startsWith('tmp-') && isOf(question)(turn)).length ?? 0

/** What an applied action may have changed, whoever the client is: their plan, its history, the goal and the notes. */
const CHANGED_BY_ACTIONS = [
  'client-nutrition-plans',
  'client-nutrition-goal',
  'client-targets',
  'week-stats',
  'week-stats-phases',
  'client-notes',
  'nutrition-plan-snapshots',
]

export const actionApplied = () =>
  Promise.all(CHANGED_BY_ACTIONS.map((key) => queryClient.invalidateQueries({ queryKey: [key] })))
