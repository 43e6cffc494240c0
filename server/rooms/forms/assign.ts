import { clientLocalDate } from '@/lib/base/clientDates'
import { lookUp } from '@/lib/base/objects'
import { canonicalWeekday } from '@/lib/base/weekdays'
import { formPublishBlocker } from '@/lib/forms/builder/publishBlocker'
import type { CheckInFrequency } from '@/lib/forms/records'
import { normalizeFormStructure } from '@/lib/forms/structure'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { conflict, invalid } from '../../errors'
import { turnOf } from '../../inTurn'
import type { Store } from '../../store'
import { retractably } from '../../undo'
import { scheduledActivities } from '../client-training/records'
import { keepingPlaces } from '../client-training/weekStart'
import { settingsOf } from '../settings/orgSettings'
import { askInstead, copyOfTemplate, makeCopy, ownForm, type Questions, usualForm } from './copies'
import { type AssignmentRow, type FormRow, formAssignments, forms } from './records'
import { currentCheckIn, planCheckIns, planSingleForm, takeOverDays } from './schedule'

export interface AssignmentOptions {
  check_in_day?: string | null
  check_in_frequency?: CheckInFrequency | null
  /** The coach knows that the clients' current check-in goes. */
  replace?: boolean
}

/** Of all copies together. Fifteen questions for five thousand clients come to 15 MB. */
const MOST_COPIED = 20_000_000

/** Others get their turn after so many, in a tenth of a second. */
const AT_ONCE = 50

/** Gives each client a copy of their own. Returns how many there were: one who was deleted meanwhile gets none. */
export async function assignFormCopies(call: Call, to: ClientRow[], questions: Questions, options: AssignmentOptions) {
  if (JSON.stringify(questions).length * to.length > MOST_COPIED)
    throw invalid('client_ids', 'This form is too long for so many clients at once.')
  refuseCopies(call, to, questions, options)
  let assigned = 0
  for (let from = 0; from < to.length; from += AT_ONCE) {
    if (from > 0) await turnOf(call.remoteAddress)
    const ids = to.slice(from, from + AT_ONCE).map(({ id }) => id)
    assigned += call.store.transaction(() => {
      const left = ids.flatMap((id) => call.store.get(clients, id) ?? [])
      for (const client of left) {
        const { id: client_id, org_id } = client
        retractably(call, { client_id, org_id }, () => copyFor(call, client, questions, options))
      }
      return left.length
    })
  }
  return assigned
}

export function assignFormCopy(call: Call, client: ClientRow, questions: Questions, options: AssignmentOptions) {
  refuseCopies(call, [client], questions, options)
  return copyFor(call, client, questions, options)
}

/** Also while a check-in would be replaced that the coach has not agreed to. */
function refuseCopies({ store }: Call, to: ClientRow[], questions: Questions, options: AssignmentOptions) {
  refuseUnfinished(questions.fields_json)
  if (questions.category === 'check_in' && !options.replace) refuseReplacing(store, to)
}

function copyFor(call: Call, client: ClientRow, questions: Questions, options: AssignmentOptions) {
  const form = makeCopy(call.store, client, questions)
  const before = replacedBy(call.store, client.id, form)
  // A new form does not move the client's check-in to another day.
  const scheduled = before.find((one) => one.check_in_day)
  const assignment = assign(
    call,
    client,
    {
      form_id: form.id,
      check_in_day: scheduled?.check_in_day ?? options.check_in_day ?? usualDay(client, form),
      check_in_frequency:
        scheduled?.check_in_frequency ?? options.check_in_frequency ?? usualFrequency(call.store, client),
      starts_on: scheduled?.starts_on,
    },
    before,
  )
  return { form, assignment }
}

/** Refuses what a client could not answer. */
export function refuseUnfinished(content: FormRow['fields_json'] | undefined) {
  const reason = formPublishBlocker(normalizeFormStructure(content))
  if (reason) throw invalid('fields_json', reason)
}

function refuseReplacing(store: Store, to: ClientRow[]) {
  const holders = to.flatMap((client) => {
    const current = currentCheckIn(store, client.id)
    const form = current && store.get(forms, current.form_id)
    if (!form) return []
    return [{ id: client.id, full_name: client.full_name, current_form: form.name, current_form_id: form.id, form }]
  })
  if (holders.length === 0) return
  const [{ form }] = holders as [(typeof holders)[0]]
  throw conflict('This would replace a current check-in form.', {
    needs_confirm: true,
    clients: holders.map(({ form: _, ...client }) => client),
    current_form: { id: form.id, name: form.name },
  })
}

/** Without a day a check-in would never come due. */
const usualDay = (client: ClientRow, { category }: Pick<FormRow, 'category'>) =>
  category === 'check_in' ? canonicalWeekday(client.check_in_day) : null

const usualFrequency = (store: Store, { org_id }: ClientRow) => settingsOf(store, org_id).checkInFrequency

/**
 * Who begins as a client gets the forms that the organisation has chosen for that, and a new lead the one for leads. One
 * that a coach has given them already isn't asked again.
 */
export function assignDefaultForms(call: Call, client: ClientRow) {
  const { defaultLeadFormId, defaultIntakeFormId, defaultFeedbackFormId } = settingsOf(call.store, client.org_id)
  const usual = { lead: [defaultLeadFormId], active: [defaultIntakeFormId, defaultFeedbackFormId] }
  for (const id of new Set(lookUp(usual, client.status ?? 'active'))) {
    const form = usualForm(call.store, client.org_id, id)
    const hasIt = form && call.store.count(forms, { client_id: client.id, source_form_id: form.id }) > 0
    if (form && !hasIt) assignFormCopy(call, client, copyOfTemplate(form), {})
  }
}

/**
 * Takes back what a new form replaces, and returns it: the check-in in force, or an unanswered copy of the same
 * template. The client's old copy is archived, since past answers belong to it.
 */
function replacedBy(store: Store, clientId: string, { category, source_form_id }: FormRow): AssignmentRow[] {
  const isReplaced = (old: FormHead | undefined) =>
    category === 'check_in'
      ? old?.category === 'check_in'
      : Boolean(source_form_id) && old?.source_form_id === source_form_id
  const replaced = store
    .list(formAssignments, { client_id: clientId }, { order: '-created_at' })
    .filter((one) => !one.one_off && one.status !== 'submitted' && isReplaced(headOf(store, one.form_id)))
  for (const { id, form_id } of replaced) {
    store.remove(formAssignments, id)
    if (headOf(store, form_id)?.client_id === clientId) store.update(forms, form_id, { status: 'archived' })
  }
  return replaced
}

type FormHead = Omit<FormRow, 'fields_json' | 'settings_json'>

const headOf = (store: Store, id: string): FormHead | undefined =>
  store.list(forms, { id }, { without: ['fields_json', 'settings_json'] })[0]

type NewAssignment = Pick<AssignmentRow, 'form_id'> & Partial<AssignmentRow>

/** Notes that a client owes a form, and plans its days. A new recurring check-in takes the place of the old one. */
export function assign(
  call: Pick<Call, 'store' | 'now'>,
  client: ClientRow,
  wanted: NewAssignment,
  replaced: AssignmentRow[] = [],
): AssignmentRow {
  const form = ownForm(call.store, client, call.store.must(forms, wanted.form_id))
  const isCheckIn = form.category === 'check_in' && !wanted.one_off
  const before = isCheckIn ? [...replaced, ...replacedBy(call.store, client.id, form)] : replaced
  const today = clientLocalDate(client.timezone, call.now)
  const assignment = call.store.insert(formAssignments, {
    due_date: null,
    check_in_day: null,
    status: 'pending',
    ...wanted,
    form_id: form.id,
    check_in_frequency: wanted.check_in_frequency ?? usualFrequency(call.store, client),
    ...(isCheckIn && { check_in_day: wanted.check_in_day ?? usualDay(client, form) }),
    starts_on: wanted.starts_on ?? today,
    client_id: client.id,
    org_id: client.org_id,
  })
  takeOverDays(call.store, before, assignment, today)
  if (isCheckIn) {
    // Programs ask the check-in in force on further days.
    const onOtherDays = { form_id: before.map((one) => one.form_id), client_id: client.id, status: 'pending' } as const
    askInstead(call.store, call.store.list(formAssignments, onOtherDays), form)
    followCheckIn(call, assignment)
  } else planSingleForm(call.store, assignment)
  return assignment
}

/** The client's own record names their check-in day: lists sort by it, and weeks may start on it. */
export function followCheckIn(call: Pick<Call, 'store' | 'now'>, assignment: AssignmentRow) {
  const day = canonicalWeekday(assignment.check_in_day)
  const client = call.store.must(clients, assignment.client_id)
  const isCurrent = currentCheckIn(call.store, client.id)?.id === assignment.id
  if (isCurrent && day && client.check_in_day !== day) {
    keepingPlaces(call, [client], () => call.store.update(clients, client.id, { check_in_day: day }))
  }
  planCheckIns(call.store, client, call.now)
}

/** Takes a form back: nothing more is due. Answers already given stay. */
export function unassign(call: Call, assignment: AssignmentRow) {
  call.store.remove(formAssignments, assignment.id)
  call.store.removeWhere(scheduledActivities, { source_assignment_id: assignment.id, status: 'pending' })
  const client = call.store.get(clients, assignment.client_id)
  if (client) planCheckIns(call.store, client, call.now)
}
