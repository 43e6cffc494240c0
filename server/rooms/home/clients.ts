import { defaultOrganisation, visibleClients } from '../../access'
import type { ClientRow } from '../../accounts'
import type { Call } from '../../app'

/** Those whom the signed-in coach looks after now. The dashboard names no organisation, so it is the coach's own. */
export const coachedClients = (call: Call, orgId = defaultOrganisation(call)): ClientRow[] =>
  visibleClients(call, orgId).filter((client) => client.status === 'active')

/** A client as the widgets show them. */
export const personOf = (client: ClientRow) => ({
  client_id: client.id,
  client_name: client.full_name,
  avatar_url: client.avatar_url ?? null,
})
