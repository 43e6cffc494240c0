import { InPreparationDialog } from '@/components/core/InPreparationDialog'
import type { ProgressPhotoSet } from '@/hooks/progress/useProgressPhotos'
import type { DialogProps } from '@/hooks/useDialog'

export interface ComparePhotosDialogProps extends DialogProps {
  photoSets: ProgressPhotoSet[]
}

/** Compares a client's progress photos across dates. */
export function ComparePhotosDialog({ open, onOpenChange }: ComparePhotosDialogProps) {
  return <InPreparationDialog open={open} onOpenChange={onOpenChange} title="Compare photos" />
}
