/*
 * Searches a period's days and meals for habits: unusually high days, weekdays above the target,
 * days logged in part, repeated meals, sources of protein, and eating on days with a good or a
 * poor satiety answer. The functions share no state; they take their data as arguments and return
 * plain figures, several of them null or an empty list when there is nothing to tell. A day counts
 * as logged once its calories are above zero. Grouping goes through one helper that keeps the
 * order of first appearance, which settles ties because sorting is stable. Satiety takes two
 * steps: satietyAnswers builds a map by date, and splitBySatiety reads such answers through a
 * lookup.
 */
import type { IsoDay } from '@/lib/base/dates'
import { average, median, sumOf } from '@/lib/base/numbers'
import { capitalize } from '@/lib/base/text'
import { isPositiveNumber } from '@/lib/nutrition/macroStatus'
import type { GoalFor } from './days'
import type { FoodDiaryDay, FoodDiaryMeal, FoodLogMode } from './diary'
import type { FeelingEntry, FeelingMetric } from './feelings'

/** One elapsed day of a period. */
export interface PeriodDay {
  date: IsoDay
  kcal: number
  mealCount: number
  /**
   * Such a day has a total but no usable meals, so findings about meals or protein leave it out.
   */
  caloriesOnly: boolean
}

/**
 * A multiple of the median, and reaching it is enough: with a median of 2000, a day of 2500 is
 * high.
 */
export const HIGH_DAY_FACTOR = 1.25
/**
 * A day must lie more than this above its goal; exactly 10% over isn't counted.
 */
export const WEEKDAY_OVER_PCT = 10
export const WEEKDAY_MIN_COUNT = 3
/**
 * Of the logged days with a goal on that weekday, not of all days in the period.
 */
export const WEEKDAY_MIN_SHARE = 0.6
export const HALF_DAY_RATIO = 0.5
/**
 * Estimates below this are listed; one at exactly 0.6, or without a confidence, is not.
 */
export const LOW_PHOTO_CONFIDENCE = 0.6

/**
 * Sunday comes first because getUTCDay counts from 0 for Sunday. Reordering the list would shift
 * every weekday name.
 */
const WEEKDAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday']
/** The same in every time zone. */
const weekdayOf = (date: IsoDay) => WEEKDAYS[new Date(`${date}T12:00:00Z`).getUTCDay()]!
export const shortWeekdayOf = (date: IsoDay) => weekdayOf(date).slice(0, 3)

const isLogged = ({ kcal }: { kcal: number }) => kcal > 0

/**
 * Groups come out in the order in which their keys first appear, and items keep their order within
 * a group. Keys are compared as Map compares them, so objects would match by identity only.
 */
export function grouped<Item, Key>(items: Item[], keyOf: (item: Item) => Key): Map<Key, Item[]> {
  const groups = new Map<Key, Item[]>()
  for (const item of items) {
    const key = keyOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}

/** Days far above the usual one, and the weekdays that they fall on: "Sat ×3 · Mon ×1". */
export function findHighDays(days: PeriodDay[]) {
  const logged = days.filter(isLogged)
  const middle = median(logged.map(({ kcal }) => kcal))
  // Without a logged day there is no usual one to measure against.
  if (!middle) return null
  const high = logged.filter(({ kcal }) => kcal >= HIGH_DAY_FACTOR * middle)
  // Tests by object identity, which works because high holds the very objects of logged.
  const others = logged.filter((day) => !high.includes(day))
  const weekdays = [...grouped(high, ({ date }) => shortWeekdayOf(date))]
  // high may be empty, as when all days are alike. The joined weekday text is then empty and turns
  // into null.
  return {
    median: middle,
    high,
    logged: logged.length,
    avgHigh: average(high.map(({ kcal }) => kcal)),
    avgOthers: average(others.map(({ kcal }) => kcal)),
    weekdayText:
      weekdays
        .sort(([, a], [, b]) => b.length - a.length)
        .map(([weekday, those]) => `${weekday} ×${those.length}`)
        .join(' · ') || null,
  }
}

/** Weekdays on which the client regularly eats more than planned. */
export function findWeekdaysAboveTarget(days: PeriodDay[], goalFor: GoalFor) {
  const judged = days.filter(isLogged).flatMap(({ date, kcal }) => {
    const goal = goalFor(date)?.calories
    // Days without a positive goal drop out here, which also keeps the division sound. 2300
    // against 2000 gives 15.
    return isPositiveNumber(goal) ? [{ weekday: weekdayOf(date), over: ((kcal - goal!) / goal!) * 100 }] : []
  })
  return [...grouped(judged, ({ weekday }) => weekday)]
    .flatMap(([weekday, those]) => {
      const above = those.filter(({ over }) => over > WEEKDAY_OVER_PCT)
      // Both limits must be met. Three of five Mondays pass, since 0.6 × 5 is 3; three of six
      // fail, as 3.6 would be needed.
      if (above.length < WEEKDAY_MIN_COUNT || above.length < WEEKDAY_MIN_SHARE * those.length) return []
      // Averages the days above the limit alone, so it tells how far over those days were, not how
      // the weekday went as a whole. The check before it leaves at least three values.
      const avgPct = average(above.map(({ over }) => over))!
      return [{ weekday: `${weekday}s`, above: above.length, of: those.length, avgPct }]
    })
    .sort((a, b) => b.avgPct - a.avgPct)
}

/** Days that were probably logged only in part. Leave out today, which isn't over. */
export function findHalfDays(days: PeriodDay[], goalFor: GoalFor) {
  const logged = days.filter((day) => isLogged(day) && !day.caloriesOnly)
  // The median keeps a few odd days from changing what is usual. With no logged day it falls back
  // to 0, which rules out the test by meals.
  const usualMeals = median(logged.map(({ mealCount }) => mealCount)) ?? 0
  return logged
    .map(({ date, kcal, mealCount }) => {
      const goal = goalFor(date)?.calories
      // Without a goal the calories can't be judged, and only the number of meals can mark the
      // day.
      const pctOfGoal = isPositiveNumber(goal) ? (kcal / goal!) * 100 : null
      const byCalories = pctOfGoal !== null && pctOfGoal < HALF_DAY_RATIO * 100
      // One meal is suspicious only where three or more are usual; someone who mostly eats once or
      // twice a day isn't flagged for it.
      return { date, kcal, pctOfGoal, mealCount, byCalories, byMeals: usualMeals >= 3 && mealCount === 1 }
    })
    .filter(({ byCalories, byMeals }) => byCalories || byMeals)
    .sort((a, b) => (a.date < b.date ? -1 : 1))
}

export function summarizePhotoEstimates(meals: FoodDiaryMeal[], periodKcal: number) {
  const photos = meals.filter(({ mode }) => mode === 'photo')
  if (photos.length === 0) return null
  const kcal = sumOf(photos.map((meal) => meal.kcal))
  // The share is null for a period without calories, which avoids dividing by zero.
  return {
    kcal,
    sharePct: periodKcal > 0 ? (kcal / periodKcal) * 100 : null,
    meals: photos.length,
    lowConfidence: photos
      .filter(({ photo }) => photo?.confidence != null && photo.confidence < LOW_PHOTO_CONFIDENCE)
      .map(({ date, name, kcal }) => ({ date, name, kcal })),
  }
}

/**
 * A mode that never occurred is absent rather than 0, so readers need a fallback.
 */
export type ModeCounts = Partial<Record<FoodLogMode, number>>

function modesOf(meals: FoodDiaryMeal[]): ModeCounts {
  const counts: ModeCounts = {}
  for (const { mode } of meals) counts[mode] = (counts[mode] ?? 0) + 1
  return counts
}

/**
 * Leaves out meals that are only a bare total, as they say nothing about what was eaten.
 */
const withFoods = (meals: FoodDiaryMeal[]) => meals.filter(({ bareTotal }) => !bareTotal)

/** Meals of the same foods that came more than once. */
export const frequentMeals = (meals: FoodDiaryMeal[], most = 5) =>
  [
    ...grouped(
      withFoods(meals).filter(({ foods }) => foods.length > 0),
      ({ identity }) => identity,
    ).values(),
  ]
    .filter((same) => same.length > 1)
    .sort((a, b) => b.length - a.length)
    .slice(0, most)
    .map((same) => ({ name: same[0]!.name, count: same.length, modes: modesOf(same) }))

export const topMeals = (meals: FoodDiaryMeal[], most = 3) =>
  withFoods(meals)
    .toSorted((a, b) => b.kcal - a.kcal)
    .slice(0, most)

/** A day is one on which more than the calories is known. */
export function topProteinSources(meals: FoodDiaryMeal[], days: PeriodDay[], most = 3) {
  const loggedDays = days.filter(({ kcal, caloriesOnly }) => kcal > 0 && !caloriesOnly).length
  const foods = meals
    .filter(({ mode }) => mode !== 'calories_only')
    .flatMap((meal) => meal.foods)
    .filter(({ named, protein }) => named && protein > 0)
  // The sum runs over all named foods with protein, before the list is cut, so the shares shown
  // may add up to less than 100.
  const all = sumOf(foods.map(({ protein }) => protein))
  // Guards both divisions below, by the total protein and by the number of days.
  if (all === 0 || loggedDays === 0) return []
  return [...grouped(foods, ({ name }) => name)]
    .map(([name, same]) => ({ name, protein: sumOf(same.map(({ protein }) => protein)) }))
    .sort((a, b) => b.protein - a.protein)
    .slice(0, most)
    .map(({ name, protein }) => ({ name, gramsPerDay: protein / loggedDays, sharePct: (protein / all) * 100 }))
}

export function countMealModes(meals: FoodDiaryMeal[]) {
  const counted = withFoods(meals)
  return { ...modesOf(counted), total: counted.length }
}

/** How a day's calories spread over its first, second and later meals. */
export function caloriesByMealPosition(days: FoodDiaryDay[], positions = 6) {
  // Days with a single meal are left out, since that meal would have the whole day as its share.
  // Meals past the last position are pooled in it: with six positions, the eighth meal counts as
  // the sixth.
  const eaten = days
    .filter((day) => !day.caloriesOnly && isLogged(day) && day.meals.length > 1)
    .flatMap(({ kcal: ofDay, meals }) =>
      meals.map(({ kcal }, at) => ({ position: Math.min(at, positions - 1) + 1, kcal, share: (kcal / ofDay) * 100 })),
    )
  // Sorted by number because groups arrive by first appearance. The count is one of meals, so the
  // pooled last position can have several from one day.
  return [...grouped(eaten, ({ position }) => position)]
    .sort(([a], [b]) => a - b)
    .map(([position, those]) => ({
      position,
      avgSharePct: average(those.map(({ share }) => share))!,
      avgKcal: average(those.map(({ kcal }) => kcal))!,
      count: those.length,
    }))
}

export interface SatietyAnswer {
  label: string
  isGood: boolean
}

/**
 * Looks for the stem anywhere in the text and in either case, so it also matches "Not good";
 * DENIED has to take that back.
 */
const GOOD = /good|καλ/i
/** "Not good" is not good. */
const DENIED = /(^|[^\p{L}])(not|όχι|οχι|δεν)(?=[^\p{L}]).*(good|καλ)/iu
/**
 * For scales only: with a maximum of 10, an answer of 7 or more is good.
 */
const GOOD_SHARE = 0.7

/** What the client answered on each day. */
export function satietyAnswers(entries: FeelingEntry[], { kind, max }: Pick<FeelingMetric, 'kind' | 'max'>) {
  const answers = new Map<IsoDay, SatietyAnswer>()
  const seen = new Set<IsoDay>()
  for (const { date, value, text: given } of entries) {
    if (seen.has(date)) continue
    // Marked before the check for an empty entry, so the first entry of a date settles it whether
    // or not it holds an answer.
    seen.add(date)
    const text = given?.trim()
    if (!text && value === null) continue
    // Words win over a number, even on a scale. A choice without text can't match and is not good.
    // The value is set whenever the last branch is reached, because an entry with neither was
    // skipped above.
    const isGood =
      text || kind === 'choice' ? GOOD.test(text ?? '') && !DENIED.test(text ?? '') : value! >= GOOD_SHARE * max
    answers.set(date, { label: text ? capitalize(text) : `${value}/${max}`, isGood })
  }
  return answers
}

/** Days on which the client felt full, beside those on which they didn't. */
export function splitBySatiety(days: PeriodDay[], answerOf: (date: IsoDay) => SatietyAnswer | undefined) {
  const answered = days.filter(isLogged).flatMap(({ date, kcal }) => {
    const answer = answerOf(date)
    // Days without an answer belong to neither side, so the two counts can add up to less than the
    // logged days.
    return answer ? [{ date, kcal, ...answer }] : []
  })
  if (answered.length === 0) return null
  const good = answered.filter(({ isGood }) => isGood)
  // ISO dates sort correctly as plain text, so this puts the oldest day first.
  const notGood = answered.filter(({ isGood }) => !isGood).sort((a, b) => (a.date < b.date ? -1 : 1))
  return {
    good: { count: good.length, avgKcal: average(good.map(({ kcal }) => kcal)) },
    notGood: {
      count: notGood.length,
      avgKcal: average(notGood.map(({ kcal }) => kcal)),
      days: notGood.map(({ date, label }) => ({ date, label })),
    },
  }
}
