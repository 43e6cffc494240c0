import { parseNumberInput } from '@/lib/base/numbers'
import { browserTimeZone } from '@/lib/base/timeZones'
import { feetInchesToCm, lbToKg } from '@/lib/base/units'
import {
  isPlausibleBirthDate,
  isPlausibleFeetInches,
  isPlausibleHeight,
  isPlausibleKilograms,
  isPlausiblePounds,
} from './ranges'

/** What the client's link gives: who they are so far, and whose client they are. */
export interface OnboardingInfo {
  first_name: string
  last_name?: string | null
  phone?: string | null
  avatar_url?: string | null
  /** What the client counts in until they say otherwise. */
  unit_system?: Units
  brand: { name: string; logo_url?: string | null; primary_color?: string | null }
}

export type Gender = 'male' | 'female' | 'other'
export type Units = 'metric' | 'imperial'
export type ActivityLevel = 'sedentary' | 'lightly_active' | 'moderately_active' | 'very_active'

/** The form as it is typed: numbers stay text until they are sent. */
export interface OnboardingDraft {
  firstName: string
  lastName: string
  timezone: string
  phone: string
  gender: Gender | ''
  unitSystem: Units
  /** "yyyy-MM-dd" */
  dateOfBirth: string
  heightCm: string
  heightFeet: string
  heightInches: string
  weight: string
  activityLevel: ActivityLevel | ''
}

export interface OnboardingSubmission {
  first_name: string
  last_name: string
  phone: string | null
  timezone: string
  gender: Gender | null
  unit_system: Units
  date_of_birth: string | null
  height_cm: number | null
  weight_kg: number | null
  activity_level: ActivityLevel | ''
}

export const ONBOARDING_STEP_COUNT = 3

/** The texts `onboard.photoTooLarge` name it too. */
export const MAX_AVATAR_BYTES = 15 * 1024 * 1024

export const newDraft = (info: OnboardingInfo): OnboardingDraft => ({
  firstName: info.first_name,
  lastName: info.last_name ?? '',
  timezone: browserTimeZone(),
  phone: info.phone ?? '',
  gender: '',
  unitSystem: info.unit_system ?? 'metric',
  dateOfBirth: '',
  heightCm: '',
  heightFeet: '',
  heightInches: '',
  weight: '',
  activityLevel: '',
})

/** Whether nothing that a step needs is missing. */
export function isStepComplete(step: number, draft: OnboardingDraft): boolean {
  const height = draft.unitSystem === 'imperial' ? draft.heightFeet : draft.heightCm
  const needed = [
    [draft.firstName, draft.lastName, draft.timezone],
    [draft.gender, draft.dateOfBirth, height, draft.weight],
    [draft.activityLevel],
  ]
  return (needed[step] ?? []).every((value) => value.trim() !== '')
}

/** The dictionary key of the range, for each answer that lies outside it. */
export type RangeErrors = Partial<Record<'dateOfBirth' | 'height' | 'weight', string>>

/** The answers that can't be true, such as metres typed for centimetres. An empty field is missing, not wrong. */
export function rangeErrors(draft: OnboardingDraft, today: string): RangeErrors {
  const { dateOfBirth, heightCm, heightFeet, heightInches, weight } = draft
  const errors: RangeErrors = {}
  if (dateOfBirth && !isPlausibleBirthDate(dateOfBirth, today)) errors.dateOfBirth = 'onboard.rangeBirthDate'
  if (draft.unitSystem === 'imperial') {
    const isHeight = isPlausibleFeetInches(numberIn(heightFeet), numberIn(heightInches))
    if (heightFeet && !isHeight) errors.height = 'onboard.rangeFeet'
    if (weight && !isPlausiblePounds(numberIn(weight))) errors.weight = 'onboard.rangeLbs'
  } else {
    if (heightCm && !isPlausibleHeight(numberIn(heightCm))) errors.height = 'onboard.rangeCm'
    if (weight && !isPlausibleKilograms(numberIn(weight))) errors.weight = 'onboard.rangeKg'
  }
  return errors
}

export function submissionOf(draft: OnboardingDraft): OnboardingSubmission {
  const isImperial = draft.unitSystem === 'imperial'
  const height = isImperial
    ? feetInchesToCm(numberIn(draft.heightFeet) || 0, numberIn(draft.heightInches) || 0)
    : numberIn(draft.heightCm)
  const weight = isImperial ? lbToKg(numberIn(draft.weight)) : numberIn(draft.weight)
  return {
    first_name: draft.firstName.trim(),
    last_name: draft.lastName.trim(),
    phone: draft.phone.trim() || null,
    timezone: draft.timezone,
    gender: draft.gender || null,
    unit_system: draft.unitSystem,
    date_of_birth: draft.dateOfBirth || null,
    height_cm: aboveZero(height),
    weight_kg: aboveZero(weight),
    activity_level: draft.activityLevel,
  }
}

const numberIn = (text: string) => parseNumberInput(text) ?? 0

const aboveZero = (value: number) => (Number.isFinite(value) && value > 0 ? value : null)
