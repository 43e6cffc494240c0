import { clientLocalDate, DEFAULT_CLIENT_TIME_ZONE } from '@/lib/base/clientDates'
import { isBirthDate } from '@/lib/client/profile'
import { clientOf, memberOf, permissionsOf, visibleClients } from '../../access'
import { type ClientRow, clients, memberships } from '../../accounts'
import { type Call, cachedRoute, route } from '../../app'
import { activityOfClients } from '../../engines/activity'
import { invalid } from '../../errors'
import { createRecord, organisationAsked, type Resource, updateRecord } from '../../resource'
import { allowMinute } from '../../store/timeLimit'
import { skipMissed } from '../client-training/activities'
import { followOwedCheckIns } from '../client-training/planActivities'
import { keepingPlaces } from '../client-training/weekStart'
import { assignMaterialToNewClient } from '../content/assign'
import { assignDefaultForms } from '../forms/assign'
import { askedForCheckIns, owesCheckIns, planCheckIns } from '../forms/schedule'
import { clientTargetsChanged } from '../goals/targets'
import { timeZoneOfCoach } from '../home/coachSettings'
import { clientTagsFor } from '../tags'
import { eraseClient } from './erase'
import { clientFields } from './fields'
import { notePause } from './pauses'
import './documents'
import './notes'

/** A lead hasn't, nor has who was added as paused or archived, as by an import, until they are active. */
const hasBegun = (client: ClientRow) => client.status !== 'lead' && client.has_begun !== false

const declared: Resource<ClientRow> = {
  path: '/clients',
  of: clients,
  fields: clientFields,
  write: 'can_manage_clients',
  beforeWrite: (sent, call, before) => {
    const changes = before ? sent : { ...sent, timezone: sent.timezone ?? timeZoneOfCoach(call.store, sent) }
    const birthday = changes.date_of_birth
    const today = clientLocalDate(changes.timezone ?? before?.timezone, call.now)
    if (birthday && !isBirthDate(birthday, today)) {
      throw invalid('date_of_birth', 'Please give a date of birth between 1900 and yesterday.')
    }
    if (!changes.status) return changes
    return { ...changes, has_begun: changes.status === 'active' || Boolean(before && hasBegun(before)) }
  },
  defaults: () => ({ email: null, phone: null, avatar_url: null }),
  notStored: ['tags', 'days_since_activity', 'last_activity_at', 'is_quiet', 'quiet_days_typical', 'has_check_in'],
  afterWrite: (client, call, before) => {
    notePause(call.store, client, call.now)
    const concerns = (['status', 'timezone', 'check_in_mode'] as const).some(
      (field) => client[field] !== before?.[field],
    )
    if (before && concerns) planCheckIns(call.store, client, call.now)
    if (before && owesCheckIns(before) !== owesCheckIns(client)) followOwedCheckIns(call, client)
    if (before && client.status !== before.status) skipMissed(call.store, before, call.now)
  },
}

/** Adds what the server works out: how lately each client did something, by which clock they live, who is asked check-ins. */
function present(call: Call, found: ClientRow[]) {
  const activity = activityOfClients(call.store, found, call.now)
  const isAsked = askedForCheckIns(call.store, found)
  return found.map((client) => ({
    ...client,
    timezone: client.timezone ?? DEFAULT_CLIENT_TIME_ZONE,
    ...activity.get(client.id),
    has_check_in: isAsked(client),
  }))
}

cachedRoute('/clients', (call) => {
  const orgId = organisationAsked(call)
  const { status, client_type } = call.query
  const found = visibleClients(call, orgId).filter(
    (client) =>
      (!status || client.status === status) && (!client_type || (client.client_type ?? 'coaching') === client_type),
  )
  const ids = found.map((client) => client.id)
  const tags = clientTagsFor(call, orgId, ids)
  found.sort((a, b) => a.full_name.localeCompare(b.full_name))
  return present(call, found).map((client) => ({
    ...client,
    tags: tags.get(client.id)!.map(({ id, name, color }) => ({ id, name, color })),
  }))
})

route('POST', '/clients', 'can_manage_clients', (call) => {
  const client = createRecord(declared, call)
  const member = memberOf(call, client.org_id)
  const { assigned_client_ids: own = [] } = member
  // Who sees only some clients would lose sight of the one just made: now, or after a time in which they see all.
  if (permissionsOf(member).restrict_to_assigned_clients || own.length > 0)
    call.store.update(memberships, member.id, { assigned_client_ids: [...own, client.id] })
  assignMaterialToNewClient(call.store, client)
  assignDefaultForms(call, client)
  return present(call, [client])[0]
})

route('GET', '/clients/:id', (call) => present(call, [clientOf(call, call.params.id!)])[0])

route('PATCH', '/clients/:id', 'can_manage_clients', (call) => {
  const before = clientOf(call, call.params.id!)
  const client = keepingPlaces(call, [before], () => updateRecord(declared, call))
  clientTargetsChanged(call, before, client)
  if (client.status === 'active' && !hasBegun(before)) assignDefaultForms(call, client)
  return present(call, [client])[0]
})

route('DELETE', '/clients/:id', 'can_manage_clients', (call) => {
  // Whatever they logged in many years goes with them at once.
  allowMinute()
  eraseClient(call, clientOf(call, call.params.id!))
  return null
})
