import type { ChangeSince } from '@/lib/base/objects'
import type { EditorPhase } from '@/lib/program/editor'
import { phaseLength } from './plans'
import type { ClientPlanPhase } from './records'

/** A stored phase as editors and calendars show it. Its length is told in weeks, however it is stored. */
export const editorPhaseOfPlan = (phase: ClientPlanPhase): EditorPhase => ({
  id: phase.id,
  name: phase.name,
  durationWeeks: phaseLength(phase),
  notes: phase.notes ?? '',
})

export type PhaseChange = ChangeSince<Pick<EditorPhase, 'name' | 'durationWeeks'>>

export const phaseChangeBody = ({ name, durationWeeks, was }: PhaseChange): ChangeSince<ClientPlanPhase> => ({
  ...(name !== undefined && { name: name.trim() }),
  // A phase stored in days would else become that many days long.
  ...(durationWeeks !== undefined && { duration_value: durationWeeks, duration_type: 'weeks' }),
  was: { name: was?.name },
})
