/*
 * Turns a repeat rule and a first day into a list of dates, limits how long a run may be and puts
 * the rule into words. Candidates are laid out by frequency, then cut to the allowed range and
 * sorted. Weekly runs count from the Monday of the first day's week, the others from the first day
 * itself, and repeatForLimit has to use the same starting points.
 */
import { addMonths } from 'date-fns'
import { daysBetween, fromIsoDate, type IsoDay, shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import { daysText } from '@/lib/program/vocabulary'
import type { RepeatRule } from './records'

export const DEFAULT_REPEAT_RULE: RepeatRule = {
  enabled: false,
  frequency: 'weeks',
  interval: 1,
  selectedDays: [],
  repeatFor: 1,
}

/** Monday 0 to Sunday 6. */
export const mondayIndex = (day: IsoDay) => (fromIsoDate(day).getDay() + 6) % 7

/** From Monday 0 to Sunday 0, and back. */
export const toSundayIndex = (day: number) => (day + 1) % 7
export const toMondayIndex = (day: number) => (day + 6) % 7

const mondayOf = (day: IsoDay) => shiftIsoDate(day, -mondayIndex(day))
const monthsLater = (day: IsoDay, months: number) => toIsoDate(addMonths(fromIsoDate(day), months))

/** 0, 3, 6 … below the end. */
const steps = (end: number, by: number) => Array.from({ length: Math.ceil(end / by) }, (_, at) => at * by)

/** The days of a run, in time: from a day on, up to the last one if there is one. */
export function expandRepeatRule(rule: RepeatRule, day: IsoDay, lastDay?: IsoDay | null): IsoDay[] {
  // A rule that is off gives its one day without a look at lastDay.
  if (!rule.enabled) return [day]
  return daysOfRule(rule, day)
    .filter((one) => one >= day && (!lastDay || one <= lastDay))
    .sort()
}

function daysOfRule({ frequency, interval, selectedDays, repeatFor }: RepeatRule, day: IsoDay): IsoDay[] {
  switch (frequency) {
    case 'weeks': {
      if (selectedDays.length === 0) return [day]
      const monday = mondayOf(day)
      // The first week can hold days that are over, which expandRepeatRule drops.
      return steps(repeatFor, interval).flatMap((week) =>
        selectedDays.map((weekday) => shiftIsoDate(monday, 7 * week + weekday)),
      )
    }
    case 'days':
      // repeatFor counts weeks here: 1 week at interval 3 gives the offsets 0, 3 and 6.
      return steps(repeatFor * 7, interval).map((days) => shiftIsoDate(day, days))
    case 'months':
      // Counted from the first day each time, so that 31 January gives 28 February and then 31
      // March, not the 28th again.
      return steps(repeatFor, interval).map((months) => monthsLater(day, months))
  }
}

const LONGEST_WITHOUT_END = 16

/** How many weeks or months a run can last until the program ends. */
export function repeatForLimit(frequency: RepeatRule['frequency'], day: IsoDay, lastDay?: IsoDay | null): number {
  if (!lastDay) return LONGEST_WITHOUT_END
  // The 1 added counts the week that lastDay falls in.
  if (frequency === 'weeks') return Math.max(1, Math.floor(daysBetween(mondayOf(day), lastDay) / 7) + 1)
  if (frequency === 'days') return Math.max(1, Math.ceil((daysBetween(day, lastDay) + 1) / 7))
  let months = 1
  // A run of n months uses the offsets 0 to n - 1, so the first offset past the end is also the
  // longest length.
  while (monthsLater(day, months) <= lastDay) months += 1
  return months
}

/** "Every 2 week(s) on Mon, Thu · 4 week(s)" */
export function repeatSummary({ frequency, interval, selectedDays, repeatFor }: RepeatRule, day: IsoDay): string {
  if (frequency === 'days') return `Every ${interval} day(s) · ${repeatFor} week(s)`
  if (frequency === 'months') {
    return `Every ${interval} month(s) on day ${fromIsoDate(day).getDate()} · ${repeatFor} month(s)`
  }
  return `Every ${interval} week(s) on ${daysText(selectedDays)} · ${repeatFor} week(s)`
}
