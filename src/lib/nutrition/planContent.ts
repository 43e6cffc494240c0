/** The body of a nutrition plan, `content_json`, of templates and of clients' plans alike. */

export type PlanType = 'structured' | 'text' | 'pdf' | 'macros'
/** Clients may also have guidelines, a bare macro goal, and plans that the automatic builder made. */
export type ClientPlanType = PlanType | 'guidelines' | 'macro_goal' | 'smart_builder'

export interface Macros {
  calories: number
  protein: number
  /** Without fibre, whatever the organisation shows. */
  carbs: number
  fats: number
  fiber: number
}

/** Which keys a content has depends on the plan's type; only those of that type are present. */
export interface NutritionPlanContent {
  /** Meals built from foods. */
  days?: PlanContentDay[]
  metadata?: { generationDeviations: GenerationDeviation[] }
  /** A written plan as HTML: `notes` on templates, `textContent` on clients' plans. */
  notes?: string
  textContent?: string
  /** Guidelines as HTML. */
  html?: string
  attachments?: PlanAttachment[]
}

export interface PlanContentDay {
  id: string
  name: string
  meals: PlanContentMeal[]
  /** The diet strategy that laid this day into the plan. */
  strategyId?: string
  strategyType?: string
  /** Older refeed days have this instead of a strategy. */
  isRefeed?: boolean
  copiedFrom?: string
  copiedFromId?: string
}

export type OptionLabel = 'A' | 'B' | 'C'

export interface PlanContentMeal {
  id: string
  name: string
  notes?: string
  /** The coach's own names of the options. */
  optionNames?: Partial<Record<OptionLabel, string>>
  /** Up to three, of which the client picks one. */
  options: PlanContentOption[]
  time?: string
}

/**
 * A meal of an older plan: one recipe in place of options. Nothing writes such meals any more, and no total counts
 * them, but stored ones stay.
 */
export interface PlanContentRecipeMeal {
  id?: string
  /** What the meal is called; `name` is the recipe's. */
  meal?: string
  name?: string
  recipe_id?: string
  servings?: number
  calories?: number
  protein?: number
  carbs?: number
  fats?: number
}

export function recipeMealOf(meal: object): PlanContentRecipeMeal | undefined {
  const isRecipe = !('options' in meal && meal.options) && ('recipe_id' in meal || 'calories' in meal)
  return isRecipe ? (meal as PlanContentRecipeMeal) : undefined
}

export interface PlanContentOption {
  id: string
  label: OptionLabel
  notes?: string
  ingredients: PlanContentIngredient[]
}

/** One food of a meal, with the macros of its whole quantity. */
export interface PlanContentIngredient extends PlanContentAlternative {
  category?: string
  /** Foods that the client may take instead, three at most. */
  alternatives: PlanContentAlternative[]
  allergens_json?: string[]
}

export interface PlanContentAlternative extends Macros {
  id: string
  /** Empty for a line that only has a typed name. */
  foodId: string
  foodName: string
  quantity: number
  /** "g", "ml" or the id of one of the food's serving units. */
  unitId: string
  /** The same as `unitId`. */
  unitLabel: string
}

/** How far a generated meal landed from the numbers it was asked for. */
export interface GenerationDeviation {
  dayIndex: number
  mealIndex: number
  mealName: string
  optionKey: OptionLabel
  worstDevPct: number
  quality: 'good' | 'moderate' | 'bad'
}

export interface PlanAttachment {
  id: string
  name: string
  type: AttachmentType
  url: string
  /** Where the file is stored; needed to delete it. */
  path: string
  size: number
  uploadedAt: string
}

export type AttachmentType = 'pdf' | 'image' | 'docx'

/** What may be attached to a written plan, by the file's MIME type. */
export const ATTACHMENT_TYPES: Record<string, AttachmentType> = {
  'application/pdf': 'pdf',
  'image/jpeg': 'image',
  'image/png': 'image',
  'image/webp': 'image',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document': 'docx',
}
export const MAX_ATTACHMENTS = 10
export const MAX_ATTACHMENT_MB = 10
export const MAX_ATTACHMENT_BYTES = MAX_ATTACHMENT_MB * 1024 * 1024

export interface MacrosPlanDay {
  id: string
  nutritionPlanId: string
  /** How many days there were when this one was made. */
  dayIndex: number
  dayName: string
  dailyGoal: Partial<Macros>
  meals: MacrosPlanMeal[]
}

export interface MacrosPlanMeal extends Partial<Macros> {
  id: string
  nutritionPlanDayId: string
  mealIndex: number
  mealName: string
  notes?: string
}

/** A day of a macro-goal plan: numbers to reach, for the whole day or for each meal. */
export interface MacroGoalDay {
  id: string
  name: string
  mode: 'daily' | 'per_meal'
  dailyTargets: Partial<Macros>
  /** Kept while the day counts as a whole. */
  meals: MacroGoalMeal[]
}

export interface MacroGoalMeal extends Partial<Macros> {
  id: string
  name: string
  notes: string
}

/** The content of new guidelines. */
export const emptyRichContent = () => ({ html: '', attachments: [] as PlanAttachment[] })
