import { parseNumberInput, roundTo } from '@/lib/base/numbers'
import { METRIC_TEXTS } from '@/lib/workout/amountTexts'
import { parseDurationSeconds } from '@/lib/workout/durations'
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

/** "1:30", "1:30-2:00" */
const CLOCK_TIMES = /^\d+(:\d\d)+(\s*[-–]\s*\d+(:\d\d)+)?$/

/** From here on a time such as "20:00" is thought of in minutes. */
const LONG_SEC = 600

/** It is typed in the unit in which it was asked for: "20 min" in minutes. */
export function amountField(type: AmountType, text = ''): AmountField {
  const texts = METRIC_TEXTS[type]
  const reading = texts?.read(text)
  const first = Object.keys(KINDS[type].units)[0]!
  if (reading?.kind === 'number') {
    const unit = reading.unit ?? texts?.usual
    // "5" may be metres or kilometres.
    return unit ? { type, unit, asked: reading.value || undefined } : { type, unit: first }
  }
  if (type !== 'time' || !CLOCK_TIMES.test(text.trim())) return { type, unit: first }
  return { type, unit: (parseDurationSeconds(text) ?? 0) < LONG_SEC ? 'sec' : 'min', asked: text.trim() }
}

export const amountLabel = ({ type, unit }: AmountField) => `${KINDS[type].label} (${unit})`

/** How much one of the field's unit is, in the unit that sets are stored in. */
export const sizeOf = ({ type, unit }: AmountField) => KINDS[type].units[unit] ?? 1

/** What is typed there, in the field's unit: also "1:30", and "2 min" where it counts seconds. */
export function readAmount(text: string, field: AmountField): number | null {
  const plain = parseNumberInput(text)
  const reading = METRIC_TEXTS[field.type]?.read(text)
  if (plain !== null || !reading) return plain
  if (reading.kind === 'number') {
    const number = parseNumberInput(reading.value)
    return number && (number * sizeOf({ ...field, unit: reading.unit ?? field.unit })) / sizeOf(field)
  }
  if (field.type !== 'time' || /[-–]/.test(text)) return null
  const seconds = CLOCK.test(text.trim()) ? clockSeconds(text) : parseDurationSeconds(text)
  return seconds && seconds / sizeOf(field)
}

/** "7:24.6": who rows two kilometres counts tenths. */
const CLOCK = /^\d+(:\d\d)+([.,]\d+)?$/

const clockSeconds = (text: string) =>
  text.split(':').reduce((sum, part) => sum * 60 + Number(part.replace(',', '.')), 0)

function clockText(seconds: number): string {
  const rest = roundTo(roundTo(seconds, 2) % 60, 2)
  return `${Math.floor(roundTo(seconds, 2) / 60)}:${rest < 10 ? '0' : ''}${rest}`
}

/** How such a field reads and shows its number. */
export const amountTexts = (field: AmountField) => ({
  read: (text: string) => readAmount(text, field),
  show: (value: number) =>
    field.unit === 'min' && !Number.isInteger(value) ? clockText(value * 60) : String(roundTo(value, 3)),
})

export const shownAmount = (amounts: Amounts | undefined, field: AmountField): number | null => {
  const amount = amounts?.[field.type] ?? null
  return amount && roundTo(amount / sizeOf(field), 6)
}

export const typedAmount = (typed: number | null, field: AmountField): Amounts => ({
  [field.type]: typed && roundTo(typed * sizeOf(field), 6),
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

/** "45 sec", "1:30 min", "400 m", "0.5 mi" */
function formatAmount(type: AmountType, amount: number): string {
  if (type === 'calories') return `${amount} kcal`
  if (type === 'distance') return formatSetDistance(amount)
  if (amount < 60) return `${amount} sec`
  return amount % 60 === 0 ? `${amount / 60} min` : `${clockText(amount)} min`
}

/** The unit in which a distance was typed is the one that needs the fewest digits: 804.672 m are half a mile. */
function formatSetDistance(metres: number): string {
  const { m, km, ...others } = KINDS.distance.units
  const units = Object.entries({ ...(metres < 1000 ? { m } : { km }), ...others }) as [string, number][]
  const digits = (size: number) => String(roundTo(metres / size, 6)).replace(/^0\.|\./, '').length
  const [unit, size] = units.reduce((best, one) => (digits(one[1]) < digits(best[1]) ? one : best))
  return `${roundTo(metres / size, 3)} ${unit}`
}

/** "Time", or "Time · Distance" where both were logged. */
export const amountsTitle = (sets: { amounts?: Amounts }[]) =>
  AMOUNT_TYPES.filter((type) => sets.some(({ amounts }) => amounts?.[type] != null))
    .map((type) => KINDS[type].label)
    .join(' · ')

/** "5 min · 1 km"; empty for a set that is counted in repetitions alone. */
export const formatAmounts = (amounts: Amounts | undefined): string =>
  AMOUNT_TYPES.flatMap((type) => {
    const amount = amounts?.[type] ?? null
    return amount === null ? [] : formatAmount(type, amount)
  }).join(' · ')
