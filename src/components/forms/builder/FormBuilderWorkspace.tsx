import { useMemo } from 'react'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import type { FormStructureEditor } from '@/hooks/forms/builder/useFormStructureEditor'
import { useSmartFieldCategories } from '@/hooks/forms/useSmartFieldCategories'
import { useLatest } from '@/hooks/useLatest'
import type { SmartFieldCategory } from '@/lib/forms/library/smartFields'
import type { FormCategory } from '@/lib/forms/records'
import { BuilderContext } from './builderContext'
import { DeleteSectionDialog } from './DeleteSectionDialog'
import { DeskWorkspace } from './DeskWorkspace'
import { PhoneWorkspace } from './phone/PhoneWorkspace'
import { useBuilderActions, useNewColumns } from './useBuilderActions'
import { useMoveKeys } from './useMoveKeys'

export interface FormBuilderWorkspaceProps {
  builder: FormStructureEditor
  formCategory: FormCategory
  formName: string
  formDescription?: string | null
  onRenameForm?: (name: string, seen: string) => void
  /** Without it the description can't be edited. */
  onUpdateFormDescription?: (description: string, seen: string) => void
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
  const { formCategory, formName, formDescription, orgId, answeredFieldIds = NONE_ANSWERED } = props
  const { edits } = props.builder
  const { data: categories = NO_CATEGORIES } = useSmartFieldCategories(formCategory)
  const { data: metrics } = useOrgMetrics(orgId)
  const metricNames = useMemo(() => new Map(metrics?.map(({ key, name }) => [key, name])), [metrics])
  const { newColumnIds, addNewColumn } = useNewColumns()
  const { actions, deletedSection } = useBuilderActions(edits, answeredFieldIds)
  const workspaceRef = useMoveKeys(actions)

  // With every edit the host renders this anew. The layouts follow the form by themselves and get nothing that changes.
  const layout = {
    edits,
    formCategory,
    formName,
    orgId,
    answeredFieldIds,
    categories,
    actions,
    workspaceRef,
    formDescription: formDescription ?? '',
    onRenameForm: useSteady(props.onRenameForm),
    onUpdateFormDescription: useSteady(props.onUpdateFormDescription),
    onNewColumn: addNewColumn,
  }
  return (
    <BuilderContext value={useMemo(() => ({ newColumnIds, metricNames }), [newColumnIds, metricNames])}>
      {props.phone ? (
        <PhoneWorkspace {...layout} fabContainer={props.fabContainer} />
      ) : (
        <DeskWorkspace {...layout} scrollWithPage={props.scrollWithPage} />
      )}
      <DeleteSectionDialog dialog={deletedSection} edits={edits} actions={actions} />
    </BuilderContext>
  )
}

/** One function for all renders, as long as the host gives any. */
function useSteady(callback: ((text: string, seen: string) => unknown) | undefined) {
  const latest = useLatest(callback)
  const isGiven = callback !== undefined
  return useMemo(
    () => (isGiven ? (text: string, seen: string) => latest.current?.(text, seen) : undefined),
    [isGiven, latest],
  )
}
