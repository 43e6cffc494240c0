import { detectAllergens, type FoodLine } from '@/lib/nutrition/allergens'
import { PLATFORM_ORG_ID } from '../../accounts'
import type { Store } from '../../store'
import { foods } from '../foods/records'

interface WithAllergens {
  org_id?: string
  detected_allergens_json?: string[] | null
}

/**
 * Editors judge a food by its name and category, which say nothing of the nuts in a pesto: what the library knows of the
 * foods and their swaps is added.
 */
export function withStoredAllergens<Changes extends WithAllergens>(
  store: Store,
  record: WithAllergens,
  changes: Changes,
  lines: FoodLine[],
): Changes {
  const ids = [...new Set(lines.flatMap(({ foodId }) => foodId || []))]
  const named = ids.length > 0 ? store.list(foods, { id: ids, org_id: [record.org_id ?? '', PLATFORM_ORG_ID] }) : []
  const known = named.flatMap((food) => food.allergens_json ?? [])
  if (known.length === 0) return changes
  const detected = [...(record.detected_allergens_json ?? []), ...known]
  return { ...changes, detected_allergens_json: detectAllergens([{ allergens_json: detected }]) }
}
