/*
 * Splits the phases of one query into the running one, the planned ones and the past ones, and
 * gives each group its own view. The query object with its mutations is loaded once in PhaseList
 * and passed down as coaching, so the rows share its pending states. A new phase is made in the
 * host's editor if the host offers one, and otherwise in an editor mounted here.
 */
import { Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { FoldSection } from '@/components/ui/FoldSection'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { type CoachingPhases, useCoachingPhases } from '@/hooks/goals/useCoachingPhases'
import { useDialog } from '@/hooks/useDialog'
import { formatMonthDay, formatMonthDayYear } from '@/lib/base/dayTexts'
import { pluralize } from '@/lib/base/text'
import { hasChanges } from '@/lib/goals/phaseChanges'
import { phaseTypeColor } from '@/lib/goals/phaseColors'
import {
  BEGINS_BY_HAND,
  byStart,
  type CoachingPhase,
  daysInPhase,
  hasBegun,
  phaseLabel,
  phaseWeekPosition,
  plannedChangesOf,
} from '@/lib/goals/phases'
import { NewPhaseEditor } from './NewPhaseEditor'
import { PhaseDot } from './PhaseDot'
import { InlineActivation } from './phases/InlineActivation'
import { rowActionClasses } from './targets/rowActions'

export interface PhaseListProps {
  clientId: string
  orgId: string
  /** For a host that shows the editor itself. */
  onNewPhase?: () => void
}

/** A client's phases in a small space: the running one, those to come and those that are over. */
export function PhaseList({ clientId, orgId, onNewPhase }: PhaseListProps) {
  // Projected phases have to be asked for; the planned group below is picked from this same list.
  const coaching = useCoachingPhases(clientId, orgId, { includeProjected: true })
  const { phases, currentPhase, isLoading, isFailed, reload } = coaching
  // Used only if the host gives no onNewPhase. The editor counts as open while it is mounted, so
  // it is rendered only while this is open and starts afresh each time.
  const editor = useDialog()
  const ofStatus = (status: CoachingPhase['status']) => phases.filter((phase) => phase.status === status)
  // The planned phases run in the order of their start, so the next one to come is at the top.
  const planned = ofStatus('projected').toSorted(byStart)
  // Turned round so that the latest phase comes first; PastPhases relies on that for its summary.
  // Reversing in place does no harm here, as toSorted has just made a new array.
  const past = ofStatus('completed').toSorted(byStart).reverse()

  // A failed load replaces the whole list, including the button for a new phase, and offers only
  // another try.
  if (isFailed) return <LoadFailed what="The phases" onRetry={reload} />
  return (
    <div className="flex flex-col gap-3">
      {isLoading && <Skeleton className="h-24" />}
      {!isLoading && !currentPhase && <p className="text-muted-foreground text-sm">No active phase</p>}
      {currentPhase && <RunningPhase clientId={clientId} phase={currentPhase} coaching={coaching} />}
      <Button variant="outline" onClick={onNewPhase ?? (() => editor.show())}>
        <Plus />
        New Phase
      </Button>
      {planned.length + past.length > 0 && (
        <div className="overflow-hidden rounded-card border border-border">
          {planned.length > 0 && <PlannedPhases phases={planned} coaching={coaching} client={{ clientId, orgId }} />}
          {past.length > 0 && <PastPhases phases={past} coaching={coaching} />}
        </div>
      )}
      {editor.props.open && <NewPhaseEditor clientId={clientId} orgId={orgId} onClose={editor.close} />}
    </div>
  )
}

function PhaseName({ phase }: { phase: CoachingPhase }) {
  return (
    <span className="flex min-w-0 items-center gap-2 font-medium text-dense">
      <PhaseDot color={phaseTypeColor(phase.phase_type)} />
      <span className="wrap-anywhere min-w-0">{phaseLabel(phase)}</span>
    </span>
  )
}

/**
 * Without a goal the value itself is returned, and React draws nothing for null or an empty
 * string, so callers need no check.
 */
const Goal = ({ children }: { children: string | null }) =>
  children && <p className="wrap-anywhere text-muted-foreground text-xs">{children}</p>

interface RunningPhaseProps {
  clientId: string
  phase: CoachingPhase
  /**
   * The object of PhaseList and not a second call of the hook, so that the button here follows the
   * same mutation.
   */
  coaching: CoachingPhases
}

function RunningPhase({ clientId, phase, coaching }: RunningPhaseProps) {
  const today = useClientToday(clientId)
  // The current phase may still have its start ahead. It then shows no progress badge, and the
  // line below says "Starts" instead of "Started".
  const isRunning = hasBegun(phase, today)
  // With a planned length the week is counted, as in "Week 2 of 6"; without one, or with 0, the
  // days are, as in "10d active". The value means nothing before the start, when the badge is left
  // out.
  const progress = phase.planned_weeks
    ? `Week ${phaseWeekPosition(phase, today).n} of ${phase.planned_weeks}`
    : `${daysInPhase(phase, today)}d active`
  return (
    <div className="flex flex-col gap-1.5 rounded-card border border-border p-3">
      <div className="flex items-start justify-between gap-2">
        <PhaseName phase={phase} />
        {isRunning && <Badge variant="info">{progress}</Badge>}
      </div>
      <Goal>{phase.goal}</Goal>
      <p className="text-muted-foreground text-xs">
        {isRunning ? 'Started' : 'Starts'} {formatMonthDayYear(phase.start_date)}
      </p>
      <Button
        variant="outline"
        size="sm"
        className="mt-1"
        busy={coaching.endPhase.isPending}
        onClick={() => coaching.endPhase.mutate()}
      >
        End Phase
      </Button>
    </div>
  )
}

interface PhasesProps {
  /**
   * Already filtered and sorted by PhaseList; the groups draw them in the order given.
   */
  phases: CoachingPhase[]
  coaching: CoachingPhases
}

/**
 * All rows share one delete mutation, so while one phase is being deleted the buttons of the
 * others are disabled too, in the planned group as well as in the history.
 */
function DeletePhase({ id, label, coaching }: { id: string; label: string; coaching: CoachingPhases }) {
  return (
    <span className={rowActionClasses}>
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label={label}
        title={label}
        disabled={coaching.deletePhase.isPending}
        onClick={() => coaching.deletePhase.mutate(id)}
      >
        <Trash2 className="size-3.5" />
      </Button>
    </span>
  )
}

/**
 * One entry of the line that stands for the planned phases in the head of their section.
 */
const labelAndStart = (phase: CoachingPhase) => `${phaseLabel(phase)} · ${formatMonthDay(phase.start_date)}`

interface PlannedPhasesProps extends PhasesProps {
  /**
   * Kept as one object because it is spread unchanged into InlineActivation.
   */
  client: { clientId: string; orgId: string }
}

function PlannedPhases({ phases, coaching, client }: PlannedPhasesProps) {
  // The group begins folded, and its open state is its own: opening the planned phases leaves the
  // history as it is.
  const [isOpen, setIsOpen] = useState(false)
  // The id of the phase whose activation is open. A single id means one at a time: choosing
  // another phase closes the first. Closing clears it only if it still names the same phase, so
  // when A reports its end after B was opened, B stays open.
  const [activating, setActivating] = useState<string | null>(null)
  return (
    <FoldSection
      open={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
      label="Planned"
      summary={phases.map(labelAndStart).join(' · ')}
    >
      <ul className="flex flex-col gap-2">
        {phases.map((phase) => (
          <li key={phase.id} className="group flex flex-col gap-1.5 rounded-card border border-input border-dashed p-3">
            <div className="flex items-start justify-between gap-2">
              <PhaseName phase={phase} />
              <DeletePhase id={phase.id} label="Delete projected phase" coaching={coaching} />
            </div>
            <p className="text-muted-foreground text-xs">
              Starts {formatMonthDayYear(phase.start_date)}
              {phase.planned_weeks ? `, planned for ${pluralize(phase.planned_weeks, 'week')}` : ''}. {BEGINS_BY_HAND}
            </p>
            <Goal>{phase.goal}</Goal>
            {hasChanges(plannedChangesOf(phase)) && (
              <p className="text-muted-foreground text-xs">Has planned changes for when it starts.</p>
            )}
            {activating === phase.id ? (
              <InlineActivation
                {...client}
                phase={phase}
                coaching={coaching}
                onClose={() => setActivating((open) => (open === phase.id ? null : open))}
              />
            ) : (
              <Button variant="outline" size="sm" onClick={() => setActivating(phase.id)}>
                Set as active
              </Button>
            )}
          </li>
        ))}
      </ul>
    </FoldSection>
  )
}

/**
 * Needs at least one phase, as the summary reads the first and the cast hides from the compiler
 * that it could be undefined. PhaseList keeps this by rendering the group only for a list that is
 * not empty. As the latest phase comes first, "last" in the summary names the one that started
 * most recently. A phase without an end date shows nothing after the dash.
 */
function PastPhases({ phases, coaching }: PhasesProps) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <FoldSection
      open={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
      label="History"
      summary={`${pluralize(phases.length, 'phase')} · last ${phaseLabel(phases[0] as CoachingPhase)}`}
    >
      <ul className="max-h-56 overflow-y-auto">
        {phases.map((phase) => (
          <li key={phase.id} className="group flex min-h-9 flex-wrap items-center gap-x-2">
            <PhaseName phase={phase} />
            <span className="ml-auto text-muted-foreground text-xs">
              {formatMonthDay(phase.start_date)} – {phase.end_date && formatMonthDay(phase.end_date)}
            </span>
            <DeletePhase id={phase.id} label="Delete phase" coaching={coaching} />
          </li>
        ))}
      </ul>
    </FoldSection>
  )
}
