import { Dialog, DialogContent } from '@/components/ui/Dialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ProgressionsView } from './ProgressionsView'

export interface ProgressionsGridProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The program, or else the client's plan, in which the workout's values are set. */
  programId?: string
  planId?: string
  workoutSessionId: string
  workoutName: string
}

/** The whole window for one workout: its exercises beside the weeks or cycles of the program, each with its own values. */
export const ProgressionsGrid = resetOnClose(({ open, onOpenChange, ...view }: ProgressionsGridProps) => (
  <Dialog open={open} onOpenChange={onOpenChange}>
    <DialogContent
      hideClose
      data-fills-screen
      data-testid="progressions-view"
      onOpenAutoFocus={(event) => {
        event.preventDefault()
        ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
      }}
      onPointerDownOutside={(event) => event.preventDefault()}
      className="top-0 left-0 flex h-dvh max-h-none w-screen max-w-none translate-x-0 translate-y-0 flex-col gap-0 overflow-hidden rounded-none border-0 bg-background p-0 pt-(--safe-top) phone:p-0 phone:pt-(--safe-top)"
    >
      <ProgressionsView {...view} />
    </DialogContent>
  </Dialog>
))
