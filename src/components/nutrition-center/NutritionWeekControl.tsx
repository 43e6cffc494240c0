import { WeekControl } from '@/components/ui/WeekControl'
import type { WeekNav } from '@/hooks/nutrition-center/useWeekNav'
import type { IsoDay } from '@/lib/base/dates'
import { daysLoggedText } from '@/lib/nutrition-center/days'
import { countBefore, formatDateRange, weeksAgoLabel } from '@/lib/training-log/weeks'

interface NutritionWeekControlProps {
  /** Begins the test ids: "<name>-week-nav", "-week-title" and "-week-logged". */
  name: string
  nav: WeekNav
  today: IsoDay
  /** Days with food; null while that isn't known. */
  logged: number | null
}

/** Which week is shown, how much of it was logged, and the steps to its neighbours. */
export function NutritionWeekControl({ name, nav, today, logged }: NutritionWeekControlProps) {
  const { week, offset, ...steps } = nav
  const weeksAgo = weeksAgoLabel(offset, week.isCurrent ? countBefore(week.dates, today) : null)
  return (
    <div data-testid={`${name}-week-nav`}>
      <WeekControl
        title={<span data-testid={`${name}-week-title`}>{formatDateRange(week.start, week.end)}</span>}
        subtitle={
          <span data-testid={`${name}-week-logged`}>
            {logged === null ? weeksAgo : `${weeksAgo} · ${daysLoggedText(logged, week)}`}
          </span>
        }
        {...steps}
      />
    </div>
  )
}
