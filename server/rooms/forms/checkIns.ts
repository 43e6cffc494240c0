import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { checkInReplyStatus, isAwaitingReply } from '@/lib/forms/checkInReply'
import { overdueCheckIn } from '@/lib/forms/overdue'
import type { CheckInReplyState } from '@/lib/forms/records'
import type { ClientRow } from '../../accounts'
import { cachedByOwner, cachedOfAll } from '../../cache'
import { comparison, type Store } from '../../store'
import { answersTo, isSent, replyHeadOf, replyStatusOf } from '../chat/replies'
import { type ActivityRow, scheduledActivities } from '../client-training/records'
import { formSubmissions, type SubmissionRow } from './records'
import { owesCheckIns } from './schedule'

/*
 * Where check-ins stand. The inbox and its badge, the dashboard, a coach's performance and the client's own page
 * must tell the same numbers: they ask here, or use the same rules of `lib/forms`.
 */

/** A submission without questions and answers, which are most of it. */
export type SubmissionHead = Omit<SubmissionRow, 'form_fields_json' | 'responses_json'>

export interface ReceivedCheckIn {
  submission: SubmissionHead
  state: CheckInReplyState
  /** When the coach answered it or ticked it off, whichever came first; null while it waits. */
  handledAt: string | null
  /** The user who did so, where that is known. */
  handledBy: string | null
}

export const submissionHeads = cachedOfAll(formSubmissions, (head): SubmissionHead => head, [
  'form_fields_json',
  'responses_json',
])

/** A review or an answer, if it has a moment. */
type Handling = { at?: string | null; by?: string | null }

const earliest = (some: Handling[]) =>
  some.filter(({ at }) => at).sort((a, b) => Date.parse(a.at ?? '') - Date.parse(b.at ?? ''))[0]

/** What has been written to each check-in, and who first answered it when. */
export const checkInAnswers = cachedByOwner((store, submissionIds) => {
  const written = answersTo(store, submissionIds)
  return new Map(
    [...written].map(([id, messages]) => {
      const answer = earliest(messages.filter(isSent).map(({ sent_at, sender_id }) => ({ at: sent_at, by: sender_id })))
      return [id, { answer, reply: replyHeadOf(messages) }]
    }),
  )
})

/** The check-ins that came in, oldest first. `seen` limits them to some clients. */
export function receivedCheckIns(store: Store, orgId: string, seen: Set<string> | null): ReceivedCheckIn[] {
  const found = [...submissionHeads(store).values()]
    .filter((one) => one.org_id === orgId && one.form_category === 'check_in')
    .filter((one) => !seen || (one.client_id && seen.has(one.client_id)))
    .sort(comparison(['submitted_at']))
  const answerTo = checkInAnswers(
    store,
    found.map((one) => one.id),
  )
  return found.map((submission) => {
    const { reply = null, answer = {} } = answerTo(submission.id) ?? {}
    const standing = { reviewed_at: submission.reviewed_at, reply_status: replyStatusOf(submission, reply) }
    const first = earliest([{ at: submission.reviewed_at, by: submission.reviewed_by }, answer])
    return {
      submission,
      state: checkInReplyStatus(standing),
      handledAt: isAwaitingReply(standing) ? null : (first?.at ?? submission.submitted_at),
      handledBy: first?.by ?? null,
    }
  })
}

export const isWaiting = ({ state }: ReceivedCheckIn) => state === 'waiting' || state === 'draft'

const everPlanned = cachedByOwner((store, clientIds) =>
  groupBy(
    store.list(scheduledActivities, { client_id: clientIds, activity_type: 'checkin' }),
    (activity) => activity.client_id,
  ),
)

/** The days on which check-ins were, or will be, due; skipped ones left out. */
export function plannedCheckIns(store: Store, clients: ClientRow[], from: IsoDay, to: IsoDay): ActivityRow[] {
  const plannedFor = everPlanned(
    store,
    clients.map((client) => client.id),
  )
  return clients
    .flatMap((client) => plannedFor(client.id) ?? [])
    .filter((one) => one.scheduled_date >= from && one.scheduled_date <= to && one.status !== 'skipped')
}

/** Whether it came by the end of its day, where the client lives. */
export function cameOnTime(store: Store, client: ClientRow, { scheduled_date, config_json }: ActivityRow): boolean {
  const sentAt = submissionHeads(store).get(config_json.submission_id ?? '')?.submitted_at
  return !!sentAt && clientLocalDate(client.timezone, new Date(sentAt)) <= scheduled_date
}

export interface LateClient {
  client: ClientRow
  today: IsoDay
  /** The check-in that makes them late. */
  due: ActivityRow
  /** How many they missed in the days looked back on. */
  missedCount: number
}

const LOOK_BACK_DAYS = 30

/** Clients whose check-in is overdue, when they missed one lately; who is late the longest first. */
export function lateClients(store: Store, clients: ClientRow[], now: Date): LateClient[] {
  const asked = clients.filter(owesCheckIns)
  const plannedFor = everPlanned(
    store,
    asked.map((client) => client.id),
  )
  const late = asked.flatMap((client) => {
    const own = plannedFor(client.id) ?? []
    const today = clientLocalDate(client.timezone, now)
    const since = shiftIsoDate(today, -LOOK_BACK_DAYS)
    const due = overdueCheckIn(own, today)
    const missed = own.filter(
      (one) => one.status === 'pending' && one.scheduled_date < today && one.scheduled_date >= since,
    )
    return due && missed.length > 0 ? [{ client, today, due, missedCount: missed.length }] : []
  })
  return late.sort((a, b) => a.due.scheduled_date.localeCompare(b.due.scheduled_date))
}
