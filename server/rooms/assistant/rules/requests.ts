/*
 * Recognises a fixed set of questions in English and Greek, and builds the help text from the same
 * lists, so that what is offered is also understood. A message and a question are both reduced to
 * bare words before they are compared. A question without an open end must match whole, while one
 * with it needs at least one more word, which is returned as the subject.
 */
import { normalizeSearchText } from '@/lib/base/search'

/** What follows the beginning of a question. */
const OPEN_END = '…'

/** What can be asked without an AI: the prompts of the panel, in English and as they are printed. */
const ABOUT_ALL = {
  'needs-me': ['Who needs me today?', 'Ποιος με χρειάζεται σήμερα;'],
  'no-check-ins': ['Who is late with a check-in?', 'Ποιοι δεν έχουν στείλει check-in τον τελευταίο μήνα;'],
  stalled: ['Who on a cut has been stuck for 2 weeks?', 'Ποιοι σε cut έχουν κολλήσει 2 εβδομάδες;'],
  'what-works': ['What works for my clients?', 'Τι δουλεύει στους πελάτες μου;'],
  brief: ['Brief of …', 'Brief της …', 'Brief του …'],
}
const ABOUT_ONE = {
  month: ['Summary of the last month', 'Σύνοψη του τελευταίου μήνα'],
  injuries: ['History of injuries and pain', 'Ιστορικό τραυματισμών και ενοχλήσεων'],
  nutrition: ['How is the nutrition against the goal?', 'Πώς πάει η διατροφή του σε σχέση με τον στόχο;'],
  said: ['What did we say about …', 'Τι είχαμε πει για …'],
}
type Question = keyof typeof ABOUT_ALL | keyof typeof ABOUT_ONE
const QUESTIONS = Object.entries({ ...ABOUT_ALL, ...ABOUT_ONE }) as [Question, string[]][]

/**
 * Shows only the first wording of each kind, so the English one must stay first in its list.
 */
const english = (questions: Record<string, string[]>) =>
  Object.values(questions)
    .map(([question]) => `“${question}”`)
    .join(', ')

const CHANGES =
  'changes from today on, such as “raise the breakfast oats by 30 g and update the nutrition goal”, “lower protein by 10 g”, “set calories to 1,800” and “note: …”'

export const whatCanBeAsked = (isAboutOne: boolean) =>
  [
    "I don't understand that, so nothing is prepared. Without an AI provider I only understand:",
    ...(isAboutOne
      ? [english(ABOUT_ONE), CHANGES]
      : [
          `about all clients: ${english(ABOUT_ALL)}`,
          `about one, with “Agent” in their chat: ${english(ABOUT_ONE)}`,
          `there also ${CHANGES}`,
        ]),
  ].join('\n• ')

/**
 * Punctuation is dropped and splits words: “check-in?” becomes “check in”. A text without letters
 * or digits gives an empty string.
 */
const plain = (text: string) =>
  normalizeSearchText(text)
    .match(/[\p{L}\d]+/gu)
    ?.join(' ') ?? ''

/** A question is known word for word. What its open end says is given as it was typed. */
export function readQuestion(message: string): { kind: Question; about: string } | null {
  const said = plain(message)
  for (const [kind, questions] of QUESTIONS) {
    for (const question of questions) {
      const words = plain(question)
      if (!question.endsWith(OPEN_END) && said === words) return { kind, about: '' }
      // The space makes sure that a whole word follows: “Brief of” alone does not match, nor does
      // “Brief often”.
      if (question.endsWith(OPEN_END) && said.startsWith(`${words} `)) {
        // Counts words to cut the beginning off the typed message: “Brief of Anna Keller” loses
        // two and leaves “Anna Keller”. This holds while the beginnings of open questions have no
        // hyphenated words, which plain would count as two.
        const rest = message.trim().split(/\s+/).slice(words.split(' ').length).join(' ')
        return { kind, about: rest.replace(/[?;.!]$/, '') }
      }
    }
  }
  return null
}
