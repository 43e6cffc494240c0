import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgOfRecord } from '@/hooks/core/useOrgSwitch'
import { useDialog } from '@/hooks/useDialog'
import { isNotFound } from '@/lib/core/apiError'
import type { FormCategory } from '@/lib/forms/records'
import { useFormEditor } from './useFormEditor'
import { useFormAnsweredFields } from './useForms'

export const FORM_BUILDER_TABS = [
  { value: 'builder', label: 'Builder', phoneLabel: 'Build' },
  { value: 'submissions', label: 'Submissions', phoneLabel: 'Submissions' },
  { value: 'assignments', label: 'Assignments', phoneLabel: 'Assignments' },
  { value: 'settings', label: 'Settings', phoneLabel: 'Settings' },
] as const
export type FormBuilderTab = (typeof FORM_BUILDER_TABS)[number]['value']

/** Forms that clients are asked to fill in, as opposed to those that anybody may. */
const SCHEDULED: FormCategory[] = ['check_in', 'intake', 'feedback']

/** The page of one form, in both its layouts: the editor, the open tab and the dialogs. */
export function useFormBuilderPage(formId: string) {
  const editor = useFormEditor(formId)
  const answered = useFormAnsweredFields(formId)
  const [tab, setTab] = useState<FormBuilderTab>(useSearchParams()[0].has('submission') ? 'submissions' : 'builder')
  const preview = useDialog()
  const assigning = useDialog()

  const { form, query, builder, isReady, isSaving, isUpdatingStatus } = editor
  useOrgOfRecord(form?.org_id)
  const showsAssignments = form !== undefined && SCHEDULED.includes(form.category)
  const canEdit = useOrg().permissions.can_respond_check_ins
  const isTemplate = showsAssignments && !form.client_id
  return {
    ...editor,
    answeredFieldIds: answered.data,
    /** Which questions have answers decides what an edit means, so nothing is shown before that is known. */
    isLoading: query.isPending || answered.isPending || (!isReady && !query.isError),
    // One that somebody deletes while it is edited stays on screen.
    isMissing: !form && isNotFound(query.error),
    loadError: form && answered.data ? null : (query.error ?? answered.error),
    retry: () => Promise.all([query.refetch(), answered.refetch()]),

    tab,
    setTab,
    tabs: FORM_BUILDER_TABS.filter(({ value }) => value !== 'assignments' || showsAssignments),
    canEdit,
    canAssign: canEdit && isTemplate,
    /** How many clients an edit of this template no longer reaches. */
    startedBy: isTemplate ? (form.started_by_count ?? 0) : 0,
    canSave: canEdit && builder.isDirty && !isSaving && !isUpdatingStatus,
    isBusy: isSaving || isUpdatingStatus,
    preview,
    assigning,
    /** Clients get what is on screen: it is saved first. */
    async assign() {
      if (await editor.save()) assigning.show()
    },
  }
}

export type FormBuilderPage = ReturnType<typeof useFormBuilderPage>

/** What publishing, pausing or resuming is called, and the status that it leads to. */
export function statusAction(status: string, isPhone = false) {
  if (status === 'active') return { label: 'Pause', busyLabel: 'Pausing...', next: 'paused' } as const
  if (status !== 'paused') return { label: 'Publish', busyLabel: 'Publishing...', next: 'active' } as const
  return { label: 'Resume', busyLabel: isPhone ? 'Resuming...' : 'Publishing...', next: 'active' } as const
}

/** Tells that a template's changes don't reach the clients who already have it. */
export function templateNote(startedBy: number): string | null {
  if (startedBy === 0) return null
  return startedBy === 1
    ? 'The client who already has it keeps their own copy.'
    : `The ${startedBy} clients who already have it keep their own copy.`
}
