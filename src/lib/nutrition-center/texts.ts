import { format } from 'date-fns'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { formatSignedPercent } from '@/lib/base/signed'
import type { MacroWeekRow } from './weekRows'

/** "Tue Mar 3" */
export const formatWeekdayDate = (day: IsoDay) => format(fromIsoDate(day), 'EEE MMM d')

/** "+12%", or "+12% without today" beside an average that today is in. */
export const deviationText = ({ deviationPct, withoutToday }: Pick<MacroWeekRow, 'deviationPct' | 'withoutToday'>) =>
  deviationPct === null ? null : `${formatSignedPercent(deviationPct)}${withoutToday ? ' without today' : ''}`
