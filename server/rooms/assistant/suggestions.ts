/*
 * Takes a suggestion from being proposed to being decided and carried out. Those in the queue are
 * listed as approvals, and one request both applies and judges them. Notes stay out of the queue:
 * accepting one applies it, and the decision arrives in a separate feedback request. That is why
 * `applied` and `status` are kept apart, and why either can be set without the other.
 */
import { z } from 'zod'
import type { AiApproval, AiNoteSuggestion } from '@/lib/assistant/records'
import { firstNameOf } from '@/lib/base/names'
import { clientOf, defaultOrganisation, reachable, visibleClients } from '../../access'
import { type ClientRow, clients, memberships, users } from '../../accounts'
import { type Call, route } from '../../app'
import { conflict, invalid, notFound, Refusal } from '../../errors'
import { keyed } from '../../fields'
import type { Store } from '../../store'
import { sendToClient } from '../chat/deliver'
import { clientNotes } from '../client/records'
import { noteForm } from './changes'
import { FEATURES, type FeatureKey } from './features'
import { featureStates, silentFeatures } from './health'
import { materialOf } from './material'
import { type SuggestionRow, suggestions } from './records'
import { findNotes } from './rules/notes'

type Proposal = Pick<SuggestionRow, 'org_id' | 'client_id' | 'feature' | 'payload'> & Partial<SuggestionRow>

/** Whether a kind has gone quiet for everybody who could decide on it. */
function isUnwanted(store: Store, { org_id, feature }: Proposal) {
  // One member who still wants the kind is enough to keep it. The check on length matters because
  // `every` is true of an empty list, which would silence an organisation without a team.
  const team = store.list(memberships, { org_id }).filter(({ role }) => role !== 'client')
  return (
    team.length > 0 &&
    team.every(({ user_id }) => silentFeatures({ store, user: store.must(users, user_id) }).has(feature))
  )
}

/** Puts a suggestion before the coaches; the same `source` is never proposed again. */
export function propose(store: Store, proposal: Proposal): SuggestionRow | null {
  const { source, client_id, in_queue = true } = proposal
  // Looks at suggestions of every status, so a rejected one does not return either. The source is
  // compared within one client, and a proposal without a source is not checked for repeats.
  if (source && store.count(suggestions, { source, client_id }) > 0) return null
  // What stays out of the queue skips this check; the route for notes asks about the mute of the
  // coach who requests them.
  if (in_queue && isUnwanted(store, proposal)) return null
  return store.insert(suggestions, { in_queue: true, status: 'pending', ...proposal })
}

/** Once a client has filled in their profile, the coach is offered a first message to them. */
export function proposeWelcome(store: Store, { id, org_id, full_name }: ClientRow) {
  const welcome_message = `Hi ${firstNameOf(full_name)}! Thank you for filling in your profile. If anything is on your mind, just ask.`
  propose(store, {
    org_id,
    client_id: id,
    feature: 'onboarding_digest',
    payload: { welcome_message },
    source: 'onboarding',
  })
}

const decision = z.object({
  action: z.enum(['approved', 'approved_with_edit', 'rejected']),
  edited_fields: keyed(100, z.string().max(200), z.string().max(20_000)).nullish(),
})

/**
 * Throws when the texts cannot be used, which leaves the suggestion unapplied.
 */
type Effect = (call: Call, suggestion: SuggestionRow, texts: Record<string, string>) => void

/** What accepting a suggestion does, beyond being counted. */
const effects: Partial<Record<FeatureKey, Effect>> = {
  client_notes: (call, { client_id, org_id, payload }, texts) => {
    // Edited fields win over the proposed ones, and the mix is checked as a note again, since
    // edits are free text.
    const note = noteForm.parse({ ...payload, ...texts })
    call.store.insert(clientNotes, { ...note, client_id: client_id!, org_id, author_id: call.user!.id })
  },
  draft_reply: sendText,
  onboarding_digest: sendText,
}

/**
 * A function declaration on purpose: `effects` above refers to it while the module loads, which a
 * `const` defined down here would not allow. `openApprovals` also compares against it to tell
 * which kinds send a message.
 */
function sendText(call: Call, { client_id, payload }: SuggestionRow, texts: Record<string, string>) {
  // An emptied draft is still a draft: `??` passes over null and undefined alone, so '' is refused
  // below instead of sending the original text.
  const body = String(texts.draft ?? payload.draft ?? payload.welcome_message ?? '')
  if (!body.trim()) throw invalid('draft', 'Please write something.')
  sendToClient(call.store, call.store.must(clients, client_id!), call.user, { body })
}

function apply(call: Call, suggestion: SuggestionRow, texts: Record<string, string> = {}) {
  // Keeps a second acceptance from sending the message or adding the note twice.
  if (suggestion.applied) return
  // Runs before the mark is set: if it throws, the suggestion can be accepted again. Kinds without
  // an effect are merely marked.
  effects[suggestion.feature]?.(call, suggestion, texts)
  call.store.update(suggestions, suggestion.id, { applied: true })
}

/**
 * Records the decision without looking at the present status; the approvals route checks for
 * `pending` itself.
 */
function judge(call: Call, suggestion: SuggestionRow, { action, edited_fields }: z.infer<typeof decision>) {
  return call.store.update(suggestions, suggestion.id, {
    status: action,
    judged_by: call.user!.id,
    judged_at: call.now.toISOString(),
    edited_fields: edited_fields ?? undefined,
  })
}

const suggestionOf = (call: Call, id = call.params.id!) => reachable(call, suggestions, id)

/** After a week a welcome comes too late. */
const WELCOME_MS = 7 * 86_400_000

/**
 * What waits for a coach's decision, newest first, but for archived clients, late welcomes and kinds that have gone quiet
 * for them.
 */
export function openApprovals(call: Call): AiApproval[] {
  const orgId = defaultOrganisation(call)
  const silent = silentFeatures(call)
  const present = visibleClients(call, orgId).filter(({ status }) => status !== 'archived')
  // Serves twice: it gives the names, and a client missing from it is archived or not visible to
  // this coach, so their suggestions drop out. Suggestions about no client stay.
  const names = new Map(present.map((client) => [client.id, client.full_name]))
  // ISO times in UTC sort as text, so the filter can compare them as strings.
  const welcomesFrom = new Date(call.now.getTime() - WELCOME_MS).toISOString()
  const open = { org_id: orgId, status: 'pending', in_queue: true } as const
  return call.store
    .list(suggestions, open, { order: '-created_at' })
    .filter(({ client_id, feature }) => !silent.has(feature) && (!client_id || names.has(client_id)))
    .filter(({ feature, created_at }) => feature !== 'onboarding_digest' || created_at! >= welcomesFrom)
    .map(({ id, feature, payload, client_id }) => ({
      id,
      feature,
      name: FEATURES[feature].name,
      payload,
      sends: effects[feature] === sendText,
      only_noted: !effects[feature],
      ...(client_id && { client_id, client_name: names.get(client_id) }),
    }))
}

route('GET', '/ai/approvals', openApprovals)

route('POST', '/ai/approvals/:id', 'member', (call) => {
  const suggestion = suggestionOf(call)
  const made = decision.parse(call.body)
  // Two coaches may look at the same queue: the first decision counts.
  if (suggestion.status !== 'pending') throw notFound('Suggestion')
  // Applied before it is judged, so that a refused text leaves the suggestion pending and in the
  // queue.
  if (made.action !== 'rejected') apply(call, suggestion, made.edited_fields ?? {})
  judge(call, suggestion, made)
  return null
})

// Leaves the status alone: the decision comes through /ai/feedback. Accepting again without edits
// changes nothing and still succeeds.
route('POST', '/ai/notes/:id/accept', 'can_view_check_ins', (call) => {
  const { edited_fields } = decision.pick({ edited_fields: true }).parse(call.body)
  const suggestion = suggestionOf(call)
  // A colleague has added it meanwhile: what was written here would be told as stored, and be nowhere.
  if (suggestion.applied && edited_fields) throw conflict('It is in the client’s file already. Change the note there.')
  apply(call, suggestion, edited_fields ?? {})
  return null
})

route('POST', '/ai/feedback', 'member', (call) => {
  const { suggestion_id, ...made } = decision.extend({ suggestion_id: z.string() }).parse(call.body)
  judge(call, suggestionOf(call, suggestion_id), made)
  return null
})

/**
 * Notes outside the queue only; those in it belong to the approvals.
 */
const pendingNotes = (call: Call, clientId: string): AiNoteSuggestion[] =>
  call.store
    .list(suggestions, { client_id: clientId, feature: 'client_notes', status: 'pending', in_queue: false })
    // Added to the file already, even if the coach's decision itself never arrived.
    .filter(({ applied }) => !applied)
    .map(({ id, payload }) => ({ id, ...(payload as Omit<AiNoteSuggestion, 'id'>) }))

route('GET', '/ai/clients/:id/notes/suggestions', (call) =>
  pendingNotes(call, clientOf(call, call.params.id!, 'can_view_check_ins').id),
)

route('POST', '/ai/clients/:id/notes/suggest', 'can_view_check_ins', (call) => {
  const client = clientOf(call, call.params.id!)
  const { force } = z.object({ force: z.boolean().default(false) }).parse(call.body)
  const { state, coach_muted } = featureStates(call).find((one) => one.feature === 'client_notes')!
  // `force` lets a coach ask once in spite of their own mute, without lifting it.
  if (!force && (coach_muted || state === 'silenced')) {
    throw new Refusal(409, 'Note suggestions are muted for you.', { extra: { code: 'silenced' } })
  }
  // Remembered before proposing, so that the answer holds just the notes this request has added.
  const before = new Set(pendingNotes(call, client.id).map((note) => note.id))
  // Notes found on an earlier run come up again here; `propose` drops them by their source,
  // whatever was decided then.
  for (const { source, ...payload } of findNotes(materialOf(call, client))) {
    const about = { org_id: client.org_id, client_id: client.id, feature: 'client_notes' as const }
    propose(call.store, { ...about, payload, source, in_queue: false })
  }
  return pendingNotes(call, client.id).filter((note) => !before.has(note.id))
})
