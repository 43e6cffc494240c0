import { InPreparation } from '@/components/core/InPreparation'
import { Dialog, DialogContent } from '@/components/ui/Dialog'
import type { WorkoutEvent } from '@/lib/client-training/calendarEvents'

interface Props {
  event: WorkoutEvent
  onClose: () => void
}

export function WorkoutSessionPreview({ onClose }: Props) {
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <InPreparation title="Workout" />
      </DialogContent>
    </Dialog>
  )
}
