/*
 * Draws one column of the diary: a header that sets the day's calories and macros against that
 * day's goal, and below it the meals or a line saying why there are none. The header reads the
 * daily sums and the list reads the diary, two sources that can each be absent, so each part
 * checks its own. Whether the day is still open is settled first, since it holds back the
 * percentage and the colours. A slimmer element stands in for days with nothing to show.
 */
import { statusTextClass } from '@/components/nutrition/statusTones'
import { Button } from '@/components/ui/Button'
import type { NutritionInsights } from '@/hooks/nutrition-center/useNutritionInsights'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { formatInt, formatIntOrDash } from '@/lib/base/formats'
import { formatSignedPercent } from '@/lib/base/signed'
import { isOpenDay, macroStatus, macroStatuses, positiveOrNull, resolveTolerancePct } from '@/lib/nutrition/macroStatus'
import type { NutritionDay } from '@/lib/nutrition-center/days'
import type { FoodDiaryDay } from '@/lib/nutrition-center/diary'
import { formatShortDate } from '@/lib/training-log/weeks'
import { DiaryMealCard } from './DiaryMealCard'

interface DiaryDayCardProps {
  date: IsoDay
  /** The day's sums; nothing without any. */
  sums: NutritionDay | undefined
  /** Its meals; nothing when the numbers come from the daily log alone. */
  diaryDay: FoodDiaryDay | undefined
  /**
   * Narrowed to the four members used here, so the card does not depend on the rest of the
   * insights.
   */
  data: Pick<NutritionInsights, 'goalFor' | 'accountDefault' | 'basis' | 'today'>
  /**
   * Reachable only when the day has diary meals, as the button stands in that branch.
   */
  onShowProfile: () => void
}

/**
 * Lets the header and the open-day check work with plain numbers when sums are missing. The
 * percentage and the macro line test `sums` itself, so these zeros are not shown as a 100%
 * shortfall or as eaten macros.
 */
const NO_SUMS = { calories: 0, protein: 0, carbs: 0, fat: 0 }

/** One day of eating, meal by meal, against the goal of that day. */
export function DiaryDayCard({ date, sums, diaryDay, data, onShowProfile }: DiaryDayCardProps) {
  const { goalFor, accountDefault, basis, today } = data
  // Looked up per date, because the goal may change within the week on show.
  const goal = goalFor(date)
  const tolerance = resolveTolerancePct(goal, accountDefault)
  const { calories, protein, carbs, fat } = sums ?? NO_SUMS
  const goalKcal = positiveOrNull(goal?.calories)
  const isOpen = isOpenDay({ date, calories }, goal, tolerance, today)
  // An open day is given no goal here, which withholds the verdict on its macros just as the
  // header withholds the percentage.
  const tones = macroStatuses({ calories, protein, carbs, fat }, isOpen ? null : goal, tolerance, basis)
  // Feeds the macro line and also picks the text for a day without meals: when all three are zero
  // or null, the day is described as a single calorie number, otherwise as numbers from the daily
  // log.
  const macros = [
    { letter: 'P', grams: protein, tone: tones.protein },
    { letter: 'C', grams: carbs, tone: tones.carbs },
    { letter: 'F', grams: fat, tone: tones.fat },
  ]
  // The percentage is the distance from the goal, not the share reached: 2,200 kcal against 2,000
  // gives (2,200 − 2,000) / 2,000 × 100 = 10. The null check on the goal must come before that
  // division.
  return (
    <section
      data-testid={`nc-diary-day-${date}`}
      aria-label={formatShortDate(date)}
      className="flex min-w-0 flex-col gap-2 rounded-panel border border-border bg-card p-2.5 shadow-hairline @2xl:min-w-50 @2xl:max-w-80 @2xl:flex-1 @2xl:basis-50"
    >
      <header className="flex flex-col gap-0.5">
        <h4 className="font-semibold text-dense">{formatShortDate(date)}</h4>
        <p className="flex flex-wrap items-baseline gap-x-1.5 tabular-nums">
          <span className="font-semibold text-title">{formatInt(calories)}</span>
          {goalKcal !== null && <span className="text-muted-foreground text-xs">/ {formatInt(goalKcal)} kcal</span>}
          {isOpen && <span className="text-muted-foreground text-xs">so far</span>}
          {sums && goalKcal !== null && !isOpen && (
            <span className={cn('font-semibold text-xs', statusTextClass(macroStatus(calories, goalKcal, tolerance)))}>
              {formatSignedPercent(((calories - goalKcal) / goalKcal) * 100)}
            </span>
          )}
        </p>
        {sums && (
          <p className="text-muted-foreground text-xs tabular-nums">
            {macros.map(({ letter, grams, tone }, index) => (
              <span key={letter}>
                {index > 0 && ' · '}
                <span className={statusTextClass(tone)}>
                  {letter} {formatIntOrDash(grams)}
                </span>
              </span>
            ))}
          </p>
        )}
      </header>
      {diaryDay ? (
        <>
          <Button variant="outline" size="sm" data-testid={`nc-day-profile-btn-${date}`} onClick={onShowProfile}>
            Day Profile
          </Button>
          <ul className="flex flex-col gap-2">
            {diaryDay.meals.map((meal, index) => (
              <DiaryMealCard key={meal.key} meal={meal} index={index} basis={basis} />
            ))}
          </ul>
        </>
      ) : (
        <p className="text-muted-foreground text-xs">
          {macros.every(({ grams }) => !grams)
            ? 'Calories written as one number in the daily log · no foods, no macros'
            : 'Numbers from the daily log · no food entries this day'}
        </p>
      )}
    </section>
  )
}

/** A day without anything logged takes little room: a narrow column beside the others, a row above or below them. */
export function EmptyDiaryDay({ date, today }: { date: IsoDay; today: IsoDay }) {
  // ISO days sort as text in calendar order, so plain comparison is enough. Tomorrow reads
  // "upcoming", today "today · nothing logged yet", and any earlier day "no food log".
  const state = date > today ? 'upcoming' : date === today ? 'today · nothing logged yet' : 'no food log'
  return (
    <p
      data-testid={`nc-diary-empty-${date}`}
      className="shrink-0 rounded-panel border border-border border-dashed px-3 py-2 text-muted-foreground text-xs @2xl:px-2 @2xl:py-3 @2xl:[writing-mode:vertical-rl]"
    >
      {formatShortDate(date)} · {state}
    </p>
  )
}
