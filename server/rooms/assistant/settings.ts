/*
 * Keeps two sets of choices: the AI settings of an organisation, and the digest and consent of one
 * user. Reading lays what is stored over the defaults, so nobody needs a row before they first
 * save. Saving parses a partial form first, merges it into that same reading, stores the result
 * and answers with it. The last part collects ideas from client messages, and its route asks for
 * the user's consent before any message is read.
 */
import { z } from 'zod'
import type { AiSettings, AiTierSettings, DigestPreferences } from '@/lib/assistant/records'
import { clientLocalDate, clientLocalNow } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import { ROLE_RANK } from '@/lib/core/roles'
import { weekStartKey } from '@/lib/training-log/weeks'
import { defaultOrganisation, memberOf, visibleClients } from '../../access'
import { clients } from '../../accounts'
import { aiModel } from '../../ai'
import { keyState } from '../../ai/keys'
import { aiChoices } from '../../ai/models'
import { type Call, route } from '../../app'
import { keyed } from '../../fields'
import { organisationAsked } from '../../resource'
import { chatMessages } from '../chat/records'
import { coachTimeZone } from '../home/coachSettings'
import { foodLogs } from '../nutrition-center'
import { type AiPreferences, aiPreferences } from './records'
import { findIdeas } from './rules/chat'

const DEFAULT_SETTINGS: AiSettings = {
  tier: 'balanced',
  client_tier: 'same',
  client_lanes: {},
  food_photo_limit: 6,
  food_photo_period: 'day',
  text_log_limit_per_day: 30,
}

const TIERS = [
  { key: 'fast', label: 'Fast', description: 'Quick answers for short tasks.' },
  { key: 'balanced', label: 'Balanced', description: 'Good answers at a good pace.' },
  { key: 'smart', label: 'Smartest', description: 'Takes its time for hard questions.' },
]

/** First day of the running day, week (from Monday) or month. */
function periodStart(today: IsoDay, period: AiSettings['food_photo_period']): IsoDay {
  // Cuts the date to year and month: 2024-05-17 gives 2024-05-01.
  if (period === 'month') return `${today.slice(0, 7)}-01`
  return period === 'week' ? weekStartKey(today, 1) : today
}

/** Photos of meals that clients had the AI read in the period that runs where they live. All foods on one photo are one. */
function foodPhotosOf({ store, now }: Call, org_id: string, period: AiSettings['food_photo_period']) {
  // Each client has a beginning of their own, as the same moment may fall on two dates in two time
  // zones.
  const beginnings = new Map(
    store
      .pick(clients, { org_id }, ['id', 'timezone'])
      .map(({ id, timezone }) => [id, periodStart(clientLocalDate(timezone, now), period)]),
  )
  // One query has to serve all clients, so it reaches back to the earliest beginning, and the
  // filter below then holds each client to their own. At 22:30 UTC on 10 June it is already 11
  // June in Athens: with a client in London the query starts on the 10th, and the Athenian's food
  // of that day is dropped again.
  const lately = { client_id: [...beginnings.keys()], logged_date: { from: [...beginnings.values()].sort()[0] } }
  const photos = store
    .pick(foodLogs, lately, ['client_id', 'logged_date', 'source', 'meal_slot', 'photo'])
    .filter(({ source, client_id, logged_date }) => source === 'ai_photo' && logged_date >= beginnings.get(client_id)!)
    .map((food) => `${food.client_id} ${food.logged_date} ${food.meal_slot} ${food.photo?.url ?? ''}`)
  // Foods with the same client, day, meal and photo address make the same text and so count once.
  // Foods without a photo address fall together by client, day and meal.
  return new Set(photos).size
}

function tierSettings(call: Call, orgId: string): AiTierSettings {
  // Takes the row's own columns out, so that only settings go to the browser and back into the row
  // on saving.
  const { id: _, created_at: __, ...stored } = call.store.get(aiChoices, orgId) ?? { id: orgId }
  const settings = { ...DEFAULT_SETTINGS, ...stored }
  return {
    settings,
    can_manage: ROLE_RANK[memberOf(call, orgId).role] >= ROLE_RANK.admin,
    tiers: TIERS.map((tier) => ({ ...tier, model: aiModel(call.store, tier.key) ?? undefined })),
    usage: { food_photos_this_period: foodPhotosOf(call, orgId, settings.food_photo_period) },
    key: keyState(call.store, orgId),
  }
}

route('GET', '/ai/settings', (call) => tierSettings(call, organisationAsked(call)))

const tier = z.enum(['fast', 'balanced', 'smart'])
/**
 * A field left out keeps its stored value, while null is a value of its own for the two limits and
 * overwrites what was there.
 */
const settingsForm = z
  .object({
    tier,
    client_tier: z.union([tier, z.literal('same')]),
    client_lanes: keyed(100, z.string().max(100), z.boolean()),
    food_photo_limit: z.number().int().min(0).max(100).nullable(),
    food_photo_period: z.enum(['day', 'week', 'month']),
    text_log_limit_per_day: z.number().int().min(0).max(500).nullable(),
  })
  .partial()

route('PUT', '/ai/settings', 'admin', (call) => {
  const orgId = organisationAsked(call)
  const { settings } = tierSettings(call, orgId)
  // Parsing throws on a bad form before anything is written.
  const changes = settingsForm.parse(call.body)
  // Lanes are sent one by one: the others stay as they are.
  const client_lanes = { ...settings.client_lanes, ...changes.client_lanes }
  // Stores the merged settings in full, defaults included: once an organisation has saved, a new
  // default no longer reaches it.
  call.store.put(aiChoices, { id: orgId, ...settings, ...changes, client_lanes })
  return tierSettings(call, orgId)
})

export const DEFAULT_DIGEST: DigestPreferences = {
  enabled: false,
  send_at: '08:00',
  weekly_dow: 0,
  max_items: 8,
  include_positives: true,
}

/**
 * Reading creates no row: without one, the bare id stands in, and the first save stores it under
 * the user's id.
 */
const preferencesOf = (call: Call) => call.store.get(aiPreferences, call.user!.id) ?? { id: call.user!.id }

const digestSettings = ({ digest, content_consent = false }: AiPreferences): DigestPreferences => ({
  ...DEFAULT_DIGEST,
  ...digest,
  content_consent,
})

route('GET', '/ai/digest/preferences', (call) => digestSettings(preferencesOf(call)))

const digestForm = z
  .object({
    enabled: z.boolean(),
    send_at: z.string().regex(/^([01]\d|2[0-3]):[0-5]\d/, 'Please give a time of day.'),
    weekly_dow: z.number().int().min(0).max(6),
    max_items: z.number().int().min(1, 'At least one client.').max(20, 'At most 20 clients.'),
    include_positives: z.boolean(),
  })
  .partial()

route('PUT', '/ai/digest/preferences', 'self', (call) => {
  const before = preferencesOf(call)
  const changes = digestForm.parse(call.body)
  const digest = { ...DEFAULT_DIGEST, ...before.digest, ...changes }
  // Switched on, or moved, after its time has passed, it begins tomorrow.
  const { date, time } = clientLocalNow(coachTimeZone(call), call.now)
  // True for switching on and for any time that is sent, even an unchanged one; switching off or
  // changing the day does not count.
  const begins = changes.enabled || changes.send_at
  // Both are times of two-digit parts, so they compare as text; seconds are cut off because the
  // form lets 08:00:00 through. Moved to 08:00 at 09:15, today is noted as too late; moved to
  // 10:00, nothing is.
  const tooLateOn = time >= digest.send_at.slice(0, 5) ? date : undefined
  // Other changes must carry the earlier mark along, or saving max_items in the afternoon would
  // forget that today was too late.
  const digest_too_late_on = begins ? tooLateOn : before.digest_too_late_on
  return digestSettings(call.store.put(aiPreferences, { ...before, digest, digest_too_late_on }))
})

route('PUT', '/ai/content/consent', 'self', (call) => {
  const { consented } = z.object({ consented: z.boolean() }).parse(call.body)
  call.store.put(aiPreferences, { ...preferencesOf(call), content_consent: consented })
  return null
})

const ideasForm = z.object({
  days: z.number().int().min(1).max(365).default(30),
  count: z.number().int().min(1).max(20).default(5),
})

/** Topics that several clients share, never one person's words. Nothing is read without consent. */
route('POST', '/ai/content/ideas', 'self', (call) => {
  const { days, count } = ideasForm.parse(call.body)
  if (!preferencesOf(call).content_consent) return { consented: false, ideas: [] }
  return { consented: true, ideas: contentIdeas(call, days, count) }
})

/** Only for coaches who have consented. */
export function contentIdeas(call: Pick<Call, 'store' | 'user' | 'now' | 'workingIn'>, days: number, count: number) {
  // Counts back whole spans of 24 hours from this moment, not calendar days. Consent is for the
  // caller to check, as messages are read here without asking.
  const from = new Date(call.now.getTime() - days * 86_400_000).toISOString()
  // One list for each client rather than a single flat one, so that a topic several share can be
  // told from one person repeating it.
  const written = visibleClients(call, defaultOrganisation(call)).map(({ id }) =>
    call.store.list(chatMessages, { from_client_id: id, created_at: { from } }).map(({ body }) => body ?? ''),
  )
  return findIdeas(written, count)
}
