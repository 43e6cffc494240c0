import { feetInchesToCm, lbToKg } from '@/lib/base/units'

/*
 * What can be true of a person. The page and the server use the same rules, so that the page sends nothing that the
 * server leaves out. The dictionary says these ranges in words ("onboard.range…").
 */

const within = (value: number, least: number, most: number) => value >= least && value <= most

export const isPlausibleHeight = (cm: number) => within(cm, 50, 280)

export const isPlausibleFeetInches = (feet: number, inches: number) =>
  feet <= 8 && inches < 12 && isPlausibleHeight(feetInchesToCm(feet, inches))

export const isPlausiblePounds = (lb: number) => within(lb, 44, 880)

export const isPlausibleKilograms = (kg: number) => within(kg, 20, 400)

/** A weight as it is sent: 44 lbs are a little under 20 kg. */
export const isPlausibleWeight = (kg: number) => isPlausibleKilograms(kg) || within(kg, lbToKg(44), 20)

/** Days are "yyyy-MM-dd". */
export const isPlausibleBirthDate = (day: string, today: string) =>
  day >= '1900-01-01' && day <= today && new Date(`${day}T00:00:00Z`).toJSON()?.slice(0, 10) === day
