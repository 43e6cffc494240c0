import type { FormStructureEditor } from '@/hooks/forms/builder/useFormStructureEditor'
import type { FormCategory } from '@/lib/forms/records'

export interface FormBuilderWorkspaceProps {
  builder: FormStructureEditor
  formCategory: FormCategory
  formName: string
  formDescription?: string | null
  onRenameForm?: (name: string) => void
  /** Without it the description can't be edited. */
  onUpdateFormDescription?: (description: string) => void
  orgId?: string
  /** The workspace grows with its content and the page scrolls, in place of the columns. */
  scrollWithPage?: boolean
  /** The questions of this form that clients have answered. */
  answeredFieldIds?: ReadonlySet<string>
  phone?: boolean
  /** Holds the phone's floating add button: the page when absent; null means no button. */
  fabContainer?: HTMLElement | null
}

/** Where a form is edited: palette, canvas and question settings. It saves nothing itself. */
export function FormBuilderWorkspace({ formName }: FormBuilderWorkspaceProps) {
  return <div>{formName}</div>
}
