import { useMemo } from 'react'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import type { FormStructureEditor } from '@/hooks/forms/builder/useFormStructureEditor'
import { useSmartFieldCategories } from '@/hooks/forms/useSmartFieldCategories'
import { definitionOfField } from '@/lib/forms/builder/smartQuestions'
import type { SmartFieldCategory } from '@/lib/forms/library/smartFields'
import type { FormCategory } from '@/lib/forms/records'
import { BuilderContext } from './builderContext'
import { DeleteSectionDialog } from './DeleteSectionDialog'
import { DeskWorkspace } from './DeskWorkspace'
import { PhoneWorkspace } from './phone/PhoneWorkspace'
import { QuestionSettingsPanel } from './settings/QuestionSettingsPanel'
import { useBuilderActions, useNewColumns } from './useBuilderActions'
import { useMoveKeys } from './useMoveKeys'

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

const NO_CATEGORIES: SmartFieldCategory[] = []
const NONE_ANSWERED: ReadonlySet<string> = new Set()

/** Where a form is edited: palette, canvas and question settings. It saves nothing itself. */
export function FormBuilderWorkspace(props: FormBuilderWorkspaceProps) {
  const { builder, formCategory, orgId, phone = false, answeredFieldIds = NONE_ANSWERED } = props
  const { selectedField } = builder
  const { data: categories = NO_CATEGORIES } = useSmartFieldCategories(formCategory)
  const { data: metrics } = useOrgMetrics(orgId)
  const metricNames = useMemo(() => new Map(metrics?.map(({ key, name }) => [key, name])), [metrics])
  const { newColumnIds, addNewColumn } = useNewColumns()
  const { actions, deletedSection } = useBuilderActions(builder, answeredFieldIds)
  const workspace = useMoveKeys(builder, actions)

  const layout = {
    ...props,
    categories,
    actions,
    workspaceRef: workspace,
    formDescription: props.formDescription ?? '',
    settings: selectedField && (
      <QuestionSettingsPanel
        key={selectedField.id}
        field={selectedField}
        smartFieldDef={definitionOfField(selectedField, categories)}
        onNewColumn={addNewColumn}
        {...{ builder, formCategory, orgId, answeredFieldIds }}
      />
    ),
  }
  return (
    <BuilderContext value={useMemo(() => ({ newColumnIds, metricNames }), [newColumnIds, metricNames])}>
      {phone ? <PhoneWorkspace {...layout} /> : <DeskWorkspace {...layout} />}
      <DeleteSectionDialog dialog={deletedSection} structure={builder.structure} actions={actions} />
    </BuilderContext>
  )
}
