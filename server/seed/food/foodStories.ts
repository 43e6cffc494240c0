import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { toTenth } from '@/lib/base/numbers'
import type { FoodLogEntry } from '@/lib/nutrition-center/foodLog'
import type { NutritionTarget } from '@/lib/training-log/statistics'
import type { SeededPerson } from '../clients'
import { seedEntry } from '../fullLogs'
import { type Colour, makePng } from '../madeFiles'
import type { Practice } from '../practice'
import { Random } from '../random'
import { platformFoodId } from './platformFoods'

/** A food as it is logged; what names its client is added when it is stored. */
export type LoggedFood = Omit<FoodLogEntry, 'id' | 'client_id' | 'org_id'>

/** What a client logs of a usual day. It may be empty: the day was forgotten. */
type Telling = (day: IsoDay, foods: LoggedFood[], goal: NutritionTarget) => LoggedFood[]

const weekdayOf = (day: IsoDay) => new Date(`${day}T12:00:00Z`).getUTCDay()
const [SUNDAY, MONDAY, TUESDAY, THURSDAY, FRIDAY, SATURDAY] = [0, 1, 2, 4, 5, 6]

const scaled = (food: LoggedFood, factor: number): LoggedFood => {
  const { micros, ...nutrients } = food.nutrients_snapshot_json ?? {}
  const grams = Object.entries(nutrients).map(([key, value]) => [key, toTenth(Number(value) * factor)])
  return {
    ...food,
    quantity_grams: Math.round(Number(food.quantity_grams) * factor),
    nutrients_snapshot_json: { ...Object.fromEntries(grams), ...(micros && { micros }) },
  }
}

/** Who logs in another way than most, by what they are. */
export function foodStoryOf(practice: Practice, person: SeededPerson): Telling | undefined {
  const { story, aim, weeks } = person
  if (weeks < 26) return undefined
  if (story === 'thriving' && aim === 'health') return onTarget(person, practice.today.toISOString())
  if (story === 'thriving' && aim === 'fat_loss') return fromThePlan(person)
  if (story === 'thriving' && aim === 'contest_prep') return fromThePlan(person, withAnotherApp(person))
  if (story === 'steady' && aim === 'fat_loss') return withHighSaturdays(practice, person)
  return undefined
}

// name, slot, time, usual grams (0 for what fills up the day), and what 100 g hold: kcal, protein, carbs without fibre, fat, fibre
type Portion = [name: string, slot: string | null, time: string, grams: number, per100: number[]]

const USUAL: Portion[] = [
  ['Rolled oats', 'breakfast', '07:30', 50, [372, 13.5, 58.7, 7, 10]],
  ['Skyr, plain', 'breakfast', '07:30', 150, [63, 11, 4, 0.2, 0]],
  ['Blueberries', 'breakfast', '07:30', 100, [46, 0.7, 9.2, 0.4, 2.4]],
  ['Chicken breast, grilled', 'lunch', '12:40', 0, [158, 30.5, 0, 3.6, 0]],
  ['Basmati rice, cooked', 'lunch', '12:40', 0, [129, 2.8, 27.6, 0.4, 0.7]],
  ['Mixed salad with olive oil', 'lunch', '12:40', 180, [68, 1.2, 2.6, 5.6, 1.8]],
  // Whatever is eaten between meals she logs without a slot.
  ['Apple', null, '16:10', 150, [52, 0.3, 11.4, 0.2, 2.4]],
  ['Almonds', null, '16:10', 0, [612, 21, 6.9, 53, 12.5]],
  ['Wholemeal bread', 'dinner', '19:10', 80, [232, 9.2, 39.5, 2.6, 7]],
  ['Greek yoghurt', 'dinner', '19:10', 100, [97, 9, 3.9, 5, 0]],
]

/** What fills the day up to the goal: the food, and which of its values counts. */
const FILLERS = [
  { name: 'Chicken breast, grilled', macro: 'protein', at: 1 },
  { name: 'Basmati rice, cooked', macro: 'carbs', at: 2 },
  { name: 'Almonds', macro: 'fats', at: 3 },
] as const

/** Grams of each food that bring protein, carbohydrate and fat to the goal. Each filler shifts the others a little. */
function portionsFor(goal: NutritionTarget): number[] {
  const grams = USUAL.map(([, , , usual]) => usual)
  for (let round = 0; round < 6; round++) {
    for (const { name, macro, at } of FILLERS) {
      const filler = USUAL.findIndex((one) => one[0] === name)
      const others = USUAL.reduce(
        (sum, one, index) => sum + (index === filler ? 0 : (grams[index]! * one[4][at]!) / 100),
        0,
      )
      grams[filler] = Math.max(10, (((goal[macro] ?? 0) - others) * 100) / USUAL[filler]![4][at]!)
    }
  }
  return grams
}

/** Weighs everything and keeps calories and macros nearly every day. Hardly a day is missing; a day is told at its end. */
function onTarget({ name, lastDay }: SeededPerson, now: string): Telling {
  const random = new Random(`on target ${name}`)
  const streakFrom = shiftIsoDate(lastDay, -17)
  return (day, _foods, goal) => {
    const isRecent = day >= streakFrom
    if (`${day}T20:00` > now || (!isRecent && random.chance(0.05))) return []
    // Dinner with friends, now and then.
    const share = !isRecent && random.chance(0.12) ? random.between(1.09, 1.2, 2) : random.between(0.98, 1.02, 3)
    const portions = portionsFor(goal)
    return USUAL.map(([food_name, meal_slot, time, , per100], index) => {
      const grams = Math.round(portions[index]! * share)
      const [kcal, protein, carbs, fat, fiber] = per100.map((value) => Math.round(value * grams) / 100)
      const hasUnit = food_name === 'Wholemeal bread'
      return {
        ...loggedAt(day, time),
        food_id: platformFoodId(food_name),
        food_name,
        meal_slot,
        quantity_grams: grams,
        unit_quantity: hasUnit ? 2 : null,
        unit_label: hasUnit ? 'slices' : 'g',
        nutrients_snapshot_json: { kcal: Math.round(kcal!), protein, carbs, fat, fiber },
      }
    })
  }
}

const loggedAt = (day: IsoDay, time: string) => ({
  food_id: null,
  food_name: null,
  quantity_grams: null,
  unit_quantity: null,
  unit_label: null,
  nutrients_snapshot_json: null,
  source: 'manual',
  meal_slot: null,
  logged_date: day,
  logged_time: time,
  logged_at: `${day}T${time}:00.000Z`,
  created_date: day,
  created_time: time,
})

const UNITS: Record<string, [unit: string, several: string, grams: number]> = {
  'Eggs, boiled': ['egg', 'eggs', 60],
  'Wholemeal bread': ['slice', 'slices', 40],
  Apple: ['apple', 'apples', 150],
}

/** What the plan had in the place of a food. */
const SWAPPED_FOR: Record<string, string> = {
  'Skyr, plain': 'Cottage cheese',
  Blueberries: 'Raspberries',
  'Wholemeal bread': 'Rye bread',
  'Chicken breast, grilled': 'Turkey breast',
  'Basmati rice, cooked': 'Potatoes, boiled',
  'Potatoes, boiled': 'Basmati rice, cooked',
  Almonds: 'Walnuts',
}

/** Eats what the plan says, with another amount or another food here and there. Sundays are free. */
function fromThePlan({ name }: SeededPerson, retell: Telling = (_day, foods) => foods): Telling {
  const random = new Random(`plan ${name}`)
  return (day, foods, goal) => {
    const isFree = weekdayOf(day) === SUNDAY
    const told = foods.map((food, index): LoggedFood => {
      const [unit, several, grams] = UNITS[food.food_name ?? ''] ?? []
      const count = grams && Math.round((2 * Number(food.quantity_grams)) / grams) / 2
      const inUnits = count ? { unit_quantity: count, unit_label: count === 1 ? unit! : several! } : {}
      if (isFree) return { ...food, ...inUnits }
      const isChanged = index > 0 && random.chance(0.06)
      const isSwapped = index > 0 && random.chance(0.04)
      return {
        ...food,
        ...inUnits,
        source: 'plan',
        ...(isChanged && { menu_quantity_grams: Math.round(Number(food.quantity_grams) / 50 + 1) * 40 }),
        ...(isSwapped && { instead_of: SWAPPED_FOR[food.food_name ?? ''] ?? null }),
      }
    })
    return retell(day, told, goal)
  }
}

/** For five weeks in the middle the food came from another app, which names the vitamins itself. */
function withAnotherApp({ lastDay }: SeededPerson): Telling {
  const [from, to] = [shiftIsoDate(lastDay, -63), shiftIsoDate(lastDay, -29)]
  return (day, foods) =>
    day < from || day > to
      ? foods
      : foods.map(({ menu_quantity_grams: _, instead_of: __, ...food }) => ({
          ...food,
          source: 'myfitnesspal',
          nutrients_snapshot_json: {
            ...food.nutrients_snapshot_json,
            micros: { sodiumMgPerG: Number(food.quantity_grams), vitaminCMgPerG: 0, sugarPerG: 2.5 },
          },
        }))
}

const PHOTO_NOTES = [
  'Dinner at my sister’s. I had about half of the plate.',
  'Canteen: I don’t know what is in the sauce.',
  'Πίτσα με τα παιδιά. Two slices, promised!',
]

/** Does well from Monday to Friday and eats on Saturdays. Logs late, in haste, by photo, or not at all. */
function withHighSaturdays({ store, files, orgId }: Practice, person: SeededPerson): Telling {
  const random = new Random(`saturdays ${person.name}`)
  const photos = PLATES.map((plate, index) => {
    const picture = { name: `meal-${index + 1}.png`, type: 'image/png', bytes: makePlate(plate) }
    return files.publicUrl(files.save(store, picture, { org_id: orgId, folder: 'meals' }))
  })
  let week = 0
  return (day, foods, goal) => {
    const weekday = weekdayOf(day)
    if (weekday === MONDAY) week += 1
    if (foods.length === 0) return foods
    const isWeek = (every: number, at: number) => week % every === at
    if (weekday === SATURDAY) return foods.map((food) => scaled(food, random.between(1.3, 1.5, 2)))
    // Breakfast, and then the day ran away.
    if (weekday === MONDAY && isWeek(4, 2)) return foods.filter(({ meal_slot }) => meal_slot === 'breakfast')
    if (weekday === SUNDAY && isWeek(3, 1)) {
      const kcal = Math.round((goal.calories ?? 2000) / 50 + random.whole(-4, 8)) * 50
      return [{ ...loggedAt(day, '21:15'), nutrients_snapshot_json: { kcal } }]
    }
    if (weekday === THURSDAY && isWeek(4, 0)) {
      const totals = {
        'sys-calories': goal.calories,
        'sys-protein': goal.protein,
        // Who types it counts the fibre among it, as the practice does.
        'sys-carbs': (goal.carbs ?? 0) + (goal.fiber ?? 0),
        'sys-fats': goal.fats,
      }
      for (const [metric_key, usual] of Object.entries(totals)) {
        const value = Math.round((usual ?? 0) * random.between(0.92, 1.08, 2))
        seedEntry(store, orgId, person, day, { metric_key, value, unit: metric_key === 'sys-calories' ? 'kcal' : 'g' })
      }
      return []
    }
    if (weekday === TUESDAY && isWeek(2, 0)) {
      const written = isWeek(4, 0)
        ? { created_time: '22:05' }
        : { created_date: shiftIsoDate(day, 1), created_time: '08:10' }
      return foods.map((food) => ({ ...food, ...written }))
    }
    if (weekday === FRIDAY) {
      const photo = {
        url: random.pick(photos),
        note: random.chance(0.7) ? random.pick(PHOTO_NOTES) : null,
        confidence: random.between(0.4, 0.9, 2),
      }
      return foods.map((food) => (food.meal_slot === 'dinner' ? { ...food, source: 'ai_photo', photo } : food))
    }
    return foods
  }
}

const PLATES: [Colour, Colour, Colour][] = [
  [
    [206, 92, 58],
    [232, 190, 96],
    [108, 150, 78],
  ],
  [
    [150, 104, 66],
    [240, 226, 196],
    [86, 138, 72],
  ],
  [
    [226, 136, 108],
    [214, 178, 120],
    [142, 172, 92],
  ],
]

/** A plate from above: three things to eat on white, on a wooden table. */
const makePlate = ([first, second, third]: [Colour, Colour, Colour]) =>
  makePng(240, 180, (x, y) => {
    const distance = Math.hypot(x - 120, y - 90)
    if (distance > 80) return y % 30 < 2 ? [122, 88, 60] : [148, 108, 74]
    if (distance > 74) return [214, 214, 210]
    if (distance > 58) return [246, 246, 242]
    const angle = Math.atan2(y - 90, x - 120)
    return angle > 1 ? first : angle > -1 ? second : third
  })
