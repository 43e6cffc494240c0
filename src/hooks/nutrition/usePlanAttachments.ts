/*
 * Checks and uploads the files attached to a plan, and uploads pictures for its text on their own.
 * Accepted files go up side by side and join the attachments in one change when the last has
 * arrived. That change is applied to the content as it is by then, read through a ref, and handed
 * to the host, which owns it. Only the uploading flag is kept here.
 */
import { useState } from 'react'
import { flushSync } from 'react-dom'
import { useOrgId } from '@/hooks/core/useOrgId'
import { holdSaves } from '@/hooks/editing/pendingText'
import { useUndoToast } from '@/hooks/editing/useUndoToast'
import { asShownPicture } from '@/hooks/media/shownPicture'
import { toast } from '@/hooks/toast'
import { useLatest } from '@/hooks/useLatest'
import { newId } from '@/lib/base/ids'
import { pluralize } from '@/lib/base/text'
import { Refusal, reportFailure } from '@/lib/core/failures'
import { uploadMedia } from '@/lib/media/api'
import {
  ATTACHMENT_TYPES,
  MAX_ATTACHMENT_BYTES,
  MAX_ATTACHMENT_MB,
  type PlanAttachment,
} from '@/lib/nutrition/planContent'
import { checkAttachments } from '@/lib/nutrition/writtenPlan'

/** Uploads the files of a plan and the pictures in its text. */
export function usePlanAttachments<Content extends { attachments: PlanAttachment[] }>(
  content: Content,
  onContentChange: (content: Content) => void,
  check = checkAttachments,
) {
  const orgId = useOrgId()
  const [isUploading, setIsUploading] = useState(false)
  // By the end of an upload the text may be another one.
  const latest = useLatest({ content, onContentChange })
  const offerUndo = useUndoToast()

  function change(changed: (attachments: PlanAttachment[]) => PlanAttachment[]) {
    const { content, onContentChange } = latest.current
    onContentChange({ ...content, attachments: changed(content.attachments) })
  }

  async function upload(files: File[]) {
    // One failed upload rejects the whole batch, so none of its files is attached.
    const uploaded = await Promise.all(files.map((file) => uploadAttachment(file, orgId)))
    // The change is rendered before this promise settles, so whoever waits for the upload finds
    // the attachments in place.
    flushSync(() => change((attachments) => [...attachments, ...uploaded]))
  }

  /** The file itself stays stored: the change may be taken back, and copies and earlier versions of the plan show it too. */
  function removeFile(file: PlanAttachment) {
    const position = content.attachments.indexOf(file)
    change((attachments) => attachments.filter(({ id }) => id !== file.id))
    // Undo works on the newest list as well: a file removed from index 1 goes back to index 1, and
    // to the end if the list has become shorter than that.
    offerUndo(`Removed ${file.name}`, () => change((attachments) => attachments.toSpliced(position, 0, file)))
  }

  async function addFiles(files: File[]) {
    // Refused files don't hold up the others: each refusal gets its own toast and the accepted
    // ones go on.
    const { accepted, refusals } = check(files, content.attachments.length)
    for (const refusal of refusals) toast.error(refusal)
    if (accepted.length === 0) return
    setIsUploading(true)
    const uploading = upload(accepted)
    // Saving or leaving meanwhile would lose them.
    holdSaves(uploading)
    try {
      await uploading
      toast.success(`${pluralize(accepted.length, 'file')} uploaded`)
    } catch (error) {
      reportFailure(error, { failed: 'Failed to upload files' })
    } finally {
      setIsUploading(false)
    }
  }

  async function uploadImage(file: File): Promise<string> {
    // Unlike addFiles, this shows no message itself: the caller gets the refusal or the failed
    // upload as a rejected promise.
    if (file.size > MAX_ATTACHMENT_BYTES) throw new Refusal(`Image too large (max ${MAX_ATTACHMENT_MB}MB)`)
    return (await uploadMedia(await asShownPicture(file), 'nutrition', orgId)).url
  }

  return { isUploading, addFiles, removeFile, uploadImage }
}

async function uploadAttachment(chosen: File, orgId: string): Promise<PlanAttachment> {
  // The check passed to the hook has to refuse every type that this table lacks, as nothing tests
  // for it here.
  const type = ATTACHMENT_TYPES[chosen.type]!
  const file = type === 'image' ? await asShownPicture(chosen) : chosen
  // What is sent also gives the name and size below: for a picture that is the result of
  // asShownPicture, not the chosen file.
  const { url, path } = await uploadMedia(file, 'nutrition', orgId)
  return {
    id: newId(),
    name: file.name,
    type,
    url,
    path,
    size: file.size,
    uploadedAt: new Date().toISOString(),
  }
}
