import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'

export type PhaseStatus = 'projected' | 'active' | 'completed'

/** A typed block of a client's coaching. One at most is active. */
export interface CoachingPhase {
  id: string
  org_id: string
  phase_type: string
  /** Shown in place of the type's label. */
  custom_label: string | null
  notes: string | null
  goal: string | null
  planned_weeks: number | null
  status: PhaseStatus
  start_date: IsoDay
  end_date: IsoDay | null
  /** Changes planned for the phase's start, as `planned_changes`. */
  target_json: Record<string, unknown> | null
}

export const PHASE_TYPES = [
  { value: 'fat_loss', label: 'Fat Loss' },
  { value: 'gaining', label: 'Gaining' },
  { value: 'maintenance', label: 'Maintenance' },
  { value: 'health', label: 'Health' },
  { value: 'contest_prep', label: 'Contest Prep' },
  { value: 'reverse_diet', label: 'Reverse Diet' },
  { value: 'custom', label: 'Custom' },
] as const

/** The label of a phase type; unknown ones are shown as they are. */
export const phaseTypeLabel = (type: string): string => PHASE_TYPES.find(({ value }) => value === type)?.label ?? type

export const phaseLabel = (phase: Pick<CoachingPhase, 'custom_label' | 'phase_type'>) =>
  phase.custom_label || phaseTypeLabel(phase.phase_type)

/** The last day of a phase, as set or as planned; none while a running phase is open. */
export function phaseEndDate(
  phase: Pick<CoachingPhase, 'start_date' | 'end_date' | 'planned_weeks' | 'status'>,
): IsoDay | null {
  if (phase.end_date) return phase.end_date
  if (phase.planned_weeks) return shiftIsoDate(phase.start_date, phase.planned_weeks * 7 - 1)
  return phase.status === 'projected' ? phase.start_date : null
}
