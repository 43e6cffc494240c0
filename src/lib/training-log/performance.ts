import { sumOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import {
  type BestSet,
  estimatedOneRepMax,
  liftedKg,
  type OneRepMaxFormula,
  SAME_LOAD_KG,
  setLoadAndReps,
} from './bestSets'
import { type LoggedSet, toLoggedSet } from './history'
import { isSameRecordSet } from './recentRecords'
import type { RecordSet, TestedRecords, WorkoutLog } from './records'
import { workoutLogDay } from './records'
import { workingSets } from './sets'

/** One logged set of an exercise, with the log that it stands in. */
export interface PerformanceSet extends LoggedSet {
  workoutLogId: string
  /** "yyyy-MM-dd" */
  workoutDate: string
}

/** One logged workout of an exercise. Weights are in kilograms. */
export interface PerformancePoint {
  workoutLogId: string
  date: string
  /** The heaviest working set. */
  top: BestSet | null
  /** The best estimated one-repetition maximum. */
  est: number | null
  volume: number
  /** Heavier than every top set before. */
  isRecord: boolean
}

export const performanceSetsOf = (logs: WorkoutLog[], exerciseId: string): PerformanceSet[] =>
  logs.flatMap((log) => {
    const workoutDate = workoutLogDay(log)
    if (!workoutDate) return []
    return log.set_logs
      .filter((set) => set.exercise_id === exerciseId)
      .map((set) => ({ ...toLoggedSet(set), workoutLogId: log.id, workoutDate }))
  })

/** The kilograms lifted in each workout, not rounded: in pounds 225 × 10 would become 2,251. */
export const volumeByWorkout = (sets: PerformanceSet[]): ReadonlyMap<string, number> =>
  new Map([...groupBy(workingSets(sets), (set) => set.workoutLogId)].map(([id, own]) => [id, sumOf(own.map(liftedKg))]))

/** One point for each workout, in the order of time. Warm-ups never count, every other kind does. */
export function performancePoints(sets: PerformanceSet[], formula: OneRepMaxFormula): PerformancePoint[] {
  const volumes = volumeByWorkout(sets)
  const points = [...groupBy(workingSets(sets), (set) => set.workoutLogId)].map(([workoutLogId, own]) => {
    const lifted = own.flatMap((set) => setLoadAndReps(set) ?? [])
    const estimates = lifted.flatMap(({ kg, reps }) => estimatedOneRepMax(kg, reps, formula) ?? [])
    return {
      workoutLogId,
      date: own[0]!.workoutDate,
      top: lifted.reduce<BestSet | null>((top, set) => (top && !isHeavier(set, top) ? top : set), null),
      est: estimates.length > 0 ? Math.max(...estimates) : null,
      volume: Math.round(volumes.get(workoutLogId)!),
    }
  })
  points.sort((a, b) => a.date.localeCompare(b.date) || a.workoutLogId.localeCompare(b.workoutLogId))
  let best = 0
  return points.map((point) => {
    const isRecord = point.top !== null && point.top.kg - best > SAME_LOAD_KG
    if (isRecord) best = point.top!.kg
    return { ...point, isRecord }
  })
}

function isHeavier(one: BestSet, other: BestSet): boolean {
  const difference = one.kg - other.kg
  return difference > SAME_LOAD_KG || (Math.abs(difference) <= SAME_LOAD_KG && one.reps > other.reps)
}

/** The largest estimate, the earliest of equal ones. */
export function bestEstimate(points: PerformancePoint[]): { est: number; date: string } | null {
  let best: { est: number; date: string } | null = null
  for (const { est, date } of points) if (est !== null && (!best || est > best.est)) best = { est, date }
  return best
}

export interface RecordRow {
  /** "with 1+ rep and 3+ reps" */
  label: string
  record: RecordSet
}

const RECORD_KINDS = [
  { key: 'real_1rm', threshold: '1+ rep' },
  { key: 'real_3rm', threshold: '3+ reps' },
  { key: 'real_5rm', threshold: '5+ reps' },
] as const

/** The tested records from the heaviest on; one set that holds several of them is one row. */
export function recordRows(records: TestedRecords | null | undefined): (RecordRow & { count: number })[] {
  const rows: { thresholds: string[]; record: RecordSet }[] = []
  for (const { key, threshold } of RECORD_KINDS) {
    const record = records?.[key]
    if (!record) continue
    const above = rows.at(-1)
    if (above && isSameRecordSet(above.record, record)) above.thresholds.push(threshold)
    else rows.push({ thresholds: [threshold], record })
  }
  const listing = new Intl.ListFormat('en-GB')
  return rows.map(({ thresholds, record }) => ({
    label: `with ${listing.format(thresholds)}`,
    count: thresholds.length,
    record,
  }))
}

/** The periods of the progress chart. */
export const CHART_PERIODS = [
  { value: '1m', label: '1M', months: 1 },
  { value: '3m', label: '3M', months: 3 },
  { value: '6m', label: '6M', months: 6 },
  { value: '1y', label: '1Y', months: 12 },
  { value: 'custom', label: 'Custom', months: null },
] as const

export type ChartPeriod = (typeof CHART_PERIODS)[number]['value']
