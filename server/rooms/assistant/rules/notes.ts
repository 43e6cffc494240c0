/*
 * Finds sentences in a client's messages and check-in answers that are worth keeping as lasting
 * notes. Messages and answers are first brought into one shape of id, text and evidence. Each text
 * is then split into sentences, and a sentence that fits a kind becomes a note with that kind's
 * title and category and its own words as content.
 */
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import type { NoteCategory } from '@/lib/client/notes'
import type { Material } from '../material'
import { tellsOf } from './complaints'
import { HEALTH } from './health'
import { cut, sentencesOf } from './words'

/** What stays true for longer than a week and belongs into a client's file. */
const KINDS: { title: string; category: NoteCategory; stems: RegExp }[] = [
  ...HEALTH,
  { title: 'Working hours', category: 'general', stems: /night shifts?|shift work|new job|βαρδι/ },
  {
    title: 'Equipment',
    category: 'training',
    stems: /home gym|no gym|gym (is )?closed|only (have )?dumbbells|γυμναστηριο στο σπιτι/,
  },
]
const LASTING = KINDS.map((kind) => ({ ...kind, tells: tellsOf(kind.stems) }))

export const noteText = ({ title, content }: { title?: string | null; content?: string | null }) =>
  [title, content].filter(Boolean).join(': ')

export interface FoundNote {
  /** Names where it was found, so that nothing is proposed twice. */
  source: string
  title: string
  content: string
  category: NoteCategory
  evidence: string
}

export function findNotes({ messages, checkIns }: Material): FoundNote[] {
  const written = [
    ...messages.map(({ id, day, text }) => ({ id, text, evidence: `Message of ${formatDayMonthYear(day)}` })),
    ...checkIns.flatMap(({ id, day, answers }) =>
      answers.map(({ question, text }) => ({
        id: `${id}:${question}`,
        text,
        evidence: `Check-in of ${formatDayMonthYear(day)}`,
      })),
    ),
  ]
  return written.flatMap(({ id, text, evidence }) =>
    sentencesOf(text).flatMap((sentence) => {
      // The first kind that fits wins, so a sentence about an illness and night shifts gives one
      // note, under health, because HEALTH stands first in KINDS.
      const kind = LASTING.find(({ tells }) => tells(sentence))
      if (!kind) return []
      const { title, category } = kind
      // Sentences of one message that fit the same kind share a source.
      return { source: `${id}:${title}`, title, category, content: cut(sentence, 300), evidence }
    }),
  )
}
