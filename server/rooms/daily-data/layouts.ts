import { z } from 'zod'
import { type DailyDataLayout, parseColumnLayout, type StoredLayouts } from '@/lib/daily-data/layout'
import { clientOf } from '../../access'
import type { ClientRow } from '../../accounts'
import { type Call, route } from '../../app'
import { conflict } from '../../errors'
import { freeForm } from '../../fields'
import { resource } from '../../resource'
import { type ClientLayoutRow, clientLayouts, defaultLayouts, layoutTemplates } from './records'

const layout = freeForm(
  100,
  z.unknown().transform((value, context): DailyDataLayout => {
    const parsed = parseColumnLayout(value)
    if (!parsed) context.addIssue({ code: 'custom', message: 'This is no column layout.' })
    return parsed ?? z.NEVER
  }),
)

/** The default belongs to a coach in one organisation. */
const defaultId = (call: Call, { org_id }: ClientRow) => `${org_id}:${call.user!.id}`

const layoutsOf = (call: Call, client: ClientRow): StoredLayouts => ({
  client: call.store.get(clientLayouts, client.id)?.layout ?? null,
  default: call.store.get(defaultLayouts, defaultId(call, client))?.layout ?? null,
})

const ownOf = (client: ClientRow, saved: DailyDataLayout): ClientLayoutRow => ({
  id: client.id,
  client_id: client.id,
  org_id: client.org_id,
  layout: saved,
})

route('GET', '/clients/:id/daily-data-layout', (call) => layoutsOf(call, clientOf(call, call.params.id!)))

// All who see the client share its layout, so any of them may change it.
route('PUT', '/clients/:id/daily-data-layout', 'member', (call) => {
  const client = clientOf(call, call.params.id!)
  call.store.put(clientLayouts, ownOf(client, z.object({ layout }).parse(call.body).layout))
  return layoutsOf(call, client)
})

route('DELETE', '/clients/:id/daily-data-layout', 'member', (call) => {
  const client = clientOf(call, call.params.id!)
  if (call.store.get(clientLayouts, client.id)) call.store.remove(clientLayouts, client.id)
  return null
})

route('POST', '/clients/:id/daily-data-layout/promote', 'member', (call) => {
  const client = clientOf(call, call.params.id!)
  const own = call.store.get(clientLayouts, client.id)
  if (!own) throw conflict('This client has no layout of their own.')
  call.store.put(defaultLayouts, {
    id: defaultId(call, client),
    org_id: client.org_id,
    user_id: call.user!.id,
    layout: own.layout,
  })
  call.store.remove(clientLayouts, client.id)
  return layoutsOf(call, client)
})

resource({
  path: '/spreadsheet-view-templates',
  of: layoutTemplates,
  only: ['list', 'create', 'update', 'remove'],
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the template a name.').max(200),
    layout_json: layout,
  }),
  order: 'name',
  write: 'coach',
})
