import { localDayFinder } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayMonth, formatDayMonthYear } from '@/lib/base/dayTexts'
import { formatInt } from '@/lib/base/formats'
import { firstNameOf } from '@/lib/base/names'
import { meanOf } from '@/lib/base/numbers'
import { normalizeSearchText } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import { formatWeight, weightUnitLabel } from '@/lib/training-log/loads'
import { hasRight } from '../../../access'
import type { ClientRow } from '../../../accounts'
import type { Call } from '../../../app'
import { comparison } from '../../../store'
import { chatMessages, conversations } from '../../chat/records'
import { isSent } from '../../chat/replies'
import { clientLimitations, clientNotes } from '../../client/records'
import { type Material, materialOf } from '../material'
import { injuryRadar } from '../rules/contact'
import { eachOnce, injuriesIn, isAboutInjury, lineOf, painsIn, restOfForms, saidOfJoints } from '../rules/health'
import { noteText } from '../rules/notes'
import { changeText, said, scoreChanges, trainingText } from '../rules/trends'
import {
  ALLERGY,
  BODY_REGIONS,
  cut,
  DIET,
  DISCOMFORT,
  END,
  MEDICATION,
  mentions,
  ofWords,
  PREGNANCY,
  TOPICS,
} from '../rules/words'
import { formsOf, loggedAnswers, otherFormsOf, unheardNotes } from '../told'
import { type Found, listOf, NO_CHECK_INS } from './found'
import { loggedDays, wholeDays } from './logged'

const seesCheckIns = (call: Call, client: ClientRow) => hasRight(call, client.org_id, 'can_view_check_ins')

/** The client's records, without check-ins for those who may not see them. */
export function materialFor(call: Call, client: ClientRow): Material {
  const material = materialOf(call, client)
  if (seesCheckIns(call, client)) return material
  const everTold = () => material.everTold().filter((one) => !one.isOfCheckIn)
  return { ...material, checkIns: [], otherForms: [], everTold, hidesCheckIns: true }
}

const MONTH_DAYS = 30

/** Workouts, weight, food and check-ins of the last month. */
export function monthOf(call: Call, client: ClientRow): Found {
  const { today, units, workouts, weights, checkIns, hidesCheckIns, messages } = materialFor(call, client)
  const from = shiftIsoDate(today, -MONTH_DAYS)
  const isRecent = ({ day }: { day: IsoDay }) => day > from
  const trained = workouts.filter(isRecent)
  const weighed = weights.filter(isRecent)
  const sent = checkIns.filter(isRecent)
  const written = messages.filter(isRecent)
  const eaten = loggedDays(call, client, 'calories', shiftIsoDate(from, 1), today)
  const [newest, oldest] = [weighed[0], weighed.at(-1)]
  const calories = wholeDays(eaten, 'calories', today).map(({ value }) => value)
  const weight = ({ kg, day }: { kg: number; day: IsoDay }) =>
    `${formatWeight(kg, units)} ${weightUnitLabel(units)} on ${formatDayMonth(day)}`
  const changes = scoreChanges(sent[0], sent.at(-1))
  return {
    text: [
      `The last ${MONTH_DAYS} days of **${client.full_name}**:`,
      `• Training: ${trainingText(trained)}${trained[0] ? `, the last one on ${formatDayMonth(trained[0].day)} (${trained[0].name})` : ''}`,
      newest && oldest && newest !== oldest
        ? `• Weight: ${weight(oldest)}, ${weight(newest)}`
        : `• Weight: ${newest ? weight(newest) : 'none logged'}`,
      calories.length > 0
        ? `• Food: calories logged on ${pluralize(eaten.length, 'day')}, ${formatInt(meanOf(calories))} kcal a day on average`
        : '• Food: no calories logged',
      hidesCheckIns
        ? `• ${NO_CHECK_INS}`
        : `• Check-ins: ${sent.length}${changes.length > 0 ? `. From the first to the last: ${changes.map(changeText).join(', ')}` : ''}`,
      `• Messages from ${firstNameOf(client.full_name)}: ${written.length}`,
    ].join('\n'),
    lookups: ['workouts', 'weight', 'food log', ...(hidesCheckIns ? [] : ['check-ins']), 'messages'],
  }
}

/** A search for words can't tell that something is not so: whoever takes a pill may call it by its name. */
const nothingOn = (about: string, { full_name }: ClientRow) =>
  `I searched for “${about}” and found nothing. It may stand in other words in the notes, chat, check-ins and forms of **${full_name}**.`

/** Somebody may have much to say of pain: injuries come first, then what hurt, then the rest. */
const MOST_COMPLAINTS = 40

/** Restrictions and injuries of the file, from notes and the forms of the beginning, and what was ever said of pain. */
export function injuriesOf(call: Call, client: ClientRow): Found {
  const own = { client_id: client.id }
  const dayOf = localDayFinder(client.timezone)
  const limitations = call.store.list(clientLimitations, own, { order: '-created_at' })
  const notes = call.store
    .list(clientNotes, own, { order: '-created_at' })
    .filter((note) => note.category === 'medical' || isAboutInjury({ question: '', text: noteText(note) }))
  const material = materialFor(call, client)
  const told = material.everTold()
  const radar = injuryRadar(material)
  const load = (kg: number) => formatWeight(kg, material.units)
  const lines = [
    ...limitations.map(
      ({ title, content, pinned }) =>
        `${pinned ? '**Active**: ' : ''}${title}${content ? `. ${cut(content, 160)}` : ''}`,
    ),
    ...notes.map(
      ({ title, content, created_at }) =>
        `Note of ${formatDayMonthYear(dayOf(created_at!))}: ${cut([title, content].filter(Boolean).join('. '), 180)}`,
    ),
    ...material.otherForms.flatMap(({ name, day, answers }) =>
      answers
        .filter(isAboutInjury)
        .map(
          ({ question, text }) =>
            `${name}, ${formatDayMonthYear(day)}: ${said(question, `“${cut(text, QUOTE_LENGTH)}”`)}`,
        ),
    ),
    // The radar warns of what came up twice. An answer to this question leaves out nothing that was said.
    ...[...injuriesIn(told), ...painsIn(told), ...saidOfJoints(told)].flatMap(({ day, texts }) =>
      texts.map((text) => `${formatDayMonthYear(day)}: “${cut(text, QUOTE_LENGTH)}”`),
    ),
    ...radar.load_drops.map(
      ({ exercise, from, to, date }) =>
        `${exercise} fell from ${load(from)} to ${load(to)} ${weightUnitLabel(material.units)} on ${formatDayMonthYear(date)}`,
    ),
  ]
  const text = [
    lines.length > 0
      ? `What I find on injuries and pain of **${client.full_name}**:\n${listOf([...new Set(lines)], MOST_COMPLAINTS)}`
      : nothingOn('injuries and pain', client),
    ...restOfForms(material.otherForms, isAboutInjury),
    material.hidesCheckIns && NO_CHECK_INS,
    unheardNotes(call, client),
  ]
  const lookups = ['limitations', 'notes', 'messages', 'workouts', 'daily log']
  return {
    text: text.filter(Boolean).join('\n'),
    lookups: material.hidesCheckIns ? lookups : [...lookups, 'check-ins', 'forms'],
  }
}

const MOST_QUOTES = 8
/** Long enough for a long question of a form and a list of allergies. */
const QUOTE_LENGTH = 400

/** What coach and client wrote and said to each other, and the client in group chats, over the whole time. */
export function talkWith(call: Call, client: ClientRow) {
  const conversation = call.store.first(conversations, { client_id: client.id, type: 'direct' })
  const thread = conversation ? call.store.list(chatMessages, { conversation_id: conversation.id }) : []
  const elsewhere = call.store
    .list(chatMessages, { from_client_id: client.id })
    .filter((message) => message.conversation_id !== conversation?.id)
  const dayOf = localDayFinder(client.timezone)
  const all = [...thread, ...elsewhere].filter(isSent).sort(comparison(['created_at']))
  return all.map(({ created_at, sender_type, body, transcript }) => ({
    day: dayOf(created_at!),
    who: sender_type === 'client' ? client.full_name : 'Coach',
    question: '',
    text: [body, transcript].filter(Boolean).join(' '),
  }))
}

interface Said {
  day: IsoDay
  who: string
  text: string
  /** What it answers: "a bit, when running" may be about a knee. Empty where it stands in the text. */
  question: string
}

/** What the client filled in. */
const answersIn = (call: Call, client: ClientRow): Said[] =>
  formsOf(call, client).flatMap(({ day, name, category, answers }) => {
    const isCheckIn = category === 'check_in'
    const who = `${client.full_name} in ${isCheckIn ? 'a check-in' : `“${name}”`}`
    return answers.map(({ question, text }) =>
      isCheckIn ? { day, who, question, text } : { day, who, question: '', text: said(question, text) },
    )
  })

/** What may have been said once, long ago, and matters still. */
const HEALTH = [ALLERGY, MEDICATION, PREGNANCY]
/**
 * Whoever asks for one of these means each of its words: a knee is a γόνατο, too, and a beta blocker medication. Soreness
 * is a pain, and those are told together.
 */
const SUBJECTS = [...Object.values({ ...BODY_REGIONS, ...TOPICS, Soreness: [] }).flat(), ...HEALTH]

/** What coach and client said about something, the newest first, over the whole time. */
export function saidAbout(call: Call, client: ClientRow, about: string): Found {
  const names = wordsIn(client.full_name)
  // "Anna's knee" is a knee.
  const words = wordsIn(about).flatMap((word) => (names.includes(word) ? [] : anyForm(word)))
  const subjects = SUBJECTS.filter((stem) => mentions(about, stem))
  // Whoever says that a shoulder clicks speaks of pain without the word.
  if (subjects.length === 0 && mentions(about, DISCOMFORT)) return injuriesOf(call, client)
  // Whoever asks what somebody must not eat needs to know of vegans, too.
  const stems = subjects.flatMap((stem) => (stem === ALLERGY ? [ALLERGY, DIET] : stem))
  /** Where a text speaks of it, or -1. */
  const placeIn = (text: string) => {
    const folded = normalizeSearchText(text)
    if (words.length > 0 && words.every((word) => word.test(folded))) return folded.search(words[0]!)
    return Math.max(-1, ...stems.map((stem) => folded.search(stem)))
  }
  const own = { client_id: client.id }
  const dayOf = localDayFinder(client.timezone)
  const written = [
    ...call.store.list(clientNotes, own).map((note) => ({ ...note, who: 'Note' })),
    ...call.store.list(clientLimitations, own).map((limitation) => ({ ...limitation, who: 'Limitation' })),
  ].map(({ who, created_at, ...note }): Said => ({ who, day: dayOf(created_at!), question: '', text: noteText(note) }))
  const isAllowed = seesCheckIns(call, client)
  const all: Said[] = [
    ...talkWith(call, client),
    ...written,
    ...loggedAnswers(call.store, client).map((one) => ({ ...one, who: `${client.full_name} ${one.where}` })),
    ...(isAllowed ? answersIn(call, client) : []),
  ]
  const direct = all.filter(({ text }) => placeIn(text) >= 0)
  const answers = all.filter(({ question, text }) => placeIn(question) >= 0 && placeIn(text) < 0)
  const isOfHealth = HEALTH.some((stem) => stems.includes(stem))
  // The same question comes up every week: where more was said, its last answer is enough. "Kiwi" may be all that was ever
  // said of an allergy.
  const quoted = direct.length > 0 || isOfHealth ? [...direct, ...eachOnce(answers)] : answers
  const found = quoted
    .map((one) => (placeIn(one.text) >= 0 ? one : { ...one, text: said(one.question, one.text) }))
    .sort((a, b) => b.day.localeCompare(a.day))
  const lookups = [
    'messages',
    'voice notes',
    'notes',
    'limitations',
    'workouts',
    'daily log',
    ...(isAllowed ? ['check-ins', 'forms'] : []),
  ]
  const forms = isOfHealth && isAllowed ? otherFormsOf(call, client) : []
  const remarks = [
    ...restOfForms(forms, (one) => placeIn(lineOf(one)) >= 0),
    !isAllowed && NO_CHECK_INS,
    unheardNotes(call, client),
  ].filter(Boolean)
  const hint = remarks.map((remark) => `\n${remark}`).join('')
  if (found.length === 0) return { text: `${nothingOn(about, client)}${hint}`, lookups }
  const quotes = found.map(
    ({ day, who, text }) => `${formatDayMonthYear(day)}, ${who}: “${around(text, placeIn(text))}”`,
  )
  // Whoever has hay fever speaks of it every week, and of their other allergies once.
  const most = isOfHealth ? quotes.length : MOST_QUOTES
  return { text: `**${client.full_name}**, about “${about}”, newest first:\n${listOf(quotes, most)}${hint}`, lookups }
}

/** Whoever asks for "the dinner with her boss" may have been told of a "boss dinner". */
const SMALL_WORDS =
  /^(the|an?|s|my|our|his|hers?|their|its|any|and|or|of|in|on|at|to|for|with|from|about|ο|η|το|οι|τα|του|τησ|των|τον|την?|τουσ|τισ|μου|μασ|στ(ο|η|ην|ον|α)|και|σε|με|απο|για)$/

const wordsIn = (text: string): string[] =>
  (normalizeSearchText(text).match(/\p{L}+|\d+/gu) ?? []).filter((word) => !SMALL_WORDS.test(word))

/**
 * Without its ending: "το γόνατο" finds "γόνατα", "knees" finds "knee". A short word is found whole: "μέση", the lower
 * back, is no "μεσημέρι".
 */
const anyForm = (word: string) => ofWords(word.length > 4 ? word.slice(0, -1) : `${word}[sσ]?${END}`)

/** The part of a text around a place in it. */
function around(text: string, place: number): string {
  if (text.length <= QUOTE_LENGTH) return text
  const at = Math.max(0, place - QUOTE_LENGTH / 2)
  return `${at > 0 ? '…' : ''}${cut(text.slice(at), QUOTE_LENGTH)}`
}
