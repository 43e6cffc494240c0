import { pluralize } from '@/lib/base/text'
import type { AttachmentType } from '@/lib/chat/records'
import { clientPath } from '@/lib/client/links'
import type { PushKind } from '@/lib/core/push/records'
import { formatSet } from '@/lib/training-log/bestSets'
import { type ClientRow, clients, type Membership, memberships, users } from '../../../accounts'
import { forEachStore } from '../../../cache'
import { testedRecords } from '../../../engines/exerciseRecords'
import { job } from '../../../jobs'
import { type ClientNotice, mayHearOf, notify } from '../../../push'
import { collection, type Row, type Store } from '../../../store'
import { mayOpen } from '../../chat/conversations'
import { chatMessages, conversations, type MessageRow } from '../../chat/records'
import { formSubmissions, type SubmissionRow } from '../../forms/records'
import { flaggedIn } from '../../training-log/feedbackQuestions'
import { isFinished, type WorkoutLogRow, workoutLogs } from '../../training-log/records'
import { unitsOf } from '../clientUnits'
import { oweMail, submissionTold } from './formMails'
import { readersOf } from './readers'

/*
 * Tells coaches what their clients have just done. Clients write through an application of their own, so what is new is
 * read off the records and not noticed in a route.
 */

/** How far the records have been read. */
const progress = collection<Row & { revision: number }>('notice_progress', {})
/** The same without a write for every round. After a restart some records are looked at again. */
const memoryOf = forEachStore(() => ({ readTo: undefined as number | undefined }))
/** What has been told, so that a record that changes later is not told again. */
const told = collection<Row & { at: string }>('told_notices', { day: 'at' })

/** Whatever is older arrives by an import, or so late that it is no news. */
const NEWS_MS = 24 * 3600_000

interface Arrival extends Row {
  tell: () => void
}

export const notifyArrivals = job<Arrival, void>({
  name: 'Notices of what arrives',
  everySeconds: 5,
  due: ({ store, now }) => {
    const readTo = store.revision
    const memory = memoryOf(store)
    const from = memory.readTo ?? store.get(progress, 'server')?.revision
    const markRead: Arrival = {
      id: 'progress',
      tell: () => {
        store.put(progress, { id: 'server', revision: readTo })
        memory.readTo = readTo
      },
    }
    // What was there before the first round is history.
    if (from === undefined) return [markRead]
    const since = new Date(now.getTime() - NEWS_MS).toISOString()
    const isNews = (moment?: string | null) => Boolean(moment && moment >= since)
    const changedLogs = store.changedSince(workoutLogs, from)
    const found = [
      ...store.changedSince(chatMessages, from).flatMap((message) => arrivalsOfMessage(store, message, isNews)),
      ...store
        .changedSince(formSubmissions, from)
        // An import brings them reviewed.
        .filter((submission) => isNews(submission.submitted_at) && !submission.reviewed_at)
        .map((submission) => ({ id: `checkin:${submission.id}`, tell: () => tellSubmission(store, submission) })),
      ...changedLogs
        .filter((log) => isFinished(log) && isNews(log.completed_at))
        .map((log) => ({ id: `record:${log.id}`, tell: () => tellRecord(store, log) })),
      // Also while the workout goes on: whoever is hurt may not get to its end.
      ...changedLogs
        .filter((log) => isNews(log.completed_at ?? log.started_at ?? log.created_at))
        .flatMap((log) => arrivalOfFlags(store, log)),
    ]
    if (found.length > 0) return [...found, markRead]
    memory.readTo = readTo
    return []
  },
  each: ({ store, now }, { id, tell }) => {
    if (store.get(told, id)) return
    if (id !== 'progress') store.insert(told, { id, at: now.toISOString() })
    tell()
  },
})

job({
  name: 'Old notices',
  everySeconds: 3600,
  due: ({ store, now }) =>
    store.list(told, { at: { to: new Date(now.getTime() - 2 * NEWS_MS).toISOString() } }, { limit: 1000 }),
  each: ({ store }, { id }) => store.remove(told, id),
})

const WITHOUT_WORDS: Record<AttachmentType, string> = {
  image: 'Sent a photo',
  video: 'Sent a video',
  voice: 'Sent a voice note',
  file: 'Sent a file',
}

const conversationPath = (id: string) => `/messages?c=${encodeURIComponent(id)}`

function arrivalsOfMessage(store: Store, message: MessageRow, isNews: (moment?: string | null) => boolean): Arrival[] {
  const found: Arrival[] = []
  if (message.sender_type === 'client' && message.delivery_status !== 'draft' && isNews(message.created_at)) {
    found.push({ id: `message:${message.id}`, tell: () => tellMessage(store, message) })
  }
  for (const reaction of message.reactions ?? []) {
    if (reaction.reactor_type !== 'client' || !isNews(reaction.created_at)) continue
    found.push({ id: `reaction:${reaction.id}`, tell: () => tellReaction(store, message, reaction) })
  }
  return found
}

/** A group chat is closed to a coach who may not see all of its clients. */
function readersInChat(store: Store, client: ClientRow, kind: PushKind, { conversation_id }: MessageRow) {
  const conversation = store.get(conversations, conversation_id)
  return conversation ? readersOf(store, client, kind, (member) => mayOpen(store, member, conversation)) : []
}

function tellMessage(store: Store, message: MessageRow) {
  const client = store.get(clients, message.from_client_id ?? message.sender_id ?? '')
  if (!client) return
  const notice: ClientNotice = {
    client_id: client.id,
    title: client.full_name,
    body: message.body?.trim() || WITHOUT_WORDS[message.attachment_type ?? 'file'],
    url: conversationPath(message.conversation_id),
    // Closed as soon as the conversation has been read anywhere.
    tag: `msg-${message.conversation_id}`,
  }
  for (const userId of readersInChat(store, client, 'message', message)) notify(store, userId, 'message', notice)
}

type Reaction = NonNullable<MessageRow['reactions']>[number]

/** Told to whoever wrote the message; one that nobody wrote by hand is everybody's. */
function tellReaction(store: Store, message: MessageRow, reaction: Reaction) {
  const client = store.get(clients, reaction.reactor_id)
  if (!client || message.sender_type !== 'coach') return
  const text = message.body?.trim()
  const notice: ClientNotice = {
    client_id: client.id,
    title: client.full_name,
    body: `Reacted ${reaction.emoji} to ${text ? `"${text}"` : 'your message'}`,
    url: conversationPath(message.conversation_id),
  }
  for (const userId of readersInChat(store, client, 'reaction', message)) {
    if (!message.sender_id || message.sender_id === userId) notify(store, userId, 'reaction', notice)
  }
}

function tellSubmission(store: Store, submission: SubmissionRow) {
  const { org_id, client_id } = submission
  const client = client_id ? store.get(clients, client_id) : null
  if (client === undefined) return
  const { form, sender, isCheckIn, url, isMailed } = submissionTold(store, submission, client)
  const notice = {
    ...(client ? { client_id: client.id } : { org_id }),
    title: sender,
    body: `${isCheckIn ? 'Sent their check-in' : 'Filled in'}: ${form}`,
    url,
  }
  for (const member of store.list(memberships, { org_id })) {
    if (!mayHearOf(store, member, client, 'checkin')) continue
    notify(store, member.user_id, 'checkin', notice)
    if (isMailed) oweMail(store, member.user_id, submission)
  }
}

/** Pain after a workout, or another answer that the coach wants to hear of. Only clients give these. */
function arrivalOfFlags(store: Store, log: WorkoutLogRow): Arrival[] {
  const flagged = flaggedIn(store, log.org_id)(log)
  if (flagged.length === 0) return []
  const tell = () => {
    const client = store.get(clients, log.client_id)
    if (!client) return
    const answers = flagged.map(({ isPain, question, answer }) => (isPain ? answer : `"${question}" ${answer}`))
    const notice: ClientNotice = {
      client_id: client.id,
      title: `${client.full_name}: ${flagged[0]!.isPain ? 'pain reported' : 'answer after a workout'}`,
      body: [...answers, log.workout_name].filter(Boolean).join(' · '),
      url: clientPath(client.id, 'training'),
    }
    for (const userId of readersOf(store, client, 'checkin')) notify(store, userId, 'checkin', notice)
  }
  return [{ id: `flags:${log.id}`, tell }]
}

function tellRecord(store: Store, log: WorkoutLogRow) {
  const client = store.get(clients, log.client_id)
  // Whoever has typed it knows it.
  const isNews = ({ user_id }: Membership) =>
    ![log.logged_by_name, log.edited_by_name].includes(store.must(users, user_id).name)
  const readers = client ? readersOf(store, client, 'record', isNews) : []
  // Reading years of sets is worth it only when somebody hears of it.
  if (!client || readers.length === 0) return
  const [first, ...others] = newRecords(store, client, log)
  if (!first) return
  const more = others.length > 0 ? `, and ${pluralize(others.length, 'more exercise')} with a record` : ''
  const notice: ClientNotice = {
    client_id: client.id,
    title: `${client.full_name}: new record`,
    body: `${first}${more}`,
    url: clientPath(client.id, 'training'),
  }
  for (const userId of readers) notify(store, userId, 'record', notice)
}

/** "Squat 100 kg × 5" for each exercise that the client has done before, and never as heavy. */
function newRecords(store: Store, client: ClientRow, log: WorkoutLogRow): string[] {
  const exercises = new Map(log.set_logs.map((set) => [set.exercise_id, set.exercise_name]))
  const earlier = store
    .list(workoutLogs, { client_id: client.id })
    .filter((one) => one.id !== log.id && isFinished(one) && (one.log_date ?? '') <= (log.log_date ?? ''))
  const before = testedRecords(earlier)
  const own = testedRecords([log])
  return [...exercises].flatMap(([id, name]) => {
    const best = before.get(id)
    const beaten = Object.entries(own.get(id) ?? {}).flatMap(([key, set]) => {
      const old = best?.[key as keyof typeof best]
      return set && old && set.load_kg > old.load_kg ? [set] : []
    })
    const heaviest = beaten.sort((a, b) => b.load_kg - a.load_kg || b.reps - a.reps)[0]
    if (!heaviest) return []
    const set = formatSet({ kg: heaviest.load_kg, reps: heaviest.reps }, unitsOf(store, client))
    return [`${name || 'An exercise'} ${set}`]
  })
}
