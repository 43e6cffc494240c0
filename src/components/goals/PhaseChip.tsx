import type { ComponentProps } from 'react'
import { phaseTypeColor } from '@/lib/goals/phaseColors'
import { type CoachingPhase, phaseLabel } from '@/lib/goals/phases'
import { PhaseDot } from './PhaseDot'

/** The running phase in a client's header; a click is for seeing and changing the phases. */
export function PhaseChip({ phase, ...props }: { phase: CoachingPhase | null } & ComponentProps<'button'>) {
  return (
    <button
      type="button"
      className="finger-margin relative flex min-h-7 max-w-full items-center gap-1.5 rounded-full border border-border bg-card px-2.5 text-xs transition-colors hover:bg-accent"
      {...props}
    >
      <PhaseDot color={phase ? phaseTypeColor(phase.phase_type) : undefined} />
      <span className="wrap-anywhere min-w-0 text-left">{phase ? phaseLabel(phase) : 'No Phase'}</span>
    </button>
  )
}
