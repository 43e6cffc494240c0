/*
 * Sums up a training block for display from its weekly statistics: where it stands today, what was
 * planned, what was done and which muscles get the most sets. weeksOfBlock picks the weeks by plan
 * and block; blockFacts and topMuscles use every week they are handed, so the list has to be
 * narrowed first. Planned averages cover all of those weeks, but results count only weeks that
 * have begun.
 */
import { daysBetween, type IsoDay } from '@/lib/base/dates'
import { formatNumber } from '@/lib/base/formats'
import { average, sumOf, toTenth } from '@/lib/base/numbers'
import type { TimelineBlock, TimelinePlan } from '@/lib/client-training/records'
import { FATIGUE_KINDS, normalizeFatigueType } from '@/lib/program/fatigue'
import { numberOrNull } from '@/lib/training-log/records'
import type { WeekStats } from '@/lib/training-log/statistics'
import { DASH } from './texts'

export const weeksOfBlock = (weeks: WeekStats[], plan: TimelinePlan, block: TimelineBlock) =>
  weeks.filter(({ plan_id, block_id }) => plan_id === plan.id && block_id === block.id)

/**
 * Both end days belong to the block, hence the added day: 27 days between first and last make 28
 * days, or 4 weeks.
 */
export const blockLength = ({ start_date, end_date }: TimelineBlock) =>
  Math.round((daysBetween(start_date, end_date) + 1) / 7)

function statusText(block: TimelineBlock, today: IsoDay): string {
  // ISO days sort as text, and the comparisons are strict, so a block is still current on its
  // first and last day.
  if (block.end_date < today) return 'Completed'
  if (block.start_date > today) return 'Upcoming'
  // Seven days after the start, 7 / 7 + 1 gives week 2.
  return `Current · week ${Math.floor(daysBetween(block.start_date, today) / 7) + 1} of ${blockLength(block)}`
}

/** What a training block planned and what came of it, in the words of its popup. */
export function blockFacts(weeks: WeekStats[], block: TimelineBlock, today: IsoDay) {
  // A week counts from its first day, so the current one already adds all its planned sessions and
  // sets to the totals.
  const started = weeks.filter(({ week_start }) => week_start <= today)
  const total = (field: 'workouts_done' | 'workouts_planned' | 'sets_done' | 'sets_planned') =>
    sumOf(started.map((week) => week[field] ?? 0))
  const sessions = average(weeks.map((week) => week.workouts_planned ?? 0))
  const sets = average(weeks.map((week) => week.sets_planned ?? 0))
  // Weeks to come are left out so that they don't pull the average down. A week that has begun
  // without a logged load counts as 0: 12,000 kg and nothing average 6 t.
  const tonnes = average(started.map((week) => (numberOrNull(week.tonnes_kg) ?? 0) / 1000))
  // Weeks whose fatigue type isn't recognised return an empty list, which flatMap drops.
  const fatigue = weeks.flatMap(({ fatigue_type, program_week }) => {
    const kind = normalizeFatigueType(fatigue_type)
    return kind ? `${FATIGUE_KINDS[kind].label.toLowerCase()} W${program_week}` : []
  })
  return {
    status: statusText(block, today),
    isOver: block.end_date < today,
    sessions: sessions === null ? DASH : `${toTenth(sessions)} planned`,
    sets: sets === null ? DASH : `${Math.round(sets)} planned`,
    done:
      started.length === 0
        ? 'Not started'
        : `${total('workouts_done')} of ${total('workouts_planned')} sessions · ${total('sets_done')} of ${total('sets_planned')} sets`,
    tonnes: tonnes === null ? DASH : `${formatNumber(tonnes, 1)} t logged`,
    fatigue: fatigue.join(', ') || 'None',
  }
}

/** By week and muscle, the planned sets. */
type PlannedSets = Record<string, Record<string, { planned: number }> | undefined>

/** The muscles with the most planned sets a week, the first three. */
export function topMuscles(weeks: WeekStats[], byWeek: PlannedSets): { muscle: string; sets: number }[] {
  const totals = new Map<string, number>()
  for (const { week_start } of weeks) {
    for (const [muscle, { planned }] of Object.entries(byWeek[week_start] ?? {})) {
      totals.set(muscle, (totals.get(muscle) ?? 0) + planned)
    }
  }
  // Ranked by the unrounded totals; only the shown number is divided by all weeks, including those
  // without an entry in byWeek. 10 and 5 sets over two weeks give 7.5, shown as 8.
  return [...totals]
    .filter(([, sets]) => sets > 0)
    .sort(([, a], [, b]) => b - a)
    .slice(0, 3)
    .map(([muscle, sets]) => ({ muscle, sets: Math.round(sets / Math.max(1, weeks.length)) }))
}
