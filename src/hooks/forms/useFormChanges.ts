/*
 * Mutations that create, change, copy and delete forms, singly or in bulk, with the messages that
 * follow them. Each one ends its success handler by refreshing the cached forms. Bulk changes run
 * one request per form and turn failures into a count, so their success handlers also report
 * partial and total failure. The notes about templates going out of use and about publish blockers
 * are exported for other hooks to show.
 */
import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import type { ChangeSince } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import { queryClient } from '@/lib/core/cache'
import { surely } from '@/lib/core/request'
import { createForm, deleteForm, fetchForm, updateForm } from '@/lib/forms/api'
import { formPublishBlocker, formSaveMessage } from '@/lib/forms/builder/publishBlocker'
import { formsChanged } from '@/lib/forms/cache'
import type { Form, FormStatus } from '@/lib/forms/records'
import { type FormStructure, normalizeFormStructure } from '@/lib/forms/structure'
import { isForNewClients, newcomers } from '@/lib/settings/orgSettings'
import { orgSettingsQuery } from '@/lib/settings/shell/cache'
import { useFormsOrgId } from './useForms'

export type NewForm = Pick<Form, 'name' | 'category'> & Partial<Form>

export function useCreateForm() {
  const org_id = useFormsOrgId()
  return useMutation({
    // The order of the spreads matters: a caller's questions or schedule replace the defaults
    // above them, while `org_id` comes later and can't be overridden by the form. An empty
    // description is stored as null.
    mutationFn: ({ description, status = 'draft', settings_json = {}, ...form }: NewForm) =>
      createForm({
        schedule_json: null,
        fields_json: [],
        ...form,
        org_id,
        description: description || null,
        status,
        settings_json,
      }),
    meta: { failed: 'Failed to create form' },
    onSuccess: () => {
      toast.success('Form created')
      // Returned so that the mutation stays pending until the refresh is through.
      return formsChanged()
    },
  })
}

/** Says that a form is saved or published, and what in it still needs the coach. */
export function tellSaved(structure: FormStructure, done?: string, isInUse = false) {
  // A blocker is looked for only in a form in use, and its warning then takes the place of the
  // usual message, `done` included.
  const blocker = isInUse && formPublishBlocker(structure)
  if (blocker) return void toast.warning('Form saved. No client can be given it yet.', { description: blocker })
  const { text, warn } = formSaveMessage(structure, done)
  toast[warn ? 'warning' : 'success'](text)
}

/** What to add for templates that are no longer in use: who is asked all the same, and which new clients got so far. */
export async function outOfUseNote(forms: Form[], status?: FormStatus) {
  if (forms.length === 0 || (status !== 'paused' && status !== 'archived')) return undefined
  // Only templates count here: a client's own form has a `client_id`, and a count of 0 means that
  // nobody has a copy.
  const isHeld = forms.some(({ client_id, started_by_count }) => !client_id && started_by_count)
  // By now the status has been changed, so settings that fail to load must not make it look
  // failed. The first form's organisation is used for the whole list.
  const settings = await queryClient.ensureQueryData(orgSettingsQuery(forms[0]!.org_id)).catch(() => undefined)
  const missed = forms.filter(({ id }) => isForNewClients(id, settings)).map(({ name }) => `"${name}"`)
  const notes = [
    isHeld && 'Nothing changes for clients who already have a copy.',
    missed.length > 0 &&
      `New ${newcomers(forms[0]!.category)} no longer get ${missed.join(' and ')}: choose another one in the settings.`,
  ]
  // Notes that don't apply are false and drop out. With none left the joined text is empty and
  // becomes undefined, so the toast has no description.
  return notes.filter(Boolean).join(' ') || undefined
}

/** Changes the given fields only; null clears one. */
export const useUpdateForm = () =>
  useMutation({
    mutationFn: ({ id, ...changes }: Pick<Form, 'id'> & ChangeSince<Form>) => updateForm(id, changes),
    meta: { failed: 'Failed to update form' },
    onSuccess: async (form, { status }) => {
      // This is the status that was asked for, not the one the form has: renaming an active form
      // sends none and gets the plain message.
      if (status === 'active') tellSaved(normalizeFormStructure(form.fields_json), 'Form updated')
      else toast.success('Form updated', { description: await outOfUseNote([form], status) })
      return formsChanged()
    },
  })

/** A draft with the same questions and settings. */
async function copyForm(formId: string, org_id: string): Promise<Form> {
  const stored = await fetchForm(formId)
  // The fields named here are left out of the copy, so it gets an identity and revision of its own
  // and is tied neither to a client nor to a source form.
  const { id, revision, created_at, updated_at, client_id, source_form_id, started_by_count, ...form } = stored
  return createForm({ ...form, org_id, name: `${form.name} (Copy)`, status: 'draft' })
}

export function useDuplicateForm() {
  const orgId = useFormsOrgId()
  return useMutation({
    mutationFn: (formId: string) => copyForm(formId, orgId),
    meta: { failed: 'Failed to duplicate form' },
    onSuccess: () => {
      toast.success('Form duplicated')
      return formsChanged()
    },
  })
}

/** Runs one request for each form, and waits for all: one that fails doesn't stop the others. Returns how many failed. */
async function forEachForm(ids: string[], change: (id: string) => Promise<unknown>): Promise<number> {
  const outcomes = await Promise.allSettled(ids.map((id) => surely(() => change(id))))
  return outcomes.filter(({ status }) => status === 'rejected').length
}

/** "Deleted 3 forms", or how far it came. */
function tellOutcome(verb: string, count: number, failed: number, description?: string) {
  // With 5 forms of which 2 failed, this says "Deleted 3 of 5 forms, 2 failed".
  if (failed === 0) toast.success(`${verb} ${pluralize(count, 'form')}`, { description })
  else toast.error(`${verb} ${count - failed} of ${pluralize(count, 'form')}, ${failed} failed`, { description })
}

export const useBulkDeleteForms = () =>
  useMutation({
    mutationFn: (ids: string[]) => forEachForm(ids, deleteForm),
    meta: { failed: 'Failed to delete forms' },
    // Runs even if every request failed, since `forEachForm` counts failures and doesn't throw.
    onSuccess: (failed, ids) => {
      tellOutcome('Deleted', ids.length, failed)
      return formsChanged()
    },
  })

export const useBulkSetFormStatus = () =>
  useMutation({
    mutationFn: async ({ ids, status }: { ids: string[]; status: FormStatus }) => {
      const changed: Form[] = []
      // A form is added only after its update succeeded, so the note speaks of no form whose
      // request failed.
      const failed = await forEachForm(ids, async (id) => changed.push(await updateForm(id, { status })))
      return { failed, missed: await outOfUseNote(changed, status) }
    },
    meta: { failed: 'Failed to update forms' },
    onSuccess: ({ failed, missed }, { ids, status }) => {
      // Every status other than archived is announced as restored.
      tellOutcome(status === 'archived' ? 'Archived' : 'Restored', ids.length, failed, missed)
      return formsChanged()
    },
  })

export function useDuplicateForms() {
  const orgId = useFormsOrgId()
  return useMutation({
    mutationFn: (ids: string[]) => forEachForm(ids, (id) => copyForm(id, orgId)),
    meta: { failed: 'Failed to duplicate the selected forms' },
    onSuccess: (failed, ids) => {
      // Unlike the other bulk actions, a partial result is a warning here, and only a complete
      // failure is an error.
      const made = ids.length - failed
      if (failed === 0) toast.success(`Duplicated ${pluralize(made, 'form')}`)
      else if (made > 0) toast.warning(`Duplicated ${made} of ${pluralize(ids.length, 'form')}, ${failed} failed`)
      else toast.error('Failed to duplicate the selected forms')
      return formsChanged()
    },
  })
}
