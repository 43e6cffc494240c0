/*
 * Works out from the caller's decisions on suggestions how each kind fares: whether it still
 * speaks up, how many minutes it saves, and what the decisions say about the coach's style. All of
 * it is computed afresh from the judged suggestions of the organisations they coach in. Stored are
 * only the muted kinds and the moments they were switched on again, and these decide which
 * decisions count towards a kind's state. The minutes saved also go into the weekly part of the
 * digest.
 */
import { z } from 'zod'
import type { AiCoachProfile, AiHealthReport } from '@/lib/assistant/records'
import { type Caller, coachMemberships } from '../../access'
import { type Call, route } from '../../app'
import { notFound } from '../../errors'
import { FEATURES, type FeatureKey, type Judged, minutesSaved, PROPOSED, stateOf } from './features'
import { aiPreferences, type SuggestionRow, suggestions } from './records'

/** The kinds that the caller has switched off, or rejects so often that they have gone quiet. */
export const silentFeatures = (caller: Caller): ReadonlySet<string> =>
  new Set(
    featureStates(caller)
      .filter(({ coach_muted, state }) => coach_muted || state === 'silenced')
      .map(({ feature }) => feature),
  )

/** What the caller has judged, newest first. */
const judgedBy = (caller: Caller) =>
  coachMemberships(caller)
    .flatMap(({ org_id }) =>
      caller.store.list(suggestions, { org_id, judged_by: caller.user!.id }, { order: '-judged_at' }),
    )
    .filter((one) => one.status !== 'pending') as (SuggestionRow & Judged)[]

const REASONS = {
  active: undefined,
  throttled: 'You rejected many of the latest ones. If that goes on, they stop.',
  silenced: 'You rejected most of the latest ones, so they have stopped. Switch it off and on to get them again.',
}

export function featureStates(caller: Caller): AiHealthReport['features'] {
  const judged = judgedBy(caller)
  const { muted = [], switched_on_at = {} } = caller.store.get(aiPreferences, caller.user!.id) ?? {}
  return Object.entries(FEATURES).map(([feature, { name }]) => {
    // All decisions on the kind give its sample size and rejection rate; only those since it was
    // switched on give its state.
    const own = judged.filter((one) => one.feature === feature)
    // Moments are compared as text. Empty for a kind never switched on again, so that all its
    // decisions count.
    const since = switched_on_at[feature] ?? ''
    // With 8 of the latest 10 rejected the share is 0.8 and the kind is silenced. Right after
    // switching it on the second list is empty, below the ten that are needed, and the kind is
    // active again.
    const state = stateOf(
      own,
      own.filter(({ judged_at }) => judged_at! > since),
    )
    const coach_muted = muted.includes(feature)
    // The reasons explain a state that came from decisions, so a kind that the coach muted goes
    // without one.
    return { feature, name, ...state, reason: coach_muted ? undefined : REASONS[state.state], coach_muted }
  })
}

/** What comes without being asked for, which alone can be switched off. */
function offeredTo(call: Caller) {
  // A kind that this server doesn't propose by itself still counts as offered while suggestions of
  // it stand in the queue.
  const waiting = coachMemberships(call).flatMap(({ org_id }) =>
    call.store.pick(suggestions, { org_id, in_queue: true }, ['feature']),
  )
  const offered = new Set([...PROPOSED, ...waiting.map(({ feature }) => feature)])
  return featureStates(call).filter(({ feature }) => offered.has(feature))
}

/** The minutes that the coach's decisions of the last week and month have saved. */
export function timeSaved(call: Pick<Call, 'store' | 'user' | 'now'>): AiHealthReport['time_saved'] {
  // Spans counted back from now in whole days of 24 hours, not calendar weeks or months.
  const since = (days: number) => new Date(call.now.getTime() - days * 86_400_000).toISOString()
  const judged = judgedBy(call)
  const month = (Object.keys(FEATURES) as FeatureKey[]).flatMap((feature) => {
    const items = judged.filter((one) => one.feature === feature && one.judged_at! > since(30))
    // Kinds without a decision in these 30 days are left out instead of being listed with zeros.
    if (items.length === 0) return []
    const rejected = items.filter((one) => one.status === 'rejected').length
    // Two draft replies accepted and one rejected: 4 + 4 + 0 minutes, less 3 × 0.5 for reading,
    // make 6.5. Rejections alone give a negative figure.
    const net_minutes = minutesSaved(feature, items)
    return [{ feature, name: FEATURES[feature].name, items: items.length, rejected, net_minutes }]
  })
  // Kinds are mixed here, so each decision is reckoned by its own kind.
  const ofWeek = judged.filter((one) => one.judged_at! > since(7))
  return {
    week: { net_minutes: ofWeek.reduce((sum, one) => sum + minutesSaved(one.feature, [one]), 0) },
    month: { net_minutes: month.reduce((sum, one) => sum + one.net_minutes, 0), features: month },
  }
}

route(
  'GET',
  '/ai/health',
  (call): AiHealthReport => ({
    time_saved: timeSaved(call),
    features: offeredTo(call),
    // One database serves all organisations; the rules of access keep them apart.
    tenant_isolation: { rls_enforced: false },
  }),
)

route('POST', '/ai/health/:feature/mute', 'self', (call) => {
  const { muted } = z.object({ muted: z.boolean() }).parse(call.body)
  const { feature } = call.params
  // Own keys only: a name that objects inherit, such as "constructor", is refused as well.
  if (!Object.hasOwn(FEATURES, feature!)) throw notFound('Feature')
  const id = call.user!.id
  const before = call.store.get(aiPreferences, id) ?? { id }
  // Taken out first and added again when muting, so that muting twice leaves one entry.
  const others = (before.muted ?? []).filter((one) => one !== feature)
  // Switching on notes the moment, which gives a silenced kind a fresh start; muting leaves the
  // earlier moment as it was.
  call.store.put(aiPreferences, {
    ...before,
    muted: muted ? [...others, feature!] : others,
    ...(!muted && { switched_on_at: { ...before.switched_on_at, [feature!]: call.now.toISOString() } }),
  })
  return null
})

const NEEDED_FOR_PROFILE = 20

/** Style and preferences, read from what the coach accepts, edits and rejects. */
route('GET', '/ai/profile', (call): AiCoachProfile => {
  const judged = judgedBy(call)
  const edits = judged.filter((one) => one.status === 'approved_with_edit')
  // The length of all fields together; without edited fields it is 0.
  const lengthOf = (texts: object = {}) => Object.values(texts).join('').length
  // Shortened by more than a fifth: from 1000 characters, 799 count and 800 don't.
  const shorter = edits.filter((one) => lengthOf(one.edited_fields) < lengthOfOriginal(one) * 0.8).length
  // More than half of the edits must be shorter. Without edits, 0 > 0 is false and nothing is
  // said.
  const style = shorter > edits.length / 2 ? [{ id: 'shorter', value: 'You shorten what the assistant writes.' }] : []
  const preferences = featureStates(call).flatMap(({ feature, name, sample_size, reject_rate }) => {
    // With five decisions, one rejection (0.2) means that most are taken and four (0.8) that they
    // are rarely wanted; two or three say nothing.
    if (sample_size < 5 || reject_rate === null || (reject_rate > 0.2 && reject_rate < 0.8)) return []
    return [{ id: feature, value: `${name}: you ${reject_rate <= 0.2 ? 'take most of them' : 'rarely want them'}.` }]
  })
  // Style and preferences are sent below this number, too; the flag tells whether there is enough
  // to go by.
  const active = judged.length >= NEEDED_FOR_PROFILE
  return { active, needed: NEEDED_FOR_PROFILE, feedback_rows: judged.length, style, preferences }
})

/**
 * Counts only the fields that were edited, so that the same fields are compared before and after.
 */
const lengthOfOriginal = ({ edited_fields, payload }: SuggestionRow) =>
  Object.keys(edited_fields ?? {}).reduce((sum, field) => sum + String(payload[field] ?? '').length, 0)
