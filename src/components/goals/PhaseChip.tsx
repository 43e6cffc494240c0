/*
 * Draws a button with the colour and name of a phase, or "No Phase" for null, and adds the start
 * text only while the phase has not begun. It has no state and no click handler of its own; the
 * host passes one along with the other button props.
 */
import type { ComponentProps } from 'react'
import type { IsoDay } from '@/lib/base/dates'
import { phaseTypeColor } from '@/lib/goals/phaseColors'
import { type CoachingPhase, hasBegun, phaseLabel, phaseStartText } from '@/lib/goals/phases'
import { PhaseDot } from './PhaseDot'

/**
 * The host's button props are spread last, so a className given there replaces the chip's classes
 * instead of adding to them.
 */
interface PhaseChipProps extends ComponentProps<'button'> {
  phase: CoachingPhase | null
  today: IsoDay
}

/** The active phase in a client's header; a click is for seeing and changing the phases. */
export function PhaseChip({ phase, today, ...props }: PhaseChipProps) {
  return (
    <button
      type="button"
      className="finger-margin relative flex min-h-7 max-w-full items-center gap-1.5 rounded-full border border-border bg-card px-2.5 text-xs transition-colors hover:bg-accent"
      {...props}
    >
      <PhaseDot color={phase ? phaseTypeColor(phase.phase_type) : undefined} />
      <span className="wrap-anywhere min-w-0 text-left">{phase ? phaseLabel(phase) : 'No Phase'}</span>
      {phase && !hasBegun(phase, today) && (
        <span className="shrink-0 text-muted-foreground">{phaseStartText(phase, today)}</span>
      )}
    </button>
  )
}
