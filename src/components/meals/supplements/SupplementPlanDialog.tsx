/*
 * Wraps the supplement plan form in a dialog that guards unsaved changes. The form owns the draft
 * and exposes it through `guardRef`; the guard asks that ref whether anything changed, and saves
 * or discards through it. Closing is then up to the host through `onOpenChange`.
 */
import { Pill } from 'lucide-react'
import { useRef } from 'react'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { leavePage } from '@/hooks/editing/leavePage'
import { useHeldLayout } from '@/hooks/layout'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { SupplementPlanForm, type SupplementPlanFormProps, type SupplementPlanGuard } from '../SupplementPlanForm'

/**
 * `plan` also chooses the title: without one the dialog creates a plan, with one it edits it.
 */
interface SupplementPlanDialogProps
  extends DialogProps,
    Pick<SupplementPlanFormProps, 'plan' | 'onSave' | 'isSaving'> {}

/** A supplement plan to write. Every way out asks about unsaved changes; the host closes it after a save. */
export const SupplementPlanDialog = resetOnClose(function PlanDialog(props: SupplementPlanDialogProps) {
  const { open, onOpenChange, plan, onSave, isSaving } = props
  // A ref and not state, so the guard reads the form's condition at the moment of leaving, without
  // rendering the dialog on every edit. While no form is attached it is null, which counts as
  // nothing changed and as a successful save.
  const guard = useRef<SupplementPlanGuard>(null)
  useHeldLayout(open)
  // Requests to close are ignored while a save is running, so the form stays until the outcome is
  // known. The guard is mounted just while the dialog is open, so a closed one can't hold up
  // leaving the page.
  return (
    <Dialog open={open} onOpenChange={(next) => !isSaving && onOpenChange(next)}>
      {open && (
        <UnsavedChangesGuard
          when={() => guard.current?.isDirty() ?? false}
          onSave={async () => (await guard.current?.save()) ?? true}
          onDiscard={() => guard.current?.discard()}
          isSaving={isSaving}
        />
      )}
      <DialogContent
        hideClose
        aria-describedby={undefined}
        className={cn(BARRED_DIALOG_CLASS, 'max-h-[90dvh] max-w-5xl phone:h-dvh phone:max-h-none phone:w-screen')}
      >
        <DialogBar icon={<Pill />} title={plan ? 'Edit Supplement Plan' : 'Create Supplement Plan'} />
        <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-5 phone:p-4">
          <ViewOnlyNote right="can_edit_supplements" className="mb-4" />
          <SupplementPlanForm
            plan={plan}
            onSave={onSave}
            isSaving={isSaving}
            guardRef={guard}
            onCancel={() => leavePage(() => onOpenChange(false))}
          />
        </div>
      </DialogContent>
    </Dialog>
  )
})
