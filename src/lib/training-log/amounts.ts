import { formatMinSec } from '@/lib/base/formats'
import { roundTo } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'
import { METRIC_TEXTS } from '@/lib/workout/amountTexts'
import { METERS_PER_MILE } from './cardio'
import type { SetLog } from './records'

/** What a set can be counted in besides repetitions, under the names that metrics of a workout have. */
export type AmountType = 'time' | 'distance' | 'calories'

export type Amounts = Partial<Record<AmountType, number | null>>

/** With how much each unit is in the first one, in which sets are stored. */
const KINDS: Record<AmountType, { label: string; units: Record<string, number> }> = {
  time: { label: 'Time', units: { sec: 1, min: 60 } },
  distance: { label: 'Distance', units: { m: 1, km: 1000, mi: METERS_PER_MILE, yd: 0.9144 } },
  calories: { label: 'Calories', units: { kcal: 1 } },
}

const AMOUNT_TYPES = Object.keys(KINDS) as AmountType[]

export const isAmountType = (type: string | null | undefined): type is AmountType =>
  AMOUNT_TYPES.includes(type as AmountType)

/** One column of the log-workout dialog. */
export interface AmountField {
  type: AmountType
  unit: string
  /** The number or range that was asked for, in this unit. */
  asked?: string
}

/** It is typed in the unit in which it was asked for: "20 min" in minutes. */
export function amountField(type: AmountType, text = ''): AmountField {
  const reading = METRIC_TEXTS[type]?.read(text)
  const first = Object.keys(KINDS[type].units)[0]!
  if (reading?.kind !== 'number') return { type, unit: first }
  return { type, unit: reading.unit ?? first, asked: reading.value || undefined }
}

export const amountLabel = ({ type, unit }: AmountField) => `${KINDS[type].label} (${unit})`

/** How much one of the field's unit is, in the unit that sets are stored in. */
export const sizeOf = ({ type, unit }: AmountField) => KINDS[type].units[unit] ?? 1

export const shownAmount = (amounts: Amounts | undefined, field: AmountField): number | null => {
  const amount = amounts?.[field.type] ?? null
  return amount && roundTo(amount / sizeOf(field), 3)
}

export const typedAmount = (typed: number | null, field: AmountField): Amounts => ({
  [field.type]: typed && roundTo(typed * sizeOf(field), 3),
})

/** Undefined for a set that is counted in repetitions alone. */
export function amountsOf({ duration_sec, distance_m, calories_kcal }: SetLog): Amounts | undefined {
  if (duration_sec == null && distance_m == null && calories_kcal == null) return undefined
  return { time: duration_sec, distance: distance_m, calories: calories_kcal }
}

export const amountsToStore = ({ time, distance, calories }: Amounts = {}) => ({
  duration_sec: time ?? null,
  distance_m: distance ?? null,
  calories_kcal: calories ?? null,
})

/** "45 sec", "1:30 min", "400 m", "5 km" */
export function formatAmount(type: AmountType, amount: number, unitSystem: UnitSystem = 'metric'): string {
  if (type === 'calories') return `${amount} kcal`
  if (type === 'time') {
    if (amount < 60) return `${amount} sec`
    return amount % 60 === 0 ? `${amount / 60} min` : `${formatMinSec(amount)} min`
  }
  if (amount < 1000) return `${roundTo(amount, 1)} m`
  return unitSystem === 'imperial' ? `${roundTo(amount / METERS_PER_MILE, 2)} mi` : `${roundTo(amount / 1000, 2)} km`
}

/** "Time", or "Time · Distance" where both were logged. */
export const amountsTitle = (sets: { amounts?: Amounts }[]) =>
  AMOUNT_TYPES.filter((type) => sets.some(({ amounts }) => amounts?.[type] != null))
    .map((type) => KINDS[type].label)
    .join(' · ')

/** "5 min · 1 km"; empty for a set that is counted in repetitions alone. */
export const formatAmounts = (amounts: Amounts | undefined, unitSystem?: UnitSystem): string =>
  AMOUNT_TYPES.flatMap((type) => {
    const amount = amounts?.[type] ?? null
    return amount === null ? [] : formatAmount(type, amount, unitSystem)
  }).join(' · ')
