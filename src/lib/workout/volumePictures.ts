/*
 * Turns the volumes per muscle into the numbers and colours of two pictures, a radar chart and a
 * body map. Both add up muscles by the groups of a shared table through sumOf, and
 * bodyMapHeatColor takes a total and the max from bodyMapTotals.
 */
import { BODY_MAP_GROUPS, type BodyMapGroup, RADAR_AXES } from '@/data/workout/muscleGroups'
import { type MuscleVolume, twoDecimals } from './volume'

type Amount = (volume: MuscleVolume) => number

/**
 * Muscles without volume add nothing, so a group may come out as 0.
 */
const sumOf = (volumes: MuscleVolume[], muscles: readonly string[], amount: Amount) =>
  twoDecimals(volumes.filter(({ muscle }) => muscles.includes(muscle)).reduce((sum, one) => sum + amount(one), 0))

export interface RadarAxis {
  axis: string
  direct: number
  total: number
}

export const radarAxes = (volumes: MuscleVolume[]): RadarAxis[] =>
  Object.entries(RADAR_AXES).map(([axis, muscles]) => ({
    axis,
    direct: sumOf(volumes, muscles, (one) => one.directSets),
    total: sumOf(volumes, muscles, (one) => one.totalSets),
  }))

export interface BodyMapTotals {
  totals: Record<BodyMapGroup, number>
  /** What the strongest colour stands for. */
  max: number
}

export function bodyMapTotals(volumes: MuscleVolume[]): BodyMapTotals {
  const entries = Object.entries(BODY_MAP_GROUPS).map(([group, muscles]): [string, number] => [
    group,
    sumOf(volumes, muscles, (one) => one.directSets + one.fractionalSets),
  ])
  // Full Body doesn't set the scale. The floor of 1 keeps small totals pale: a top total of 0.5 is
  // drawn at half strength.
  const max = Math.max(1, ...entries.filter(([group]) => group !== 'Full Body').map(([, total]) => total))
  return { totals: Object.fromEntries(entries) as BodyMapTotals['totals'], max }
}

const mix = (color: string, percent: number) => `color-mix(in srgb, hsl(var(${color})) ${percent}%, hsl(var(--card)))`

export const EMPTY_BODY_FILL = mix('--muted', 45)

/** The more sets, the stronger the colour. */
export function bodyMapHeatColor(total: number, max: number): string {
  if (total <= 0 || max <= 0) return EMPTY_BODY_FILL
  // Runs from just above 22% to 90%; half of the max gives 22 + 34 = 56%. Totals above the max, as
  // Full Body can have, stay at 90%.
  return mix('--primary', Math.round(22 + 68 * Math.min(total / max, 1)))
}
