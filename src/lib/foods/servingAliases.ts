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
    .replace(/\d+(?:\.\d+)?g?/g, ' ')
    .match(/\p{L}{2,}/gu) ?? []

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

/** The breast, say, by the first of the words that names one. */
const partNamed = (words: string[], partOf: Map<string, number>) =>
  partOf.get(words.find((word) => partOf.has(word)) ?? '')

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
  const wantedParts = bodyParts.map((partOf) => partNamed(wanted, partOf))
  /** One names the breast, say, and the other the thigh. */
  const hasBodyPartConflict = (nameKeywords: string[]) =>
    wantedParts.some((part, index) => {
      if (part === undefined) return false
      const named = partNamed(nameKeywords, bodyParts[index]!)
      return named !== undefined && named !== part
    })

  // Thousands of names share a few hundred words.
  const known = new Map<string, string[]>()
  const answeredBy = (word: string) => {
    let answered = known.get(word)
    if (!answered) {
      answered = wanted.filter((one) => keywordsEquivalent(one, word))
      known.set(word, answered)
    }
    return answered
  }

  return (nameKeywords) => {
    const matched = new Set<string>()
    for (const word of nameKeywords) for (const one of answeredBy(word)) matched.add(one)
    const share = matched.size / wanted.length
    if (matched.size === 0 || share < 0.5 || hasBodyPartConflict(nameKeywords)) return NO_MATCH
    const bonus = share >= 1 ? 15 : share >= 0.75 ? 8 : 0
    return { matches: true, score: 10 * matched.size + bonus, matchedKeywords: [...matched] }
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
