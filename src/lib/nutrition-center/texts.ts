import { format } from 'date-fns'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'

/** Between two figures as they are shown, so that a reader who subtracts them finds the same: 113.6 and 113.4 differ by 1. */
export const shownDifference = (value: number, other: number, decimals = 0) =>
  Number(value.toFixed(decimals)) - Number(other.toFixed(decimals))

/** "Tue Mar 3" */
export const formatWeekdayDate = (day: IsoDay) => format(fromIsoDate(day), 'EEE MMM d')
