import { isTimeZone } from '@/lib/base/timeZones'
import { isPlausibleBirthDate, isPlausibleHeight, isPlausibleWeight } from '@/lib/core/onboarding/ranges'
import type { ClientRow } from '../../../accounts'

/**
 * What a client typed about themselves, as far as it can be true. The page checks the same ranges before it sends.
 * Whatever comes all the same is left out, and what the coach had entered there stays.
 */
export function profileChanges(sent: Record<string, unknown>, today: string): Partial<ClientRow> {
  const name = [sent.first_name, sent.last_name].flatMap((part) => textIn(part, 100) ?? [])
  const birth = textIn(sent.date_of_birth, 10)
  const timezone = textIn(sent.timezone, 100)
  const changes: Partial<ClientRow> = {
    full_name: name.join(' ') || undefined,
    // An emptied phone field is an answer too.
    phone: sent.phone === null ? null : textIn(sent.phone, 50),
    timezone: timezone && isTimeZone(timezone) ? timezone : undefined,
    gender: oneOf(['male', 'female', 'other'], sent.gender),
    unit_system: oneOf(['metric', 'imperial'], sent.unit_system),
    date_of_birth: birth && isPlausibleBirthDate(birth, today) ? birth : undefined,
    height_cm: numberIn(sent.height_cm, isPlausibleHeight),
    activity_level: oneOf(['sedentary', 'lightly_active', 'moderately_active', 'very_active'], sent.activity_level),
  }
  return Object.fromEntries(Object.entries(changes).filter(([, value]) => value !== undefined))
}

export const plausibleWeight = (value: unknown) => numberIn(value, isPlausibleWeight)

const textIn = (value: unknown, longest: number) =>
  typeof value === 'string' && value.trim() ? value.trim().slice(0, longest) : undefined

const oneOf = <const Word extends string>(words: Word[], value: unknown) => words.find((word) => word === value)

const numberIn = (value: unknown, isPlausible: (value: number) => boolean) =>
  typeof value === 'number' && isPlausible(value) ? value : undefined
