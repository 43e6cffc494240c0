import { detectAllergens } from '@/lib/nutrition/allergens'
import { PLATFORM_ORG_ID } from '../../accounts'
import type { Store } from '../../store'
import { foods } from '../foods/records'

interface WithAllergens {
  org_id?: string
  detected_allergens_json?: string[] | null
}

/**
 * Editors judge a food by its name and category, which say nothing of the nuts in a pesto: what the library knows of the
 * foods that a content names, swaps included, is added.
 */
export function withStoredAllergens<Changes extends WithAllergens>(
  store: Store,
  record: WithAllergens,
  changes: Changes,
  content: unknown,
): Changes {
  const id = [...new Set(foodIdsIn(content))]
  const named = id.length > 0 ? store.list(foods, { id, org_id: [record.org_id ?? '', PLATFORM_ORG_ID] }) : []
  const known = named.flatMap((food) => food.allergens_json ?? [])
  if (known.length === 0) return changes
  const detected = [...(record.detected_allergens_json ?? []), ...known]
  return { ...changes, detected_allergens_json: detectAllergens([{ allergens_json: detected }]) }
}

/** The content is the editors' own and may be anything. */
function foodIdsIn(content: unknown): string[] {
  if (typeof content !== 'object' || content === null) return []
  const { foodId } = content as { foodId?: unknown }
  const inside = Object.values(content).flatMap(foodIdsIn)
  return typeof foodId === 'string' && foodId ? [foodId, ...inside] : inside
}
