import {
  BODY_PART_GROUPS,
  FOOD_KEYWORD_SYNONYMS,
  FOOD_NAME_STOPWORDS,
  SERVING_UNIT_ALIASES,
} from '@/data/foods/vocabulary'

/** The words of a name or label in lower case, without numbers, signs and single letters. */
export const tokenizeFoodName = (text: string): string[] =>
  text
    .toLowerCase()
    .replace(/[()[\]{}]/g, ' ')
    .replace(/\d+(?:\.\d+)?g?/g, ' ')
    .replace(/[^\p{L}\s]/gu, ' ')
    .split(/\s+/)
    .filter((word) => word.length > 1)

/** The words that say what a food is. */
export const foodKeywords = (text: string) => tokenizeFoodName(text).filter((word) => !FOOD_NAME_STOPWORDS.has(word))

/** The groups that hold a word, so that two words are compared without going through all of them. */
const groupsOf = new Map<string, Set<number>>()
FOOD_KEYWORD_SYNONYMS.forEach(({ aliases }, index) => {
  for (const alias of aliases) groupsOf.set(alias, (groupsOf.get(alias) ?? new Set()).add(index))
})

/** Whether two keywords stand for the same: other endings count, and other languages. Short ones must be equal. */
function keywordsEquivalent(a: string, b: string): boolean {
  if (a === b) return true
  if (a.length < 4 || b.length < 4) return false
  const [short, long] = a.length < b.length ? [a, b] : [b, a]
  if (short.length >= 0.7 * long.length && long.includes(short)) return true
  const groups = groupsOf.get(a)
  return Boolean(groups && groupsOf.get(b) && [...groups].some((index) => groupsOf.get(b)!.has(index)))
}

const bodyParts = Object.values(BODY_PART_GROUPS).map(
  (groups) => new Map(groups.flatMap((aliases, index) => aliases.map((alias) => [alias, index] as const))),
)

/** One names the breast, say, and the other the thigh. */
const hasBodyPartConflict = (a: string[], b: string[]) =>
  bodyParts.some((partOf) => {
    const first = (words: string[]) => partOf.get(words.find((word) => partOf.has(word)) ?? '')
    const [one, other] = [first(a), first(b)]
    return one !== undefined && other !== undefined && one !== other
  })

export interface FoodNameMatch {
  matches: boolean
  score: number
  /** The keywords of the search that the name answers. */
  matchedKeywords: string[]
}

const NO_MATCH: FoodNameMatch = { matches: false, score: 0, matchedKeywords: [] }

/** How well a food's name answers a search, at least half of whose keywords it must have. */
export const matchFoodName = (name: string, search: string): FoodNameMatch => keywordMatcher(search)(foodKeywords(name))

/** `matchFoodName` for one search over many names, given by their keywords. */
export function keywordMatcher(search: string): (nameKeywords: string[]) => FoodNameMatch {
  const wanted = foodKeywords(search)
  // Thousands of names share a few hundred words.
  const compared = wanted.map(() => new Map<string, boolean>())
  const isAnswered = (index: number, word: string) => {
    const known = compared[index]!.get(word)
    if (known !== undefined) return known
    const isSame = keywordsEquivalent(wanted[index]!, word)
    compared[index]!.set(word, isSame)
    return isSame
  }

  return (nameKeywords) => {
    if (wanted.length === 0 || hasBodyPartConflict(wanted, nameKeywords)) return NO_MATCH
    const answered = wanted.filter((_, index) => nameKeywords.some((word) => isAnswered(index, word)))
    if (answered.length === 0) return NO_MATCH
    const matchedKeywords = [...new Set(answered)]
    const share = matchedKeywords.length / wanted.length
    if (share < 0.5) return NO_MATCH
    const bonus = share >= 1 ? 15 : share >= 0.75 ? 8 : 0
    return { matches: true, score: 10 * matchedKeywords.length + bonus, matchedKeywords }
  }
}

/** Whether two labels of serving units mean the same measure: "slices" and "φέτα". */
export function unitLabelsMatch(labelA: string, labelB: string): boolean {
  const [a, b] = [labelA.toLowerCase(), labelB.toLowerCase()]
  if (a === b) return true
  const [short, long] = a.length < b.length ? [a, b] : [b, a]
  if (short.length >= 3 && short.length >= 0.5 * long.length && long.includes(short)) return true
  return SERVING_UNIT_ALIASES.some(({ aliases }) => [a, b].every((label) => aliases.some(isNamed(label))))
}

const isNamed = (label: string) => (alias: string) => label.includes(alias) || alias.includes(label)
