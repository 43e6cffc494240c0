import { Dialog, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import type { Tag } from '@/lib/tags/records'
import type { WorkoutSection } from '@/lib/workout/records'

export interface WorkoutPreviewDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  name: string
  sections: WorkoutSection[]
  cardio?: boolean
  estimatedMinutes?: number | null
  tags?: Pick<Tag, 'id' | 'name' | 'color'>[]
  notes?: string | null
  onEdit?: () => void
  subtitle?: string
}

export function WorkoutPreviewDialog({ open, onOpenChange, name }: WorkoutPreviewDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent aria-describedby={undefined}>
        <DialogTitle>{name}</DialogTitle>
        <p className="text-muted-foreground text-sm">The preview is being prepared.</p>
      </DialogContent>
    </Dialog>
  )
}
