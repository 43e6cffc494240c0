import { whyUnfinished } from '@/lib/forms/builder/publishBlocker'
import type { ClientRow } from '../../accounts'
import type { Store } from '../../store'
import { scheduledActivities } from '../client-training/records'
import { type AssignmentRow, type FormRow, formAssignments, forms } from './records'

export type Questions = Pick<FormRow, 'name' | 'category' | 'fields_json'> &
  Partial<Pick<FormRow, 'description' | 'settings_json' | 'source_form_id'>>

/** What a copy of the form starts with. */
export const copyOf = (form: FormRow | null): Questions => ({
  name: form?.name ?? 'Form',
  category: form?.category ?? 'other',
  description: form?.description,
  fields_json: form?.fields_json ?? [],
  settings_json: form?.settings_json,
})

/** What a client's copy of a template starts with. */
export const copyOfTemplate = (form: FormRow): Questions => ({ ...copyOf(form), source_form_id: form.id })

/**
 * The client's copy of the questions is theirs alone, so that no later edit of a template or of another client's copy
 * reaches it.
 */
export const makeCopy = (store: Store, client: ClientRow, questions: Questions) =>
  store.insert(forms, {
    ...questions,
    org_id: client.org_id,
    client_id: client.id,
    status: 'active',
    settings_json: questions.settings_json ?? {},
  })

/** Of a template, whatever its status, the client gets a copy. */
export const ownForm = (store: Store, client: ClientRow, form: FormRow): FormRow =>
  form.client_id ? form : makeCopy(store, client, copyOfTemplate(form))

/** Whether coaches get a mail when the form is filled in. */
export const isMailed = ({ settings_json }: Pick<FormRow, 'settings_json'>) =>
  settings_json?.notifyOnSubmission !== false

/** Whoever switches mails on or off for a template means its clients' copies, too. */
export function mailAlike(store: Store, template: FormRow, follows: (copy: FormRow) => boolean = () => true) {
  const notifyOnSubmission = isMailed(template)
  for (const copy of store.list(forms, { source_form_id: template.id })) {
    if (!copy.client_id || isMailed(copy) === notifyOnSubmission || !follows(copy)) continue
    store.update(forms, copy.id, { settings_json: { ...copy.settings_json, notifyOnSubmission } })
  }
}

/**
 * The form that an organisation has chosen for its new clients. One that is gone, not in use or unfinished is passed
 * over.
 */
export function usualForm(store: Store, org_id: string, id: string | null | undefined): FormRow | null {
  const form = id ? store.get(forms, id) : null
  const isGiven = form?.org_id === org_id && !form.client_id && form.status === 'active' && !whyUnfinished(form)
  return isGiven ? form : null
}

/** From now on these ask another form, on the days on which they stand. */
export function askInstead(store: Store, assignments: AssignmentRow[], { id: form_id, name: form_name }: FormRow) {
  for (const { id } of assignments) {
    store.update(formAssignments, id, { form_id })
    for (const item of store.list(scheduledActivities, { source_assignment_id: id })) {
      store.update(scheduledActivities, item.id, { config_json: { ...item.config_json, form_id, form_name } })
    }
  }
}
