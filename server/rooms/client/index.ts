import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { isTimeZone } from '@/lib/base/timeZones'
import { isBirthDate, isEmailAddress } from '@/lib/client/profile'
import { parseCoreVitals } from '@/lib/goals/coreVitals'
import { clientOf, memberOf, permissionsOf, visibleClients } from '../../access'
import { type ClientRow, clients, memberships } from '../../accounts'
import { type Call, cachedRoute, route } from '../../app'
import { activityOfClients } from '../../engines/activity'
import { invalid } from '../../errors'
import { freeForm, isoMoment, typedNumber, weekdayName } from '../../fields'
import { createRecord, organisationAsked, type Resource, updateRecord } from '../../resource'
import type { Row } from '../../store'
import { assignMaterialToNewClient } from '../content/assign'
import { assignDefaultForms } from '../forms/assign'
import { planCheckIns } from '../forms/schedule'
import { clientTargetsChanged } from '../goals/targets'
import { coreVitals } from '../settings/orgSettings'
import { clientTagsFor } from '../tags'
import { eraseClient } from './erase'
import './documents'
import './notes'

const textOrNull = z
  .string()
  .trim()
  .transform((text) => text || null)
  .nullish()
const weeklyTarget = z.number().min(0).max(10_080).nullish()

const height = z.number('Please give the height in centimetres.')
const HEIGHT_RANGE = 'Please give a height between 30 and 300 cm.'

/** Either end may be open: "at least 13,000 steps". */
const bound = typedNumber.min(0, 'A target cannot be negative.').nullable()
const targetRange = z
  .object({ min: bound, max: bound })
  .refine(({ min, max }) => min === null || max === null || min <= max, 'The lower number of a range comes first.')
const ownVitals = z.object({ enabled: coreVitals.shape.enabled, targets: z.record(z.string(), targetRange) }).partial()

const settings = freeForm(100, z.looseObject({})).nullish()

/** A request may set whatever a client has. The type check names a field that is missing here: it would not be saved. */
const clientFields = z.object({
  full_name: z.string().trim().min(1, 'Please give a name.').max(200),
  email: textOrNull.refine(
    (text) => !text || (text.length <= 254 && isEmailAddress(text)),
    'This is no email address.',
  ),
  phone: textOrNull.refine((text) => !text || text.length <= 200, 'This is no phone number.'),
  avatar_url: z.string().max(2000).nullish(),
  notes: z.string().max(50_000).nullish(),
  activity_level: z.string().max(40).nullish(),
  status: z.enum(['active', 'paused', 'lead', 'archived']).default('active'),
  client_type: z.enum(['coaching', 'program']).nullish(),
  messaging_mode: z.enum(['two_way', 'one_way']).nullish(),
  gender: z.enum(['male', 'female', 'other']).nullish(),
  date_of_birth: z.iso.date('Please give the date of birth.').nullish(),
  height_cm: height.min(30, HEIGHT_RANGE).max(300, HEIGHT_RANGE).nullish(),
  unit_system: z.enum(['metric', 'imperial']).nullish(),
  timezone: z.string().refine(isTimeZone, 'This time zone is unknown.').nullish(),
  week_display: z.enum(['monday_sunday', 'checkin_to_checkin']).nullish(),
  check_in_day: weekdayName,
  check_in_mode: z.enum(['on', 'none']).nullish(),
  cardio_target_minutes_per_week: weeklyTarget,
  cardio_target_minutes_max_per_week: weeklyTarget,
  cardio_target_sessions_per_week: weeklyTarget,
  can_program_workouts: z.boolean().nullish(),
  core_vitals_json: z.preprocess(parseCoreVitals, ownVitals.nullable()).optional(),
  core_vitals_updated_at: isoMoment.nullish(),
  setup_json: settings,
  nutrition_visibility_json: settings,
  progress_tracking_visibility_json: settings,
  notification_prefs_json: settings,
  access_settings_json: settings,
} satisfies Record<Exclude<keyof ClientRow, keyof Row | 'org_id'>, z.ZodType>)

const declared: Resource<ClientRow> = {
  path: '/clients',
  of: clients,
  fields: clientFields,
  write: 'can_manage_clients',
  beforeWrite: (changes, call, before) => {
    const birthday = changes.date_of_birth
    const today = clientLocalDate(changes.timezone ?? before?.timezone, call.now)
    if (birthday && !isBirthDate(birthday, today)) {
      throw invalid('date_of_birth', 'Please give a date of birth between 1900 and yesterday.')
    }
    return changes
  },
  defaults: () => ({ email: null, phone: null, avatar_url: null }),
  notStored: ['tags', 'days_since_activity', 'last_activity_at', 'is_quiet', 'quiet_days_typical'],
  afterWrite: (client, call, before) => {
    const concerns = (['status', 'timezone', 'check_in_mode'] as const).some(
      (field) => client[field] !== before?.[field],
    )
    if (before && concerns) planCheckIns(call.store, client, call.now)
  },
}

/** Adds what the server works out: how lately each client did something. */
function present(call: Call, found: ClientRow[]) {
  const activity = activityOfClients(call.store, found, call.now)
  return found.map((client) => ({ ...client, ...activity.get(client.id) }))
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
  // Who sees only some clients would lose sight of the one just made.
  if (permissionsOf(member).restrict_to_assigned_clients) {
    const assigned_client_ids = [...(member.assigned_client_ids ?? []), client.id]
    call.store.update(memberships, member.id, { assigned_client_ids })
  }
  assignMaterialToNewClient(call.store, client)
  assignDefaultForms(call, client)
  return present(call, [client])[0]
})

route('GET', '/clients/:id', (call) => present(call, [clientOf(call, call.params.id!)])[0])

route('PATCH', '/clients/:id', 'can_manage_clients', (call) => {
  const before = clientOf(call, call.params.id!)
  const client = updateRecord(declared, call)
  clientTargetsChanged(call, before, client)
  return present(call, [client])[0]
})

route('DELETE', '/clients/:id', 'can_manage_clients', (call) => {
  eraseClient(call, clientOf(call, call.params.id!))
  return null
})
