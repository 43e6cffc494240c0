import { z } from 'zod'
import { SMALLEST_GROUP } from '@/lib/chat/inbox'
import { type Caller, clientOf, clientsSeen, memberOf, passes, reachable, seesClient } from '../../access'
import { clients, type Membership, memberships } from '../../accounts'
import { type Call, cachedRoute, route } from '../../app'
import { conflict, invalid, notFound } from '../../errors'
import { toTakeBack } from '../../idempotency'
import { newRecordId } from '../../ids'
import { oneOrMany, organisationAsked } from '../../resource'
import type { Store } from '../../store'
import { deleteUndoably, doneAnew, whenPutBack } from '../../undo'
import { directConversation, showNewestLeft, threadChanged } from './deliver'
import {
  type ConversationRow,
  chatMessages,
  conversationMembers,
  conversations,
  type MessageRow,
  type ReadMark,
  readMarks,
} from './records'

/** The conversations that the caller may see. A group chat with a client not assigned to them stays closed. */
function conversationsSeen(call: Call, orgId: string): ConversationRow[] {
  const seen = clientsSeen(call, orgId)
  const all = call.store.list(conversations, { org_id: orgId })
  return seen ? all.filter((conversation) => clientsOf(call.store, conversation).every((id) => seen.has(id))) : all
}

function clientsOf(store: Store, conversation: ConversationRow): string[] {
  if (conversation.type === 'direct') return [conversation.client_id!]
  return store.list(conversationMembers, { conversation_id: conversation.id }).map((member) => member.client_id)
}

/** The same of one conversation, for any member. */
export const mayOpen = (store: Store, member: Membership, conversation: ConversationRow) =>
  clientsOf(store, conversation).every((id) => seesClient(member, { id }))

/** The group chats with clients of a member's that are closed to them, because others in it are not theirs. */
export const chatsClosedTo = (store: Store, member: Membership) =>
  store
    .list(conversations, { org_id: member.org_id, type: 'group' })
    .filter((one) => !mayOpen(store, member, one) && clientsOf(store, one).some((id) => seesClient(member, { id })))

export function conversationOf(call: Caller, id: string): ConversationRow {
  const conversation = reachable(call, conversations, id)
  if (!mayOpen(call.store, memberOf(call, conversation.org_id), conversation)) throw notFound('Conversation')
  return conversation
}

/**
 * Before messages are sent: what an earlier try has sent, whose answer was lost and whose words were changed since, goes.
 * Returns the paths of its files, which the new ones may still have.
 */
export function takeBackSent(call: Call): string[] {
  const isOpen = ({ conversation_id }: MessageRow) => passes(call, (caller) => conversationOf(caller, conversation_id))
  const earlier = toTakeBack(call, chatMessages).filter(isOpen)
  for (const { id } of earlier) call.store.remove(chatMessages, id)
  for (const { conversation_id } of earlier) showNewestLeft(call.store, conversation_id)
  return earlier.flatMap(({ attachment_path }) => attachment_path ?? [])
}

const joined = (call: Call, conversation: ConversationRow) => {
  const client = conversation.client_id && call.store.get(clients, conversation.client_id)
  const unread_count = unreadMessages(call, conversation).length
  return {
    ...conversation,
    client: client ? { full_name: client.full_name, avatar_url: client.avatar_url, email: client.email } : null,
    member_count: conversation.type === 'group' ? clientsOf(call.store, conversation).length : undefined,
    unread: unread_count > 0,
    unread_count,
  }
}

/**
 * The client's messages that the caller has not read. What came before they joined counts as read, unless a client was
 * handed over to them since.
 */
export function unreadMessages(call: Call, conversation: ConversationRow): MessageRow[] {
  const newest = conversation.last_client_message_at
  if (!newest) return []
  const mark = call.store.get(readMarks, markId(conversation, call.user!.id))
  const read_at = mark ? readUntilOf(call.store, conversation, mark) : ''
  const marked_at = mark?.created_at ?? ''
  if (newest <= read_at) return []
  const joined_at = memberOf(call, conversation.org_id).created_at ?? ''
  const readUntil = read_at > joined_at || marked_at > joined_at ? read_at : joined_at
  if (newest <= readUntil) return []
  return call.store
    .list(chatMessages, { conversation_id: conversation.id, created_at: { from: readUntil } })
    .filter((message) => message.sender_type === 'client' && message.created_at! > readUntil)
}

const markId = ({ id }: ConversationRow, userId: string) => `${id}:${userId}`

const hasConversation = (store: Store, conversation: ConversationRow, user_id: string) =>
  store
    .list(memberships, { org_id: conversation.org_id, user_id })
    .some((member) => mayOpen(store, member, conversation))

/** What only a coach has read who no longer has the client waits for the next one, unless it was answered. */
function readUntilOf(store: Store, conversation: ConversationRow, { read_at, reader }: ReadMark): string {
  const { id, last_client_message_at: newest } = conversation
  if (!reader || !newest || newest > read_at || hasConversation(store, conversation, reader)) return read_at
  const since = store.list(chatMessages, { conversation_id: id, created_at: { from: newest } })
  const isAnswered = since.some((one) => one.sender_type === 'coach' && one.delivery_status !== 'draft' && !one.sent_as)
  return isAnswered ? read_at : new Date(Date.parse(newest) - 1).toISOString()
}

/** After a change of who sees whom: of a conversation that a member sees from now on, only what nobody has read is unread. */
export function openConversations(store: Store, before: Membership, after: Membership) {
  const { org_id, user_id } = after
  for (const conversation of store.list(conversations, { org_id })) {
    if (mayOpen(store, before, conversation) || !mayOpen(store, after, conversation)) continue
    const marks = store.list(readMarks, { conversation_id: conversation.id }, { order: '-read_at' })
    const read_at = marks[0]?.read_at ?? ''
    const readers = marks.filter((mark) => mark.read_at === read_at).map((mark) => mark.reader ?? mark.user_id)
    const others = readers.includes(user_id) ? [] : readers
    const reader = others.find((one) => hasConversation(store, conversation, one)) ?? others[0]
    const id = markId(conversation, user_id)
    store.put(readMarks, { id, conversation_id: conversation.id, user_id, read_at, reader })
    threadChanged(store, conversation.id)
  }
}

export function markRead(call: Call, conversation: ConversationRow) {
  // An operator who looks at somebody's account has not read it for them.
  if (call.operator) return
  const id = markId(conversation, call.user!.id)
  const isHandedOver = Boolean(call.store.get(readMarks, id)?.reader)
  if (!isHandedOver && unreadMessages(call, conversation).length === 0) return
  call.store.put(readMarks, {
    id,
    conversation_id: conversation.id,
    user_id: call.user!.id,
    read_at: conversation.last_client_message_at ?? '',
  })
  threadChanged(call.store, conversation.id)
}

/** A new conversation stands at the top too, before anything is written in it. */
const newestMoment = ({ last_message_at, created_at }: ConversationRow) => last_message_at ?? created_at ?? ''

cachedRoute('/conversations', (call) =>
  conversationsSeen(call, organisationAsked(call))
    .sort((a, b) => newestMoment(b).localeCompare(newestMoment(a)))
    .map((conversation) => joined(call, conversation)),
)

const name = z.string().trim().min(1, 'Please give the chat a name.').max(200)
const newConversation = z.discriminatedUnion('type', [
  z.object({ type: z.literal('direct'), client_id: z.string() }),
  /** With an id made by the browser, sending again after a lost response adds no second group. */
  z.object({ type: z.literal('group'), org_id: z.string(), name, id: z.uuid().optional() }),
])

route('POST', '/conversations', 'member', (call) => {
  const wanted = newConversation.parse(call.body)
  // Two windows may ask for the same client's conversation at once: both get the one there is.
  if (wanted.type === 'direct') {
    return joined(call, directConversation(call.store, clientOf(call, wanted.client_id)))
  }
  memberOf(call, wanted.org_id)
  if (wanted.id && call.store.get(conversations, wanted.id)) {
    const { id } = conversationOf(call, wanted.id)
    return joined(call, call.store.update(conversations, id, { name: wanted.name }))
  }
  return joined(call, call.store.insert(conversations, { ...wanted, id: newRecordId(call.store, wanted.id) }))
})

route('PATCH', '/conversations/:id', 'member', (call) => {
  const conversation = conversationOf(call, call.params.id!)
  // Senders also tell the moment of the last message, which the message itself has set already.
  if (!('name' in call.body)) return joined(call, conversation)
  if (conversation.type !== 'group') throw invalid('name', 'Only group chats have a name.')
  return joined(call, call.store.update(conversations, conversation.id, z.object({ name }).parse(call.body)))
})

route('POST', '/conversations/:id/read', 'member', (call) => {
  markRead(call, conversationOf(call, call.params.id!))
  return null
})

/** What changed since the last response, and what is unread. Asked every few seconds by every open page. */
cachedRoute('/messaging/sync', (call) => {
  const { store } = call
  const orgId = organisationAsked(call)
  const minuteAgo = store.revisionAt(new Date(call.now.getTime() - 60_000))
  // A page that has just loaded its lists may have missed what came in meanwhile.
  const since = Number(call.query.since) || minuteAgo
  const seen = conversationsSeen(call, orgId)
  const changed = new Set(store.changedSince(conversations, since, { org_id: orgId }).map(({ id }) => id))
  const unread: Record<string, number> = {}
  for (const conversation of seen) {
    const { length } = unreadMessages(call, conversation)
    if (length > 0) unread[conversation.id] = length
  }
  return {
    now: String(store.revision),
    changed: seen.filter(({ id }) => changed.has(id)).map(({ id }) => id),
    unread,
    unread_total: Object.values(unread).reduce((sum, count) => sum + count, 0),
  }
})

route('GET', '/conversations/:id/members', (call) => {
  const conversation = conversationOf(call, call.params.id!)
  return call.store.list(conversationMembers, { conversation_id: conversation.id }).map((member) => ({
    ...member,
    client: { full_name: call.store.get(clients, member.client_id)?.full_name ?? '' },
  }))
})

route('GET', '/conversation-members', (call) => {
  const client = clientOf(call, call.query.client_id ?? '')
  return call.store.list(conversationMembers, { client_id: client.id }).flatMap((member) => {
    const conversation = call.store.get(conversations, member.conversation_id)
    return conversation ? { ...member, conversation: { type: conversation.type, name: conversation.name } } : []
  })
})

const newMember = z.object({ conversation_id: z.string(), client_id: z.string() })

route('POST', '/conversation-members', 'member', (call) => {
  const wanted = z.array(newMember).parse(oneOrMany(call, 'members'))
  const ids = new Set(wanted.map((member) => member.conversation_id))
  const asked = new Map([...ids].map((id) => [id, conversationOf(call, id)]))
  const [first] = asked.values()
  const addAll = () => wanted.map((one) => addMember(call, asked.get(one.conversation_id)!, one))
  return first ? doneAnew(call, first, addAll) : []
})

function addMember(call: Call, conversation: ConversationRow, member: z.infer<typeof newMember>) {
  if (conversation.type !== 'group') throw invalid('conversation_id', 'Only group chats have members.')
  if (clientOf(call, member.client_id).org_id !== conversation.org_id) throw notFound('Client')
  const already = call.store.first(conversationMembers, member)
  if (already) return already
  threadChanged(call.store, conversation.id)
  return call.store.insert(conversationMembers, { ...member, org_id: conversation.org_id })
}

route('DELETE', '/conversation-members/:id', 'member', (call) => {
  const member = reachable(call, conversationMembers, call.params.id!)
  const conversation = conversationOf(call, member.conversation_id)
  if (clientsOf(call.store, conversation).length <= SMALLEST_GROUP) {
    throw conflict(`A group chat keeps at least ${SMALLEST_GROUP} members.`)
  }
  deleteUndoably(call, member, () => {
    call.store.remove(conversationMembers, member.id)
    threadChanged(call.store, conversation.id)
  })
  return null
})
whenPutBack(conversationMembers, (member, { store }) => {
  const { conversation_id, client_id } = member
  if (store.first(conversationMembers, { conversation_id, client_id })) throw conflict('They are in the group again.')
  return member
})
