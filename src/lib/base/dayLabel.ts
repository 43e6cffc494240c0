import { format, parseISO } from 'date-fns'

/** "Tue 3 Mar", of a day "yyyy-MM-dd" or of a moment where the reader is. */
export const formatDayLabel = (day: string | Date) => format(typeof day === 'string' ? parseISO(day) : day, 'EEE d MMM')

/** "Tuesday, Mar 3 2026" */
export const formatLongDate = (day: string | Date) =>
  format(typeof day === 'string' ? parseISO(day) : day, 'EEEE, MMM d yyyy')
