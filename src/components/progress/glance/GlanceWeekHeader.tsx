/*
 * Shows the week's range and steps seven days back or forward, handing the new start to the
 * caller, which owns the week on show.
 */
import { WeekControl } from '@/components/ui/WeekControl'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import type { WeekGlance } from '@/lib/progress/glance/week'
import { formatDateRange } from '@/lib/training-log/weeks'

interface GlanceWeekHeaderProps {
  data: WeekGlance
  /** Gets the first day of the week to show. */
  onWeek: (week: IsoDay) => void
}

/**
 * ISO days sort as text in date order, so plain comparisons keep the steps within the bounds.
 */
export const GlanceWeekHeader = ({ data: { week, bounds }, onWeek }: GlanceWeekHeaderProps) => (
  <WeekControl
    title={formatDateRange(week.start, week.end)}
    subtitle={week.label}
    canPrev={week.start > bounds.first}
    canNext={week.start < bounds.last}
    onPrev={() => onWeek(shiftIsoDate(week.start, -7))}
    onNext={() => onWeek(shiftIsoDate(week.start, 7))}
  />
)
