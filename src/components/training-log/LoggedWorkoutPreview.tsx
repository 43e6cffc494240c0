import { InPreparation } from '@/components/core/InPreparation'
import { Dialog, DialogContent } from '@/components/ui/Dialog'
import type { WorkoutEvent } from '@/lib/client-training/calendarEvents'

interface Props {
  clientId: string
  event: WorkoutEvent
  onClose: () => void
}

export function LoggedWorkoutPreview({ onClose }: Props) {
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <InPreparation title="Logged workout" />
      </DialogContent>
    </Dialog>
  )
}
