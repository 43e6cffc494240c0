/*
 * Answers a coach's questions about a client or a chat: a brief, the best time for contact, injury
 * signs, a check-in read ahead and a summary of messages. Access is checked first and the records
 * are gathered; where a text is to be written, an AI is asked if there is one, and the program's
 * own rules write it otherwise. What the records or rules hold for certain is then laid over the
 * answer. Briefs and pre-reads are stored, and access is checked again before that, since waiting
 * for an AI leaves time for changes; the rest is worked out for each request.
 */
import { createHash } from 'node:crypto'
import { z } from 'zod'
import type { ChatSummary, CheckInPreread, ClientBrief, InjuryRadar } from '@/lib/assistant/records'
import { localDayFinder } from '@/lib/base/clientDates'
import { pluralize } from '@/lib/base/text'
import { formatWeight } from '@/lib/training-log/loads'
import { clientOf, reachable } from '../../access'
import { clients } from '../../accounts'
import { answerByOwnRules, askAi, askAiFor, filledText, hasAi, measuredIn } from '../../ai'
import { asyncRoute, type Call, route } from '../../app'
import { Refusal } from '../../errors'
import { conversationOf } from '../chat/conversations'
import { chatMessages } from '../chat/records'
import { formSubmissions } from '../forms/records'
import { type Material, materialOf, materialText, spanRead } from './material'
import { briefs, suggestions } from './records'
import { writeBrief } from './rules/brief'
import { digestChat } from './rules/chat'
import { bestContactTime, injuryRadar } from './rules/contact'
import { noteText } from './rules/notes'
import { readCheckInAhead } from './rules/preread'
import { isUntranscribed, submissionReader } from './told'
import { weekFigures } from './weekFigures'

/**
 * A list that the AI leaves out becomes an empty one, so that the rest of its answer can still be
 * used.
 */
const texts = z.array(z.string()).default([])

const briefForm = z.object({
  headline: filledText,
  trajectory: z.string().optional(),
  working: texts,
  not_working: texts,
  sensitivities: texts,
  logistics: texts,
  open_questions: texts,
  phase: z.string().optional(),
})

const BRIEF_TASK = `You brief a fitness and nutrition coach about one client. Use only the records given; invent nothing.
Answer with a JSON object: headline (one sentence), trajectory (two or three sentences), working, not_working,
sensitivities, logistics, open_questions (lists of short texts, at most four each, but in sensitivities every allergy,
injury, illness and medication), phase (a few words, optional).`

/**
 * Stands in for a brief when the AI's answer couldn't be read. The `degraded` mark tells it from a
 * good one, which must not be replaced by it.
 */
const UNREADABLE: ClientBrief['content'] = {
  degraded: true,
  working: [],
  not_working: [],
  sensitivities: [],
  logistics: [],
  open_questions: [],
}

/** Days without an hour count as midnight: what has a moment is compared by it, or a check-in of the same day is missed. */
const newestMoment = ({ messages, checkIns, otherForms, notes, limitations, workouts, weights }: Material) =>
  [
    messages[0]?.moment,
    checkIns[0]?.moment,
    otherForms[0]?.moment,
    workouts[0]?.day,
    weights[0]?.day,
    ...[...notes, ...limitations].map((note) => note.updated_at ?? note.created_at),
  ]
    .filter((moment) => moment !== undefined)
    .sort()
    .at(-1) ?? ''

/** Changes when something of these days is added, corrected or deleted, whatever was only looked at or answered since. */
function factsOf({ checkIns, otherForms, messages, notes, limitations, workouts, weights }: Material) {
  // What was sent counts by its id alone, so a message that merely gets marked leaves the hash as
  // it was. Notes and limitations count by their text, workouts by day and sets, so that a
  // correction shows.
  const sent = [...checkIns, ...otherForms, ...messages].map(({ id }) => id)
  const written = [...notes, ...limitations].map(noteText)
  const logged = workouts.map(({ day, sets }) => [day, sets])
  return createHash('sha256')
    .update(JSON.stringify([sent, written, logged, weights]))
    .digest('base64url')
}

route('GET', '/ai/clients/:id/brief', (call): ClientBrief | null => {
  const client = clientOf(call, call.params.id!, 'can_view_check_ins')
  const brief = call.store.get(briefs, client.id)
  if (!brief) return null
  const { content, generated_at, facts, outdated = false } = brief
  const material = materialOf(call, client)
  // Gathers the material as of the moment of the brief. With today's date, days that merely
  // dropped out of the span would look like a correction. It is a function so that this second
  // gathering happens only when the cheaper tests before it find nothing; a brief without stored
  // facts is never held to be corrected.
  const isCorrected = () => facts && facts !== factsOf(materialOf({ ...call, now: new Date(generated_at) }, client))
  // Moments are compared as text. A bare day such as "2026-03-28" comes before any hour of that
  // day, so a workout logged on the day of the brief can't show here, only through the facts.
  const stale = Boolean(outdated || newestMoment(material) > generated_at || isCorrected())
  // Laid over the stored brief at each reading, so that a limitation noted since appears even in
  // an old one.
  return { content: withKnown(content, material), generated_at, stale }
})

asyncRoute('POST', '/ai/clients/:id/brief', 'can_view_check_ins', async (call): Promise<ClientBrief> => {
  const client = clientOf(call, call.params.id!)
  const material = materialOf(call, client)
  // Given as a function of the share to be read, so that a part can be sent when the whole is too
  // much.
  const text = (share: number) => materialText(material, share)
  const question = { feature: 'brief', task: BRIEF_TASK, material: text, orgId: client.org_id }
  // Words about the span that was read join the trajectory, also when the AI gave none; with
  // neither, the field is left out.
  const withSpan = ({ answer, share }: { answer: z.infer<typeof briefForm>; share: number }) => {
    const trajectory = [answer.trajectory, ...spanRead(material, share)].filter(Boolean).join(' ')
    return { ...answer, ...(trajectory && { trajectory }) }
  }
  const written = hasAi(call.store)
    ? await askAiFor(call, question, briefForm).then(withSpan, (error) => {
        // That it couldn't be read is worth a mark only where no good brief would be lost for it.
        const before = call.store.get(briefs, client.id)?.content
        // Other failures are passed on and leave the stored brief alone. An unreadable answer
        // gives the empty brief only where none is stored, or one that is degraded itself.
        if (error.kind !== 'unreadable' || (before && !before.degraded)) throw error
        return UNREADABLE
      })
    : answerByOwnRules(call, question, () => writeBrief(material))
  // Nothing is kept of a client who was deleted meanwhile.
  clientOf(call, client.id)
  const content = withKnown(written, material)
  const generated_at = call.now.toISOString()
  const own = { id: client.id, client_id: client.id, org_id: client.org_id }
  // Stored under the client's id, so each client has one brief and a new one replaces it. The
  // facts come from the very material that was read: what changed during the wait for the AI isn't
  // in them and can still make the brief stale.
  call.store.put(briefs, { ...own, content, generated_at, facts: factsOf(material) })
  return { content, generated_at, stale: false }
})

/** Whatever an AI overlooks: the phase, and what the file says must be minded. */
function withKnown(written: ClientBrief['content'], { phase, limitations }: Material): ClientBrief['content'] {
  const told = written.sensitivities
  // A limitation counts as told only when its exact wording stands in one of the texts; said in
  // other words, it is listed again rather than left out.
  const untold = limitations.map(noteText).filter((limit) => !told.some((text) => text.includes(limit)))
  // The phase from the records wins over the written one; without it the written one stays.
  return { ...written, ...(phase && { phase }), sensitivities: [...untold, ...told] }
}

route('GET', '/ai/clients/:id/best-time', (call) => bestContactTime(materialOf(call, clientOf(call, call.params.id!))))

/** Loads as the client's training shows them: in their units, rounded. */
route('GET', '/ai/clients/:id/injury-radar', (call): InjuryRadar => {
  const material = materialOf(call, clientOf(call, call.params.id!, 'can_view_check_ins'))
  // The formatted weight is text, so it is turned back into a number for the answer.
  const shown = (kg: number) => Number(formatWeight(kg, material.units))
  const { load_drops, ...radar } = injuryRadar(material)
  return { ...radar, load_drops: load_drops.map((drop) => ({ ...drop, from: shown(drop.from), to: shown(drop.to) })) }
})

/**
 * From mild to grave: the position in this list is the rank by which two readings are compared, so
 * the order matters.
 */
const URGENCIES = ['routine', 'attention', 'urgent'] as const
/** What models call the highest one, with nothing before it: "not urgent" is another matter. */
const URGENT = /^\W*((very|highly|extremely) )?(urgent|critical|high|emergency|immediate)/i

/**
 * Only the summary is required. Of numbers for the confidence, 85 is taken as percent and becomes
 * 0.85, while 250 is held at 1 and −3 at 0.
 */
const prereadForm = z.object({
  summary: filledText,
  /** What the AI calls otherwise is worth a look. */
  urgency: z
    .preprocess((said) => (URGENT.test(String(said)) ? 'urgent' : said), z.enum(URGENCIES))
    .default('attention'),
  urgency_reason: z.string().optional(),
  /** Some count it in percent. */
  confidence: measuredIn(
    '%',
    z.number().transform((said) => Math.max(0, Math.min(1, said > 1 ? said / 100 : said))),
  ).optional(),
  watch_for: texts,
  contradictions: texts,
  positives: texts,
  missing_data: texts,
  read_from: texts,
})

const PREREAD_TASK = `You read a client's check-in for their coach, against the rest of the records. Use only what is given.
Answer with a JSON object: summary (three sentences at most), urgency ("urgent", "attention" or "routine"),
urgency_reason, confidence (0 to 1), watch_for, contradictions, positives, missing_data, read_from (lists of short texts).`

type Preread = NonNullable<CheckInPreread['preread']>
/**
 * Without an urgency a reading ranks as routine, the lowest.
 */
const rank = ({ urgency = 'routine' }: Preread) => URGENCIES.indexOf(urgency)

/** What the rules know for certain holds, whatever an AI or an earlier version made of it: then the client's words stand there, too. */
function asSerious(written: Preread, known: Preread): Preread {
  // At equal rank the written reading stands unchanged; the rules step in only where they see it
  // as graver.
  if (rank(known) <= rank(written)) return written
  const { urgency, urgency_reason, summary, watch_for, contradictions } = known
  // The first line of the rules' summary is their own sentence and is dropped; the lines after it
  // are the quotes.
  const [, ...quotes] = summary!.split('\n')
  // Quotes that the written summary already contains aren't repeated.
  const unsaid = quotes.filter((line) => !written.summary?.includes(line))
  // Confidence, positives and the rest stay as written. In the merged lists the rules' points come
  // first, and the set drops those with the same wording.
  return {
    ...written,
    ...{ urgency, urgency_reason },
    summary: [written.summary, ...unsaid].filter(Boolean).join('\n'),
    watch_for: [...new Set([...(watch_for ?? []), ...(written.watch_for ?? [])])],
    contradictions: [...new Set([...(contradictions ?? []), ...(written.contradictions ?? [])])],
  }
}

/** Made when a coach asks for it and stored with the check-in. */
asyncRoute('GET', '/ai/checkins/:id/preread', async (call): Promise<CheckInPreread> => {
  const submission = reachable(call, formSubmissions, call.params.id!, 'can_view_check_ins')
  // Ties the stored reading to this one check-in and is what finds it again.
  const source = `preread:${submission.id}`
  const stored = call.store.first(suggestions, { source })
  const client = clientOf(call, submission.client_id ?? '')
  // The records as they stood when the check-in was sent, so that one opened weeks later isn't
  // read against what came after it.
  const material = materialOf({ ...call, now: new Date(submission.submitted_at) }, client)
  const checkIn = submissionReader(call, client)(submission)
  // The rules have to know whether an AI is at work. For a stored reading that is how it was made,
  // for a new one whether there is an AI now; hence a function.
  const readByRules = (hasAi: boolean) =>
    readCheckInAhead(checkIn, material, weekFigures(call.store, client, submission), hasAi)
  // A stored reading is returned unless a refresh is asked for. The rules are laid over it for
  // this answer without storing the result.
  if (stored && call.query.refresh !== '1') {
    return { preread: asSerious(stored.payload, readByRules(stored.by_ai ?? false)), suggestion_id: stored.id }
  }

  const by_ai = hasAi(call.store)
  const answers = checkIn.answers.map(({ question, text }) => `${question}: ${text}`).join('\n')
  const question = {
    feature: 'checkin_preread',
    task: PREREAD_TASK,
    material: (share: number) => `The check-in of ${checkIn.day}:\n${answers}\n\n${materialText(material, share)}`,
    orgId: submission.org_id,
  }
  const preread = by_ai
    ? await askAiFor(call, question, prereadForm).then(({ answer, share }) => {
        const summary = [answer.summary, ...spanRead(material, share)].join(' ')
        return asSerious({ ...answer, summary }, readByRules(true))
      })
    : answerByOwnRules(call, question, () => readByRules(false))
  // Throws if the check-in went out of reach during the wait, before the earlier reading is
  // removed.
  reachable(call, formSubmissions, submission.id)
  if (stored) call.store.remove(suggestions, stored.id)
  // Replaces the earlier reading under a new id, pending again. Kept out of the queue, as it was
  // asked for and not offered.
  const { id } = call.store.insert(suggestions, {
    org_id: submission.org_id,
    client_id: submission.client_id,
    feature: 'checkin_preread',
    payload: preread,
    by_ai,
    in_queue: false,
    source,
    status: 'pending',
  })
  return { preread, suggestion_id: id }
})

const period = z.object({ days: z.number().int().min(0).max(3660), voice_only: z.boolean().default(false) })

const SUMMARY_TASK = `You summarise a chat between a coach and a client for the coach's file: what the client reported, what was
agreed, what is open. Plain text with short paragraphs or lines beginning with "•". Use only what was written.`

asyncRoute('POST', '/ai/conversations/:id/summary', 'member', async (call): Promise<ChatSummary> => {
  const { days, voice_only } = period.parse(call.body)
  const conversation = conversationOf(call, call.params.id!)
  // 0 days mean the whole chat: the empty text comes before every moment.
  const since = days > 0 ? new Date(call.now.getTime() - days * 86_400_000).toISOString() : ''
  const inPeriod = call.store
    .list(chatMessages, { conversation_id: conversation.id, created_at: { from: since } })
    .filter((message) => message.delivery_status !== 'draft')
    .filter((message) => !voice_only || message.attachment_type === 'voice')
  const dayOf = localDayFinder(call.store.get(clients, conversation.client_id ?? '')?.timezone)
  // A voice note speaks through its transcript, joined to any text sent with it. Messages without
  // either stay in this list and are left out only of the next.
  const all = inPeriod.map(({ sender_type, created_at, body, transcript }) => ({
    from: sender_type,
    moment: created_at!,
    day: dayOf(created_at!),
    text: [body, transcript].filter(Boolean).join(' '),
  }))
  const lines = all.filter(({ text }) => text)
  const untranscribed = inPeriod.filter(isUntranscribed).length
  // Missing transcripts are named first, as they explain the silence best; then voice notes in
  // which nothing was said; then a period with nothing in it.
  if (lines.length === 0) {
    const nothing = voice_only ? 'No voice notes in this period.' : 'Nothing to summarise in this period.'
    const unheard = voice_only && inPeriod.length > 0 ? 'Nothing was said in the voice notes of this period.' : nothing
    const message = untranscribed > 0 ? untranscribedText(untranscribed) : unheard
    throw new Refusal(422, message, { extra: { code: 'nothing_to_summarize' } })
  }
  const name = nameOf(call, conversation.client_id)
  // Rounded up, so that at least one message remains: of 45 lines, a share of 0.3 takes the last
  // 14. This needs the messages in order from old to new.
  const newest = (share: number) => lines.slice(-Math.ceil(lines.length * share))
  const chat = (share: number) =>
    newest(share)
      .map((line) => `${line.from === 'client' ? name : 'Coach'}: ${line.text}`)
      .join('\n')
  const question = { feature: 'chat_summary', task: SUMMARY_TASK, material: chat, orgId: conversation.org_id }
  // The rules get all messages, including those without text, and have no limit on length, hence
  // the share of 1.
  const { text, isCut, share } = hasAi(call.store)
    ? await askAi(call, question)
    : { text: answerByOwnRules(call, question, () => digestChat(name, all)), isCut: false, share: 1 }
  // The span and number reported are those of what was read. After a cut they begin at the oldest
  // message that the AI still saw, not at the start of the period.
  const read = share < 1 ? newest(share) : all
  const remarks = [
    share < 1 && `Only the newest ${read.length} of ${lines.length} messages were short enough for the AI to read.`,
    isCut && 'The AI stopped before the end: this summary is incomplete.',
  ]
  return {
    summary: [text, ...remarks].filter(Boolean).join('\n\n'),
    from: read[0]!.moment,
    to: read.at(-1)!.moment,
    messages: read.length,
    voice_only,
    untranscribed,
  }
})

const untranscribedText = (count: number) =>
  `${pluralize(count, 'voice note')} in this period, none with a transcript yet.`

/**
 * A chat without a client, or whose client has no record or name, speaks as the group.
 */
const nameOf = (call: Call, clientId?: string | null) =>
  (clientId && call.store.get(clients, clientId)?.full_name) || 'The group'
