import type { IsoDay } from '@/lib/base/dates'

/** A check-in that waits for the coach's review. */
export interface PendingCheckIn {
  /** The form submission. */
  id: string
  client_id: string
  client_name: string
  avatar_url: string | null
  form_name: string
  /** Since it was sent, with fractions. */
  age_hours: number
  weight?: { value: number; unit?: string; delta: number | null } | null
  sleep?: string | number | null
}

/** A client whose check-in is overdue and not sent. */
export interface MissedCheckIn {
  client_id: string
  client_name: string
  avatar_url: string | null
  form_name: string
  due_date: IsoDay
  days_late: number
  /** In the last 30 days. */
  missed_count: number
  reminded_at: string | null
}

export interface YourDaySummary {
  today: IsoDay
  checkins: {
    /** Oldest first. */
    pending: PendingCheckIn[]
    missed: MissedCheckIn[]
    week: { reviewed: number; received: number }
  }
  tasks: { due_today: number; overdue?: number }
  suggestions: { available: boolean; waiting: number }
}

export interface ReminderItem {
  client_id: string
  body: string
}

/** The parts of a coach's day, as the large view can show them alone. */
export type YourDaySection = 'checkins' | 'tasks' | 'suggestions'
