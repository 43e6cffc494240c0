/*
 * Draws two lanes of the roadmap timeline, the training programs with their blocks and the
 * recovery weeks. Dates become percentages of the lane's width through placeOf, so the bars keep
 * their place at any width, and what isInRange rejects isn't drawn. In the training lane, names
 * stand at the top, blocks under them and the programs alongside as thin lines at the bottom. The
 * lane's height and these offsets are built from the same numbers, so they have to change
 * together.
 */
import { useMediaQuery } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import type { TimelineBlock, TimelinePlan } from '@/lib/client-training/records'
import { blocksReached, type DatedPlan, isInRange, planEnd, type TimeScale } from '@/lib/goals/roadmap/timeline'
import { FATIGUE_KINDS, normalizeFatigueType } from '@/lib/program/fatigue'
import { Lane } from './Lane'

interface TrainingLaneProps {
  main: DatedPlan[]
  others: DatedPlan[]
  scale: TimeScale
  onBlockClick: (plan: TimelinePlan, block: TimelineBlock) => void
}

/**
 * An end of null counts as open: the bar then runs up to scale.to, the end of the scale.
 */
const placeOf = (scale: TimeScale, start: string, end: string | null) => ({
  left: `${scale.position(start)}%`,
  width: `${scale.width(start, end ?? scale.to)}%`,
})

/** The programs with their blocks, and thin lines for those that run beside them. */
export function TrainingLane({ main, others, scale, onBlockClick }: TrainingLaneProps) {
  const inRange = (plan: DatedPlan) => isInRange(scale, plan.start_date, planEnd(plan))
  // Filtered before the height is worked out, since the number of lines sets it: a program outside
  // the range takes up no room and leaves no gap between the lines.
  const beside = others.filter(inRange)
  // A finger gets no tooltip: its blocks are high enough for the whole name.
  const blockHeight = useMediaQuery('(pointer: coarse), (max-width: 767px)') ? 38 : 20
  // With blocks 20 high and two programs alongside, the height is 24 + 20 + 4 + 6 = 54: blocks
  // reach from 22 to 42, and the lines start at 46 and 49. With none alongside it is 44.
  return (
    <Lane label="Training" height={24 + blockHeight + (beside.length > 0 ? 4 + 3 * beside.length : 0)}>
      {main.filter(inRange).map((plan) => (
        <div key={plan.id}>
          <span
            title={plan.name || 'Program'}
            className="absolute top-0 flex h-5 overflow-clip rounded-[4px] bg-muted px-1.5 text-caption leading-5"
            style={placeOf(scale, plan.start_date, planEnd(plan))}
          >
            <span className="sticky left-0 truncate">{plan.name || 'Program'}</span>
          </span>
          {blocksReached(plan)
            .filter((block) => isInRange(scale, block.start_date, block.end_date))
            .map((block) => (
              <button
                key={block.id}
                type="button"
                title={block.name}
                onClick={() => onBlockClick(plan, block)}
                className="@container pointer-events-auto absolute top-[22px] rounded-[4px] border border-border bg-card px-1 text-left text-caption transition-colors hover:bg-accent"
                style={{ height: blockHeight, ...placeOf(scale, block.start_date, block.end_date) }}
              >
                <span className="touch:@min-[1.75rem]:wrap-anywhere sticky left-1 block w-fit max-w-full truncate touch:@min-[1.75rem]:hyphens-auto touch:@min-[1.75rem]:whitespace-normal touch:text-micro touch:leading-3 touch:tracking-tight">
                  {block.name}
                </span>
              </button>
            ))}
        </div>
      ))}
      {beside.map((plan, index) => (
        <span
          key={plan.id}
          title={plan.name}
          className="absolute h-1 rounded-full bg-muted-foreground/40"
          style={{ top: 26 + blockHeight + 3 * index, ...placeOf(scale, plan.start_date, planEnd(plan)) }}
        />
      ))}
    </Lane>
  )
}

/** The recovery weeks of the programs on the main lane. */
export function FatigueLane({ plans, scale }: { plans: DatedPlan[]; scale: TimeScale }) {
  // Entries that start after their program's end are dropped. With an end of 2025-03-30, one that
  // starts that day stays and one from 03-31 goes, while one from 03-28 to 04-03 keeps its full
  // length. A program without an end keeps them all.
  return (
    <Lane label="Fatigue" height={12}>
      {plans
        .flatMap((plan) => plan.fatigue.filter(({ start_date }) => !plan.end_date || start_date <= plan.end_date))
        .map(({ id, start_date, end_date, modifier_type }) => {
          // A type that gives no kind has neither label nor colour to look up, so it draws
          // nothing. An entry without an end is placed with its start as its end.
          const kind = normalizeFatigueType(modifier_type)
          const end = end_date ?? start_date
          if (!kind || !start_date || !isInRange(scale, start_date, end)) return null
          return (
            <span
              key={id}
              title={FATIGUE_KINDS[kind].label}
              className={cn('absolute inset-y-0 rounded-[3px] border', FATIGUE_KINDS[kind].badge)}
              style={placeOf(scale, start_date, end)}
            />
          )
        })}
    </Lane>
  )
}
