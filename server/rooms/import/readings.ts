import { newId } from '@/lib/base/ids'
import { wordsOfName } from '@/lib/exercises/search'
import type { ExerciseMatch, FoodMatch, ImportAnswers } from '@/lib/import/jobs/records'
import type { PlanContentDay, PlanContentIngredient } from '@/lib/nutrition/planContent'
import type { NutritionReading, PlanItem } from './analysis/plans'
import type { ProgramReading } from './analysis/program'
import type { Situation } from './situation'

/** Three words of four in common: less than that is another movement. */
const SAME = 75

export type MatchedExercise = ExerciseMatch & { id: string | null }

/** Which exercise of the library each name of a program stands for. */
export function matchExercises(
  { workouts }: ProgramReading,
  answers: ImportAnswers,
  situation: Situation,
): MatchedExercise[] {
  const { byId, matches } = situation.library()
  const names = [...new Set(workouts.flatMap(({ exercises }) => exercises.map(({ name }) => name)))]
  return names.map((name) => {
    const found = matches([name])
    const best = found[0] && found[0].score >= SAME ? found[0] : undefined
    const chosen = answers.exercises?.[name]
    const alternatives = found.filter((one) => one !== best).map(({ id, name }) => ({ id, name }))
    if (!best) return { name, matched: false, alternatives, id: chosen ?? null }
    const [written, matched] = [wordsOfName(name), wordsOfName(best.name)]
    return {
      name,
      matched: true,
      matched_name: byId.get(best.id)!.name,
      added: matched.filter((word) => !written.includes(word)),
      lost: written.filter((word) => !matched.includes(word)),
      alternatives,
      id: chosen ?? best.id,
    }
  })
}

interface MatchedFood {
  match: FoodMatch
  ingredient: PlanContentIngredient
}

/** Macros this far apart are those of another food, or of another way to prepare it. */
const CLEARLY = 0.25

function matchFood(item: PlanItem, situation: Situation): MatchedFood {
  const { byId, matches } = situation.foods()
  const [found] = matches([item.name])
  const food = found && found.score >= SAME ? byId.get(found.id) : undefined
  const unit =
    item.unit === 'piece'
      ? food?.serving_units_json.find(({ unitId }) => unitId !== 'gram' && unitId !== 'g')
      : undefined
  const quantity = item.quantity ?? (unit ? 1 : 100)
  const grams = quantity * (unit?.gramsPerUnit ?? 1)
  const per = food?.nutrients_per_gram_json
  const known = per && {
    calories: per.caloriesPerG * grams,
    protein: per.proteinPerG * grams,
    carbs: per.carbsPerG * grams,
    fats: per.fatsPerG * grams,
    fiber: per.fiberPerG * grams,
  }
  const isOther =
    known && item.calories !== null && Math.abs(known.calories - item.calories) > CLEARLY * Math.max(known.calories, 20)
  const isKept = !known || isOther || (item.unit === 'piece' && !unit && item.calories !== null)
  const own = {
    calories: item.calories ?? 0,
    protein: item.protein ?? 0,
    carbs: item.carbs ?? 0,
    fats: item.fats ?? 0,
    fiber: 0,
  }
  const macros = isKept ? own : known
  const round = (value: number) => Math.round(value * 10) / 10
  const unitId = isKept ? 'g' : (unit?.unitId ?? 'g')
  return {
    match: {
      name: item.name,
      status: isKept ? 'kept' : 'matched',
      quantity: item.quantity,
      unit: item.unit === 'piece' ? 'piece' : 'g',
      reason: isKept
        ? food
          ? 'the macros of the file differ from the database'
          : 'not in the food database'
        : undefined,
    },
    ingredient: {
      id: newId(),
      foodId: isKept ? '' : food!.id,
      foodName: isKept ? item.name : food!.name,
      quantity,
      unitId,
      unitLabel: unitId,
      calories: Math.round(macros.calories),
      protein: round(macros.protein),
      carbs: round(macros.carbs),
      fats: round(macros.fats),
      fiber: round(macros.fiber),
      alternatives: [],
    },
  }
}

const LABELS = ['A', 'B', 'C'] as const

/** A plan as it is stored, with what became of each of its foods. */
export function buildPlan(reading: NutritionReading, situation: Situation) {
  const foods: FoodMatch[] = []
  const days = reading.days.map(
    (day): PlanContentDay => ({
      id: newId(),
      name: day.name,
      meals: day.meals.map((meal) => ({
        id: newId(),
        name: meal.name,
        options: meal.options.map((items, at) => ({
          id: newId(),
          label: LABELS[at]!,
          ingredients: items.map((item) => {
            const { match, ingredient } = matchFood(item, situation)
            if (!foods.some(({ name }) => name === match.name)) foods.push(match)
            return ingredient
          }),
        })),
      })),
    }),
  )
  return { days, foods }
}
