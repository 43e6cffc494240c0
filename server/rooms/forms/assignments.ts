import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { FormAssignment } from '@/lib/forms/records'
import { clientOf, reachable, visibleClients } from '../../access'
import { clients } from '../../accounts'
import { type Call, route } from '../../app'
import { notFound } from '../../errors'
import { isoDay, notStored, weekdayName } from '../../fields'
import { organisationAsked } from '../../resource'
import { assign, followCheckIn, unassign } from './assign'
import { type AssignmentRow, formAssignments, forms } from './records'
import { nextDue } from './schedule'

function present(call: Call, found: AssignmentRow[]): FormAssignment[] {
  return found.flatMap((stored) => {
    const { starts_on: _, skipped_days: __, ...assignment } = stored
    const form = call.store.get(forms, assignment.form_id)
    const client = call.store.get(clients, assignment.client_id)
    if (!form || !client) return []
    const today = clientLocalDate(client.timezone, call.now)
    const due_date = nextDue(call.store, stored, client, today)
    const isLate = assignment.status === 'pending' && due_date !== null && due_date < today
    return {
      ...assignment,
      created_at: assignment.created_at!,
      due_date,
      status: isLate ? 'overdue' : assignment.status,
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
  let found: AssignmentRow[]
  if (client_id) {
    found = call.store.list(formAssignments, { client_id: clientOf(call, client_id).id })
  } else {
    const orgId = form_id ? reachable(call, forms, form_id, undefined, true).org_id : organisationAsked(call)
    const ids = visibleClients(call, orgId).map((client) => client.id)
    found = call.store.list(formAssignments, { client_id: ids })
  }
  return present(call, found).filter(
    (one) =>
      (!form_id || one.form_id === form_id) &&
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
  const isOthers = form.client_id && form.client_id !== client.id
  if (form.org_id !== client.org_id || isOthers) throw notFound('Form')
  return present(call, [assign(call, client, wanted as Partial<AssignmentRow> & { form_id: string })])[0]
})

route('PATCH', '/form-assignments/:id', 'can_respond_check_ins', (call) => {
  const before = reachable(call, formAssignments, call.params.id!)
  const changes = rhythm.extend({ status: z.enum(['pending', 'submitted']).optional() }).parse(call.body)
  const isMoved = changes.check_in_day && changes.check_in_day !== before.check_in_day
  const isPaced = changes.check_in_frequency && changes.check_in_frequency !== before.check_in_frequency
  const client = call.store.must(clients, before.client_id)
  const after = call.store.update(formAssignments, before.id, {
    ...(changes as Partial<AssignmentRow>),
    // Every second week counts from the change on, not from years ago.
    ...((isMoved || isPaced) && { starts_on: clientLocalDate(client.timezone, call.now) }),
  })
  if (!after.one_off) followCheckIn(call, after)
  return present(call, [after])[0]
})

route('DELETE', '/form-assignments/:id', 'can_respond_check_ins', (call) => {
  unassign(call, reachable(call, formAssignments, call.params.id!))
  return null
})
