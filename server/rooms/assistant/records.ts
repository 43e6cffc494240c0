import type { AiDecision, AssistantAction, ClientBrief, DigestPreferences } from '@/lib/assistant/records'
import type { IsoDay } from '@/lib/base/dates'
import { collection, type Row, type Store } from '../../store'
import type { FeatureKey } from './features'

/** One a client, under the client's id. */
interface BriefRow extends Row {
  org_id: string
  client_id: string
  content: ClientBrief['content']
  generated_at: string
  /** What it was written from, in a few letters. Missing on briefs from before it was noted. */
  facts?: string
  /** Set where an update has changed what a brief tells. */
  outdated?: true
}
export const briefs = collection<BriefRow>('ai_briefs', { org: 'org_id', client: 'client_id', label: 'Brief' })

/** Everything that the assistant has proposed, with what the coach made of it. */
export interface SuggestionRow extends Row {
  org_id: string
  client_id: string | null
  feature: FeatureKey
  payload: Record<string, unknown>
  /** For what an AI and plain rules may have written. */
  by_ai?: boolean
  /** Whether it waits in the approvals queue, and not only on the page that asked for it. */
  in_queue: boolean
  /** Where it was found: the same is never proposed twice. */
  source?: string | null
  status: 'pending' | AiDecision
  /** Set once it took effect, so that a repeated click does nothing more. */
  applied?: boolean
  judged_by?: string
  judged_at?: string
  edited_fields?: Record<string, string>
}
export const suggestions = collection<SuggestionRow>('ai_suggestions', {
  org: 'org_id',
  client: 'client_id',
  key: 'source',
  label: 'Suggestion',
})

export interface ThreadRow extends Row {
  org_id: string
  user_id: string
  client_id: string | null
  /** The beginning of the first question, and whom that tells of. */
  title: string | null
  title_client_ids?: string[]
}
export const threads = collection<ThreadRow>('ai_threads', {
  org: 'org_id',
  client: 'client_id',
  key: 'user_id',
  label: 'Conversation',
})

export interface TurnRow extends Row {
  thread_id: string
  role: 'user' | 'assistant'
  content: string
  lookups: string[]
  /** Whom it tells of. */
  client_ids?: string[]
}
export const turns = collection<TurnRow>('ai_turns', { parent: 'thread_id', label: 'Message' })

export type ActionRow = Row & AssistantAction & { thread_id: string; turn_id: string; client_id: string }
export const actions = collection<ActionRow>('ai_actions', {
  client: 'client_id',
  parent: 'thread_id',
  parentOf: () => threads,
  label: 'Action',
})

/** A client who is deleted takes along what the assistant told of them in conversations about all or about another one. */
export function forgetToldOf(store: Store, { id, org_id }: { id: string; org_id: string }) {
  for (const { id: thread_id, title_client_ids, updated_at } of store.list(threads, { org_id })) {
    if (title_client_ids?.includes(id))
      store.update(threads, thread_id, { title: null, title_client_ids: [], updated_at })
    for (const turn of store.list(turns, { thread_id })) {
      if (!turn.client_ids?.includes(id)) continue
      store.remove(turns, turn.id)
      store.removeWhere(actions, { thread_id, turn_id: turn.id })
    }
  }
}

/** What one coach has decided about the assistant, under the coach's id. */
export interface AiPreferences extends Row {
  digest?: Partial<DigestPreferences>
  /** The coach's day of the last digest. */
  digest_sent_on?: IsoDay
  /** The coach's day on which its time had passed when it was chosen. */
  digest_too_late_on?: IsoDay
  muted?: string[]
  /** When each kind was last switched on. What was rejected before keeps it quiet no more. */
  switched_on_at?: Record<string, string>
  content_consent?: boolean
}
export const aiPreferences = collection<AiPreferences>('ai_preferences', {})
