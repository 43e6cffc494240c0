/*
 * Checks what a coach is told to look at in a client's last two weeks. Each test lists a few
 * meals, and one helper sends them through the real steps, from diary to daily sums to weeks to
 * days, before the checks run on the result. Today is fixed, so the weeks are those from 23
 * February and 2 March.
 */
import { expect, test } from 'vitest'
import type { IsoDay } from '@/lib/base/dates'
import { attentionOf, periodDaysOf } from './acrossWeeks'
import { sumNutritionDays } from './days'
import { groupFoodDiary } from './diary'
import type { FoodLogEntry } from './foodLog'
import { buildWeekSeries } from './weekSeries'

/** A Thursday. */
const TODAY = '2026-03-05'

interface Meal {
  day: IsoDay
  slot: string
  kcal?: number
  /** When it was written down, if not at once. */
  written?: string
  /** A bare number of calories. */
  bare?: boolean
}

/**
 * The meal is always eaten at 12:00 and written down the same day, so only `written` decides
 * whether it counts as late. The default leaves ten minutes between the two.
 */
const entryOf = ({ day, slot, kcal = 650, written = '12:10', bare = false }: Meal) =>
  ({
    id: `${day}-${slot}`,
    logged_date: day,
    logged_time: '12:00',
    created_date: day,
    created_time: written,
    meal_slot: slot,
    food_id: bare ? null : 'food',
    food_name: bare ? null : 'Rice',
    quantity_grams: bare ? 0 : 300,
    nutrients_snapshot_json: { kcal, protein: bare ? 0 : 30, carbs: 0, fat: 0 },
  }) as FoodLogEntry

/** Two weeks of a client who aims at 2,000 calories. */
function attention(meals: Meal[], firstLog?: IsoDay, paused: IsoDay[] = []) {
  const diary = groupFoodDiary(meals.map(entryOf))
  const dailyData = sumNutritionDays(
    [...diary.values()].flatMap(({ date, kcal, protein }) => [
      { metric_key: 'sys-calories', recorded_date: date, value: kcal },
      { metric_key: 'sys-protein', recorded_date: date, value: protein },
    ]),
  )
  const goalFor = () => ({ calories: 2000, protein: null, carbs: null, fats: null, fiber: null })
  const weeks = buildWeekSeries({
    today: TODAY,
    weekStartsOn: 1,
    count: 2,
    dailyData,
    goalFor,
    // The checks read no weights or feelings from the weeks, so these can stay empty.
    weightOf: () => null,
    weekWeight: () => null,
    feelings: () => ({ hunger: null, satiety: null }),
  })
  const wasPaused = (date: IsoDay) => paused.includes(date)
  const days = periodDaysOf(weeks, dailyData, diary)
  return attentionOf({ weeks, days, diary, goalFor, wasPaused, today: TODAY, firstLog })
}

/**
 * Three meals of 650 make 1,950 calories, close enough to the goal of 2,000 to be no half day.
 */
const fullDay = (day: IsoDay): Meal[] => ['breakfast', 'lunch', 'dinner'].map((slot) => ({ day, slot }))

test('today’s breakfast is no half day, and today without food is no missing day', () => {
  const before = ['2026-03-02', '2026-03-03', '2026-03-04'].flatMap(fullDay)
  expect(attention([...before, { day: TODAY, slot: 'breakfast' }])).toMatchObject({ halfDays: null, withoutLog: null })
  expect(attention(before)).toMatchObject({ withoutLog: null })
  // Monday keeps two meals, 1,300 of 2,000 calories or 65%, which still passes. Without its lunch
  // too, 650 calories or 32.5% are left, and the day is reported.
  expect(attention([...before.slice(1)])).toMatchObject({ halfDays: null })
  expect(attention(before.slice(2))).toMatchObject({ halfDays: { worst: { date: '2026-03-02' }, others: 0 } })
})

test('days are missing only in weeks with food, and a weekday is named when most of them fall on it', () => {
  // Monday and Tuesday are missing. The week before has no food at all, so its seven days don't
  // count. Each weekday occurs once, short of 60% of two, so none is named.
  expect(attention(fullDay('2026-03-04')).withoutLog).toEqual({ count: 2, mostly: null })
  expect(attention(fullDay('2026-03-04'), '2026-03-04').withoutLog, 'who began that day missed none').toBeNull()
  expect(attention(fullDay('2026-03-04'), undefined, ['2026-03-02', '2026-03-03']).withoutLog, 'a pause').toBeNull()
  const lastWeek = ['2026-02-23', '2026-02-24', '2026-02-25', '2026-02-26', '2026-02-27', '2026-02-28', '2026-03-01']
  // Only 23 February and 2 March are left out, both Mondays, so one weekday holds both missing
  // days.
  const mondaysMissing = [...lastWeek.slice(1), '2026-03-03', '2026-03-04'].flatMap(fullDay)
  expect(attention(mondaysMissing).withoutLog).toEqual({ count: 2, mostly: { weekday: 'Mon', count: 2 } })
})

test('late meals are told together when they were written together', () => {
  const late = (written: string[]) =>
    attention(fullDay('2026-03-03').map((meal, at) => ({ ...meal, written: written[at] }))).late
  expect(late(['21:40', '21:40', '21:40'])).toEqual({
    count: 3,
    days: 1,
    batch: { date: '2026-03-03', time: '21:40', count: 3 },
  })
  // Meals are grouped by the exact minute of writing, so a minute's difference leaves three groups
  // of one, below the three that a batch needs.
  expect(late(['21:40', '21:41', '21:42'])).toEqual({ count: 3, days: 1, batch: null })
  expect(late(['14:00', '13:00', '12:10'])).toBeNull()
})

test('a bare number of calories is named by its largest day and is never a half day', () => {
  const bare = (day: IsoDay, kcal: number): Meal => ({ day, slot: 'day', kcal, bare: true })
  // 700 calories are only 35% of the goal, yet a day with nothing but a number is not judged as
  // half logged.
  const found = attention([bare('2026-03-02', 700), bare('2026-03-03', 1900), ...fullDay('2026-03-04')])
  expect(found).toMatchObject({
    caloriesOnly: { worst: { date: '2026-03-03', kcal: 1900 }, others: 1 },
    halfDays: null,
  })
})
