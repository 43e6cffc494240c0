/*
 * Turns a flat list of food entries into days of meals for a diary. groupFoodDiary gathers the
 * entries by date and slot or time, buildDiaryMeal makes a meal of each group, and diaryFoodOf
 * reads the single entries, on which the meal's totals, title and mode rest. The first entry of a
 * group gives the meal its time and its late mark, so the order of the input matters. Day totals
 * are summed from the meals, which are put in order of time at the end.
 */
import { format } from 'date-fns'
import { type DayRange, fromIsoDate, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { roundTo } from '@/lib/base/numbers'
import { capitalize } from '@/lib/base/text'
import type { FoodLogEntry } from './foodLog'

/** How a meal was logged, in the order of every legend. */
export const FOOD_LOG_MODES = {
  menu: { label: 'Menu', color: '#059669' },
  changed: { label: 'Changed', color: '#14b8a6' },
  free: { label: 'Free log', color: '#9ca3af' },
  photo: { label: 'Photo', color: '#0ea5e9' },
  mfp: { label: 'MyFitnessPal', color: '#57534e' },
  calories_only: { label: 'Calories only', color: '#f59e0b' },
} as const
export type FoodLogMode = keyof typeof FOOD_LOG_MODES

/**
 * Minutes between eating and writing down. The lower limit is not yet late, while the upper one,
 * seven days, still is.
 */
export const LATE_LOG_MIN_MINUTES = 120
export const LATE_LOG_MAX_MINUTES = 7 * 24 * 60
/** Weeks of weight history, and the longest period. */
export const MAX_WEEKS_BACK = 26
const WINDOW_DAYS = 28

export interface DiaryFood {
  id: string
  name: string
  /** The client or the library gave it a name. */
  named: boolean
  grams: number
  unitText: string | null
  kcal: number
  protein: number
  carbs: number
  fat: number
  fiber: number
  /** Estimated from a photo. */
  approx: boolean
  /** What the plan prescribed. */
  menuGrams: number | null
  insteadOf: string | null
}

export interface FoodDiaryMeal {
  key: string
  date: IsoDay
  slot: string | null
  time: string | null
  name: string
  mode: FoodLogMode
  kcal: number
  protein: number
  carbs: number
  fat: number
  fiber: number
  foods: DiaryFood[]
  photo: FoodLogEntry['photo'] | null
  loggedLate: boolean
  loggedAtText: string | null
  /**
   * Day and time in one string, such as "2026-03-02 14:01"; null unless the first entry has both.
   */
  writtenAtMinute: string | null
  /** Meals of the same foods are the same meal. */
  identity: string
  /** Nothing worth listing under its total. */
  bareTotal: boolean
}

export interface FoodDiaryDay {
  date: IsoDay
  meals: FoodDiaryMeal[]
  kcal: number
  protein: number
  carbs: number
  fat: number
  caloriesOnly: boolean
}

/**
 * Accepts numbers and numeric strings, and turns a missing, unreadable or infinite value into 0,
 * so that one bad value can't make a total NaN.
 */
const numberOf = (value: unknown) => (Number.isFinite(Number(value)) ? Number(value) : 0)

/**
 * The keys must be in lower case, because the source is lowered before it is looked up. A source
 * that is missing or not listed here counts as a free log.
 */
const SOURCES: Record<string, FoodLogMode> = { mfp: 'mfp', myfitnesspal: 'mfp', ai_photo: 'photo', plan: 'menu' }
export const foodLogModeOf = ({ source }: Pick<FoodLogEntry, 'source'>): FoodLogMode =>
  SOURCES[source?.toLowerCase() ?? ''] ?? 'free'

/** A bare number of calories, without a food. */
export function isCaloriesOnlyEntry({ food_id, nutrients_snapshot_json: nutrients }: FoodLogEntry): boolean {
  const { kcal, protein, carbs, fat } = nutrients ?? {}
  // A missing macro counts as 0 here. The name is not looked at, so an entry with a name but no
  // food id can still be calories only.
  return !food_id && numberOf(kcal) > 0 && [protein, carbs, fat].every((value) => numberOf(value) === 0)
}

const MOST_UNIT_LETTERS = 12

export function diaryFoodOf(entry: FoodLogEntry): DiaryFood {
  const { food_name, ai_meta_json, unit_label, unit_quantity, menu_quantity_grams, instead_of } = entry
  const nutrients = entry.nutrients_snapshot_json ?? {}
  const grams = numberOf(entry.quantity_grams)
  // Grams have a field of their own, so "g" is not taken for a unit.
  const ownUnit = unit_label && unit_label !== 'g' ? unit_label : null
  const raw = ai_meta_json?.raw_food || null
  // A longer unit can still serve as the name of a food, but it is not shown as a quantity.
  const isShort = ownUnit !== null && ownUnit.length <= MOST_UNIT_LETTERS
  return {
    id: entry.id,
    name: food_name ?? raw ?? (grams === 0 && ownUnit ? ownUnit : 'Entry'),
    named: Boolean(food_name || raw),
    grams,
    unitText: isShort && unit_quantity && unit_quantity > 0 ? `${roundTo(unit_quantity, 2)} ${ownUnit}` : null,
    kcal: numberOf(nutrients.kcal),
    protein: numberOf(nutrients.protein),
    carbs: numberOf(nutrients.carbs),
    fat: numberOf(nutrients.fat),
    fiber: numberOf(nutrients.fiber),
    approx: foodLogModeOf(entry) === 'photo',
    menuGrams: menu_quantity_grams == null ? null : numberOf(menu_quantity_grams),
    insteadOf: instead_of || null,
  }
}

function modeOfMeal(entries: FoodLogEntry[], foods: DiaryFood[]): FoodLogMode {
  // This comes before the sources are looked at: a bare number stays calories only even when its
  // source is the plan.
  if (entries.every(isCaloriesOnlyEntry)) return 'calories_only'
  // The order of the checks decides mixed meals: one MyFitnessPal entry outweighs a photo, and a
  // photo outweighs the plan.
  const modes = new Set(entries.map(foodLogModeOf))
  if (modes.has('mfp')) return 'mfp'
  if (modes.has('photo')) return 'photo'
  if (!modes.has('menu')) return 'free'
  // Reached only when something in the meal came from the plan. A prescribed quantity of 0 also
  // marks a change, hence the comparison with null.
  if (foods.some(({ menuGrams, insteadOf }) => menuGrams !== null || insteadOf)) return 'changed'
  return modes.has('free') ? 'free' : 'menu'
}

/** "Rice, Chicken & Salad": at most three of them. */
function mealTitle(foods: DiaryFood[], mode: FoodLogMode): string {
  if (mode === 'calories_only') return 'Calories, as one number'
  // Empty names are dropped before the cut, so they don't use up one of the three places.
  const names = foods.flatMap(({ name }) => name || []).slice(0, 3)
  if (names.length < 2) return names[0] ?? 'Meal'
  return `${names.slice(0, -1).join(', ')} & ${names.at(-1)}`
}

/** When a meal was written down, if that was long after it was eaten. */
function lateText({ logged_date, logged_time, created_date, created_time }: FoodLogEntry): string | null {
  if (!logged_time || !created_date || !created_time) return null
  // Both moments are read as UTC, so a change of the clocks between them can't alter the
  // difference. Seconds are cut off before ":00Z" is added.
  const moment = (day: string, time: string) => Date.parse(`${day}T${time.slice(0, 5)}:00Z`)
  const minutes = Math.round((moment(created_date, created_time) - moment(logged_date, logged_time)) / 60_000)
  // Times that can't be read give no number, and no mark.
  if (!(minutes > LATE_LOG_MIN_MINUTES && minutes <= LATE_LOG_MAX_MINUTES)) return null
  // The weekday is added only when the day differs: "14:01" on the same day, "Tue 09:15" on the
  // next.
  return created_date === logged_date ? created_time : `${format(fromIsoDate(created_date), 'EEE')} ${created_time}`
}

/**
 * The entries should belong to one date and slot, as groupFoodDiary hands them over. The identity
 * joins the sorted names in lower case, so "Rice" with "Oil" and "oil" with "rice" both give
 * "oil|rice", whatever the quantities.
 */
export function buildDiaryMeal(date: IsoDay, key: string, slot: string | null, entries: FoodLogEntry[]): FoodDiaryMeal {
  const foods = entries.map(diaryFoodOf)
  const sum = (field: 'kcal' | 'protein' | 'carbs' | 'fat' | 'fiber') =>
    foods.reduce((total, food) => total + food[field], 0)
  const [first] = entries
  const mode = modeOfMeal(entries, foods)
  const loggedAtText = first ? lateText(first) : null
  return {
    key,
    date,
    slot,
    time: first?.logged_time ?? null,
    name: mealTitle(foods, mode),
    mode,
    kcal: sum('kcal'),
    protein: sum('protein'),
    carbs: sum('carbs'),
    fat: sum('fat'),
    fiber: sum('fiber'),
    foods,
    photo: entries.find(({ photo }) => photo?.url || photo?.note)?.photo ?? null,
    loggedLate: loggedAtText !== null,
    loggedAtText,
    writtenAtMinute: first?.created_date && first.created_time ? `${first.created_date} ${first.created_time}` : null,
    identity:
      mode === 'calories_only'
        ? 'calories-only'
        : foods
            .map(({ name }) => name.toLowerCase())
            .sort()
            .join('|'),
    bareTotal: mode === 'calories_only' || foods.every(({ named, grams }) => !named && grams === 0),
  }
}

/**
 * Sorts after every real "HH:mm" when compared as text, which puts meals without a time last.
 */
const NO_TIME = '99:99'

/** The entries of a slot are one meal; those without a slot are one for each time. */
export function groupFoodDiary(entries: FoodLogEntry[]): Map<IsoDay, FoodDiaryDay> {
  const groups = new Map<string, { date: IsoDay; slot: string | null; entries: FoodLogEntry[] }>()
  for (const entry of entries) {
    const { logged_date: date, logged_time, logged_at } = entry
    // A slot that is empty or just spaces counts as none.
    const slot = entry.meal_slot?.trim() || null
    // Gives "2026-03-02|lunch" or "2026-03-02|t:19:00"; the "t:" sets times apart from slot names.
    // Entries of a day with no slot, time or moment of logging share one key and become one meal.
    const key = `${date}|${slot ?? `t:${logged_time ?? logged_at ?? ''}`}`
    const group = groups.get(key) ?? { date, slot, entries: [] }
    group.entries.push(entry)
    groups.set(key, group)
  }
  const days = new Map<IsoDay, FoodDiaryDay>()
  for (const [key, { date, slot, entries }] of groups) {
    const meal = buildDiaryMeal(date, key, slot, entries)
    // caloriesOnly starts as true and is lost for good with the first meal of another mode.
    const day = days.get(date) ?? { date, meals: [], kcal: 0, protein: 0, carbs: 0, fat: 0, caloriesOnly: true }
    days.set(date, {
      date,
      meals: [...day.meals, meal],
      kcal: day.kcal + meal.kcal,
      protein: day.protein + meal.protein,
      carbs: day.carbs + meal.carbs,
      fat: day.fat + meal.fat,
      caloriesOnly: day.caloriesOnly && meal.mode === 'calories_only',
    })
  }
  const timeOf = ({ time }: FoodDiaryMeal) => time ?? NO_TIME
  for (const day of days.values()) {
    // Sorting is stable, so meals of the same time keep the order of their entries. mealSlotLabel
    // numbers meals by the index it is given, so labels are best made after this step.
    day.meals.sort((a, b) => (timeOf(a) < timeOf(b) ? -1 : timeOf(a) > timeOf(b) ? 1 : 0))
  }
  return days
}

export const mealSlotLabel = ({ slot }: Pick<FoodDiaryMeal, 'slot'>, index: number) =>
  slot ? capitalize(slot) : `Meal ${index + 1}`

/** Long periods are read in parts. */
export function diaryWindows(from: IsoDay, to: IsoDay): DayRange[] {
  const windows: DayRange[] = []
  for (let start = from; start <= to; start = shiftIsoDate(start, WINDOW_DAYS)) {
    // Both ends belong to a part, hence one day less than the step: the next part begins the day
    // after. The last one is cut at `to`, and a `from` after `to` gives no parts.
    const end = shiftIsoDate(start, WINDOW_DAYS - 1)
    windows.push({ from: start, to: end < to ? end : to })
  }
  return windows
}
