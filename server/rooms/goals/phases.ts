import type { CoachingPhase } from '@/lib/goals/phases'
import { collection, type Stored } from '../../store'

export type CoachingPhaseRow = Stored<CoachingPhase> & { client_id: string }

export const coachingPhases = collection<CoachingPhaseRow>('coaching_phases', {
  org: 'org_id',
  client: 'client_id',
  day: 'start_date',
  label: 'Phase',
})
