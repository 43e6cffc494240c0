import { normalizedPlaces, normalizeSearchText } from '@/lib/base/search'
import { ALLERGY, END, ofWords } from './words'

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

export type Task = FoodTask | GoalTask | GoalOfPlanTask | { kind: 'note'; content: string }

/** By how much, or to what, an amount is to change. */
export interface AmountChange {
  direction: 'up' | 'down' | 'to'
  amount: number
  /** Which way "to" goes: "lower to 120" makes no 120 out of 100. */
  way?: 'up' | 'down'
  /** The amount is a percentage of what there is. */
  isShare?: boolean
  /** "Lower the rice 100 g" may mean by so much, or to it. */
  isByOrTo?: boolean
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

interface AboutGoal {
  /** What else was said: the client's name, or that it is for some days only. */
  besides: string
}

interface GoalTask extends AmountChange, AboutGoal {
  kind: 'goal'
  macro: 'calories' | 'protein' | 'carbs' | 'fats'
}

interface GoalOfPlanTask extends AboutGoal {
  kind: 'goal-of-plan'
  /** Otherwise it follows what the same request changes in the plan. */
  namesPlan: boolean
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
      `(?<=(s|his|her|their|body|los(t|e|ing)|gain(ed|ing)?) )weight(?!.(training|lifting))${END}`,
      '(?<=το )βαροσ',
    ),
  ],
]

/** Searching a whole pasted document would take long, and it is no question. */
const LONGEST_QUESTION = 2000

const anyOf = (...patterns: RegExp[]) => new RegExp(patterns.map(({ source }) => source).join('|'), 'u')

/** What a question names of the things that are logged daily. */
export function dailyIn(message: string): Daily[] {
  const folded = normalizeSearchText(message.slice(0, LONGEST_QUESTION))
  return DAILY.filter(([, name]) => name.test(folded)).map(([daily]) => daily)
}

/** Asks about all clients. "No check-in from her?" does not, and the list of those without one would be no answer. */
const WHO = `(?<!\\p{L})(?:who|whose|any(?:one|body)|(?:which|any|my) clients?|ποι(?:οσ|α|οι|ουσ))(?!\\p{L}).*`
const ofAll = (...about: string[]) => new RegExp(`${WHO}(?:${about.join('|')})`, 'u')
const CUT = '(?:cuts?|fat.?loss|diet|λιπουσ|γραμμωσ)'
const STUCK = '(?:stuck|stall|plateau|κολλησ)'

/** "Who sent a check-in?" has no "n't" in it, and who has not replied to feedback has sent one. */
const NOT =
  "(?<!\\p{L})(?:not|no|never|without|miss(?:ed|ing|es)?|(?:did|does|do|has|have|had|is|are)n'?t|δεν|χωρισ)(?!\\p{L})"
const SENT =
  '(?:sent|send|submit(?:ted)?|done|do|made|fill(?:ed)?|in|out|had|have|got|an?|any|the|their|yet|new|weekly|εχ\\p{L}+|στειλ\\p{L}+|εστειλ\\p{L}+|καν\\p{L}+|το|τα)'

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
  [ofAll('(?:needs?|waiting for) (?:me|my)(?!\\p{L})', 'με χρειαζ'), () => ({ kind: 'needs-me' })],
  [ofAll(`${NOT} (?:${SENT} )*check(?:ed)?[\\s-]?ins?`), () => ({ kind: 'no-check-ins' })],
  [ofAll(`${CUT}.*${STUCK}`, `${STUCK}.*${CUT}`), () => ({ kind: 'stalled' })],
  [
    /^(?:what(?:'?s| is)? work(?:s|ing)|τι δουλευει)(?: best| well)?(?: (?:for|with|στουσ) (?:my |our |the |all )*(?:clients|people|πελατεσ)(?: μου)?)?\P{L}*$/u,
    () => ({ kind: 'what-works' }),
  ],
  // Nothing else is looked up for everybody at once.
  [/(?<!\p{L})(?:who|whose|(?:any|some|every)(?:one|body)|clients|(?:which|any|every) client)(?!\p{L})/u, () => null],
  [ALLERGY, () => ({ kind: 'said', about: 'allergies' })],
  [/injur|\bpains?\b|discomfort|τραυματ|ενοχλησ|πονο/u, () => ({ kind: 'injuries' })],
  // What was eaten in a day is no breakfast, and nothing was burned by it.
  [anyOf(/burn|καψ/, ...Object.values(MEALS)), () => null],
  [anyOf(...DAILY.map(([, name]) => name)), (_, text) => ({ kind: 'logged', daily: dailyIn(text) })],
  [AMOUNT_OF, () => null],
  // How much or how well somebody eats, not what they may eat, or whether they like fish.
  [
    /nutrition|(?<!\p{L})how (?!often|long|soon|can).*(?<!\p{L})eat|(?<!\p{L})eat(?:s|ing)? (?:enough|well|too)|διατροφ|(?:ποσο|πωσ) .*τρωει|τρωει (?:αρκετ|πολυ|λιγο)/u,
    () => ({ kind: 'logged', daily: ['calories'] }),
  ],
  [/summar|overview|last month|συνοψ|περιληψ|τελευταιου μηνα/u, () => ({ kind: 'month' })],
]

const MONTHS = `(?:${[
  'jan(?:uary)?|febr?(?:uary)?|mar(?:ch)?|apr(?:il)?|may|june?|july?|aug(?:ust)?|sept?(?:ember)?|oct(?:ober)?',
  'nov(?:ember)?|dec(?:ember)?',
  '(?:ιανουαρι|φεβρουαρι|μαρτι|απριλι|μαι|ιουνι|ιουλι|αυγουστ|σεπτεμβρι|οκτωβρι|νοεμβρι|δεκεμβρι)\\p{L}{1,4}',
].join('|')})`
const TIMES = ofWords(
  `(?:${MONTHS} \\d{1,4}|\\d{1,2}(?:st|nd|rd|th)? (?:of )?${MONTHS}|(?:in|of|since|until|last|τον) ${MONTHS})${END}`,
  `(?:today|yesterday|tomorrow|weekends|σημερα|χθεσ|αυριο|(?:mon|tues|wednes|thurs|fri|satur|sun)day)${END}`,
  `(?:this|last|past|previous|next) (?:\\d+ |two |three |few )?(?:day|night|morning|week|weekend|month|year)s?${END}`,
  `(?:αυτη|περασμενη|τελευταια|επομενη) (?:την )?εβδομαδα${END}`,
  `(?:rest|training|refeed|off|week|other) ?days${END}|days? \\d{1,2}(?!\\d)|(?:for|each|every|per) (?:\\d{1,2} |a |one |two |three |four )?(?:week|month)s?${END}`,
  `(?:\\d{1,3}|an?|two|three|few) (?:day|week|month|year)s? ago${END}`,
  // No 2.5 litres, and no 2000 kcal.
  '\\d{1,2}/\\d{1,2}(?!\\d)|(?:19|20)\\d\\d-\\d\\d-|(?:in|of|since|until) (?:19|20)\\d\\d(?!\\d)',
)

/** The times that an answer of a fixed span can tell of. The others go back as far as the records. */
const TOLD_TIMES: Partial<Record<Request['kind'], RegExp>> = {
  tasks: /today|σημερα/u,
  'needs-me': /today|σημερα/u,
  'no-check-ins': /month$|30 days$/u,
  stalled: /weeks$/u,
  'what-works': /weeks$/u,
  brief: /weeks$/u,
  month: /month$|30 days$/u,
  logged: /(?:day|night|morning|week|weekend|few days|14 days|(?:2|two) weeks|εβδομαδα|σημερα|χθεσ)$/u,
}

/** Whether a question names a time that its answer can't pick out: "on 3 March" is not among the last two weeks. */
export function namesOtherTime(message: string, { kind }: Request): boolean {
  const time = TIMES.exec(normalizeSearchText(message.slice(0, LONGEST_QUESTION)))
  const told = TOLD_TIMES[kind]
  return Boolean(time && told && !told.test(time[0]))
}

/** The words behind a pattern as they were typed, without the question mark. */
const tail = (found: RegExpExecArray, original: string) =>
  original
    .slice(normalizedPlaces(original).places.at(-found[1]!.length))
    .replace(/(?<![?;.!"'\s])[?;.!"'\s]+$/, '')
    .trim()

/** Nothing when no rule fits: better no answer than a guess. */
export function readRequest(message: string): Request | null {
  const text = message.trim()
  const note = /^(?:note|σημε[ιί]ωση)\s*:\s*([\s\S]+)/iu.exec(text)
  if (note) return { kind: 'tasks', tasks: [{ kind: 'note', content: note[1]!.trim() }] }
  const folded = normalizeSearchText(text)
  const tasks = readTasks(folded)
  if (tasks.includes('unclear')) return { kind: 'half-understood' }
  const clear = tasks.filter((task) => task !== null && task !== 'unclear')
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
/** These change by an amount, never to it. */
const ADD = /^(?:add|προσθεσε|αφαιρεσε)(?!\p{L})/u
const GOAL = /(?<!\p{L})(?:goals?|targets?|στοχο\p{L}*)(?!\p{L})/u
const AMOUNT =
  /(?:((?<!\p{L})(?:by|to|at|κατα|σε|στα|στισ|στο)(?=\s)|\+)\s*)?(\d{1,9}(?:[.,]\d{1,9}){0,2})\s*(kg|g|gr|grams?|γρ\p{L}*|ml|kcal|calories|θερμιδ\p{L}*|%|percent|τοισ εκατο)?(?!\p{L}|[.,]?\d)/gu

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
function readTasks(folded: string): (Task | 'unclear' | null)[] {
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

function readTask(part: string, verb: AmountChange['direction']): Task | 'unclear' | null {
  const found = amountIn(part)
  const isAboutGoal = GOAL.test(part)
  if (!found) {
    if (!isAboutGoal) return null
    // "Lower the goal" doesn't say by how much.
    if (verb !== 'to') return 'unclear'
    const atNoPlan = part.replace(PLAN, ' ')
    return { kind: 'goal-of-plan', besides: besidesGoal(atNoPlan), namesPlan: atNoPlan !== part }
  }

  const [said, preposition = '', digits = '', unit = ''] = found
  const isShare = /^(%|percent|τοισ)/.test(unit)
  // "Change it by 100" or "10%" may be either way, "+100" is no total and nothing lower, and nothing is set to -100.
  const isEitherWay = /^(by|κατα)$/.test(preposition) || (isShare && !preposition)
  if ((verb === 'to' && isEitherWay) || (verb !== 'up' && preposition === '+')) return 'unclear'
  if (/(?<![\d\p{L}])[-−–]\s?\d/u.test(part)) return 'unclear'
  const isTotal = verb === 'to' || /^(to|at|σε|στα|στισ|στο)$/.test(preposition)
  const isKilo = unit === 'kg'
  const change: AmountChange = {
    direction: isTotal ? 'to' : verb,
    amount: numberOf(digits) * (isKilo ? 1000 : 1),
    ...(isTotal && verb !== 'to' && { way: verb }),
    ...(isShare && { isShare }),
    ...(!isTotal && !preposition && !isShare && !ADD.test(part) && { isByOrTo: true }),
  }
  const rest = part.replace(said, ' ').replace(/\s+/g, ' ').trim()
  const [macro, macroName = ''] = MACROS.find(([, name]) => name.test(part)) ?? []
  const meal = (Object.keys(MEALS) as Meal[]).find((one) => MEALS[one].test(rest))
  const atNoMeal = meal ? rest.replace(MEALS[meal], ' ') : rest
  const food = foodIn(atNoMeal)
  const besides = besidesGoal(atNoMeal.replace(macroName, ' '))
  if (macro && (isAboutGoal || macro === 'calories' || !besides)) {
    // "30% protein" is a share of the energy, not of the protein; "1800 or 1900" and "at dinner" are no daily goal.
    const isShareOfEnergy = macro !== 'calories' && change.isShare && isTotal
    // "Fat % to 20" is that of the body. "Protein to 1.8" is meant for each kilogram, and "calories to 2,2" in thousands.
    const isGrams = !isTotal || unit !== '' || change.amount >= LEAST_GRAMS
    const isClear =
      !meal && !isShareOfEnergy && isGrams && !rest.includes('%') && [...part.matchAll(AMOUNT)].length === 1
    return isClear ? { kind: 'goal', macro, besides, ...change } : 'unclear'
  }
  if (!food) return null
  return { kind: 'food', food, meal, said: rest, isWeighed: /^(kg|g|gr|grams?|γρ|ml)/.test(unit), ...change }
}

/** Smaller numbers without a unit count pieces. */
export const LEAST_GRAMS = 10

/** "2,200" and "2.200" are thousands, "2,5" is two and a half, and "0.050" less than one. */
const numberOf = (digits: string) =>
  Number(/^[1-9]\d{0,2}([.,]\d{3})+$/.test(digits) ? digits.replace(/[.,]/g, '') : digits.replace(',', '.'))

/** A change holds for every day from today on, so words that say this add nothing. "For a day" does. */
const FILLER =
  /(?<!\p{L})(?:from (?:today|now)(?: on)?|απο σημερα|(?:(?<!for )a|per|each|every|\/) ?day|την ημερα|daily|the|a|an|of|in|on|at|by|to|from|for|his|her|their|please|pls|now|thanks|thx|το|τα|τη|την|τισ|τουσ|τον|του|τησ|στο|στη|στην|στα|απο|κατα|σε|για|παρακαλω)(?!\p{L})/gu

/** The verb that a request begins with. Later in it "up" and "lower" say something more. */
const VERB = new RegExp(`^\\s*(?:${anyOf(UP, DOWN, SET).source})`, 'u')
const PLAN = /(?<!\p{L})(?:plan|match|accordingly)(?!\p{L})/gu

/** The words that say more than the change itself. */
const saidBeside = (part: string) =>
  [VERB, GOAL, FILLER]
    .reduce((text, pattern) => text.replace(pattern, ' '), part)
    .replace(/[^\p{L}\s-]/gu, ' ')
    .replace(/\s+/g, ' ')
    .trim()

export const foodIn = (part: string) => saidBeside(part.replace(/(?<!\p{L})(?:plan|meal)(?!\p{L})/gu, ' '))

/** What a change of the goal says beside the goal. One for "a meal" is not for the day. */
const besidesGoal = (part: string) =>
  saidBeside(part.replace(/(?<!\p{L})(?:nutrition|intake|too|διατροφ\p{L}*)(?!\p{L})/gu, ' '))
