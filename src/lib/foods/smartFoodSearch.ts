import { BODY_PART_GROUPS, FOOD_KEYWORD_SYNONYMS } from '@/data/foods/vocabulary'
import { memoize } from '@/lib/base/memoize'
import { lookUp } from '@/lib/base/objects'
import { normalizeSearchText } from '@/lib/base/search'
import { guessPreparationState, toBaseFoodName } from './names'
import type { FoodMicronutrients, FoodNutrientsPerGram } from './records'
import { foodKeywords, keywordMatcher } from './servingAliases'

/** What the ranking reads of a food. */
export interface SearchableFood {
  name: string
  isPlatform?: boolean
  category?: string
  nutrientsPerGram?: Partial<FoodNutrientsPerGram>
  micronutrients?: FoodMicronutrients
  servingUnits: unknown[]
  tags?: string[]
}

interface SearchOptions {
  limit?: number
  /** How far platform foods are moved up. */
  platformWeight?: number
}

/** Categories whose foods always hold some fibre: without it their record is incomplete. */
const FIBROUS = ['fruit', 'vegetable', 'legumes', 'nuts_seeds', 'carbs']

const NO_MATCH = Number.NEGATIVE_INFINITY

/** Every word is found in the name or the tags, if not as it was typed. More than one word of two is worth. */
const ALL_WORDS = 20

/** The text is one of the food's tags: more than any name that holds the words can be worth. */
const EXACT_TAG = 200

/** For each number typed that stands in the name: "beef 93" means the one with 93 % lean meat. */
const NUMBER = 40

/** What a tag says there is much of. The food with the most comes first. */
const TAGGED_NUTRIENTS: Record<string, keyof FoodNutrientsPerGram> = {
  'high protein': 'proteinPerG',
  'lean protein': 'proteinPerG',
  'high fiber': 'fiberPerG',
}

/** A word in another language may also be the beginning of an English one: "pan" is bread, but pancakes come first. */
const TRANSLATED = -30

/**
 * The foods that answer a search, best first: by keywords in five languages, by where the text stands in the name, and
 * by how complete their data are. With less than two letters, all foods by name.
 */
export function smartFoodSearch<F extends SearchableFood>(
  foods: F[],
  query: string | null | undefined,
  { limit = 50, platformWeight = 5 }: SearchOptions = {},
): F[] {
  const search = query?.trim() ?? ''
  if (search.length < 2) return [...foods].sort(byName).slice(0, limit)

  const english = toEnglish(search)
  const scoreTyped = matchScore(search)
  const scoreEnglish = english === normalizeSearchText(search) ? null : matchScore(english)
  const words = normalizeSearchText(search).split(/\s+/)
  const tag = words.join(' ').replaceAll('-', ' ')
  const nutrient = lookUp(TAGGED_NUTRIENTS, tag)
  const numbers = numbersIn(search)

  const found: { food: F; score: number }[] = []
  for (const food of foods) {
    const texts = textsOf(food)
    const match = Math.max(
      scoreTyped(texts),
      scoreEnglish ? scoreEnglish(texts) + TRANSLATED : NO_MATCH,
      words.every((word) => texts.all.includes(word)) ? ALL_WORDS : NO_MATCH,
      texts.tags.includes(tag) ? EXACT_TAG + 100 * ((nutrient && food.nutrientsPerGram?.[nutrient]) || 0) : NO_MATCH,
    )
    if (match === NO_MATCH) continue
    const named = numbers.length > 0 ? numbersIn(food.name).filter((number) => numbers.includes(number)).length : 0
    found.push({ food, score: match + NUMBER * named + completeness(food) + (food.isPlatform ? platformWeight : 0) })
  }
  return found
    .sort((a, b) => b.score - a.score)
    .slice(0, limit)
    .map(({ food }) => food)
}

/**
 * Without those that have only their preparation in common with what was typed: raw spinach is no answer to "pecans, raw"
 * where Enter takes the first.
 */
export function withFoodTyped<F extends { name: string }>(foods: F[], typed: string): F[] {
  const food = toBaseFoodName(typed)
  if (!food || guessPreparationState(typed) === 'other') return foods
  const matches = keywordMatcher(food)
  const begun = normalizeSearchText(food)
  return foods.filter(({ name }) => matches(foodKeywords(name)).matches || normalizeSearchText(name).includes(begun))
}

/** "1,5 %" and "1.5" are one. */
const numbersIn = (text: string): string[] => text.replaceAll(',', '.').match(/\d+(?:\.\d+)?/g) ?? []

/** How well a name answers a text. */
function matchScore(search: string) {
  const matchKeywords = keywordMatcher(search)
  const text = search.toLowerCase()
  return ({ name, keywords }: FoodTexts): number => {
    const match = matchKeywords(keywords)
    const position = name.indexOf(text)
    if (position < 0) return match.matches ? match.score : NO_MATCH
    return match.score + 15 - Math.min(position, 15) + (position === 0 ? 25 : 0)
  }
}

function completeness({ nutrientsPerGram, micronutrients, servingUnits, category, isPlatform }: SearchableFood) {
  const { caloriesPerG = 0, proteinPerG = 0, carbsPerG = 0, fatsPerG = 0, fiberPerG = 0 } = nutrientsPerGram ?? {}
  const measured = Object.keys(micronutrients ?? {}).length
  let score = measured > 5 ? 5 : 0
  // Salt and water hold no energy either, but somebody measured them.
  if (caloriesPerG + proteinPerG + carbsPerG + fatsPerG === 0 && measured === 0) score -= 50
  if (servingUnits.length > 1) score += servingUnits.length > 2 ? 5 : 3
  if (isPlatform && nutrientsPerGram && FIBROUS.includes(category ?? '') && fiberPerG <= 0.001) score -= 10
  return score
}

interface FoodTexts {
  name: string
  keywords: string[]
  /** Name and tags without accents. */
  all: string
  tags: string[]
}

/** Worked out once for each food: a search goes through thousands of them with every letter. */
const textsOf = memoize(
  ({ name, tags = [] }: SearchableFood): FoodTexts => ({
    name: name.toLowerCase(),
    keywords: foodKeywords(name),
    all: normalizeSearchText([name, ...tags.flatMap((tag) => [tag, tag.replaceAll('-', ' ')])].join(' ')),
    tags: tags.map((tag) => normalizeSearchText(tag.replaceAll('-', ' '))),
  }),
)

/** Reads thousands of names little by little, so that the first search doesn't halt the page. Returns what stops it. */
export function prepareFoodSearch(foods: SearchableFood[]): () => void {
  let next = 0
  const readSome = () => {
    for (const end = next + 200; next < Math.min(end, foods.length); next++) textsOf(foods[next]!)
    if (next < foods.length) timer = setTimeout(readSome, 10)
  }
  let timer = setTimeout(readSome, 300)
  return () => clearTimeout(timer)
}

const collator = new Intl.Collator()
const byName = (a: SearchableFood, b: SearchableFood) => collator.compare(a.name, b.name)

/** Every word of another language, without its accents, and the English one. */
const englishOf = new Map<string, string>()
for (const aliases of [...FOOD_KEYWORD_SYNONYMS.map((group) => group.aliases), ...BODY_PART_GROUPS.bodyPart]) {
  for (const alias of aliases.map(normalizeSearchText)) {
    if (!englishOf.has(alias)) englishOf.set(alias, aliases[0]!)
  }
}

const toEnglish = (search: string) =>
  normalizeSearchText(search)
    .split(/\s+/)
    .map((word) => englishOf.get(word) ?? englishOf.get(word.replace(/s$/, '')) ?? greekWord(word) ?? word)
    .join(' ')

/** A Greek word may be half typed, or stand in the plural: "κοτόπ", "αυγά". */
function greekWord(word: string): string | undefined {
  if (word.length < 3 || !/^[\u0370-\u03ff]+$/.test(word)) return undefined
  for (const [alias, english] of englishOf) {
    const isPlural = alias.length > 3 && word.startsWith(alias.slice(0, -1)) && word.length <= alias.length + 2
    if (isPlural || alias.startsWith(word)) return english
  }
  return undefined
}
