import type { ReactNode, RefObject } from 'react'
import {
  type FormStructureEditor,
  type FormStructureEdits,
  useEditedForm,
} from '@/hooks/forms/builder/useFormStructureEditor'
import { definitionOfField } from '@/lib/forms/builder/smartQuestions'
import type { SmartFieldCategory } from '@/lib/forms/library/smartFields'
import type { FormCategory } from '@/lib/forms/records'
import { QuestionSettingsPanel } from './settings/QuestionSettingsPanel'
import type { BuilderActions } from './useBuilderActions'

/** What both layouts of the workspace get. All of it stays the same while the form is edited. */
export interface WorkspaceLayoutProps {
  edits: FormStructureEdits
  formCategory: FormCategory
  formName: string
  formDescription: string
  orgId?: string
  onRenameForm?: (name: string, seen: string) => void
  onUpdateFormDescription?: (description: string, seen: string) => void
  answeredFieldIds: ReadonlySet<string>
  onNewColumn: (fieldId: string) => void
  categories: SmartFieldCategory[]
  actions: BuilderActions
  workspaceRef: RefObject<HTMLDivElement | null>
}

interface FollowFormProps {
  edits: FormStructureEdits
  children: (builder: FormStructureEditor) => ReactNode
}

/** Renders with every edit of the form, while what is around it stays. */
export const FollowForm = ({ edits, children }: FollowFormProps) => children(useEditedForm(edits))

/** The settings of the selected question; nothing without one. */
export function selectedSettings(builder: FormStructureEditor, layout: WorkspaceLayoutProps): ReactNode {
  const field = builder.selectedField
  if (!field) return null
  const { formCategory, orgId, answeredFieldIds, onNewColumn, categories } = layout
  return (
    <QuestionSettingsPanel
      key={field.id}
      field={field}
      smartFieldDef={definitionOfField(field, categories)}
      builder={builder}
      formCategory={formCategory}
      orgId={orgId}
      answeredFieldIds={answeredFieldIds}
      onNewColumn={onNewColumn}
    />
  )
}
