import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { meanOf } from '@/lib/base/numbers'
import type { MetricEntry } from '@/lib/metrics/entries'

/** The daily question that marks the days of a period. */
export const PERIOD_METRIC_KEY = 'sys-period-start'
const USUAL_CYCLE_LENGTH = 28
const USUAL_PERIOD_LENGTH = 5
/** How far back an average looks. */
const WINDOW = 6

export const isPeriodEntry = ({ value, text_value }: Pick<MetricEntry, 'value' | 'text_value'>) =>
  Number(value) === 1 || text_value === 'period' || text_value === 'true'

/** Consecutive days of one period. */
export interface PeriodRun {
  start: IsoDay
  end: IsoDay
  length: number
}

export function periodRuns(days: Iterable<IsoDay>): PeriodRun[] {
  const runs: PeriodRun[] = []
  for (const day of [...new Set(days)].sort()) {
    const last = runs.at(-1)
    if (last && shiftIsoDate(last.end, 1) === day) {
      last.end = day
      last.length += 1
    } else runs.push({ start: day, end: day, length: 1 })
  }
  return runs
}

/** The first day of each period. */
export const periodStarts = (days: Iterable<IsoDay>): IsoDay[] => periodRuns(days).map((run) => run.start)

/** Days from one period to the next. A gap that no cycle has means that days were not marked, and doesn't count. */
export function averageCycleLength(starts: IsoDay[], fallback = USUAL_CYCLE_LENGTH, window = WINDOW): number {
  const gaps = starts
    .slice(1)
    .map((start, index) => daysBetween(starts[index]!, start))
    .filter((gap) => gap >= 15 && gap <= 60)
    .slice(-window)
  return gaps.length ? Math.round(meanOf(gaps)) : fallback
}

export function averagePeriodLength(runs: PeriodRun[], fallback = USUAL_PERIOD_LENGTH, window = WINDOW): number {
  const lengths = runs
    .slice(-window)
    .map((run) => run.length)
    .filter((length) => length <= 12)
  return lengths.length ? Math.round(meanOf(lengths)) : fallback
}

export const latestPeriodStart = (starts: IsoDay[], date: IsoDay): IsoDay | undefined =>
  starts.findLast((start) => start <= date)

/** The first day of a period is day 1; none before the first one known. */
export function cycleDayOn(starts: IsoDay[], date: IsoDay): number | null {
  const start = latestPeriodStart(starts, date)
  return start ? daysBetween(start, date) + 1 : null
}

export interface CyclePhase {
  name: 'menstrual' | 'follicular' | 'ovulatory' | 'luteal'
  label: string
  /** Classes of the ground and of the text on it. */
  color: string
  textColor: string
}

export const CYCLE_PHASES: CyclePhase[] = [
  {
    name: 'menstrual',
    label: 'Menstrual',
    color: 'bg-pink-100 dark:bg-pink-500/15',
    textColor: 'text-pink-700 dark:text-pink-300',
  },
  {
    name: 'follicular',
    label: 'Follicular',
    color: 'bg-sky-100 dark:bg-sky-500/15',
    textColor: 'text-sky-700 dark:text-sky-300',
  },
  {
    name: 'ovulatory',
    label: 'Ovulatory',
    color: 'bg-purple-100 dark:bg-purple-500/15',
    textColor: 'text-purple-700 dark:text-purple-300',
  },
  {
    name: 'luteal',
    label: 'Luteal',
    color: 'bg-amber-100 dark:bg-amber-500/15',
    textColor: 'text-amber-800 dark:text-amber-300',
  },
]

/** The last days of the first three phases in a cycle of the usual length. */
const PHASE_ENDS = [5, 13, 16]

export function cyclePhaseOn(cycleDay: number, cycleLength = USUAL_CYCLE_LENGTH): CyclePhase {
  const at = PHASE_ENDS.findIndex((end) => cycleDay <= Math.round((end * cycleLength) / USUAL_CYCLE_LENGTH))
  return CYCLE_PHASES.at(at)!
}

/** How long after the usual end of a cycle it still counts as the same. */
const LATEST_DELAY = 14
/** Some cards load one year of days: what they leave out must change nothing, nor a period that they cut off. */
const HISTORY_DAYS = 350

/** How long a cycle is, by the periods up to a day. `usualCycle` is taken while there is too little history. */
export const cycleLengthOn = (starts: IsoDay[], date: IsoDay, usualCycle?: number) =>
  averageCycleLength(
    starts.filter((start) => start <= date && daysBetween(start, date) <= HISTORY_DAYS),
    usualCycle,
  )

/** None once the next period is so late that the cycle says nothing any more. */
export function cyclePhaseOfDay(starts: IsoDay[], date: IsoDay, usualCycle?: number): CyclePhase | null {
  const [day, length] = [cycleDayOn(starts, date), cycleLengthOn(starts, date, usualCycle)]
  return day !== null && day <= length + LATEST_DELAY ? cyclePhaseOn(day, length) : null
}

export const expectedPeriodStart = (start: IsoDay, cycleLength: number): IsoDay => shiftIsoDate(start, cycleLength)

export interface PeriodTiming {
  text: string
  type: 'on_time' | 'late' | 'early'
}

/** How a period's first day compares with the day on which it was expected; null for the first one known. */
export function periodTiming(starts: IsoDay[], date: IsoDay, cycleLength: number): PeriodTiming | null {
  const previous = starts.findLast((start) => start < date)
  if (!previous) return null
  const late = daysBetween(expectedPeriodStart(previous, cycleLength), date)
  if (late === 0) return { text: 'On time', type: 'on_time' }
  return late > 0 ? { text: `${late}d late`, type: 'late' } : { text: `${-late}d early`, type: 'early' }
}

/** How a marked day joins the marked days beside it. */
export function periodBandShape(date: IsoDay, days: ReadonlySet<IsoDay>): 'single' | 'start' | 'middle' | 'end' {
  const [before, after] = [days.has(shiftIsoDate(date, -1)), days.has(shiftIsoDate(date, 1))]
  if (before) return after ? 'middle' : 'end'
  return after ? 'start' : 'single'
}

/** Where a client stands in their cycle, as the days of their periods tell. */
export interface CycleFigures {
  latest: PeriodRun
  averageCycle: number
  averagePeriod: number
  cycleDay: number
  phase: CyclePhase | null
  nextStart: IsoDay
  /** Negative once it should have begun. */
  daysToNext: number
  /** The days of the next period, while it is not late. */
  expectedDays: IsoDay[]
}

/** Null without any period. */
export function cycleFigures(days: Iterable<IsoDay>, today: IsoDay, usualCycle?: number): CycleFigures | null {
  const runs = periodRuns(days)
  const latest = runs.at(-1)
  if (!latest) return null
  const starts = runs.map(({ start }) => start)
  const averageCycle = cycleLengthOn(starts, today, usualCycle)
  const averagePeriod = averagePeriodLength(runs)
  const cycleDay = daysBetween(latest.start, today) + 1
  const nextStart = expectedPeriodStart(latest.start, averageCycle)
  const daysToNext = daysBetween(today, nextStart)
  return {
    latest,
    averageCycle,
    averagePeriod,
    cycleDay,
    phase: cyclePhaseOfDay(starts, today, usualCycle),
    nextStart,
    daysToNext,
    expectedDays: daysToNext < 0 ? [] : Array.from({ length: averagePeriod }, (_, day) => shiftIsoDate(nextStart, day)),
  }
}
