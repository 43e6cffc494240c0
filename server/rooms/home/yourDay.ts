/*
 * Builds the coach's day for the dashboard: check-ins that wait, clients who are late with one,
 * tasks that are due and suggestions to approve. All of it is worked out from stored rows on
 * request; the one thing kept here is when each client was last reminded. The second route sends
 * reminders and writes that time, which the summary then shows beside the late check-in. Days are
 * the coach's own for tasks and weeks, but the client's for a weight.
 */
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { daysBetween } from '@/lib/base/dates'
import { toTenth } from '@/lib/base/numbers'
import { answerPlainText, isEmptyAnswer } from '@/lib/forms/answers'
import { formQuestions } from '@/lib/forms/questions'
import { hoursSince } from '@/lib/home/reminders'
import { taskDueState } from '@/lib/home/tasks/due'
import type { MissedCheckIn, PendingCheckIn, YourDaySummary } from '@/lib/home/yourDay'
import { isNoWeight } from '@/lib/metrics/entries'
import { weekStartKey } from '@/lib/training-log/weeks'
import { clientsSeen, defaultOrganisation, memberOf, permissionsOf, visibleClients } from '../../access'
import { type ClientRow, clients } from '../../accounts'
import { type Call, cachedRoute, route } from '../../app'
import { valuesByDay } from '../../engines/dayValues'
import { collection, type Row } from '../../store'
import { openApprovals } from '../assistant/suggestions'
import { takeBackSent } from '../chat/conversations'
import { sendToClient } from '../chat/deliver'
import { daysWithoutCheckIns } from '../client/pauses'
import { isWaiting, type LateClient, lateClients, receivedCheckIns } from '../forms/checkIns'
import { formSubmissions, type SubmissionRow } from '../forms/records'
import { factorOf } from '../import/analysis/units'
import { metricEntries } from '../metrics/entries'
import { personOf } from './clients'
import { coachTimeZone, weekStartAsked } from './coachSettings'
import { ownTasks } from './tasks'

/** The last time a client was reminded of a check-in; has the client's id. */
interface Reminder extends Row {
  org_id: string
  client_id: string
  reminded_at: string
}
const reminders = collection<Reminder>('check_in_reminders', { org: 'org_id', client: 'client_id' })

/** The answer to the question that is recorded to a metric. */
function answerTo(submission: SubmissionRow, metricId: string) {
  // Looked up in the questions kept with the submission, so a later change to the form doesn't
  // alter what was answered.
  const question = formQuestions(submission.form_fields_json).find((one) => one.metricId === metricId)
  const answer = question && submission.responses_json[question.id]
  return question && !isEmptyAnswer(answer) ? { question, answer } : null
}

/** What they weighed on the day of the check-in: a value that was corrected since is told as it is now. */
function weightOf({ store }: Call, submission: SubmissionRow, before?: SubmissionRow): PendingCheckIn['weight'] {
  const asked = answerTo(submission, 'sys-weight')
  // The unit of the newer check-in holds for both weights, as a difference between two units would
  // mean nothing.
  const unit = asked?.question.unit ?? 'kg'
  const weightIn = (one: SubmissionRow) => {
    const typed = answerTo(one, 'sys-weight')
    // Not-a-number stands for "no weight" throughout; zero can't, as it is a number people type
    // in.
    if (!typed) return Number.NaN
    const client_id = one.client_id ?? ''
    // The client's day, not the coach's: a check-in sent late in the evening may already fall on
    // the next day elsewhere.
    const recorded_date = clientLocalDate(store.get(clients, client_id)?.timezone, new Date(one.submitted_at))
    const entries = store.list(metricEntries, { client_id, metric_key: 'sys-weight', recorded_date })
    const inForce = valuesByDay(entries).get(recorded_date)?.['sys-weight']
    // The form may have asked for kilograms before it asked for pounds.
    if (inForce) return toTenth(inForce.value * (factorOf('kg', unit) ?? 1))
    // Without an entry for that day the typed answer counts, converted from the unit its own
    // question asked in. Text that isn't a number ends as not-a-number on either path.
    const value = Number(typed.answer)
    return isNoWeight('sys-weight', value) ? Number.NaN : value * (factorOf(typed.question.unit ?? 'kg', unit) ?? 1)
  }
  const value = weightIn(submission)
  // An earlier weight alone is not told.
  if (Number.isNaN(value)) return null
  const previous = before ? weightIn(before) : Number.NaN
  // Rounded because the subtraction leaves a tail: 70 - 70.4 comes out as -0.4000000000000057.
  // Without an earlier weight the value still stands, only without a difference.
  return { value, unit, delta: Number.isNaN(previous) ? null : toTenth(value - previous) }
}

function sleepOf(submission: SubmissionRow) {
  // The first of the two metrics that has an answer is told, so quality appears only where sleep
  // itself wasn't answered. A scale is written more tightly, "7 / 10" as "7/10".
  const found = answerTo(submission, 'sys-sleep') ?? answerTo(submission, 'sys-sleep-quality')
  return found && answerPlainText(found.question, found.answer).replace(' / ', '/')
}

/** Check-ins that wait for the coach, those of this week, and who is late; nothing for those who may not see them. */
function checkInsOf(call: Call, orgId: string, today: string): YourDaySummary['checkins'] {
  // An empty answer instead of an error, so that the rest of the day still reaches a member
  // without this permission.
  if (!permissionsOf(memberOf(call, orgId)).can_view_check_ins) {
    return { pending: [], missed: [], week: { reviewed: 0, received: 0 } }
  }
  const { store, now } = call
  const received = receivedCheckIns(store, orgId, clientsSeen(call, orgId))
  const zone = coachTimeZone(call)
  const weekStart = weekStartKey(today, weekStartAsked(call))
  // Days written year first sort as text in the order of time, so comparing the strings is enough.
  const thisWeek = received.filter(
    ({ submission }) => clientLocalDate(zone, new Date(submission.submitted_at)) >= weekStart,
  )

  // The id of each client's latest check-in so far in the loop. This needs `received` to run from
  // the oldest to the newest; in another order a weight would be compared with a later one.
  const lastOf = new Map<string, string>()
  const pending = received.flatMap((checkIn): PendingCheckIn[] => {
    const { client_id, id } = checkIn.submission
    const earlier = client_id ? lastOf.get(client_id) : undefined
    // Noted before the check-ins that no longer wait are left out, since an answered one is still
    // what the next is compared with.
    if (client_id) lastOf.set(client_id, id)
    if (!isWaiting(checkIn)) return []
    const submission = store.must(formSubmissions, id)
    // A submission may have no client; it is then shown under the email address given, or as
    // someone new.
    const client = client_id ? store.get(clients, client_id) : undefined
    return [
      {
        id: submission.id,
        ...(client
          ? personOf(client)
          : { client_id: '', client_name: submission.email ?? 'Someone new', avatar_url: null }),
        form_name: submission.form_name,
        age_hours: hoursSince(submission.submitted_at, now),
        weight: weightOf(call, submission, earlier ? store.get(formSubmissions, earlier) : undefined),
        sleep: sleepOf(submission),
      },
    ]
  })
  return {
    pending,
    missed: missedOf(call, lateClients(store, visibleClients(call, orgId), now)),
    week: { reviewed: thisWeek.filter((one) => !isWaiting(one)).length, received: thisWeek.length },
  }
}

function missedOf({ store }: Call, late: LateClient[]): MissedCheckIn[] {
  // Asked for all late clients at once, then looked up for each one below.
  const pausedSince = daysWithoutCheckIns(
    store,
    late.map(({ client }) => client.id),
  )
  return late.map(({ client, today, due, missedCount }) => {
    const { scheduled_date: due_date } = due
    // The reminder is stored under the client's own id, so there is at most one for each client.
    const reminded_at = store.get(reminders, client.id)?.reminded_at
    return {
      ...personOf(client),
      form_name: due.config_json.form_name ?? 'Check-in',
      due_date,
      days_late: daysBetween(due_date, today) - pausedSince(client.id, due_date, today),
      missed_count: missedCount,
      // A reminder of an earlier check-in says nothing about this one.
      reminded_at: reminded_at && reminded_at.slice(0, 10) >= due_date ? reminded_at : null,
    }
  })
}

cachedRoute('/dashboard/your-day', (call): YourDaySummary => {
  const orgId = defaultOrganisation(call)
  const today = clientLocalDate(coachTimeZone(call), call.now)
  // The same `today` is used here and for the check-ins, so both parts of the answer agree on when
  // the day begins.
  const due = ownTasks(call, orgId).map((task) => taskDueState(task, call.now, today))
  return {
    today,
    checkins: checkInsOf(call, orgId, today),
    tasks: {
      due_today: due.filter((state) => state === 'today').length,
      overdue: due.filter((state) => state === 'overdue').length,
    },
    suggestions: { available: true, waiting: openApprovals(call).length },
  }
})

const remindersAsked = z.object({
  items: z
    .array(z.object({ client_id: z.string(), body: z.string().trim().min(1, 'Please write something.').max(20_000) }))
    .min(1)
    .max(1000),
})

/** Writes to each client; one who has left meanwhile is passed over, and the answer says how many were reached. */
route('POST', '/dashboard/your-day/remind', 'can_view_check_ins', (call) => {
  // The whole request is checked before anything is sent: one blank message among many refuses
  // them all.
  const { items } = remindersAsked.parse(call.body)
  const orgId = defaultOrganisation(call)
  memberOf(call, orgId)
  const reachable = new Map<string, ClientRow>(visibleClients(call, orgId).map((client) => [client.id, client]))
  takeBackSent(call)
  let sent = 0
  for (const { client_id, body } of items) {
    const client = reachable.get(client_id)
    // Clients this coach can't see are passed over in the same way as archived ones, without an
    // error, so the remaining messages still go out.
    if (!client || client.status === 'archived') continue
    sendToClient(call.store, client, call.user, { body, more: { sent_as: 'reminder' } })
    // Replaces the client's earlier reminder. It is written after the message, so a failure in
    // sending doesn't leave a client marked as reminded.
    call.store.put(reminders, { id: client.id, org_id: orgId, client_id, reminded_at: call.now.toISOString() })
    sent += 1
  }
  // Counts messages, so a client named twice gets both and counts as two.
  return { sent }
})
