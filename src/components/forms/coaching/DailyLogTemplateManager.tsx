/*
 * Lets a coach manage the daily log templates of an organization: a row of tabs, an editor for the
 * active one, and the saved column layouts beneath. One manager object holds the templates, the
 * active one and the builder with its unsaved edits, and it is shared with the tabs. Whatever
 * would replace the active template first asks about unsaved edits and goes on only with consent.
 * Assigning and deleting each have a dialog that is opened from a tab's menu.
 */
import { ClipboardList, Copy, Pencil, Plus, Star, StarOff, Trash2, UserPlus } from 'lucide-react'
import { DailyLogAssignDialog } from '@/components/daily-data/DailyLogAssignDialog'
import { DailyLogQuestionList } from '@/components/daily-data/editor/DailyLogQuestionList'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { EmptyState } from '@/components/ui/EmptyState'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { type DailyLogTemplateManagement, useDailyLogTemplateManager } from '@/hooks/forms/useDailyLogTemplateManager'
import { useOrgSettings } from '@/hooks/settings/useOrgSettings'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { type DailyLogTemplate, templateQuestionSummary } from '@/lib/daily-data/dailyLog'
import { DailyDataLayoutTemplates } from './DailyDataLayoutTemplates'

/** The daily logs that clients are given: one tab each, the open one below to edit. */
export function DailyLogTemplateManager({ orgId }: { orgId: string }) {
  const manager = useDailyLogTemplateManager(orgId)
  const { active, builder, guard, isSaving } = manager
  // The dialog returned here has to be rendered, as it is at the end of this component, for
  // confirmLeave to have somewhere to ask.
  const { confirmLeave, dialog } = useLeaveConfirm()
  const assigning = useDialog()
  const deleting = useDialog<DailyLogTemplate>()
  // Undefined until the settings have loaded, and also when no default is set.
  const usual = useOrgSettings(orgId).data?.defaultDailyLogTemplateId
  // Without the first test, no template to delete and no default set would both give undefined,
  // compare as equal and count as a match. The result only adds a sentence to the delete question.
  const isForNewClients = deleting.subject !== undefined && deleting.subject?.id === usual
  // Runs act only if confirmLeave resolves to a truthy answer. Selecting, duplicating, assigning
  // and creating from the tab row go through it; deleting does not, as it has a question of its
  // own.
  const afterAsking = async (act: () => unknown) => (await confirmLeave(guard)) && act()

  // The error comes before the loading check: a failed load that leaves the builder uninitialized
  // would otherwise show the spinner without end.
  if (manager.error) {
    return (
      <Card>
        <LoadFailed what="Daily log templates" error={manager.error} onRetry={manager.retry} />
      </Card>
    )
  }
  // Loaded templates are not enough, since the tabs and the editor below read canEdit, isDirty and
  // questionCount from the builder.
  if (manager.isLoading || !builder.initialized) {
    return (
      <div className="flex justify-center py-12">
        <Spinner label="Loading" />
      </div>
    )
  }
  // A click on the tab that is already active does nothing, so it raises no question. The New
  // Template button needs an active template; with none, the empty state offers to create the
  // first one instead. The key on the question list remounts it when another template becomes
  // active, so its local state does not cross over.
  return (
    <div className="flex flex-col gap-4">
      <UnsavedChangesGuard
        when={builder.isDirty}
        onSave={manager.save}
        onDiscard={guard.discard}
        question="You have unsaved changes in this daily log template. Leave without saving?"
      />
      <div className="flex flex-wrap items-center gap-2">
        {manager.templates.map((template) => (
          <TemplateTab
            key={template.id}
            template={template}
            manager={manager}
            onSelect={() => template.id !== active?.id && afterAsking(() => manager.select(template.id))}
            onDuplicate={() => afterAsking(() => manager.duplicate(template))}
            onAssign={() =>
              afterAsking(() => {
                // Selecting comes first because the assign dialog takes its templateId from the
                // active template and not from the tab that was clicked. Without this step it
                // would offer the template that was open before.
                manager.select(template.id)
                assigning.show()
              })
            }
            onDelete={() => deleting.show(template)}
          />
        ))}
        {active && builder.canEdit && (
          <Button variant="outline" disabled={manager.isCreating} onClick={() => afterAsking(manager.create)}>
            <Plus />
            New Template
          </Button>
        )}
      </div>

      {active ? (
        <Card className="flex flex-col gap-4 p-4">
          <div className="flex flex-wrap items-center gap-3">
            <span className="flex size-9 shrink-0 items-center justify-center rounded-control bg-tone-checkin-bg text-tone-checkin">
              <ClipboardList className="size-4.5" aria-hidden />
            </span>
            <div className="min-w-0 flex-1">
              <h2 className="wrap-anywhere font-semibold text-heading">{active.name}</h2>
              <p className="text-muted-foreground text-xs">
                {active.is_default && 'Default template · '}
                {pluralize(builder.questionCount, 'question')}
              </p>
            </div>
            {builder.isDirty && <span className="text-warning text-xs">Unsaved changes</span>}
            <Button disabled={!builder.isDirty || isSaving} onClick={manager.save}>
              {isSaving ? 'Saving...' : 'Save'}
            </Button>
          </div>
          <DailyLogQuestionList
            key={active.id}
            builder={builder}
            mode="template"
            library={manager.library}
            orgId={orgId}
          />
        </Card>
      ) : (
        <Card>
          <EmptyState
            icon={<ClipboardList />}
            title="No templates yet."
            description="Create your first daily log template."
            action={builder.canEdit ? { label: 'Create Template', onClick: () => manager.create() } : undefined}
          />
        </Card>
      )}

      <DailyDataLayoutTemplates orgId={orgId} />

      <DailyLogAssignDialog {...assigning.props} orgId={orgId} templateId={active?.id} />
      <ConfirmDialog
        {...deleting.props}
        title={`Delete Template "${deleting.subject?.name}"`}
        description={`This will permanently delete this daily log template. Clients currently using it will keep their existing configuration.${isForNewClients ? ' New clients get it now, and then none: choose another one in the settings.' : ''}`}
        confirmLabel="Delete"
        destructive
        onConfirm={() => manager.remove(deleting.subject!)}
      />
      {dialog}
    </div>
  )
}

interface TemplateTabProps {
  template: DailyLogTemplate
  /**
   * The whole manager is passed, so that a tab can read the active template, the renaming state
   * and the right to edit, and can rename or change the default without a callback.
   */
  manager: DailyLogTemplateManagement
  onSelect: () => void
  /**
   * This and the next callback come from the parent because they may first have to ask about
   * unsaved edits.
   */
  onDuplicate: () => void
  onAssign: () => void
  /**
   * Only opens the question; the template is removed once that is confirmed.
   */
  onDelete: () => void
}

function TemplateTab({ template, manager, onSelect, onDuplicate, onAssign, onDelete }: TemplateTabProps) {
  const { id, name, is_default } = template
  const isActive = id === manager.active?.id
  // The input takes the place of the whole tab, so the template can be neither selected nor
  // reached through its menu while its name is being edited.
  if (manager.renaming.id === id) {
    return (
      <InlineRenameInput
        value={name}
        {...manager.renaming.field}
        placeholder="Template name"
        className="h-9 w-56 touch:h-11 text-sm"
      />
    )
  }
  // The tab and its menu are separate buttons side by side in one frame. Without the right to
  // edit, the menu is left out and the tab can still be selected to view its questions.
  return (
    <span
      data-item
      className={cn(
        'inline-flex min-w-0 items-center rounded-control border bg-card',
        isActive && 'border-primary/50 bg-primary/5',
      )}
    >
      <button
        type="button"
        aria-pressed={isActive}
        title={templateQuestionSummary(template, manager.libraryKeys)}
        onClick={onSelect}
        className="wrap-anywhere flex min-h-8.5 items-center gap-1.5 rounded-control py-1 pr-1 pl-3 text-left font-medium text-dense touch:min-h-11"
      >
        {is_default && <Star className="size-3.5 shrink-0 fill-current text-warning" aria-label="Default" />}
        {name}
      </button>
      {manager.builder.canEdit && (
        <ActionsMenu
          itemName={name}
          actions={[
            { label: 'Rename', icon: <Pencil />, opensField: true, onClick: () => manager.renaming.start(id) },
            { label: 'Duplicate', icon: <Copy />, onClick: onDuplicate },
            { label: 'Assign to Clients', icon: <UserPlus />, onClick: onAssign },
            {
              label: is_default ? 'Remove Default' : 'Make Default',
              icon: is_default ? <StarOff /> : <Star />,
              // Both labels lead to the same call: the whole template is handed over, and which
              // way to switch is left to the manager.
              onClick: () => manager.toggleDefault(template),
            },
            { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: onDelete },
          ]}
        />
      )}
    </span>
  )
}
