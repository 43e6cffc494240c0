import type { IsoDay } from '@/lib/base/dates'
import type { FoodDiaryDay, FoodDiaryMeal, FoodLogMode } from './diary'
import { countMealModes } from './patterns'

/** What made a day too much: its largest meal outside the menu. */
export function mealBehindExcess(days: ReadonlyMap<IsoDay, FoodDiaryDay>, date: IsoDay): FoodDiaryMeal | null {
  const offMenu = (days.get(date)?.meals ?? []).filter(({ mode }) => mode !== 'menu' && mode !== 'calories_only')
  return offMenu.reduce<FoodDiaryMeal | null>((most, meal) => (most && most.kcal >= meal.kcal ? most : meal), null)
}

const OTHER_MODES: [FoodLogMode, string][] = [
  ['changed', 'changed'],
  ['free', 'free log'],
  ['photo', 'from a photo'],
  ['mfp', 'from MyFitnessPal'],
]

/** How many meals were eaten as planned, and how the others were logged. Nothing without a meal that has foods. */
export function menuAdherence(meals: FoodDiaryMeal[]) {
  const counts = countMealModes(meals)
  if (counts.total === 0) return null
  const others = OTHER_MODES.flatMap(([mode, words]) => (counts[mode] ? `${counts[mode]} ${words}` : []))
  return { asPlanned: counts.menu ?? 0, total: counts.total, others }
}
