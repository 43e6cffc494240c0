/*
 * Shows the supplement plans it is given as cards or as a table, and owns the dialogs in which
 * they are created, edited and assigned. The plans pass through useLibraryView: the cards take its
 * `shown` items, the table takes the whole view, and its selection feeds both the bulk bar and the
 * template actions. Events from a card or row run through one set of handlers, which open a
 * dialog, toggle the selection or call a mutation of `library`. Both saves await their mutation
 * before they close the dialog.
 */
import { Pill, Plus } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { AssignToClientsModal } from '@/components/ui/library/AssignToClientsModal'
import { BulkActionBar } from '@/components/ui/library/BulkActionBar'
import { createdColumn } from '@/components/ui/library/columns'
import { TemplateCards } from '@/components/ui/library/TemplateCards'
import { TemplateTable } from '@/components/ui/library/TemplateTable'
import { useItemHandlers } from '@/components/ui/library/useItemHandlers'
import { useLibraryView } from '@/components/ui/library/useLibraryView'
import { MobileListToolbar } from '@/components/ui/phone/MobileListToolbar'
import { type ViewMode, ViewToggle } from '@/components/ui/ViewToggle'
import { usePhoneLayout } from '@/hooks/layout'
import type { useSupplementTemplates } from '@/hooks/meals/useSupplementPlans'
import { useSupplementTemplateActions } from '@/hooks/meals/useSupplementTemplateActions'
import { useDialog } from '@/hooks/useDialog'
import { usePersistedState } from '@/hooks/usePersistedState'
import { pluralize } from '@/lib/base/text'
import type { SupplementPlan } from '@/lib/meals/supplements'
import type { SupplementPlanValues } from '../SupplementPlanForm'
import { SupplementPlanDialog } from './SupplementPlanDialog'

/**
 * Serves the card, the detail line and the table column, so all of them word the count alike.
 */
const countText = ({ supplements_json }: SupplementPlan) => pluralize(supplements_json.length, 'supplement')

/**
 * Stands at module level so that it stays the same object on every render. The view, the cards and
 * the table must share it, since columns, words and sorting have to match.
 */
const LIBRARY = {
  title: 'Supplement templates',
  icon: Pill,
  iconColorClass: 'bg-warning/11 text-warning',
  words: { selectAll: 'Select all templates', nameTitle: 'Template Name' },
  card: (plan: SupplementPlan) => ({ description: plan.description, stats: [{ label: countText(plan) }] }),
  detail: (plan: SupplementPlan) => (
    <>
      <span className="md:hidden">
        {countText(plan)}
        {plan.description && ' · '}
      </span>
      {plan.description}
    </>
  ),
  columns: [
    {
      key: 'supplements',
      title: 'Supplements',
      className: 'w-40',
      // Compares the numbers, not the text of the cell: as text, "10 supplements" would come
      // before "2 supplements".
      compare: (a: SupplementPlan, b: SupplementPlan) => a.supplements_json.length - b.supplements_json.length,
      cell: countText,
    },
    createdColumn,
  ],
  filters: [],
}

/** The coach's supplement protocols: to write, copy and delete, and to give to clients. */
export function SupplementTemplateList({ library }: { library: ReturnType<typeof useSupplementTemplates> }) {
  const { templates, createPlan, updatePlan, deletePlan, duplicatePlan, isCreating, isUpdating } = library
  const isPhone = usePhoneLayout()
  // Cards are the default until a choice is stored. The key names that stored choice, so renaming
  // it would bring people back to the default.
  const [viewMode, setViewMode] = usePersistedState<ViewMode>('supplement-templates-view', 'cards')
  const view = useLibraryView(templates, LIBRARY)
  const { selection, shown } = view
  // Looked up in `templates` and not in `shown`, so the bulk actions do not depend on what the
  // view currently displays. An id whose plan has left the list yields nothing here.
  const selected = templates.filter((plan) => selection.isSelected(plan.id))
  const actions = useSupplementTemplateActions(selection)

  const creation = useDialog()
  const editing = useDialog<SupplementPlan | undefined>()
  // Takes a list even for a single plan, so that one modal serves both a card's own action and the
  // bulk bar.
  const assignment = useDialog<SupplementPlan[]>()
  // Somebody else may have deleted it: what is being written stays.
  const edited = templates.find((plan) => plan.id === editing.subject?.id) ?? editing.subject
  // The modal is rendered even before it has a subject, and its description reads the length,
  // hence the empty list.
  const given = assignment.subject ?? []
  // Shared by the phone's button, the desktop button and the empty state. The arrow function keeps
  // the click event from reaching show() as an argument.
  const add = { label: 'Create Template', onClick: () => creation.show() }

  // What fails is reported by the hook.
  const handlers = useItemHandlers<SupplementPlan>({
    onOpen: editing.show,
    // Only the id arrives here, so the plan is looked up first. If it is not in the list, show()
    // gets undefined, and the check on `edited` keeps an edit dialog without a plan from opening.
    onEdit: (id) => editing.show(templates.find((plan) => plan.id === id)),
    onToggle: selection.toggle,
    // Nobody awaits these calls: `void` marks that as intended, and the empty catch stops a
    // failure from becoming an unhandled rejection.
    onDuplicate: (id) => void duplicatePlan(id).catch(() => {}),
    onDelete: (id) => void deletePlan(id).catch(() => {}),
    onAssign: (plan) => assignment.show([plan]),
  })

  // If createPlan rejects, close() is not reached: the dialog stays open and the rejection goes on
  // to whoever called onSave.
  async function create(values: SupplementPlanValues) {
    await createPlan(values)
    creation.close()
  }

  // The assertion relies on the edit dialog being open only while `edited` is set. That value is
  // the plan's current entry in the list where there is one, so a refetch during editing is taken
  // into account.
  async function update(values: SupplementPlanValues) {
    await updatePlan({ plan: edited!, values })
    editing.close()
  }

  // In the edit dialog `open` must follow the spread props, or theirs would override it. The extra
  // condition matters because the same component without a plan is the dialog for creating one.
  return (
    <div className="flex flex-col gap-3">
      {isPhone ? (
        <MobileListToolbar sort={view.sort} viewMode={viewMode} onViewModeChange={setViewMode} fab={add} />
      ) : (
        // Beside the tabs of the page.
        <div className="absolute top-0 right-0 flex gap-2">
          <ViewToggle viewMode={viewMode} onViewModeChange={setViewMode} />
          <Button onClick={add.onClick}>
            <Plus />
            {add.label}
          </Button>
        </div>
      )}
      {templates.length === 0 && (
        <Card>
          <EmptyState
            icon={<Pill />}
            title="No supplement templates yet"
            description="Create your first supplement protocol template to assign to clients"
            action={add}
          />
        </Card>
      )}
      {templates.length > 0 && viewMode === 'cards' && (
        <TemplateCards settings={LIBRARY} items={shown} selectedIds={selection.selectedIds} handlers={handlers} />
      )}
      {templates.length > 0 && viewMode === 'list' && (
        <TemplateTable settings={LIBRARY} view={view} handlers={handlers} />
      )}

      <BulkActionBar
        count={selection.selectedCount}
        entityLabel="template"
        busy={actions.isBusy}
        onClear={selection.clear}
        onDuplicate={() => actions.duplicateMany(selected)}
        onAssign={() => assignment.show(selected)}
        onDelete={() => void actions.removeMany(selected)}
      />
      <SupplementPlanDialog {...creation.props} onSave={create} isSaving={isCreating} />
      <SupplementPlanDialog
        {...editing.props}
        open={editing.props.open && Boolean(edited)}
        plan={edited}
        onSave={update}
        isSaving={isUpdating}
      />
      <AssignToClientsModal
        {...assignment.props}
        right="can_edit_supplements"
        description={
          given.length > 1
            ? `Each client gets their own copy of the ${given.length} selected templates`
            : 'Each client gets their own copy of this template'
        }
        onAssign={(clientIds) => actions.assign(clientIds, given)}
      />
    </div>
  )
}
