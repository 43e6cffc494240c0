/*
 * Wraps the server's `/ai` endpoints in typed functions, one request to a call. They hand back the
 * `data` of the reply, except those that return nothing and the two that pass the whole reply on,
 * `applyAssistantAction` and `sendAiFeedback`. Ids that become part of an address go through the
 * `path` tag and not plain interpolation. Nothing is cached or caught here: a failed request
 * rejects in the caller, and after a change the caller has to refresh the queries that depend on
 * it.
 */
import { withoutEmpty } from '@/lib/base/objects'
import { apiDelete, apiGet, apiPost, apiPostForm, apiPut, path } from '@/lib/core/request'
import type {
  AiApproval,
  AiCoachProfile,
  AiDecision,
  AiFeedback,
  AiHealthReport,
  AiNoteSuggestion,
  AiSettings,
  AiTierSettings,
  AssistantReply,
  AssistantThread,
  BestContactTime,
  ChatSummary,
  CheckInPreread,
  ClientBrief,
  DigestPreferences,
  InjuryRadar,
} from './records'

/**
 * Null is a normal answer and not a failure, so callers need a state for a client without a brief.
 */
export async function fetchClientBrief(clientId: string): Promise<ClientBrief | null> {
  return (await apiGet<ClientBrief | null>(path`/ai/clients/${clientId}/brief`)).data
}

/**
 * Posts to the address that `fetchClientBrief` reads. The new brief is only returned, so the
 * caller must store it or invalidate `assistantKeys.brief`; otherwise the cached one counts as
 * fresh for up to five minutes.
 */
export async function regenerateClientBrief(clientId: string): Promise<ClientBrief> {
  return (await apiPost<ClientBrief>(path`/ai/clients/${clientId}/brief`, {})).data
}

/**
 * The list on screen is read through `fetchAiNoteSuggestions`, so call `suggestedNotesChanged`
 * afterwards to make it reload.
 */
export async function requestAiNoteSuggestions(clientId: string, force = false): Promise<AiNoteSuggestion[]> {
  return (await apiPost<AiNoteSuggestion[]>(path`/ai/clients/${clientId}/notes/suggest`, { force })).data
}

export async function fetchAiNoteSuggestions(clientId: string): Promise<AiNoteSuggestion[]> {
  return (await apiGet<AiNoteSuggestion[]>(path`/ai/clients/${clientId}/notes/suggestions`)).data
}

/**
 * Without edits `edited_fields` is undefined, and `JSON.stringify` leaves such a key out.
 */
export async function acceptAiNote(suggestionId: string, editedFields?: Record<string, string>) {
  return (await apiPost(path`/ai/notes/${suggestionId}/accept`, { edited_fields: editedFields })).data
}

/** Proposals that wait for the coach. */
export async function fetchAiApprovals(signal?: AbortSignal): Promise<AiApproval[]> {
  // The undefined holds the place of the query, so that the signal lands among the options.
  return (await apiGet<AiApproval[]>('/ai/approvals', undefined, { signal })).data
}

export interface ApprovalDecision {
  id: string
  action: AiDecision
  /** The coach's own text, under the field it replaces. */
  edited?: Record<string, string>
  /** The first name of the client to whom accepting it sends a message. */
  sendsTo?: string
  onlyNoted?: boolean
}

/**
 * Takes just three fields, so `sendsTo` and `onlyNoted` are never sent. The key in `edited` must
 * be the `editable` that `describeApproval` gave: a changed draft reply goes as { draft: 'Hello'
 * }.
 */
export async function resolveAiApproval({ id, action, edited }: ApprovalDecision): Promise<void> {
  await apiPost(path`/ai/approvals/${id}`, { action, edited_fields: edited })
}

export async function fetchBestContactTime(clientId: string): Promise<BestContactTime> {
  return (await apiGet<BestContactTime>(path`/ai/clients/${clientId}/best-time`)).data
}

export async function fetchInjuryRadar(clientId: string): Promise<InjuryRadar> {
  return (await apiGet<InjuryRadar>(path`/ai/clients/${clientId}/injury-radar`)).data
}

export async function fetchAiCheckinPreread(submissionId: string, refresh = false): Promise<CheckInPreread> {
  // The parameter is sent only to ask for a new reading; `checkinPrereadQuery` leaves it out.
  const query = refresh ? { refresh: '1' } : undefined
  return (await apiGet<CheckInPreread>(path`/ai/checkins/${submissionId}/preread`, query)).data
}

/** `days` 0 takes the whole chat. */
export async function summarizeConversation(
  conversationId: string,
  days: number,
  voiceOnly = false,
): Promise<ChatSummary> {
  // A `days` of 0 has a meaning, so don't filter out falsy values here.
  const body = { days, voice_only: voiceOnly }
  return (await apiPost<ChatSummary>(path`/ai/conversations/${conversationId}/summary`, body)).data
}

export async function fetchAssistantThreads(clientId?: string | null): Promise<AssistantThread[]> {
  // Null, undefined and an empty id all leave the filter out, which asks for threads without
  // naming a client.
  const query = clientId ? { client_id: clientId } : undefined
  return (await apiGet<AssistantThread[]>('/ai/assistant/threads', query)).data
}

export async function createAssistantThread(title?: string | null, clientId?: string | null) {
  return (await apiPost<AssistantThread>('/ai/assistant/threads', withoutEmpty({ title, client_id: clientId }))).data
}

export async function fetchAssistantThread(threadId: string): Promise<AssistantThread> {
  return (await apiGet<AssistantThread>(path`/ai/assistant/threads/${threadId}`)).data
}

export async function deleteAssistantThread(threadId: string): Promise<void> {
  await apiDelete(path`/ai/assistant/threads/${threadId}`)
}

export async function sendAssistantMessage(threadId: string, message: string): Promise<AssistantReply> {
  return (await apiPost<AssistantReply>(path`/ai/assistant/threads/${threadId}/send`, { message })).data
}

export async function sendAssistantVoice(threadId: string, recording: Blob, ext = 'webm'): Promise<AssistantReply> {
  const form = new FormData()
  // The file name is given because a bare Blob would be called "blob". `ext` only names the
  // recording and converts nothing, so it has to match the format that was recorded.
  form.append('audio', recording, `voice.${ext}`)
  return (await apiPostForm<AssistantReply>(path`/ai/assistant/threads/${threadId}/voice`, form)).data
}

/** Returns the whole reply: its `success` and `message` say how the change went. */
export const applyAssistantAction = (actionId: string) => apiPost(path`/ai/assistant/actions/${actionId}/apply`, {})

/**
 * Gives back `data` alone, so unlike with `applyAssistantAction` the reply's `success` and
 * `message` are out of reach.
 */
export async function discardAssistantAction(actionId: string) {
  return (await apiPost(path`/ai/assistant/actions/${actionId}/discard`, {})).data
}

export async function fetchAiSettings(orgId: string): Promise<AiTierSettings> {
  return (await apiGet<AiTierSettings>('/ai/settings', { org_id: orgId })).data
}

/**
 * Send only the fields that change. The organisation travels in the body here, but in the query
 * when reading. The reply has the full shape of `fetchAiSettings` and can replace what was read
 * before.
 */
export async function saveAiSettings(orgId: string, changes: Partial<AiSettings>): Promise<AiTierSettings> {
  return (await apiPut<AiTierSettings>('/ai/settings', { org_id: orgId, ...changes })).data
}

export async function fetchAiProfile(): Promise<AiCoachProfile> {
  return (await apiGet<AiCoachProfile>('/ai/profile')).data
}

export async function fetchAiDigestPreferences(): Promise<DigestPreferences> {
  return (await apiGet<DigestPreferences>('/ai/digest/preferences')).data
}

export async function saveAiDigestPreferences(changes: Partial<DigestPreferences>): Promise<DigestPreferences> {
  return (await apiPut<DigestPreferences>('/ai/digest/preferences', changes)).data
}

export async function fetchAiHealth(): Promise<AiHealthReport> {
  return (await apiGet<AiHealthReport>('/ai/health')).data
}

/**
 * Works both ways: false lifts the mute.
 */
export async function muteAiHealthItem(feature: string, muted: boolean): Promise<void> {
  await apiPost(path`/ai/health/${feature}/mute`, { muted })
}

/**
 * The consent is read as `content_consent` in the digest preferences but changed here, so those
 * preferences have to be read again afterwards.
 */
export async function setAiContentConsent(consented: boolean): Promise<void> {
  await apiPut('/ai/content/consent', { consented })
}

/** Reads a training program out of text or pictures. */
export async function runAiMigration<Result = unknown>(body: object): Promise<Result> {
  // The caller picks `Result` and nothing checks it; left at `unknown`, it has to be narrowed
  // before use.
  return (await apiPost<Result>('/ai/migrate', body)).data
}

export const sendAiFeedback = (feedback: AiFeedback) => apiPost('/ai/feedback', feedback)
