/*
 * Draws a client's time range as stacked lanes that share one horizontal scale. The first and last
 * day become a scale whose positions are percentages, and the lanes, month names and today line
 * are placed by it. The measured track width in pixels is needed as well, to fit labels and to set
 * the scroll position. Clicks on weeks, phases and blocks go to the parent's callbacks; the one
 * state kept here is whether weight is shown, used when the parent does not decide it.
 */
import { type CSSProperties, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { Card } from '@/components/ui/Card'
import { useElementWidth } from '@/hooks/screen/useElementWidth'
import type { IsoDay } from '@/lib/base/dates'
import type { TimelineBlock, TimelinePlan } from '@/lib/client-training/records'
import type { Milestone } from '@/lib/goals/milestones'
import type { CoachingPhase } from '@/lib/goals/phases'
import type { CustomMonths, RoadmapRange } from '@/lib/goals/roadmap/ranges'
import { fittingLabels, monthLabels, splitProgramLanes, timeScale } from '@/lib/goals/roadmap/timeline'
import type { WeekStats } from '@/lib/training-log/statistics'
import { CalorieLane } from './timeline/CalorieLane'
import { Lane } from './timeline/Lane'
import { MilestoneLane } from './timeline/MilestoneLane'
import { PhaseLane } from './timeline/PhaseLane'
import { TimelineHeader } from './timeline/TimelineHeader'
import { FatigueLane, TrainingLane } from './timeline/TrainingLane'
import { WeekTargets } from './timeline/WeekTargets'

export interface RoadmapTimelineProps {
  /** Where the client lives. */
  today: IsoDay
  from: IsoDay
  to: IsoDay
  range: RoadmapRange
  onRange: (range: RoadmapRange) => void
  custom: CustomMonths
  onCustom: (months: CustomMonths) => void
  /** What is wrong with the custom months. */
  customError: string | null
  /** On a phone the tab's own bar has them. */
  hideControls?: boolean
  /**
   * Leave it out to let the timeline keep this choice itself. When it is given, give onShowWeight
   * too: the switch would otherwise change the inner state, which a given value hides.
   */
  showWeight?: boolean
  onShowWeight?: (showWeight: boolean) => void
  /** Why the weeks could not be loaded. */
  weeksError: string | null
  weeks: WeekStats[]
  phases: CoachingPhase[]
  plans: TimelinePlan[]
  mainPlanId: string | null
  milestones: Milestone[]
  onWeekClick: (week: WeekStats) => void
  onPhaseClick: (phaseId: string) => void
  onBlockClick: (plan: TimelinePlan, block: TimelineBlock) => void
}

/** The column left of the track. */
const LABELS_PX = 92
/** On a phone no week is narrower. */
const WEEK_PX = 24

/** Phases, programs, milestones and calories of a client on one scale of time. */
export function RoadmapTimeline(props: RoadmapTimelineProps) {
  const { today, from, to, weeks, phases, plans, mainPlanId, milestones, weeksError } = props
  const [ownShowWeight, setOwnShowWeight] = useState(false)
  // With ?? a false from the parent counts as a decision and does not fall back to the inner
  // state.
  const showWeight = props.showWeight ?? ownShowWeight
  const [trackRef, width] = useElementWidth()

  // The memos depend on the two days, not on the object holding them, which is new in each render
  // and would defeat them.
  const scale = useMemo(() => timeScale({ from, to }), [from, to])
  const months = useMemo(() => monthLabels({ from, to }), [from, to])
  const lanes = useMemo(() => splitProgramLanes(plans, mainPlanId), [plans, mainPlanId])
  // Both ends count as inside, so the line is still drawn when today is the first or last day.
  const hasToday = from <= today && today <= to

  // Where the whole range would squeeze the names, the track is wider than the screen, and begins around today.
  const scroller = useRef<HTMLDivElement>(null)
  // From percent to pixels: today at 50 on a track of 1200 px gives 600.
  const todayLeft = hasToday ? (scale.position(today) / 100) * width : 0
  // Puts today at 70% of the visible track. With todayLeft 600 and a frame 392 px wide, 300 px
  // remain beside the labels, so scrollLeft becomes 600 - 210 = 390; the browser clamps a negative
  // result to 0. It runs before paint, so no jump shows, and again only when todayLeft changes, so
  // other renders leave the user's scrolling alone.
  useLayoutEffect(() => {
    const frame = scroller.current
    if (frame) frame.scrollLeft = todayLeft - (frame.clientWidth - LABELS_PX) * 0.7
  }, [todayLeft])

  // The left padding of 92 px in the class must equal LABELS_PX, as the scroll sum relies on it.
  // --track is the least track width on a phone: if a week takes 5% of the scale, 100 / 5 = 20
  // weeks need 20 × 24 = 480 px.
  return (
    <Card className="flex flex-col gap-3 p-4 phone:p-3">
      <TimelineHeader {...props} showWeight={showWeight} onShowWeight={props.onShowWeight ?? setOwnShowWeight} />
      {weeksError && (
        <p role="alert" className="text-destructive text-xs">
          The weeks of this range could not be loaded ({weeksError}). Try a shorter range.
        </p>
      )}
      <div
        ref={scroller}
        className="pl-[92px] phone:overflow-x-auto phone:overscroll-x-contain"
        style={{ '--track': `${Math.round(100 / scale.week) * WEEK_PX}px` } as CSSProperties}
      >
        <div ref={trackRef} className="relative phone:min-w-(--track)">
          <Lane height={16} className="text-caption text-muted-foreground">
            {fittingLabels(months, scale, width).map(({ date, text }) => (
              <span
                key={date}
                className="absolute top-0 whitespace-nowrap leading-4"
                style={{ left: `${scale.position(date)}%` }}
              >
                {text}
              </span>
            ))}
          </Lane>
          <div className="relative">
            <WeekTargets today={today} weeks={weeks} scale={scale} width={width} onWeekClick={props.onWeekClick} />
            {/* Only phases and blocks take the pointer: everywhere else it reaches the week below. */}
            <div className="pointer-events-none relative flex flex-col gap-1 pb-4">
              <PhaseLane phases={phases} scale={scale} today={today} onPhaseClick={props.onPhaseClick} />
              <TrainingLane {...lanes} scale={scale} onBlockClick={props.onBlockClick} />
              <FatigueLane plans={lanes.main} scale={scale} />
              <MilestoneLane milestones={milestones} scale={scale} today={today} width={width} />
              <CalorieLane weeks={weeks} scale={scale} showWeight={showWeight} />
              {hasToday && (
                <div
                  className="absolute inset-y-0 border-primary border-l border-dashed"
                  style={{ left: `${scale.position(today)}%` }}
                >
                  <span className="absolute bottom-0 left-1/2 -translate-x-1/2 bg-card px-1 font-medium text-caption text-primary leading-4 dark:text-foreground">
                    Today
                  </span>
                </div>
              )}
            </div>
          </div>
        </div>
      </div>
    </Card>
  )
}
