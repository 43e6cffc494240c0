import { type DayRange, daysBetween, shiftIsoDate } from '@/lib/base/dates'
import type { TimelineBlock, TimelinePlan, TrainingTimeline } from '@/lib/client-training/records'
import type { Milestone } from '@/lib/goals/milestones'
import {
  type CoachingPhase,
  hasBegun,
  phaseLabel,
  phaseShownUntil,
  phaseStartText,
  phaseWeekPosition,
} from '@/lib/goals/phases'
import { FATIGUE_KINDS, normalizeFatigueType } from '@/lib/program/fatigue'
import type { WeekStats } from './statistics'

/** What the Training Center looks at: the current phase, or all of the client's programs. */
export type RangeChoice = 'phase' | 'all'

interface StatusSources {
  today: string
  currentPhase: CoachingPhase | null
  timeline: TrainingTimeline | undefined
  milestones: Pick<Milestone, 'name' | 'date'>[]
  /** Around today and for half a year ahead. */
  weeks: WeekStats[]
}

const weeksUntil = (today: string, day: string) => Math.max(0, Math.ceil(daysBetween(today, day) / 7))

/** Where the client stands, in a few words each: phase, program, block, next recovery week, next milestone. */
export function trainingStatusParts({ today, currentPhase, timeline, milestones, weeks }: StatusSources): string[] {
  const now = weeks.find((week) => week.week_start <= today && today <= week.week_end)
  const programId = now?.plan_id ?? timeline?.main_plan_id
  const program = programId && timeline?.plans.find((plan) => plan.id === programId)
  const fatigue = weeks.find((week) => week.week_start > today && normalizeFatigueType(week.fatigue_type))
  const [milestone] = milestones.filter(({ date }) => date >= today).sort((a, b) => a.date.localeCompare(b.date))
  const parts = [
    currentPhase && phasePart(currentPhase, today),
    program && (program.name || 'Program'),
    now?.block_name && `${now.block_name}${now.block_week ? ` · week ${now.block_week}` : ''}`,
    fatigue &&
      `${FATIGUE_KINDS[normalizeFatigueType(fatigue.fatigue_type)!].label} in ${weeksUntil(today, fatigue.week_start)} wk`,
    milestone && `${milestone.name} in ${weeksUntil(today, milestone.date)} wk`,
  ]
  return parts.filter((part) => typeof part === 'string' && part !== '') as string[]
}

function phasePart(phase: CoachingPhase, today: string): string {
  if (!hasBegun(phase, today)) return `${phaseLabel(phase)} · ${phaseStartText(phase, today)}`
  const { n, of } = phaseWeekPosition(phase, today)
  return `${phaseLabel(phase)} · week ${n}${of ? ` of ${of}` : ''}`
}

/** The programs that have a place in time. Cardio is planned apart. */
export const datedPrograms = (timeline: TrainingTimeline | undefined) =>
  (timeline?.plans ?? []).filter(
    (plan): plan is TimelinePlan & { start_date: string } => !plan.is_cardio && Boolean(plan.start_date),
  )

export const planEnd = (plan: TimelinePlan) => plan.end_date || plan.program_end_date

const earliest = (days: string[]) => days.toSorted()[0]!
const latest = (days: string[]) => days.toSorted().at(-1)!

/** The days that the volume chart and the timeline cover. A chosen block is always inside. */
export function trainingRange(
  choice: RangeChoice,
  today: string,
  currentPhase: CoachingPhase | null,
  timeline: TrainingTimeline | undefined,
  block: TimelineBlock | null,
): DayRange {
  const soon = shiftIsoDate(today, 28)
  const range =
    choice === 'phase' && currentPhase
      ? { from: currentPhase.start_date, to: phaseShownUntil(currentPhase, today) ?? soon }
      : rangeOfPrograms(datedPrograms(timeline), today, soon)
  return block ? { from: earliest([range.from, block.start_date]), to: latest([range.to, block.end_date]) } : range
}

function rangeOfPrograms(plans: (TimelinePlan & { start_date: string })[], today: string, soon: string): DayRange {
  if (plans.length === 0) return { from: shiftIsoDate(today, -84), to: soon }
  return {
    from: earliest(plans.map((plan) => plan.start_date)),
    to: latest([soon, ...plans.map((plan) => planEnd(plan) ?? today)]),
  }
}

/** Places days on a line that shows a range, in percent of its width. */
export function timelineScale({ from, to }: DayRange) {
  const days = Math.max(1, daysBetween(from, to) + 1)
  const position = (day: string) => Math.min(100, Math.max(0, (daysBetween(from, day) / days) * 100))
  return {
    position,
    /** Nothing is too thin to be seen. */
    width: (start: string, end: string | null) => {
      const endsAt = Math.min(100, position(end ?? to) + 100 / days)
      return Math.max(0.5, endsAt - position(start))
    },
    overlaps: (start: string, end: string | null) => (end ?? to) >= from && start <= to,
  }
}

/** Spreads spans over as few rows as they need to stand clear of each other. Returns the row of each. */
export function rowsOfSpans(spans: { start: string; end: string | null }[]): number[] {
  const rowEnds: (string | null)[] = []
  return spans.map(({ start, end }) => {
    const free = rowEnds.findIndex((rowEnd) => rowEnd !== null && rowEnd < start)
    const row = free < 0 ? rowEnds.length : free
    rowEnds[row] = end
    return row
  })
}
