import { InPreparation } from '@/components/core/InPreparation'
import { Dialog, DialogContent } from '@/components/ui/Dialog'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'

interface Props {
  activity: ScheduledActivity
  onClose: () => void
}

export function TextActivityPreview({ onClose }: Props) {
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <InPreparation title="Message" />
      </DialogContent>
    </Dialog>
  )
}
