import { format } from 'date-fns'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'

/** "Tue Mar 3" */
export const formatWeekdayDate = (day: IsoDay) => format(fromIsoDate(day), 'EEE MMM d')
