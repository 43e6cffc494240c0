/*
 * Lists what can be done with the plan open on a phone: rename it, edit its texts, duplicate it,
 * switch it between active and past, or delete it. Title, count and text previews come from the
 * draft, so they include unsaved edits, while the panel's actions are given the plan itself.
 * Except for renaming, a row first closes this sheet and then acts. Deleting only opens
 * DeletePlanQuestion, and panel.remove waits for its answer.
 */
import { Copy, NotebookText, PowerOff, RotateCcw, Text, Trash2 } from 'lucide-react'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRenameRow } from '@/components/ui/phone/SheetRenameRow'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import type { SupplementsPanel } from '@/hooks/client-nutrition/useSupplementsPanel'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { isBlankSupplementItem, type SupplementItem, type SupplementPlan } from '@/lib/meals/supplements'
import { DeletePlanQuestion } from './DeletePlanQuestion'
import type { SupplementPlanText } from './SupplementTextSheet'

interface SupplementPlanActionsSheetProps extends DialogProps {
  panel: SupplementsPanel
  plan: SupplementPlan
  /** The plan as it is edited. */
  draft: { name: string; description: string; notes: string; items: SupplementItem[] }
  /**
   * Changes the name in the caller's draft; nothing is stored by this call.
   */
  onRename: (name: string) => void
  onOpenText: (field: SupplementPlanText) => void
}

/** What can be done with the plan that a phone shows. */
export function SupplementPlanActionsSheet(props: SupplementPlanActionsSheetProps) {
  const { open, onOpenChange, panel, plan, draft, onRename, onOpenText } = props
  // Kept in this component and rendered beside the sheet, so the question can appear once the
  // sheet has closed.
  const deletion = useDialog()
  const name = draft.name.trim()
  // Rows left blank are not counted: three items of which one is blank read as two supplements.
  const count = draft.items.filter((item) => !isBlankSupplementItem(item)).length
  // Wraps an action for a row's onClick. The sheet is told to close before the action runs, so a
  // dialog the action opens does not have to share the screen with an open sheet. Whatever the
  // action returns is dropped, promises included.
  const closing = (act: () => unknown) => () => {
    onOpenChange(false)
    act()
  }

  return (
    <>
      <BottomSheet
        open={open}
        onOpenChange={onOpenChange}
        data-testid="supplement-plan-actions-sheet"
        title={name || 'Untitled plan'}
        subtitle={`${pluralize(count, 'supplement')} · ${plan.is_active ? 'Active' : 'Inactive'}`}
      >
        <SheetRenameRow
          row="Rename plan"
          value={draft.name}
          placeholder="Plan name"
          maxLength={300}
          testId="supplement-plan-rename-input"
          onRename={onRename}
        />
        <SheetRow
          icon={<Text />}
          label="Description"
          sublabel={draft.description.trim() || 'Add a description'}
          data-testid="supplement-plan-description"
          onClick={closing(() => onOpenText('description'))}
        />
        <SheetRow
          icon={<NotebookText />}
          label="General notes"
          sublabel={draft.notes.trim() || 'Add notes for the client'}
          data-testid="supplement-plan-notes"
          onClick={closing(() => onOpenText('notes'))}
        />
        <SheetRow icon={<Copy />} label="Duplicate" onClick={closing(() => panel.duplicate(plan))} />
        {plan.is_active ? (
          <SheetRow
            icon={<PowerOff />}
            label="Deactivate"
            sublabel="Moves it to past plans"
            onClick={closing(() => panel.deactivate(plan))}
          />
        ) : (
          <SheetRow icon={<RotateCcw />} label="Re-activate" onClick={closing(() => panel.reactivate(plan))} />
        )}
        <SheetRow icon={<Trash2 />} label="Delete" destructive onClick={closing(deletion.show)} />
      </BottomSheet>
      <DeletePlanQuestion {...deletion.props} name={name || plan.name} onConfirm={() => panel.remove(plan)} />
    </>
  )
}
