import { isDeepStrictEqual } from 'node:util'
import { clientLocalDate } from '@/lib/base/clientDates'
import type { IsoDay } from '@/lib/base/dates'
import { goalValuesOf } from '@/lib/client-nutrition/nutritionGoal'
import { effectiveCoreVitals } from '@/lib/goals/coreVitals'
import type { RangeKind } from '@/lib/goals/newPhase'
import type { PhaseNutritionGoal } from '@/lib/goals/phaseChanges'
import { plannedChangesOf } from '@/lib/goals/phases'
import type { CardioTarget, TargetKind, TargetRange } from '@/lib/training-log/statistics'
import { type ClientRow, clients } from '../../accounts'
import { targetDays } from '../../engines/days'
import { settingsOf } from '../settings/orgSettings'
import type { CoachingPhaseRow } from './phases'
import {
  type Planner,
  reachBack,
  setTarget,
  standingTargets,
  type TargetSetting,
  targetsOf,
  targetVersions,
} from './targets'

/* The targets that a phase brings: versions in the client's history that begin with it, move with it and go with it. */

const VITALS = { steps: 'sys-steps', water: 'sys-water', sleep: 'sys-sleep' } satisfies Record<RangeKind, string>
const VITAL_KINDS = Object.keys(VITALS) as RangeKind[]

/** Enters what the phase changes into the history of the client's targets, from its first day on. */
export function scheduleTargets(call: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  const { nutrition_goal, cardio, ...changes } = plannedChangesOf(phase)
  const enter = (kind: TargetKind, target: Omit<TargetSetting, 'kind' | 'source'>) =>
    setTarget(call, client, {
      kind,
      effective_date: phase.start_date,
      phase_id: phase.id,
      source: 'phase_activation',
      ...target,
    })
  for (const kind of VITAL_KINDS) if (changes[kind]) enter(kind, { values: rangeOrNone(changes[kind]) })
  if (cardio) enter('cardio', { values: Object.values(cardio).some((value) => value !== null) ? cardio : null })
  if (nutrition_goal) enter('nutrition', goalVersion(call, client, phase, nutrition_goal))
}

const targetsFrom = ({ store }: Planner, { id, client_id }: CoachingPhaseRow) =>
  store.list(targetVersions, { client_id, phase_id: id }).filter(({ overruled }) => overruled !== 'cancelled')

/**
 * The phase's targets hold from its new first day on, and what they had replaced counts again. What the coach has set by
 * hand while they were in force stays.
 */
export function moveTargets(call: Planner, client: ClientRow, phase: CoachingPhaseRow, from: IsoDay) {
  const { start_date } = phase
  const today = clientLocalDate(client.timezone, call.now)
  for (const own of targetsFrom(call, phase)) {
    const others = call.store
      .list(targetVersions, { client_id: client.id, kind: own.kind })
      .filter(({ id, source }) => id !== own.id && source !== 'initial')
    // Once in force, it is newer than all that was set before.
    const hasWaited = from <= today && from > own.set_on! && !own.overruled
    const before = others.filter(({ set_on }) => hasWaited && set_on! < from)
    const moments = [own, ...before].map(({ created_at }) => Date.parse(created_at) + Number(hasWaited))
    const created_at = new Date(Math.max(...moments)).toISOString()
    const isReplaced =
      start_date <= today &&
      others.some(
        ({ created_at: moment, effective_date: day }) =>
          moment > created_at && day <= start_date && (day >= from || own.overruled === 'past'),
      )
    reachBack(call.store, client.id, own.kind, start_date)
    call.store.update(targetVersions, own.id, {
      effective_date: start_date,
      set_on: hasWaited ? from : own.set_on,
      created_at,
      overruled: isReplaced ? 'past' : null,
    })
  }
}

/** The phase doesn't come, or never should have begun: what it was to change stays as it was. */
export function callOffTargets(call: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  const today = clientLocalDate(client.timezone, call.now)
  for (const { id, effective_date } of targetsFrom(call, phase)) {
    if (effective_date > today) call.store.update(targetVersions, id, { overruled: 'cancelled' })
    else call.store.remove(targetVersions, id)
  }
}

const rangeOrNone = (target: TargetRange) => (target.min === null && target.max === null ? null : target)

/** The goal keeps the tolerance that it had until then. */
function goalVersion({ store }: Planner, client: ClientRow, phase: CoachingPhaseRow, goal: PhaseNutritionGoal) {
  const carb_basis = settingsOf(store, client.org_id).carbDisplayBasis
  const { level, fiber: _, ...input } = goal
  const [day] = targetDays(targetsOf(store, client), phase.start_date, phase.start_date)
  const tolerance_pct = day?.nutrition?.tolerance_pct ?? null
  return {
    values: { ...goalValuesOf({ ...goal, mode: 'grams' }, carb_basis), tolerance_pct },
    level,
    mode: 'grams' as const,
    input,
    carb_basis,
  }
}

/**
 * Of the targets that a phase changes, the client's record says what is in force today. With a phase that begins they are
 * the client's own, also where they are those of the organisation.
 */
export function followTargets({ store, now }: Planner, client_id: string, phase: CoachingPhaseRow, begins = false) {
  const client = store.must(clients, client_id)
  const changes = plannedChangesOf(phase)
  const today = clientLocalDate(client.timezone, now)
  const [inForce] = targetDays(targetsOf(store, client), today, today)
  const settings = settingsOf(store, client.org_id)
  const standing = standingTargets(client, settings)
  const isBehind = (kind: RangeKind | 'cardio') =>
    changes[kind] && (begins || !isDeepStrictEqual(inForce![kind], standing[kind]))
  const kinds = VITAL_KINDS.filter(isBehind)
  const record: Partial<ClientRow> = isBehind('cardio') ? cardioFields(inForce!.cardio ?? null) : {}
  if (kinds.length > 0) {
    const vitals = effectiveCoreVitals(client.core_vitals_json, settings.coreVitals)
    for (const kind of kinds) {
      const [key, target] = [VITALS[kind], inForce![kind]]
      const others = vitals.enabled.filter((one) => one !== key)
      vitals.enabled = target ? [...others, key] : others
      if (target) vitals.targets = { ...vitals.targets, [key]: target }
    }
    record.core_vitals_json = vitals
  }
  if (Object.keys(record).length > 0) store.update(clients, client.id, record)
}

const cardioFields = (target: CardioTarget | null) => ({
  cardio_target_minutes_per_week: target?.minutes_per_week ?? null,
  cardio_target_minutes_max_per_week: target?.minutes_max_per_week ?? null,
  cardio_target_sessions_per_week: target?.sessions_per_week ?? null,
})
