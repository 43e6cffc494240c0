/*
 * Collects a picture for each pose and uploads them, one by one, to a client's day. `photos`,
 * keyed by pose id, is the shared state: the slots fill it, and the upload notes in it how far
 * each picture has come, so that a second try can resume. For each picture the file goes up first
 * and the entry that points to it follows. A scheduled activity is marked completed after the last
 * one.
 */
import { useMutation } from '@tanstack/react-query'
import { Camera, Check, ImagePlus } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { FormDialog } from '@/components/ui/FormDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Skeleton } from '@/components/ui/Skeleton'
import { usePoseLibrary } from '@/hooks/forms/usePoseLibrary'
import { asShownPicture } from '@/hooks/media/shownPicture'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import { updateScheduledActivity } from '@/lib/client-training/activities/api'
import { scheduledActivitiesChanged } from '@/lib/client-training/activities/cache'
import type { Pose } from '@/lib/forms/library/poses'
import { uploadMedia } from '@/lib/media/api'
import { createClientMediaEntry } from '@/lib/progress/api'
import { progressPhotosChanged } from '@/lib/progress/cache'

export interface ProgressPhotoUploadDialogProps extends DialogProps {
  clientId: string
  orgId: string
  /** The day that the photos belong to. */
  date: IsoDay
  /** The scheduled activity that asked for them; it is done once all are uploaded. */
  activityId?: string | null
  /** The poses to ask for; the first of the platform's when left out. */
  poseIds?: readonly string[]
  /**
   * Called only when the whole upload has succeeded, after the success toast.
   */
  onSaved?: () => void
}

const USUAL_POSES = 6

/**
 * Grows in steps: `file` when chosen, `url` when the file is uploaded, `isStored` when its entry
 * exists.
 */
interface Photo {
  file: File
  url?: string
  isStored?: boolean
}

/** One photo for each pose of a day. */
export const ProgressPhotoUploadDialog = resetOnClose(function ProgressPhotoUploadDialog({
  clientId,
  orgId,
  date,
  activityId = null,
  poseIds,
  onSaved,
  ...dialog
}: ProgressPhotoUploadDialogProps) {
  const { poses, systemPoses, isLoading, error, refetch } = usePoseLibrary(orgId)
  // Keeps the library's order, not that of `poseIds`, and drops ids that the library lacks.
  const asked = poses.filter(({ id }) => poseIds?.includes(id))
  // The fallback also applies when `poseIds` is given but none of them is found.
  const slots = asked.length > 0 ? asked : systemPoses.slice(0, USUAL_POSES)
  const [photos, setPhotos] = useState<Record<string, Photo>>({})
  // Follows the order of the slots and skips empty ones. Pictures already stored stay in, so the
  // counts on the button and in the toast include them.
  const chosen = slots.flatMap(({ id }) => (photos[id] ? [{ poseId: id, photo: photos[id] }] : []))

  // Replaces the whole entry, which drops the former picture's `url`; kept, it would be stored for
  // the new file. `undefined` empties the slot.
  const choose = (poseId: string, file: File | undefined) =>
    setPhotos(({ [poseId]: _, ...others }) => (file ? { ...others, [poseId]: { file } } : others))

  const upload = useMutation({
    meta: { title: 'Error', failed: 'Failed to upload photos' },
    // One after another. A second try goes on where the first one broke off.
    mutationFn: async () => {
      for (const { poseId, photo } of chosen) {
        // Stored in an earlier try; going on would create a second entry for the same picture.
        if (photo.isStored) continue
        // Builds on `last`, as the `photos` of this closure is out of date after the first update.
        const note = (changes: Partial<Photo>) =>
          setPhotos((last) => ({ ...last, [poseId]: { ...last[poseId]!, ...changes } }))
        // A `url` from an earlier try means that only the entry is lacking. Say the second of
        // three pictures fails at its entry: the next try skips the first, reuses the second's
        // address and uploads just the third.
        const url = photo.url ?? (await uploadMedia(await asShownPicture(photo.file), 'progress', orgId)).url
        // Noted before the entry is created, so a failure there doesn't cost another upload.
        note({ url })
        await createClientMediaEntry({
          client_id: clientId,
          org_id: orgId,
          pose_id: poseId,
          recorded_date: date,
          storage_path: url,
          media_type: 'photo',
          source_type: 'scheduled_photo',
          source_id: activityId,
        })
        note({ isStored: true })
      }
      // Reached only if no picture failed. It waits for the chosen ones, not for every slot: two
      // filled out of six are enough. Should this call fail, a second try skips all stored
      // pictures and comes straight back here.
      if (activityId) await updateScheduledActivity(activityId, { status: 'completed' })
    },
    // Runs after a failure too, since some pictures may be stored by then. The returned promise
    // keeps the mutation pending until both are through.
    onSettled: () => Promise.all([progressPhotosChanged(clientId), scheduledActivitiesChanged()]),
  })

  async function handleSubmit() {
    if (chosen.length === 0) {
      toast.info('No photos', { description: 'Upload at least one photo' })
      return false
    }
    // Rejects when the upload fails, so the toast and `onSaved` are skipped and the error passes
    // on to the caller.
    await upload.mutateAsync()
    toast.success(`${chosen.length} photo(s) uploaded`)
    onSaved?.()
  }

  return (
    <FormDialog
      {...dialog}
      icon={<Camera />}
      title={`Progress Photos · ${date}`}
      isDirty={chosen.some(({ photo }) => !photo.isStored)}
      canSubmit={chosen.length > 0}
      right={null}
      onSubmit={handleSubmit}
      submitLabel={chosen.length > 0 ? `Upload (${chosen.length})` : 'Upload'}
    >
      {error && poses.length === 0 && <LoadFailed what="The poses" error={error} onRetry={refetch} />}
      {isLoading && <Skeleton className="h-64" />}
      <div className="grid grid-cols-2 gap-3 sm:grid-cols-3">
        {slots.map((pose) => (
          <PhotoSlot key={pose.id} pose={pose} photo={photos[pose.id]} onChoose={(file) => choose(pose.id, file)} />
        ))}
      </div>
    </FormDialog>
  )
})

interface PhotoSlotProps {
  pose: Pose
  photo: Photo | undefined
  onChoose: (file: File | undefined) => void
}

/**
 * A stored picture locks its slot; one that is merely chosen can still be replaced.
 */
function PhotoSlot({ pose, photo, onChoose }: PhotoSlotProps) {
  const picture = usePreview(photo?.file)
  const chooser = useRef<HTMLInputElement>(null)
  return (
    <div className="relative">
      <button
        type="button"
        disabled={photo?.isStored}
        onClick={() => chooser.current?.click()}
        className="flex aspect-3/4 w-full flex-col items-center justify-center gap-2 overflow-hidden rounded-card border border-input border-dashed bg-muted/40 text-muted-foreground hover:bg-accent/60"
      >
        {picture ? (
          <img src={picture} alt="" className="min-h-0 w-full flex-1 object-cover" />
        ) : (
          <ImagePlus className="size-6" aria-hidden />
        )}
        <span className="wrap-anywhere px-2 pb-1.5 text-xs">{pose.name}</span>
      </button>
      {photo?.isStored && (
        <span className="absolute top-1.5 right-1.5 flex size-6 items-center justify-center rounded-full bg-success text-background">
          <Check className="size-4" aria-label="Uploaded" />
        </span>
      )}
      <input
        ref={chooser}
        type="file"
        accept="image/*"
        hidden
        aria-label={`Photo: ${pose.name}`}
        onChange={(event) => {
          onChoose(event.target.files?.[0])
          // Lets the same file be chosen again, which would otherwise fire no change event.
          event.target.value = ''
        }}
      />
    </div>
  )
}

/** A chosen picture as an address that lives as long as it is shown. */
function usePreview(file: File | undefined): string | null {
  const [url, setUrl] = useState<string | null>(null)
  // An object URL keeps its file in memory until revoked, so the cleanup runs for each new file
  // and on unmount. It also clears the state, so that the image doesn't keep pointing to a revoked
  // address.
  useEffect(() => {
    if (!file) return
    const made = URL.createObjectURL(file)
    setUrl(made)
    return () => {
      URL.revokeObjectURL(made)
      setUrl(null)
    }
  }, [file])
  return url
}
