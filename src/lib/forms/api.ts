import { type ChangeSince, withoutEmpty } from '@/lib/base/objects'
import type { Following } from '@/lib/base/revisions'
import { ApiError } from '@/lib/core/apiError'
import { apiDelete, apiGet, apiPatch, apiPost, apiPut, path } from '@/lib/core/request'
import {
  type CheckInFrequency,
  type CheckInNote,
  type CheckInNoteLine,
  type Form,
  type FormAssignment,
  type FormCategory,
  type FormStatus,
  type FormSubmission,
  type GoesAlong,
  type ListedSubmission,
  normalizeForm,
  type StoredForm,
} from './records'

export interface FormFilters {
  category?: FormCategory
  status?: FormStatus
  clientId?: string
}

export async function fetchForms(orgId: string, filters: FormFilters = {}): Promise<Form[]> {
  const { category, status, clientId } = filters
  const reply = await apiGet<StoredForm[]>('/forms', {
    org_id: orgId,
    ...withoutEmpty({ category, status, client_id: clientId }),
  })
  return (reply.data ?? []).map(normalizeForm)
}

export async function fetchForm(formId: string): Promise<Form> {
  return normalizeForm((await apiGet<StoredForm>(path`/forms/${formId}`)).data)
}

export async function createForm(form: Partial<Form>): Promise<Form> {
  return normalizeForm((await apiPost<StoredForm>('/forms', form)).data)
}

export async function updateForm(formId: string, changes: ChangeSince<Form> & Following): Promise<Form> {
  return normalizeForm((await apiPatch<StoredForm>(path`/forms/${formId}`, changes)).data)
}

export async function deleteForm(formId: string): Promise<void> {
  await apiDelete(path`/forms/${formId}`)
}

/**
 * What the server says (status 409) when giving a form would replace a client's current check-in.
 * Sending the same again with `replace` set goes through.
 */
export interface ReplaceConflict {
  needs_confirm: true
  clients?: { id: string; full_name: string; current_form?: string; current_form_id?: string }[]
  current_form?: { id: string; name: string } | null
}

/** The conflict that a failed request tells of, or null for any other failure. */
export function replaceConflict(error: unknown): ReplaceConflict | null {
  const reply = error instanceof ApiError && error.status === 409 ? (error.response as Partial<ReplaceConflict>) : null
  return reply?.needs_confirm ? (reply as ReplaceConflict) : null
}

export interface ClientFormRequest {
  category: FormCategory
  name?: string
  source_form_id?: string | null
  fields_json?: Form['fields_json']
  check_in_day?: string | null
  check_in_frequency?: CheckInFrequency
  replace?: boolean
  /** The forms whose place it takes, as far as the coach knows: null for none. */
  replaces?: string | null | (string | null)[]
}

/** Gives one client a copy of a form that is theirs alone, together with its assignment. */
export async function createClientForm(clientId: string, body: ClientFormRequest) {
  const { data } = await apiPost<{ form: StoredForm; assignment: FormAssignment }>(
    path`/clients/${clientId}/forms`,
    body,
  )
  return { form: normalizeForm(data.form), assignment: data.assignment }
}

export interface AssignFormRequest {
  client_ids: string[]
  replace?: boolean
  replaces?: (string | null)[]
  check_in_day?: string | null
  check_in_frequency?: CheckInFrequency
}

/** Gives each of the clients their own copy; answers how many got one. */
export async function assignForm(formId: string, body: AssignFormRequest): Promise<{ assigned: number }> {
  return (await apiPost<{ assigned: number }>(path`/forms/${formId}/assign`, body)).data
}

export async function saveFormAsTemplate(formId: string, name: string): Promise<Form> {
  return normalizeForm((await apiPost<StoredForm>(path`/forms/${formId}/save-as-template`, { name })).data)
}

/** Ids of the questions that somebody has answered already. */
export async function fetchFormAnsweredFields(formId: string): Promise<string[]> {
  return (await apiGet<string[] | null>(path`/forms/${formId}/answered-fields`)).data ?? []
}

export async function fetchClientFormSubmissions(clientId: string): Promise<FormSubmission[]> {
  return (await apiGet<FormSubmission[]>(path`/clients/${clientId}/form-submissions`)).data
}

/** Without questions and answers: a form can have years of them. */
export async function fetchSubmissionsOfForm(formId: string): Promise<ListedSubmission[]> {
  return (await apiGet<ListedSubmission[]>(path`/forms/${formId}/submissions`, { answers: 'false' })).data
}

/** Whether this server can send mails about submitted forms. */
export const fetchFormMails = async () => (await apiGet<{ are_sent: boolean }>('/form-mails')).data

export async function fetchFormSubmission(submissionId: string): Promise<FormSubmission> {
  return (await apiGet<FormSubmission>(path`/form-submissions/${submissionId}`)).data
}

export const fetchDoneCheckInCount = async (orgId: string, signal?: AbortSignal): Promise<number> =>
  (await apiGet<{ done: number }>('/check-ins/done-count', { org_id: orgId }, { signal })).data.done

export async function markSubmissionReviewed(submissionId: string): Promise<FormSubmission> {
  return (await apiPatch<FormSubmission>(path`/form-submissions/${submissionId}/review`, {})).data
}

export const fetchGoesAlong = async (submissionId: string): Promise<GoesAlong> =>
  (await apiGet<GoesAlong>(path`/form-submissions/${submissionId}/goes-along`)).data

export async function deleteFormSubmission(submissionId: string): Promise<void> {
  await apiDelete(path`/form-submissions/${submissionId}`)
}

export interface AssignmentFilters {
  formId?: string
  sourceFormId?: string
  clientId?: string
  orgId?: string
  status?: FormAssignment['status']
  category?: FormCategory
}

export async function fetchFormAssignments(filters: AssignmentFilters = {}): Promise<FormAssignment[]> {
  const { formId, sourceFormId, clientId, orgId, status, category } = filters
  const query = { form_id: formId, source_form_id: sourceFormId, client_id: clientId, org_id: orgId, status, category }
  return (await apiGet<FormAssignment[]>('/form-assignments', withoutEmpty(query))).data
}

/** What a template was given to: clients who hold the form itself, then those who hold a copy. */
export async function fetchAssignmentsOfForm(formId: string, orgId: string): Promise<FormAssignment[]> {
  const [direct, ofOrg] = await Promise.all([
    fetchFormAssignments({ formId }),
    // Without the copies the list still says who holds the form itself.
    fetchFormAssignments({ orgId, sourceFormId: formId }).catch((): FormAssignment[] => []),
  ])
  const seen = new Set<string>()
  return [...direct, ...ofOrg.filter(({ form }) => form?.source_form_id === formId)].filter(
    ({ id }) => !seen.has(id) && seen.add(id),
  )
}

/** The check-in that a client fills in again and again, or null. */
export async function fetchCurrentCheckInAssignment(clientId: string): Promise<FormAssignment | null> {
  const assignments = (await fetchFormAssignments({ clientId, category: 'check_in' })) ?? []
  return assignments
    .filter((assignment) => !assignment.one_off)
    .reduce<FormAssignment | null>(
      (newest, one) => (newest && (newest.created_at ?? '') >= (one.created_at ?? '') ? newest : one),
      null,
    )
}

export type NewFormAssignment = Pick<FormAssignment, 'form_id' | 'client_id' | 'org_id'> & Partial<FormAssignment>

export async function createFormAssignment(assignment: NewFormAssignment): Promise<FormAssignment> {
  return (await apiPost<FormAssignment>('/form-assignments', assignment)).data
}

export async function updateFormAssignment(
  assignmentId: string,
  changes: Partial<FormAssignment>,
): Promise<FormAssignment> {
  return (await apiPatch<FormAssignment>(path`/form-assignments/${assignmentId}`, changes)).data
}

export async function deleteFormAssignment(assignmentId: string): Promise<void> {
  await apiDelete(path`/form-assignments/${assignmentId}`)
}

/** Sends these drafts to a check-in as one reply. That a colleague has sent them already is no failure. */
export async function sendCheckInReply({ submissionId, draftIds }: { submissionId: string; draftIds: string[] }) {
  return (await apiPost(path`/check-ins/${submissionId}/done`, { draft_ids: draftIds })).data
}

/** Null while the check-in has no note. */
export async function fetchCheckInNote(submissionId: string): Promise<CheckInNote | null> {
  return (await apiGet<CheckInNote | null>(path`/check-ins/${submissionId}/note`)).data
}

/** `before` is the note that was changed, so that no other version is replaced unseen. */
export async function saveCheckInNote(submissionId: string, content: string, before: string): Promise<CheckInNote> {
  return (await apiPut<CheckInNote>(path`/check-ins/${submissionId}/note`, { content, was: { content: before } })).data
}

export async function fetchCheckInNoteLine(submissionId: string, fieldId: string): Promise<CheckInNoteLine> {
  return (await apiPost<CheckInNoteLine>(path`/check-ins/${submissionId}/note-line`, { field_id: fieldId })).data
}

const ANSWER_QUOTE_TIMEOUT_MS = 6000

export interface QuotedAnswer {
  /** Of the question. */
  id: string
  label: string
  answer: string
}

/** The line that quotes an answer. There always is one: when the server is slow or fails, it is made here. */
export async function quoteAnswer(submissionId: string, { id, label, answer }: QuotedAnswer): Promise<CheckInNoteLine> {
  const own = { line: `${label}: ${answer || 'no answer'}`, source: 'fallback' }
  const served = fetchCheckInNoteLine(submissionId, id).catch(() => own)
  const tooLate = new Promise<CheckInNoteLine>((resolve) => setTimeout(resolve, ANSWER_QUOTE_TIMEOUT_MS, own))
  const quote = await Promise.race([served, tooLate])
  return quote?.line ? quote : own
}
