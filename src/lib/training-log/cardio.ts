import { formatMinSec, formatNumber } from '@/lib/base/formats'
import type { UnitSystem } from '@/lib/base/units'

export const CARDIO_ACTIVITY_LABELS: Record<string, string> = {
  run: 'Run',
  walk: 'Walk',
  incline_walk: 'Incline walk',
  hike: 'Hike',
  bike: 'Bike',
  indoor_bike: 'Indoor bike',
  elliptical: 'Elliptical',
  rower: 'Rower',
  stairs: 'Stairs',
  swim: 'Swim',
  other: 'Other',
}

export const METERS_PER_MILE = 1609.344

export function cardioActivityLabel(activity: string | null | undefined, fallback = 'Cardio'): string {
  return activity ? (CARDIO_ACTIVITY_LABELS[activity] ?? activity) : fallback
}

export interface CardioPaceUnit {
  /** A pace is seconds per distance, a speed distances per hour. */
  kind: 'pace' | 'speed'
  /** The distance in metres. */
  per: number
  label: string
}

const PACED_ON_FOOT = ['run', 'walk', 'incline_walk', 'hike']

/** What an activity is measured by: runners read a pace, cyclists a speed. */
export function cardioPaceUnit(activity: string | null | undefined, unitSystem: UnitSystem): CardioPaceUnit {
  const isImperial = unitSystem === 'imperial'
  if (activity === 'rower') return { kind: 'pace', per: 500, label: '/500m' }
  if (activity === 'swim') return { kind: 'pace', per: 100, label: '/100m' }
  const per = isImperial ? METERS_PER_MILE : 1000
  if (activity && PACED_ON_FOOT.includes(activity)) return { kind: 'pace', per, label: isImperial ? '/mi' : '/km' }
  return { kind: 'speed', per, label: isImperial ? 'mph' : 'km/h' }
}

/** "5:00 /km" or "20.0 km/h"; none without a distance and a duration. */
export function formatCardioPace(
  distanceM: number | null | undefined,
  durationMinutes: number | null | undefined,
  activity: string | null | undefined,
  unitSystem: UnitSystem,
): string | null {
  if (!distanceM || !durationMinutes || distanceM < 0 || durationMinutes < 0) return null
  const unit = cardioPaceUnit(activity, unitSystem)
  const distances = distanceM / unit.per
  if (unit.kind === 'pace') return `${formatMinSec((durationMinutes * 60) / distances)} ${unit.label}`
  return `${oneDecimal(distances / (durationMinutes / 60))} ${unit.label}`
}

/** Slower than this, a watch measures standing still. */
const STANDING_MPS = 0.05

/** A speed in metres per second as seconds per distance or distances per hour. */
export function paceOrSpeed(
  speedMps: number | null | undefined,
  unit: Pick<CardioPaceUnit, 'kind' | 'per'>,
): number | null {
  if (speedMps == null || speedMps <= STANDING_MPS) return null
  return unit.kind === 'pace' ? unit.per / speedMps : (speedMps * 3600) / unit.per
}

/** "5.0 km", "3.1 mi" */
export function formatDistance(metres: number | null | undefined, unitSystem: UnitSystem): string {
  if (metres == null) return ''
  return unitSystem === 'imperial' ? `${oneDecimal(metres / METERS_PER_MILE)} mi` : `${oneDecimal(metres / 1000)} km`
}

const oneDecimal = (value: number) => formatNumber(value, 1)

export interface CardioRow {
  distanceM?: number | null
  durationMinutes?: number | null
  avgHr?: number | null
  maxHr?: number | null
  caloriesKcal?: number | null
}

export type CardioColumn = 'distance' | 'pace' | 'avgHr' | 'maxHr' | 'calories'

/** The optional columns that any of the rows can fill. */
export function cardioColumnsPresent(rows: CardioRow[], withDetails = false): CardioColumn[] {
  const columns: [CardioColumn, boolean][] = [
    ['distance', rows.some((row) => row.distanceM != null)],
    ['pace', rows.some((row) => row.distanceM != null && row.durationMinutes != null)],
    ['avgHr', rows.some((row) => row.avgHr != null)],
    ['maxHr', withDetails && rows.some((row) => row.maxHr != null)],
    ['calories', withDetails && rows.some((row) => row.caloriesKcal != null)],
  ]
  return columns.filter(([, isPresent]) => isPresent).map(([column]) => column)
}

export interface ZoneInterval {
  minutes?: number | null
  min?: number | null
  max?: number | null
}

/** How many of the intervals with a bound were kept to it. */
export function cardioZoneCompliance(intervals: ZoneInterval[]): { inRange: number; of: number } {
  const bounded = intervals.filter(({ min, max }) => min != null || max != null)
  const inRange = bounded.filter(({ minutes, min, max }) => {
    const done = minutes ?? 0
    return done >= (min ?? 0) && done <= (max ?? Number.POSITIVE_INFINITY)
  })
  return { inRange: inRange.length, of: bounded.length }
}

/** The highest heart rate of any session: the zones of each are estimated from it. */
export const observedMaxHrOf = (logs: Pick<CardioRow, 'avgHr' | 'maxHr'>[]): number | null =>
  logs.reduce((max, { avgHr, maxHr }) => Math.max(max, maxHr ?? 0, avgHr ?? 0), 0) || null
