import { plainWords, UNIT_NAMES } from '@/data/import/headings'
import type { UnitSystem } from '@/lib/base/units'
import { KG_PER_LB } from '@/lib/training-log/loads'
import type { KnownMetric } from './headings'

/** What can be converted into each other, and how many of the first unit one of each is. */
const MEASURES: Record<string, number>[] = [
  { kg: 1, g: 0.001, mg: 0.000001, µg: 1e-9, lb: KG_PER_LB, st: 14 * KG_PER_LB, oz: KG_PER_LB / 16 },
  { cm: 1, mm: 0.1, m: 100, km: 100_000, in: 2.54, ft: 30.48, mi: 160_934.4 },
  // A gram of water is a millilitre.
  { l: 1, ml: 0.001, cl: 0.01, g: 0.001, oz: 0.0295735, gal: 3.78541 },
  { h: 1, min: 1 / 60, s: 1 / 3600 },
  { kcal: 1, kj: 1 / 4.184, k: 1000 },
  { 'mg/dl': 1, 'mmol/l': 18.016 },
  { steps: 1, count: 1, k: 1000 },
]

/** "12 st 7 lb": which unit follows a whole number of another, and how many of it make one. */
export const SMALLER_UNITS: Record<string, { unit: string; count: number }> = {
  st: { unit: 'lb', count: 14 },
  ft: { unit: 'in', count: 12 },
  h: { unit: 'min', count: 60 },
  min: { unit: 's', count: 60 },
  lb: { unit: 'oz', count: 16 },
}

export const IMPERIAL = new Set(['lb', 'st', 'in', 'ft', 'mi', 'oz'])

/** What a row that says "imperial" or "metric" means by it, for values that are kept in one of these. */
const SYSTEMS = new Map([
  ['imperial', new Map(Object.entries({ kg: 'lb', cm: 'in', km: 'mi', l: 'oz' }))],
  ['metric', new Map(Object.entries({ lb: 'kg', in: 'cm', mi: 'km', oz: 'l' }))],
])

/** One way of writing for every unit; one that nobody knows stays as it is. */
export function unitToken(unit: string | null | undefined): string {
  const text = (unit ?? '').trim().toLowerCase()
  if (text === '' || SYSTEMS.has(text)) return text
  return UNIT_NAMES.get(text) ?? UNIT_NAMES.get(plainWords(text)) ?? text
}

/** Ratings and shares are parts of their best: "/5", "%". */
const bestOf = (unit: string) => (unit === '%' ? 100 : Number(/^\/(\d+)$/.exec(unit)?.[1] ?? 0))

/** The unit that is said of a value, by its own name. */
export function unitSaid(unit: string | null | undefined, own: string | null | undefined): string {
  const [said, kept] = [unitToken(unit), unitToken(own)]
  const system = SYSTEMS.get(said)
  return system ? (system.get(kept) ?? kept) : said
}

/** How many of one unit another is; null for what can't be converted. */
export function factorOf(from: string | null | undefined, to: string | null | undefined): number | null {
  const [one, other] = [unitSaid(from, to), unitToken(to)]
  if (one === other || one === '' || other === '') return 1
  if (bestOf(one) && bestOf(other)) return bestOf(other) / bestOf(one)
  const measure = MEASURES.find((units) => Object.hasOwn(units, one) && Object.hasOwn(units, other))
  return measure ? measure[one]! / measure[other]! : null
}

/** A value in another unit; null where nobody knows how many of it one is. */
export function inUnit(value: number, from: string | null | undefined, to: string | null | undefined): number | null {
  const factor = factorOf(from, to)
  return factor === null ? null : Math.round(value * factor * 1000) / 1000
}

export const isRated = (input_type: string) => /^(scale|stars)/.test(input_type)

/** The unit that a metric's values are kept in. That of a rating is its best: "/10". */
export const ownUnit = ({ input_type, unit, max_value }: Pick<KnownMetric, 'input_type' | 'unit' | 'max_value'>) =>
  isRated(input_type) ? `/${max_value ?? 10}` : unit

/** What a person can have at all, and between that what nearly everybody has. */
type Range = [unit: string, least: number, low: number, high: number, most: number]

/** What changes slowly, so that the last value on record says much about the next one. */
const BODY: Record<string, Range> = {
  'sys-height': ['cm', 100, 140, 210, 250],
  'sys-weight': ['kg', 20, 42, 110, 350],
  'sys-bodyfat': ['%', 2, 4, 55, 75],
  'sys-bmi': ['kg/m²', 9, 15, 50, 90],
  'sys-lean-mass': ['kg', 12, 28, 100, 150],
  'sys-muscle-mass': ['kg', 8, 15, 90, 140],
  'sys-chest': ['cm', 50, 70, 150, 220],
  'sys-waist': ['cm', 40, 55, 160, 230],
  'sys-hips': ['cm', 50, 70, 170, 240],
  'sys-arms': ['cm', 13, 20, 55, 80],
  'sys-thighs': ['cm', 28, 38, 90, 130],
  'sys-calves': ['cm', 20, 26, 58, 85],
  'sys-neck': ['cm', 20, 27, 55, 80],
  'sys-shoulders': ['cm', 28, 35, 150, 220],
}
export const BODY_METRICS = Object.keys(BODY)

const RANGES: Record<string, Range> = {
  ...BODY,
  'sys-rhr': ['bpm', 25, 35, 110, 220],
  'sys-hrv': ['ms', 1, 5, 200, 400],
  'sys-blood-sugar': ['mg/dl', 20, 50, 300, 900],
  'sys-bp-systolic': ['mmhg', 50, 80, 210, 300],
  'sys-bp-diastolic': ['mmhg', 25, 40, 130, 200],
  'sys-sleep': ['h', 0.1, 3, 14, 24],
  'sys-steps': ['steps', 1, 200, 20_000, 200_000],
  'sys-distance': ['km', 0, 0.2, 60, 300],
  'sys-active-calories': ['kcal', 0, 20, 1800, 10_000],
  'sys-cardio-duration': ['min', 0, 5, 300, 1440],
  'sys-workout-duration': ['min', 0, 5, 300, 1440],
  'sys-calories': ['kcal', 1, 600, 6000, 10_000],
  'sys-protein': ['g', 0.1, 30, 300, 1000],
  'sys-carbs': ['g', 0, 5, 600, 2500],
  'sys-fats': ['g', 0, 10, 200, 1000],
  'sys-fiber': ['g', 0, 2, 80, 300],
  // Whoever writes 8 counts glasses.
  'sys-water': ['l', 0.01, 0.3, 4, 15],
}

/** The range of a metric, in the unit that the practice keeps it in. */
function limitsOf({ key, unit }: KnownMetric) {
  const [measured = '', ...known] = RANGES[key] ?? []
  const factor = measured && unit ? factorOf(measured, unit) : null
  if (factor === null) return null
  const [least, low, high, most] = known.map((value) => value * factor) as [number, number, number, number]
  return { possible: [least, most], usual: [low, high] } as const
}

/** Why a value is none of a person; null for one that is possible. */
export function outOfRange(value: number, metric: KnownMetric): string | null {
  const { possible } = limitsOf(metric) ?? {}
  const least = metric.min_value ?? possible?.[0] ?? null
  const most = metric.max_value ?? possible?.[1] ?? null
  if (value === 0 && least !== null && least > 0 && !isRated(metric.input_type)) return 'zero, which nobody measures'
  if (value < 0 && (least === null || least >= 0)) return 'below zero'
  const isOutside = (least !== null && value < least) || (most !== null && value > most)
  return isOutside ? `outside ${least ?? 0} to ${most ?? 'any number'}` : null
}

/** The units in which people write a value without saying so, the likeliest first. */
const UNSAID = [
  ['kg', 'lb', 'st'],
  ['cm', 'in', 'm'],
  ['km', 'm', 'mi'],
  ['l', 'ml', 'oz'],
  ['h', 'min', 's'],
  ['min', 'h'],
  ['mg/dl', 'mmol/l'],
  ['kcal', 'kj'],
  ['steps', 'k'],
  // Spreadsheets keep 22 % as 0.22.
  ['%', '/1'],
]

/** A person's usual value in a column, as it stands there, and what was recorded of them last. */
export interface Typical {
  value: number
  before?: number | undefined
}

export interface UnitReading {
  /** Null while nothing is likelier: then nothing is taken before the coach has said it. */
  unit: string | null
  /** The units that the coach is asked about, where several fit. */
  options?: string[]
}

/** How far beyond the usual a value makes another unit likelier. */
const DOUBTFUL = 1.35

/**
 * The unit of values that don't say theirs; null when they can be none of a person's. What was recorded of the same people
 * settles it, else the one unit in which everybody has a usual value. Where several are possible the coach is asked.
 */
export function unitOfValues(metric: KnownMetric, all: Typical[], system: UnitSystem): UnitReading | null {
  const own = unitToken(metric.unit)
  const limits = limitsOf(metric)
  const here = UNSAID.find(([likeliest]) => likeliest === own) ?? [own]
  const meant = SYSTEMS.get(system)?.get(own)
  // What is usual of a coach's own metric nobody knows.
  if (meant && !limits) return { unit: null, options: [meant, own] }
  if (!limits || all.length === 0) return { unit: metric.unit }
  const units = here.toSorted((a, b) => Number(b === meant) - Number(a === meant))
  const isIn = ({ value }: Typical, unit: string, [least, most]: readonly [number, number], slack = 1) => {
    const converted = value * factorOf(unit, own)!
    return converted >= least / slack && converted <= most * slack
  }
  // Slips of the pen are in no unit.
  const people = all.filter((one) => units.some((unit) => isIn(one, unit, limits.possible)))
  if (people.length === 0) return null
  const isWithin = (unit: string, range: readonly [number, number], slack?: number) =>
    people.every((one) => isIn(one, unit, range, slack))
  const usual = units.filter((unit) => isWithin(unit, limits.usual))
  // Only what is measured of a body tells its unit by itself.
  if (!(metric.key in BODY))
    return usual[0] === own ? { unit: own } : { unit: null, options: [...new Set([...usual, own])] }
  const known = people.filter(({ before }) => before)
  const distance = (unit: string) =>
    Math.max(...known.map(({ value, before }) => Math.abs(Math.log((value * factorOf(unit, own)!) / before!))))
  const nearest = units.find((unit) => known.length > 0 && distance(unit) < Math.log(DOUBTFUL))
  if (nearest) return { unit: nearest }

  const first = units[0]!
  if (usual[0] === first) return { unit: first }
  const [only, ...more] = units.filter((unit) => isWithin(unit, limits.possible))
  if (more.length === 0 || usual.length === 0) return only ? { unit: only } : null
  // Many weigh more than is usual, hardly anybody less.
  if (isWithin(first, [limits.usual[0], limits.possible[1]]))
    return { unit: isWithin(first, limits.usual, DOUBTFUL) ? null : usual[0]!, options: [...usual, first] }
  return usual.length === 1 ? { unit: usual[0]! } : { unit: null, options: usual }
}

/** Whether everybody has a value that most people have. */
export function isUsual(people: Typical[], metric: KnownMetric): boolean {
  const limits = isRated(metric.input_type)
    ? ([metric.min_value ?? 0, metric.max_value ?? 10] as const)
    : limitsOf(metric)?.usual
  return !limits || people.every(({ value }) => value >= limits[0] && value <= limits[1])
}
