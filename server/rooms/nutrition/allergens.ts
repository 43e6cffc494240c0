import { detectAllergens, type FoodLine } from '@/lib/nutrition/allergens'
import { PLATFORM_ORG_ID } from '../../accounts'
import type { Store } from '../../store'
import { foods } from '../foods/records'

interface WithAllergens {
  org_id?: string
  detected_allergens_json?: string[] | null
}

/**
 * Editors judge a food by its name and category, which say nothing of what is in a dip and find eggs in every biscuit.
 * What the library knows of the foods that a content names, swaps included, takes the place of that guess.
 */
export function withStoredAllergens<Changes extends WithAllergens>(
  store: Store,
  record: WithAllergens,
  changes: Changes,
  content: unknown,
): Changes {
  const lines = foodLinesIn(content)
  const id = [...new Set(lines.map((line) => line.foodId))]
  const named = id.length > 0 ? store.list(foods, { id, org_id: [record.org_id ?? '', PLATFORM_ORG_ID] }) : []
  const known = new Map(named.map((food) => [food.id, food.allergens_json ?? []]))

  const guessed = detectAllergens(lines)
  const given = (record.detected_allergens_json ?? []).filter((allergen) => !guessed.includes(allergen))
  const informed = lines.map((line) => {
    const stored = known.get(line.foodId)
    return stored?.length ? { ...line, allergens_json: stored } : line
  })
  return { ...changes, detected_allergens_json: detectAllergens([{ allergens_json: given }, ...informed]) }
}

/** The content is the editors' own and may be anything. */
function foodLinesIn(content: unknown): (FoodLine & { foodId: string })[] {
  if (typeof content !== 'object' || content === null) return []
  const { foodId, foodName, category, allergens_json } = content as Record<string, unknown>
  const inside = Object.values(content).flatMap(foodLinesIn)
  if (typeof foodId !== 'string') return inside
  const text = (value: unknown) => (typeof value === 'string' ? value : null)
  const allergens = Array.isArray(allergens_json) ? allergens_json.filter((key) => typeof key === 'string') : null
  return [{ foodId, foodName: text(foodName), category: text(category), allergens_json: allergens }, ...inside]
}
