/*
 * Serves the messages of conversations over HTTP: reading a thread, writing to one conversation or
 * to many clients, removing drafts, transcribing voice notes and reacting. Importing the module
 * registers its routes. A request body is parsed first, then conversationOf or memberOf decides
 * whether the caller may go on, and the writing of messages is left to postMessage and
 * sendToClient. Stored rows leave through presentMessages, which adds what depends on the caller
 * or the moment and is not kept in the row. Sending takes back an earlier try before it writes,
 * and clears that try's files after.
 */
import { z } from 'zod'
import type { ChatMessage, ChatReaction } from '@/lib/chat/records'
import { clientOf, hasClient, memberOf } from '../../access'
import { users } from '../../accounts'
import { hasVoiceAi, notConfigured } from '../../ai'
import { type Call, route } from '../../app'
import { conflict, invalid, Refusal } from '../../errors'
import { idList, notStored } from '../../fields'
import { uploadAt, uploads } from '../../files'
import { newRecordId } from '../../ids'
import { formSubmissions } from '../forms/records'
import { conversationOf, markRead, takeBackSent } from './conversations'
import type { Outgoing } from './deliver'
import { deleteDraft, FIRST_NAME, postMessage, sendToClient, threadChanged } from './deliver'
import { type ConversationRow, chatMessages, type MessageRow, readMarks } from './records'
import { transcribeLater } from './transcripts'

const LONGEST_MESSAGE = 20_000

/** Messages as the caller sees them: files with URLs that open, own reactions marked, what was seen. */
export function presentMessages(call: Call, conversation: ConversationRow, messages: MessageRow[]): ChatMessage[] {
  const { store, files, user } = call
  // The newest mark of any coach is enough: a client's message counts as seen once one of the team
  // has read that far.
  const marks = store.list(readMarks, { conversation_id: conversation.id }, { order: '-read_at', limit: 1 })
  return messages.map((message) => {
    const upload = message.attachment_path ? store.get(uploads, message.attachment_path) : undefined
    // Each side's messages are measured by the other side's reading. The comparison below includes
    // equality because markRead stores the time of the newest client message itself as read_at;
    // with a plain "greater than", that very message would still look unseen.
    const readUntil = message.sender_type === 'coach' ? conversation.client_read_at : marks[0]?.read_at
    return {
      ...message,
      created_at: message.created_at!,
      attachment_src: upload && files.publicUrl(upload),
      attachment_download: upload && `${files.publicUrl(upload)}?download=1`,
      seen: Boolean(readUntil && readUntil >= message.created_at!),
      drafted_by: message.delivery_status === 'draft' ? otherDrafter(call, message) : undefined,
      reactions: reactionsTo(message, user!.id),
    }
  })
}

/** Who has written this draft, if it is somebody else, also a coach who has left: it may end in the middle of a sentence. */
const otherDrafter = ({ store, user }: Call, { sender_id }: MessageRow): string | undefined =>
  sender_id && sender_id !== user?.id ? (store.get(users, sender_id)?.name ?? 'a former coach') : undefined

/** The same, if they may still send it. */
export const colleagueDrafting = (
  call: Call,
  { client_id, org_id }: Pick<ConversationRow, 'client_id' | 'org_id'>,
  draft: MessageRow,
): string | undefined =>
  hasClient(call.store, { id: client_id!, org_id }, draft.sender_id, 'can_respond_check_ins')
    ? otherDrafter(call, draft)
    : undefined

const reactionsTo = (message: MessageRow, userId: string): ChatReaction[] =>
  (message.reactions ?? []).map((reaction) => ({
    ...reaction,
    message_id: message.id,
    mine: reaction.reactor_type === 'coach' && reaction.reactor_id === userId,
  }))

route('GET', '/conversations/:id/messages', (call) => {
  const conversation = conversationOf(call, call.params.id!)
  // Marking comes before presenting, so the answer already shows the caller's own reading in
  // `seen`. A request with the header set to "no" leaves the unread count as it was.
  if (call.request.headers.get('x-read-on-fetch') !== 'no') markRead(call, conversation)
  return presentMessages(call, conversation, call.store.list(chatMessages, { conversation_id: conversation.id }))
})

const attachment = z.object({
  attachment_url: z.string().nullish(),
  attachment_type: z.enum(['file', 'image', 'video', 'voice']).nullish(),
  ...notStored('attachment_name', 'attachment_mime', 'attachment_size'),
})

/** The file that a message names. It must have been uploaded to the same organisation. */
function attachmentOf(call: Call, orgId: string) {
  const { attachment_url: url, attachment_type } = attachment.parse(call.body)
  // Without a URL there is no attachment, even if a type was given.
  if (!url) return null
  const upload = uploadAt(call.store, orgId, url)
  if (!upload) throw invalid('attachment_url', 'Please upload the file first.')
  return { upload, url, type: attachment_type ?? ('file' as const) }
}

const newMessage = z.object({
  /** Made by the browser, so that sending again after a lost response adds no second message. */
  id: z.uuid().optional(),
  conversation_id: z.string(),
  body: z.string().max(LONGEST_MESSAGE, 'This message is too long.').nullish(),
  form_submission_id: z.string().nullish(),
  ...notStored('sender_type', 'sender_id'),
})

route('POST', '/chat-messages', 'member', (call) => {
  const { id, conversation_id, body, form_submission_id } = newMessage.parse(call.body)
  const conversation = conversationOf(call, conversation_id)
  // A known id from the same sender in the same conversation is answered with the message as first
  // stored, and nothing is posted. A changed text under the same id is therefore not taken over.
  const known = id && call.store.get(chatMessages, id)
  if (known) {
    const isSentAgain = known.conversation_id === conversation_id && known.sender_id === call.user!.id
    if (!isSentAgain) throw conflict('This id belongs to another message.')
    return presentMessages(call, conversation, [known])[0]
  }
  // File and text are checked before takeBackSent, so that a request refused here has not yet
  // removed the earlier message.
  const file = attachmentOf(call, conversation.org_id)
  if (!body?.trim() && !file) throw invalid('body', 'Please write something.')
  // The chat itself sends each of its messages again as it was, by its id.
  const formerFiles = id ? [] : takeBackSent(call)
  // postMessage spreads `more` last, which is how the fields from replyDraft turn the default
  // "sent" into a draft without a sending time.
  const message = postMessage(call.store, conversation, call.user, {
    body,
    attachment: file,
    more: {
      id: newRecordId(call.store, id),
      ...(form_submission_id && replyDraft(call, conversation, form_submission_id)),
    },
  })
  // Has to follow postMessage: the new message may name the same file as the one taken back, and
  // by now it holds on to it.
  call.files.removeUnused(call.store, conversation.org_id, formerFiles)
  return presentMessages(call, conversation, [call.store.must(chatMessages, message.id)])[0]
})

/** What answers a check-in is held back until the coach sends all of it as one reply. */
function replyDraft(call: Call, conversation: ConversationRow, submissionId: string): Partial<MessageRow> {
  const submission = call.store.get(formSubmissions, submissionId)
  if (!submission || submission.client_id !== conversation.client_id) {
    throw invalid('form_submission_id', 'This check-in belongs to another client.')
  }
  memberOf(call, conversation.org_id, 'can_respond_check_ins')
  const { id: form_submission_id, submitted_at: checkin_submitted_at } = submission
  // As a draft it stays out of the conversation's newest message, and sendDrafts later gives it
  // its time and place in the thread.
  return { form_submission_id, checkin_submitted_at, delivery_status: 'draft', sent_at: null }
}

function messageOf(call: Call): { message: MessageRow; conversation: ConversationRow } {
  // The id alone opens nothing: conversationOf refuses a message whose conversation is closed to
  // the caller.
  const message = call.store.must(chatMessages, call.params.id!)
  return { message, conversation: conversationOf(call, message.conversation_id) }
}

route('DELETE', '/chat-messages/:id', 'member', (call) => {
  const { message, conversation } = messageOf(call)
  memberOf(call, conversation.org_id, 'can_respond_check_ins')
  if (message.delivery_status !== 'draft') throw conflict('It has been sent already. Only drafts can be removed.')
  deleteDraft(call, message)
  return null
})

route('POST', '/chat-messages/:id/transcribe', 'member', (call) => {
  const { message, conversation } = messageOf(call)
  if (message.attachment_type !== 'voice') throw invalid('id', 'Only voice notes can be transcribed.')
  if (!hasVoiceAi()) throw notConfigured()
  transcribeLater(call.store, message)
  return presentMessages(call, conversation, [call.store.must(chatMessages, message.id)])[0]
})

route('POST', '/chat-messages/:id/reactions', 'member', (call) => {
  const { message } = messageOf(call)
  const { emoji, on } = z
    .object({ emoji: z.string().trim().min(1).max(32), on: z.boolean().optional() })
    .parse(call.body)
  const before = message.reactions ?? []
  const user = call.store.must(users, call.user!.id)
  const own = before.find(
    (one) => one.emoji === emoji && one.reactor_type === 'coach' && one.reactor_id === String(user.id),
  )
  // The id is built from message, user and emoji, so a coach has one reaction per emoji, though
  // several different ones on a message.
  const added = {
    id: `${message.id}:${user.id}:${emoji}`,
    emoji,
    reactor_type: 'coach' as const,
    reactor_id: String(user.id),
    reactor_name: user.name,
    created_at: call.now.toISOString(),
  }
  // Without `on` it is toggled. With it, a second try after a lost answer changes nothing.
  const others = before.filter((one) => one !== own)
  // With `on` missing and an own reaction present, `!own` is false and it goes. With `on` true and
  // one present, the old one is kept with its first created_at, though it moves to the end.
  const reactions = (on ?? !own) ? [...others, own ?? added] : others
  const after = call.store.update(chatMessages, message.id, { reactions })
  // The update above touches the message alone; this marks the conversation as changed, which is
  // what the sync route looks at.
  threadChanged(call.store, message.conversation_id)
  return { message_id: message.id, reactions: reactionsTo(after, user.id) }
})

/** What a message may become longer by when the names are put in. */
const MOST_NAMES = 20

/**
 * Splitting gives one piece more than there are names: 20 names make 21 pieces and pass, 21 names
 * make 22 and are refused.
 */
const bulkMessage = z.object({
  org_id: z.string(),
  client_ids: idList.min(1, 'Please choose at least one client.').max(2000),
  body: z
    .string()
    .max(LONGEST_MESSAGE)
    .refine((text) => text.split(FIRST_NAME).length <= MOST_NAMES + 1, 'This message names the client too often.')
    .nullish(),
})

/** One message to many: each client gets their own. Who cannot be reached is named, the others still get it. */
route('POST', '/messaging/bulk-message', 'member', (call) => {
  const { org_id, client_ids, body } = bulkMessage.parse(call.body)
  memberOf(call, org_id)
  const file = attachmentOf(call, org_id)
  if (!body?.trim() && !file) throw invalid('body', 'Please write something.')
  const formerFiles = takeBackSent(call)
  const failed: { client_id: string; name: string }[] = []
  let sent = 0
  // The set drops repeated ids, so nobody gets the message twice, and `sent` plus `failed` adds up
  // to the distinct ids.
  for (const clientId of new Set(client_ids)) {
    try {
      const client = clientOf(call, clientId)
      // The caller may reach clients of another organisation too, but membership and file were
      // checked for org_id alone, so those clients are listed as failed.
      if (client.org_id !== org_id || client.status === 'archived') {
        failed.push({ client_id: clientId, name: client.full_name })
        continue
      }
      const message: Outgoing = { body, attachment: file, more: { sent_as: 'bulk' } }
      // One transaction per client keeps a newly made direct conversation and its message
      // together, apart from those of the other clients.
      call.store.transaction(() => sendToClient(call.store, client, call.user, message))
      sent += 1
    } catch (error) {
      // A client who is not found is listed and the loop goes on; any other error ends the
      // request.
      if (!(error instanceof Refusal && error.status === 404)) throw error
      failed.push({ client_id: clientId, name: 'Unknown client' })
    }
  }
  call.files.removeUnused(call.store, org_id, formerFiles)
  return { sent, failed }
})
