import { endOfMonth } from 'date-fns'
import { type DayRange, fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'

export const ROADMAP_RANGES = ['3M', '6M', '12M', '24M', 'All', 'Custom'] as const
export type RoadmapRange = (typeof ROADMAP_RANGES)[number]

export const ROADMAP_RANGE_OPTIONS: { value: RoadmapRange; label: string; detail?: string }[] = [
  { value: '3M', label: '3 months' },
  { value: '6M', label: '6 months' },
  { value: '12M', label: '12 months' },
  { value: '24M', label: '24 months' },
  { value: 'All', label: 'All', detail: 'From the first phase to the last' },
  { value: 'Custom', label: 'Custom', detail: 'Pick a From and a To month' },
]

/** Months as "yyyy-MM". */
export interface CustomMonths {
  from: string
  to: string
}

const MONTH = /^\d{4}-(0[1-9]|1[0-2])$/

/** What is wrong with the months; null when nothing is. */
export function validateCustomRange({ from, to }: CustomMonths): string | null {
  if (!MONTH.test(from) || !MONTH.test(to)) return 'Pick a From and a To month.'
  return from > to ? 'From must be before To.' : null
}

/** Weeks before today, and the fewest and most weeks after it. */
const SPANS = { '3M': [10, 3, 10], '6M': [22, 4, 22], '12M': [44, 8, 44], '24M': [96, 8, 96] } as const

/** The days of a range; null while the custom months aren't valid. */
export function resolveRoadmapRange(
  key: RoadmapRange,
  today: IsoDay,
  allRange: DayRange,
  months: CustomMonths,
  /** The latest day ahead that anything is known for. */
  horizon: IsoDay | null = null,
): DayRange | null {
  if (key === 'All') return allRange
  if (key === 'Custom') {
    if (validateCustomRange(months)) return null
    return { from: `${months.from}-01`, to: toIsoDate(endOfMonth(fromIsoDate(`${months.to}-01`))) }
  }
  const [before, least, most] = SPANS[key]
  const inWeeks = (weeks: number) => shiftIsoDate(today, 7 * weeks)
  const [earliest, latest] = [inWeeks(least), inWeeks(most)]
  const to = !horizon || horizon <= earliest ? earliest : horizon < latest ? horizon : latest
  return { from: inWeeks(-before), to }
}
