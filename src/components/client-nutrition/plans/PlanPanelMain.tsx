/*
 * Shows the selected plan under a header with its name, state and actions, and below that either
 * the editor or the history. The panel decides which of the two is on view, and the switch in the
 * header changes it through panel.setView. The editor appears once there is a draft; until then
 * PlanLoading shows a spinner or the load error with a way to retry. Saving, renaming and
 * restoring all go through the panel, so nothing here keeps plan data of its own.
 */
import { Save } from 'lucide-react'
import type { ReactNode } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Spinner } from '@/components/ui/Spinner'
import type { ClientPlanEditor } from '@/hooks/client-nutrition/useClientPlanEditor'
import { usePlanDayGoal } from '@/hooks/client-nutrition/usePlanDayGoal'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import { useRenaming } from '@/hooks/editing/useRenaming'
import { useLaptopLayout } from '@/hooks/layout'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import { planTypeLabel } from '@/lib/client-nutrition/planTexts'
import { NutritionGoalChip } from '../NutritionGoalChip'
import { ClientPlanContentEditor } from './ClientPlanContentEditor'
import { PlanHistoryList } from './PlanHistoryList'
import { planHeaderActions } from './planActions'

/**
 * Shared with PanelHeader, which takes the same three props and is the one that places the leading
 * element.
 */
interface PlanPanelMainProps {
  panel: PlanPanel
  plan: ClientNutritionPlan
  /** Stands before the plan's name. */
  leading?: ReactNode
}

/** The plan on view: its editor, or its history. */
export function PlanPanelMain({ panel, plan, leading }: PlanPanelMainProps) {
  // The history is passed a retry only if loading failed and there is no data. When a later
  // refresh fails, the versions already loaded stay on screen instead of giving way to an error.
  const { view, editing, versions } = panel
  const { draft } = editing
  // Header and editor are keyed by the plan, so a switch to another plan builds both anew: a
  // rename in progress ends, and the editor starts scrolled to the top. The two are siblings and
  // React needs distinct keys among them, hence the word "editor" before the id in the second one.
  return (
    <section aria-label={plan.name} className="flex min-h-0 min-w-0 flex-1 flex-col">
      <PanelHeader key={plan.id} panel={panel} plan={plan} leading={leading} />
      {view === 'history' ? (
        <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-4">
          <PlanHistoryList
            snapshots={versions.data}
            isLoading={versions.isPending}
            onRetry={versions.isError && !versions.data ? versions.refetch : undefined}
            onRestore={panel.restoreVersion}
          />
        </div>
      ) : (
        <div key={`editor ${plan.id}`} className="min-h-0 flex-1 overflow-y-auto overscroll-contain">
          {draft ? (
            <ClientPlanContentEditor plan={plan} editing={editing} firstDayId={panel.firstDayId} />
          ) : (
            <PlanLoading editor={editing.editor} />
          )}
        </div>
      )}
    </section>
  )
}

/** In the place of a plan's editor until there is something to edit. */
export const PlanLoading = ({ editor }: Pick<ClientPlanEditor, 'editor'>) =>
  editor.loadError == null ? (
    <div className="flex justify-center py-16">
      <Spinner label="Loading plan" className="size-6" />
    </div>
  ) : (
    <LoadFailed what="This plan" error={editor.loadError} onRetry={editor.reload} />
  )

/**
 * Besides the name it holds the controls that must be there in both views. Save is left out for a
 * draft of type "none". While there is no draft yet the button is shown but disabled, because a
 * missing type is not equal to "none"; it is also disabled when the panel does not allow editing.
 */
function PanelHeader({ panel, plan, leading }: PlanPanelMainProps) {
  const { view, editing, versions } = panel
  // The first argument, the id, is ignored because this header belongs to a single plan. While
  // renaming.id is set the input takes the place of the title button, and start is what sets it
  // when the name is clicked.
  const renaming = useRenaming((_, name, seen) => panel.rename(plan, name, seen), 'can_edit_nutrition')
  const isLaptop = useLaptopLayout()
  // Compared by reference with the client's general goal. If it is the same object the chip gets
  // null, and it gets this plan's goal only when that differs. The chip itself is drawn in the
  // laptop layout alone.
  const goal = usePlanDayGoal(panel, plan)
  // Zero while the versions are not loaded, and the label then reads just "History" rather than
  // "History (0)". With three versions it becomes "History (3)".
  const count = versions.data?.length ?? 0
  return (
    <header className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-2 border-border border-b px-3 py-2 phone:contents">
      {leading}
      <div className="flex min-w-0 flex-1 basis-48 flex-wrap items-center gap-x-2 gap-y-1 phone:flex-none">
        {renaming.id ? (
          <InlineRenameInput
            value={plan.name}
            {...renaming.field}
            label="Plan name"
            className="max-w-96 font-semibold"
          />
        ) : (
          <h2 className="font-semibold text-roomy">
            <button
              type="button"
              title="Rename"
              onClick={() => renaming.start(plan.id)}
              className="wrap-anywhere -ml-1.5 min-h-9 rounded-control px-1.5 text-left hover:bg-accent/60 touch:min-h-11"
            >
              {plan.name}
            </button>
          </h2>
        )}
        <span className="flex gap-2">
          <Badge>{planTypeLabel(plan.plan_type)}</Badge>
          <Badge variant={plan.status === 'active' ? 'success' : 'neutral'} className="capitalize">
            {panel.stateOf(plan)}
          </Badge>
        </span>
        {isLaptop && <NutritionGoalChip clientId={panel.clientId} onSomeDays={goal === panel.goal ? null : goal} />}
      </div>
      {/* On a phone the way to save stays in reach of a long text. */}
      <div className="flex flex-wrap items-center gap-2 phone:sticky phone:top-[calc(var(--client-bar-h,3.3rem)-0.5rem)] phone:z-10 phone:-mx-1 phone:bg-background phone:px-1 phone:py-2">
        <SegmentedChoice
          aria-label="View"
          value={view}
          options={[
            { value: 'editor', label: 'Editor' },
            { value: 'history', label: count > 0 ? `History (${count})` : 'History' },
          ]}
          onChange={panel.setView}
        />
        {editing.draft?.type !== 'none' && (
          <Button
            busy={panel.isBusy}
            disabled={!editing.draft || !panel.canEdit}
            onClick={() => void editing.savePlan()}
          >
            <Save />
            Save
          </Button>
        )}
        <ActionsMenu itemName={plan.name} triggerLabel="Plan actions" actions={planHeaderActions(panel, plan)} />
      </div>
    </header>
  )
}
