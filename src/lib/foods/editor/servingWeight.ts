import type { LibraryFood } from '../records'
import { foodKeywords, tokenizeFoodName, unitLabelsMatch } from '../servingAliases'

export interface WeightSuggestion {
  gramsPerUnit: number
  sourceFoodName: string
  /** What the other food calls the serving. */
  matchedUnit: string
}

/** What a serving of this name weighs in another food of the library: in the one that is most alike by its name. */
export function suggestServingWeight(
  foodName: string,
  unitLabel: string,
  foods: LibraryFood[],
): WeightSuggestion | null {
  const words = unitLabel.trim().length < 2 ? [] : tokenizeFoodName(unitLabel)
  if (words.length === 0) return null
  // Thousands of foods share a few dozen measures.
  const compared = new Map<string, boolean>()
  const isSameMeasure = (label: string) => {
    if (!compared.has(label)) {
      const others = tokenizeFoodName(label)
      compared.set(
        label,
        words.some((word) => others.some((other) => unitLabelsMatch(word, other))),
      )
    }
    return compared.get(label)!
  }

  const keywords = foodKeywords(foodName)
  const likenessOf = ({ name }: LibraryFood) => {
    const lower = name.toLowerCase()
    return keywords.filter((keyword) => lower.includes(keyword)).length
  }
  const alike = foods
    .map((food) => ({ food, likeness: likenessOf(food) }))
    .filter(({ likeness }) => likeness > 0)
    .sort((a, b) => b.likeness - a.likeness)
    .map(({ food }) => food)
  for (const food of [...alike, ...foods]) {
    const unit = food.servingUnits.find(
      ({ unitId, gramsPerUnit, displayName }) =>
        unitId !== 'g' && gramsPerUnit > 0 && gramsPerUnit !== 1 && isSameMeasure(displayName),
    )
    if (unit) {
      return { gramsPerUnit: unit.gramsPerUnit, sourceFoodName: food.name, matchedUnit: unit.displayName }
    }
  }
  return null
}
