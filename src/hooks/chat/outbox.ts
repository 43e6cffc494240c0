import { useCallback, useMemo, useSyncExternalStore } from 'react'
import { toast } from '@/hooks/toast'
import { daysBetween, toIsoDate } from '@/lib/base/dates'
import { newId } from '@/lib/base/ids'
import { sendChatMessage } from '@/lib/chat/api'
import { messageSent } from '@/lib/chat/cache'
import type { AttachmentType, ChatMessage } from '@/lib/chat/records'
import { UNSENT_PREFIX } from '@/lib/chat/shell/unsent'
import { apiErrorMessage, isNotFound } from '@/lib/core/apiError'
import { readStored, store } from '@/lib/core/browserStorage'
import { invalidateCheckInQueues } from '@/lib/forms/cache'
import { truncateAtWord } from '@/lib/forms/questions'
import { uploadMedia } from '@/lib/media/api'
import type { MediaUpload } from '@/lib/media/files'
import { forgetFile, keepFile, keptFile } from './unsentFiles'

/**
 * Messages on their way to the server. They outlive the chat they were written in, and the page too: a phone ends it
 * without a word. A message leaves the outbox only when the server has it, or when the person drops it.
 */
export interface OutgoingMessage {
  /** Also the id of the message to be, so that sending twice adds it once. */
  id: string
  userId: string
  orgId: string
  conversationId: string
  senderType: ChatMessage['sender_type']
  /** Moment of writing. */
  writtenAt: string
  body: string | null
  /** The check-in that it answers. */
  formSubmissionId?: string
  attachment?: OutgoingFile
  status: 'sending' | 'failed'
  /** What the server said against it. */
  reason?: string
}

interface OutgoingFile {
  file: File
  type: AttachmentType
  /** Shows a photo before the server has it. */
  previewUrl?: string
  /** Set once the file itself has arrived: the next try sends only the message. */
  upload?: MediaUpload
}

const left = storedMessages()
let outbox: readonly OutgoingMessage[] = left.filter(({ attachment }) => !attachment)
/** Resolves once those with files are in the outbox, too. */
const filesRead = Promise.all(left.map(readFile))
const listeners = new Set<() => void>()
/** Conversations on screen: there a failure shows by itself. */
const openThreads = new Map<string, number>()
/** Texts leave in the order in which they were written. */
const lastText = new Map<string, Promise<void>>()

function write(next: readonly OutgoingMessage[]) {
  outbox = next
  for (const listener of listeners) listener()
}

function change(id: string, changes: Partial<OutgoingMessage>) {
  write(outbox.map((one) => (one.id === id ? { ...one, ...changes } : one)))
}

function show(message: OutgoingMessage) {
  const { attachment } = message
  const previewUrl = attachment?.type === 'image' ? URL.createObjectURL(attachment.file) : undefined
  write([...outbox, attachment ? { ...message, attachment: { ...attachment, previewUrl } } : message])
}

function add(message: OutgoingMessage) {
  show(message)
  void remember(message)
}

function remove(id: string) {
  const removed = outbox.find((one) => one.id === id)
  forget(id)
  write(outbox.filter((one) => one.id !== id))
  if (removed?.attachment) void forgetFile(id)
  if (removed?.attachment?.previewUrl) URL.revokeObjectURL(removed.attachment.previewUrl)
  return removed
}

/** Messages that the server turned out to have: only its response was lost. */
export function forgetArrived(messages: readonly Pick<ChatMessage, 'id'>[]) {
  for (const { id, status } of outbox) {
    if (status === 'failed' && messages.some((message) => message.id === id)) remove(id)
  }
}

/** Gives up a message that could not be sent. */
export function discardOutgoing(id: string) {
  const discarded = remove(id)
  if (discarded) toast.info('Message deleted', { action: { label: 'Undo', onClick: () => add(discarded) } })
}

export type NewOutgoingMessage = Omit<OutgoingMessage, 'id' | 'writtenAt' | 'status' | 'reason' | 'attachment'> & {
  attachment?: Pick<OutgoingFile, 'file' | 'type'>
}

export function sendOutgoing(message: NewOutgoingMessage) {
  const id = newId()
  add({ ...message, id, writtenAt: new Date().toISOString(), status: 'sending' })
  void send(id)
}

export function sendAgain(id: string) {
  if (outbox.find((one) => one.id === id)?.status !== 'failed') return
  change(id, { status: 'sending', reason: undefined })
  void send(id)
}

/** What a colleague left here and hasn't come back for must not fill the browser's storage. */
const EXPIRES_AFTER_DAYS = 30

/**
 * Called whenever there is a connection again, also in a page that was closed meanwhile: what got no answer is sent once
 * more. Only the person knows whether yesterday's "See you at five!" still holds.
 */
export async function sendUnanswered(userId: string) {
  await filesRead
  const today = toIsoDate(new Date())
  for (const message of outbox) {
    const writtenOn = toIsoDate(new Date(message.writtenAt))
    if (message.userId !== userId && daysBetween(writtenOn, today) > EXPIRES_AFTER_DAYS) remove(message.id)
    if (message.userId !== userId || message.status !== 'failed' || message.reason) continue
    if (writtenOn === today) sendAgain(message.id)
    else reportFailure(message)
  }
}

function send(id: string): Promise<void> {
  const message = outbox.find((one) => one.id === id)
  if (!message) return Promise.resolve()
  // A long upload must not hold up what is written meanwhile.
  if (message.attachment) return deliver(id)
  const sent = (lastText.get(message.conversationId) ?? Promise.resolve()).then(() => deliver(id))
  lastText.set(message.conversationId, sent)
  return sent
}

async function deliver(id: string) {
  const message = outbox.find((one) => one.id === id)
  if (!message) return
  try {
    const stored = await sendChatMessage({ ...(await recordOf(message)), id })
    const refreshed = messageSent(message.orgId, message.conversationId, stored)
    if (message.formSubmissionId) void invalidateCheckInQueues()
    // A server that does not answer with the message shows it with the next list.
    if (!stored?.id) await refreshed
    remove(id)
  } catch (error) {
    change(id, { status: 'failed', reason: apiErrorMessage(error, '') })
    reportFailure(message, isNotFound(error))
  }
}

async function recordOf(message: OutgoingMessage): Promise<Partial<ChatMessage>> {
  const { attachment } = message
  const upload = attachment && (attachment.upload ?? (await uploadMedia(attachment.file, 'chat', message.orgId)))
  if (attachment && upload) change(message.id, { attachment: { ...attachment, upload } })
  return {
    conversation_id: message.conversationId,
    org_id: message.orgId,
    sender_type: message.senderType,
    sender_id: message.userId,
    body: message.body || null,
    attachment_url: upload?.url ?? null,
    attachment_type: attachment?.type ?? null,
    ...(upload && {
      attachment_name: upload.original_name,
      attachment_mime: upload.mime_type,
      attachment_size: upload.size,
    }),
    ...(message.formSubmissionId && { form_submission_id: message.formSubmissionId }),
  }
}

/** A chat that is closed to its writer, since the client has another coach by now, can't be opened to delete the message. */
function reportFailure({ id, conversationId, attachment, body }: OutgoingMessage, isClosed = false) {
  const isVoice = attachment?.type === 'voice'
  if (openThreads.has(conversationId) && !isVoice) return
  const place = isClosed ? 'Its chat is closed to you' : 'Kept in the chat'
  toast.error(isVoice ? 'The voice message could not be sent.' : 'A message could not be sent.', {
    id: `unsent:${id}`,
    // Days later nobody remembers which one it was.
    description: body ? `${place}: “${truncateAtWord(body, 80)}”` : `${place}.`,
    duration: 10_000,
    action: isClosed
      ? { label: 'Delete', onClick: () => discardOutgoing(id) }
      : { label: 'Try again', onClick: () => sendAgain(id) },
  })
}

/** What this person has sent to a conversation and the server does not have yet, oldest first. */
export function useOutgoingMessages(conversationId: string, userId: string): readonly OutgoingMessage[] {
  const subscribe = useCallback(
    (listener: () => void) => {
      listeners.add(listener)
      openThreads.set(conversationId, (openThreads.get(conversationId) ?? 0) + 1)
      return () => {
        listeners.delete(listener)
        const others = openThreads.get(conversationId)! - 1
        if (others > 0) openThreads.set(conversationId, others)
        else openThreads.delete(conversationId)
      }
    },
    [conversationId],
  )
  const all = useSyncExternalStore(subscribe, () => outbox)
  return useMemo(
    () => all.filter((one) => one.conversationId === conversationId && one.userId === userId),
    [all, conversationId, userId],
  )
}

const onAnyChange = (listener: () => void) => {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** The newest message of a conversation that this person has to send again. */
export const useUnsentMessage = (conversationId: string, userId: string) =>
  useSyncExternalStore(onAnyChange, () =>
    outbox.findLast((one) => one.conversationId === conversationId && one.userId === userId && one.status === 'failed'),
  )

/** Whether leaving the page would hold up a file, or lose one that the browser had no room to keep. */
const needsPage = ({ id, attachment, status }: OutgoingMessage) =>
  attachment && (status === 'sending' || readStored(UNSENT_PREFIX + id) === null)

if (typeof window !== 'undefined') {
  window.addEventListener('beforeunload', (event) => {
    if (outbox.some(needsPage)) event.preventDefault()
  })
  // Another window has sent or dropped one of those kept here.
  window.addEventListener('storage', ({ key, newValue }) => {
    if (key?.startsWith(UNSENT_PREFIX) && newValue === null) {
      write(outbox.filter((one) => UNSENT_PREFIX + one.id !== key))
    }
  })
}

async function remember(message: OutgoingMessage) {
  const { id, attachment } = message
  if (attachment && !(await keepFile(id, attachment.file))) return
  // A small file may have arrived meanwhile.
  if (outbox.some((one) => one.id === id)) store(UNSENT_PREFIX + id, JSON.stringify(message))
  else void forgetFile(id)
}

const forget = (id: string) => store(UNSENT_PREFIX + id, null)

async function readFile(message: OutgoingMessage) {
  if (!message.attachment) return
  const file = await keptFile(message.id)
  if (file) show({ ...message, attachment: { ...message.attachment, file } })
  else forget(message.id)
}

/** What a closed page had not sent, still without its files. Whether the server has it is unknown. */
function storedMessages(): OutgoingMessage[] {
  try {
    return Object.keys(localStorage)
      .filter((key) => key.startsWith(UNSENT_PREFIX))
      .map((key): OutgoingMessage => ({ ...JSON.parse(localStorage.getItem(key)!), status: 'failed' }))
      .sort((a, b) => a.writtenAt.localeCompare(b.writtenAt))
  } catch {
    return []
  }
}
