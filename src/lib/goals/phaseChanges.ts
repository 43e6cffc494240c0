import type { TrackingLevel } from '@/lib/client-nutrition/energy'
import type { ProgramRun } from '@/lib/program/run'
import type { CardioTarget, TargetRange } from '@/lib/training-log/statistics'

/** The nutrition goal that a phase begins with. Carbohydrate is as typed, on the organisation's display basis. */
export interface PhaseNutritionGoal {
  level: TrackingLevel
  calories?: number | null
  protein?: number | null
  carbs?: number | null
  fats?: number | null
  fiber: number | null
}

/** What changes when a phase starts. A missing key stays as it is. */
export interface PhaseChanges {
  nutrition_goal?: PhaseNutritionGoal
  steps?: TargetRange
  water?: TargetRange
  sleep?: TargetRange
  cardio?: CardioTarget
  /** One of the client's nutrition plans. */
  nutrition_plan_id?: string
  /** A program of the library, with its run settings when it has no calendar of its own. */
  program_template_id?: string
  run?: ProgramRun
  /** One of the client's own programs, in place of one from the library. */
  client_plan_id?: string
}

/** The choice that leaves something as it is. It is never stored. */
export const KEEP_CURRENT = 'keep'

export const hasChanges = (changes: PhaseChanges | null | undefined) => Object.keys(changes ?? {}).length > 0

/** Whether the chosen library program knows when to run. */
export function isPhaseRunComplete({ program_template_id, run }: PhaseChanges): boolean {
  if (!program_template_id || !run) return true
  return run.run_mode === 'in_order' ? (run.sessions_per_week ?? 0) >= 1 : run.days.length > 0
}

/** The kinds of change that a roadmap card names. */
export function plannedChangesText(changes: PhaseChanges): string {
  const parts = [
    changes.nutrition_plan_id && 'nutrition plan',
    (changes.program_template_id || changes.client_plan_id) && 'program',
    changes.steps && 'step target',
    changes.cardio && 'cardio target',
  ]
  return parts.filter(Boolean).join(', ')
}
