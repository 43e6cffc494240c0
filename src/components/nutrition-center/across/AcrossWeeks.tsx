/*
 * Sets a client's last weeks together in six boxes, over a period chosen here. The period gives a
 * number of weeks, `buildWeekSeries` makes the weeks, and the diary is read from the first of them
 * up to today; days, meals and points of attention are worked out from these in memos. The boxes
 * stand in a list with a function each to draw them, which is handed to a `FocusCard`. Failed days
 * or goals replace all six, while a failed diary or workouts read is passed to the boxes that
 * report it.
 */
import { memo, type ReactNode, useMemo, useState } from 'react'
import { useCenterFocusedId } from '@/components/ui/board/centerFocus'
import { FocusCard } from '@/components/ui/board/FocusLayout'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useFoodDiary } from '@/hooks/nutrition-center/useFoodDiary'
import type { NutritionInsights } from '@/hooks/nutrition-center/useNutritionInsights'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { attentionOf, periodDaysOf } from '@/lib/nutrition-center/acrossWeeks'
import { loggedDays } from '@/lib/nutrition-center/days'
import { WEEKDAY_OVER_PCT } from '@/lib/nutrition-center/patterns'
import { buildWeekSeries } from '@/lib/nutrition-center/weekSeries'
import { HowTheyEat } from './HowTheyEat'
import { HungerBox } from './HungerBox'
import { InsightBox } from './InsightBox'
import { IntakeBox } from './IntakeBox'
import { NeedsAttention } from './NeedsAttention'
import { FIRST_PERIOD, PeriodChoice, weeksOfPeriod } from './PeriodChoice'
import { TrainingRestBox } from './TrainingRestBox'
import { WhatTheyEat } from './WhatTheyEat'

interface AcrossWeeksProps {
  clientId: string
  data: NutritionInsights
}

/**
 * Has to hold the same ids as `boxes` below. With an id missing here, focusing that box would
 * count as focus on a foreign card, and the whole section would vanish.
 */
const BOX_IDS = ['aw-intake', 'aw-hunger', 'aw-training', 'aw-what', 'aw-how', 'aw-attention']

/** What the last weeks tell together. Choosing another week above changes nothing here. */
export const AcrossWeeks = memo(function AcrossWeeks({ clientId, data }: AcrossWeeksProps) {
  // A step to another week renders the parent again, but `memo` skips this component as long as
  // `clientId` and `data` are the same values as before. A new `data` object in each render would
  // undo that.
  const { today, weekStartsOn, dailyData, goalFor, accountDefault, weightOf, weekWeight, feelings, failed, wasPaused } =
    data
  const [period, setPeriod] = useState(FIRST_PERIOD)
  const count = weeksOfPeriod(period)
  // There must be at least one week: the first and last are read below without a check, for the
  // diary's range and for the dates in the header.
  const weeks = useMemo(
    () =>
      buildWeekSeries({
        today,
        weekStartsOn,
        count,
        dailyData,
        goalFor,
        accountDefault,
        weightOf,
        weekWeight,
        feelings,
      }),
    [today, weekStartsOn, count, dailyData, goalFor, accountDefault, weightOf, weekWeight, feelings],
  )
  // A longer period moves the start back, so changing it also changes which diary days are asked
  // for.
  const diary = useFoodDiary(clientId, weeks[0]!.start, today)
  const days = useMemo(() => periodDaysOf(weeks, dailyData, diary.days), [weeks, dailyData, diary.days])
  // Kept in a memo because `meals` depends on it: a new array in each render would have the meals
  // gathered again each time.
  const diaryDays = useMemo(() => [...diary.days.values()], [diary.days])
  const meals = useMemo(() => diaryDays.flatMap((day) => day.meals), [diaryDays])
  // `firstLog` comes from all the daily data and not just from the weeks of the period, so it can
  // lie before them. It is undefined if nothing was logged.
  const attention = useMemo(
    () =>
      attentionOf({
        weeks,
        days,
        diary: diary.days,
        goalFor,
        wasPaused,
        today,
        firstLog: loggedDays(dailyData)[0]?.date,
      }),
    [weeks, days, diary.days, goalFor, wasPaused, today, dailyData],
  )

  const focusedId = useCenterFocusedId()
  // Three cases: with no focus everything is drawn, with focus on one of these boxes the section
  // stays, and with focus on another card, such as "this-week", it gives way. The return stands
  // below the hooks, so that their order is the same in each render.
  const hasFocus = focusedId !== null && BOX_IDS.includes(focusedId)
  if (focusedId !== null && !hasFocus) return null

  // Serves the header and `hasLogs`: with 8 weeks and 8 of them empty, 8 < 8 is false, so there
  // are no logs.
  const weeksWithoutLog = weeks.filter((week) => week.days.length === 0).length
  // When the read failed, weeks may look empty that aren't, so the header's count of weeks without
  // a log is held back along with the boxes.
  const isJudgeable = !failed.days && !failed.goals
  // Shared by the three boxes that wait for the diary. Its loading, failure and retry are kept
  // apart from those of `data`, so the intake, hunger and training boxes aren't held back by it
  // here.
  const ofDiary = {
    isLoading: diary.isLoading,
    missing: diary.hasFailed ? 'The food diary' : null,
    onRetry: diary.retry,
  }
  // The order here is the order on the page. Each function is given `isFocused`; the intake and
  // hunger boxes pass it on, the other four ignore it.
  const boxes: [id: string, title: string, box: (isFocused: boolean) => ReactNode][] = [
    ['aw-intake', 'Intake vs weight', (isFocused) => <IntakeBox weeks={weeks} data={data} isFocused={isFocused} />],
    [
      'aw-hunger',
      'Hunger & satiety vs calories',
      (isFocused) => <HungerBox weeks={weeks} days={days} data={data} isFocused={isFocused} />,
    ],
    [
      'aw-training',
      'Training days vs rest days',
      () => (
        <TrainingRestBox
          // Today is still to become a day of training, and to get its dinner.
          weeks={weeks.map((week) => ({ ...week, days: week.days.filter(({ date }) => date < today) }))}
          workoutDays={data.workoutDays}
          goalFor={goalFor}
          accountDefault={accountDefault}
          basis={data.basis}
          isLoading={data.isLoadingWorkouts}
          missing={failed.workouts ? 'The workouts' : null}
          isRetrying={data.isRetrying}
          onRetry={data.retry}
        />
      ),
    ],
    [
      'aw-what',
      'What they eat',
      () => (
        <InsightBox testId="nc-what-they-eat" title="What they eat" {...ofDiary}>
          <WhatTheyEat meals={meals} days={days} />
        </InsightBox>
      ),
    ],
    [
      'aw-how',
      'How they eat',
      () => (
        <InsightBox testId="nc-how-they-eat" title="How they eat" {...ofDiary}>
          <HowTheyEat days={days} diary={diaryDays} />
        </InsightBox>
      ),
    ],
    [
      'aw-attention',
      'Needs attention',
      () => (
        <InsightBox
          testId="nc-needs-attention"
          title="Needs attention"
          right="observations · the coach decides"
          {...ofDiary}
        >
          <NeedsAttention attention={attention} hasLogs={weeksWithoutLog < weeks.length} />
        </InsightBox>
      ),
    ],
  ]

  // In the footnote only the weekday percentage is filled in from a constant. The other thresholds
  // are written out as text and don't follow when the rules change elsewhere. It is left out while
  // one of the boxes has focus.
  return (
    <section data-testid="nc-across-weeks" data-weeks={count} className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <h3 className="font-semibold text-heading">Across weeks</h3>
        <p data-testid="nc-across-header" className="text-caption text-muted-foreground">
          {count} weeks · {formatMonthDay(weeks[0]!.start)} – {formatMonthDay(weeks.at(-1)!.end)}
          {isJudgeable && weeksWithoutLog > 0 && (
            <>
              {' · '}
              <b className="font-semibold text-foreground">{weeksWithoutLog} with no food log</b>
            </>
          )}
        </p>
        <div className="ml-auto">
          <PeriodChoice period={period} onPeriod={setPeriod} />
        </div>
      </div>
      {isJudgeable ? (
        <div className="grid gap-3 @2xl:grid-cols-2 @5xl:grid-cols-3">
          {boxes.map(([id, title, box]) => (
            <FocusCard key={id} id={id} title={title}>
              {box}
            </FocusCard>
          ))}
        </div>
      ) : (
        <LoadFailed what="What the client ate" busy={data.isRetrying} onRetry={data.retry} />
      )}
      {!hasFocus && (
        <p className="text-caption text-muted-foreground">
          {`The period ends at the current week · thresholds: above target = over +${WEEKDAY_OVER_PCT}% on 3+ of those weekdays and 60%+ of the times · half day = under 50% of the goal, or 1 meal where 3 are usual · the same weekday can show both in High days (vs the client's usual) and Above target (vs the goal)`}
        </p>
      )}
    </section>
  )
})
