import { formatDistanceToNow } from 'date-fns'
import { useSyncExternalStore } from 'react'
import { formatChatTime } from '@/lib/chat/texts'

const MINUTE_MS = 60_000

function everyMinute(onChange: () => void) {
  const timer = setInterval(onChange, MINUTE_MS)
  return () => clearInterval(timer)
}
const currentMinute = () => Math.floor(Date.now() / MINUTE_MS)

interface TimeAgoProps {
  moment: string
  /** "about 14 hours ago" in place of "14 hours ago". */
  inFull?: boolean
  className?: string
}

/** "5 minutes ago", and the exact time to whoever points at it. */
export function TimeAgo({ moment, inFull = false, className }: TimeAgoProps) {
  useSyncExternalStore(everyMinute, currentMinute)
  // The server's clock may be a little ahead, and nothing was written "in less than a minute".
  const past = Math.min(Date.parse(moment), Date.now())
  const distance = formatDistanceToNow(past, { addSuffix: true })
  return (
    <time dateTime={moment} title={formatChatTime(moment)} className={className}>
      {inFull ? distance : distance.replace(/^(about|almost|over|less than) /, '')}
    </time>
  )
}
