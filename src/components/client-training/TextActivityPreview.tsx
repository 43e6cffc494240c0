/*
 * Shows a scheduled message or cardio note read-only, with its day and state in the subtitle. The
 * activity's type picks which config field holds the text, and its status, with the unsent reason
 * if there is one, picks the words after the date.
 */
import { HeartPulse, MessageSquare } from 'lucide-react'
import { PreviewFrameDialog } from '@/components/ui/PreviewFrameDialog'
import { formatLongDate } from '@/lib/base/dayLabel'
import { webLink } from '@/lib/base/links'
import type { ScheduledActivity, UnsentReason } from '@/lib/client-training/activities/records'

interface Props {
  activity: ScheduledActivity
  onClose: () => void
}

/**
 * Keyed by the whole UnsentReason union, so a reason added there does not compile until it has a
 * text here.
 */
const UNSENT: Record<UnsentReason, string> = {
  archived: 'Not sent: the client was archived',
  paused: 'Not sent: the client was paused',
  suspended: 'Not sent: the account was suspended',
  before_program: 'Not sent: the program was given later',
  late: 'Not sent: it was more than two days late',
  repeated: 'Not sent: the same message was due again',
}

/** A planned message or a cardio note, to read. */
export function TextActivityPreview({ activity, onClose }: Props) {
  // Anything that is not a message is worded and drawn as cardio, so callers should pass these two
  // types.
  const isMessage = activity.activity_type === 'auto_message'
  const { unsent_because } = activity
  const { body, note_text, attachment_url, attachment_type } = activity.config_json ?? {}
  // Trimmed first, so a text of nothing but spaces counts as none and "No text." can appear.
  const text = ((isMessage ? body : note_text) ?? '').trim()
  // The link and the image use webLink's result, not the stored address; when it gives nothing, no
  // attachment is drawn.
  const file = webLink(attachment_url)
  // A pending activity has null here, which the subtitle's filter drops, leaving the date without
  // a trailing separator.
  const statuses = {
    pending: null,
    completed: isMessage ? 'Sent' : 'Done',
    skipped: unsent_because ? UNSENT[unsent_because] : 'Skipped',
  }
  return (
    <PreviewFrameDialog
      title={isMessage ? 'Message' : 'Cardio'}
      subtitle={[formatLongDate(activity.scheduled_date), statuses[activity.status]].filter(Boolean).join(' · ')}
      icon={isMessage ? <MessageSquare /> : <HeartPulse />}
      onClose={onClose}
    >
      {text && <p className="wrap-anywhere whitespace-pre-wrap">{text}</p>}
      {!text && !file && <p className="text-muted-foreground">No text.</p>}
      {file && (
        <a href={file} target="_blank" rel="noreferrer" className="mt-3 block w-fit text-primary hover:underline">
          {attachment_type === 'image' ? (
            <img src={file} alt="Attachment" className="max-h-80 rounded-control" />
          ) : (
            'Open the attached file'
          )}
        </a>
      )}
    </PreviewFrameDialog>
  )
}
