import { format } from 'date-fns'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import type { CalendarGaps } from './records'

/** Whether the plan's calendar lacks something that its program holds. */
export const hasCalendarGaps = (gaps: CalendarGaps | null | undefined): boolean =>
  Boolean(gaps?.empty_weeks.length || gaps?.new_workouts.length)

/** A key for every single gap, so that a new one can be told from those known before an edit. */
export function calendarGapKeys(gaps: CalendarGaps | null | undefined): Set<string> {
  const weeks = (gaps?.empty_weeks ?? []).flatMap(({ block_id, from_week, to_week }) =>
    Array.from({ length: Math.max(to_week - from_week + 1, 0) }, (_, index) => `w:${block_id}:${from_week + index}`),
  )
  return new Set([...weeks, ...(gaps?.new_workouts ?? []).map(({ id }) => `n:${id}`)])
}

/** "week 3", "weeks 3-5" */
export const weekSpanLabel = (from: number, to: number) => (from === to ? `week ${from}` : `weeks ${from}-${to}`)

/** "3 Mar - 16 Mar" */
export const dateSpanLabel = (from: IsoDay, to: IsoDay) =>
  [from, to].map((day) => format(fromIsoDate(day), 'd MMM')).join(' - ')

/** "Base: weeks 2-3, Peak: week 1" */
export const emptyWeeksSummary = ({ empty_weeks }: Pick<CalendarGaps, 'empty_weeks'>) =>
  empty_weeks.map((span) => `${span.block_name}: ${weekSpanLabel(span.from_week, span.to_week)}`).join(', ')
