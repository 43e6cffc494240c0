/*
 * Shows one coaching phase as a card that can be unfolded. The head, always visible, holds the
 * title with dates and progress, a summary and the actions. The body, with training, targets and
 * the week table, is mounted only while the card is open, and its data hook runs only then. The
 * client's today is read once at the top and handed down, so the range, the progress text and the
 * table agree on the day. Whether the card is open, and what the actions do, is decided by the
 * caller.
 */
import { ChevronDown, Pencil, Trash2 } from 'lucide-react'
import { type CSSProperties, useMemo } from 'react'
import { PhaseDot } from '@/components/goals/PhaseDot'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { usePhaseWeeks } from '@/hooks/goals/usePhaseWeeks'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { formatDateSmartYear, formatDayMonthYear } from '@/lib/base/dayTexts'
import { pluralize } from '@/lib/base/text'
import type { TimelineBlock, TimelinePlan } from '@/lib/client-training/records'
import { failureReason } from '@/lib/core/failures'
import { phaseStyle } from '@/lib/goals/phaseColors'
import {
  type CoachingPhase,
  hasBegun,
  isUnsizedProjectedPhase,
  phaseEndDate,
  phaseLabel,
  phaseShownUntil,
  phaseTypeLabel,
  phaseWeekPosition,
} from '@/lib/goals/phases'
import type { RoadmapColumnKey } from '@/lib/goals/roadmap/columns'
import type { PhaseStats, WeekStats } from '@/lib/training-log/statistics'
import { PhaseSummary } from './PhaseSummary'
import { PhaseTraining } from './PhaseTraining'
import { RoadmapWeekTable } from './RoadmapWeekTable'
import { TargetPart } from './TargetPart'

export interface PhaseCardProps {
  clientId: string
  phase: CoachingPhase
  /**
   * Undefined when there are no statistics for the phase; it is handed to PhaseSummary as it is.
   */
  stat: PhaseStats | undefined
  open: boolean
  onToggle: () => void
  plans: TimelinePlan[]
  columns: RoadmapColumnKey[]
  highlight: string | null
  hasNote: (week: WeekStats) => boolean
  /**
   * The title and the first-of-block flag are worked out in PhaseBody, because a week alone
   * doesn't know its place in the phase.
   */
  onInfo: (week: WeekStats, title: string, isFirstOfBlock: boolean) => void
  onBlock: (plan: TimelinePlan, block: TimelineBlock) => void
  onSetActive: () => void
  onEdit: () => void
  onDelete: () => void
}

/** One phase on the roadmap: how it went, and on demand all of its weeks. */
export function PhaseCard(props: PhaseCardProps) {
  const { clientId, phase, stat, open, onToggle } = props
  const today = useClientToday(clientId)
  const end = phaseEndDate(phase)
  // The last day to load when phaseShownUntil gives none. A phase that has begun runs up to today;
  // one still to come uses its own start, so that the range never ends before it begins.
  const openEnd = hasBegun(phase, today) ? today : phase.start_date
  // The key ties the body to the client and the start date: when either changes, the body is
  // mounted anew rather than carrying its state over to another range. A change of the end date
  // alone keeps it mounted. The style from phaseStyle belongs on the card, as the parts inside
  // take their colours from CSS variables such as --phase-dot.
  return (
    <Card
      id={`phase-${phase.id}`}
      role="article"
      aria-label={phaseLabel(phase)}
      style={phaseStyle(phase.phase_type) as CSSProperties}
      className={cn(
        'scroll-mt-20 p-4 phone:p-3',
        phase.status === 'active' && 'border-primary/35',
        phase.status === 'projected' && 'border-dashed',
      )}
    >
      <div className="flex flex-wrap items-start gap-x-4 gap-y-3">
        <div className="flex min-w-0 flex-1 basis-72 gap-2 phone:basis-40">
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label={open ? 'Close phase' : 'Open phase'}
            aria-expanded={open}
            onClick={onToggle}
          >
            <ChevronDown className={cn('transition-transform', !open && '-rotate-90')} />
          </Button>
          <PhaseTitle phase={phase} end={end} today={today} />
        </div>
        <div className="min-w-0 max-xl:order-last max-xl:basis-full">
          <PhaseSummary phase={phase} stat={stat} />
        </div>
        <PhaseActions {...props} />
      </div>
      {open && (
        <PhaseBody
          {...props}
          today={today}
          rangeEnd={phaseShownUntil(phase, today) ?? openEnd}
          key={`${clientId} ${phase.start_date}`}
        />
      )}
    </Card>
  )
}

interface PhaseTitleProps {
  phase: CoachingPhase
  end: IsoDay | null
  today: IsoDay
}

function PhaseTitle({ phase, end, today }: PhaseTitleProps) {
  const type = phaseTypeLabel(phase.phase_type)
  // The type is added only if the custom label says something else. Case and outer spaces don't
  // count, so a label " CUT " beside a type "Cut" shows no second text.
  const tellsType = phase.custom_label && phase.custom_label.trim().toLowerCase() !== type.toLowerCase()
  return (
    <div className="min-w-0">
      <h3 className="flex min-h-7 flex-wrap items-center gap-x-2 gap-y-1 font-semibold text-sm">
        <span className="flex min-w-0 items-baseline gap-2">
          <PhaseDot color="var(--phase-dot)" className="size-[9px]" />
          <span className="wrap-anywhere min-w-0">{phaseLabel(phase)}</span>
        </span>
        {tellsType && <span className="font-normal text-(--phase-ink) text-xs dark:text-(--phase-border)">{type}</span>}
        {phase.status === 'active' && <Badge variant="success">Active</Badge>}
        {phase.status === 'projected' && (
          <Badge variant="outline" className="border-dashed">
            Projected
          </Badge>
        )}
      </h3>
      <p className="text-muted-foreground text-xs">{datesText(phase, end, today)}</p>
      {phase.goal && <p className="wrap-anywhere mt-0.5 text-xs">{phase.goal}</p>}
    </div>
  )
}

/**
 * Builds the line under the title, from the least known phase to the best known: no length set, no
 * end yet, then the full text with dates and length.
 */
function datesText(phase: CoachingPhase, end: IsoDay | null, today: IsoDay): string {
  // The start is formatted in relation to the end, or to today if there is no end.
  const start = formatDateSmartYear(phase.start_date, end ?? today)
  if (isUnsizedProjectedPhase(phase)) return `${start} → length not set`
  const { n, of, total } = phaseWeekPosition(phase, today)
  // Being active isn't enough: a phase can be active with a start that is still ahead, and then it
  // has no current week to tell.
  const isRunning = phase.status === 'active' && hasBegun(phase, today)
  // One that begins later and has no end has no length yet.
  if (!end && !isRunning) return `${start} → open`
  // A running phase tells its progress: n of 3 and a length of 8 give "week 3 of 8", and without a
  // known length just "week 3". Any other phase, finished or ahead, tells its total number of
  // weeks.
  const length = isRunning ? `week ${n}${of ? ` of ${of}` : ''}` : pluralize(total, 'week')
  // Only a running phase can get here without an end, and it reads "open" followed by its current
  // week.
  return `${start} → ${end ? formatDayMonthYear(end) : 'open'} · ${length}`
}

/**
 * Edit and Delete are there in every status, while "Set as active" is offered for a projected
 * phase alone. All three only call back to the caller.
 */
function PhaseActions({ phase, onSetActive, onEdit, onDelete }: PhaseCardProps) {
  return (
    <div className="flex shrink-0 items-center gap-1">
      {phase.status === 'projected' && (
        <Button variant="outline" size="sm" onClick={onSetActive}>
          Set as active
        </Button>
      )}
      <ActionsMenu
        itemName={phaseLabel(phase)}
        triggerLabel="Phase menu"
        actions={[
          { label: 'Edit', icon: <Pencil />, onClick: onEdit },
          { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: onDelete },
        ]}
      />
    </div>
  )
}

function PhaseBody(props: PhaseCardProps & { today: IsoDay; rangeEnd: IsoDay }) {
  const { clientId, phase, plans, columns, highlight, hasNote, onInfo, onBlock, today, rangeEnd } = props
  const { start_date } = phase
  // The weeks and the targets load separately, each with its own loading state, so that one can
  // show while the other is still on its way.
  const { weeks, targets, startTargets, latestTargets, changesOf } = usePhaseWeeks(clientId, start_date, rangeEnd, true)
  const rows = weeks.data
  // Keeps the same object as long as both dates are the same, so the table isn't handed a new
  // phase prop on every render.
  const span = useMemo(() => ({ start_date, end: rangeEnd }), [start_date, rangeEnd])

  function handleInfo(week: WeekStats) {
    // Looks the week up by identity, so the table must pass back the very object it was given; a
    // copy would give -1 and a wrong title.
    const index = rows?.indexOf(week) ?? 0
    const { of } = phaseWeekPosition(phase, week.week_start)
    const before = rows?.[index - 1]
    // A block starts at its own week 1, or where the row before belongs to another block. If the
    // phase opens in week 3 of a block, its first row has no row before it and isn't counted as a
    // start. A week without a block never is.
    const isFirstOfBlock =
      Boolean(week.block_id) && (week.block_week === 1 || (before !== undefined && before.block_id !== week.block_id))
    // A phase that begins within a week touches one more than it lasts.
    const isWithin = of !== null && index < of
    // The index counts from 0 and the title from 1. In a phase of 8 weeks, index 7 gives "week 8
    // of 8", while a ninth row, index 8, gives just "week 9" instead of "week 9 of 8".
    onInfo(week, `${phaseLabel(phase)} · week ${index + 1}${isWithin ? ` of ${of}` : ''}`, isFirstOfBlock)
  }

  // Collects what TargetPart needs for one kind of target: the values at the start, the latest
  // ones and the changes between. The optional access leaves initial and last undefined when there
  // are no targets.
  const partOf = (kind: 'nutrition' | 'steps' | 'cardio') => ({
    kind,
    start: start_date,
    initial: startTargets?.[kind],
    last: latestTargets?.[kind],
    changes: changesOf(kind),
  })

  // The error with its retry shows only when there are no rows at all. If a later refresh fails,
  // the rows already loaded stay in the table. The target boxes share a single skeleton, as all
  // three are filled from the same query.
  return (
    <div className="mt-4 flex flex-col gap-4">
      <div className="grid grid-cols-[3fr_2fr_2fr_2fr] gap-4 rounded-card bg-muted/60 p-3 max-xl:grid-cols-3 phone:grid-cols-1">
        <PhaseTraining phase={phase} rangeEnd={rangeEnd} plans={plans} onBlock={onBlock} />
        {targets.isLoading ? (
          <Skeleton className="col-span-3 h-12 phone:col-span-1" />
        ) : (
          <>
            <TargetPart title="Calories & macros" {...partOf('nutrition')} />
            <TargetPart title="Steps" {...partOf('steps')} />
            <TargetPart title="Cardio" {...partOf('cardio')} />
          </>
        )}
      </div>
      {weeks.isError && !rows && (
        <p role="alert" className="flex flex-wrap items-center gap-2 text-destructive text-sm">
          The weeks of this phase could not be loaded ({failureReason(weeks.error) ?? 'no answer'}).
          <Button variant="outline" size="sm" onClick={() => weeks.refetch()}>
            Try again
          </Button>
        </p>
      )}
      {weeks.isLoading && <Skeleton className="h-48" />}
      {rows && (
        <RoadmapWeekTable
          today={today}
          weeks={rows}
          columns={columns}
          phaseType={phase.phase_type}
          phase={span}
          startTargets={startTargets}
          highlight={highlight}
          hasNote={hasNote}
          onInfo={handleInfo}
        />
      )}
    </div>
  )
}
