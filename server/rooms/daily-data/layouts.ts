/*
 * Serves column layouts of three kinds: one per client, shared by all who see that client, one
 * default per coach and organisation, and named templates. A layout that comes in has to pass
 * parseColumnLayout before it is stored. The client routes first resolve the client with clientOf;
 * saving and promoting then answer with the client's layout and the caller's default as they now
 * stand.
 */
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
    // What is stored is the parser's result, not the raw value. The added issue makes the parse
    // fail, and z.NEVER only satisfies the return type.
    const parsed = parseColumnLayout(value)
    if (!parsed) context.addIssue({ code: 'custom', message: 'This is no column layout.' })
    return parsed ?? z.NEVER
  }),
)

/** The default belongs to a coach in one organisation. */
const defaultId = (call: Call, { org_id }: ClientRow) => `${org_id}:${call.user!.id}`

/**
 * A part without a row is null, and the two aren't merged, so the reader can tell a client's own
 * layout from the caller's default.
 */
const layoutsOf = (call: Call, client: ClientRow): StoredLayouts => ({
  client: call.store.get(clientLayouts, client.id)?.layout ?? null,
  default: call.store.get(defaultLayouts, defaultId(call, client))?.layout ?? null,
})

/**
 * The row takes the client's id, so a later save replaces it and a client has at most one.
 */
const ownOf = (client: ClientRow, saved: DailyDataLayout): ClientLayoutRow => ({
  id: client.id,
  client_id: client.id,
  org_id: client.org_id,
  layout: saved,
})

function saveDefault(call: Call, client: ClientRow, saved: DailyDataLayout | null) {
  const id = defaultId(call, client)
  if (saved) call.store.put(defaultLayouts, { id, org_id: client.org_id, user_id: call.user!.id, layout: saved })
  else call.store.remove(defaultLayouts, id)
}

/** The coach's default comes along when the client's layout is no longer to be it. */
const layouts = z.object({ layout, default: layout.nullable().optional() })

route('GET', '/clients/:id/daily-data-layout', (call) => layoutsOf(call, clientOf(call, call.params.id!)))

// All who see the client share its layout, so any of them may change it.
route('PUT', '/clients/:id/daily-data-layout', 'member', (call) => {
  const client = clientOf(call, call.params.id!)
  const sent = layouts.parse(call.body)
  call.store.put(clientLayouts, ownOf(client, sent.layout))
  // Left out, the default stays as it is; null removes it; a layout replaces it.
  if (sent.default !== undefined) saveDefault(call, client, sent.default)
  return layoutsOf(call, client)
})

route('DELETE', '/clients/:id/daily-data-layout', 'member', (call) => {
  const client = clientOf(call, call.params.id!)
  // A client without a layout of their own gets the same answer, so deleting twice does no harm.
  if (call.store.get(clientLayouts, client.id)) call.store.remove(clientLayouts, client.id)
  return null
})

route('POST', '/clients/:id/daily-data-layout/promote', 'member', (call) => {
  const client = clientOf(call, call.params.id!)
  const own = call.store.get(clientLayouts, client.id)
  if (!own) throw conflict('This client has no layout of their own.')
  // The layout was read before its row goes, and lives on as the default of the caller alone.
  // Other coaches then see this client with their own default, or with none.
  saveDefault(call, client, own.layout)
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
