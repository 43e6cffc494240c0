import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { type ClientRow, clients } from '../../accounts'
import { cachedByOwner } from '../../cache'
import { checkInDates } from '../../engines/checkIns'
import { job } from '../../jobs'
import type { Store } from '../../store'
import { isAway } from '../client/pauses'
import { type ActivityRow, scheduledActivities } from '../client-training/records'
import { type AssignmentRow, type FormRow, formAssignments, forms } from './records'

/** How far ahead check-ins stand on the calendar. */
const AHEAD_DAYS = 12 * 7

/** The newest check-in that recurs is the one in force. */
export function currentCheckIn(store: Store, clientId: string): AssignmentRow | undefined {
  return store
    .list(formAssignments, { client_id: clientId }, { order: '-created_at' })
    .find((one) => !one.one_off && store.get(forms, one.form_id)?.category === 'check_in')
}

/** Whether a client's own copy is paused or archived: then nothing more is asked. A template's status reaches no copy. */
export const isHeldBack = ({ client_id, status }: Pick<FormRow, 'client_id' | 'status'>) =>
  Boolean(client_id) && (status === 'paused' || status === 'archived')

export function isPaused(store: Store, { form_id }: Pick<AssignmentRow, 'form_id'>): boolean {
  const form = store.get(forms, form_id)
  return form !== undefined && isHeldBack(form)
}

/** Who has a check-in that recurs, and whose form isn't held back. Whether it is asked depends on `owesCheckIns`, too. */
const hasCheckIn = cachedByOwner((store, clientIds) => {
  const given = store
    .list(formAssignments, { client_id: clientIds }, { order: 'created_at' })
    .filter((one) => one.check_in_day && !one.one_off)
  const wanted = { id: given.map((one) => one.form_id), category: 'check_in' } as const
  const checkIns = store.pick(forms, wanted, ['id', 'client_id', 'status'])
  const isAsked = new Map(checkIns.map((form) => [form.id, !isHeldBack(form)]))
  // The newest one counts.
  return new Map(
    given.flatMap(({ client_id, form_id }) => (isAsked.has(form_id) ? [[client_id, isAsked.get(form_id)!]] : [])),
  )
})

/** Tells of whom regular check-ins are asked at present: only then is their weekday worth showing. */
export function askedForCheckIns(store: Store, found: ClientRow[]): (client: ClientRow) => boolean {
  const isGiven = hasCheckIn(
    store,
    found.map((client) => client.id),
  )
  return (client) => owesCheckIns(client) && isGiven(client.id) === true
}

/** The days of its rhythm, without those that a coach took off the calendar. */
function daysOfRhythm(assignment: AssignmentRow, from: IsoDay, to: IsoDay): IsoDay[] {
  const starts_on = assignment.starts_on ?? assignment.created_at!.slice(0, 10)
  return checkInDates({ ...assignment, starts_on }, from, to).filter((day) => !assignment.skipped_days?.includes(day))
}

type IsAnswered = (assignment: AssignmentRow, day: IsoDay) => boolean

/** Which of these forms have been answered already on these days. */
export function answeredOn(store: Store, assignments: AssignmentRow[], days: IsoDay[]): IsAnswered {
  const wanted = {
    source_assignment_id: assignments.map((one) => one.id),
    scheduled_date: [...new Set(days)],
    status: 'completed',
  } as const
  const found = store.pick(scheduledActivities, wanted, ['source_assignment_id', 'scheduled_date'])
  const answered = new Set(found.map((one) => `${one.source_assignment_id} ${one.scheduled_date}`))
  return ({ id }, day) => answered.has(`${id} ${day}`)
}

/**
 * When a form that is still asked is due next: a single one on its day, a recurring one on the next day of its rhythm
 * without an answer. What the coach has given by hand is due also where no check-ins are.
 */
export function nextDue(
  assignment: AssignmentRow,
  client: ClientRow,
  today: IsoDay,
  isAnswered: IsAnswered,
): IsoDay | null {
  const isByHand = !assignment.of_program && (assignment.one_off || !assignment.check_in_day)
  if (!isByHand && !owesCheckIns(client)) return null
  if (assignment.one_off || !assignment.check_in_day) return assignment.due_date
  const days = daysOfRhythm(assignment, today, shiftIsoDate(today, 56))
  const isDone = days[0] === today && isAnswered(assignment, today)
  return days[isDone ? 1 : 0] ?? assignment.due_date
}

/** Whether check-ins are asked of this client at all. */
export const owesCheckIns = (client: ClientRow) => client.check_in_mode !== 'none' && !isAway(client)

/**
 * Brings the coming check-ins on a client's calendar in line with what is assigned.
 * Days that have passed stay as they are: an unanswered one is a missed check-in.
 */
export function planCheckIns(store: Store, client: ClientRow, now: Date) {
  const today = clientLocalDate(client.timezone, now)
  const current = currentCheckIn(store, client.id)
  const isAsked = current && !isPaused(store, current) && owesCheckIns(client)
  const days = isAsked ? daysOfRhythm(current, today, shiftIsoDate(today, AHEAD_DAYS)) : []
  const wanted = new Set(days.map((day) => `${current!.id}:${day}`))

  const coming = { client_id: client.id, scheduled_date: { from: today } }
  for (const item of store.list(scheduledActivities, coming)) {
    const isRecurring = item.activity_type === 'checkin' && item.id.includes(':') && item.status === 'pending'
    // One that was moved stays on its new day as long as any are asked.
    const isMoved = item.id !== `${item.source_assignment_id}:${item.scheduled_date}`
    if (isRecurring && (isMoved ? !isAsked : !wanted.has(item.id))) store.remove(scheduledActivities, item.id)
  }
  // A check-in taken over from an earlier form may be answered on that day already.
  const ofCurrent = current ? store.list(scheduledActivities, { ...coming, source_assignment_id: current.id }) : []
  const settled = new Set(ofCurrent.filter((item) => item.status !== 'pending').map((item) => item.scheduled_date))
  for (const day of days) {
    const id = `${current!.id}:${day}`
    if (!settled.has(day) && !store.get(scheduledActivities, id))
      store.insert(scheduledActivities, { id, ...checkInItem(store, current!, day) })
  }
}

/**
 * A new form takes over the days of those that it replaces: what was missed or answered then counts as before. The
 * coming days of a check-in are planned anew, but for those that a coach took off the calendar or moved.
 */
export function takeOverDays(store: Store, replaced: AssignmentRow[], by: AssignmentRow, today: IsoDay) {
  const isCheckIn = store.must(forms, by.form_id).category === 'check_in'
  const items = store.list(scheduledActivities, { source_assignment_id: replaced.map((one) => one.id) })
  if (!isCheckIn) {
    for (const { id } of items) store.update(scheduledActivities, id, { source_assignment_id: by.id })
    return
  }
  const skipped = new Set(replaced.flatMap((one) => one.skipped_days ?? []))
  for (const item of items) {
    const isToCome = item.status === 'pending' && item.scheduled_date >= today
    const day = dayOfRhythm(item)
    if (day !== item.scheduled_date) skipped.add(day)
    else if (isToCome) {
      store.remove(scheduledActivities, item.id)
      skipped.delete(day)
      continue
    }
    const { config_json } = isToCome ? checkInItem(store, by, day) : item
    store.update(scheduledActivities, item.id, { source_assignment_id: by.id, config_json })
  }
  store.update(formAssignments, by.id, { skipped_days: [...skipped] })
}

/** An item of the rhythm is named by its day, wherever it was moved. */
const dayOfRhythm = ({ id, scheduled_date }: Pick<ActivityRow, 'id' | 'scheduled_date'>): IsoDay =>
  id.includes(':') ? id.slice(id.lastIndexOf(':') + 1) : scheduled_date

/** A single form stands on the calendar on its day. */
export function planSingleForm(store: Store, assignment: AssignmentRow) {
  const day = assignment.scheduled_date ?? assignment.due_date
  if (day) store.insert(scheduledActivities, checkInItem(store, assignment, day))
}

/** A single form was moved on the calendar: it is due on its new day. */
export function formRescheduled(store: Store, { source_assignment_id, scheduled_date }: ActivityRow) {
  const assignment = source_assignment_id ? store.get(formAssignments, source_assignment_id) : null
  if (assignment?.one_off) {
    store.update(formAssignments, assignment.id, { scheduled_date, due_date: scheduled_date })
  }
}

/** A form is being taken off the calendar. A single one is no longer asked; a check-in stays away on that day alone. */
export function formUnscheduled(store: Store, item: ActivityRow) {
  const { status, source_assignment_id } = item
  const assignment = source_assignment_id ? store.get(formAssignments, source_assignment_id) : null
  if (!assignment || status === 'completed') return
  if (assignment.one_off) {
    store.remove(formAssignments, assignment.id)
    return
  }
  const skipped_days = [...(assignment.skipped_days ?? []), dayOfRhythm(item)]
  store.update(formAssignments, assignment.id, { skipped_days })
}

const checkInItem = (store: Store, assignment: AssignmentRow, day: IsoDay): Omit<ActivityRow, 'id'> => ({
  client_id: assignment.client_id,
  org_id: assignment.org_id,
  activity_type: 'checkin',
  scheduled_date: day,
  status: 'pending',
  config_json: { form_id: assignment.form_id, form_name: store.get(forms, assignment.form_id)?.name },
  recurrence_json: null,
  source_assignment_id: assignment.id,
})

job({
  name: 'Coming check-ins',
  everySeconds: 3600,
  due: ({ store }) => store.idsOf(clients, {}),
  each: ({ store, now }, id) => {
    const client = store.get(clients, id)
    if (client) planCheckIns(store, client, now)
  },
})
