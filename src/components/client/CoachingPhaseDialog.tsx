/*
 * Shows one client's phase list in a dialog with its own title bar. The props that aren't the
 * dialog's own, the client and organization ids, go on to the list as they are.
 */
import { Flag } from 'lucide-react'
import { PhaseList } from '@/components/goals/PhaseList'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { resetOnClose } from '@/components/ui/resetOnClose'
import type { DialogProps } from '@/hooks/useDialog'

interface CoachingPhaseDialogProps extends DialogProps {
  clientId: string
  orgId: string
  onNewPhase: () => void
}

/** A client's phases, to start, change and end. */
export const CoachingPhaseDialog = resetOnClose(function PhaseDialog({
  open,
  onOpenChange,
  onNewPhase,
  ...person
}: CoachingPhaseDialogProps) {
  function handleNewPhase() {
    // Closing comes before telling the caller, so whatever onNewPhase opens is asked for after
    // this dialog was told to close.
    onOpenChange(false)
    onNewPhase()
  }
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent hideClose aria-describedby={undefined} className={BARRED_DIALOG_CLASS}>
        <DialogBar icon={<Flag />} title="Coaching Phase" />
        <div className="min-h-0 overflow-y-auto p-5 phone:p-4">
          <PhaseList {...person} onNewPhase={handleNewPhase} />
        </div>
      </DialogContent>
    </Dialog>
  )
})
