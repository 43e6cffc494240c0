/*
 * Places the milestones on the timeline as flags with names. The helper decides from the track's
 * width which row a name takes and to which side it runs, and the lane grows with the number of
 * rows.
 */
import { Flag } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import type { Milestone } from '@/lib/goals/milestones'
import { placeMilestones, type TimeScale } from '@/lib/goals/roadmap/timeline'
import { Lane } from './Lane'

interface MilestoneLaneProps {
  milestones: Milestone[]
  scale: TimeScale
  today: IsoDay
  /** Of the track in pixels; 0 until it is known. */
  width: number
}

/**
 * Matches the h-4 height of a name, so that neighbouring rows neither overlap nor leave gaps.
 */
const ROW_PX = 16

export function MilestoneLane({ milestones, scale, today, width }: MilestoneLaneProps) {
  const placed = placeMilestones(milestones, scale, today, width)
  // Rows count from 0. Three rows give 3 × 16 + 8 = 56 pixels, and without milestones one row
  // remains.
  const rows = Math.max(1, ...placed.map(({ row }) => row + 1))
  return (
    // The line of today runs behind the names.
    <Lane label="Milestones" height={rows * ROW_PX + 8} className="z-1">
      {placed.map(({ milestone, suffix, runsLeft, row }) => {
        // In percent of the track. At 80, a name running left is anchored 20% from the right and
        // may take 80%; one running right may take 20%.
        const position = scale.position(milestone.date)
        return (
          <span
            key={milestone.id}
            title={`${milestone.name}${suffix}`}
            className={cn(
              'absolute flex h-4 items-center gap-1 text-caption text-warning',
              // The flag stands at the date, the text before it.
              runsLeft && '[&>svg]:order-last',
            )}
            style={{
              top: row * ROW_PX,
              maxWidth: `${runsLeft ? position : 100 - position}%`,
              ...(runsLeft ? { right: `${100 - position}%` } : { left: `${position}%` }),
            }}
          >
            <Flag aria-hidden className="size-3 shrink-0 fill-current" />
            <span className="flex min-w-0 bg-card">
              <span className="truncate">{milestone.name}</span>
              <span className="shrink-0 whitespace-pre">{suffix}</span>
            </span>
          </span>
        )
      })}
    </Lane>
  )
}
