/*
 * Turns a coach's raw performance figures into labelled texts ready to show. buildPerformanceKpis
 * assembles the list, leaving the waiting and work hours entries to their own functions because
 * their wording depends on which values are null. The duration formatters are shared by values and
 * notes, so both read alike. Statuses are passed through from the data, except where an entry is
 * marked as info.
 */
import { formatMonthDay } from '@/lib/base/dayTexts'
import { toTenth } from '@/lib/base/numbers'
import { pluralize } from '@/lib/base/text'
import type { CoachFigures, PerformanceStatus } from './performance'

const plainHours = (hours: number) => `${hours < 10 ? toTenth(hours) : Math.round(hours)} h`

/** "under 1 h", "3.5 h", "12 h", "3 days" */
export function formatDurationHours(hours: number | null | undefined): string {
  if (hours == null) return '–'
  // The unit is chosen before rounding: 47.6 hours reads "48 h", while 48 reads "2 days" and 60,
  // being 2.5 days, "3 days".
  if (hours >= 48) return `${Math.round(hours / 24)} days`
  return hours < 1 ? 'under 1 h' : plainHours(hours)
}

/** "15 min", "7.3 h", "60 h": work is never told in days. */
export const formatWorkHours = (hours: number) => (hours < 1 ? `${Math.round(hours * 60)} min` : plainHours(hours))

export const countedCheckIns = (count: number) => pluralize(count, 'check-in')

export interface PerformanceKpi {
  key: 'review' | 'reply' | 'waiting' | 'work' | 'ontime'
  label: string
  value: string
  sub: string
  status: PerformanceStatus | 'info'
  /** Where the figure comes from; only the large view has room for it. */
  note?: string
}

/**
 * Needs both values, since a comparison with a missing one says nothing; 0 counts as a value. The
 * caller passes the formatter, so hours and percentages can share this.
 */
const noteOnPrevious = (
  now: number | null,
  previous: number | null,
  text: (value: number) => string,
): string | undefined => (now != null && previous != null ? `Was ${text(previous)} four weeks ago` : undefined)

export function buildPerformanceKpis(kpis: CoachFigures['kpis'], withOnTime: boolean): PerformanceKpi[] {
  const { review_time: review, reply_time: reply, waiting, on_time } = kpis
  const list: PerformanceKpi[] = [
    {
      key: 'review',
      label: 'Review time',
      value: formatDurationHours(review.hours),
      sub: `median · target ${review.target_hours} h`,
      status: review.status,
      note: noteOnPrevious(review.hours, review.previous_hours, formatDurationHours),
    },
    {
      key: 'reply',
      label: 'Reply time',
      value: formatDurationHours(reply.hours),
      sub: 'median · messages',
      status: reply.status,
      note: noteOnPrevious(reply.hours, reply.previous_hours, formatDurationHours),
    },
    waitingKpi(waiting),
    workHoursKpi(kpis.work_hours),
  ]
  // Two separate conditions: the caller must want the entry, and the data must contain it.
  if (withOnTime && on_time) {
    const percent = (value: number) => `${value}%`
    list.push({
      key: 'ontime',
      label: 'Check-ins on time',
      value: on_time.percent == null ? '–' : percent(on_time.percent),
      sub: `${on_time.sent} sent of ${on_time.due} due · 4 weeks`,
      status: on_time.status,
      note: noteOnPrevious(on_time.percent, on_time.previous_percent, percent),
    })
  }
  return list
}

function waitingKpi({ count, oldest_hours, status }: CoachFigures['kpis']['waiting']): PerformanceKpi {
  // Null and 0 must stay apart: null means that check-ins aren't shared, 0 that none are waiting.
  // With a count but no known age the text ends in a dash.
  const [value, sub] =
    count === null
      ? ['–', 'check-ins not shared']
      : count === 0
        ? ['None', 'all reviewed']
        : [countedCheckIns(count), `oldest ${formatDurationHours(oldest_hours)}`]
  return { key: 'waiting', label: 'Waiting', value, sub, status: count === null ? 'info' : status }
}

function workHoursKpi(work: CoachFigures['kpis']['work_hours']): PerformanceKpi {
  const { this_week_hours: thisWeek, avg_week_hours: average, last_week_hours: lastWeek, tracking_since } = work
  // The first match wins: without hours for this week the average is ignored, and the start date
  // appears only while there is no average yet.
  const sub =
    thisWeek == null
      ? 'in the app · counting starts now'
      : average != null
        ? `this week · avg ${formatWorkHours(average)} a week`
        : tracking_since
          ? `this week · since ${formatMonthDay(tracking_since)}`
          : 'this week'
  return {
    key: 'work',
    label: 'Work hours',
    value: thisWeek == null ? '–' : formatWorkHours(thisWeek),
    sub,
    status: 'info',
    note: lastWeek == null ? 'Web and app, while in use' : `Last week ${formatWorkHours(lastWeek)}`,
  }
}

/** The first of the days with the most check-ins due; nothing when none are. */
export function busiestDay(days: CoachFigures['next_seven_days']) {
  // The 0 keeps an empty list from yielding -Infinity. Counts of 2, 5 and 5 give the second day.
  const most = Math.max(0, ...days.map((day) => day.count))
  return most > 0 ? days.find((day) => day.count === most) : undefined
}
