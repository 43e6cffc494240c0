/*
 * Shows the client's phase and program status in one line and, below it, a timeline drawn to the
 * scale of the given range. The strip holds no choice itself: range and block come in as props,
 * and clicks go back through onChoice and onBlock. Only the open state of the timeline on phones
 * is kept here. The timeline places everything absolutely, horizontally in percent of the range
 * and vertically in fixed pixel rows, so its height has to be computed from the number of rows.
 */
import { ChevronDown, Flag, X } from 'lucide-react'
import { type CSSProperties, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { usePhoneLayout } from '@/hooks/layout'
import { useElementWidth } from '@/hooks/screen/useElementWidth'
import type { TrainingStatus } from '@/hooks/training-log/useTrainingStatus'
import { cn } from '@/lib/base/classes'
import type { DayRange } from '@/lib/base/dates'
import type { TimelineBlock } from '@/lib/client-training/records'
import { phaseLabel, phaseShownUntil } from '@/lib/goals/phases'
import { placeMilestones } from '@/lib/goals/roadmap/timeline'
import { FATIGUE_KINDS, normalizeFatigueType } from '@/lib/program/fatigue'
import { datedPrograms, planEnd, type RangeChoice, rowsOfSpans, timelineScale } from '@/lib/training-log/trainingStatus'

interface TrainingStripProps {
  status: TrainingStatus
  range: DayRange
  choice: RangeChoice
  onChoice: (choice: RangeChoice) => void
  /**
   * Null means that no block is chosen, which also hides the badge with the clear button.
   */
  block: TimelineBlock | null
  onBlock: (block: TimelineBlock | null) => void
}

/**
 * The literal types kept by "as const" let the values fit RangeChoice instead of widening to
 * string.
 */
const CHOICES = [
  { value: 'phase', label: 'This phase' },
  { value: 'all', label: 'All' },
] as const

/** Says where the client stands, and chooses which weeks the volume chart shows. */
export function TrainingStrip({ status, range, choice, onChoice, block, onBlock }: TrainingStripProps) {
  const isPhone = usePhoneLayout()
  const [isOpen, setIsOpen] = useState(false)
  // Outside the phone layout the timeline is always visible and isOpen has no effect. On a phone
  // it starts closed, and opening it also prints the status parts in full, since the line above
  // cuts them off.
  const showsTimeline = !isPhone || isOpen
  const toggleLabel = isOpen ? 'Hide timeline' : 'Show timeline'
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-2">
        <TrainingStatusLine status={status} className="min-w-0 grow basis-40" />
        {isPhone && (
          <Button
            variant="ghost"
            size="icon"
            aria-label={toggleLabel}
            aria-expanded={isOpen}
            onClick={() => setIsOpen(!isOpen)}
          >
            <ChevronDown className={cn('transition-transform', isOpen && 'rotate-180')} />
          </Button>
        )}
        {block && (
          <Badge className="pr-1">
            {block.name} block
            <button
              type="button"
              aria-label={`Clear ${block.name}`}
              className="finger-margin relative"
              onClick={() => onBlock(null)}
            >
              <X />
            </button>
          </Badge>
        )}
        <SegmentedChoice aria-label="Range" value={choice} options={CHOICES} onChange={onChoice} />
      </div>
      {isPhone && isOpen && status.parts.length > 0 && (
        <p className="text-muted-foreground text-xs">{status.parts.join(' · ')}</p>
      )}
      {showsTimeline && <Timeline status={status} range={range} block={block} onBlock={onBlock} />}
    </div>
  )
}

/**
 * Known parts win over the loading and failure states, so a status that is already partly there
 * stays readable while the rest loads or after it fails. "No phase or program yet" appears only
 * once nothing is loading and nothing failed.
 */
function statusText({ parts, isLoading, isFailed }: TrainingStatus): string {
  if (parts.length > 0) return parts.join(' · ')
  if (isLoading) return 'Loading…'
  return isFailed ? 'Phase and program could not be loaded' : 'No phase or program yet'
}

const TrainingStatusLine = ({ status, className }: { status: TrainingStatus; className?: string }) => {
  const text = statusText(status)
  return (
    <p className={cn('flex items-center gap-2 text-dense', className)}>
      <Badge variant="outline" className="text-micro">
        COACH ONLY
      </Badge>
      <span title={text} className="truncate text-muted-foreground">
        {text}
      </span>
    </p>
  )
}

/**
 * Height of one program row. Within the first row the program bar starts at 20, its blocks at 38
 * and its fatigue marks at 56; each further row adds 40 to all three. Changing this value means
 * checking those offsets too.
 */
const PROGRAM_HEIGHT = 40
const MILESTONE_HEIGHT = 16

/** Phases, programs with their blocks and recovery weeks, milestones and today, over the range. */
function Timeline({
  status,
  range,
  block,
  onBlock,
}: Pick<TrainingStripProps, 'status' | 'range' | 'block' | 'onBlock'>) {
  const { today, phases, timeline, milestones } = status
  // Position and width are percentages of the range, and overlaps decides what is drawn at all.
  // Phases, programs, blocks and fatigue periods are each filtered by it.
  const { position, width, overlaps } = timelineScale(range)
  // The filter yields a new array, so sorting in place does not reorder the list it came from. ISO
  // dates sort correctly as text.
  const programs = datedPrograms(timeline)
    .filter((plan) => overlaps(plan.start_date, planEnd(plan)))
    .sort((a, b) => a.start_date.localeCompare(b.start_date))
  // The result is matched to programs by index, so programs must not be filtered or sorted again
  // after this line.
  const programRows = rowsOfSpans(programs.map((plan) => ({ start: plan.start_date, end: planEnd(plan) })))
  // Rows count from 0: programs in rows 0, 1 and 0 need two rows, 80 pixels. Without programs the
  // -1 makes the sum 0, so no space is reserved.
  const programsHeight = PROGRAM_HEIGHT * (Math.max(-1, ...programRows) + 1)
  const [ref, widthPx] = useElementWidth()
  // The measured pixel width goes in along with the percentages, because whether names fit beside
  // each other depends on real space. Each result says in which row a milestone goes and whether
  // its name runs to the left.
  const placed = placeMilestones(milestones, { ...range, position }, null, widthPx)
  const milestoneRows = Math.max(0, ...placed.map(({ row }) => row + 1))
  // Mixes units on purpose: React reads the numeric top as pixels, while left and width are
  // percentages and follow the container when it is resized.
  const place = (top: number, start: string, end: string | null): CSSProperties => ({
    top,
    left: `${position(start)}%`,
    width: `${width(start, end)}%`,
  })
  // 18 is the phase row. With two program rows and one milestone row the height is 18 + 80 + 8 +
  // 16 = 122; without milestones it is 18 + 80 + 4 = 102. As the children are absolute and the
  // overflow is hidden, a sum that is too small would cut off the lowest row.
  return (
    <div
      ref={ref}
      className="relative overflow-hidden rounded-control text-caption"
      style={{ height: 18 + programsHeight + (milestoneRows > 0 ? 8 + milestoneRows * MILESTONE_HEIGHT : 4) }}
    >
      {phases
        .filter((phase) => overlaps(phase.start_date, phaseShownUntil(phase, today)))
        .map((phase) => (
          <span
            key={phase.id}
            title={phaseLabel(phase)}
            style={place(0, phase.start_date, phaseShownUntil(phase, today))}
            className={cn(
              BAR_CLASS,
              phase.status === 'active' && 'bg-primary/14 text-foreground',
              phase.status === 'projected' && 'border border-border border-dashed bg-transparent',
            )}
          >
            {phaseLabel(phase)}
          </span>
        ))}
      {programs.map((plan, index) => {
        // The assertion holds because rowsOfSpans was given one span per program. A program in row
        // 1 gets 40, so its bar starts at 60 and its blocks at 78.
        const top = PROGRAM_HEIGHT * programRows[index]!
        return (
          <div key={plan.id}>
            <span title={plan.name} style={place(20 + top, plan.start_date, planEnd(plan))} className={BAR_CLASS}>
              {plan.name || 'Program'}
            </span>
            {plan.blocks
              .filter((one) => overlaps(one.start_date, one.end_date))
              .map((one) => {
                // Compared by id, so a block object from another load still counts as chosen.
                // Pressing the chosen block again clears it, just as the X in the badge does.
                const isChosen = one.id === block?.id
                return (
                  <button
                    key={one.id}
                    type="button"
                    title={one.name}
                    aria-pressed={isChosen}
                    onClick={() => onBlock(isChosen ? null : one)}
                    style={place(38 + top, one.start_date, one.end_date)}
                    className={cn(
                      BAR_CLASS,
                      'border border-border bg-card text-left transition-colors hover:bg-accent',
                      isChosen && 'border-primary bg-primary/10 text-foreground',
                    )}
                  >
                    {one.name}
                  </button>
                )
              })}
            {plan.fatigue.map((period) => {
              const type = normalizeFatigueType(period.modifier_type)
              // Skips periods with an unrecognised type, without a start or outside the range. The
              // type check also has to come before the lookup in FATIGUE_KINDS below. A period
              // without an end is drawn from its start day to the same day.
              if (!type || !period.start_date || !overlaps(period.start_date, period.end_date)) return null
              const { label, badge } = FATIGUE_KINDS[type]
              return (
                <span
                  key={period.id}
                  title={label}
                  style={place(56 + top, period.start_date, period.end_date || period.start_date)}
                  className={cn('absolute h-1.5 rounded-full border', badge)}
                />
              )
            })}
          </div>
        )
      })}
      {placed.map(({ milestone: { id, name, date }, runsLeft, row }) => {
        // A milestone at 80% whose name runs left is anchored by its right edge, 20% from the
        // right, and may take up to 80% of the width. Running right, it starts at 80% and has the
        // remaining 20%. Either way the flag stays at the date and the name is truncated before it
        // leaves the timeline.
        const at = position(date)
        return (
          <span
            key={id}
            title={name}
            style={{
              top: 20 + programsHeight + row * MILESTONE_HEIGHT,
              maxWidth: `${runsLeft ? at : 100 - at}%`,
              ...(runsLeft ? { right: `${100 - at}%` } : { left: `${at}%` }),
            }}
            className={cn('absolute flex items-center gap-1', runsLeft && 'flex-row-reverse')}
          >
            <Flag aria-hidden className="size-3 shrink-0" />
            <span className="truncate">{name}</span>
          </span>
        )
      })}
      {today >= range.from && today <= range.to && (
        <span
          role="img"
          aria-label="Today"
          className="absolute inset-y-0 w-px bg-primary"
          style={{ left: `${position(today)}%` }}
        />
      )}
    </div>
  )
}

/**
 * The height of 16 pixels matches the vertical steps of 18 in the timeline, leaving a gap of 2
 * between stacked bars.
 */
const BAR_CLASS = 'absolute h-4 truncate rounded-[4px] bg-muted px-1.5 leading-4 text-muted-foreground'
