import { roundTo } from '@/lib/base/numbers'
import { MAX_TOLERANCE_PCT, MIN_TOLERANCE_PCT } from '@/lib/nutrition/macroStatus'

/** A client's daily energy need is the basal metabolic rate (BMR) times a physical activity level (PAL). */

export type ActivityLevelKey = 'sedentary' | 'lightly_active' | 'moderately_active' | 'very_active'

export interface ActivityLevel {
  key: ActivityLevelKey
  label: string
  /** The range in which a PAL of this level may lie, and where it starts. */
  min: number
  max: number
  start: number
  description: string
}

/** The labels of the last two differ from their stored keys. */
export const ACTIVITY_LEVELS: ActivityLevel[] = [
  {
    key: 'sedentary',
    label: 'Sedentary',
    min: 1.2,
    max: 1.49,
    start: 1.4,
    description: 'Sits most of the day: desk or home-based work, drives everywhere, little walking. No training yet.',
  },
  {
    key: 'lightly_active',
    label: 'Lightly active',
    min: 1.5,
    max: 1.69,
    start: 1.55,
    description: 'Desk job with some daily walking, or just starting to train / lifting a few times a week.',
  },
  {
    key: 'moderately_active',
    label: 'Active',
    min: 1.7,
    max: 1.99,
    start: 1.76,
    description:
      'On their feet most of the day (retail, nursing, trades), or a desk job plus about an hour of cardio or sport every day. Lifting alone rarely gets a desk worker here.',
  },
  {
    key: 'very_active',
    label: 'Vigorous',
    min: 2,
    max: 2.4,
    start: 2.1,
    description: 'Hard physical work for many hours, or 2+ hours of hard training most days.',
  },
]

export const DEFAULT_ACTIVITY_LEVEL: ActivityLevelKey = 'lightly_active'

export const activityLevelByKey = (key: string | null | undefined): ActivityLevel => {
  const levelOf = (wanted: unknown) => ACTIVITY_LEVELS.find((level) => level.key === wanted)
  return levelOf(key) ?? (levelOf(DEFAULT_ACTIVITY_LEVEL) as ActivityLevel)
}

/** What a PAL means. Both ends belong to the band. */
export interface PalBand {
  min: number
  max: number
  warning?: boolean
  text: string
}

export const PAL_BANDS: PalBand[] = [
  {
    min: 1.2,
    max: 1.34,
    warning: true,
    text: 'Mostly in bed or a chair (injury, illness, recovery). Not for anyone who walks around normally.',
  },
  { min: 1.35, max: 1.44, text: 'Sits almost all day, very few steps, no training.' },
  { min: 1.45, max: 1.49, text: 'Desk job with a little walking, no training.' },
  { min: 1.5, max: 1.59, text: 'Some daily walking, or training 2–3× a week.' },
  { min: 1.6, max: 1.69, text: 'Lifting 3–5× a week, or about an hour of brisk walking most days.' },
  {
    min: 1.7,
    max: 1.84,
    text: 'On their feet most of the day, or a desk job plus about an hour of cardio or sport daily.',
  },
  {
    min: 1.85,
    max: 1.99,
    text: 'On their feet plus hard daily training, or a desk job plus an hour of running daily.',
  },
  { min: 2, max: 2.19, text: 'About 7+ hours of hard training a week (high-volume lifting plus cardio).' },
  {
    min: 2.2,
    max: 2.4,
    text: 'Heavy manual work all day, or several hours of endurance training daily. Above 2.40 is hard to sustain.',
  },
]

/** Counted in whole hundredths, halves upwards; the added trifle makes up for 1.345 × 100 being 134.49…. */
const hundredthsOf = (value: number) => Math.round(value * 100 + 1e-9)

/** The band that holds a PAL; the first or the last one for a value beyond them. */
export function palBandFor(pal: number): PalBand {
  const wanted = hundredthsOf(pal)
  const band = PAL_BANDS.find(({ min, max }) => hundredthsOf(min) <= wanted && wanted <= hundredthsOf(max))
  return band ?? (PAL_BANDS.at(wanted < 120 ? 0 : -1) as PalBand)
}

export const PAL_EXPLAINER =
  'PAL = total daily calories ÷ BMR. The level sets the range; the slider places the client inside it. Lifting counts for less than people think: 4–5 sessions a week add about 0.1, an hour of daily cardio about 0.2. For one person the estimate can be off by 10–20%, so use it as a starting point and adjust after 2–3 weeks of weight trend.'

/** The form of the energy calculator, as typed. */
export interface BmrInputs {
  sex: '' | 'male' | 'female'
  age: string
  /** Kilograms, or pounds in the imperial system. */
  weight: string
  /** Centimetres; the imperial height has two fields of its own. */
  height: string
  heightFeet: string
  heightInches: string
  bodyFat: string
}

export const EMPTY_BMR_INPUTS: BmrInputs = {
  sex: '',
  age: '',
  weight: '',
  height: '',
  heightFeet: '',
  heightInches: '',
  bodyFat: '',
}

/** Total daily energy in kcal. */
export const tdeeFromBmr = (bmr: number, pal: number) => roundTo(bmr * pal, 0)

/** A deficit is a negative percentage. */
export const applyPercentAdjustment = (kcal: number, percent: number) => roundTo(kcal * (1 + percent / 100), 0)

/** A number typed with a decimal point; a comma gives none. */
export function parseNumberOrNull(text: string): number | null {
  const number = text.trim() === '' ? Number.NaN : Number(text)
  return Number.isFinite(number) ? number : null
}

export function parseNonNegative(text: string): number | null {
  const number = parseNumberOrNull(text)
  return number !== null && number >= 0 ? number : null
}

/** How much of a nutrition goal is tracked, in the order offered. */
export const TRACKING_LEVELS = ['calories', 'calories_protein', 'full_macros'] as const
export type TrackingLevel = (typeof TRACKING_LEVELS)[number]

/** A nutrition goal's tolerance in whole percent, within its bounds. */
export const clampTolerancePct = (percent: number) =>
  Math.min(Math.max(Math.round(percent), MIN_TOLERANCE_PCT), MAX_TOLERANCE_PCT)
