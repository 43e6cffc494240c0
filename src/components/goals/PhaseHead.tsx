/*
 * Chooses between three views from two phases: the running one with its name, weeks and goal, the
 * planned one with its start day, or a plain offer to start one. A running phase always wins, and
 * planned is then not shown. The component changes nothing itself, as its buttons only call the
 * host's handlers.
 */
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Hint } from '@/components/ui/Tooltip'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { usePhoneLayout } from '@/hooks/layout'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { phaseTypeColor } from '@/lib/goals/phaseColors'
import {
  BEGINS_BY_HAND,
  type CoachingPhase,
  hasBegun,
  phaseLabel,
  phaseStartText,
  phaseTypeLabel,
  phaseWeekPosition,
} from '@/lib/goals/phases'
import { PhaseDot } from './PhaseDot'

interface PhaseHeadProps {
  clientId: string
  /**
   * Null leads to the planned phase or the offer to start one.
   */
  phase: CoachingPhase | null
  /** The next one to come. */
  planned: CoachingPhase | null
  /**
   * Called by "Change" for a running phase, and by "Phases" when there is only a planned one.
   */
  onChangePhase: () => void
  /**
   * Offered only when there is neither a running nor a planned phase.
   */
  onStartPhase: () => void
  /**
   * Reachable only while there is a running phase, since the short view has no such button.
   */
  onTimeline: () => void
}

/** The running phase at the top of the card, or how to get one. */
export function PhaseHead({ clientId, phase, planned, onChangePhase, onStartPhase, onTimeline }: PhaseHeadProps) {
  const isPhone = usePhoneLayout()
  const today = useClientToday(clientId)
  // Stays below the hooks, which must run in the same order in every render, whether there is a
  // phase or not.
  if (!phase) {
    return (
      <div className="flex flex-wrap items-center gap-2 text-dense text-muted-foreground">
        <PhaseDot />
        <span className="wrap-anywhere min-w-0 flex-1">
          {planned ? (
            <>
              Planned: <span className="font-medium text-foreground">{phaseLabel(planned)}</span> · starts{' '}
              {formatMonthDay(planned.start_date)}. {BEGINS_BY_HAND}
            </>
          ) : (
            'No phase · optional'
          )}
        </span>
        <Button variant="outline" size="sm" onClick={planned ? onChangePhase : onStartPhase}>
          {planned ? 'Phases' : 'Start a phase'}
        </Button>
      </div>
    )
  }

  // Worked out for every phase but shown only if it has begun and has a planned length: position 3
  // of 8 weeks reads "Week 3 of 8". Null or 0 planned weeks gives no badge.
  const week = phaseWeekPosition(phase, today).n
  const buttons = (
    <>
      <Button variant="outline" size={isPhone ? 'default' : 'sm'} onClick={onChangePhase}>
        Change
      </Button>
      <Hint text="Phase history and timeline">
        <Button variant="outline" size={isPhone ? 'default' : 'sm'} onClick={onTimeline}>
          Timeline
        </Button>
      </Hint>
    </>
  )
  // The type gets a badge of its own only when the phase has a custom label.
  return (
    <div className="flex flex-wrap items-start gap-x-3 gap-y-2.5">
      <div className="min-w-0 flex-1">
        <div className="flex min-h-8 flex-wrap items-center gap-x-2 gap-y-1 text-dense touch:min-h-11 phone:min-h-0">
          <span className="flex min-w-0 items-baseline gap-2">
            <PhaseDot color={phaseTypeColor(phase.phase_type)} />
            <span className="wrap-anywhere min-w-0 font-semibold text-sm">{phaseLabel(phase)}</span>
          </span>
          {phase.custom_label && <Badge>{phaseTypeLabel(phase.phase_type)}</Badge>}
          <span className="text-muted-foreground text-xs">{phaseStartText(phase, today)}</span>
          {phase.planned_weeks && hasBegun(phase, today) ? (
            <Badge variant="info">
              Week {week} of {phase.planned_weeks}
            </Badge>
          ) : null}
        </div>
        {phase.goal && <p className="wrap-anywhere mt-1 text-muted-foreground text-xs">{phase.goal}</p>}
      </div>
      <div className="flex shrink-0 gap-1.5 phone:grid phone:w-full phone:grid-cols-2">{buttons}</div>
    </div>
  )
}
