import { addMonths, format, startOfMonth } from 'date-fns'
import { type DayRange, daysBetween, fromIsoDate, type IsoDay, toIsoDate } from '@/lib/base/dates'
import type { TimelineBlock, TimelinePlan } from '@/lib/client-training/records'
import type { Milestone } from '@/lib/goals/milestones'
import { byDate } from '@/lib/goals/milestones'

/** Places on the timeline, in percent of its width. */
export interface TimeScale extends DayRange {
  position: (date: IsoDay) => number
  /** The same for a week's first day, which may lie before the range. */
  weekPosition: (date: IsoDay) => number
  /** The last day counts in full, and nothing is too narrow to see. */
  width: (start: IsoDay, end: IsoDay) => number
  week: number
}

const NARROWEST = 0.4

export function timeScale({ from, to }: DayRange): TimeScale {
  const days = Math.max(1, daysBetween(from, to) + 1)
  const weekPosition = (date: IsoDay) => (daysBetween(from, date) / days) * 100
  const position = (date: IsoDay) => Math.min(100, Math.max(0, weekPosition(date)))
  return {
    from,
    to,
    position,
    weekPosition,
    width: (start, end) => Math.max(NARROWEST, Math.min(100, position(end) + 100 / days) - position(start)),
    week: 700 / days,
  }
}

/** Whether something lies in the range; without an end it runs on. */
export const isInRange = ({ from, to }: DayRange, start: IsoDay, end: IsoDay | null) =>
  (end ?? to) >= from && start <= to

/** Text isn't measured: placing it must be quick, and a letter is about so wide. */
const LETTER_PX = 6.5

export interface MonthLabel {
  date: IsoDay
  text: string
}

/** The first day of each month of the range. */
export function monthLabels({ from, to }: DayRange): MonthLabel[] {
  const labels: MonthLabel[] = []
  for (let month = startOfMonth(fromIsoDate(from)); toIsoDate(month) <= to; month = addMonths(month, 1)) {
    const date = toIsoDate(month)
    if (date >= from) labels.push({ date, text: format(month, month.getMonth() === 0 ? "MMM ''yy" : 'MMM') })
  }
  return labels
}

const MONTH_GAP_PX = 6

/** The labels that have room beside each other. All stay until the width is known. */
export function fittingLabels(labels: MonthLabel[], scale: TimeScale, widthPx: number): MonthLabel[] {
  if (widthPx === 0) return labels
  let end = Number.NEGATIVE_INFINITY
  return labels.filter(({ date, text }) => {
    const left = (scale.position(date) / 100) * widthPx
    const right = left + text.length * LETTER_PX
    if (left < end + MONTH_GAP_PX || right > widthPx) return false
    end = right
    return true
  })
}

const NO_END = '9999-12-31'

/** The last day of a program, as set or as its weeks give it. */
export const planEnd = (plan: TimelinePlan) => plan.end_date ?? plan.program_end_date ?? null

/** The blocks that a program came to: one that ended early never reached the later ones. */
export function blocksReached(plan: TimelinePlan): TimelineBlock[] {
  const end = plan.end_date ?? NO_END
  return plan.blocks
    .filter((block) => block.start_date <= end)
    .map((block) => (block.end_date > end ? { ...block, end_date: end } : block))
}

export type DatedPlan = TimelinePlan & { start_date: IsoDay }

/** The programs that share the main lane, one after another, and those that run beside them. */
export function splitProgramLanes(plans: TimelinePlan[], mainPlanId: string | null) {
  const dated = plans.filter((plan): plan is DatedPlan => Boolean(plan.start_date))
  const candidates = dated
    .filter((plan) => !plan.is_cardio)
    .toSorted((a, b) => b.start_date.localeCompare(a.start_date))
  const first = dated.find((plan) => plan.id === mainPlanId) ?? candidates[0]
  const main = first ? [first] : []
  for (const plan of candidates) {
    const isFree = main.every(
      (other) => (planEnd(plan) ?? NO_END) < other.start_date || plan.start_date > (planEnd(other) ?? NO_END),
    )
    if (isFree) main.push(plan)
  }
  return { main, others: dated.filter((plan) => !main.includes(plan)) }
}

export interface PlacedMilestone {
  milestone: Milestone
  /** " · in 3 wk" for one that is to come. */
  suffix: string
  /** Its text stands left of the mark. */
  runsLeft: boolean
  row: number
}

const FLAG_PX = 16
const MILESTONE_GAP_PX = 8
/** From here on there is more room to the left. */
const TURNING_POINT = 60

/** Milestones that lie close together go into rows below each other. Without today none tells how far off it is. */
export function placeMilestones(
  milestones: Milestone[],
  scale: Pick<TimeScale, 'from' | 'to' | 'position'>,
  today: IsoDay | null,
  widthPx: number,
): PlacedMilestone[] {
  const rows: { from: number; to: number }[][] = []
  return milestones
    .filter(({ date }) => scale.from <= date && date <= scale.to)
    .toSorted(byDate)
    .map((milestone) => {
      const { name, date } = milestone
      const suffix = today && date > today ? ` · in ${Math.ceil(daysBetween(today, date) / 7)} wk` : ''
      const runsLeft = scale.position(date) > TURNING_POINT
      if (widthPx === 0) return { milestone, suffix, runsLeft, row: 0 }
      const x = (scale.position(date) / 100) * widthPx
      const room = runsLeft ? x : widthPx - x
      const width = Math.min(room, FLAG_PX + (name.length + suffix.length) * LETTER_PX)
      const span = runsLeft ? { from: x - width, to: x } : { from: x, to: x + width }
      const isFree = (other: typeof span) =>
        span.to + MILESTONE_GAP_PX <= other.from || span.from >= other.to + MILESTONE_GAP_PX
      const free = rows.findIndex((placed) => placed.every(isFree))
      const row = free < 0 ? rows.length : free
      rows[row] = [...(rows[row] ?? []), span]
      return { milestone, suffix, runsLeft, row }
    })
}

export const middleOfWeek = (scale: TimeScale, weekStart: IsoDay) => scale.weekPosition(weekStart) + scale.week / 2
