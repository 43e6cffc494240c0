import { normalizedPlaces, normalizeSearchText } from '@/lib/base/search'
import { END, ofWords } from './words'

/** What a coach asks for, as far as plain rules can tell. `who` and `about` are words as typed. */
export type Request =
  | { kind: 'needs-me' | 'no-check-ins' | 'stalled' | 'what-works' }
  | { kind: 'brief'; who: string }
  | { kind: 'month' | 'injuries' }
  | { kind: 'logged'; daily: Daily[] }
  | { kind: 'said'; about: string }
  | { kind: 'tasks'; tasks: Task[] }
  /** Some of what is to be changed is clear, and some is not. */
  | { kind: 'half-understood' }

export type Task = FoodTask | GoalTask | { kind: 'goal-of-plan' } | { kind: 'note'; content: string }

/** By how much, or to what, an amount is to change. */
export interface AmountChange {
  direction: 'up' | 'down' | 'to'
  amount: number
  /** The amount is a percentage of what there is. */
  isShare?: boolean
}

export interface FoodTask extends AmountChange {
  kind: 'food'
  /** What is left of the sentence: the food's name, and perhaps more. */
  food: string
  meal?: Meal
  /** The sentence without the amount: it may name a meal that only this plan has. */
  said: string
  /** Grams or millilitres were named. */
  isWeighed: boolean
}

export interface GoalTask extends AmountChange {
  kind: 'goal'
  macro: 'calories' | 'protein' | 'carbs' | 'fats'
}

/** What is logged day by day: the metric's key without "sys-". */
export type Daily = GoalTask['macro'] | 'fiber' | 'water' | 'steps' | 'sleep' | 'weight'

/** All patterns are for text without accents, in lower case, as searches are compared. */
const MEALS = {
  breakfast: /breakfast|πρωιν\p{L}*/u,
  lunch: /lunch|μεσημεριαν\p{L}*/u,
  dinner: /dinner|supper|βραδιν\p{L}*|δειπν\p{L}*/u,
  snack: /snacks?|σνακ|δεκατιαν\p{L}*|απογευματιν\p{L}*/u,
}
export type Meal = keyof typeof MEALS

export const isMeal = (name: string, meal: Meal) => MEALS[meal].test(normalizeSearchText(name))

const MACROS: [GoalTask['macro'], RegExp][] = [
  ['calories', ofWords(`(calories?|kcal|θερμιδ\\p{L}*)${END}`)],
  ['protein', ofWords(`(proteins?|πρωτε\\p{L}*)${END}`)],
  ['carbs', ofWords(`(carbs?|carbohydrates?|υδατανθρακ\\p{L}*)${END}`)],
  // Nobody eats body fat, or a fat loss.
  ['fats', ofWords(`(?<!body.?)(fats?(?!.loss)|λιπαρ\\p{L}*|λιποσ|λιπη)${END}`)],
]
const DAILY: [Daily, RegExp][] = [
  ...MACROS,
  ['fiber', ofWords(`(fib(er|re)s?|ινεσ)${END}`)],
  ['water', ofWords(`(water|νερο)${END}`)],
  ['steps', ofWords(`(steps|step.(goal|target|count)s?|βηματα)${END}`)],
  ['sleep', ofWords(`(sleeps?|sleeping|slept|υπνο\\p{L}*|κοιμ\\p{L}*)(?!.quality)${END}`)],
  // Whose weight, since there is also that of a barbell.
  [
    'weight',
    ofWords(
      `weigh(s|ed)?${END}`,
      'ζυγιζ',
      `(?<=(s|his|her|their|body|los(t|e|ing)|gain(ed|ing)?) )weight${END}`,
      '(?<=το )βαροσ',
    ),
  ],
]

const dailyIn = (question: string) => DAILY.filter(([, name]) => name.test(question)).map(([daily]) => daily)

/** "How much salt": what food comes to says nothing of it. */
const AMOUNT_OF =
  /(?:how (?:much|many)|ποσ(?:ο|η|α|εσ|ουσ)) (?!(?:food|does|do|did|has|have|is|φαγητο|τρω\p{L}*|εφαγε)(?!\p{L}))/u

const QUESTIONS: [RegExp, (found: RegExpExecArray, original: string) => Request | null][] = [
  [
    /^(?:.*\s)?brief(?: me)?(?: (?:of|on|for|about|τησ|του|για))*\s+(.+)/u,
    (found, text) => ({ kind: 'brief', who: tail(found, text) }),
  ],
  [
    /(?:did we (?:say|discuss)|was said|(?:have|had) we said|did .+ say|ειχαμε πει|ειπαμε|εχουμε πει|ειπε) (?:about|on|για)\s+(.+)/u,
    (found, text) => ({ kind: 'said', about: tail(found, text) }),
  ],
  [/(?:who|ποι\p{L}).*(?:needs?|waiting for) (?:me|my)(?!\p{L})|με χρειαζ/u, () => ({ kind: 'needs-me' })],
  [/(?:not|n'?t|no|without|missing|δεν|χωρισ).*check(?:ed)?[\s-]?ins?/u, () => ({ kind: 'no-check-ins' })],
  [
    /(?:cut|fat.?loss|diet|λιπουσ|γραμμωσ).*(?:stuck|stall|plateau|κολλησ)|(?:stuck|stall|plateau|κολλησ).*(?:cut|fat.?loss|diet)/u,
    () => ({ kind: 'stalled' }),
  ],
  [/(?:what|τι)\b.*(?:works?|working)\b|τι δουλευ/u, () => ({ kind: 'what-works' })],
  [/injur|\bpains?\b|discomfort|τραυματ|ενοχλησ|πονο/u, () => ({ kind: 'injuries' })],
  [
    new RegExp(DAILY.map(([, name]) => name.source).join('|'), 'u'),
    ({ input }) => ({ kind: 'logged', daily: dailyIn(input) }),
  ],
  [AMOUNT_OF, () => null],
  [/nutrition|\beat|διατροφ|τρωει/u, () => ({ kind: 'logged', daily: ['calories'] })],
  [/summar|overview|last month|συνοψ|περιληψ|τελευταιου μηνα/u, () => ({ kind: 'month' })],
]

/** The words behind a pattern as they were typed, without the question mark. */
const tail = (found: RegExpExecArray, original: string) =>
  original
    .slice(normalizedPlaces(original).places.at(-found[1]!.length))
    .replace(/(?<![?;.!"'\s])[?;.!"'\s]+$/, '')
    .trim()

/** Searching a whole pasted document for them would take long, and it is no question. */
const LONGEST_QUESTION = 2000

/** Nothing when no rule fits: better no answer than a guess. */
export function readRequest(message: string): Request | null {
  const text = message.trim()
  const note = /^(?:note|σημε[ιί]ωση)\s*:\s*([\s\S]+)/iu.exec(text)
  if (note) return { kind: 'tasks', tasks: [{ kind: 'note', content: note[1]!.trim() }] }
  const folded = normalizeSearchText(text)
  const tasks = readTasks(folded)
  const clear = tasks.filter((task) => task !== null)
  if (clear.length > 0)
    return clear.length === tasks.length ? { kind: 'tasks', tasks: clear } : { kind: 'half-understood' }
  if (folded.length > LONGEST_QUESTION) return null
  for (const [pattern, request] of QUESTIONS) {
    const found = pattern.exec(folded)
    if (found) return request(found, text)
  }
  return null
}

const UP = /(?<!\p{L})(?:raise|increase|add|bump up|up|αυξησε|ανεβασε|προσθεσε)(?!\p{L})/u
const DOWN = /(?<!\p{L})(?:lower|reduce|decrease|cut|drop|μειωσε|κατεβασε|αφαιρεσε)(?!\p{L})/u
const SET =
  /(?<!\p{L})(?:set|change|make|put|update|match|adjust|βαλε|κανε|αλλαξε|ορισε|ενημερωσε|προσαρμοσε)(?!\p{L})/u
const GOAL = /(?<!\p{L})(?:goals?|targets?|στοχο\p{L}*)(?!\p{L})/u
const AMOUNT =
  /(?:(?<!\p{L})(by|to|at|κατα|σε|στα|στισ|στο)\s+)?(\d+(?:[.,]\d+)*)\s*(kg|g|gr|grams?|γρ\p{L}*|ml|kcal|calories|θερμιδ\p{L}*|%|percent|τοισ εκατο)?(?!\p{L})/gu

/** Of several numbers the one with a unit: "the rice of meal 2 to 120 g". */
function amountIn(part: string) {
  const found = [...part.matchAll(AMOUNT)]
  return found.find(([, , , unit]) => unit) ?? found.find(([, preposition]) => preposition) ?? found[0]
}
/** What may stand before the verb of a request. Later in a sentence "cut" is a diet, and "make" no order. */
const POLITE =
  /^\s*(?:(?:please|also|now|then|can|could|would|you|thanks?|παρακαλω|μπορεισ|να|ευχαριστω)(?!\p{L})\s*)*/u

/**
 * Each part of "raise the oats by 30 g and update the goal" is a task of its own, and nothing where one is not clear.
 * In "set calories to 2,200 and protein to 160" the verb stands for both.
 */
function readTasks(folded: string): (Task | null)[] {
  let verb: AmountChange['direction'] | null = null
  return folded
    .split(/(?<!\s)\s+(?:and|then|και)\s+|[;\n]|[,.!](?!\d)/u)
    .map((part) => part.replace(POLITE, ''))
    .filter((part) => /[\p{L}\d]/u.test(part))
    .map((part) => {
      const own = verbOf(part)
      const hasOther = [UP, DOWN, SET].some((one) => one.test(part))
      if (!own && (hasOther || !amountIn(part))) return null
      verb = own ?? verb
      return verb && readTask(part, verb)
    })
}

function verbOf(part: string) {
  const begins = (verb: RegExp) => verb.exec(part)?.index === 0
  return begins(UP) ? 'up' : begins(DOWN) ? 'down' : begins(SET) ? 'to' : null
}

function readTask(part: string, verb: AmountChange['direction']): Task | null {
  const found = amountIn(part)
  const isAboutGoal = GOAL.test(part)
  if (!found) return isAboutGoal ? { kind: 'goal-of-plan' } : null

  const [said, preposition = '', digits = '', unit = ''] = found
  const isTotal = verb === 'to' || /^(to|at|σε|στα|στισ|στο)$/.test(preposition)
  const isKilo = unit === 'kg'
  const change: AmountChange = {
    direction: isTotal ? 'to' : verb,
    amount: numberOf(digits) * (isKilo ? 1000 : 1),
    ...(/^(%|percent|τοισ)/.test(unit) && { isShare: true }),
  }
  const rest = part.replace(said, ' ').replace(/\s+/g, ' ').trim()
  const macro = MACROS.find(([, name]) => name.test(part))?.[0]
  const food = foodIn(rest)
  const isOnlyMacro = macro !== undefined && foodIn(rest.replace(MACROS.find(([key]) => key === macro)![1], ' ')) === ''
  if (macro && (isAboutGoal || macro === 'calories' || isOnlyMacro)) return { kind: 'goal', macro, ...change }
  if (!food) return null
  const meal = (Object.keys(MEALS) as Meal[]).find((one) => MEALS[one].test(rest))
  return { kind: 'food', food, meal, said: rest, isWeighed: /^(kg|g|gr|grams?|γρ|ml)/.test(unit), ...change }
}

/** "2,200" and "2.200" are thousands, "2,5" is two and a half. */
const numberOf = (digits: string) =>
  Number(/^\d{1,3}([.,]\d{3})+$/.test(digits) ? digits.replace(/[.,]/g, '') : digits.replace(',', '.'))

const FILLER =
  /(?<!\p{L})(?:the|a|an|of|in|on|at|by|to|for|his|her|their|please|daily|every|day|plan|meal|το|τα|τη|την|τισ|τουσ|τον|του|τησ|στο|στη|στην|στα|απο|κατα|σε|για|παρακαλω)(?!\p{L})/gu

export const foodIn = (part: string) =>
  [UP, DOWN, SET, GOAL, ...Object.values(MEALS)]
    .reduce((text, pattern) => text.replace(pattern, ' '), part)
    .replace(FILLER, ' ')
    .replace(/[^\p{L}\s-]/gu, ' ')
    .replace(/\s+/g, ' ')
    .trim()
