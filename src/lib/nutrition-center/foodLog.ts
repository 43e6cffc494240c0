export interface FoodLogEntry {
  id: string
  client_id: string
  org_id: string
  /** Empty for a free text or a bare calorie number. */
  food_id: string | null
  food_name: string | null
  ai_meta_json?: { raw_food?: string } | null
  quantity_grams: number | string | null
  unit_quantity: number | null
  unit_label: string | null
  nutrients_snapshot_json: FoodNutrients | null
  /** "plan", "ai_photo", "mfp", "myfitnesspal" or another. */
  source: string | null
  /** What the plan prescribed, when the client changed the quantity. */
  menu_quantity_grams?: number | null
  /** The food of the plan that this one replaced. */
  instead_of?: string | null
  photo?: { url?: string | null; note?: string | null; confidence?: number | null } | null
  /** When it was eaten: "yyyy-MM-dd" and "HH:mm". */
  logged_date: string
  logged_time: string | null
  logged_at: string | null
  meal_slot: string | null
  /** When it was written down. */
  created_date: string | null
  created_time: string | null
}

/** What one entry holds; `micros` under the names of the food library. */
export interface FoodNutrients {
  kcal?: number | string | null
  protein?: number | string | null
  carbs?: number | string | null
  fat?: number | string | null
  fiber?: number | string | null
  micros?: Record<string, number>
}

export interface MacroTotals {
  kcal: number
  protein: number
  /** Without the fibre. */
  carbs: number
  fiber: number
  fat: number
}

/** What entries hold together. A value that is missing or no number counts as 0. */
export function macrosOfEntries(entries: readonly Pick<FoodLogEntry, 'nutrients_snapshot_json'>[]): MacroTotals {
  const sum = (nutrient: keyof MacroTotals) =>
    entries.reduce((total, { nutrients_snapshot_json: nutrients }) => total + (Number(nutrients?.[nutrient]) || 0), 0)
  return { kcal: sum('kcal'), protein: sum('protein'), carbs: sum('carbs'), fiber: sum('fiber'), fat: sum('fat') }
}
