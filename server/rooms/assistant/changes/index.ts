import { z } from 'zod'
import type { AssistantAction, ClientNotePreview } from '@/lib/assistant/records'
import { clientOf } from '../../../access'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import { clientNotes } from '../../client/records'
import { applyGoalChange } from './nutritionGoal'
import { applyPlanChange } from './planQuantities'

/** An action before it is stored: what it would do, worked out by the server alone. */
export type Prepared = Pick<AssistantAction, 'kind' | 'preview'> & { client_id: string }

export const NOTE_CATEGORIES = ['general', 'session', 'progress', 'medical', 'nutrition', 'training'] as const

/** A note that the assistant has written, or the coach instead of it. */
export const noteForm = z.object({
  title: z.string().max(200).nullish(),
  content: z.string().trim().min(1, 'Please write something.').max(20_000),
  category: z.enum(NOTE_CATEGORIES).catch('general'),
})

export const prepareNote = (client: ClientRow, note: unknown, reason?: string): ClientNotePreview => ({
  ...noteForm.parse(note),
  client: client.full_name,
  ...(reason && { reason }),
})

/** Carries out a prepared change and says what was done. Whoever lacks the right is refused, and the card stays. */
export function applyAction(call: Call, action: AssistantAction, client: ClientRow): string {
  if (action.kind === 'plan_quantities') return applyPlanChange(call, client, action.preview)
  if (action.kind === 'nutrition_goal') return applyGoalChange(call, client, action.preview)
  const { title, content, category } = noteForm.parse(action.preview)
  const note = { client_id: client.id, org_id: client.org_id, title, content, category }
  call.store.insert(clientNotes, { ...note, author_id: call.user!.id })
  return 'The note is in the client file.'
}

/** The client of a change, for those who may make it. */
export const clientToChange = (call: Call, { kind }: Pick<AssistantAction, 'kind'>, clientId: string): ClientRow =>
  clientOf(call, clientId, kind === 'client_note' ? undefined : 'can_edit_nutrition')
