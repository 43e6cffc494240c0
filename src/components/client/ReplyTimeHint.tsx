/*
 * Turns the AI's estimate of a client's reply time into one short line. With onPick the line is a
 * button that hands over the hour and weekday; without it, plain text. A reason, where there is
 * one, becomes its tooltip.
 */
import { Clock } from 'lucide-react'
import { Hint } from '@/components/ui/Tooltip'
import { useAiBestTime } from '@/hooks/assistant/useAiClientBrief'
import type { BestContactTime } from '@/lib/assistant/records'

/**
 * Looked up by suggested_dow, so Sunday has to stay first.
 */
const SHORT_WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']

interface ReplyTimeHintProps {
  clientId: string
  /** The hour, and the weekday from Sunday 0 where the client has a usual one. */
  onPick?: (hour: number, weekday: number | null) => void
}

/** When the client usually replies; nothing while that isn't known. */
export function ReplyTimeHint({ clientId, onPick }: ReplyTimeHintProps) {
  const { data: time } = useAiBestTime(clientId)
  // The loose comparison covers both no data and a null hour, and lets hour 0, midnight, through.
  if (time?.suggested_hour == null) return null
  const { suggested_hour, suggested_dow, reason } = time
  const look = 'inline-flex items-center gap-1.5 text-left text-muted-foreground text-xs'
  const content = (
    <>
      <Clock aria-hidden="true" className="size-3.5 shrink-0" />
      {replyTimeText(time)}
    </>
  )
  const hint = onPick ? (
    <button
      type="button"
      className={`${look} finger-margin relative rounded-control hover:text-foreground`}
      onClick={() => onPick(suggested_hour, suggested_dow)}
    >
      {content}
    </button>
  ) : (
    <span className={look}>{content}</span>
  )
  return reason ? <Hint text={reason}>{hint}</Hint> : hint
}

/** "Usually replies around 07:00, Tues (62% of 13 replies)" */
function replyTimeText({ suggested_hour, suggested_dow, confidence, samples }: BestContactTime) {
  const hour = `${String(suggested_hour).padStart(2, '0')}:00`
  // Compared with null because Sunday is 0: a falsy test would drop it.
  const weekday = suggested_dow === null ? '' : `, ${SHORT_WEEKDAYS[suggested_dow]}s`
  return `Usually replies around ${hour}${weekday} (${Math.round(confidence * 100)}% of ${samples} replies)`
}
