/*
 * Shows the builder of the form whose id is in the URL, in a phone or a wide layout that both take
 * the same page object. One hook holds the state for that form id, and its parts go to the layout,
 * the preview and the assign dialog. A change of tab first looks in the shared guard set for
 * unsaved input and asks before it switches. Without an id nothing is rendered.
 */
import { FileQuestion } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { FormBuilderLayout } from '@/components/forms/formPage/FormBuilderLayout'
import { PhoneFormBuilder } from '@/components/forms/formPage/PhoneFormBuilder'
import { EmptyState } from '@/components/ui/EmptyState'
import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageSkeleton } from '@/components/ui/PageSkeleton'
import { preloadable } from '@/components/ui/preloadable'
import { type DirtyGuards, DirtyGuardsProvider, findDirtyGuard } from '@/hooks/editing/dirtyGuards'
import { type FormBuilderTab, useFormBuilderPage } from '@/hooks/forms/useFormBuilderPage'
import { usePhoneLayout } from '@/hooks/layout'

/**
 * The import sits inside the function, so this code is fetched apart from the page. The Suspense
 * below has no fallback: while a dialog loads, the layout stays and nothing stands in for it.
 */
const FormPreview = preloadable(async () => (await import('@/components/forms/FormPreview')).FormPreview)
const AssignFormModal = preloadable(async () => (await import('@/components/forms/AssignFormModal')).AssignFormModal)

/** The page of one form: its questions, what came back, who owes it, and its settings. */
export default function FormBuilder() {
  const { id } = useParams()
  // Another form must never inherit the state of the one before.
  return id ? <FormPage key={id} formId={id} /> : null
}

function FormPage({ formId }: { formId: string }) {
  const navigate = useNavigate()
  const isPhone = usePhoneLayout()
  const page = useFormBuilderPage(formId)
  const { form, builder, preview, assigning } = page

  // What is typed in a tab goes with the tab; the questions stay.
  const [guards] = useState<DirtyGuards>(() => new Set())
  const { confirmLeave, dialog } = useLeaveConfirm()
  async function handleTabChange(next: FormBuilderTab) {
    // The order matters: a press on the open tab ends here without a question. For another tab,
    // setTab waits for the answer, so a refusal leaves both the tab and its input as they were.
    if (next !== page.tab && (await confirmLeave(findDirtyGuard(guards)))) page.setTab(next)
  }

  if (page.isMissing) {
    return (
      <EmptyState
        icon={<FileQuestion />}
        title="Form not found"
        description="The form you're looking for doesn't exist."
        action={{ label: 'Back to Forms', onClick: () => navigate('/forms') }}
      />
    )
  }
  if (page.loadError) return <LoadFailed what="The form" error={page.loadError} onRetry={page.retry} />
  // The check on form also narrows its type, which lets the JSX below read form.name and form.id
  // directly.
  if (page.isLoading || !form) return <PageSkeleton />

  // These are two component types, so a change between them mounts the layout anew. State that
  // must outlive it belongs in this component, as page and guards do.
  const Layout = isPhone ? PhoneFormBuilder : FormBuilderLayout
  return (
    <>
      <DirtyGuardsProvider guards={guards}>
        <Layout page={page} onTabChange={handleTabChange} />
      </DirtyGuardsProvider>
      {dialog}
      {page.canEdit && <RecordEditorDialogs editor={page.leaving} />}
      <Suspense>
        {preview.wasOpened && (
          <FormPreview
            {...preview.props}
            formName={form.name}
            formDescription={form.description}
            fields={builder.fields}
            groups={builder.groups}
            sections={builder.sections}
            steps={builder.steps}
            orgId={form.org_id}
          />
        )}
        {assigning.wasOpened && <AssignFormModal {...assigning.props} formId={form.id} />}
      </Suspense>
    </>
  )
}
