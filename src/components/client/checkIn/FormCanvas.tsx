/*
 * Stands between the two layouts and the form builder, and shows the builder only once the form is
 * loaded. It also defines the props that ClientFormEditor prepares for both layouts.
 */
import { FormBuilderWorkspace } from '@/components/forms/builder/FormBuilderWorkspace'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import type { ClientFormEditorState, ClientFormSubject } from '@/hooks/client/checkIn/useClientFormEditor'

/** What both layouts of the editor get. */
export interface ClientFormLayoutProps extends ClientFormSubject {
  editor: ClientFormEditorState
  subtitle: string
  saveLabel: string
  onSave: () => void
  onPreview: () => void
  onSaveAsTemplate: () => void
  /** Unsaved changes have to be asked about before. */
  onClose: () => void
}

/**
 * Only the phone layout sets phone and fabContainer; the container is null until its element is in
 * the page.
 */
interface FormCanvasProps extends Pick<ClientFormLayoutProps, 'editor' | 'category' | 'orgId'> {
  phone?: boolean
  fabContainer?: HTMLElement | null
}

/** The questions being edited, once they are there. */
export function FormCanvas({ editor, category, orgId, ...phone }: FormCanvasProps) {
  // Tested before isReady: a form that failed to load is not ready either, and would otherwise
  // show a spinner with no way to retry.
  if (editor.loadError) return <LoadFailed what="The form" error={editor.loadError} onRetry={editor.reload} />
  if (!editor.isReady) {
    return (
      <div className="grid h-full place-items-center">
        <Spinner label="Loading" className="size-6" />
      </div>
    )
  }
  return (
    <FormBuilderWorkspace
      builder={editor.builder}
      formCategory={category}
      formName={editor.name}
      onRenameForm={editor.rename}
      orgId={orgId}
      answeredFieldIds={editor.answeredFieldIds}
      {...phone}
    />
  )
}
