import { VITAL_DEFINITIONS } from '@/data/goals/vitals'
import { formatInt } from '@/lib/base/formats'
import { goalValuesOf } from '@/lib/client-nutrition/nutritionGoal'
import type { CarbDisplayBasis } from '@/lib/settings/orgSettings'
import { formatVitalRange } from './coreVitals'
import type { RangeKind } from './newPhase'
import type { PhaseChanges } from './phaseChanges'
import { type CoachingPhase, plannedChangesOf } from './phases'
import { cardioTargetSummary } from './targetTexts'

const MATERIAL: Partial<Record<keyof PhaseChanges, string>> = {
  nutrition_plan_id: 'its nutrition plan',
  program_template_id: 'its program',
  client_plan_id: 'its program',
} satisfies Record<Exclude<keyof PhaseChanges, RangeKind | 'nutrition_goal' | 'cardio' | 'run'>, string>

/** "1,694 kcal, 12-15k steps and its program stay in force." Nothing where deleting the phase takes back all of it. */
export function staysText(phase: CoachingPhase, basis: CarbDisplayBasis): string | null {
  const { nutrition_goal, cardio, ...changes } = plannedChangesOf(phase)
  const textOf = (key: keyof PhaseChanges) => {
    if (key === 'nutrition_goal') {
      const { calories } = goalValuesOf({ ...nutrition_goal!, mode: 'grams' }, basis)
      return calories ? `${formatInt(calories)} kcal` : 'its nutrition goal'
    }
    if (key === 'cardio') return cardioTargetSummary(cardio) ?? 'no cardio target'
    const vital = VITAL_DEFINITIONS.find((one) => one.key === `sys-${key}`)
    if (!vital) return MATERIAL[key]!
    const { min, max } = changes[key as RangeKind]!
    return min === null && max === null ? `no ${vital.label.toLowerCase()} target` : formatVitalRange(vital, min, max)
  }
  return sentence((phase.stays ?? []).map(textOf), 'in force')
}

/** "Its program and nutrition goal go with it." Nothing where it has brought neither. */
export function goesText({ goes = [] }: CoachingPhase): string | null {
  const parts = [
    ...(goes.includes('program_template_id') ? ['program'] : []),
    ...(goes.includes('nutrition_goal') ? ['nutrition goal'] : []),
  ]
  return parts.length > 0 ? `Its ${parts.join(' and ')} ${parts.length > 1 ? 'go' : 'goes'} with it.` : null
}

/** What doesn't move with the phase's first day: "Its program stays as it is." */
export const staysBehindText = ({ stays = [] }: CoachingPhase) =>
  sentence([...new Set(stays.flatMap((key) => MATERIAL[key] ?? []))], 'as before')

function sentence(parts: string[], how: string): string | null {
  const last = parts.at(-1)
  if (!last) return null
  const all = parts.length > 1 ? `${parts.slice(0, -1).join(', ')} and ${last}` : last
  // Amounts are many: "12-15k steps stay".
  const isOne = parts.length === 1 && /^(its|no) /.test(last)
  return `${all.charAt(0).toUpperCase()}${all.slice(1)} ${isOne ? 'stays' : 'stay'} ${how}.`
}
