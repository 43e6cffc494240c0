import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { lookUp } from '@/lib/base/objects'
import type { UnitSystem } from '@/lib/base/units'
import { KG_PER_LB } from '@/lib/training-log/loads'

const CM_PER_INCH = 2.54

const UNIT_TOKENS: Record<string, string> = {
  lb: 'lb',
  lbs: 'lb',
  pound: 'lb',
  pounds: 'lb',
  kg: 'kg',
  kgs: 'kg',
  kilo: 'kg',
  kilos: 'kg',
  kilogram: 'kg',
  kilograms: 'kg',
  cm: 'cm',
  in: 'in',
  inch: 'in',
  inches: 'in',
}

/** One way of writing for units that are converted; any other stays as it is written. Coaches name units in forms freely. */
export function normalizeUnitToken(unit: string | null | undefined): string {
  const token = unit?.trim() ?? ''
  return lookUp(UNIT_TOKENS, token.toLowerCase()) ?? token
}

/** The unit in which a reader of that system sees a value. */
export function displayUnitFor(unit: string | null | undefined, system: UnitSystem): string {
  const token = normalizeUnitToken(unit)
  if (token === 'kg' || token === 'lb') return system === 'imperial' ? 'lb' : 'kg'
  if (token === 'cm' || token === 'in') return system === 'imperial' ? 'in' : 'cm'
  return token
}

/** A weight or length in another unit, not rounded. Units that don't belong together leave the value as it is. */
export function convertUnit(value: number, fromUnit: string | null | undefined, toUnit: string | null | undefined) {
  const conversion = `${normalizeUnitToken(fromUnit)} ${normalizeUnitToken(toUnit)}`
  if (conversion === 'lb kg') return value * KG_PER_LB
  if (conversion === 'kg lb') return value / KG_PER_LB
  if (conversion === 'in cm') return value * CM_PER_INCH
  if (conversion === 'cm in') return value / CM_PER_INCH
  return value
}

/** What else can be told in another unit, and how many of the first unit one of each is. */
const MEASURES: Record<string, number>[] = [
  { kg: 1, lb: KG_PER_LB, st: 14 * KG_PER_LB },
  { l: 1, ml: 0.001, oz: 0.0295735 },
  { km: 1, m: 0.001, mi: 1.609344 },
  { h: 1, min: 1 / 60 },
  { kcal: 1, kj: 1 / 4.184 },
]

const namesOf = (unit: string, names: string) => Object.fromEntries(names.split(' ').map((name) => [name, unit]))

const OTHER_NAMES: Record<string, string> = {
  stone: 'st',
  stones: 'st',
  liter: 'l',
  liters: 'l',
  litre: 'l',
  litres: 'l',
  'fl oz': 'oz',
  hr: 'h',
  hrs: 'h',
  hour: 'h',
  hours: 'h',
  mins: 'min',
  minutes: 'min',
  mile: 'mi',
  miles: 'mi',
  ...namesOf('h', 'std stunden ώρες ώρα horas heures ore uur uren'),
  ...namesOf('l', 'λίτρα λίτρο litros litri'),
  ...namesOf('steps', 'step schritte βήματα pasos passos passi pas stappen'),
}

const measureToken = (unit: string | null | undefined) => {
  const token = normalizeUnitToken(unit).toLowerCase()
  return lookUp(OTHER_NAMES, token) ?? token
}

/** A value in another unit, not rounded; null when it can't be told in that. One without a unit is in whichever is asked for. */
export function inUnit(value: number, from: string | null | undefined, to: string | null | undefined): number | null {
  const [one, other] = [measureToken(from), measureToken(to)]
  if (!one || !other || one === other) return value
  if (isSameMeasure(from, to)) return convertUnit(value, from, to)
  const units = MEASURES.find((measure) => Object.hasOwn(measure, one) && Object.hasOwn(measure, other))
  return units ? (value * units[one]!) / units[other]! : null
}

const BUILT_IN = new Map(SYSTEM_METRICS.map(({ key, unit }) => [key, unit]))

/** The unit in which values of a metric are compared: that of the built-in one, and of others kilograms and centimetres. */
export const comparedUnit = (metricKey: string, unit: string | null | undefined): string =>
  BUILT_IN.get(metricKey) ?? displayUnitFor(unit, 'metric')

/** Both a weight, or both a length, in whichever unit. */
export const isSameMeasure = (unit: string | null | undefined, other: string | null | undefined) =>
  Boolean(unit) && displayUnitFor(unit, 'metric') === displayUnitFor(other, 'metric')

/** "Weight (kg)"; a label that is its unit says it once: "Steps". */
export const labelWithUnit = (label: string, unit: string | null | undefined) =>
  unit && unit.toLowerCase() !== label.toLowerCase() ? `${label} (${unit})` : label
