import { differenceInYears } from 'date-fns'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'

const GENDERS: Record<string, string> = { male: 'Male', female: 'Female', other: 'Other' }

/** Lenient on purpose: addresses come in every alphabet. */
export const isEmailAddress = (text: string) => /^[^\s@]+@[^\s@][^\s@.]*\.[^\s@]+$/.test(text)

export const genderLabel = (gender: string | null | undefined) => GENDERS[gender ?? '']

/** Whole years from a day of birth to another day. */
export const ageOn = (dateOfBirth: IsoDay, day: IsoDay) => differenceInYears(fromIsoDate(day), fromIsoDate(dateOfBirth))

/** Whether somebody can have been born on that day: from 1900 until yesterday. */
export const isBirthDate = (day: IsoDay, today: IsoDay) => day >= '1900-01-01' && day < today
