/*
 * Defines what a coaching phase may change for a client, checks those changes, and switches plan
 * and program over when the phase begins. The checks come in two layers: the schema judges the
 * form, and checkChanges judges rights and whether plans and programs can still be used. The
 * lookups are repeated at the switch, because a phase may be planned long before it begins. It can
 * also tell which changes of a phase are in force now, going by the target versions and the
 * client's main plans.
 */
import { z } from 'zod'
import { clientLocalDate } from '@/lib/base/clientDates'
import { TRACKING_LEVELS } from '@/lib/client-nutrition/energy'
import { hasChanges, isPhaseRunComplete, type PhaseChanges, type PhaseNutritionGoal } from '@/lib/goals/phaseChanges'
import { plannedChangesOf } from '@/lib/goals/phases'
import type { CardioTarget, TargetKind, TargetRange } from '@/lib/training-log/statistics'
import { clientOf } from '../../access'
import type { ClientRow } from '../../accounts'
import type { Call } from '../../app'
import { targetHistory } from '../../engines/days'
import { invalid, Refusal } from '../../errors'
import type { EveryKeyOf } from '../../fields'
import { clientNutritionPlans, makeMainPlan } from '../client-nutrition'
import { electMainPlan, makeMain } from '../client-training/mainPlan'
import { endBefore } from '../client-training/plans'
import { clientPlans } from '../client-training/records'
import { runSettings } from '../client-training/running'
import { assignProgram } from '../program/assign'
import { programs } from '../program/records'
import type { CoachingPhaseRow } from './phases'
import { type Planner, targetVersions } from './targets'

const amount = z.number().min(0).max(1_000_000).nullable()

/**
 * A missing bound leaves that side open, and equal bounds are a range of one value.
 */
const isRising = ({ min, max }: TargetRange) => min === null || max === null || min <= max
const range = z.object({ min: amount, max: amount }).refine(isRising, 'The lower number comes first.')

/**
 * 10,080 is the number of minutes in a week, 7 × 24 × 60.
 */
const weekMinutes = z.number().int().min(0).max(10_080).nullable()
const cardio = z
  .object({
    minutes_per_week: weekMinutes,
    minutes_max_per_week: weekMinutes.default(null),
    sessions_per_week: z.number().int().min(0).max(100).nullable(),
  } satisfies EveryKeyOf<CardioTarget>)
  .refine(
    ({ minutes_per_week: min, minutes_max_per_week: max }) => isRising({ min, max }),
    'The lower number comes first.',
  )

const id = z.string().min(1).max(200)

/**
 * All changes are optional, and a key that is left out means that the phase does not touch that
 * part. Run is no change of its own: it says how the program from the template is to be followed.
 */
export const phaseChangesSchema = z
  .object({
    nutrition_goal: z.object({
      level: z.enum(TRACKING_LEVELS),
      calories: amount.optional(),
      protein: amount.optional(),
      carbs: amount.optional(),
      fats: amount.optional(),
      fiber: amount,
    } satisfies EveryKeyOf<PhaseNutritionGoal>),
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
  } satisfies EveryKeyOf<PhaseChanges>)
  .partial()

/** Refuses changes that the caller may not make. */
export function checkRights(call: Call, client: ClientRow, changes: PhaseChanges) {
  const { nutrition_goal, nutrition_plan_id, program_template_id, client_plan_id } = changes
  // Called for the refusal alone; the client it returns is not used. The other targets, such as
  // steps or sleep, ask for no further right here.
  if (nutrition_goal || nutrition_plan_id) clientOf(call, client.id, 'can_edit_nutrition')
  if (program_template_id || client_plan_id) clientOf(call, client.id, 'can_edit_training')
}

/** Also plans and programs that are not there for this client any more. */
export function checkChanges(call: Call, client: ClientRow, changes: PhaseChanges) {
  // Rights come first, then what the changes show by themselves, then what has to be looked up in
  // the store. The lookups refuse by throwing, and their results are not kept.
  checkRights(call, client, changes)
  const { nutrition_goal, nutrition_plan_id, program_template_id, client_plan_id } = changes
  if (nutrition_goal) checkGoal(nutrition_goal)
  if (!isPhaseRunComplete(changes)) {
    const isInOrder = changes.run?.run_mode === 'in_order'
    throw invalid('run', isInOrder ? 'Enter how many workouts a week.' : 'Pick at least one day, or choose In order.')
  }
  if (nutrition_plan_id) nutritionPlanOf(call, client, nutrition_plan_id)
  if (client_plan_id) programOf(call, client, client_plan_id)
  if (program_template_id) templateOf(call, client, program_template_id)
}

/**
 * Full macros do without calories, which follow from the three amounts.
 */
const NEEDED = {
  calories: ['calories'],
  calories_protein: ['calories', 'protein'],
  full_macros: ['protein', 'carbs', 'fats'],
} as const

function checkGoal(goal: PhaseNutritionGoal) {
  // Zero passes as given; the next check refuses it for the calories of the two simpler levels.
  const missing = NEEDED[goal.level].filter((field) => goal[field] == null)
  if (missing.length > 0) throw invalid('nutrition_goal', `The nutrition goal needs ${missing.join(', ')}.`)
  if (goal.level !== 'full_macros' && !goal.calories) {
    throw invalid('nutrition_goal', 'Nutrition goal: calories must be more than 0.')
  }
}

function nutritionPlanOf({ store }: Planner, client: ClientRow, planId: string) {
  const plan = store.get(clientNutritionPlans, planId)
  // A plan that is gone, belongs to another client, is inactive or is an override gets the same
  // refusal, so the caller doesn't learn which of these it was.
  const isOffered = plan?.client_id === client.id && plan.status === 'active' && plan.plan_category !== 'override'
  if (!isOffered) {
    const message = 'The planned nutrition plan is no longer active. Pick another or Keep current.'
    throw invalid('nutrition_plan_id', message)
  }
  return plan
}

function programOf({ store, now }: Planner, client: ClientRow, planId: string) {
  const plan = store.get(clientPlans, planId)
  // A program that ends today still runs, by the client's calendar, and so does one without an
  // end.
  const isRunning = plan && (!plan.end_date || plan.end_date >= clientLocalDate(client.timezone, now))
  if (plan?.client_id !== client.id || !isRunning) {
    throw invalid('client_plan_id', 'The planned program is no longer active. Pick another or Keep current.')
  }
  return plan
}

function templateOf({ store }: Planner, client: ClientRow, programId: string) {
  const program = store.get(programs, programId)
  // The library is that of the client's organization: a template of another one is refused like
  // one that is gone.
  if (program?.org_id !== client.org_id) {
    throw invalid(
      'program_template_id',
      'The planned program is no longer in the library. Pick another or Keep current.',
    )
  }
  return program
}

/** Of what a phase has changed: what is in force now. */
export function stillInForce(call: Planner, client: ClientRow, phase: CoachingPhaseRow): (keyof PhaseChanges)[] {
  const { store, now } = call
  const today = clientLocalDate(client.timezone, now)
  const changes = plannedChangesOf(phase)
  // A switch_id counts as begun too, even when start_date still lies ahead.
  const hasBegun = phase.start_date <= today || phase.switch_id
  if (phase.status === 'projected' || !hasBegun || !hasChanges(changes)) return []
  const isInForce = (kind: TargetKind) => {
    const versions = targetHistory(store.list(targetVersions, { client_id: client.id, kind }), today)
    // The version in force has to carry this phase's id. If someone has since set the same numbers
    // by hand, the target no longer counts as the phase's.
    return versions.some(({ status, phase_id }) => status === 'in_force' && phase_id === phase.id)
  }
  const { nutrition_plan_id, program_template_id, client_plan_id } = changes
  const main = { client_id: client.id, is_main: true }
  // Functions, so that the store is asked just about the changes that the phase names. The type
  // demands an entry for every kind of change but run, which has no state of its own to look up.
  const stays: Record<Exclude<keyof PhaseChanges, 'run'>, () => unknown> = {
    nutrition_goal: () => isInForce('nutrition'),
    steps: () => isInForce('steps'),
    water: () => isInForce('water'),
    sleep: () => isInForce('sleep'),
    cardio: () => isInForce('cardio'),
    nutrition_plan_id: () => store.count(clientNutritionPlans, { ...main, id: nutrition_plan_id! }),
    // The client follows a copy made from the template, so it is found by the template it came
    // from, not by its own id.
    program_template_id: () => store.count(clientPlans, { ...main, source_program_template_id: program_template_id! }),
    client_plan_id: () => store.count(clientPlans, { ...main, id: client_plan_id! }),
  }
  // Some checks give a count and some a boolean; zero and false both drop the key.
  return (Object.keys(stays) as (keyof typeof stays)[]).filter((key) => changes[key] && stays[key]())
}

/** On the phase's first day the plan and program that it names become the ones to follow. */
export function switchMaterial(call: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  // A refusal goes straight through to the caller, so a nutrition plan that is gone also keeps the
  // program from being switched.
  for (const step of [switchNutritionPlan, switchProgram]) step(call, client, phase)
}

/** What a phase was to bring and no longer could. */
export type Lacking = 'program' | 'nutrition plan'

/** The same for a phase that begins by itself: what is no longer there is left out, and holds up nothing else. */
export function switchWhatIsThere(call: Planner, client: ClientRow, phase: CoachingPhaseRow): Lacking[] {
  const steps: [Lacking, typeof switchProgram][] = [
    ['nutrition plan', switchNutritionPlan],
    ['program', switchProgram],
  ]
  return steps.flatMap(([what, step]) => {
    try {
      // Each step has a transaction of its own: one that is refused halfway leaves nothing behind,
      // and the other still takes effect.
      call.store.transaction(() => step(call, client, phase))
      return []
    } catch (error) {
      // A refusal means that the plan or program can't be used any more, and it is reported by
      // name, such as "program". Other errors are real failures and go on up.
      if (!(error instanceof Refusal)) throw error
      return what
    }
  })
}

function switchNutritionPlan(call: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  const { nutrition_plan_id } = plannedChangesOf(phase)
  if (nutrition_plan_id) makeMainPlan(call.store, nutritionPlanOf(call, client, nutrition_plan_id))
}

function switchProgram(call: Planner, client: ClientRow, phase: CoachingPhaseRow) {
  const { store } = call
  const { client_plan_id, program_template_id, run } = plannedChangesOf(phase)
  // This program is with the client already, so it is made the main one without being assigned
  // anew.
  if (client_plan_id) makeMain(store, programOf(call, client, client_plan_id))
  if (!program_template_id) return
  const program = templateOf(call, client, program_template_id)
  // The order matters from here on: the main plan is settled and read as former before the new
  // program is assigned, so that the newcomer can't be mistaken for it.
  electMainPlan(store, client.id, call.now)
  const [former] = store.list(clientPlans, { client_id: client.id, is_main: true })
  const { start_date } = phase
  const given = assignProgram(call, program, client, { start_date, ...run })
  // The former plan is ended with the phase's first day as the limit, the same day on which the
  // new program starts. Without a former plan there is nothing to end.
  if (former) endBefore(call, former, start_date)
  makeMain(store, store.must(clientPlans, given.client_plan_id))
}
