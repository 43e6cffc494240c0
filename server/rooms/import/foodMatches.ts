import { newId } from '@/lib/base/ids'
import { memoize } from '@/lib/base/memoize'
import { roundTo } from '@/lib/base/numbers'
import { normalizeSearchText } from '@/lib/base/search'
import { measureOf } from '@/lib/foods/measures'
import { foodMatcher, foodWords } from '@/lib/foods/sameFood'
import type { FoodMatch } from '@/lib/import/jobs/records'
import { computeLineMacros, scaleMacros } from '@/lib/nutrition/lineMacros'
import type { PlanContentIngredient } from '@/lib/nutrition/planContent'
import type { CatalogueEntry } from '../foods/catalogue'
import type { PlanItem } from './analysis/plans'
import type { Situation } from './situation'

export interface MatchedFood {
  match: FoodMatch
  ingredient: PlanContentIngredient
}

const wordsIn = (text: string) => text.match(/[\p{L}.]+/gu) ?? []

/** "10 grapes" are ten of one, "half" and ".5 cup" are half of one, but "150 g serving" is one. */
const OF_ONE = /^(half(?!\S))?(?:(\d{0,4}(?:\.\d{1,2})?)\s(?!(?:g|gr|ml|oz|γρ)(?!\p{L})))?(.*)/iu

/** The words of a food's name and of its units. */
const readEntry = memoize((entry: CatalogueEntry) => ({
  entry,
  name: foodWords(entry.name),
  units: entry.servingUnits.flatMap(({ unitId, displayName, unitLabel, gramsPerUnit }) => {
    const label = displayName ?? unitLabel ?? unitId
    const [, half, count = 1, rest = ''] = OF_ONE.exec(label) ?? []
    const words = new Set([...foodWords(rest), ...wordsIn(rest).flatMap((word) => measureOf(word) ?? [])])
    return gramsPerUnit > 0 ? { unitId, gramsPerUnit, count: half ? 0.5 : Number(count) || 1, words } : []
  }),
}))
type FoodEntry = ReturnType<typeof readEntry>

/** What one of a food may be called besides its name. */
const ONE = new Set(['piece', 'whole', 'small', 'medium', 'large', 'one', 'of'])
/** What needs no word in the unit's name. */
const ANY = new Set(['piece', 'whole', 'medium'])

/** New potatoes weigh the same as others only on the scales. */
const SMALLER = /(?<!\p{L})(?:new|baby|mini)(?!\p{L})/iu

/** More grams of one food are no part of a meal, and more pieces are weighed. */
const MOST_EATEN = 1000
const MOST_COUNTED = 40

/** Which of its units a food is counted in, and how many of them: a piece is one of the food, and no handful or cup. */
function amountOf({ name: text, quantity, unit: own, written }: PlanItem, { name, units }: FoodEntry) {
  if (quantity === null) return undefined
  const isEaten = ({ count, gramsPerUnit }: (typeof units)[number]) => (quantity * gramsPerUnit) / count < MOST_EATEN
  // "Almonds 20" may be pieces too, "Honey 20" and "Bananas 100" can't. Nobody weighs 2 g of an egg.
  const one = units.find((unit) => [...unit.words].every((word) => name.has(word) || ONE.has(word)) && isEaten(unit))
  const unit = written && one && quantity * 10 < one.gramsPerUnit / one.count ? 'piece' : own
  if (unit === 'g') return written && one && quantity < MOST_COUNTED ? undefined : { unitId: 'g', quantity }
  const wanted = foodWords(text)
  const said = wordsIn(unit).flatMap((word) => measureOf(word) ?? [...foodWords(word)])
  // "1 salmon fillet", but a cup of broccoli florets is a cup
  const served = [...wanted].filter((word) => !name.has(word) && units.some(({ words }) => words.has(word)))
  const asked = [...said.filter((word) => !ANY.has(word)), ...(said.every((word) => ONE.has(word)) ? served : [])]
  const isPiece = asked.every((word) => ONE.has(word))
  const smaller = SMALLER.exec(text)?.[0].toLowerCase()
  if (isPiece && smaller && !name.has(smaller)) return undefined
  const isOne = (word: string) => name.has(word) || wanted.has(word) || ONE.has(word)
  const possible = units.filter(
    ({ words }) => asked.every((word) => words.has(word)) && (!isPiece || [...words].every(isOne)),
  )
  const found = possible.find(({ count }) => count === 1) ?? possible[0]
  return found && (!written || isEaten(found))
    ? { unitId: found.unitId, quantity: roundTo(quantity / found.count, 2) }
    : undefined
}

/** Why a food is kept as it is written, of those that have its name and of those that can be weighed. */
function reasonOf({ name, quantity, unit }: PlanItem, situation: Situation, named: unknown[], weighed: unknown[]) {
  if (quantity === null) return /\d/.test(name) ? 'its amount isn’t clear' : 'no amount is given'
  if (weighed.length > 0) return 'the macros of the file differ from the database'
  const one = ONE.has(unit) && unit !== 'piece' ? `${unit} piece` : (measureOf(unit) ?? unit)
  if (named.length > 0) return `nobody knows what one ${one} of it weighs`
  // There is a cheese pie for "cheese", and rice that is cooked or uncooked.
  const wanted = [...foodWords(name)]
  const hasKinds = situation.foods().some((entry) => wanted.every((word) => readEntry(entry).name.has(word)))
  return hasKinds ? 'the food database only has other kinds of it' : 'not in the food database'
}

/** Macros this far apart are those of another food, or of another way to prepare it. */
const CLEARLY = 0.25

/** The food of the library that has the same name, and the macros that the file gives. */
export function matchFood(item: PlanItem, situation: Situation): MatchedFood {
  const { calories, protein, carbs, fats } = item
  // Of rice the energy tells whether it is cooked, and a can of chickpeas has canned ones.
  const besides = measureOf(item.unit) === 'can' ? 'canned' : ''
  const differenceTo = foodMatcher(item.name, { anyState: calories !== null, besides })
  const same = situation.foods().flatMap((one) => {
    const food = readEntry(one)
    const difference = differenceTo(
      food.name,
      food.units.map(({ words }) => words),
    )
    return difference === null ? [] : { food, difference: difference + (one.isPlatform ? 0.5 : 0) }
  })
  const measured = same
    .toSorted((a, b) => a.difference - b.difference)
    .flatMap(({ food }) => {
      const amount = amountOf(item, food)
      return amount
        ? { ...food.entry, amount, macros: computeLineMacros(food.entry, amount.unitId, amount.quantity) }
        : []
    })
  const distanceOf = ({ macros }: (typeof measured)[number]) =>
    Math.abs(macros.calories - (calories ?? macros.calories))
  const [nearest] = measured.toSorted((a, b) => distanceOf(a) - distanceOf(b))
  const isNear = nearest && distanceOf(nearest) <= CLEARLY * Math.max(nearest.macros.calories, 20)
  const found = isNear ? nearest : undefined
  const own = { calories: calories ?? 0, protein: protein ?? 0, carbs: carbs ?? 0, fats: fats ?? 0, fiber: 0 }
  const macros = found?.macros ?? scaleMacros(own, 1)
  // Of an unknown food nobody can tell whether "12" are pieces or grams.
  const kept = !found && item.written ? { ...item, name: item.written, quantity: null, unit: 'piece' } : item
  const { unitId, quantity } = found?.amount ?? {
    unitId: kept.unit,
    quantity: kept.quantity ?? (calories === null ? 0 : 1),
  }
  const isSameText = normalizeSearchText(found?.name ?? '') === normalizeSearchText(item.name)
  return {
    match: {
      name: kept.name,
      status: found ? 'matched' : 'kept',
      matched_name: isSameText ? undefined : found?.name,
      quantity: kept.quantity,
      // "2" below "All weights in grams" may be two eggs.
      unit: found && found.amount.unitId !== 'g' && kept.unit === 'g' ? 'piece' : kept.unit,
      reason: found
        ? undefined
        : `${reasonOf(kept, situation, same, measured)}${calories === null ? ', so it counts 0 kcal' : ''}`,
      is_empty: (!found && calories === null) || undefined,
    },
    ingredient: {
      id: newId(),
      foodId: found?.food.id ?? '',
      foodName: found?.name ?? kept.name,
      category: found?.food.category,
      quantity,
      unitId,
      unitLabel: unitId,
      ...macros,
      calories: Math.round(macros.calories),
      alternatives: [],
    },
  }
}
