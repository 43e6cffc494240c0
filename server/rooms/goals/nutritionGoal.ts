/*
 * Reads, sets and removes a client's nutrition goal, which is kept as dated versions of the target
 * of kind nutrition. Setting it checks the typed fields, works out calories and grams from them
 * and adds a version, unless the same one is there already; removing it adds a version without
 * values. The answers are built from the version history as it stands on the client's own day, so
 * status and removal are derived on reading. The goal in force also serves as the mark by which a
 * caller shows which goal they had seen.
 */
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { toTenth } from '@/lib/base/numbers'
import { isSameValue } from '@/lib/base/sameValue'
import { TRACKING_LEVELS } from '@/lib/client-nutrition/energy'
import {
  goalValuesOf,
  LEVEL_MACROS,
  type NutritionGoal,
  type NutritionGoalState,
  type NutritionGoalWrite,
} from '@/lib/client-nutrition/nutritionGoal'
import { MAX_TOLERANCE_PCT, MIN_TOLERANCE_PCT, parseNutritionGoal } from '@/lib/nutrition/macroStatus'
import type { NutritionTarget } from '@/lib/training-log/statistics'
import { clientOf } from '../../access'
import type { ClientRow } from '../../accounts'
import { type Call, route } from '../../app'
import { type TargetStatus, targetHistory } from '../../engines/days'
import { invalid } from '../../errors'
import { isoDay } from '../../fields'
import { takeBackEarlier } from '../../idempotency'
import { refuseUnseen } from '../../overwriting'
import { settingsOf } from '../settings/orgSettings'
import { setTarget, type TargetRow, type TargetSetting, targetVersions } from './targets'

const versionsOf = (call: Call, client: ClientRow) =>
  call.store.list(targetVersions, { client_id: client.id, kind: 'nutrition' })

export function goalStateOf(call: Call, client: ClientRow): NutritionGoalState {
  const today = clientLocalDate(client.timezone, call.now)
  const settings = settingsOf(call.store, client.org_id)
  const history = targetHistory(versionsOf(call, client), today).map(goalOf)
  // A removal is a version too and can be the one in force. Then current is null, and
  // removed_since says from which day there has been no goal.
  const inForce = history.find((version) => version.status === 'in_force')
  // The history runs from the latest start back. Filtering makes a new array, so reversing the
  // scheduled goals to have the soonest first leaves the history as it is.
  return {
    current: inForce && !inForce.removed ? inForce : null,
    scheduled: history.filter((version) => version.status === 'scheduled').reverse(),
    history,
    today,
    default_tolerance_pct: settings.nutritionDeviationThreshold,
    removed_since: inForce?.removed ? inForce.effective_date : null,
    carb_basis: settings.carbDisplayBasis,
  }
}

function goalOf({ status, ...version }: TargetRow & { status: TargetStatus }): NutritionGoal {
  // The tolerance is stored among the values and is taken out here to stand beside them. A version
  // without values yields a tolerance of null.
  const { tolerance_pct = null, ...values } = (version.values ?? {}) as Partial<NutritionTarget>
  const { id, level, mode, input, carb_basis, effective_date, source, created_at, changed_by_name } = version
  return {
    id,
    level,
    mode,
    input,
    carb_basis,
    values: version.values && (values as NutritionTarget),
    tolerance_pct,
    effective_date,
    status,
    removed: !parseNutritionGoal(version.values as NutritionTarget | null),
    source,
    created_at,
    changed_by_name,
  }
}

route('GET', '/clients/:id/nutrition-goal', (call) => goalStateOf(call, clientOf(call, call.params.id!)))

const amount = z.number().min(0).max(100_000).nullish()
const percent = z.number().min(0).max(100).nullish()

const goalBody = z.object({
  level: z.enum(TRACKING_LEVELS),
  mode: z.enum(['grams', 'percent']).default('grams'),
  calories: amount,
  protein: amount,
  carbs: amount,
  fats: amount,
  protein_pct: percent,
  carbs_pct: percent,
  fats_pct: percent,
  fiber: amount.transform((grams) => grams ?? null),
  effective_date: isoDay.nullish(),
  tolerance_pct: z.number().min(MIN_TOLERANCE_PCT).max(MAX_TOLERANCE_PCT).nullish(),
})

/** Sets the goal, from today on or from a later day. What was typed is kept beside the numbers that follow from it. */
route('POST', '/clients/:id/nutrition-goal', 'can_edit_nutrition', (call) => {
  const client = clientOf(call, call.params.id!)
  takeBackEarlier(call, targetVersions)
  // Read after takeBackEarlier, so the goal compared is the one in force once that step is done.
  refuseUnseen(call, goalStateOf(call, client).current?.id)
  return setNutritionGoal(call, client, call.body)
})

export function setNutritionGoal(call: Call, client: ClientRow, body: unknown): NutritionGoal {
  // Tolerance and start day come off first: what stays in typed is what the completeness check and
  // the calculation work on.
  const { effective_date, tolerance_pct = null, ...typed } = goalBody.parse(body)
  refuseIncomplete(typed)
  const today = clientLocalDate(client.timezone, call.now)
  // ISO days compare as text. Today is the client's day, which can differ from the server's.
  if (effective_date && effective_date < today)
    throw invalid('effective_date', 'The goal can start today at the earliest.')
  const carb_basis = settingsOf(call.store, client.org_id).carbDisplayBasis
  // Input keeps the numbers as typed, next to the values worked out from them: with fibre of 30 on
  // the US basis, carbs stay 230 here and become 200 in the values.
  const { level, mode, fiber: _, ...input } = typed
  const goal: TargetSetting = {
    kind: 'nutrition',
    values: { ...goalValuesOf(typed, carb_basis), tolerance_pct },
    source: 'goal_set',
    effective_date: effective_date ?? today,
    level,
    mode,
    input,
    carb_basis,
  }
  // After a lost response the same goal comes again: the history has it already.
  const versions = targetHistory(versionsOf(call, client), today)
  // Replaced and cancelled versions don't count, so a goal that was called off can be set again
  // for the same day.
  const known = versions.find(({ effective_date, status }) => {
    return effective_date === goal.effective_date && (status === 'in_force' || status === 'scheduled')
  })
  // Laying the new goal over the known version limits the comparison to the fields that are set
  // here; id and time of creation can't make a difference. The source does count, so the same
  // numbers brought by a phase are not taken for this goal.
  const made = known && isSameValue(known, { ...known, ...goal }) ? known : setTarget(call, client, goal)
  // Read back from the history, because the status is worked out there and not stored with the
  // goal.
  return goalStateOf(call, client).history.find((version) => version.id === made.id)!
}

function refuseIncomplete(typed: NutritionGoalWrite) {
  const { level, mode } = typed
  const macros = LEVEL_MACROS[level]
  const fields = macros.map((macro) => (mode === 'percent' ? (`${macro}_pct` as const) : macro))
  // Full macros in grams yield the calories by themselves. In percent the same level asks for the
  // calories as well, since shares need a total.
  const needed = level === 'full_macros' && mode === 'grams' ? fields : (['calories', ...fields] as const)
  // Zero counts as filled in here; whether it makes sense is decided below.
  const missing = needed.filter((field) => typed[field] == null)
  if (missing.length > 0) {
    throw invalid(missing[0]!, `Fill in ${missing.map((field) => field.replace('_pct', ' %')).join(', ')}.`)
  }
  if (needed.includes('calories' as never) && !typed.calories)
    throw invalid('calories', 'Calories must be more than 0.')
  if (level !== 'full_macros') return
  if (mode === 'grams') {
    // One or two of the macros may be zero, but not all three.
    if (!typed.protein && !typed.carbs && !typed.fats) throw invalid('protein', 'The goal must be more than 0.')
    return
  }
  const sum = typed.protein_pct! + typed.carbs_pct! + typed.fats_pct!
  // The leeway is for decimals: three times 33.333 makes 99.999 and passes, while 30 + 40 + 25 is
  // refused with 95% in the message.
  if (Math.abs(sum - 100) > 0.01) {
    throw invalid('protein_pct', `The three add up to ${toTenth(sum)}%. They must add up to 100%.`)
  }
}

/** From today on there is no goal, and none to come but what a phase brings along. */
route('DELETE', '/clients/:id/nutrition-goal', 'can_edit_nutrition', (call) => {
  const client = clientOf(call, call.params.id!)
  const { current, today } = goalStateOf(call, client)
  // The rows are read once more because the goal state leaves out phase_id, which tells a phase's
  // goal from one set by hand. Cancelled versions are marked, not deleted, and so remain in the
  // history.
  for (const { id, status, phase_id } of targetHistory(versionsOf(call, client), today))
    if (status === 'scheduled' && !phase_id) call.store.update(targetVersions, id, { overruled: 'cancelled' })
  // Without a goal in force there is nothing to end, so a second removal adds no further version.
  if (current) setTarget(call, client, { kind: 'nutrition', values: null, source: 'goal_removed' })
  return null
})
