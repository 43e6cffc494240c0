/*
 * Lists, creates, changes and deletes the assignments of forms to clients. The handlers first
 * reach the client, form or assignment through the caller's access, then leave the writing to
 * `assign`, `followCheckIn` and `unassign` where more than one row may be concerned. Reading,
 * creating and changing end in `present`, which joins the stored rows with their forms and
 * clients. Due days and lateness are worked out there on reading, so `overdue` is a status that
 * answers carry but that a PATCH can't set.
 */
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { FormAssignment } from '@/lib/forms/records'
import { clientOf, hasRight, reachable, visibleClients } from '../../access'
import { type ClientRow, clients } from '../../accounts'
import { type Call, route } from '../../app'
import { notFound } from '../../errors'
import { isoDay, notStored, weekdayName } from '../../fields'
import { takeBackEarlier } from '../../idempotency'
import { organisationAsked } from '../../resource'
import { ifGiven } from '../../store'
import { assign, followCheckIn, unassign } from './assign'
import { type AssignmentRow, formAssignments, forms } from './records'
import { answeredOn, isHeldBack, nextDue } from './schedule'

/**
 * What screens show of assignments: `who` are their clients, all of one organisation. Thousands are read at once, not one
 * by one. Whether somebody has answered in time is told to those who see check-ins.
 */
function present(call: Call, found: AssignmentRow[], who: ClientRow[]): FormAssignment[] {
  const { store, now } = call
  // As all clients are of one organisation, the first one answers for the rest. With no clients
  // this is undefined, which counts as not having the right.
  const seesLate = who[0] && hasRight(call, who[0].org_id, 'can_view_check_ins')
  // The same moment can be two different dates for two clients, so each has a `today` of their
  // own, by which their due days are judged.
  const people = new Map(who.map((client) => [client.id, { client, today: clientLocalDate(client.timezone, now) }]))
  const formIds = [...new Set(found.map((one) => one.form_id))]
  const heads = store.list(forms, { id: formIds }, { without: ['fields_json', 'settings_json'] })
  const formsById = new Map(heads.map((form) => [form.id, form]))
  const isAnswered = answeredOn(
    store,
    found,
    [...people.values()].map(({ today }) => today),
  )
  return found.flatMap((stored) => {
    const { starts_on: _, skipped_days: __, of_program: ___, ...assignment } = stored
    const form = formsById.get(assignment.form_id)
    const person = people.get(assignment.client_id)
    // A row whose form or client was not found is left out, so the answer can be shorter than
    // `found`.
    if (!form || !person) return []
    const { client, today } = person
    const due_date = isHeldBack(form) ? null : nextDue(stored, client, today, isAnswered)
    // Due on 28 May, read on 1 June and still pending: who sees check-ins gets that day and
    // `overdue`, anybody else gets no day and `pending`. Both fields must be masked, since a past
    // day alone would tell that the client is late.
    const isPast = due_date !== null && due_date < today
    const isLate = isPast && assignment.status === 'pending'
    return {
      ...assignment,
      created_at: assignment.created_at!,
      due_date: isPast && !seesLate ? null : due_date,
      status: isLate && seesLate ? 'overdue' : assignment.status,
      form: { id: form.id, name: form.name, category: form.category, source_form_id: form.source_form_id },
      client: {
        full_name: client.full_name,
        email: client.email ?? null,
        avatar_url: client.avatar_url ?? null,
      },
    }
  })
}

route('GET', '/form-assignments', (call) => {
  const { client_id, form_id, source_form_id, status, category } = call.query
  const who = client_id
    ? [clientOf(call, client_id)]
    : visibleClients(call, form_id ? reachable(call, forms, form_id, undefined, true).org_id : organisationAsked(call))
  const ids = who.map((client) => client.id)
  const found = call.store.list(formAssignments, { client_id: ids, form_id: ifGiven(form_id) })
  // The filter comes after `present` because `overdue` exists only there. For somebody who sees
  // check-ins, asking for `pending` therefore leaves out those that are late.
  return present(call, found, who).filter(
    (one) =>
      (!source_form_id || one.form?.source_form_id === source_form_id) &&
      (!status || one.status === status) &&
      (!category || one.form?.category === category),
  )
})

const rhythm = z.object({
  check_in_day: weekdayName,
  check_in_frequency: z.enum(['weekly', 'biweekly', 'monthly']).optional(),
  due_date: isoDay.nullish(),
  ...notStored('form', 'client'),
})
const newAssignment = rhythm.extend({
  form_id: z.string(),
  client_id: z.string(),
  one_off: z.boolean().optional(),
  scheduled_date: isoDay.nullish(),
})

route('POST', '/form-assignments', 'can_respond_check_ins', (call) => {
  const { client_id, ...wanted } = newAssignment.parse(call.body)
  const client = clientOf(call, client_id)
  const form = reachable(call, forms, wanted.form_id)
  // A template has no client and can be given to anybody in its organisation; a client's copy can
  // be given to that client alone. Otherwise the answer is the same as for a form that doesn't
  // exist.
  const isOthers = form.client_id && form.client_id !== client.id
  if (form.org_id !== client.org_id || isOthers) throw notFound('Form')
  const assigned = assign(call, client, wanted as Partial<AssignmentRow> & { form_id: string })
  // Only now: a check-in that takes the place of another one takes over its day.
  for (const earlier of takeBackEarlier(call, formAssignments)) unassign(call, earlier)
  takeBackEarlier(call, forms)
  return present(call, [assigned], [client])[0]
})

route('PATCH', '/form-assignments/:id', 'can_respond_check_ins', (call) => {
  const before = reachable(call, formAssignments, call.params.id!)
  const changes = rhythm.extend({ status: z.enum(['pending', 'submitted']).optional() }).parse(call.body)
  // Leaving the day out, clearing it or sending the same one again is no move, so the count of
  // weeks goes on from where it began.
  const isMoved = changes.check_in_day && changes.check_in_day !== before.check_in_day
  const isPaced = changes.check_in_frequency && changes.check_in_frequency !== before.check_in_frequency
  const client = call.store.must(clients, before.client_id)
  const after = call.store.update(formAssignments, before.id, {
    ...(changes as Partial<AssignmentRow>),
    // Every second week counts from the change on, not from years ago.
    ...((isMoved || isPaced) && { starts_on: clientLocalDate(client.timezone, call.now) }),
  })
  // A single form has no rhythm, so changing it must not touch the client's regular check-in.
  if (!after.one_off) followCheckIn(call, after)
  return present(call, [after], [client])[0]
})

route('DELETE', '/form-assignments/:id', 'can_respond_check_ins', (call) => {
  unassign(call, reachable(call, formAssignments, call.params.id!))
  return null
})
