import { z } from 'zod'
import { type GlanceQuestionChoice, normalizeGlanceSettings } from '@/lib/progress/glance/settings'
import { normalizeProgressLayout, type ProgressLayout } from '@/lib/progress/layout'
import { clientOf, signedIn } from '../../access'
import { type Call, route } from '../../app'
import { conflict } from '../../errors'
import { freeForm } from '../../fields'
import { collection, type Row } from '../../store'

interface LayoutRow extends Row {
  widgets: ProgressLayout
}

/** The board of one client, the same for everybody who coaches them; has the client's id. */
export const progressLayouts = collection<LayoutRow & { org_id: string; client_id: string }>('progress_layouts', {
  org: 'org_id',
  client: 'client_id',
  label: 'Progress board',
})

/** What a coach's clients without a board of their own show; has the coach's id. */
const defaultLayouts = collection<LayoutRow>('default_progress_layouts', { label: 'Progress board' })

/** What was chosen of a client's scale questions for the week at a glance; nothing while nobody has. */
export function glanceQuestions(
  { store, user }: Pick<Call, 'store'> & Partial<Pick<Call, 'user'>>,
  clientId: string,
): GlanceQuestionChoice[] {
  const board = store.get(progressLayouts, clientId) ?? (user && store.get(defaultLayouts, user.id))
  const glance = normalizeProgressLayout(board?.widgets).find(({ type }) => type === 'glance')
  return (glance && normalizeGlanceSettings(glance.settings).questions) || []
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
  const { id, org_id } = clientOf(call, call.params.id!)
  const { widgets } = body.parse(call.body)
  call.store.put(progressLayouts, { id, client_id: id, org_id, widgets: widgets as ProgressLayout })
  return { widgets }
})

route('DELETE', '/clients/:id/progress-layout', 'member', (call) => {
  const { id } = clientOf(call, call.params.id!)
  call.store.remove(progressLayouts, id)
  return null
})

/** The client's board becomes the coach's default, and the client shows it as all others do. */
route('POST', '/clients/:id/progress-layout/promote', 'member', (call) => {
  const { id } = clientOf(call, call.params.id!)
  const own = call.store.get(progressLayouts, id)
  if (!own) throw conflict('This client has no board of their own.')
  call.store.put(defaultLayouts, { id: signedIn(call).id, widgets: own.widgets })
  call.store.remove(progressLayouts, id)
  return { widgets: own.widgets }
})
