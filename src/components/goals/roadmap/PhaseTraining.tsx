/*
 * Lists the training programs that overlap a phase and reports a press on one of their blocks to
 * the parent. Programs are first filtered by date, then drawn with their name, a button for each
 * block that blocksReached returns, and a line about their span. Filter and line both take the end
 * from planEnd, so a program without an end stays in the list and reads as open.
 */
import type { IsoDay } from '@/lib/base/dates'
import { formatDateSmartYear, formatDayMonthYear } from '@/lib/base/dayTexts'
import type { TimelineBlock, TimelinePlan } from '@/lib/client-training/records'
import { type CoachingPhase, phaseEndDate } from '@/lib/goals/phases'
import { blocksReached, type DatedPlan, planEnd } from '@/lib/goals/roadmap/timeline'
import { PartTitle } from './TargetPart'

interface PhaseTrainingProps {
  phase: CoachingPhase
  rangeEnd: IsoDay
  plans: TimelinePlan[]
  onBlock: (plan: TimelinePlan, block: TimelineBlock) => void
}

/** The programs that ran in a phase, with their blocks. */
export function PhaseTraining({ phase, rangeEnd, plans, onBlock }: PhaseTrainingProps) {
  // Spans overlap when each starts no later than the other ends. Border days count, so a program
  // ending on the phase's first day stays in. A program without a start day is dropped, which is
  // what makes the narrowing to DatedPlan true.
  const own = plans.filter((plan): plan is DatedPlan => {
    if (!plan.start_date || plan.start_date > rangeEnd) return false
    const end = planEnd(plan)
    return !end || end >= phase.start_date
  })
  return (
    <div className="min-w-0 text-xs max-xl:col-span-full">
      <PartTitle>Training</PartTitle>
      {own.length === 0 && <p className="text-muted-foreground">No program in this phase.</p>}
      <ul className="grid gap-x-4 gap-y-2 md:max-xl:grid-cols-3">
        {own.map((plan) => (
          <li key={plan.id}>
            <p className="wrap-anywhere font-semibold text-dense">
              {plan.name || 'Program'}
              {plan.is_cardio && ' · cardio'}
            </p>
            {plan.blocks.length > 0 && (
              <div className="my-1 flex flex-wrap gap-1">
                {blocksReached(plan).map((block) => (
                  <button
                    key={block.id}
                    type="button"
                    onClick={() => onBlock(plan, block)}
                    className="wrap-anywhere min-h-6 rounded-full border border-border bg-card px-2 text-left transition-colors hover:bg-accent touch:min-h-11 touch:px-3"
                  >
                    {block.name}
                  </button>
                ))}
              </div>
            )}
            <p className="text-muted-foreground">{spanText(plan, phase)}</p>
          </li>
        ))}
      </ul>
    </div>
  )
}

function spanText(plan: DatedPlan, phase: CoachingPhase): string {
  const end = planEnd(plan)
  const phaseEnd = phaseEndDate(phase)
  // For a phase from 1 March to 30 April, a program from 20 February to 10 May gets both remarks.
  // If either end is unknown, 'goes on' is left out; filter(Boolean) removes unused remarks before
  // the join.
  const parts = [
    `${formatDateSmartYear(plan.start_date, end ?? plan.start_date)} → ${end ? formatDayMonthYear(end) : 'open'}`,
    plan.start_date < phase.start_date && 'from the previous phase',
    phaseEnd && end && end > phaseEnd && 'goes on',
  ]
  return parts.filter(Boolean).join(' · ')
}
