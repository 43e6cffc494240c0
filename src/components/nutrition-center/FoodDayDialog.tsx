import { InPreparation } from '@/components/core/InPreparation'
import { Dialog, DialogContent } from '@/components/ui/Dialog'

interface Props {
  clientId: string
  /** "yyyy-MM-dd" */
  day: string
  open: boolean
  onOpenChange: (open: boolean) => void
}

export function FoodDayDialog({ open, onOpenChange }: Props) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent>
        <InPreparation title="Food log" />
      </DialogContent>
    </Dialog>
  )
}
