import { z } from 'zod'
import { clientOf, visibleClients } from '../../access'
import type { ClientRow } from '../../accounts'
import { answerByOwnRules, askAiFor, isAiConfigured } from '../../ai'
import type { Call } from '../../app'
import { Refusal } from '../../errors'
import { goalStateOf } from '../goals/nutritionGoal'
import { coachedClients } from '../home/clients'
import { type Prepared, prepareNote } from './changes'
import { prepareGoalChange } from './changes/nutritionGoal'
import { linesOf, mainPlanOf, preparePlanChange } from './changes/planQuantities'
import { eatingOf, injuriesOf, materialFor, monthOf, saidAbout } from './lookups/client'
import type { Found } from './lookups/found'
import { stalledCuts, whatWorks, whoNeedsMe, withoutCheckIns } from './lookups/roster'
import { materialText } from './material'
import type { ThreadRow } from './records'
import { writeBrief } from './rules/brief'
import { clientsNamed } from './rules/names'
import { type Request, readRequest } from './rules/requests'
import { prepareTasks, tasksLookups, tasksText, Unclear } from './rules/tasks'

export interface Answer extends Found {
  actions?: Prepared[]
}

interface Asked {
  thread: ThreadRow
  message: string
  /** The talk so far, a line each. */
  earlier: string
}

/** With a provider it is asked about the same records that the rules read; without one the rules answer. */
export const answerTo = (call: Call, asked: Asked): Promise<Answer> | Answer =>
  isAiConfigured()
    ? askProvider(call, asked)
    : answerByOwnRules(call, { feature: 'assistant', orgId: asked.thread.org_id }, () => answerByRules(call, asked))

const WHAT_CAN_BE_ASKED = `No AI provider is set on this server, so I can only look things up:
• who needs you today, who sent no check-in for a month, whose cut has stalled, and what works for your clients
• the brief of a client, their last month, what was said about something, their injuries, and their eating against the goal
• tasks such as “raise the breakfast oats by 30 g and update the nutrition goal”, “set calories to 2,200” or “note: …”`

export function answerByRules(call: Call, { thread, message }: Asked): Answer {
  const request = readRequest(message)
  if (!request) return { text: WHAT_CAN_BE_ASKED, lookups: [] }
  try {
    return look(call, thread, request, message)
  } catch (error) {
    // What a change is refused for is an answer, too.
    if (!(error instanceof Unclear || (error instanceof Refusal && error.status === 422))) throw error
    return { text: error.message, lookups: [] }
  }
}

function look(call: Call, thread: ThreadRow, request: Request, message: string): Answer {
  const orgId = thread.org_id
  switch (request.kind) {
    case 'needs-me':
      return whoNeedsMe(call, orgId)
    case 'no-check-ins':
      return withoutCheckIns(call, orgId)
    case 'stalled':
      return stalledCuts(call, orgId)
    case 'what-works':
      return whatWorks(call, orgId)
    case 'brief':
      return briefOf(call, clientMeant(call, thread, request.who, true))
  }
  if (request.kind === 'half-understood') {
    throw new Unclear('I understand only a part of this, so nothing is prepared. Please ask for one change at a time.')
  }
  const client = clientMeant(call, thread, message)
  switch (request.kind) {
    case 'month':
      return monthOf(call, client)
    case 'injuries':
      return injuriesOf(call, client)
    case 'eating':
      return eatingOf(call, client)
    case 'said':
      return saidAbout(call, client, request.about)
    case 'tasks': {
      const actions = prepareTasks(call, client, request.tasks)
      return { text: tasksText(actions), lookups: tasksLookups(actions), actions }
    }
  }
}

/** The client of the thread, or the one named. A name that fits several people, or nobody, gets a question back. */
function clientMeant(call: Call, thread: ThreadRow, words: string, isNamed = false): ClientRow {
  if (thread.client_id && !isNamed) return clientOf(call, thread.client_id)
  const found = clientsNamed(visibleClients(call, thread.org_id), words)
  if (found.length === 1) return found[0]!
  if (found.length > 1) throw new Unclear(`Do you mean ${found.map((one) => one.full_name).join(' or ')}?`)
  if (thread.client_id) return clientOf(call, thread.client_id)
  throw new Unclear(
    isNamed ? `None of your clients is called “${words}”. Whom do you mean?` : 'Which client do you mean?',
  )
}

function briefOf(call: Call, client: ClientRow): Answer {
  const brief = writeBrief(materialFor(call, client))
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
    ]
      .filter(Boolean)
      .join('\n'),
    lookups: ['check-ins', 'messages', 'notes', 'workouts', 'weight'],
  }
}

const reason = z.string().max(1000).optional()
const macro = z.number().min(0).max(100_000).nullish()
const actionForm = z.discriminatedUnion('kind', [
  z.object({
    kind: z.literal('plan_quantities'),
    client_id: z.string(),
    changes: z.array(z.object({ ingredient_id: z.string(), to: z.number() })).max(200),
    reason,
  }),
  z.object({
    kind: z.literal('nutrition_goal'),
    client_id: z.string(),
    calories: macro,
    protein: macro,
    carbs: macro,
    fats: macro,
    reason,
  }),
  z.object({
    kind: z.literal('client_note'),
    client_id: z.string(),
    title: z.string().nullish(),
    category: z.string().optional(),
    content: z.string(),
    reason,
  }),
])
const answerForm = z.object({ reply: z.string(), actions: z.array(z.unknown()).max(20).default([]) })

const task = (about: string) => `You assist a fitness and nutrition coach with questions about ${about}.
Use only the records given and say when they do not tell. Be brief; **bold** marks what matters.
Answer with a JSON object: reply (text) and actions (a list, usually empty). You change nothing yourself: each action is
shown to the coach, who applies it. Say only what to change; every other figure is worked out from the records. Kinds:
{"kind": "plan_quantities", "client_id", "changes": [{"ingredient_id", "to"}], "reason"}: other quantities of foods in the plan.
{"kind": "nutrition_goal", "client_id", "calories", "protein", "carbs", "fats", "reason"}: only the daily values that change.
{"kind": "client_note", "client_id", "title", "category", "content", "reason"}: something to keep in the client's file.`

async function askProvider(call: Call, { thread, message, earlier }: Asked): Promise<Answer> {
  const client = thread.client_id ? clientOf(call, thread.client_id) : null
  const found = client ? clientRecords(call, client) : rosterRecords(call, thread.org_id)
  const about = client ? `the client ${client.full_name}` : 'all their clients'
  const material = `${found.text}\n\nThe conversation so far:\n${earlier}\nuser: ${message}`
  const question = { feature: 'assistant', task: task(about), material, orgId: thread.org_id }
  const answer = await askAiFor(call, question, answerForm)
  if (!answer) throw new Refusal(502, 'The AI provider returned an error.', { extra: { code: 'upstream' } })
  return {
    text: answer.reply,
    lookups: found.lookups,
    actions: answer.actions.flatMap((one) => prepared(call, thread, one)),
  }
}

/** What the provider proposes becomes a card only when it names a client of the coach and lines that exist. */
function prepared(call: Call, thread: ThreadRow, proposed: unknown): Prepared[] {
  const { data: action } = actionForm.safeParse(proposed)
  if (!action) return []
  try {
    const client = clientOf(call, action.client_id)
    if (thread.client_id && thread.client_id !== client.id) return []
    const about = { kind: action.kind, client_id: client.id } as const
    if (action.kind === 'plan_quantities') {
      return [{ ...about, preview: preparePlanChange(call, client, action.changes, action.reason).preview }]
    }
    if (action.kind === 'nutrition_goal') {
      const { calories, protein, carbs, fats } = action
      return [{ ...about, preview: prepareGoalChange(call, client, { calories, protein, carbs, fats }, action.reason) }]
    }
    return [{ ...about, preview: prepareNote(client, action, action.reason) }]
  } catch (error) {
    if (error instanceof Refusal || error instanceof z.ZodError) return []
    throw error
  }
}

function clientRecords(call: Call, client: ClientRow): Found {
  const found = [monthOf(call, client), eatingOf(call, client), injuriesOf(call, client)]
  const plan = mainPlanOf(call.store, client)
  const lines = plan ? linesOf(call.store, plan) : []
  const { current } = goalStateOf(call, client)
  return {
    text: [
      `client_id: ${client.id}`,
      materialText(materialFor(call, client)),
      ...found.map(({ text }) => text),
      `Nutrition goal: ${current ? JSON.stringify(current.values) : 'none'}`,
      plan && `Meal plan “${plan.name}”:`,
      ...lines.map(
        ({ ingredient, meal, day, unit }) =>
          `${day}, ${meal.name}: ${ingredient.foodName} ${ingredient.quantity} ${unit}, ${Math.round(ingredient.calories)} kcal (ingredient_id ${ingredient.id})`,
      ),
    ]
      .filter(Boolean)
      .join('\n'),
    lookups: [...new Set([...found.flatMap(({ lookups }) => lookups), 'meal plan'])],
  }
}

function rosterRecords(call: Call, orgId: string): Found {
  const found = [whoNeedsMe, withoutCheckIns, stalledCuts, whatWorks].map((find) => find(call, orgId))
  const people = coachedClients(call, orgId).map(({ id, full_name }) => `${full_name} (client_id ${id})`)
  return {
    text: [...found.map(({ text }) => text), `All active clients:\n${people.join('\n')}`].join('\n\n'),
    lookups: [...new Set(found.flatMap(({ lookups }) => lookups))],
  }
}
