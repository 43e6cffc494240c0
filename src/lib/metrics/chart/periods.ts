import type { DayRange, IsoDay } from '@/lib/base/dates'
import { dayNumberToIso, isoToDayNumber } from './dayNumbers'

export type RangePreset = '1M' | '3M' | '6M' | '12M' | 'custom'

export const rangePresets: { key: RangePreset; label: string; months?: number }[] = [
  { key: '1M', label: '1M', months: 1 },
  { key: '3M', label: '3M', months: 3 },
  { key: '6M', label: '6M', months: 6 },
  { key: '12M', label: '12M', months: 12 },
  { key: 'custom', label: 'Custom' },
]

export const DEFAULT_RANGE: RangePreset = '3M'
const DEFAULT_MONTHS = 3

/** The days that a preset means, up to the client's today. */
export function resolveRange(preset: RangePreset, today: IsoDay, custom: DayRange | null): DayRange {
  if (preset === 'custom' && custom) {
    return custom.from > custom.to ? { from: custom.to, to: custom.from } : custom
  }
  const months = rangePresets.find(({ key }) => key === preset)?.months ?? DEFAULT_MONTHS
  const start = new Date(`${today}T00:00:00Z`)
  // A day that the earlier month lacks rolls over into the next one: 31 March less a month is 2 or 3 March.
  start.setUTCMonth(start.getUTCMonth() - months)
  return { from: dayNumberToIso(isoToDayNumber(start.toISOString().slice(0, 10)) + 1), to: today }
}
