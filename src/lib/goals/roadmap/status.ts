import { DEFAULT_TOLERANCE_PCT, macroStatus } from '@/lib/nutrition/macroStatus'

/** How a week's value stands against its target; null where there is nothing to judge. */
export type TargetStatus = 'good' | 'warn' | 'bad' | null

type Value = number | null | undefined

const MACRO_STATUS = { on: 'good', near: 'warn', off: 'bad' } as const
/** The share of the target from which a shortfall is only a warning. */
const NEARLY = { steps: 0.9, cardio: 0.8 }

export function weekTargetStatus(
  kind: 'calories' | 'macro' | 'protein' | 'steps' | 'cardio',
  actual: Value,
  target: Value,
  tolerancePct = DEFAULT_TOLERANCE_PCT,
): TargetStatus {
  if (actual == null || !target) return null
  if (kind === 'steps' || kind === 'cardio') {
    if (actual >= target) return 'good'
    return actual >= NEARLY[kind] * target ? 'warn' : 'bad'
  }
  const status = macroStatus(actual, target, tolerancePct, { downOnly: kind === 'protein' })
  return status && MACRO_STATUS[status]
}

export function weekWorkoutsStatus(done: Value, planned: Value): TargetStatus {
  if (done == null || !planned) return null
  if (done >= planned) return 'good'
  return done === planned - 1 ? 'warn' : 'bad'
}

/** Which way the weight is to go in a phase of each type. */
const WANTED_TREND: Record<string, 1 | -1> = { fat_loss: -1, contest_prep: -1, gaining: 1, reverse_diet: 1 }

export function weightTrendStatus(changeKg: Value, phaseType: string): TargetStatus {
  const wanted = WANTED_TREND[phaseType]
  if (!changeKg || !wanted) return null
  return Math.sign(changeKg) === wanted ? 'good' : 'bad'
}
