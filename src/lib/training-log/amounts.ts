import { formatMinSec } from '@/lib/base/formats'
import { roundTo } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'
import { METERS_PER_MILE } from './cardio'
import type { SetLog } from './records'

/** What a set can be counted in besides repetitions, under the names that metrics of a workout have. */
export type AmountType = 'time' | 'distance' | 'calories'

export type Amounts = Partial<Record<AmountType, number | null>>

interface Kind {
  label: string
  /** Sets are stored in the first one. */
  units: Record<string, { size: number; words?: RegExp }>
}

const KINDS: Record<AmountType, Kind> = {
  time: { label: 'Time', units: { sec: { size: 1 }, min: { size: 60, words: /^m/ } } },
  distance: {
    label: 'Distance',
    units: {
      m: { size: 1 },
      km: { size: 1000, words: /^k/ },
      mi: { size: METERS_PER_MILE, words: /^mi/ },
      yd: { size: 0.9144, words: /^y/ },
    },
  },
  calories: { label: 'Calories', units: { kcal: { size: 1 } } },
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

const NUMBER_WITH_UNIT = /^(\d+(?:[.,]\d+)?(?: ?[-–] ?\d+(?:[.,]\d+)?)?) ?([a-z]*)\.?$/

/** It is typed in the unit in which it was asked for: "20 min" in minutes. */
export function amountField(type: AmountType, text = ''): AmountField {
  const [, asked, word = ''] = NUMBER_WITH_UNIT.exec(text.trim().toLowerCase()) ?? []
  const [first, ...others] = Object.entries(KINDS[type].units)
  const [unit] = others.find(([, { words }]) => words?.test(word)) ?? first!
  return { type, unit, asked }
}

export const amountLabel = ({ type, unit }: AmountField) => `${KINDS[type].label} (${unit})`

/** How much one of the field's unit is, in the unit that sets are stored in. */
export const sizeOf = ({ type, unit }: AmountField) => KINDS[type].units[unit]?.size ?? 1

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
