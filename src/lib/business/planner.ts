import { addMonths, eachDayOfInterval, endOfMonth, format, startOfMonth, startOfWeek } from 'date-fns'
import { subtractMonths, subtractWeeks, toIsoDate } from '@/lib/base/dates'
import { newMarketingId, type PostSlot } from './marketing'

export type PlannerView = 'week' | 'month'

const addWeeks = (date: Date, weeks: number) => subtractWeeks(date, -weeks)

/** The days from Monday to Sunday, or those of the month. */
export function shownDays(view: PlannerView, anchor: Date): Date[] {
  if (view === 'month') return eachDayOfInterval({ start: startOfMonth(anchor), end: endOfMonth(anchor) })
  const monday = startOfWeek(anchor, { weekStartsOn: 1 })
  return Array.from(
    { length: 7 },
    (_, day) => new Date(monday.getFullYear(), monday.getMonth(), monday.getDate() + day),
  )
}

/** Empty cells that put the 1st below its weekday. */
export const blankDaysBefore = (anchor: Date) => (startOfMonth(anchor).getDay() + 6) % 7

/** The same day in the period before (-1) or after (1); in a shorter month its last. */
export function moveAnchor(view: PlannerView, anchor: Date, by: 1 | -1): Date {
  if (view === 'week') return addWeeks(anchor, by)
  return by > 0 ? addMonths(anchor, 1) : subtractMonths(anchor, 1)
}

/** "Mar 3 - Mar 9, 2025" and "March 2025"; shorter on a phone: "Mar 3 - 9", "Mar 2025". */
export function periodLabel(view: PlannerView, anchor: Date, isPhone: boolean): string {
  if (view === 'month') return format(anchor, isPhone ? 'MMM yyyy' : 'MMMM yyyy')
  const days = shownDays('week', anchor)
  const [first, last] = [days[0]!, days[6]!]
  const isOneMonth = first.getMonth() === last.getMonth()
  return `${format(first, 'MMM d')} - ${format(last, !isPhone ? 'MMM d, yyyy' : isOneMonth ? 'd' : 'MMM d')}`
}

/** A draft for today, as the other marketing pages send it to the planner. */
export const draftSlot = (
  fields: Pick<PostSlot, 'title' | 'platform' | 'format' | 'pillarId'> & Partial<PostSlot>,
): PostSlot => ({
  id: newMarketingId('ps'),
  date: toIsoDate(new Date()),
  status: 'draft',
  linkedIdeaId: null,
  createdAt: new Date().toISOString(),
  ...fields,
})
