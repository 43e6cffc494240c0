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
import { collections } from '../../../store/collection'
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
/** How far the running round has come. */
const roundOf = forEachStore(() => ({ readTo: 0 }))
/** What has been told, so that a record that changes later is not told again. */
const told = collection<Row & { at: string }>('told_notices', { day: 'at' })

/** Whatever is older arrives by an import, or so late that it is no news. */
const NEWS_MS = 24 * 3600_000

type IsNews = (moment?: string | null) => boolean

interface Arrival extends Row {
  tell: () => void
}

const sources = new Map<string, (store: Store, id: string, isNews: IsNews) => Arrival[]>([
  [chatMessages.name, (store, id, isNews) => arrivalsOfMessage(store, store.must(chatMessages, id), isNews)],
  [formSubmissions.name, (store, id, isNews) => arrivalsOfSubmission(store, store.must(formSubmissions, id), isNews)],
  [workoutLogs.name, (store, id, isNews) => arrivalsOfLog(store, store.must(workoutLogs, id), isNews)],
])

/** The last step of a round: whatever failed in it is not tried again. */
const MARK_READ = 'progress'

export const notifyArrivals = job({
  name: 'Notices of what arrives',
  everySeconds: 5,
  due: ({ store }) => {
    const before = store.get(progress, 'server')
    if (!before) {
      // What was there before the first round is history.
      roundOf(store).readTo = store.revision
      return [MARK_READ]
    }
    const changes = [...sources.keys()].flatMap((kind) =>
      store.changedSince(collections.get(kind)!, before.revision).map((one) => ({ ...one, kind })),
    )
    if (changes.length === 0) return []
    const inOrder = changes.sort((a, b) => a.revision - b.revision)
    return [...inOrder.map(({ revision, kind, id }) => `${revision} ${kind} ${id}`), MARK_READ]
  },
  each: ({ store, now }, step) => {
    const round = roundOf(store)
    if (step === MARK_READ) return void store.put(progress, { id: 'server', revision: round.readTo })
    const [revision, kind, changed] = step.split(' ') as [string, string, string]
    round.readTo = Number(revision)
    const since = new Date(now.getTime() - NEWS_MS).toISOString()
    const isNews: IsNews = (moment) => Boolean(moment && moment >= since)
    for (const { id, tell } of sources.get(kind)!(store, changed, isNews)) {
      if (store.get(told, id)) continue
      store.insert(told, { id, at: now.toISOString() })
      tell()
    }
  },
})

job({
  name: 'Old notices',
  everySeconds: 3600,
  due: ({ store, now }) => store.idsOf(told, { at: { to: new Date(now.getTime() - 2 * NEWS_MS).toISOString() } }),
  each: ({ store }, id) => store.remove(told, id),
})

const WITHOUT_WORDS: Record<AttachmentType, string> = {
  image: 'Sent a photo',
  video: 'Sent a video',
  voice: 'Sent a voice note',
  file: 'Sent a file',
}

const conversationPath = (id: string) => `/messages?c=${encodeURIComponent(id)}`

function arrivalsOfMessage(store: Store, message: MessageRow, isNews: IsNews): Arrival[] {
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

function arrivalsOfSubmission(store: Store, submission: SubmissionRow, isNews: IsNews): Arrival[] {
  // An import brings them reviewed.
  if (!isNews(submission.submitted_at) || submission.reviewed_at) return []
  return [{ id: `checkin:${submission.id}`, tell: () => tellSubmission(store, submission) }]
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

function arrivalsOfLog(store: Store, log: WorkoutLogRow, isNews: IsNews): Arrival[] {
  const isDone = isFinished(log) && isNews(log.completed_at)
  // Also while the workout goes on: whoever is hurt may not get to its end.
  const isOfToday = isNews(log.completed_at ?? log.started_at ?? log.created_at)
  return [
    ...(isDone ? [{ id: `record:${log.id}`, tell: () => tellRecord(store, log) }] : []),
    ...(isOfToday ? arrivalOfFlags(store, log) : []),
  ]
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
