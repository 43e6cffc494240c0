import { daysBetween, type IsoDay } from '@/lib/base/dates'

/** A dated event that matters to a client. */
export interface Milestone {
  id: string
  client_id: string
  name: string
  date: IsoDay
  note: string | null
}

export type NewMilestone = Pick<Milestone, 'name' | 'date' | 'note'>

export const byDate = (a: Pick<Milestone, 'date'>, b: Pick<Milestone, 'date'>) => a.date.localeCompare(b.date)

/** Those from today on, soonest first, and the past ones, latest first. */
export function splitMilestones<M extends Pick<Milestone, 'date'>>(milestones: M[], today: IsoDay) {
  const sorted = milestones.toSorted(byDate)
  return {
    upcoming: sorted.filter(({ date }) => date >= today),
    past: sorted.filter(({ date }) => date < today).reverse(),
  }
}

/** Weeks from one day to another, to the nearest whole one. */
export const weeksUntil = (date: IsoDay, today: IsoDay) => Math.round(daysBetween(today, date) / 7) || 0

export function relativeWeekLabel(date: IsoDay, today: IsoDay): string {
  const weeks = weeksUntil(date, today)
  if (weeks === 0) return 'this week'
  return weeks > 0 ? `in ${weeks} wk` : `${-weeks} wk ago`
}
