/*
 * Reads and changes a client's cycle settings, one record per client. Both routes find the client
 * through `clientOf` first, and a change is laid over the stored settings before the whole is
 * parsed.
 */
import { z } from 'zod'
import type { ClientCycleSettings } from '@/lib/progress/cycleSettings'
import { clientOf } from '../../access'
import { route } from '../../app'
import { freeForm } from '../../fields'
import { collection, type Row } from '../../store'

/** Has the client's id. */
export const cycleSettings = collection<ClientCycleSettings & Row>('cycle_settings', {
  org: 'org_id',
  client: 'client_id',
  label: 'Cycle settings',
})

route('GET', '/clients/:id/cycle-settings', (call) => call.store.get(cycleSettings, clientOf(call, call.params.id!).id))

const body = freeForm(
  20,
  z.looseObject({
    is_enabled: z.boolean().optional(),
    average_cycle_length: z.number().int().min(15).max(90).nullish(),
  }),
)

/** What the request doesn't name stays as it is. */
route('PUT', '/clients/:id/cycle-settings', 'can_manage_clients', (call) => {
  const { id, org_id } = clientOf(call, call.params.id!)
  // Without a record the settings start enabled: a first request with only a length of 30 stores
  // `is_enabled: true` beside it.
  const before = call.store.get(cycleSettings, id) ?? { is_enabled: true }
  // The ids come last, so a body that names others can't override them.
  return call.store.put(cycleSettings, {
    ...before,
    ...body.parse({ ...before, ...call.body }),
    id,
    client_id: id,
    org_id,
  })
})
