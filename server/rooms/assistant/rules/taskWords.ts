import { normalizeSearchText } from '@/lib/base/search'
import { END, ofWords } from './words'

/*
 * The forms in which a change can be asked for. A request is understood whole or not at all: a word that is left out may
 * have said for whom, on which days or which way.
 *
 *   raise | lower     WHAT   [from 60]   by | to 80 g   [MORE]
 *   set               WHAT   [from 60]   [to] 80 g      [MORE]
 *   add | cut | set   20 g   [more | less] [of | to | from] WHAT
 *   update            the goal   [to match the plan]
 *
 * Whose it is, and in which meal, stands in WHAT or MORE: the client and the plan tell.
 */

interface Said {
  /** As it was typed, to ask back. */
  said: string
}

export interface AmountTask extends Said {
  kind: 'amount'
  direction: 'up' | 'down' | 'to'
  /** Which way "to" goes: "lower to 120" makes no 120 out of 100. */
  way?: 'up' | 'down'
  amount: number
  unit: Unit | null
  /** What there is now, as the coach says. */
  from: number | null
  what: string
  more: string
}

interface GoalOfPlanTask extends Said {
  kind: 'goal-of-plan'
  what: string
  /** Otherwise it follows what the same request changes in the plan. */
  namesPlan: boolean
}

export type Task = AmountTask | GoalOfPlanTask | { kind: 'note'; content: string }

/** All patterns are for text without accents, in lower case, as searches are compared. */
export const MEALS = {
  breakfast: /breakfast|πρωιν\p{L}*/u,
  lunch: /lunch|μεσημεριαν\p{L}*/u,
  dinner: /dinner|supper|βραδιν\p{L}*|δειπν\p{L}*/u,
  snack: /snacks?|σνακ|δεκατιαν\p{L}*|απογευματιν\p{L}*/u,
}

export type Macro = 'calories' | 'protein' | 'carbs' | 'fats'
export const MACROS: [Macro, RegExp][] = [
  ['calories', ofWords(`(calories?|kcal|θερμιδ\\p{L}*)${END}`)],
  ['protein', ofWords(`(proteins?|πρωτε\\p{L}*)${END}`)],
  ['carbs', ofWords(`(carbs?|carbohydrates?|υδατανθρακ\\p{L}*)${END}`)],
  // Nobody eats body fat, or a fat loss.
  ['fats', ofWords(`(?<!body.?)(fats?(?!.loss)|λιπαρ\\p{L}*|λιποσ|λιπη)${END}`)],
]

const listed = <Value extends string>(words: Record<Value, string>) =>
  new Map(Object.entries<string>(words).flatMap(([value, all]) => all.split(' ').map((word) => [word, value as Value])))

const VERBS = listed({
  up: 'raise increase bump up add αυξησε ανεβασε προσθεσε',
  down: 'lower reduce decrease cut drop μειωσε κατεβασε αφαιρεσε',
  to: 'set change make put update match adjust βαλε κανε αλλαξε ορισε ενημερωσε προσαρμοσε',
})
/** With the amount right behind them, these change by it. */
const ADDING = new Set(['add', 'cut', 'drop', 'προσθεσε', 'αφαιρεσε'])
/** The way may stand beside the verb: "put it up by 20 g", "set 20 g less of it". */
const WAYS = listed({ up: 'up more', down: 'down less off' })
const WAY = /(?<=\S )(?:up|down)(?= (?:by|to) \d)|(?<=^\d\S* (?:\S+ )?)(?:more|less|off)(?!\S)/u
const PREPOSITIONS = listed({ by: 'by κατα', to: 'to at σε στα στισ στο στουσ' })
const UNITS = listed({
  g: 'g gr gram grams γρ γραμμαρια',
  ml: 'ml',
  kcal: 'kcal calories θερμιδεσ',
  '%': '% percent',
})
type Unit = 'g' | 'ml' | 'kcal' | '%'

/** A change holds from today on, every day, so this is no more than good manners. */
const ADDS_NOTHING =
  /(?<!\S)(?:please|pls|thanks|thx|thank you|παρακαλω|ευχαριστω|from (?:today|now)(?: on)?|απο σημερα)(?!\S)/gu
const BEFORE_VERB = /^(?:(?:(?:can|could|would|will) you|also|now|then) )+/u
const GOAL = /(?<!\p{L})(?:goals?|targets?|στοχο\p{L}*)(?!\p{L})/u
const LIKE_PLAN = / (?:(?:to match|to|from|with) (?:(?:the|her|his|their) )?(?:meal )?plan|accordingly|too)$/u

const isNumber = (word = '') => /^\d{1,9}(?:[.,]\d{1,9}){0,2}$/.test(word)

/** "2,200" and "2.200" are thousands, "2,5" is two and a half, and "0.050" less than one. */
const numberOf = (digits: string) =>
  Number(/^[1-9]\d{0,2}([.,]\d{3})+$/.test(digits) ? digits.replace(/[.,]/g, '') : digits.replace(',', '.'))

/** Plans count in grams and millilitres. */
const inSmallUnits = (_: string, digits: string, unit: string) =>
  `${Math.round(numberOf(digits) * 1000)} ${unit === 'kg' ? 'g' : 'ml'}`

const wordsOf = (said: string): string[] =>
  normalizeSearchText(said)
    .replace(/\?/g, ' ')
    .replace(ADDS_NOTHING, ' ')
    .replace(/\/(?=day)/g, ' per ')
    .replace(/(?<![\d.,])(\d[\d.,]{0,9}) ?(kg|l)(?!\S)/g, inSmallUnits)
    .replace(/(?<=\d)(?=(?:%|g|gr|kcal|ml|γρ)(?!\p{L}))/gu, ' ')
    .match(/\S+/g)
    ?.join(' ')
    .replace(BEFORE_VERB, '')
    .split(' ') ?? []

const isVerb = (word = '') => VERBS.has(word)

/** What is asked for one after the other. "Chicken breast, grilled" and "rice and beans" are one thing each. */
function partsOf(message: string): string[] {
  const parts: string[] = []
  const pieces = message.split(/((?<!\s)\s+(?:and|then|και)\s+|[;\n]|[,.!](?!\d))/iu)
  for (let at = 0; at < pieces.length; at += 2) {
    const [first, ...rest] = wordsOf(parts.at(-1) ?? '')
    const isHalf = isVerb(first) && !/\d/.test(rest.join()) && !GOAL.test(rest.join(' '))
    if (isHalf) parts[parts.length - 1] += `${pieces[at - 1]}${pieces[at]}`
    else parts.push(pieces[at]!)
  }
  return parts
}

/**
 * Each part of "raise the oats by 30 g and update the goal" is a task of its own, and the text of a part that is none is
 * given back. Nothing where no part asks for a change. In "set calories to 2,200 and protein to 160" the verb stands for
 * both.
 */
export function readTasks(message: string): Task[] | { unclear: string } | null {
  let verb: string | null = null
  const read = partsOf(message)
    .map((said) => ({ said: said.trim(), words: wordsOf(said) }))
    .filter(({ words }) => words.length > 0)
    .map(({ said, words }) => {
      const isOwn = isVerb(words[0])
      if (isOwn) verb = words[0]!
      const isAsked = isOwn || (verb !== null && words.some(isNumber))
      return { said, task: isAsked ? readTask(isOwn ? words : [verb!, ...words], said) : null }
    })
  if (read.every(({ task }) => task === null)) return null
  const unclear = read.find(({ task }) => task === null || task === 'unclear')
  return unclear ? { unclear: unclear.said } : read.map(({ task }) => task as Task)
}

/** "Rice + 20 g" is not set to 20 g, nor "rice < 100 g" to 100 g. */
const SIGN = / [^\p{L}\d(%]|[^\d] %|[+<>=~*]|[-–] /u

function readTask([verb = '', ...rest]: string[], said: string): Task | 'unclear' | null {
  const text = rest.join(' ')
  if (rest.some(isNumber) && SIGN.test(` ${text} `)) return 'unclear'
  const way = WAYS.get(WAY.exec(text)?.[0] ?? '')
  const words = text.replace(WAY, '').match(/\S+/g) ?? []
  // "The rice of meal 2 to 120 g", "120 g of the rice of meal 2"
  const isAmount = (word: string, at: number) =>
    isNumber(word) && (PREPOSITIONS.has(words[at - 1] ?? '') || UNITS.has(words[at + 1] ?? ''))
  const last = words.findLastIndex(words.some(isAmount) ? isAmount : (word) => isNumber(word))
  const at = isNumber(words[0]) && !words.some(isAmount) ? 0 : last
  if (at === -1) {
    if (/\d/.test(text)) return 'unclear'
    if (!GOAL.test(text)) return null
    const what = text.replace(LIKE_PLAN, '')
    // "Lower the goal" doesn't say by how much.
    return VERBS.get(verb) === 'to'
      ? { kind: 'goal-of-plan', said, what, namesPlan: what !== text && text.endsWith('plan') }
      : 'unclear'
  }
  const direction = way ?? VERBS.get(verb)!
  const preposition = PREPOSITIONS.get(words[at - 1] ?? '')
  const unit = UNITS.get(words[at + 1] ?? '') ?? null
  // "Lower the rice 100 g" may mean by so much, or to it, and "change it by 100" either way.
  const isAdded = at === 0 && (ADDING.has(verb) || way !== undefined)
  const by = isAdded || (unit === '%' ? preposition !== 'to' : preposition === 'by')
  const isClear = direction === 'to' ? !by : by || preposition === 'to'
  const isTurned = ![direction, 'to'].includes(VERBS.get(verb)!)
  if (!isClear || isTurned || (unit === '%' && !by)) return 'unclear'
  const before = words.slice(0, preposition ? at - 1 : at).join(' ')
  const behind = words.slice(unit ? at + 2 : at + 1).join(' ')
  const [stated = '', from] = / (?:from|απο) (\d[\d.,]*)(?: (?:g|ml|kcal))?$/.exec(before) ?? []
  return {
    kind: 'amount',
    said,
    direction: by ? direction : 'to',
    ...(!by && direction !== 'to' && { way: direction }),
    amount: numberOf(words[at]!),
    unit,
    from: from ? numberOf(from) : null,
    what: at === 0 ? behind.replace(/^(?:of|to|from) /, '') : before.slice(0, before.length - stated.length),
    more: at === 0 ? '' : behind,
  }
}
