import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { TRACKING_LEVELS } from '@/lib/client-nutrition/energy'
import { goalValuesOf } from '@/lib/client-nutrition/nutritionGoal'
import { effectiveCoreVitals } from '@/lib/goals/coreVitals'
import { isPhaseRunComplete, type PhaseChanges, type PhaseNutritionGoal } from '@/lib/goals/phaseChanges'
import { plannedChangesOf } from '@/lib/goals/phases'
import type { CardioTarget, TargetKind, TargetRange } from '@/lib/training-log/statistics'
import { clientOf } from '../../access'
import { type ClientRow, clients } from '../../accounts'
import type { Call } from '../../app'
import { targetDays } from '../../engines/days'
import { invalid, Refusal } from '../../errors'
import { clientNutritionPlans, makeMainPlan } from '../client-nutrition'
import { electMainPlan, makeMain } from '../client-training/mainPlan'
import { endPlan } from '../client-training/plans'
import { clientPlans } from '../client-training/records'
import { runSettings } from '../client-training/running'
import { assignProgram } from '../program/assign'
import { programs } from '../program/records'
import { settingsOf } from '../settings/orgSettings'
import type { CoachingPhaseRow } from './phases'
import { type Planner, setTarget, targetsOf, targetVersions } from './targets'

const amount = z.number().min(0).max(1_000_000).nullable()

const isRising = ({ min, max }: TargetRange) => min === null || max === null || min <= max
const range = z.object({ min: amount, max: amount }).refine(isRising, 'The lower number comes first.')

const weekMinutes = z.number().int().min(0).max(10_080).nullable()
const cardio = z
  .object({
    minutes_per_week: weekMinutes,
    minutes_max_per_week: weekMinutes.default(null),
    sessions_per_week: z.number().int().min(0).max(100).nullable(),
  })
  .refine(
    ({ minutes_per_week: min, minutes_max_per_week: max }) => isRising({ min, max }),
    'The lower number comes first.',
  )

const id = z.string().min(1).max(200)

export const phaseChangesSchema = z
  .object({
    nutrition_goal: z.object({
      level: z.enum(TRACKING_LEVELS),
      calories: amount.optional(),
      protein: amount.optional(),
      carbs: amount.optional(),
      fats: amount.optional(),
      fiber: amount,
    }),
    steps: range,
    water: range,
    sleep: range,
    cardio,
    nutrition_plan_id: id,
    program_template_id: id,
    run: runSettings.required({ run_mode: true }).extend({
      days: z.array(z.number().int().min(0).max(6)).max(7).default([]),
      progression_basis: z.enum(['week', 'cycle']).default('week'),
    }),
    client_plan_id: id,
  })
  .partial()

const VITALS = { steps: 'sys-steps', water: 'sys-water', sleep: 'sys-sleep' } as const
type VitalKind = keyof typeof VITALS

/** Refuses changes that the caller may not make, and plans and programs that are not there for this client any more. */
export function checkChanges(call: Call, client: ClientRow, changes: PhaseChanges) {
  const { nutrition_goal, nutrition_plan_id, program_template_id, client_plan_id } = changes
  if (nutrition_goal || nutrition_plan_id) clientOf(call, client.id, 'can_edit_nutrition')
  if (program_template_id || client_plan_id) clientOf(call, client.id, 'can_edit_training')
  if (nutrition_goal) checkGoal(nutrition_goal)
  if (!isPhaseRunComplete(changes)) {
    const isInOrder = changes.run?.run_mode === 'in_order'
    throw invalid('run', isInOrder ? 'Enter how many workouts a week.' : 'Pick at least one day, or choose In order.')
  }
  if (nutrition_plan_id) nutritionPlanOf(call, client, nutrition_plan_id)
  if (client_plan_id) programOf(call, client, client_plan_id)
  if (program_template_id) templateOf(call, client, program_template_id)
}

const NEEDED = {
  calories: ['calories'],
  calories_protein: ['calories', 'protein'],
  full_macros: ['protein', 'carbs', 'fats'],
} as const

function checkGoal(goal: PhaseNutritionGoal) {
  const missing = NEEDED[goal.level].filter((field) => goal[field] == null)
  if (missing.length > 0) throw invalid('nutrition_goal', `The nutrition goal needs ${missing.join(', ')}.`)
  if (goal.level !== 'full_macros' && !goal.calories) {
    throw invalid('nutrition_goal', 'Nutrition goal: calories must be more than 0.')
  }
}

function nutritionPlanOf({ store }: Planner, client: ClientRow, planId: string) {
  const plan = store.get(clientNutritionPlans, planId)
  const isOffered = plan?.client_id === client.id && plan.status === 'active' && plan.plan_category !== 'override'
  if (!isOffered) {
    const message = 'The planned nutrition plan is no longer active. Pick another or Keep current.'
    throw invalid('nutrition_plan_id', message)
  }
  return plan
}

function programOf({ store, now }: Planner, client: ClientRow, planId: string) {
  const plan = store.get(clientPlans, planId)
  const isRunning = plan && (!plan.end_date || plan.end_date >= clientLocalDate(client.timezone, now))
  if (plan?.client_id !== client.id || !isRunning) {
    throw invalid('client_plan_id', 'The planned program is no longer active. Pick another or Keep current.')
  }
  return plan
}

function templateOf({ store }: Planner, client: ClientRow, programId: string) {
  const program = store.get(programs, programId)
  if (program?.org_id !== client.org_id) {
    throw invalid(
      'program_template_id',
      'The planned program is no longer in the library. Pick another or Keep current.',
    )
  }
  return program
}

/** Enters what the phase changes into the history of the client's targets, from its first day on. */
export function scheduleTargets(call: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  const { nutrition_goal, steps, water, sleep, cardio } = plannedChangesOf(phase)
  const today = clientLocalDate(client.timezone, call.now)
  const enter = (kind: TargetKind, target: Omit<Parameters<typeof setTarget>[2], 'kind' | 'source'>) => {
    // A phase that is dated back also holds over what was set since.
    for (const version of call.store.list(targetVersions, { client_id: client.id, kind })) {
      const isSince = version.effective_date > phase.start_date && version.effective_date <= today
      if (isSince && version.source !== 'initial') call.store.update(targetVersions, version.id, { overruled: 'past' })
    }
    const since = { effective_date: phase.start_date, phase_id: phase.id, source: 'phase_activation' }
    setTarget(call, client, { kind, ...since, ...target })
  }
  if (steps) enter('steps', { values: rangeOrNone(steps) })
  if (water) enter('water', { values: rangeOrNone(water) })
  if (sleep) enter('sleep', { values: rangeOrNone(sleep) })
  if (cardio) enter('cardio', { values: Object.values(cardio).some((value) => value !== null) ? cardio : null })
  if (nutrition_goal) enter('nutrition', goalVersion(call, client, phase, nutrition_goal))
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

/** On the phase's first day the client's record follows, and the plan and program become the ones to follow. */
export function switchRecords(call: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  for (const step of [switchTargets, switchNutritionPlan, switchProgram]) step(call, client, phase)
}

/** The same for a phase that begins by itself: what is no longer there is left out, and holds up nothing else. */
export function switchWhatIsThere(call: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  for (const step of [switchTargets, switchNutritionPlan, switchProgram]) {
    try {
      call.store.transaction(() => step(call, client, phase))
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
    }
  }
}

function switchTargets({ store }: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  const changes = plannedChangesOf(phase)
  const kinds = (Object.keys(VITALS) as VitalKind[]).filter((kind) => changes[kind])
  const record: Partial<ClientRow> = changes.cardio ? cardioFields(changes.cardio) : {}
  if (kinds.length > 0) {
    const vitals = effectiveCoreVitals(client.core_vitals_json, settingsOf(store, client.org_id).coreVitals)
    for (const kind of kinds) {
      const [key, target] = [VITALS[kind], rangeOrNone(changes[kind]!)]
      const others = vitals.enabled.filter((one) => one !== key)
      vitals.enabled = target ? [...others, key] : others
      if (target) vitals.targets = { ...vitals.targets, [key]: target }
    }
    record.core_vitals_json = vitals
  }
  if (Object.keys(record).length > 0) store.update(clients, client.id, record)
}

const cardioFields = (target: CardioTarget) => ({
  cardio_target_minutes_per_week: target.minutes_per_week,
  cardio_target_minutes_max_per_week: target.minutes_max_per_week,
  cardio_target_sessions_per_week: target.sessions_per_week,
})

function switchNutritionPlan(call: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  const { nutrition_plan_id } = plannedChangesOf(phase)
  if (nutrition_plan_id) makeMainPlan(call.store, nutritionPlanOf(call, client, nutrition_plan_id))
}

function switchProgram(call: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  const { store } = call
  const { client_plan_id, program_template_id, run } = plannedChangesOf(phase)
  if (client_plan_id) makeMain(store, programOf(call, client, client_plan_id))
  if (!program_template_id) return
  const program = templateOf(call, client, program_template_id)
  electMainPlan(store, client.id, call.now)
  const [former] = store.list(clientPlans, { client_id: client.id, is_main: true })
  const { start_date } = phase
  const given = assignProgram(call, program, client, { start_date, ...run })
  const dayBefore = shiftIsoDate(start_date, -1)
  const isRunning = former && (!former.end_date || former.end_date > dayBefore)
  if (isRunning) {
    const hasBegun = !former.start_date || former.start_date <= dayBefore
    endPlan(call, former, hasBegun ? dayBefore : former.start_date!)
  }
  makeMain(store, store.must(clientPlans, given.client_plan_id))
}
