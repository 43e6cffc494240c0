import { shiftIsoDate } from '@/lib/base/dates'
import type { TargetDay } from '@/lib/training-log/statistics'
import { clients } from '../../accounts'
import { targetDays } from '../../engines/days'
import { dietStrategies } from '../../rooms/client-nutrition/records'
import { targetsOf, targetVersions } from '../../rooms/goals/targets'
import { foodLogs } from '../../rooms/nutrition-center'
import type { SeededPerson } from '../clients'
import type { Aim } from '../people'
import type { Practice } from '../practice'
import { Random } from '../random'
import { foodStoryOf, type LoggedFood } from './foodStories'
import { platformFoodId } from './platformFoods'
import { seedSatiety } from './satiety'
import { seedStrategies } from './strategies'

/** The food log reaches back this far; older days say little and take room. */
const LOGGED_WEEKS = 8

/** Some who are long with us logged all the time, so that the charts of months are full. */
const logsSinceStart = ({ weeks, story, aim }: SeededPerson) =>
  weeks >= 26 &&
  ((story === 'thriving' && ['contest_prep', 'health', 'fat_loss'].includes(aim)) ||
    (story === 'steady' && aim === 'fat_loss'))

// name, usual grams, and what 100 g hold: kcal, protein, carbs without fibre, fat, fibre
const FOODS = {
  oats: ['Rolled oats', 60, 372, 13.5, 58.7, 7, 10],
  skyr: ['Skyr, plain', 200, 63, 11, 4, 0.2, 0],
  berries: ['Blueberries', 100, 46, 0.7, 9.2, 0.4, 2.4],
  eggs: ['Eggs, boiled', 120, 147, 12.6, 0.8, 10.3, 0],
  toast: ['Wholemeal bread', 80, 232, 9.2, 39.5, 2.6, 7],
  chicken: ['Chicken breast, grilled', 160, 158, 30.5, 0, 3.6, 0],
  rice: ['Basmati rice, cooked', 200, 129, 2.8, 27.6, 0.4, 0.7],
  salad: ['Mixed salad with olive oil', 180, 68, 1.2, 2.6, 5.6, 1.8],
  salmon: ['Salmon, baked', 150, 208, 22.4, 0, 13, 0],
  potatoes: ['Potatoes, boiled', 250, 77, 2, 16.3, 0.1, 1.9],
  lentils: ['Lentil stew', 320, 92, 6, 11.4, 2, 3.8],
  yoghurt: ['Greek yoghurt', 170, 97, 9, 3.9, 5, 0],
  apple: ['Apple', 150, 52, 0.3, 11.4, 0.2, 2.4],
  almonds: ['Almonds', 25, 612, 21, 6.9, 53, 12.5],
  shake: ['Whey protein shake', 330, 38, 7.5, 1.1, 0.5, 0],
  pizza: ['Pizza Margherita', 320, 246, 10, 30, 9.2, 2],
} satisfies Record<string, [string, number, number, number, number, number, number]>
type Food = keyof typeof FOODS

const MEALS: { slot: string; time: string; choices: Food[][] }[] = [
  {
    slot: 'breakfast',
    time: '07:40',
    choices: [
      ['oats', 'skyr', 'berries'],
      ['eggs', 'toast'],
    ],
  },
  {
    slot: 'lunch',
    time: '12:50',
    choices: [
      ['chicken', 'rice', 'salad'],
      ['lentils', 'toast'],
      ['salmon', 'potatoes'],
    ],
  },
  { slot: 'snack', time: '16:20', choices: [['apple', 'almonds'], ['shake'], ['yoghurt', 'berries']] },
  {
    slot: 'dinner',
    time: '19:30',
    choices: [
      ['salmon', 'potatoes', 'salad'],
      ['chicken', 'rice'],
      ['pizza', 'salad'],
    ],
  },
]

/** Calories a day for each kilogram of body weight. */
const KCAL_PER_KG: Record<Aim, number> = {
  fat_loss: 24,
  contest_prep: 25,
  health: 27,
  maintenance: 31,
  reverse_diet: 30,
  gaining: 37,
}

/** Nutrition goals with their changes, and the food that clients logged against them. */
export function seedFood(practice: Practice) {
  const { store, orgId, people, today } = practice
  const now = today.toISOString()
  for (const person of people.filter((one) => one.story !== 'lead')) {
    seedGoals(store, orgId, person)
    seedStrategies(practice, person)
    // Two of three clients log their food, among them all who have a refeed, an off-plan day or a diet break to eat to.
    const hasStrategy = store.count(dietStrategies, { client_id: person.clientId }) > 0
    if (!hasStrategy && !new Random(`food ${person.name}`).chance(0.67)) continue
    const recentFrom = shiftIsoDate(person.lastDay, -7 * LOGGED_WEEKS)
    const retell = foodStoryOf(practice, person) ?? ((_day, foods) => foods)
    const log = (days: Days, seed: string) => {
      const targets = targetDays(targetsOf(store, store.must(clients, person.clientId)), days.from, days.to)
      for (const { day, foods, goal } of usualDays(person, targets, seed)) {
        for (const food of retell(day, foods, goal)) {
          // Nobody has had dinner by noon.
          if (food.logged_at && food.logged_at > now) continue
          store.insert(foodLogs, { ...food, org_id: orgId, client_id: person.clientId })
        }
      }
    }
    if (logsSinceStart(person)) log({ from: person.startDay, to: shiftIsoDate(recentFrom, -1) }, 'older meals')
    log({ from: recentFrom, to: person.lastDay }, 'meals')
  }
  seedSatiety(practice)
}

interface Days {
  from: string
  to: string
}

/** A goal at the start, and a new one every eight weeks where the body weight is to change. */
function seedGoals(store: Practice['store'], orgId: string, person: SeededPerson) {
  const changes = ['fat_loss', 'contest_prep', 'gaining'].includes(person.aim) ? Math.floor((person.weeks - 1) / 8) : 0
  const step = person.aim === 'gaining' ? 120 : -100
  for (let index = 0; index <= changes; index++) {
    const from = shiftIsoDate(person.startDay, 56 * index)
    const calories = Math.round((person.weightKg * KCAL_PER_KG[person.aim]) / 50) * 50 + step * index
    const protein = Math.round(person.weightKg * 1.9)
    // A few grams more, so that the macros come to the calories exactly, as they do for a coach who types them.
    const usualFats = Math.round(person.weightKg * 0.85)
    const fats = usualFats + ((((calories - usualFats) % 4) + 4) % 4)
    const values = {
      calories,
      protein,
      carbs: (calories - 4 * protein - 9 * fats) / 4,
      fats,
      fiber: 30,
      tolerance_pct: null,
    }
    store.insert(targetVersions, {
      org_id: orgId,
      client_id: person.clientId,
      kind: 'nutrition',
      effective_date: from,
      values,
      source: 'goal_set',
      created_at: `${from}T08:00:00.000Z`,
      changed_by_name: 'Maria Lenk',
      level: 'full_macros',
      mode: 'grams',
      input: { protein, carbs: values.carbs + values.fiber, fats },
      carb_basis: 'us',
    })
  }
}

/** What a client eats day by day; nothing on the days that they don't log. */
function* usualDays(person: SeededPerson, targets: TargetDay[], seed: string) {
  const random = new Random(`${seed} ${person.name}`)
  const keeps = { thriving: 0.04, steady: 0.1 }[person.story as string] ?? 0.2
  for (const { date: day, nutrition: goal } of targets) {
    if (!goal || day < person.startDay) continue
    if (random.chance(keeps * 1.5)) {
      yield { day, foods: [], goal }
      continue
    }
    const foods: LoggedFood[] = []
    const meals = MEALS.map((meal) => ({ ...meal, foods: random.pick(meal.choices) }))
    const usual = meals
      .flatMap((meal) => meal.foods)
      .reduce((sum, food) => sum + (FOODS[food][1] * FOODS[food][2]) / 100, 0)
    const share = (goal.calories! / usual) * random.between(1 - keeps, 1 + keeps * 1.4, 2)
    for (const { slot, time, foods: chosen } of meals) {
      for (const food of chosen) {
        const [food_name, portion, kcal, protein, carbs, fat, fiber] = FOODS[food]
        const quantity_grams = Math.max(5, Math.round((portion * share) / 5) * 5)
        const amount = (per100: number) => Math.round(per100 * quantity_grams) / 100
        foods.push({
          food_id: platformFoodId(food_name),
          food_name,
          quantity_grams,
          unit_quantity: null,
          unit_label: 'g',
          nutrients_snapshot_json: {
            kcal: Math.round(amount(kcal)),
            protein: amount(protein),
            carbs: amount(carbs),
            fat: amount(fat),
            fiber: amount(fiber),
          },
          source: 'manual',
          logged_date: day,
          logged_time: time,
          logged_at: `${day}T${time}:00.000Z`,
          meal_slot: slot,
          created_date: day,
          created_time: time,
        })
      }
    }
    yield { day, foods, goal }
  }
}
