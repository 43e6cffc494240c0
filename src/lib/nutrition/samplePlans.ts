/*
 * Builds three filled-in sample plans: a written one, a PDF one and one of macros. Each builder
 * takes what `newPlan` makes for the type and spreads sample content over it, so ids and defaults
 * come from there. The text and the table of days are constants that the builders only read. For
 * macros, the compact rows of the table pass through `macrosOf` to become named fields on days and
 * meals.
 */
import { type EditorPlan, hashText, type MacrosPlan, newMacrosDay, newMacrosMeal, newPlan } from './editorPlan'
import type { MacrosPlanDay } from './planContent'

/*
 * Plans to start from, and to show what each type is for.
 */

const SAMPLE_TEXT = `## Day 1

### Breakfast
- 60g rolled oats with 200ml skimmed milk
- 1 banana
- 20g walnuts

### Lunch
- 150g grilled chicken breast
- 180g cooked basmati rice
- Mixed green salad with 1 tbsp olive oil

### Dinner
- 160g baked salmon
- 250g roasted potatoes
- 150g steamed broccoli

### Snack
- 170g Greek yogurt (2%)
- 100g blueberries

## Day 2

### Breakfast
- 3 scrambled eggs
- 2 slices wholemeal toast
- 1 tomato

### Lunch
- 1 tin of tuna in water
- 200g cooked chickpeas
- Cucumber and red onion
- 1 tbsp olive oil

### Dinner
- 180g lean beef strips
- 200g cooked noodles
- 200g stir-fried vegetables

### Snack
- 1 apple
- 30g almonds
`

/**
 * Text and hash both come from `SAMPLE_TEXT`, so they agree even after the sample is edited.
 */
export function demoTextPlan(): EditorPlan {
  const plan = newPlan('TEXT', 'Multi-Day Cutting Plan')
  return {
    ...plan,
    textSource: { ...plan.textSource!, textContent: SAMPLE_TEXT, sourceVersionHash: hashText(SAMPLE_TEXT) },
  }
}

/**
 * The document's address starts at the root of the site, so the app itself has to serve the file.
 */
export function demoPdfPlan(): EditorPlan {
  const plan = newPlan('PDF', 'Performance Athlete Plan')
  return {
    ...plan,
    pdfSource: {
      ...plan.pdfSource!,
      documentUrl: '/demo-nutrition-plan.pdf',
      documentName: 'athlete_nutrition_plan.pdf',
    },
  }
}

/**
 * All four are plain numbers, so the compiler won't notice two of them swapped: [500, 35, 50, 18]
 * means 500 calories, 35 protein, 50 carbs and 18 fats.
 */
type Amounts = [calories: number, protein: number, carbs: number, fats: number]

const macrosOf = ([calories, protein, carbs, fats]: Amounts) => ({ calories, protein, carbs, fats })

/**
 * The meals of a day add up to its goal in every figure. On the training day the calories are 500
 * + 700 + 400 + 900 = 2500 and the protein 35 + 50 + 25 + 70 = 180. Change a meal and the goal
 * together.
 */
const SAMPLE_DAYS: { name: string; goal: Amounts; meals: [name: string, amounts: Amounts, notes?: string][] }[] = [
  {
    name: 'Training Day',
    goal: [2500, 180, 280, 75],
    meals: [
      ['Breakfast', [500, 35, 50, 18], 'Focus on protein and complex carbs'],
      ['Lunch', [700, 50, 80, 20]],
      ['Pre-Workout', [400, 25, 60, 8], 'Eat 1.5-2 hours before training'],
      ['Post-Workout + Dinner', [900, 70, 90, 29], 'Largest meal of the day after training'],
    ],
  },
  {
    name: 'Rest Day',
    goal: [2100, 180, 180, 80],
    meals: [
      ['Breakfast', [450, 40, 35, 18]],
      ['Lunch', [650, 50, 55, 25]],
      ['Dinner', [700, 60, 60, 25]],
      ['Evening Snack', [300, 30, 30, 12]],
    ],
  },
]

export function demoMacrosPlan(): MacrosPlan {
  const plan = newPlan('MACROS', 'Flexible Dieting - 2500 kcal')
  const days = SAMPLE_DAYS.map(({ name, goal, meals }, index): MacrosPlanDay => {
    // The day has to exist before its meals, since they are made with its id.
    const day = newMacrosDay(plan.id, index)
    return {
      ...day,
      dayName: name,
      dailyGoal: macrosOf(goal),
      meals: meals.map(([mealName, amounts, notes], position) => ({
        ...newMacrosMeal(day.id, position),
        mealName,
        ...macrosOf(amounts),
        ...(notes && { notes }),
      })),
    }
  })
  return { ...plan, days }
}
