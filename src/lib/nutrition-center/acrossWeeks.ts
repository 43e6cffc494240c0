import type { IsoDay } from '@/lib/base/dates'
import type { GoalFor, NutritionDay } from './days'
import type { FoodDiaryDay } from './diary'
import {
  findHalfDays,
  findWeekdaysAboveTarget,
  grouped,
  type PeriodDay,
  shortWeekdayOf,
  summarizePhotoEstimates,
} from './patterns'
import type { NutritionWeek } from './weekSeries'

type DiaryDays = ReadonlyMap<IsoDay, FoodDiaryDay>

/** The elapsed days of a period, the oldest first. */
export function periodDaysOf(weeks: NutritionWeek[], dailyData: NutritionDay[], diary: DiaryDays): PeriodDay[] {
  const sums = new Map(dailyData.map((day) => [day.date, day]))
  return weeks.flatMap(({ soFar }) =>
    soFar.map((date) => {
      const day = sums.get(date)
      const meals = diary.get(date)
      const kcal = day?.calories ?? 0
      const isBare = meals ? meals.caloriesOnly : !day?.protein && !day?.carbs && !day?.fat
      return { date, kcal, mealCount: meals?.meals.length ?? 0, caloriesOnly: kcal > 0 && isBare }
    }),
  )
}

const LEAST_SHARE_OF_WEEKDAY = 0.6

/**
 * Past days without food in weeks that have some, and the weekday that most of them fall on. Before the first log ever
 * nothing is missing: the client may not have begun.
 */
function daysWithoutLog(weeks: NutritionWeek[], days: PeriodDay[], firstLog: IsoDay = '') {
  const loggedWeeks = weeks.filter((week) => week.days.length > 0)
  const missing = days.filter(
    ({ date, kcal }) =>
      kcal === 0 && firstLog < date && loggedWeeks.some(({ start, end }) => start <= date && date <= end),
  )
  if (missing.length === 0) return null
  const [weekday, those] = [...grouped(missing, ({ date }) => shortWeekdayOf(date))].sort(
    ([, a], [, b]) => b.length - a.length,
  )[0]!
  const isCommon = missing.length > 1 && those.length >= LEAST_SHARE_OF_WEEKDAY * missing.length
  return { count: missing.length, mostly: isCommon ? { weekday, count: those.length } : null }
}

const LEAST_OF_BATCH = 3

/** Meals written down long after they were eaten, and the largest number of them written at once. */
function lateMeals(diary: DiaryDays) {
  const late = [...diary.values()].flatMap(({ meals }) => meals.filter(({ loggedLate }) => loggedLate))
  if (late.length === 0) return null
  const together = [...grouped(late, ({ date, writtenAtMinute }) => `${date}|${writtenAtMinute}`).values()]
  const most = together.sort((a, b) => b.length - a.length)[0]!
  const { date, writtenAtMinute } = most[0]!
  return {
    count: late.length,
    days: new Set(late.map(({ date }) => date)).size,
    batch:
      most.length >= LEAST_OF_BATCH
        ? { date, time: writtenAtMinute?.split(' ')[1]?.slice(0, 5) ?? '', count: most.length }
        : null,
  }
}

export type PeriodAttention = ReturnType<typeof attentionOf>

interface AttentionInput {
  weeks: NutritionWeek[]
  days: PeriodDay[]
  diary: DiaryDays
  goalFor: GoalFor
  /** Nobody was asked to log on these days. */
  wasPaused: (date: IsoDay) => boolean
  today: IsoDay
  /** The first day with food, of this period or before it. */
  firstLog?: IsoDay
}

/** What a coach should look at in a period. Each check is null when it found nothing. */
export function attentionOf({ weeks, days, diary, goalFor, wasPaused, today, firstLog }: AttentionInput) {
  // Breakfast alone would make today a half day.
  const asked = days.filter(({ date }) => date < today && !wasPaused(date))
  const halfDays = findHalfDays(asked, goalFor)
  const above = findWeekdaysAboveTarget(days, goalFor)
  const bare = days.filter(({ caloriesOnly }) => caloriesOnly)
  const meals = [...diary.values()].flatMap((day) => day.meals)
  const kcal = days.reduce((sum, day) => sum + day.kcal, 0)
  return {
    withoutLog: daysWithoutLog(weeks, asked, firstLog),
    halfDays: firstAndOthers(halfDays, ({ pctOfGoal }) => pctOfGoal ?? 100),
    above: above.length > 0 ? above : null,
    caloriesOnly: firstAndOthers(bare, (day) => -day.kcal),
    photos: summarizePhotoEstimates(meals, kcal),
    late: lateMeals(diary),
  }
}

/** The one with the lowest value, the earliest of equals, and how many there are beside it. */
function firstAndOthers<Item>(items: Item[], rankOf: (item: Item) => number) {
  const [worst] = items.toSorted((a, b) => rankOf(a) - rankOf(b))
  return worst === undefined ? null : { worst, others: items.length - 1 }
}
