/*
 * Lays out a week of the food log as a row of days, with the week control and a legend above. Two
 * sources meet here: daily sums from the insights passed in, and meals from the diary hook, joined
 * by date. Each day becomes a full card or a slim placeholder, and a card can open the profile
 * dialog for its date. Failures are told apart by what they cost: without sums or diary no days
 * are drawn, without goals they are drawn under a notice.
 */
import { Camera } from 'lucide-react'
import { useMemo } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useFoodDiary } from '@/hooks/nutrition-center/useFoodDiary'
import type { NutritionInsights } from '@/hooks/nutrition-center/useNutritionInsights'
import type { WeekNav } from '@/hooks/nutrition-center/useWeekNav'
import { useDialog } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import { loggedDays } from '@/lib/nutrition-center/days'
import { FOOD_LOG_MODES, type FoodLogMode } from '@/lib/nutrition-center/diary'
import { NutritionWeekControl } from '../NutritionWeekControl'
import { DayProfileDialog } from './DayProfileDialog'
import { DiaryDayCard, EmptyDiaryDay } from './DiaryDayCard'
import { FoodLogModeChip } from './FoodLogModeChip'

interface FoodDiaryProps {
  clientId: string
  orgId: string
  /**
   * Also carries the failure flags and the retry for the sums and the goals; the diary has its
   * own.
   */
  data: NutritionInsights
  weekNav: WeekNav
}

/** A week of what the client logged, day by day and meal by meal. */
export function FoodDiary({ clientId, orgId, data, weekNav }: FoodDiaryProps) {
  const { dailyData, today, goalFor, accountDefault, basis } = data
  const { week } = weekNav
  // The range stops at today, so on a Wednesday the current week is read from Monday to Wednesday.
  // The later days still get their columns, since those come from the week's dates.
  const diary = useFoodDiary(clientId, week.start, week.end < today ? week.end : today)
  const profile = useDialog<IsoDay>()
  // The dialog is rendered only when a day has been chosen, so its lookups below always have a
  // date.
  const shownDay = profile.subject
  // Makes the lookup by date direct, and is rebuilt only when the daily data changes.
  const sumsOf = useMemo(() => new Map(dailyData.map((day) => [day.date, day])), [dailyData])
  // Dates without sums yield an empty array and drop out before counting.
  const logged = loggedDays(week.dates.flatMap((date) => sumsOf.get(date) ?? [])).length

  // The order of the checks matters: failed sums come first, then a failed diary, then loading, so
  // an error is not hidden behind a spinner or shown as a week of empty days. For the same reason
  // the control gets null, not 0, as its count when the sums failed.
  return (
    <div data-testid="nc-food-diary" className="@container pb-4">
      {/* The days scroll sideways together with the centre, whose bar stays in view; the head stays where it is. */}
      <div className="flex flex-col gap-3 @2xl:w-min @2xl:min-w-full">
        <div className="flex w-[100cqi] flex-wrap items-center gap-x-4 gap-y-2 @2xl:sticky @2xl:left-0">
          <NutritionWeekControl name="nc-diary" nav={weekNav} today={today} logged={data.failed.days ? null : logged} />
          <div className="flex flex-wrap items-center gap-1.5 text-muted-foreground text-xs @5xl:ml-auto">
            {(Object.keys(FOOD_LOG_MODES) as FoodLogMode[]).map((mode) => (
              <FoodLogModeChip key={mode} mode={mode} />
            ))}
            <span>
              <span className="phone:hidden">· </span>~ estimated from a photo ·{' '}
              <Camera aria-hidden className="inline size-3.5 align-[-2px]" />{' '}
              <span className="touch:hidden">hover</span>
              <span className="hidden touch:inline">tap</span> for the photo and the client's words
            </span>
          </div>
        </div>
        {data.failed.days ? (
          <LoadFailed what="What the client ate" busy={data.isRetrying} onRetry={data.retry} />
        ) : diary.hasFailed ? (
          <LoadFailed what="The food diary" error={diary.error} busy={diary.isFetching} onRetry={diary.retry} />
        ) : diary.isLoading ? (
          <div className="grid w-[100cqi] place-items-center py-16 text-muted-foreground">
            <Spinner label="Loading" className="size-5" />
          </div>
        ) : (
          <>
            {data.failed.goals && (
              <LoadFailed inline what="The client's goals" busy={data.isRetrying} onRetry={data.retry} />
            )}
            <div data-testid="nc-diary-columns" className="flex flex-col gap-2 @2xl:flex-row @2xl:items-start">
              {week.dates.map((date) => {
                const sums = sumsOf.get(date)
                const diaryDay = diary.days.get(date)
                // Either source is enough for a card. Meals that add up to 0 kcal still get one,
                // as does a calorie total without meals; sums of zero with no meals do not.
                if (!diaryDay && !(sums && sums.calories > 0)) {
                  return <EmptyDiaryDay key={date} date={date} today={today} />
                }
                // The click only records the date. The dialog at the end then looks up the goal
                // and meal count for it, and gets all entries of the range, which it filters
                // itself.
                return (
                  <DiaryDayCard
                    key={date}
                    date={date}
                    sums={sums}
                    diaryDay={diaryDay}
                    data={data}
                    onShowProfile={() => profile.show(date)}
                  />
                )
              })}
            </div>
          </>
        )}
      </div>
      {shownDay && (
        <DayProfileDialog
          {...profile.props}
          date={shownDay}
          orgId={orgId}
          entries={diary.entries}
          mealCount={diary.days.get(shownDay)?.meals.length ?? 0}
          goal={goalFor(shownDay)}
          accountDefault={accountDefault}
          basis={basis}
          today={today}
        />
      )}
    </div>
  )
}
