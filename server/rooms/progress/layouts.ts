import { z } from 'zod'
import type { GlancePart, GlanceQuestionChoice } from '@/lib/progress/glance/settings'
import {
  choosing,
  chosenQuestions,
  DEFAULT_PROGRESS_LAYOUT,
  forAllClients,
  hiddenParts,
  hiding,
  normalizeProgressLayout,
  type ProgressLayout,
} from '@/lib/progress/layout'
import { clientOf, hasRight, signedIn } from '../../access'
import type { ClientRow } from '../../accounts'
import { type Call, route } from '../../app'
import { conflict } from '../../errors'
import { freeForm } from '../../fields'
import { collection, type Row } from '../../store'
import { untoldQuestions } from './glance/questions'

interface LayoutRow extends Row {
  widgets: ProgressLayout
}

interface ClientLayoutRow extends LayoutRow {
  org_id: string
  client_id: string
  /** What this client isn't shown of their week, also while that card is off the board. */
  hides?: GlancePart[]
}

/** The board of one client, the same for everybody who coaches them; has the client's id. */
export const progressLayouts = collection<ClientLayoutRow>('progress_layouts', {
  org: 'org_id',
  client: 'client_id',
  label: 'Progress board',
})

/** What a coach's clients without a board of their own show, with nothing hidden from them; has the coach's id. */
export const defaultLayouts = collection<LayoutRow>('default_progress_layouts', { label: 'Progress board' })

/** What a client may see is theirs: whatever happens to the cards of their board, these parts stay hidden. */
const hiddenFrom = (board: ClientLayoutRow | null | undefined): GlancePart[] =>
  board?.hides ?? hiddenParts(normalizeProgressLayout(board?.widgets)) ?? []

/** What was chosen of a client's scale questions for the week at a glance; nothing while nobody has. */
export function glanceQuestions(
  { store, user }: Pick<Call, 'store'> & Partial<Pick<Call, 'user'>>,
  clientId: string,
): GlanceQuestionChoice[] | null {
  const board = store.get(progressLayouts, clientId) ?? (user && store.get(defaultLayouts, user.id))
  return chosenQuestions(normalizeProgressLayout(board?.widgets))
}

/** Who chooses among a client's questions leaves those as they were that only others are told of. */
function withUntold(call: Call, client: ClientRow, widgets: ProgressLayout): ProgressLayout {
  const chosen = chosenQuestions(widgets)
  if (!chosen || hasRight(call, client.org_id, 'can_view_check_ins')) return widgets
  const untold = untoldQuestions(call, client, glanceQuestions(call, client.id))
  const others = untold.filter(({ key }) => !chosen.some((one) => one.key === key))
  return others.length > 0 ? choosing(widgets, [...chosen, ...others]) : widgets
}

const widget = z.object({
  id: z.string().min(1).max(100),
  type: z.string().max(40),
  size: z.string().max(10),
  settings: freeForm(20, z.looseObject({})),
})
const body = z.object({ widgets: z.array(widget).max(100) })

route('GET', '/progress-layout', (call) => ({
  widgets: call.store.get(defaultLayouts, signedIn(call).id)?.widgets ?? null,
}))

route('GET', '/clients/:id/progress-layout', (call) => ({
  widgets: call.store.get(progressLayouts, clientOf(call, call.params.id!).id)?.widgets ?? null,
}))

route('PUT', '/clients/:id/progress-layout', 'member', (call) => {
  const client = clientOf(call, call.params.id!)
  const { id, org_id } = client
  const sent = withUntold(call, client, body.parse(call.body).widgets as ProgressLayout)
  const before = call.store.get(progressLayouts, id)
  const hidden = hiddenFrom(before)
  // A new card of the week knows nothing of what the one before has hidden.
  const isNew = before && !before.widgets.some(({ type }) => type === 'glance')
  const widgets = isNew && hidden.length > 0 ? hiding(sent, hidden) : sent
  const hides = hiddenParts(normalizeProgressLayout(widgets)) ?? hidden
  call.store.put(progressLayouts, { id, client_id: id, org_id, widgets, hides })
  return { widgets }
})

route('DELETE', '/clients/:id/progress-layout', 'member', (call) => {
  const { id } = clientOf(call, call.params.id!)
  const own = call.store.get(progressLayouts, id)
  const hides = hiddenFrom(own)
  if (own && hides.length > 0) {
    const usual = call.store.get(defaultLayouts, signedIn(call).id)?.widgets ?? DEFAULT_PROGRESS_LAYOUT
    call.store.put(progressLayouts, { ...own, widgets: hiding(usual, hides), hides })
  } else call.store.remove(progressLayouts, id)
  return null
})

/**
 * The client's board becomes the coach's default, and the client shows it as all others do. One from whom something is
 * hidden, or whose questions were chosen, keeps a board of their own.
 */
route('POST', '/clients/:id/progress-layout/promote', 'member', (call) => {
  const { id } = clientOf(call, call.params.id!)
  const own = call.store.get(progressLayouts, id)
  if (!own) throw conflict('This client has no board of their own.')
  const widgets = forAllClients(own.widgets)
  call.store.put(defaultLayouts, { id: signedIn(call).id, widgets })
  const isAsAll = hiddenFrom(own).length === 0 && !chosenQuestions(own.widgets)
  if (isAsAll) call.store.remove(progressLayouts, id)
  return { widgets }
})
