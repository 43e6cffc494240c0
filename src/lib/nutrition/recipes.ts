import type { Macros, PlanContentAlternative } from './planContent'

/** One line of a recipe, with the macros of its whole quantity. */
export interface RecipeIngredient extends PlanContentAlternative {
  alternatives?: Omit<PlanContentAlternative, keyof Macros>[]
  category?: string
  allergens_json?: string[]
}

/** A recipe of the coach's library or of the platform. Its macros are those of the whole recipe, not of a serving. */
export interface Recipe extends Macros {
  id: string
  /** Nothing for recipes of the platform. */
  org_id: string | null
  name: string
  description?: string | null
  /** Meal categories, separated by commas. */
  category: string
  image_url?: string | null
  ingredients_json: RecipeIngredient[]
  detected_allergens_json: string[]
  tags_json: string[]
  prep_time_minutes?: number | null
  cook_time_minutes?: number | null
  servings: number
  instructions_text?: string | null
  is_system: boolean
  /** Marked by the organisation that asks. */
  is_favourite: boolean
  created_at?: string
  updated_at?: string
}

/** Pictures for an organisation's recipes, made one after another in the background. */
export interface RecipeImageJob {
  id: string
  org_id?: string
  status: string
  queue_position?: number | null
  done?: number
  failed?: number
  total?: number
  error?: string | null
}
