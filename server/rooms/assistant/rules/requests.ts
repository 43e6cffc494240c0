import { normalizedPlaces, normalizeSearchText } from '@/lib/base/search'
import { MACROS, type Macro, MEALS, readTasks, type Task } from './taskWords'
import { ALLERGY, END, ofWords } from './words'

/** What a coach asks for, as far as plain rules can tell. `who` and `about` are words as typed. */
export type Request =
  | { kind: 'needs-me' | 'no-check-ins' | 'stalled' | 'what-works' }
  /** Without `who`, "Brief me" is about the client of the conversation, and "Anna's brief" about Anna. */
  | { kind: 'brief'; who: string }
  | { kind: 'month' | 'injuries' }
  | { kind: 'logged'; daily: Daily[] }
  | { kind: 'said'; about: string }
  | { kind: 'tasks'; tasks: Task[] }
  /** A change is asked for, but this part of it is not understood. */
  | { kind: 'unclear'; said: string }

/** What is logged day by day: the metric's key without "sys-". */
export type Daily = Macro | 'fiber' | 'water' | 'steps' | 'sleep' | 'weight'

export const DAILY = new Map<Daily, RegExp>([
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
])

/** Searching a whole pasted document would take long, and it is no question. */
const LONGEST_QUESTION = 2000

const anyOf = (...patterns: RegExp[]) => new RegExp(patterns.map(({ source }) => source).join('|'), 'u')

/** What a question names of the things that are logged daily. */
export function dailyIn(message: string): Daily[] {
  const folded = normalizeSearchText(message.slice(0, LONGEST_QUESTION))
  return [...DAILY].filter(([, name]) => name.test(folded)).map(([daily]) => daily)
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
  [/(?<!\p{L})brief(?: me)?\P{L}*$/u, () => ({ kind: 'brief', who: '' })],
  [
    /^(?:.*\s)?brief(?: me)?(?: (?:of|on|for|about|τησ|του|για))*\s+(.+)/u,
    (found, text) => ({ kind: 'brief', who: tail(found, text) }),
  ],
  // Whoever says that a shoulder clicks speaks of pain without the word.
  [
    /(?<!\p{L})(?:about|για) (?:(?:any|her|his|their|the|τον|τουσ) )?(?:pains?|injur(?:y|ies)|πονο(?:υσ)?|τραυματισμο(?:υσ)?)\P{L}*$/u,
    () => ({ kind: 'injuries' }),
  ],
  [
    /(?:did we (?:say|discuss)|was said|(?:have|had) we said|did .+ say|ειχαμε πει|ειπαμε|εχουμε πει|ειπε) (?:about|on|για)\s+(.+)/u,
    (found, text) => ({ kind: 'said', about: tail(found, text) }),
  ],
  [ofAll('(?:needs?|waiting for) (?:me|my|attention)(?!\\p{L})', 'με χρειαζ'), () => ({ kind: 'needs-me' })],
  [ofAll(`(?:${NOT}|late with) (?:${SENT} )*check(?:ed)?[\\s-]?ins?`), () => ({ kind: 'no-check-ins' })],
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
  [anyOf(...DAILY.values()), (_, text) => ({ kind: 'logged', daily: dailyIn(text) })],
  [AMOUNT_OF, () => null],
  // How much or how well somebody eats, not what they may eat, or whether they like fish.
  [
    /nutrition|(?<!\p{L})how (?!often|long|soon|can).*(?<!\p{L})eat|(?<!\p{L})eat(?:s|ing)? (?:enough|well|too)|διατροφ|(?:ποσο|πωσ) .*τρωει|τρωει (?:αρκετ|πολυ|λιγο)/u,
    () => ({ kind: 'logged', daily: ['calories'] }),
  ],
  // "How is Emma Sand?", but not "How is her squat?"
  [
    /^how(?:.* doing|(?:'?s| is) (?!(?:her|his|their|the|my|our|your|it) )\p{L}+(?:[ -]\p{L}+)?)\P{L}*$/u,
    () => ({ kind: 'brief', who: '' }),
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
  const note = /^(?:(?:(?:add|make) a )?note|remember|σημε[ιί]ωση)(?:\s*:|\s+that\s)\s*([\s\S]+)/iu.exec(text)
  if (note) return { kind: 'tasks', tasks: [{ kind: 'note', content: note[1]!.trim() }] }
  if (text.length > LONGEST_QUESTION) return null
  const tasks = readTasks(text)
  if (tasks) return 'unclear' in tasks ? { kind: 'unclear', said: tasks.unclear } : { kind: 'tasks', tasks }
  const folded = normalizeSearchText(text)
  for (const [pattern, request] of QUESTIONS) {
    const found = pattern.exec(folded)
    if (found) return request(found, text)
  }
  return null
}
