import { HeartPulse, MessageSquare } from 'lucide-react'
import { PreviewFrameDialog } from '@/components/ui/PreviewFrameDialog'
import { formatLongDate } from '@/lib/base/dayLabel'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'

interface Props {
  activity: ScheduledActivity
  onClose: () => void
}

/** A planned message or a cardio note, to read. */
export function TextActivityPreview({ activity, onClose }: Props) {
  const isMessage = activity.activity_type === 'auto_message'
  const config = activity.config_json as { body?: unknown; note_text?: unknown } | null
  const text = String((isMessage ? config?.body : config?.note_text) ?? '').trim()
  const status =
    activity.status === 'completed' ? (isMessage ? 'Sent' : 'Done') : activity.status === 'skipped' ? 'Skipped' : null
  return (
    <PreviewFrameDialog
      title={isMessage ? 'Message' : 'Cardio'}
      subtitle={[formatLongDate(activity.scheduled_date), status].filter(Boolean).join(' · ')}
      icon={isMessage ? <MessageSquare /> : <HeartPulse />}
      onClose={onClose}
    >
      {text ? (
        <p className="wrap-anywhere whitespace-pre-wrap">{text}</p>
      ) : (
        <p className="text-muted-foreground">No text.</p>
      )}
    </PreviewFrameDialog>
  )
}
