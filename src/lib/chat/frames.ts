import { isValid, parseISO } from 'date-fns'
import { formatDayLabel } from '@/lib/base/dayLabel'
import type { ChatMessage } from './records'

/** What a message frames, in the fields that its kind has. */
interface FrameContent {
  workout_name?: string | null
  /** "yyyy-MM-dd" */
  date?: string | null
  day?: string | null
  /** "ok" or another word; none for a comment without a verdict. */
  verdict?: string | null
}

export const frameContent = ({ frame_json }: Pick<ChatMessage, 'frame_json'>) => (frame_json ?? {}) as FrameContent

/** "Tue 3 Mar"; what is no date stays as it is. */
export function formatFrameDay(day: string | null | undefined): string {
  if (!day) return ''
  const date = parseISO(day)
  return isValid(date) ? formatDayLabel(date) : day
}

/** "Comment on your workout · Push day · Tue 3 Mar" */
export function frameTitle(message: Pick<ChatMessage, 'frame_kind' | 'frame_json'>): string {
  const { workout_name, date, day } = frameContent(message)
  const parts =
    message.frame_kind === 'workout_comment'
      ? ['Comment on your workout', workout_name, formatFrameDay(date)]
      : ['Coach review of your food', formatFrameDay(day)]
  return parts.filter(Boolean).join(' · ')
}
