import { isDeepStrictEqual } from 'node:util'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { groupBy } from '@/lib/base/objects'
import type { WeekStart } from '@/lib/base/weekStart'
import {
  adjustedGoal,
  type DietStrategy,
  type StrategyScheduleRow,
  strategyForDay,
} from '@/lib/client-nutrition/strategies'
import { mondayIndex } from '@/lib/client-training/activities/repeat'
import { TARGET_KIND_LABELS } from '@/lib/goals/roadmap/texts'
import type {
  DietStrategySpan,
  TargetChange,
  TargetDay,
  TargetKind,
  TargetValues,
  TargetWeek,
} from '@/lib/training-log/statistics'
import { weekStartKey } from '@/lib/training-log/weeks'
import { invalid } from '../errors'
import { checkTime } from '../store/timeLimit'

/*
 * What counts for a client on a day: the target in force and the value in force. Targets, week statistics, roadmap,
 * Daily Data and the dashboard all ask here, so they agree.
 */

/** A target as it was set: it applies from its day until the next one of its kind. */
export interface TargetVersion {
  kind: TargetKind
  effective_date: IsoDay
  /** Nothing means that there is no target from this day on. */
  values: TargetValues[TargetKind] | null
  /** What made it; "initial" is what was in force when the history began, and counts for all days before as well. */
  source: string
  created_at: string
  /** The client's day on which it was set. One that is dated back also holds over what had been set until then. */
  set_on?: IsoDay
  /** It counts for no day any more: a scheduled one that was called off, or one that a newer one had replaced already. */
  overruled?: 'cancelled' | 'past' | null
}

/** All that decides what a client's targets are on a day. */
export interface TargetRecords {
  versions: TargetVersion[]
  /** The days of the client's diet strategies, each with its strategy. */
  strategyDays: StrategyScheduleRow[]
}

interface Span {
  from: IsoDay
  values: TargetVersion['values']
}

/** The versions of one kind that count for any day. */
function counting<Version extends TargetVersion>(versions: Version[]): Version[] {
  const standing = versions.filter(({ overruled }) => !overruled)
  const datedBack = standing.filter(({ effective_date, set_on }) => set_on && effective_date < set_on)
  const isOutdone = ({ effective_date, created_at, source }: Version) =>
    source !== 'initial' &&
    datedBack.some(
      (later) =>
        later.created_at > created_at && later.effective_date < effective_date && effective_date <= later.set_on!,
    )
  return datedBack.length > 0 ? standing.filter((version) => !isOutdone(version)) : standing
}

/** The versions of one kind that ever come into force, in time; of several for one day the last one made holds. */
function spansOf(versions: TargetVersion[], kind: TargetKind): Span[] {
  const byDay = new Map<IsoDay, Span>()
  for (const version of counting(versions.filter((one) => one.kind === kind)).sort(byTime)) {
    const from = version.source === 'initial' ? '' : version.effective_date
    byDay.set(from, { from, values: version.values })
  }
  return [...byDay.values()].sort((a, b) => (a.from < b.from ? -1 : 1))
}

const byTime = (a: TargetVersion, b: TargetVersion) =>
  a.effective_date === b.effective_date
    ? a.created_at.localeCompare(b.created_at)
    : a.effective_date.localeCompare(b.effective_date)

const KINDS = Object.keys(TARGET_KIND_LABELS) as TargetKind[]

/** The diet strategy that holds each day from one to another, as far as there is one. */
function strategiesByDay(rows: StrategyScheduleRow[], from: IsoDay, to: IsoDay): Map<IsoDay, DietStrategy> {
  const byDate = groupBy(
    rows.filter((row) => row.nutrition_diet_strategies),
    (row) => row.scheduled_date,
  )
  const weekly = byDate.get(null) ?? []
  const found = new Map<IsoDay, DietStrategy>()
  if (byDate.size === 0) return found
  for (const date of daysFrom(from, to)) {
    checkTime()
    const row = strategyForDay([...weekly, ...(byDate.get(date) ?? [])], date, mondayIndex(date))
    if (row) found.set(date, row.nutrition_diet_strategies!)
  }
  return found
}

/** The targets in force on each day from one to another, both included: diet strategies are laid over the goal. */
export function targetDays({ versions, strategyDays }: TargetRecords, from: IsoDay, to: IsoDay): TargetDay[] {
  const strategies = strategiesByDay(strategyDays, from, to)
  return standingDays(versions, from, to).map((day) => {
    const strategy = strategies.get(day.date)
    if (!strategy) return day
    const nutrition_strategy = { type: strategy.strategy_type, name: strategy.name }
    const nutrition = day.nutrition && adjustedGoal(day.nutrition, strategy)
    return { ...day, nutrition, nutrition_strategy, nutrition_goal: day.nutrition }
  })
}

/** The targets as they were set, whatever a diet strategy makes of them. */
function standingDays(versions: TargetVersion[], from: IsoDay, to: IsoDay): TargetDay[] {
  const timelines = KINDS.map((kind) => ({ kind, spans: spansOf(versions, kind), at: -1 }))
  return daysFrom(from, to).map((date) => {
    const day: Record<string, unknown> = { date }
    for (const timeline of timelines) {
      while (timeline.spans[timeline.at + 1] && timeline.spans[timeline.at + 1]!.from <= date) timeline.at += 1
      day[timeline.kind] = timeline.spans[timeline.at]?.values ?? null
    }
    return day as TargetDay
  })
}

/** Twenty years. Whatever a request says, no longer range is walked through. */
const MAX_DAYS = 7305

function refuseLongRange(from: IsoDay, to: IsoDay) {
  if (!(daysBetween(from, to) <= MAX_DAYS)) throw invalid('to', 'This range of days is too long.')
}

/** Every day from one to another, both included. */
export function daysFrom(from: IsoDay, to: IsoDay): IsoDay[] {
  refuseLongRange(from, to)
  const days: IsoDay[] = []
  for (let day = from; day <= to; day = shiftIsoDate(day, 1)) days.push(day)
  return days
}

/** The days from one to another on which a target became another one. */
export function targetChanges(versions: TargetVersion[], from: IsoDay, to: IsoDay): TargetChange[] {
  const changes = KINDS.flatMap((kind) =>
    spansOf(versions, kind).flatMap((span, index, spans) => {
      const before = spans[index - 1]?.values ?? null
      if (span.from < from || span.from > to || isDeepStrictEqual(before, span.values)) return []
      return [{ date: span.from, kind, ...(before && { from: before }), to: span.values } as TargetChange]
    }),
  )
  return changes.sort((a, b) => a.date.localeCompare(b.date))
}

/** The diet strategies of each week, each with its days in that week. */
export function strategiesOfWeeks({ strategyDays }: TargetRecords, weeks: Week[]): DietStrategySpan[][] {
  const days = strategiesByDay(strategyDays, weeks[0]!.week_start, weeks.at(-1)!.week_end)
  return weeks.map(({ week_start, week_end }) => {
    const held = daysFrom(week_start, week_end).flatMap((date) => {
      const strategy = days.get(date)
      return strategy ? { date, strategy } : []
    })
    return [...groupBy(held, ({ strategy }) => strategy.id).values()].map((own) => {
      const { strategy_type, name } = own[0]!.strategy
      return { type: strategy_type, name, dates: own.map(({ date }) => date) }
    })
  })
}

/** The weeks that the days touch, each with its changes and the targets that were set at its end. */
export function targetWeeks(
  versions: TargetVersion[],
  from: IsoDay,
  to: IsoDay,
  weekStartsOn: WeekStart,
): (TargetWeek & Omit<TargetDay, 'date'>)[] {
  return weeksFrom(from, to, weekStartsOn).map((week) => {
    const [{ date: _, ...targets }] = standingDays(versions, week.week_end, week.week_end) as [TargetDay]
    return { ...week, changes: targetChanges(versions, week.week_start, week.week_end), ...targets }
  })
}

export interface Week {
  week_start: IsoDay
  week_end: IsoDay
}

/** The whole weeks that hold the days from one to another. */
export function weeksFrom(from: IsoDay, to: IsoDay, weekStartsOn: WeekStart): Week[] {
  refuseLongRange(from, to)
  const weeks: Week[] = []
  for (let start = weekStartKey(from, weekStartsOn); start <= to; start = shiftIsoDate(start, 7)) {
    weeks.push({ week_start: start, week_end: shiftIsoDate(start, 6) })
  }
  return weeks
}

export type TargetStatus = 'in_force' | 'scheduled' | 'cancelled' | 'replaced' | 'past'

/** All versions of one kind with what has become of them, the newest day first. */
export function targetHistory<Version extends TargetVersion>(
  versions: Version[],
  today: IsoDay,
): (Version & { status: TargetStatus })[] {
  const decided = new Set<IsoDay>()
  const counted = new Set(counting(versions))
  let hasCurrent = false
  return versions
    .toSorted((a, b) => byTime(b, a))
    .map((version) => {
      if (!counted.has(version)) return { ...version, status: version.overruled ?? 'past' }
      let status: TargetStatus = 'past'
      if (decided.has(version.effective_date)) status = 'replaced'
      else if (version.effective_date > today) status = 'scheduled'
      else if (!hasCurrent) status = 'in_force'
      hasCurrent ||= status === 'in_force'
      decided.add(version.effective_date)
      return { ...version, status }
    })
}
