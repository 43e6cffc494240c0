/*
 * Puts the progress chart of one exercise into a dialog: the parent holds the open state, the bar
 * carries the name, and the chart scrolls below it with its own title hidden.
 */
import { TrendingUp } from 'lucide-react'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { ExerciseProgressChart } from './ExerciseProgressChart'

interface ExerciseProgressDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  clientId: string
  exerciseId: string
  exerciseName: string
}

/**
 * `exercise` gathers the remaining props, `clientId` and `exerciseId`; the name is taken out
 * because the bar needs it as well.
 */
export const ExerciseProgressDialog = ({
  open,
  onOpenChange,
  exerciseName,
  ...exercise
}: ExerciseProgressDialogProps) => (
  <Dialog open={open} onOpenChange={onOpenChange}>
    <DialogContent
      hideClose
      aria-describedby={undefined}
      className={`${BARRED_DIALOG_CLASS} max-h-[92dvh] max-w-5xl ${PHONE_SCREEN_DIALOG_CLASS}`}
    >
      <DialogBar icon={<TrendingUp />} title={exerciseName} />
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-5 phone:p-4">
        <ExerciseProgressChart {...exercise} exerciseName={exerciseName} hideTitle />
      </div>
    </DialogContent>
  </Dialog>
)
