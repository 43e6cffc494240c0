import { isDeepStrictEqual } from 'node:util'
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { type DayRange, daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import { weekStartIndex } from '@/lib/base/weekStart'
import type { TrackingLevel } from '@/lib/client-nutrition/energy'
import type { GoalMode, NutritionGoalInput } from '@/lib/client-nutrition/nutritionGoal'
import { effectiveCoreVitals, vitalRange } from '@/lib/goals/coreVitals'
import type { CarbDisplayBasis, OrgSettings } from '@/lib/settings/orgSettings'
import type { TargetKind, TargetValues } from '@/lib/training-log/statistics'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { cachedByOwner } from '../../cache'
import type { TargetRecords, TargetVersion } from '../../engines/days'
import { invalid } from '../../errors'
import { isoDay } from '../../fields'
import { collection, type Row, type Store } from '../../store'
import { strategyDaysOf } from '../client-nutrition/strategyDays'
import { settingsOf } from '../settings/orgSettings'

/** One dated change of one target of a client. Past days keep the target they had. */
export interface TargetRow extends Row, TargetVersion {
  client_id: string
  org_id: string
  created_at: string
  changed_by_name: string | null
  /** The phase whose start brings it. */
  phase_id?: string | null
  /** Of a nutrition goal: how it was typed. */
  level?: TrackingLevel | null
  mode?: GoalMode | null
  input?: NutritionGoalInput | null
  carb_basis?: CarbDisplayBasis | null
}

export const targetVersions = collection<TargetRow>('target_versions', {
  org: 'org_id',
  client: 'client_id',
  day: 'effective_date',
  label: 'Target',
})

/** Who changes targets, and when. What comes due by itself has no user. */
export type Planner = Pick<Call, 'store' | 'now' | 'user'>

type StandingTargets = Omit<TargetValues, 'nutrition'>
type Standing<Kind extends keyof StandingTargets = keyof StandingTargets> = StandingTargets[Kind] | null

/** The targets that follow from a client's record and the organisation's settings as they are now. */
export function standingTargets(client: ClientRow, settings: OrgSettings): Record<keyof StandingTargets, Standing> {
  const vitals = effectiveCoreVitals(client.core_vitals_json, settings.coreVitals)
  const cardio = {
    minutes_per_week: client.cardio_target_minutes_per_week ?? null,
    minutes_max_per_week: client.cardio_target_minutes_max_per_week ?? null,
    sessions_per_week: client.cardio_target_sessions_per_week ?? null,
  }
  return {
    steps: vitalRange(vitals, 'sys-steps'),
    water: vitalRange(vitals, 'sys-water'),
    sleep: vitalRange(vitals, 'sys-sleep'),
    cardio: Object.values(cardio).some((value) => value !== null) ? cardio : null,
  }
}

const versionsOf = cachedByOwner((store, clientIds) =>
  groupBy(store.list(targetVersions, { client_id: clientIds }), (version) => version.client_id),
)

/** All that was ever in force for a client. Targets that never changed count for all days. */
export function targetsOf(store: Store, client: ClientRow): TargetRecords {
  const versions: TargetVersion[] = versionsOf(store, [client.id])(client.id) ?? []
  const changed = new Set(versions.map((version) => version.kind))
  const created_at = client.created_at ?? ''
  const unchanged = Object.entries(standingTargets(client, settingsOf(store, client.org_id)))
    .filter(([kind]) => !changed.has(kind as TargetKind))
    .map(([kind, values]) => ({
      kind: kind as TargetKind,
      effective_date: created_at.slice(0, 10),
      values,
      source: 'initial',
      created_at,
    }))
  return { versions: [...versions, ...unchanged], strategyDays: strategyDaysOf(store, client.id) }
}

type HowTyped = Pick<TargetRow, 'phase_id' | 'level' | 'mode' | 'input' | 'carb_basis'>

export interface TargetSetting extends HowTyped {
  kind: TargetKind
  values: TargetVersion['values']
  /** What made the change, as the history names it: "target_change", "org_default", "phase_activation"… */
  source: string
  /** The client's today when left out. */
  effective_date?: string
}

/** Enters a target into the client's history. */
export function setTarget(call: Planner, client: ClientRow, target: TargetSetting): TargetRow {
  const today = clientLocalDate(client.timezone, call.now)
  const { kind, effective_date = today } = target
  if (kind !== 'nutrition') beginHistory(call.store, client, kind)
  reachBack(call.store, client.id, kind, effective_date)
  // Of two that are set at the same moment, the second one is the newer.
  const earlier = call.store.list(targetVersions, { client_id: client.id, kind })
  const moments = earlier.map(({ created_at, source }) => (source === 'initial' ? 0 : Date.parse(created_at) + 1))
  return call.store.insert(targetVersions, {
    client_id: client.id,
    org_id: client.org_id,
    ...target,
    effective_date,
    set_on: today,
    created_at: new Date(Math.max(call.now.getTime(), ...moments)).toISOString(),
    changed_by_name: call.user?.name ?? null,
  })
}

/** A phase may have begun before the client was added: what held until then lies before it. */
export function reachBack(store: Store, client_id: string, kind: TargetKind, day: IsoDay) {
  const [initial] = store.list(targetVersions, { client_id, kind, source: 'initial' })
  if (initial && initial.effective_date > day) {
    store.update(targetVersions, initial.id, { effective_date: shiftIsoDate(day, -1) })
  }
}

/** A client's record changed: what it says about vitals and cardio holds from today on. */
export function clientTargetsChanged(call: Call, before: ClientRow, after: ClientRow) {
  const settings = settingsOf(call.store, after.org_id)
  enterChanges(call, after, standingTargets(before, settings), standingTargets(after, settings), 'target_change')
}

/** The organisation's settings changed: so do the targets of every client who follows them. */
export function orgDefaultsChanged(call: Call, orgId: string, before: OrgSettings) {
  const after = settingsOf(call.store, orgId)
  if (isDeepStrictEqual(before.coreVitals, after.coreVitals)) return
  for (const client of call.store.list(clients, { org_id: orgId })) {
    enterChanges(call, client, standingTargets(client, before), standingTargets(client, after), 'org_default')
  }
}

/** The first change of a target brings what was in force until then, or past days would lose it. */
function beginHistory(
  store: Store,
  client: ClientRow,
  kind: keyof StandingTargets,
  values = standingTargets(client, settingsOf(store, client.org_id))[kind],
) {
  if (store.count(targetVersions, { client_id: client.id, kind }) > 0) return
  // The history begins with the client, and so before this change.
  const since = client.created_at ?? new Date(0).toISOString()
  store.insert(targetVersions, {
    client_id: client.id,
    org_id: client.org_id,
    kind,
    values,
    source: 'initial',
    effective_date: clientLocalDate(client.timezone, new Date(since)),
    created_at: since,
    changed_by_name: null,
  })
}

function enterChanges(
  call: Call,
  client: ClientRow,
  before: ReturnType<typeof standingTargets>,
  after: ReturnType<typeof standingTargets>,
  source: string,
) {
  for (const kind of Object.keys(after) as (keyof StandingTargets)[]) {
    if (isDeepStrictEqual(before[kind], after[kind])) continue
    beginHistory(call.store, client, kind, before[kind])
    setTarget(call, client, { kind, values: after[kind], source })
  }
}

/** First day of a client's weeks, from Sunday 0 to Saturday 6. */
export const weekStartOfClient = (store: Store, client: ClientRow) =>
  weekStartUnder(settingsOf(store, client.org_id), client)

/** The same for many clients of one organisation, whose settings are read once. */
export const weekStartUnder = ({ weekDisplayCoachView }: OrgSettings, { week_display, check_in_day }: ClientRow) =>
  weekStartIndex(week_display ?? weekDisplayCoachView, check_in_day)

/** 156 weeks. The browser asks for longer ranges in pieces. */
const MAX_DAYS = 1092

/** The days from one to another that a request asks for. */
export function rangeAsked({ query }: Call): DayRange {
  const range = z.object({ from: isoDay, to: isoDay }).parse(query)
  const days = daysBetween(range.from, range.to) + 1
  if (days < 1) throw invalid('to', 'The last day lies before the first.')
  if (days > MAX_DAYS) throw invalid('to', `At most ${MAX_DAYS} days can be asked for at once.`)
  return range
}
