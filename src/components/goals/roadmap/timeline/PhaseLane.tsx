/*
 * Draws the coaching phases as clickable bars on the timeline. Phases outside the visible range
 * are dropped, the rest are placed by their dates, and a click hands the phase's id to the parent.
 * Where a projected phase meets another one, the two share the height of the lane: the plan is set
 * lower and smaller, the other keeps its two lines above it.
 */
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { phaseStyle } from '@/lib/goals/phaseColors'
import {
  type CoachingPhase,
  hasBegun,
  phaseEndDate,
  phaseLabel,
  phaseShownUntil,
  phaseWeekPosition,
} from '@/lib/goals/phases'
import { isInRange, type TimeScale } from '@/lib/goals/roadmap/timeline'
import { Lane } from './Lane'

interface PhaseLaneProps {
  phases: CoachingPhase[]
  scale: TimeScale
  today: IsoDay
  onPhaseClick: (phaseId: string) => void
}

export function PhaseLane({ phases, scale, today, onPhaseClick }: PhaseLaneProps) {
  // May be missing for a phase without an end; its bar then runs to the end of the scale.
  const endOf = (phase: CoachingPhase) => phaseShownUntil(phase, today)
  const shown = phases.filter((phase) => isInRange(scale, phase.start_date, endOf(phase)))
  // An open end counts as reaching the plan, since the plan's own start stands in for it. The same
  // day counts too: a phase ending on 2026-03-08 overlaps a plan starting that day.
  const overlaps = (plan: CoachingPhase, other: CoachingPhase) =>
    isPlan(plan) && !isPlan(other) && (endOf(other) ?? plan.start_date) >= plan.start_date
  // Two plans, or two phases that are not plans, don't share the height this way. Undefined means
  // the full height.
  const partOf = (phase: CoachingPhase) => {
    if (shown.some((other) => overlaps(phase, other))) return 'lower'
    return shown.some((plan) => overlaps(plan, phase)) ? 'upper' : undefined
  }
  return (
    <Lane label="Phases" height={40}>
      {/* The plans come last, to lie above what they overlap. */}
      {[...shown.filter((phase) => !isPlan(phase)), ...shown.filter(isPlan)].map((phase) => (
        <PhaseBar
          key={phase.id}
          phase={phase}
          part={partOf(phase)}
          today={today}
          left={scale.position(phase.start_date)}
          width={scale.width(phase.start_date, endOf(phase) ?? scale.to)}
          onClick={() => onPhaseClick(phase.id)}
        />
      ))}
    </Lane>
  )
}

const isPlan = ({ status }: CoachingPhase) => status === 'projected'

/**
 * The order matters: a plan is named as such whatever its dates are, and an active phase shows its
 * week only once it has begun. What is left shows its length if it has an end date, otherwise its
 * start.
 */
function stateText(phase: CoachingPhase, today: IsoDay): string {
  const { n, of, total } = phaseWeekPosition(phase, today)
  if (phase.status === 'projected') return 'Projected'
  // Without a known number of weeks it reads "Week 5" instead of "Week 5 of 12".
  if (phase.status === 'active' && hasBegun(phase, today)) return of ? `Week ${n} of ${of}` : `Week ${n}`
  return phaseEndDate(phase) ? `${total} wk` : `Starts ${formatDayMonth(phase.start_date)}`
}

const STATUS_CLASSES: Record<string, string> = {
  projected: 'border-(--phase-border) border-dashed bg-background text-muted-foreground',
  active:
    'border-[1.5px] border-(--phase-dot) bg-(--phase-background) text-(--phase-ink) ring-2 ring-(--phase-background) dark:bg-(--phase-ink) dark:text-(--phase-background) dark:ring-(--phase-ink)',
}
/**
 * Used for any status without an entry above, so a new status looks like a past phase until it
 * gets its own classes.
 */
const PAST_CLASS =
  'border-(--phase-border) bg-(--phase-background) text-(--phase-ink) dark:border-(--phase-dot) dark:bg-(--phase-ink) dark:text-(--phase-background)'

interface PhaseBarProps {
  phase: CoachingPhase
  today: IsoDay
  /** In percent of the track. */
  left: number
  width: number
  /** Where a plan overlaps another phase, it lies below the two lines of that one, which are set smaller. */
  part?: 'upper' | 'lower'
  onClick: () => void
}

/**
 * The lower part starts at 26 of the lane's 40 pixels, leaving 14 for one small line. The state is
 * therefore not drawn there, but the title and the aria-label still carry it.
 */
export function PhaseBar({ phase, today, left, width, part, onClick }: PhaseBarProps) {
  const label = phaseLabel(phase)
  const state = stateText(phase, today)
  // Clipping is done with overflow-clip because overflow-hidden would make the button a scroll
  // container, and the sticky name would no longer follow the scrolled track.
  return (
    <button
      type="button"
      title={`${label} · ${state}`}
      aria-label={`${label}, ${state}`}
      onClick={onClick}
      style={{ ...phaseStyle(phase.phase_type), left: `${left}%`, width: `${width}%` }}
      className={cn(
        'pointer-events-auto absolute bottom-0 flex flex-col items-start overflow-clip rounded-[6px] border px-1.5 text-left touch:px-1',
        part === 'lower' ? 'top-[26px]' : 'top-0',
        part === 'upper' ? 'justify-start' : 'justify-center',
        STATUS_CLASSES[phase.status] ?? PAST_CLASS,
      )}
    >
      {/* The name stays in view where the track is scrolled. */}
      <span
        className={cn(
          'sticky left-0 flex max-w-full items-center gap-1 font-medium text-xs leading-4',
          part === 'upper' && 'text-caption leading-3',
          part === 'lower' && 'text-micro leading-3',
        )}
      >
        <span aria-hidden className="size-[7px] shrink-0 rounded-full bg-(--phase-dot)" />
        <span className="truncate touch:tracking-tight">{label}</span>
      </span>
      {part !== 'lower' && (
        <span
          className={cn('sticky left-0 max-w-full truncate text-caption leading-4', part && 'text-micro leading-3')}
        >
          {state}
        </span>
      )}
    </button>
  )
}
