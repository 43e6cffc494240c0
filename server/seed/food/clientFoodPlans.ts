/*
 * Gives up to five seeded clients their plans, each client found by an exact aim, story and number
 * of weeks. Every plan passes through addPlan, which dates it back from the practice's today,
 * stores it and, unless it has ended or is a second one, makes it the main plan. Contents are
 * written out here or come from the practice's templates, which must be in the store beforehand.
 * One client also gets snapshots, cut from the main plan that addPlan returns.
 */
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { macroGoalContentOf } from '@/lib/client-nutrition/macroGoalPlan'
import { macrosOfContent } from '@/lib/client-nutrition/planDraft'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import type { NutritionPlanContent, PlanContentMeal } from '@/lib/nutrition/planContent'
import { type ClientNutritionPlanRow, clientNutritionPlans, makeMainPlan } from '../../rooms/client-nutrition'
import { snapshots } from '../../rooms/client-nutrition/records'
import { nutritionPlans } from '../../rooms/nutrition'
import type { SeededPerson } from '../clients'
import type { Person } from '../people'
import type { Practice } from '../practice'
import { planAttachments } from './planTemplates'

/**
 * Spread before the result of macrosOfContent, so that a number it doesn't give is stored as null.
 */
const NO_NUMBERS = { calories: null, protein: null, carbs: null, fats: null, fiber: null }

/** Clients whose plans are more than a text: of foods, of numbers, and guidelines with files. */
export function seedClientFoodPlans(practice: Practice) {
  // Without a match that client's plans are left out silently, so changed aims, stories or weeks
  // among the people can empty a case here.
  const find = (concerns: (person: Person) => boolean) => practice.people.find(concerns)
  const eater = find(({ aim, story, weeks }) => aim === 'fat_loss' && story === 'slipping' && weeks === 16)
  const gainer = find(({ aim, story, weeks }) => aim === 'gaining' && story === 'thriving' && weeks === 26)
  const dieter = find(({ aim, story, weeks }) => aim === 'fat_loss' && story === 'steady' && weeks === 26)
  const reader = find(({ aim, story, weeks }) => aim === 'health' && story === 'steady' && weeks === 22)
  const counter = find(({ aim, story, weeks }) => aim === 'fat_loss' && story === 'thriving' && weeks === 8)
  if (eater) addPlansOfFoods(practice, eater)
  if (dieter) addPlan(practice, dieter, { ...templateNamed(practice, 'Steady week, 7 days'), startedDaysAgo: 40 })
  if (gainer) addPlan(practice, gainer, growingDays(practice))
  if (reader) addGuidelines(practice, reader)
  if (counter) addMacroGoal(practice, counter)
}

interface NewPlan extends Pick<ClientNutritionPlan, 'name' | 'plan_type' | 'content_json'> {
  startedDaysAgo: number
  /**
   * Counts back from today, like the start. Even 0 means ended, because addPlan compares with
   * undefined.
   */
  endedDaysAgo?: number
  isSecond?: boolean
}

function addPlan({ store, orgId, today }: Practice, { clientId }: SeededPerson, plan: NewPlan): ClientNutritionPlanRow {
  const { name, plan_type, content_json, startedDaysAgo, endedDaysAgo, isSecond = false } = plan
  const day = (daysAgo: number) => shiftIsoDate(toIsoDate(today), -daysAgo)
  const isPast = endedDaysAgo !== undefined
  const stored = store.insert(clientNutritionPlans, {
    client_id: clientId,
    org_id: orgId,
    name,
    plan_type,
    mode: 'copy',
    source_nutrition_plan_id: null,
    description: null,
    content_json,
    ...NO_NUMBERS,
    ...macrosOfContent(plan, content_json),
    start_date: day(startedDaysAgo),
    end_date: isPast ? day(endedDaysAgo) : null,
    status: isPast ? 'archived' : 'active',
    is_main: false,
    created_at: `${day(startedDaysAgo)}T08:00:00.000Z`,
  })
  // Rows go in with is_main false, and makeMainPlan is called only for a plan in use that isn't a
  // second one.
  return isPast || isSecond ? stored : makeMainPlan(store, stored)
}

function templateNamed({ store, orgId }: Practice, name: string) {
  const template = store.list(nutritionPlans, { org_id: orgId }).find((one) => one.name === name)
  if (!template) throw new Error(`There is no template "${name}"`)
  return { name, plan_type: template.plan_type, content_json: template.content_json }
}

/** The training day of the library, with two of its meals a second time. */
function growingDays(practice: Practice): NewPlan {
  const { content_json, ...template } = templateNamed(practice, 'Training and rest days')
  // Only the first day is used, so it must hold the meals that are copied by name below; otherwise
  // reading their options throws.
  const [day] = content_json.days!
  // The copy gets new ids down to its ingredients, so that it doesn't share them with the original
  // in the same day: x becomes x-again. A second copy of the same meal would repeat those ids.
  const again = (name: string, as: string): PlanContentMeal => {
    const meal = day!.meals.find((one) => one.name === name)!
    const copyId = (id: string) => `${id}-again`
    const options = meal.options.map((option) => ({
      ...option,
      id: copyId(option.id),
      ingredients: option.ingredients.map((line) => ({ ...line, id: copyId(line.id) })),
    }))
    return { ...meal, id: copyId(meal.id), name: as, options }
  }
  const meals = [...day!.meals, again('Lunch', 'Second lunch'), again('After training', 'Late snack')]
  const days = [{ ...day!, name: 'Every day', meals }]
  // The new content holds just days, so whatever else the template's content has is dropped. The
  // name is true as long as the first day has four meals: 4 + 2 = 6.
  return { ...template, name: 'Six meals to grow', content_json: { days }, startedDaysAgo: 34 }
}

/** Two plans in use, one from before, and earlier versions of the main one. */
function addPlansOfFoods(practice: Practice, person: SeededPerson) {
  const steady = templateNamed(practice, 'Steady week, 7 days')
  // Ends 62 days ago, the day before the main plan starts, so the two neither overlap nor leave a
  // gap.
  addPlan(practice, person, { ...steady, name: 'First weeks', startedDaysAgo: 110, endedDaysAgo: 62 })
  addPlan(practice, person, { ...steady, name: 'Weeks on the road', startedDaysAgo: 20, isSecond: true })
  const training = templateNamed(practice, 'Training and rest days')
  const main = addPlan(practice, person, { ...training, startedDaysAgo: 61 })

  const { days = [] } = main.content_json
  // Made by changing the main plan's days: the first day alone, then three meals a day at most,
  // then other day names. A label makes the snapshot manual, its absence auto.
  const versions: [daysAgo: number, content: NutritionPlanContent, label?: string][] = [
    [61, { days: days.slice(0, 1) }],
    [33, { days: days.map((day) => ({ ...day, meals: day.meals.slice(0, 3) })) }, 'Before the fourth meal'],
    [12, { days: days.map((day) => ({ ...day, name: `${day.name}, draft` })) }],
  ]
  for (const [daysAgo, content_json, label] of versions) {
    // Macros are worked out anew for each version, because its content differs from the main
    // plan's.
    practice.store.insert(snapshots, {
      plan_id: main.id,
      client_id: main.client_id,
      org_id: main.org_id,
      content_json,
      ...NO_NUMBERS,
      ...macrosOfContent(main, content_json),
      snapshot_type: label ? 'manual' : 'auto',
      label: label ?? null,
      created_at: `${shiftIsoDate(toIsoDate(practice.today), -daysAgo)}T16:20:00.000Z`,
    })
  }
}

function addGuidelines(practice: Practice, person: SeededPerson) {
  addPlan(practice, person, {
    name: 'Eating with high blood pressure',
    plan_type: 'guidelines',
    startedDaysAgo: 90,
    content_json: {
      html: [
        '<h2>The plate</h2>',
        '<p>Half vegetables, a quarter protein, a quarter potatoes, rice or bread.</p>',
        '<h2>Salt</h2>',
        '<ul><li>Cook without it, and salt at the table</li><li>Bread, cheese and sausage hold the most</li></ul>',
        '<p><strong>Doctor says otherwise?</strong> Then that holds. Write to me.</p>',
      ].join(''),
      attachments: planAttachments(practice),
    },
  })
}

function addMacroGoal(practice: Practice, person: SeededPerson) {
  // Calories are typed in, not worked out, so keep them at 4 for a gram of protein or carbs and 9
  // for fats: breakfast is 4 * 30 + 4 * 60 + 9 * 15 = 495.
  const meal = (id: string, name: string, calories: number, protein: number, carbs: number, fats: number) => ({
    id,
    name,
    calories,
    protein,
    carbs,
    fats,
    fiber: 8,
    notes: '',
  })
  // The spread comes first, so that the notes and days given here win over its own.
  const content = {
    ...macroGoalContentOf(null),
    notes: 'Weigh what you cook, and log it before you eat.',
    days: [
      {
        id: 'training',
        name: 'Training day',
        mode: 'per_meal',
        dailyTargets: { calories: 0 },
        meals: [
          meal('breakfast', 'Breakfast', 495, 30, 60, 15),
          meal('lunch', 'Lunch', 622, 45, 70, 18),
          meal('dinner', 'Dinner', 665, 45, 65, 25),
        ],
      },
      {
        id: 'rest',
        name: 'Rest day',
        mode: 'daily',
        dailyTargets: { calories: 1716, protein: 120, carbs: 165, fats: 64, fiber: 28 },
        meals: [],
      },
    ],
  }
  // The cast through unknown switches off the check of the content's shape, so a misspelt field
  // would still compile.
  addPlan(practice, person, {
    name: 'Numbers for training and rest',
    plan_type: 'macro_goal',
    startedDaysAgo: 25,
    content_json: content as unknown as NutritionPlanContent,
  })
}
