import { format } from 'date-fns'
import { daysBetween, fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { formatMonthDay, formatMonthDayYear } from '@/lib/base/dayTexts'
import { formatNumber } from '@/lib/base/formats'
import type { PhotoDateContext } from './marks'

/** All photo screens write days alike. */
export const formatPhotoDay = formatMonthDay
export const formatPhotoDate = formatMonthDayYear

/** "January 5, 2025" */
export const formatPhotoSetDay = (day: IsoDay) => format(fromIsoDate(day), 'MMMM d, yyyy')

export const weeksApart = (one: IsoDay, other: IsoDay) => Math.round(Math.abs(daysBetween(one, other)) / 7)

export const formatWeightKg = (kilograms: number) => `${formatNumber(kilograms, 1)} kg`

/** "+1.5 kg" or "−1.5 kg", with a true minus sign. */
export const formatWeightChange = (kilograms: number) =>
  `${kilograms < 0 ? '−' : '+'}${formatWeightKg(Math.abs(kilograms))}`

export const phaseText = ({ label, week }: NonNullable<PhotoDateContext['phase']>) => `${label} · week ${week}`

/** The URL of a picture that failed to load, so that the browser asks for it anew. */
export const retriedUrl = (url: string, retries: number) =>
  retries === 0 ? url : `${url}${url.includes('?') ? '&' : '?'}r=${retries}`
