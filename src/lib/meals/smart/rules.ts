import { DIET_WORDS, NUT_BUTTER } from '@/data/meals/dietRules'
import { ALLERGEN_OPTIONS, DIET_OPTIONS, EASE_OPTIONS } from '@/data/meals/smartBuilder'
import { memoize } from '@/lib/base/memoize'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'
import { categoryOf, type MealCandidate } from './candidates'
import { type DietKey, type EaseKey, type SlotKind, type SmartBuilderSettings, slotKind } from './settings'

/*
 * Which meals a coach's settings allow, and what to say when none is left.
 */

const anyOf = (words: readonly string[]) => new RegExp(`\\b(?:${words.join('|')})\\b`)

const WORDS = {
  plantMilk: anyOf(DIET_WORDS.plantMilk),
  milkProduct: anyOf(DIET_WORDS.milkProduct),
  dairy: anyOf(DIET_WORDS.dairy),
  egg: anyOf(DIET_WORDS.egg),
  pork: anyOf(DIET_WORDS.pork),
  honey: anyOf(DIET_WORDS.honey),
  gelatin: anyOf(DIET_WORDS.gelatin),
  shellfish: anyOf(DIET_WORDS.shellfish),
}

const MEAT = ['meat_red', 'meat_poultry', 'meat_processed']

/** What a food is made of, as far as diets ask. */
const classesOf = memoize((food: BuilderFood) => {
  const name = food.name.toLowerCase()
  const category = categoryOf(food)
  const has = (word: keyof typeof WORDS) => WORDS[word].test(name)
  // A cake says neither "egg" nor "milk", but its stored allergens do. Those that a name only suggests don't count here.
  const holds = (...allergens: string[]) => allergens.some((key) => food.allergens?.includes(key))
  const isDairyByName =
    category === 'dairy' ? !(has('plantMilk') && has('milkProduct')) : !NUT_BUTTER.test(name) && has('dairy')
  return {
    meat: MEAT.includes(category),
    fish: category === 'fish_seafood' || holds('fish', 'shellfish', 'molluscs'),
    egg: category === 'eggs' || has('egg') || holds('eggs'),
    dairy: isDairyByName || holds('dairy'),
    pork: has('pork'),
    alcohol: category === 'alcohol',
    shellfish: has('shellfish'),
    honey: has('honey'),
    gelatin: has('gelatin'),
  }
})

/** Whether a diet allows a food of a meal with these allergens. */
export function passesDiet(food: BuilderFood, diet: DietKey, allergens: readonly string[]): boolean {
  const is = classesOf(food)
  switch (diet) {
    case 'vegetarian':
      return !is.meat && !is.fish && !is.gelatin
    case 'vegan':
      return !is.meat && !is.fish && !is.egg && !is.dairy && !is.honey && !is.gelatin
    case 'pescatarian':
      return !is.meat
    case 'dairy-free':
      return !is.dairy
    case 'gluten-free':
      return !allergens.includes('gluten')
    case 'halal':
      return !is.pork && !is.alcohol
    case 'kosher':
      return !is.pork && !is.shellfish && !allergens.includes('molluscs')
  }
}

const wordsOf = memoize((food: BuilderFood) =>
  food.name
    .toLowerCase()
    .split(/[\s,;:\-()/]+/)
    .filter(Boolean),
)

/** Whether every word of one of the terms is in the name. A word of more than three letters may be a beginning. */
export const nameMatchesTerms = (food: BuilderFood, terms: readonly string[]): boolean =>
  terms.some((term) => {
    const words = term.toLowerCase().split(/\s+/).filter(Boolean)
    const matches = (word: string) =>
      wordsOf(food).some((token) => token === word || (word.length > 3 && token.startsWith(word)))
    return words.length > 0 && words.every(matches)
  })

/** How many of the meal's foods the coach wants more often. */
export const countPreferredLines = ({ lines }: MealCandidate, terms: readonly string[]): number =>
  terms.length === 0 ? 0 : lines.filter(({ food }) => nameMatchesTerms(food, terms)).length

export function passesSettings(candidate: MealCandidate, settings: SmartBuilderSettings): boolean {
  const { lines, meta, simple } = candidate
  const isAllowed =
    !settings.allergens.some((key) => meta.allergens.includes(key)) &&
    settings.diets.every((diet) => lines.every(({ food }) => passesDiet(food, diet, meta.allergens))) &&
    !lines.some(({ food }) => nameMatchesTerms(food, settings.excludeFoods))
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
