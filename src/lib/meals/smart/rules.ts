import { ALLERGEN_OPTIONS, DIET_OPTIONS, EASE_OPTIONS } from '@/data/meals/smartBuilder'
import type { Holding } from '@/data/nutrition/foodWords'
import { memoize } from '@/lib/base/memoize'
import { lookUp } from '@/lib/base/objects'
import { normalizeSearchText } from '@/lib/base/search'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import { foodsNamed, holdingsNamed, toldByName, usualStems } from '@/lib/nutrition/foodWords'
import { categoryOf, type MealCandidate } from './candidates'
import { type DietKey, type EaseKey, type SlotKind, type SmartBuilderSettings, slotKind } from './settings'

/*
 * Which meals a coach's settings allow, and what to say when none is left.
 */

const CATEGORY_HOLDS: Record<string, Holding> = {
  ...{ meat_red: 'meat', meat_poultry: 'meat', meat_processed: 'meat' },
  ...{ fish_seafood: 'fish', eggs: 'eggs', dairy: 'dairy', alcohol: 'alcohol' },
}

/** What a food is made of, as far as anybody must not eat it: by its stored allergens, its name and its category. */
const holdingsOf = memoize((food: BuilderFood): ReadonlySet<string> => {
  const { holds, without } = toldByName(food.name)
  const ofCategory = lookUp(CATEGORY_HOLDS, categoryOf(food))
  // Almond milk may be filed under dairy.
  const isSo = ofCategory !== undefined && !without.has(ofCategory)
  return new Set([...holds, ...(food.allergens ?? []), ...(isSo ? [ofCategory] : [])])
})

const SEAFOOD = ['fish', 'shellfish', 'molluscs']

const LEFT_OUT: Record<Exclude<DietKey, 'gluten-free'>, string[]> = {
  vegetarian: ['meat', ...SEAFOOD, 'gelatine'],
  vegan: ['meat', ...SEAFOOD, 'gelatine', 'eggs', 'dairy', 'honey'],
  pescatarian: ['meat'],
  'dairy-free': ['dairy'],
  halal: ['pork', 'alcohol'],
  kosher: ['pork', 'shellfish', 'molluscs'],
}

/** Whether a diet allows a food of a meal with these allergens. */
export function passesDiet(food: BuilderFood, diet: DietKey, allergens: readonly string[]): boolean {
  if (diet === 'gluten-free') return !allergens.includes('gluten')
  if (diet === 'kosher' && allergens.includes('molluscs')) return false
  return !LEFT_OUT[diet].some((holding) => holdingsOf(food).has(holding))
}

const wordsOf = memoize((food: BuilderFood) => ({
  asWritten: normalizeSearchText(food.name)
    .split(/[\s,;:\-()/]+/)
    .filter(Boolean),
  stems: new Set(usualStems(food.name)),
  kinds: toldByName(food.name).kinds,
}))

/** What a coach typed, read once for all foods. */
const meaningOf = memoize((terms: readonly string[]) => {
  const named = terms.flatMap(foodsNamed)
  return {
    foods: named.map((food) => ({ words: food.split(' '), meant: usualStems(food) })),
    holdings: named.flatMap(holdingsNamed),
  }
})

/**
 * Whether every word of one of the terms is in the name, in the singular or the plural and by either of a food's names.
 * A word of more than three letters may be a beginning. Cheese also means feta.
 */
export const nameMatchesTerms = (food: BuilderFood, terms: readonly string[]): boolean =>
  meaningOf(terms).foods.some(({ words, meant }) => {
    const { asWritten, stems, kinds } = wordsOf(food)
    const isWritten = (word: string) =>
      asWritten.some((token) => token === word || (word.length > 3 && token.startsWith(word)))
    return words.every(isWritten) || meant.every((stem) => stems.has(stem)) || kinds.has(meant.join(' '))
  })

/** Who wants no nuts wants none in the granola either, though its name says nothing of them. */
const holdsUnwanted = (food: BuilderFood, terms: readonly string[]): boolean =>
  nameMatchesTerms(food, terms) || meaningOf(terms).holdings.some((holding) => holdingsOf(food).has(holding))

/** What is never to be used and no food is known by: it keeps nothing out. */
export const unknownTerms = (foods: readonly BuilderFood[], terms: readonly string[]): string[] =>
  terms.filter((term) => {
    const alone = [term]
    return !foods.some((food) => holdsUnwanted(food, alone))
  })

/** How many of the meal's foods the coach wants more often. */
export const countPreferredLines = ({ lines }: MealCandidate, terms: readonly string[]): number =>
  terms.length === 0 ? 0 : lines.filter(({ food }) => nameMatchesTerms(food, terms)).length

export function passesSettings(candidate: MealCandidate, settings: SmartBuilderSettings): boolean {
  const { lines, meta, simple } = candidate
  const isAllowed =
    !settings.allergens.some((key) => meta.allergens.includes(key)) &&
    settings.diets.every((diet) => lines.every(({ food }) => passesDiet(food, diet, meta.allergens))) &&
    !lines.some(({ food }) => holdsUnwanted(food, settings.excludeFoods))
  if (!isAllowed || simple) return isAllowed

  const asks = (key: EaseKey) => settings.ease.includes(key)
  return (
    (settings.recipeSource === 'all' || meta.isCoachOwn) &&
    (!asks('quick') || (meta.minutes !== null && meta.minutes <= 15)) &&
    (!asks('few') || lines.length <= 5) &&
    (!asks('nocook') || meta.noCook) &&
    (!asks('budget') || meta.budget)
  )
}

/** Lunches and dinners that are cooked ahead must be made for it. */
export const fitsKind = ({ kinds, simple, meta }: MealCandidate, kind: SlotKind, { ease }: SmartBuilderSettings) =>
  kinds.includes(kind) && (kind !== 'main' || !ease.includes('batch') || simple || meta.mealPrep)

/** How many recipes there are for each kind of meal. */
export function fittingCounts(catalog: MealCandidate[], settings: SmartBuilderSettings): Record<SlotKind, number> {
  const passing = catalog.filter((candidate) => passesSettings(candidate, settings))
  const count = (kind: SlotKind) => passing.filter((candidate) => fitsKind(candidate, kind, settings)).length
  return { breakfast: count('breakfast'), main: count('main'), snack: count('snack') }
}

const NARROWING: readonly EaseKey[] = ['quick', 'few', 'nocook', 'budget', 'batch', 'go']

/** Whether the settings leave some recipes out, so that their number is worth showing. */
export const showsFitsLine = ({ ease, diets, allergens }: SmartBuilderSettings): boolean =>
  ease.some((key) => NARROWING.includes(key)) || diets.length > 0 || allergens.length > 0

/** The kinds of meals that no recipe is left for. */
export function missingKinds(catalog: MealCandidate[], settings: SmartBuilderSettings, slots: readonly string[]) {
  const counts = fittingCounts(catalog, settings)
  return [...new Set(slots.map(slotKind))].filter((kind) => counts[kind] === 0)
}

/** "a, b and c" */
export const joinList = (texts: readonly string[]): string =>
  texts.length < 2 ? (texts[0] ?? '') : `${texts.slice(0, -1).join(', ')} and ${texts.at(-1)}`

const labelOf = (options: readonly { key: string; label: string }[], key: string) =>
  options.find((option) => option.key === key)?.label ?? key

const KIND_NAMES: Record<SlotKind, string> = { breakfast: 'breakfast', main: 'lunch or dinner', snack: 'snack' }

export function noRecipesMessage(kind: SlotKind, settings: SmartBuilderSettings): string {
  const { diets, allergens, ease, excludeFoods, recipeSource } = settings
  const asked = ease.filter((key) => key !== 'go' && NARROWING.includes(key) && (key !== 'batch' || kind === 'main'))
  const phrases = [
    diets.length > 0 && `are ${joinList(diets.map((key) => labelOf(DIET_OPTIONS, key)))}`,
    allergens.length > 0 && `without ${joinList(allergens.map((key) => labelOf(ALLERGEN_OPTIONS, key)))}`,
    asked.length > 0 && `fit ${joinList(asked.map((key) => labelOf(EASE_OPTIONS, key)))}`,
    excludeFoods.length > 0 && `avoid ${joinList(excludeFoods)}`,
    recipeSource === 'coach-only' && 'are your own',
  ].filter(Boolean)
  return `No ${KIND_NAMES[kind]} recipes ${phrases.length > 0 ? phrases.join(' ') : 'in the library'}.`
}
