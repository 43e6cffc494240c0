/*
 * Turns a week's figures and the food diary into a short numbered list of remarks. While the diary
 * loads, only a placeholder shows. After that each remark has its own condition, and those that
 * pass are pushed in a fixed order: the worst day, the menu, the calorie trend. The list is
 * rendered from that array, and WorstDay looks in the same diary for the meal behind an excess.
 */
import type { ReactNode } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import type { useFoodDiary } from '@/hooks/nutrition-center/useFoodDiary'
import { formatInt } from '@/lib/base/formats'
import { shownDifference } from '@/lib/base/numbers'
import { formatSignedValue } from '@/lib/base/signed'
import { FOOD_LOG_MODES } from '@/lib/nutrition-center/diary'
import { formatWeekdayDate } from '@/lib/nutrition-center/texts'
import { MISS_WORTH_TELLING_KCAL, type WeekFigures } from '@/lib/nutrition-center/weekFigures'
import { mealBehindExcess, menuAdherence } from '@/lib/nutrition-center/weekMeals'
import { MissedCalories } from '../MissedCalories'

interface WeekObservationsProps {
  figures: WeekFigures
  diary: ReturnType<typeof useFoodDiary>
}

/** What stands out in a week, at most three things. */
export function WeekObservations({ figures, diary }: WeekObservationsProps) {
  if (diary.isLoading) {
    return (
      <div role="status" aria-label="Loading" className="flex flex-col gap-2">
        <Skeleton className="h-4 w-full" />
        <Skeleton className="h-4 w-2/3" />
      </div>
    )
  }
  // The figure renamed to calories here is the plain average for the trend; figures.calories is a
  // separate object, read below for its withoutToday flag.
  const { miss, decidedCalories: calories, caloriesBefore } = figures
  // The meals of all days go into one list, so the count is for the week and not per day.
  const adherence = menuAdherence([...diary.days.values()].flatMap(({ meals }) => meals))
  const observations: [key: string, text: ReactNode][] = []
  // The sign is dropped for the test, so eating far too little counts as much as eating far too
  // much. A miss exactly at the threshold is not told.
  if (miss && Math.abs(miss.difference) > MISS_WORTH_TELLING_KCAL) {
    observations.push(['miss', <WorstDay key="miss" miss={miss} diary={diary} />])
  }
  if (adherence) {
    const { asPlanned, total, others } = adherence
    observations.push([
      'menu',
      <>
        <Strong>
          {asPlanned} of {total}
        </Strong>{' '}
        {total === 1 ? 'meal' : 'meals'} as on the menu{others.map((text) => ` · ${text}`)}
      </>,
    ])
  }
  // Compared with null rather than by truthiness, so an average of 0 would still be shown.
  if (calories !== null && caloriesBefore !== null) {
    observations.push([
      'trend',
      <>
        Calories <Strong>{formatSignedValue(shownDifference(calories, caloriesBefore), 'kcal')}</Strong> a day vs the
        week before{figures.calories.withoutToday && ', without today'} · {formatInt(caloriesBefore)} →{' '}
        {formatInt(calories)}
      </>,
    ])
  }
  // Numbers come from the position in the array: without a miss, the menu remark becomes 1. A
  // failed diary adds its retry line below the remarks that remain, and takes the place of the
  // "Nothing to note" text.
  return (
    <div data-testid="nc-observations" className="flex flex-col gap-2 text-dense">
      {observations.map(([key, text], at) => (
        <div key={key} className="flex gap-2">
          <span className="text-muted-foreground tabular-nums">{at + 1}.</span>
          <p className="wrap-anywhere min-w-0">{text}</p>
        </div>
      ))}
      {diary.hasFailed ? (
        <LoadFailed inline what="The food diary" busy={diary.isFetching} onRetry={diary.retry} />
      ) : (
        observations.length === 0 && <p className="text-muted-foreground">Nothing to note.</p>
      )}
    </div>
  )
}

const Strong = ({ children }: { children: ReactNode }) => <b className="font-semibold">{children}</b>

interface WorstDayProps {
  miss: NonNullable<WeekFigures['miss']>
  diary: WeekObservationsProps['diary']
}

function WorstDay({ miss: { date, difference }, diary }: WorstDayProps) {
  const isOver = difference > 0
  // Only an excess can be put down to a meal, so a day under its goal names none.
  const meal = isOver ? mealBehindExcess(diary.days, date) : null
  return (
    <>
      <Strong>{formatWeekdayDate(date)}</Strong> <MissedCalories difference={difference} /> vs goal
      {meal && (
        <>
          {' · mostly '}
          <Strong>{meal.name}</Strong>
          {` (${meal.mode === 'photo' ? '~' : ''}${formatInt(meal.kcal)} kcal · ${FOOD_LOG_MODES[meal.mode].label.toLowerCase()})`}
        </>
      )}
    </>
  )
}
