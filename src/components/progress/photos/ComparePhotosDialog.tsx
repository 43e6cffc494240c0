import { InPreparationDialog } from '@/components/core/InPreparationDialog'
import type { DialogProps } from '@/hooks/useDialog'
import type { ProgressPhotoSet } from '@/lib/progress/photos/photoSets'

export interface ComparePhotosDialogProps extends DialogProps {
  photoSets: ProgressPhotoSet[]
}

/** Compares a client's progress photos across dates. */
export function ComparePhotosDialog({ open, onOpenChange }: ComparePhotosDialogProps) {
  return <InPreparationDialog open={open} onOpenChange={onOpenChange} title="Compare photos" />
}
