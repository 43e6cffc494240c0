/*
 * Asks before a scheduled activity is removed, and whether its photos go with it. The tick is
 * local state, joined to the activity as `withPhotos` when the removal is confirmed.
 */
import { useState } from 'react'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { TickRow } from '@/components/ui/TickRow'
import type { useDeleteActivity } from '@/hooks/client-training/useActivities'
import type { DialogProps } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'

interface RemovePhotosDialogProps extends DialogProps {
  activity: ScheduledActivity
  photoCount: number
  /**
   * The parent's mutation, handed in rather than created here. Its type is derived from the hook,
   * so the two can't drift apart.
   */
  removing: ReturnType<typeof useDeleteActivity>
}

/** Before a day of photos is taken off the calendar: they may have been meant for another client, or another day. */
export const RemovePhotosDialog = resetOnClose(function RemovePhotosDialog({
  activity,
  photoCount,
  removing,
  ...dialog
}: RemovePhotosDialogProps) {
  // Starts unticked, so confirming straight away asks for the entry alone to be removed.
  const [withPhotos, setWithPhotos] = useState(false)
  return (
    <ConfirmDialog
      {...dialog}
      title="Remove this entry?"
      description="Its photos stay with the client unless you tick them."
      confirmLabel="Remove"
      onConfirm={() => removing.mutateAsync({ ...activity, withPhotos })}
    >
      <TickRow checked={withPhotos} onToggle={() => setWithPhotos(!withPhotos)}>
        Also delete its {pluralize(photoCount, 'photo')}?
      </TickRow>
    </ConfirmDialog>
  )
})
