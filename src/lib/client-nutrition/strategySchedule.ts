import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatDayMonth } from '@/lib/base/dayTexts'
import { formatInt } from '@/lib/base/formats'
import { groupBy } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'
import { pluralize } from '@/lib/base/text'
import { WEEKDAY_NAMES } from '@/lib/base/weekdays'
import { mondayIndex } from '@/lib/client-training/activities/repeat'
import { SHORT_DAYS } from '@/lib/program/vocabulary'
import { DIET_STRATEGY_TYPES, type DietStrategyType, type StrategyScheduleRow, scheduleRowStart } from './strategies'

/** One date, or one weekday of every week, as it is sent. */
export type StrategyDay = Pick<
  StrategyScheduleRow,
  'scheduled_date' | 'is_recurring' | 'recurring_day_of_week' | 'starts_on' | 'ends_on'
> &
  Partial<Pick<StrategyScheduleRow, 'created_at'>>

/** The days on which schedules are judged. */
export interface StrategyCalendar {
  today: IsoDay
  /** A recurrence without an end is followed until here. */
  horizon: IsoDay
  /** The last day of the client's coaching phase, if it has one. */
  phaseEnd: IsoDay | null
}

const sentDay = ({
  scheduled_date,
  is_recurring,
  recurring_day_of_week,
  starts_on,
  ends_on,
}: StrategyDay): StrategyDay =>
  scheduled_date
    ? { scheduled_date, is_recurring }
    : { scheduled_date: null, is_recurring, recurring_day_of_week, starts_on, ends_on: ends_on ?? null }

/**
 * The days to store after an edit: what was changed in them, over the `stored` ones, which a colleague may have changed
 * meanwhile. Of a break or a recurrence that both have changed, the whole last one holds.
 */
export function daysAfterEdit(edited: StrategyDay[], opened: StrategyDay[], stored: StrategyDay[], isBreak: boolean) {
  const days = edited.map(sentDay)
  const before = opened.map(sentDay)
  const now = stored.map(sentDay)
  if (isSameValue(days, before)) return now
  if (isBreak || [...days, ...before, ...now].some(isWeeklyRecurring)) return days
  const isIn = (list: StrategyDay[], day: StrategyDay) => list.some((one) => one.scheduled_date === day.scheduled_date)
  const kept = now.filter((day) => isIn(days, day) || !isIn(before, day))
  return [...kept, ...days.filter((day) => !isIn(before, day) && !isIn(kept, day))]
}

export const isWeeklyRecurring = (row: StrategyDay) =>
  row.is_recurring && !row.scheduled_date && row.recurring_day_of_week != null

/** The first day from the start on that is one of these weekdays, Monday 0. */
export function firstMatchingWeekday(start: IsoDay, weekdays: number[]): IsoDay {
  const first = mondayIndex(start)
  const waits = weekdays.map((weekday) => (weekday - first + 7) % 7)
  return waits.length > 0 ? shiftIsoDate(start, Math.min(...waits)) : start
}

export interface StrategyDates {
  /** Each once and in order, past ones included. */
  dates: IsoDay[]
  /** A recurrence goes on without an end. */
  isOpen: boolean
}

/** The dates of one strategy; those of a recurrence up to the horizon. */
export function expandStrategySchedule(rows: StrategyDay[], horizon: IsoDay): StrategyDates {
  const dates = new Set<IsoDay>()
  let isOpen = false
  for (const row of rows) {
    if (row.scheduled_date) dates.add(row.scheduled_date)
    const start = scheduleRowStart(row)
    if (!isWeeklyRecurring(row) || !start) continue
    isOpen ||= !row.ends_on
    const last = row.ends_on && row.ends_on < horizon ? row.ends_on : horizon
    const first = firstMatchingWeekday(start, [row.recurring_day_of_week!])
    for (let day = first; day <= last; day = shiftIsoDate(day, 7)) dates.add(day)
  }
  return { dates: [...dates].sort(), isOpen }
}

/** Whether any day comes of it at all: a recurrence may end before its first one. */
export const hasStrategyDay = (rows: StrategyDay[]) =>
  rows.some((row) => {
    const start = scheduleRowStart(row)
    if (row.scheduled_date || !start) return Boolean(row.scheduled_date)
    return !row.ends_on || firstMatchingWeekday(start, [row.recurring_day_of_week!]) <= row.ends_on
  })

/** "Mon, Thu" */
export const weekdayNames = (weekdays: number[]) =>
  [...new Set(weekdays)]
    .sort((a, b) => a - b)
    .map((weekday) => SHORT_DAYS[weekday])
    .join(', ')

/** A schedule in one line: "Every Mon, Thu · from 4 Jun, no end", "1 Jun – 14 Jun · 2 weeks". */
export function strategyScheduleSummary(
  kind: DietStrategyType,
  rows: StrategyDay[],
  { today, phaseEnd }: Pick<StrategyCalendar, 'today' | 'phaseEnd'>,
): string {
  const weekly = rows.filter(isWeeklyRecurring)
  if (weekly.length > 0) {
    const weekdays = weekly.map((row) => row.recurring_day_of_week!)
    const start = weekly.flatMap((row) => scheduleRowStart(row) ?? []).sort()[0] ?? today
    const first = formatDayMonth(firstMatchingWeekday(start, weekdays))
    const end = weekly[0]!.ends_on
    if (!end) return `Every ${weekdayNames(weekdays)} · from ${first}, no end`
    return `Every ${weekdayNames(weekdays)} · ${first} – ${formatDayMonth(end)}${end === phaseEnd ? ' (end of phase)' : ''}`
  }
  const dates = rows.flatMap((row) => row.scheduled_date ?? []).sort()
  if (dates.length === 0) return 'No days'
  if (kind === 'diet_break') {
    const weeks = pluralize(Math.ceil(dates.length / 7), 'week')
    return `${formatDayMonth(dates[0]!)} – ${formatDayMonth(dates.at(-1)!)} · ${weeks}`
  }
  if (dates.length <= 3) return dates.map(formatDayLabel).join(', ')
  return `${dates.slice(0, 2).map(formatDayLabel).join(', ')} +${dates.length - 2} more`
}

/** Strategies that are over, as they are given, and the others by their next day; those without days come last. */
export function sortStrategies<Strategy extends StrategyDates>(strategies: Strategy[], today: IsoDay) {
  const isPast = ({ dates, isOpen }: Strategy) => !isOpen && dates.length > 0 && dates.at(-1)! < today
  const nextDay = ({ dates }: Strategy) => dates.find((date) => date >= today) ?? dates.at(-1) ?? '9999-12-31'
  return {
    past: strategies.filter(isPast),
    coming: strategies
      .filter((strategy) => !isPast(strategy))
      .toSorted((a, b) => (nextDay(a) === nextDay(b) ? 0 : nextDay(a) < nextDay(b) ? -1 : 1)),
  }
}

const daysFollowing = (planId: string, rows: StrategyScheduleRow[], today: IsoDay) =>
  rows.filter(
    ({ is_past, scheduled_date, nutrition_diet_strategies: strategy }) =>
      !is_past && scheduled_date && scheduled_date >= today && strategy?.override_plan_id === planId,
  )

/** The names of the diet breaks that follow this plan today or on a later day. */
export const breaksFollowing = (planId: string, rows: StrategyScheduleRow[], today: IsoDay): string[] => [
  ...new Set(daysFollowing(planId, rows, today).map((row) => row.nutrition_diet_strategies!.name)),
]

/** When a diet break makes this the client's plan: "until 11 Apr", or "5 Apr – 11 Apr" of one to come. */
export function breakDaysOf(planId: string, rows: StrategyScheduleRow[], today: IsoDay): string | null {
  const days = daysFollowing(planId, rows, today).map((row) => row.scheduled_date!)
  return days.length > 0 ? singleDays(days.sort(), today) : null
}

/**
 * What goes on adjusting the goal from a day on: "Refeed on Saturdays: 2,600 kcal in place of the goal". What repeats until the end of
 * a phase that is about to end goes with it.
 */
export function strategiesGoingOn(rows: StrategyScheduleRow[], from: IsoDay, phaseEnd: IsoDay | null): string[] {
  const planned = rows.filter(({ is_past, ends_on }) => !is_past && !(ends_on && ends_on === phaseEnd))
  return [...groupBy(planned, (row) => row.strategy_id).values()].flatMap((own) => {
    const { calories, strategy_type = 'refeed' } = own[0]!.nutrition_diet_strategies ?? {}
    const { dates } = expandStrategySchedule(own, shiftIsoDate(from, 365))
    const days = dates.filter((date) => date >= from)
    if (!calories || days.length === 0) return []
    const weekdays = [...new Set(own.filter(isWeeklyRecurring).map((row) => row.recurring_day_of_week!))].sort()
    const isLater = days[0]! > shiftIsoDate(from, 6)
    const when =
      weekdays.length > 0
        ? `on ${weekdays.map((day) => `${WEEKDAY_NAMES[day]}s`).join(', ')}${isLater ? ` from ${formatDayMonth(days[0]!)}` : ''}`
        : singleDays(days, from)
    return `${DIET_STRATEGY_TYPES[strategy_type].label} ${when}: ${formatInt(calories)} kcal in place of the goal`
  })
}

/** "until 10 Jun" of days that run already, "8 Jun – 14 Jun" of those to come, "on 12 Jun, 19 Jun" of days apart. */
function singleDays(days: IsoDay[], from: IsoDay): string {
  const first = days[0]!
  const last = days.at(-1)!
  if (days.length === 1 || daysBetween(first, last) >= days.length) {
    const named = days.slice(0, 3).map(formatDayMonth).join(', ')
    return `on ${named}${days.length > 3 ? ` +${days.length - 3} more` : ''}`
  }
  return first === from ? `until ${formatDayMonth(last)}` : `${formatDayMonth(first)} – ${formatDayMonth(last)}`
}
