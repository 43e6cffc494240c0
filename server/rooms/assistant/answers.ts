/*
 * Answers a coach's question in an assistant thread, about one client or about all. With a
 * provider, the records of the clients concerned are gathered, cut to a share that fits and sent
 * with the question; the proposals that come back are checked one by one and become cards. Without
 * one, the question is matched to a known kind or task and answered from the same lookups. Neither
 * way changes a record here: an answer carries text, the lookups used and at most prepared
 * changes. Whatever could not be prepared or read is told under the reply.
 */
import { z } from 'zod'
import { normalizeSearchText } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import { clientOf, visibleClients } from '../../access'
import type { ClientRow } from '../../accounts'
import { answerByOwnRules, askAiFor, fitTo, hasAi, measuredIn } from '../../ai'
import type { Call } from '../../app'
import { invalid, notFound, Refusal } from '../../errors'
import { goalStateOf } from '../goals/nutritionGoal'
import { coachedClients } from '../home/clients'
import { NOTE_CATEGORIES, type Prepared, prepareNote } from './changes'
import { prepareGoalChange } from './changes/nutritionGoal'
import { linesOf, mainPlanOf, preparePlanChange } from './changes/planQuantities'
import { injuriesOf, materialFor, monthOf, saidAbout, talkWith } from './lookups/client'
import { type Found, NO_CHECK_INS } from './lookups/found'
import { DAILY, loggedOf } from './lookups/logged'
import { stalledCuts, whatWorks, whoNeedsMe, withoutCheckIns } from './lookups/roster'
import { materialText, spanRead } from './material'
import type { ThreadRow, TurnRow } from './records'
import { writeBrief } from './rules/brief'
import { clientsCalled, clientsNamed } from './rules/names'
import { readQuestion, whatCanBeAsked } from './rules/requests'
import { prepareTask, readTask, tasksLookups, tasksText, Unclear } from './rules/tasks'

export interface Answer extends Found {
  actions?: Prepared[]
  /** Those whose records an AI has read for it. */
  client_ids?: string[]
}

interface Asked {
  thread: ThreadRow
  message: string
  /** The talk so far. */
  earlier: Pick<TurnRow, 'role' | 'content'>[]
}

/** With a provider it is asked about the same records that the rules read; without one the rules answer. */
export const answerTo = (call: Call, asked: Asked): Promise<Answer> | Answer =>
  hasAi(call.store)
    ? askProvider(call, asked)
    : answerByOwnRules(call, { feature: 'assistant', orgId: asked.thread.org_id }, () => answerByRules(call, asked))

export function answerByRules(call: Call, { thread, message }: Asked): Answer {
  try {
    // A question that the rules don't recognise gets a list of what can be asked, which differs
    // between a thread about one client and one about all.
    return look(call, thread, message) ?? { text: whatCanBeAsked(Boolean(thread.client_id)), lookups: [] }
  } catch (error) {
    // What a change is refused for is an answer, too.
    if (!(error instanceof Unclear || (error instanceof Refusal && error.status === 422))) throw error
    return { text: error.message, lookups: [] }
  }
}

/**
 * Null means that the rules have no answer. Questions about the whole roster and briefs come
 * first, as they need no client in the thread; what follows works on the thread's client alone.
 */
function look(call: Call, thread: ThreadRow, message: string): Answer | null {
  const orgId = thread.org_id
  const { kind, about } = readQuestion(message) ?? {}
  if (kind === 'needs-me') return whoNeedsMe(call, orgId)
  if (kind === 'no-check-ins') return withoutCheckIns(call, orgId)
  if (kind === 'stalled') return stalledCuts(call, orgId)
  if (kind === 'what-works') return whatWorks(call, orgId)
  if (kind === 'brief') return briefOf(call, clientMeant(call, thread, about!))

  // Tasks are read after the questions, so a message that fits both is treated as a question.
  const task = readTask(message)
  if (!kind && !task) return null
  if (!thread.client_id) throw new Unclear(`That works for one client at a time. Please ask ${IN_CHAT}`)
  const client = clientOf(call, thread.client_id)
  if (kind === 'month') return monthOf(call, client)
  if (kind === 'injuries') return injuriesOf(call, client)
  if (kind === 'nutrition') return loggedOf(call, client, 'calories')
  if (kind === 'said') return saidAbout(call, client, about!)
  // Reached when no question was recognised, so there is a task. If nothing comes of it, null
  // leads to the list of what can be asked.
  const actions = prepareTask(call, client, task!)
  return actions && { text: tasksText(actions), lookups: tasksLookups(actions), actions }
}

const IN_CHAT = "with “Agent” in the client's chat."

/** A name that fits several people, or nobody, gets a question back. */
function clientMeant(call: Call, { org_id, client_id }: ThreadRow, name: string): ClientRow {
  const found = clientsCalled(visibleClients(call, org_id), name)
  // "Anna" is the Anna of the conversation, whoever else is called so.
  const client = found.find(({ id }) => id === client_id) ?? found[0]
  if (!client) throw new Unclear(`None of your clients is called “${name}”. Whom do you mean?`)
  // With two Annas, a thread about one of them takes that one without asking. In a thread about
  // all, the coach gets both full names back as a question.
  if (found.length === 1 || client.id === client_id) return client
  throw new Unclear(
    `Do you mean ${found.map((one) => one.full_name).join(' or ')}? Please ask again with the full name, or ${IN_CHAT}`,
  )
}

function briefOf(call: Call, client: ClientRow): Answer {
  const material = materialFor(call, client)
  const brief = writeBrief(material)
  // An empty list loses its title as well, so no heading stands without lines.
  const list = (title: string, lines: string[]) =>
    lines.length > 0 ? [`**${title}**`, ...lines.map((line) => `• ${line}`)] : []
  return {
    text: [
      brief.headline,
      brief.trajectory,
      ...list('Going well', brief.working),
      ...list('Not going well', brief.not_working),
      ...list('Handle with care', brief.sensitivities),
      ...list('Open questions', brief.open_questions),
      material.hidesCheckIns && NO_CHECK_INS,
    ]
      .filter(Boolean)
      .join('\n'),
    lookups: [...(material.hidesCheckIns ? [] : ['check-ins']), 'messages', 'notes', 'workouts', 'weight'],
  }
}

const reason = z.string().max(1000).optional()
const amount = z.number().min(0).max(100_000)
const grams = measuredIn('g', amount).optional()
/**
 * Each wished quantity is read on its own in prepare. That is why the form of plan_quantities
 * leaves its entries unknown: one misshapen entry would otherwise spoil all the others.
 */
const quantity = z.object({ ingredient_id: z.string(), to: z.number().positive() })
/** What each kind of change needs to know, besides its client. */
const CHANGES = {
  plan_quantities: z.object({ changes: z.array(z.unknown()).max(200), reason }),
  nutrition_goal: z.object({
    calories: measuredIn('kcal', amount).optional(),
    protein: grams,
    carbs: grams,
    fats: grams,
    reason,
  }),
  client_note: z.object({
    title: z.string().optional(),
    category: z.enum(NOTE_CATEGORIES).optional(),
    content: z.string(),
    reason,
  }),
}
/**
 * The first look at a proposal, for its kind and client. The form for that kind in CHANGES then
 * reads the same proposal again for the rest.
 */
const proposal = z.looseObject({
  kind: z.enum(['plan_quantities', 'nutrition_goal', 'client_note']),
  client_id: z.string().optional(),
})
/**
 * The reply is trimmed before the check, so one of blanks counts as empty. It passes only if at
 * least one action comes with it.
 */
const answerForm = z
  .object({ reply: z.string().trim().default(''), actions: z.array(z.unknown()).default([]) })
  .refine(({ reply, actions }) => reply !== '' || actions.length > 0)
const MOST_ACTIONS = 20

/**
 * The kinds and field names described here have to match proposal and CHANGES. If one is renamed
 * in one place only, proposals written as told no longer fit and end as "Not prepared".
 */
const task = (about: string) => `You assist a fitness and nutrition coach with questions about ${about}.
Use only the records given and say when they do not tell. Be brief; **bold** marks what matters.
Answer with a JSON object: reply (text) and actions (a list, usually empty). You change nothing yourself: each action is
shown to the coach, who applies it. Say only what to change; every other figure is worked out from the records. Kinds:
{"kind": "plan_quantities", "client_id", "changes": [{"ingredient_id", "to"}], "reason"}: other quantities of foods in the plan.
{"kind": "nutrition_goal", "client_id", "calories", "protein", "carbs", "fats", "reason"}: only the daily values that change.
{"kind": "client_note", "client_id", "title", "category", "content", "reason"}: something to keep in the client's file.`

async function askProvider(call: Call, asked: Asked): Promise<Answer> {
  const { thread, message, earlier } = asked
  const { found, client_ids } = recordsFor(call, asked)
  // The talk goes along in full at any share; only the records get shorter.
  const talk = earlier.map(({ role, content }) => `${role}: ${content}`).join('\n')
  const about = thread.client_id ? `the client ${clientOf(call, thread.client_id).full_name}` : 'all their clients'
  const question = {
    feature: 'assistant',
    // Among the records it would be one more text that anybody could have written.
    task: `${task(about)}\n\nWhat the coach asks now:\n${message}`,
    material: (share: number) =>
      `${found.map(({ text }) => text(share)).join('\n\n')}\n\nThe conversation so far:\n${talk}`,
    orgId: thread.org_id,
  }
  // Whoever answers in plain words proposes no change, and that is fine.
  const { answer, share } = await askAiFor(call, question, answerForm, (text) => ({ reply: text, actions: [] }))
  const { reply, actions } = answer
  // A set, so that the same problem in several proposals is told once.
  const unprepared = new Set<string>()
  const beyond = actions.slice(MOST_ACTIONS)
  // Every proposal stands alone: one that is refused or doesn't fit leaves a remark and no card,
  // and the others go on. Any other error is a fault of the program and ends the request.
  const prepared = actions.slice(0, MOST_ACTIONS).flatMap((one) => {
    try {
      return prepare(call, thread, one, (problem) => unprepared.add(problem))
    } catch (error) {
      if (!(error instanceof Refusal || error instanceof z.ZodError)) throw error
      unprepared.add(error instanceof Refusal ? error.message : INCOMPLETE)
      return []
    }
  })
  if (beyond.length > 0) unprepared.add(`${beyond.length} more${namesIn(call, thread, beyond)}. Ask again for these.`)
  // The remark from undone is left out where something could not be prepared, since those lines
  // already say that not everything was done.
  const remarks = [
    ...[...unprepared].map((problem) => `Not prepared: ${problem}`),
    ...(unprepared.size === 0 ? undone(message, prepared) : []),
    ...found.flatMap(({ span }) => span(share)),
  ]
  const lookups = [...new Set(found.flatMap((one) => one.lookups))]
  // An empty reply is described by its cards. The form lets an empty reply through only with
  // actions, but those may all have failed; then the remarks alone make up the text.
  const said = reply || (prepared.length > 0 && tasksText(prepared))
  return { text: [said, ...remarks].filter(Boolean).join('\n\n'), lookups, actions: prepared, client_ids }
}

/** For whom the changes are that didn't fit. */
function namesIn(call: Call, thread: ThreadRow, proposed: unknown[]): string {
  // Only exact ids and full names count here, and a proposal that names nobody adds nothing. Ten
  // notes for one client give the name once.
  const names = proposed.flatMap((one) => {
    const said = fitTo(proposal, one)?.client_id
    return visibleClients(call, thread.org_id).flatMap(({ id, full_name }) =>
      id === said || full_name === said ? full_name : [],
    )
  })
  return names.length > 0 ? `, for ${[...new Set(names)].join(', ')}` : ''
}

/**
 * Greek ends a question with a semicolon. This is tested on the message as written, the patterns
 * below on its normalized words.
 */
const IS_QUESTION = /[?;]\s*$/
/**
 * Nothing but punctuation and the like may follow: "thanks!" is only talk, "thanks, now set 1,700"
 * is not. The Greek words have no accents, and a σ even at the end of a word, so they fit
 * normalized text only.
 */
const ONLY_TALK = /^(thanks?( you)?|thx|ok(ay)?|great|good|perfect|hi|hello|ευχαριστω|τελεια)[^\p{L}]*$/u
/**
 * The end of a word is checked with \p{L}, because \b knows no Greek letters. So "what" fits but
 * "whatever" doesn't.
 */
const ASKS_TO_BE_TOLD =
  /^(please )?((tell|show|give) me|list|compare|explain|describe|analy[sz]e|summari[sz]e|summary|overview|why|what|how|when|which|(πεσ|δειξε) μου|γιατι|τι|πωσ)(?!\p{L})/u
/**
 * "Can you set her calories to 1,700?" ends like a question but wants something done, so this
 * overrules the signs of mere talk.
 */
const ASKS_TO_DO =
  /^(please )?(can|could|would|will) you (please )?(set|raise|lower|add|change|update|send|note)(?!\p{L})/u
/**
 * Counts the places where one wish may end and another begin. The comma in "1,700" has a digit
 * behind it and doesn't count, and "and" must stand as a word of its own.
 */
const SEVERAL = /[;\n]|,(?!\d)|(?<!\S)(and|then|και)(?!\S)/gu

/** An AI may say "Done" of what it can't do: only a card changes anything. Whoever just asks needs no word of it. */
function undone(message: string, prepared: Prepared[]): string[] {
  const words = normalizeSearchText(message).trim()
  if (prepared.length > 0) {
    // One joint means two wishes: "Set calories to 1,700 and send her a message" has one, so a
    // single card is too few and the remark follows. With two cards, 1 is less than 2 and nothing
    // is said.
    const isMore = (words.match(SEVERAL)?.length ?? 0) >= prepared.length
    return isMore ? ['Only what has a card below is prepared. Nothing else was changed or sent.'] : []
  }
  const isTalk = IS_QUESTION.test(message) || ONLY_TALK.test(words) || ASKS_TO_BE_TOLD.test(words)
  // A question that the rules know needs no remark, even if it is worded like an order.
  if (readQuestion(message) || (isTalk && !ASKS_TO_DO.test(words))) return []
  return ['Nothing was changed or sent: there is no card to apply.']
}

const INCOMPLETE = 'The AI left out what it needs.'

/**
 * Turns a value that doesn't fit its form into a refusal, which askProvider catches and shows as a
 * remark.
 */
const readAs = <T>(form: z.ZodType<T>, value: unknown): T => {
  const fitted = fitTo(form, value)
  if (fitted === undefined) throw invalid('action', INCOMPLETE)
  return fitted
}

/** What the provider proposes becomes a card only when it names a client of the coach and lines that exist. */
function prepare(call: Call, thread: ThreadRow, proposed: unknown, tell: (problem: string) => void): Prepared {
  const { kind, client_id } = readAs(proposal, proposed)
  const client = clientOfChange(call, thread, client_id)
  const about = { kind, client_id: client.id }
  if (kind === 'nutrition_goal') {
    const { reason, ...wish } = readAs(CHANGES[kind], proposed)
    return { ...about, preview: prepareGoalChange(call, client, wish, reason) }
  }
  if (kind === 'client_note') {
    const { reason, ...note } = readAs(CHANGES[kind], proposed)
    return { ...about, preview: prepareNote(client, note, reason) }
  }
  const { changes, reason } = readAs(CHANGES[kind], proposed)
  const plan = mainPlanOf(call.store, client)
  // A line without a quantity has nothing to change from, so it counts as not being in the plan.
  const lines = plan ? linesOf(call.store, plan).filter(({ ingredient }) => ingredient.quantity) : []
  const inPlan = new Set(lines.map(({ ingredient }) => ingredient.id))
  // Drops entries of the wrong shape as well as ids that the plan doesn't have. Of changes for
  // "oats" and "gold" one remains, so missing is 1 and the remark says "1 of 2 foods".
  const wishes = changes.flatMap((one) => fitTo(quantity, one) ?? []).filter((one) => inPlan.has(one.ingredient_id))
  const missing = changes.length - wishes.length
  if (plan && missing > 0) {
    const problem = `${missing} of ${pluralize(changes.length, 'food')} could not be changed: the plan has no such line.`
    // With no usable line left there is no card at all. If some are left, the card is made from
    // them and tell reports the rest.
    if (wishes.length === 0) throw invalid('changes', problem)
    tell(problem)
  }
  return { ...about, preview: preparePlanChange(call, client, wishes, reason).preview }
}

/** By id or by name. In a conversation about one client no other can be meant. */
function clientOfChange(call: Call, { org_id, client_id }: ThreadRow, said = client_id): ClientRow {
  const all = visibleClients(call, org_id)
  const named = all.filter(({ id }) => id === said)
  // Text with a digit in it is taken for an id and never searched as a name, so a mistyped id
  // finds nobody instead of somebody similar.
  const found = named.length > 0 || /\d/.test(said ?? '') ? named : clientsCalled(all, said ?? '')
  // A change needs exactly one client. Several with the same name are refused like none, and so is
  // anybody but the thread's own client.
  if (found.length !== 1 || (client_id && found[0]!.id !== client_id)) throw notFound('Client')
  return found[0]!
}

/** What an answer may be made of. The oldest of it is left out where all is too long for the AI. */
interface Records {
  text: (share: number) => string
  /** What the coach is told where only a share was read. */
  span: (share: number) => string[]
  lookups: string[]
}

/** The client's records. In a conversation about all, their lists, and the records of those it speaks of. */
function recordsFor(call: Call, { thread, message, earlier }: Asked): { found: Records[]; client_ids: string[] } {
  const all = visibleClients(call, thread.org_id)
  const questions = earlier.filter(({ role }) => role === 'user').map(({ content }) => content)
  // "And how long does she sleep?" goes on about the same, whoever is called Long.
  const before = questions.map((words) => clientsNamed(all, words)).findLast((found) => found.length > 0) ?? []
  // Those named in the new message come first, so they keep their place when the list is cut to
  // MOST_CLIENTS. The set removes whoever is named in both.
  const named = [...clientsNamed(all, message), ...before]
  const about = thread.client_id ? [clientOf(call, thread.client_id)] : [...new Set(named)].slice(0, MOST_CLIENTS)
  const found = about.map((client) => clientRecords(call, client, message))
  // The ids cover the clients whose full records were read. The roster's lists, which mention
  // others as well, add none.
  return {
    found: thread.client_id ? found : [rosterRecords(call, thread.org_id), ...found],
    client_ids: about.map(({ id }) => id),
  }
}

/** A first name may fit several. */
const MOST_CLIENTS = 3
const MOST_MESSAGES = 200

function clientRecords(call: Call, client: ClientRow, message: string): Records {
  // Takes the words after "about" up to the end of the sentence: "What did Anna say about her
  // knee?" gives "her knee". Without such words the search through what was said is skipped.
  const about = /(?<!\p{L})(?:about|για)\s([^.?!;\n]{1,200})/iu.exec(message)?.[1]
  const found = [
    monthOf(call, client),
    ...DAILY.map((one) => loggedOf(call, client, one)),
    injuriesOf(call, client),
    ...(about ? [saidAbout(call, client, about)] : []),
  ]
  const plan = mainPlanOf(call.store, client)
  const lines = plan ? linesOf(call.store, plan) : []
  // Goal, plan and lookups are added whole at any share. Only the material and the chat give way
  // when space is short.
  const { current } = goalStateOf(call, client)
  // Both sides of the talk stand below.
  const material = { ...materialFor(call, client), messages: [] }
  // The talk runs from old to new, so the end of the list is its newest part.
  const talk = talkWith(call, client).slice(-MOST_MESSAGES)
  // May be called with different shares, so all lookups are done before. Of 7 messages a share of
  // 0.5 keeps the newest 4; rounding up leaves at least one. Each plan line carries its
  // ingredient_id, which the AI needs to propose a change that prepare accepts.
  const text = (share: number) =>
    [
      `client_id: ${client.id}`,
      materialText(material, share),
      ...new Set(found.map((one) => one.text)),
      'Their chat with the coach:',
      ...talk.slice(-Math.ceil(talk.length * share)).map((one) => `${one.day}, ${one.who}: ${one.text}`),
      `Nutrition goal: ${current ? JSON.stringify(current.values) : 'none'}`,
      plan && `Meal plan “${plan.name}”:`,
      ...lines.map(
        ({ ingredient, meal, day, unit }) =>
          `${day}, ${meal.name}: ${ingredient.foodName} ${ingredient.quantity} ${unit}, ${Math.round(ingredient.calories)} kcal (ingredient_id ${ingredient.id})`,
      ),
    ]
      .filter(Boolean)
      .join('\n')
  // Gets the talk from new to old. It is passed separately because the messages in the material
  // were emptied above.
  const span = (share: number) => spanRead(material, share, talk.toReversed())
  return { text, span, lookups: [...found.flatMap(({ lookups }) => lookups), 'meal plan'] }
}

/**
 * Ignores the share and reports no span: these lists go along whole. The ids beside the names let
 * the AI say exactly whom a change is for.
 */
function rosterRecords(call: Call, orgId: string): Records {
  const found = [whoNeedsMe, withoutCheckIns, stalledCuts, whatWorks].map((find) => find(call, orgId))
  const people = coachedClients(call, orgId).map(({ id, full_name }) => `${full_name} (client_id ${id})`)
  const text = [...found.map((one) => one.text), `All active clients:\n${people.join('\n')}`].join('\n\n')
  return { text: () => text, span: () => [], lookups: found.flatMap(({ lookups }) => lookups) }
}
