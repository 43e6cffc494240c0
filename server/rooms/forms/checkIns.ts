import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { checkInReplyStatus, isAwaitingReply } from '@/lib/forms/checkInReply'
import { overdueCheckIn } from '@/lib/forms/overdue'
import type { CheckInReplyState } from '@/lib/forms/records'
import type { ClientRow } from '../../accounts'
import type { Store } from '../../store'
import { answersTo, isSent, replyStatusOf } from '../chat/replies'
import { type ActivityRow, scheduledActivities } from '../client-training/activities'
import { formSubmissions, type SubmissionRow } from './records'

/*
 * Where check-ins stand. The inbox and its badge, the dashboard, a coach's performance and the client's own page
 * must tell the same numbers: they ask here, or use the same rules of `lib/forms`.
 */

export interface ReceivedCheckIn {
  submission: SubmissionRow
  state: CheckInReplyState
  /** When the coach answered it or ticked it off, whichever came first; null while it waits. */
  handledAt: string | null
}

/** The check-ins that came in, oldest first. `seen` limits them to some clients. */
export function receivedCheckIns(store: Store, orgId: string, seen: Set<string> | null): ReceivedCheckIn[] {
  const submissions = store
    .list(formSubmissions, { org_id: orgId }, { order: 'submitted_at' })
    .filter((one) => one.form_category === 'check_in' && (!seen || (one.client_id && seen.has(one.client_id))))
  const answers = answersTo(
    store,
    submissions.map((one) => one.id),
  )
  return submissions.map((submission) => {
    const messages = answers.get(submission.id) ?? []
    const standing = { reviewed_at: submission.reviewed_at, reply_status: replyStatusOf(messages) }
    const moments = [submission.reviewed_at, ...messages.filter(isSent).map((message) => message.sent_at)]
    return {
      submission,
      state: checkInReplyStatus(standing),
      handledAt: isAwaitingReply(standing)
        ? null
        : (moments.filter((moment) => moment != null).sort()[0] ?? submission.submitted_at),
    }
  })
}

export const isWaiting = ({ state }: ReceivedCheckIn) => state === 'waiting' || state === 'draft'

/** Whether check-ins are asked of this client at all. */
export const owesCheckIns = (client: ClientRow) =>
  client.check_in_mode !== 'none' && client.status !== 'archived' && client.status !== 'paused'

/** The days on which check-ins were, or will be, due; skipped ones left out. */
export function plannedCheckIns(store: Store, clients: ClientRow[], from: IsoDay, to: IsoDay): ActivityRow[] {
  const ids = clients.map((client) => client.id)
  const days = { from, to }
  return store
    .list(scheduledActivities, { client_id: ids, activity_type: 'checkin', scheduled_date: days })
    .filter((one) => one.status !== 'skipped')
}

export interface LateClient {
  client: ClientRow
  today: IsoDay
  /** The check-in that makes them late. */
  due: ActivityRow
  /** How many they missed in the days looked back on. */
  missedCount: number
}

/** Clients whose check-in is overdue, when they missed one in the last so many days; who is late the longest first. */
export function lateClients(store: Store, clients: ClientRow[], now: Date, lookBackDays = 30): LateClient[] {
  const asked = clients.filter(owesCheckIns)
  const ids = asked.map((client) => client.id)
  const planned = store.list(scheduledActivities, { client_id: ids, activity_type: 'checkin' })
  const byClient = groupBy(planned, (one) => one.client_id)
  const late = asked.flatMap((client) => {
    const own = byClient.get(client.id) ?? []
    const today = clientLocalDate(client.timezone, now)
    const since = shiftIsoDate(today, -lookBackDays)
    const due = overdueCheckIn(own, today)
    const missed = own.filter(
      (one) => one.status === 'pending' && one.scheduled_date < today && one.scheduled_date >= since,
    )
    return due && missed.length > 0 ? [{ client, today, due, missedCount: missed.length }] : []
  })
  return late.sort((a, b) => a.due.scheduled_date.localeCompare(b.due.scheduled_date))
}
