/*
 * Checks, stores and lists forms, hands copies of them to clients and turns a form back into a
 * template. Plain creating, reading, changing and deleting goes through the generic resource with
 * hooks around each write, while the routes below it deal with copies. A client's copy carries
 * both client_id and source_form_id, and the count of a template's holders rests on these two. The
 * routes that assign look at the check-in in force and take back what earlier tries of the same
 * request made, so their order of steps matters.
 */
import { z } from 'zod'
import { groupBy } from '@/lib/base/objects'
import { hasAnswer } from '@/lib/forms/answers'
import { whyUnfinished } from '@/lib/forms/builder/publishBlocker'
import { FORM_CATEGORY_KEYS } from '@/lib/forms/records'
import { clientOf, clientsSeen, reachable } from '../../access'
import { clients, PLATFORM_ORG_ID } from '../../accounts'
import { asyncRoute, type Call, route } from '../../app'
import { invalid } from '../../errors'
import { freeForm, idList, weekdayName } from '../../fields'
import { allMadeBefore, takeBackEarlier } from '../../idempotency'
import { refuseUnseen } from '../../overwriting'
import { organisationAsked, type Resource, resource } from '../../resource'
import { takeBackTries } from '../../undo'
import { relinkAnswers } from './answerValues'
import { assignFormCopies, assignFormCopy, refuseUnfinished, unassign } from './assign'
import { copyOf, copyOfTemplate, isMailed, mailAlike } from './copies'
import { type FormRow, formAssignments, formSubmissions, forms } from './records'
import { currentCheckIn, planCheckIns } from './schedule'

const name = z.string().trim().min(1, 'Please give the form a name.').max(255)
const text = z.string().nullish()
const order = z.number().nullish()
const ids = idList.optional()
const bound = z.union([z.number(), z.string()]).nullish()
/**
 * Loose objects let keys through that are not named here, so a question keeps its other settings
 * when it is saved. Only the named keys are held to a type.
 */
const fields = z.array(
  z.looseObject({
    id: z.string(),
    type: z.string(),
    label: text,
    order,
    unit: text,
    metricId: text,
    metricPeriod: text,
    options: z.array(z.looseObject({ label: z.string(), value: z.string(), score: z.number().nullish() })).nullish(),
    validation: z.looseObject({ min: bound, max: bound, minLength: bound, maxLength: bound }).nullish(),
  }),
)
const structure = z.looseObject({
  fields,
  groups: z.array(z.looseObject({ fieldIds: ids, order })).optional(),
  sections: z.array(z.looseObject({ itemIds: ids })).optional(),
  steps: z.array(z.looseObject({ sectionIds: ids })).optional(),
})
/**
 * Questions come in two shapes: a bare list of fields, or an object that arranges its fields in
 * groups, sections and steps. Both are accepted and stored as they came.
 */
const questions = freeForm(500, z.union([fields, structure])) as unknown as z.ZodType<FormRow['fields_json']>
const category = z.enum(FORM_CATEGORY_KEYS)
const frequency = z.enum(['weekly', 'biweekly', 'monthly']).nullish()

/**
 * The count of holders is worked out on reading, so it is named as not stored and a form sent back
 * with it does not write it.
 */
const declared: Resource<FormRow> = {
  path: '/forms',
  of: forms,
  only: ['create', 'read', 'update', 'remove'],
  fields: z.object({
    name,
    description: z.string().max(5000).nullish(),
    category: category.default('other'),
    status: z.enum(['draft', 'active', 'paused', 'archived']).default('draft'),
    fields_json: questions.default([]),
    settings_json: freeForm(100, z.looseObject({})).default({}),
    schedule_json: freeForm(20, z.looseObject({})).nullish(),
  }),
  notStored: ['started_by_count'],
  read: 'can_view_check_ins',
  write: 'can_respond_check_ins',
  revisions: ({ fields_json }) => fields_json,
  present: withHolders,
  beforeWrite: (changes, _call, before) => {
    // A template that was broken later is given to nobody; a client's own form is answered as it is saved.
    const isAnswered = before?.client_id && before.status === 'active' && !changes.status && changes.fields_json
    // If only the status is sent, the questions already stored are checked. Changing the questions
    // of a client's active form is checked too, although its status is not part of the change; a
    // draft may stay unfinished.
    if (changes.status === 'active' || isAnswered) refuseUnfinished(changes.fields_json ?? before?.fields_json)
    return changes
  },
  afterWrite: (form, call, before) => {
    // A new form has no earlier state to compare with, so nothing needs to be relinked or planned.
    if (!before) return
    relinkAnswers(call.store, form, before)
    // Only a change of the mailing state is passed on to the like forms; saving anything else
    // leaves them alone.
    if (isMailed(form) !== isMailed(before)) mailAlike(call.store, form)
    // A client's own check-in that is paused asks nothing of them.
    const client = form.client_id && form.status !== before.status && call.store.get(clients, form.client_id)
    if (client) planCheckIns(call.store, client, call.now)
  },
  beforeRemove: (form, call) => {
    // Assignments are ended one by one while the form still exists.
    for (const assignment of call.store.list(formAssignments, { form_id: form.id })) unassign(call, assignment)
  },
}
resource(declared)

/** How many clients hold a copy of each template, as far as the caller sees them. */
function withHolders(found: FormRow[], call: Call) {
  const orgIds = new Set(found.map((form) => form.org_id).filter((orgId) => orgId !== PLATFORM_ORG_ID))
  const seenIn = new Map([...orgIds].map((orgId) => [orgId, clientsSeen(call, orgId)]))
  // Only ids and clients are needed for counting, so the two large columns are left out.
  const copies = call.store.list(
    forms,
    { source_form_id: found.map((form) => form.id) },
    { without: ['fields_json', 'settings_json'] },
  )
  const copiesOf = groupBy(copies, (copy) => copy.source_form_id)
  return found.map((form) => {
    const seen = seenIn.get(form.org_id)
    const holders = (copiesOf.get(form.id) ?? []).filter(({ client_id }) => client_id && (!seen || seen.has(client_id)))
    // Counts clients, not copies: someone who was given the same template three times is one
    // holder.
    return { ...form, started_by_count: new Set(holders.map((copy) => copy.client_id)).size }
  })
}

// The organisation's own forms; clients' copies only when asked for by client.
route('GET', '/forms', (call) => {
  const { client_id, category, status } = call.query
  if (client_id) clientOf(call, client_id, 'can_view_check_ins')
  const org_id = organisationAsked(call, 'can_view_check_ins')
  // Without a client the filter is null rather than absent, which is what keeps clients' copies
  // out of the organisation's list.
  const found = call.store
    .list(forms, { org_id, client_id: client_id || null }, { order: '-created_at' })
    .filter((form) => (!category || form.category === category) && (!status || form.status === status))
  return withHolders(found, call)
})

const clientForm = z.object({
  category,
  name: name.optional(),
  source_form_id: z.string().nullish(),
  fields_json: questions.optional(),
  check_in_day: weekdayName,
  check_in_frequency: frequency,
  replace: z.boolean().default(false),
})

route('POST', '/clients/:id/forms', 'can_respond_check_ins', (call) => {
  const client = clientOf(call, call.params.id!)
  const { category, name, source_form_id, fields_json, ...options } = clientForm.parse(call.body)
  // Questions that are sent along don't need the template that they once came from.
  const isGone = !source_form_id || (fields_json && !call.store.get(forms, source_form_id))
  const source = isGone ? null : reachable(call, forms, source_form_id)
  if (!source && !fields_json) throw invalid('fields_json', 'The form has no questions yet.')
  const inForce = currentCheckIn(call.store, client.id)?.form_id
  // The form in force is not held against the caller if an earlier try of this same request made
  // it; otherwise a retry would be stopped by its own result.
  if (!allMadeBefore(call, forms).some(({ id }) => id === inForce)) refuseUnseen(call, inForce)
  // Starts from the template's copy, or from nothing, and then lets the name and questions from
  // the request override it.
  const given = { ...copyOf(source), category, source_form_id: source?.id ?? null }
  if (name) given.name = name
  if (fields_json) given.fields_json = fields_json
  const made = assignFormCopy(call, client, given, options)
  // Only now: a check-in that takes the place of another one takes over its day.
  for (const earlier of takeBackEarlier(call, formAssignments)) unassign(call, earlier)
  takeBackEarlier(call, forms)
  return made
})

const assignment = clientForm.pick({ check_in_day: true, check_in_frequency: true, replace: true }).extend({
  client_ids: idList.min(1, 'Please choose at least one client.'),
})

asyncRoute('POST', '/forms/:id/assign', 'can_respond_check_ins', async (call) => {
  const form = reachable(call, forms, call.params.id!)
  const { client_ids, ...options } = assignment.parse(call.body)
  // Each client is counted once however often the id was sent, and all are looked up before the
  // first write, so one unknown id stops the whole request.
  const to = [...new Set(client_ids)].map((id) => clientOf(call, id))
  if (to.some((client) => client.org_id !== form.org_id)) {
    throw invalid('client_ids', 'These clients belong to another organization.')
  }
  // Comes before the check below, so that currentCheckIn finds the state without what an earlier
  // try left behind.
  call.store.transaction(() => takeBackTries(call))
  // Other categories don't take the place of a check-in, so there is nothing the caller would have
  // to have seen.
  if (form.category === 'check_in')
    refuseUnseen(
      call,
      to.map(({ id }) => currentCheckIn(call.store, id)?.form_id),
    )
  const assigned = await assignFormCopies(call, to, copyOfTemplate(form), options)
  return { assigned }
})

route('POST', '/forms/:id/save-as-template', 'can_respond_check_ins', (call) => {
  const form = reachable(call, forms, call.params.id!)
  const template = { ...copyOf(form), name: z.object({ name }).parse(call.body).name }
  // An unfinished form can still be saved as a template, but as a draft: an active one would break
  // the rule that beforeWrite keeps.
  const isFinished = !whyUnfinished(template)
  takeBackEarlier(call, forms)
  return call.store.insert(forms, {
    ...template,
    settings_json: template.settings_json ?? {},
    org_id: form.org_id,
    client_id: null,
    source_form_id: null,
    status: isFinished ? 'active' : 'draft',
  })
})

route('GET', '/forms/:id/answered-fields', (call) => {
  const form = reachable(call, forms, call.params.id!, 'can_view_check_ins', true)
  const answers = call.store
    .list(formSubmissions, { form_id: form.id }, { without: ['form_fields_json'] })
    .flatMap((one) => Object.entries(one.responses_json))
  // Lists each field once if at least one submission has a real answer to it. Fields since removed
  // from the form are included, as the answers are read and not the present questions.
  return [...new Set(answers.filter(([, answer]) => hasAnswer(answer)).map(([field]) => field))]
})
