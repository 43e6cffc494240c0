/*
 * Sums up what clients wrote: one chat becomes a digest in plain text, and the texts of many
 * clients become ideas for posts. Both search for the stems in TOPICS, but the digest counts
 * messages and the ideas count clients. The digest needs its lines oldest first, as it takes the
 * end of each list for the latest words.
 */
import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { firstNameOf } from '@/lib/base/names'
import { pluralize } from '@/lib/base/text'
import { datedLine, healthTold, isAboutInjury } from './health'
import { cut, mentions, sentencesOf, TOPICS } from './words'

export interface ChatLine {
  from: 'coach' | 'client'
  day: IsoDay
  /** Empty for a photo without a word. */
  text: string
}

const MOST_OF_HEALTH = 10

/** What a chat was about, in the client's own words: their health, the topics, their questions, and what they said last. */
export function digestChat(clientName: string, lines: ChatLine[]): string {
  const name = firstNameOf(clientName)
  const received = lines.filter((line) => line.from === 'client')
  // Photos without a word drop out here but stay in `received`, so two texts and three photos
  // still read as 5 messages.
  const own = received.map((line) => line.text).filter(Boolean)
  const answered = lines.findLast((line) => line.from === 'coach' && line.text)
  const sentences = own.flatMap(sentencesOf)
  // The Greek question mark looks like a semicolon, so a closing ";" counts only after a Greek
  // letter: "Πονάει;" is a question, "Slept badly;" is not.
  const questions = sentences.filter((sentence) => /\?$|^\P{Script=Greek}*\p{Script=Greek}.*;$/u.test(sentence))
  const lasting = healthTold(received.map(({ day, text }) => ({ day, question: '', text }))).map(datedLine)
  const pains = received
    .toReversed()
    .filter((line) => sentencesOf(line.text).some((text) => isAboutInjury({ question: '', text })))
    .map(({ day, text }) => `${formatDayMonthYear(day)}: ${text}`)
  // Both lists write a message as "day: text", so one that is in both collapses here and keeps its
  // earlier place among the lasting ones.
  const ofHealth = [...new Set([...lasting, ...pains])]
  // The limit cuts pains, never lasting facts: 4 lasting and 9 other pains show 10 and "…and 3
  // more.", while 12 lasting show all 12 and no pains.
  const shown = ofHealth.slice(0, Math.max(MOST_OF_HEALTH, lasting.length))
  const unshown = ofHealth.length - shown.length
  const topics = Object.entries(TOPICS).flatMap(([topic, stems]) => {
    const count = own.filter((text) => mentions(text, stems)).length
    return count > 0 ? `${topic} (${count})` : []
  })
  const list = (items: string[]) => items.map((item) => `• ${cut(item, 200)}`).join('\n')
  return [
    `${pluralize(received.length, 'message')} from ${name}, ${lines.length - received.length} from the team.`,
    topics.length > 0 && `Topics: ${topics.join(', ')}.`,
    ofHealth.length > 0 &&
      `${name} said of their health:\n${shown.map((text) => `• ${text}`).join('\n')}${unshown > 0 ? `\n…and ${unshown} more.` : ''}`,
    questions.length > 0 && `${name} asked:\n${list(questions.slice(-5))}`,
    own.length > 0 && `Last words of ${name}:\n${list(own.slice(-2))}`,
    answered && `Last words of the coach:\n${list([answered.text])}`,
  ]
    .filter(Boolean)
    .join('\n\n')
}

export interface Idea {
  title: string
  angle: string
  evidence: string
}

/** Topics that this many clients share may become ideas for posts; fewer could point at a person. */
const ENOUGH_CLIENTS = 5

/**
 * A client counts once per topic, however often they wrote of it. With topics at 7, 5 and 4
 * clients, two ideas come back even if `count` is 3; ties keep the order of TOPICS.
 */
export function findIdeas(textsByClient: string[][], count: number): Idea[] {
  return Object.entries(TOPICS)
    .map(([topic, stems]) => ({
      topic,
      clients: textsByClient.filter((texts) => texts.some((text) => mentions(text, stems))).length,
    }))
    .filter(({ clients }) => clients >= ENOUGH_CLIENTS)
    .sort((a, b) => b.clients - a.clients)
    .slice(0, count)
    .map(({ topic, clients }) => ({
      title: topic,
      angle: `What you tell your own clients about ${topic.toLowerCase()}.`,
      evidence: `${clients} clients brought it up`,
    }))
}
