import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { firstNameOf } from '@/lib/base/names'
import type { MissedCheckIn } from './yourDay'

/** What a reminder starts with; the words in braces are filled in for each client. */
export const REMINDER_TEMPLATE = 'Hi {name}, your check-in was due on {date}. Could you send it today? Thanks!'

const longDate = new Intl.DateTimeFormat('en-GB', { weekday: 'long', day: 'numeric', month: 'long' })

/** "Monday 8 June". The dashboard opens with this: the platform's own format spares it a library. */
export function longDay(day: IsoDay): string {
  const parts = longDate.formatToParts(fromIsoDate(day)).filter(({ type }) => type !== 'literal')
  return parts.map(({ value }) => value).join(' ')
}

export function fillReminderTemplate(text: string, row: Pick<MissedCheckIn, 'client_name' | 'due_date'>): string {
  // As functions: a name may hold "$&", which a replacement text would expand.
  return text.replaceAll('{name}', () => firstNameOf(row.client_name)).replaceAll('{date}', () => longDay(row.due_date))
}

export const hoursSince = (timestamp: string, now = new Date()) =>
  Math.max(0, (now.getTime() - new Date(timestamp).getTime()) / 3_600_000)

/** "just now", "5 h ago", "3 days ago"; the unit is chosen before rounding. */
export function formatHoursAgo(hours: number): string {
  if (hours < 1) return 'just now'
  return hours < 48 ? `${Math.round(hours)} h ago` : `${Math.round(hours / 24)} days ago`
}
