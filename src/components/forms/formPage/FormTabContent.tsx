/*
 * Picks the content for the current tab from the page state, and shows nothing without a form or
 * on a tab it has no content for, such as the builder.
 */
import type { FormBuilderPage } from '@/hooks/forms/useFormBuilderPage'
import { FormAssignmentsTab } from './FormAssignmentsTab'
import { FormSettingsTab } from './FormSettingsTab'
import { FormSubmissionsTab } from './FormSubmissionsTab'

/** The tabs beside the builder; both layouts show the same. */
export function FormTabContent({ page: { tab, form, assign } }: { page: FormBuilderPage }) {
  if (!form) return null
  if (tab === 'submissions') return <FormSubmissionsTab formId={form.id} />
  if (tab === 'assignments') return <FormAssignmentsTab formId={form.id} onAssign={assign} />
  return tab === 'settings' && <FormSettingsTab form={form} />
}
