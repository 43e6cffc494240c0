/*
 * Sums up a client's recent logs as workouts per week and average feedback answers per week. Both
 * figures group the logs by the first day of their week and look them up under a generated list of
 * week starts, so both sides must use the same weekStartsOn. trainingSummaryOf first narrows the
 * logs to six months; weeklyLogCounts counts whatever logs it is given.
 */
import { addWeeks, format, startOfWeek } from 'date-fns'
import { fromIsoDate, subtractMonths, toIsoDate } from '@/lib/base/dates'
import { meanOf, toTenth } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import type { WeekStart } from '@/lib/base/weekStart'
import type { FeedbackQuestion } from './feedback'
import { type FeedbackMetric, scaleAnswer } from './feedbackChips'
import { type WorkoutLog, workoutLogDay } from './records'
import { weekStartKey } from './weeks'

/** Logged workouts of one week. */
export interface WeekCount {
  /** "Mar 3" */
  week: string
  count: number
  current: boolean
}

export interface TrainingSummary {
  /** The last twelve weeks, oldest first; none for a client without a log in six months. */
  weeklyFrequency12: WeekCount[]
  /** One for each scale question, in their order. */
  feedbackMetrics: FeedbackMetric[]
}

type SummarisedLog = Pick<WorkoutLog, 'completed_at' | 'log_date' | 'feedback_json'>

const MONTHS_READ = 6
const WEEKS_COUNTED = 12
const WEEKS_OF_FEEDBACK = 8

export const EMPTY_TRAINING_SUMMARY: TrainingSummary = { weeklyFrequency12: [], feedbackMetrics: [] }

/** The first days of the last `count` weeks, oldest first, the current one included. */
const lastWeekStarts = (now: Date, weekStartsOn: WeekStart, count: number): string[] =>
  Array.from({ length: count }, (_, index) =>
    toIsoDate(addWeeks(startOfWeek(now, { weekStartsOn }), index + 1 - count)),
  )

const weekLabel = (weekStart: string) => format(fromIsoDate(weekStart), 'MMM d')

/**
 * A log without a day is grouped under that empty value, which matches no week start, so it is
 * counted nowhere.
 */
const byWeek = <L extends SummarisedLog>(logs: L[], weekStartsOn: WeekStart) =>
  groupBy(logs, (log) => {
    const day = workoutLogDay(log)
    return day && weekStartKey(day, weekStartsOn)
  })

/**
 * Weeks without a log stay in the list with a count of 0. The list ends with the current week: for
 * 12 weeks the offsets run from -11 to 0.
 */
export function weeklyLogCounts(logs: SummarisedLog[], now: Date, weekStartsOn: WeekStart, weeks: number): WeekCount[] {
  const logsOf = byWeek(logs, weekStartsOn)
  return lastWeekStarts(now, weekStartsOn, weeks).map((start, index) => ({
    week: weekLabel(start),
    count: logsOf.get(start)?.length ?? 0,
    current: index === weeks - 1,
  }))
}

/** How often the client trained of late, and what they answered afterwards. */
export function trainingSummaryOf(
  logs: SummarisedLog[],
  questions: FeedbackQuestion[],
  now: Date,
  weekStartsOn: WeekStart,
): TrainingSummary {
  const since = subtractMonths(now, MONTHS_READ).toISOString()
  // Compared as ISO text. Logs that were never completed drop out here.
  const recent = logs.filter((log) => log.completed_at && log.completed_at >= since)
  if (recent.length === 0) return EMPTY_TRAINING_SUMMARY
  const logsOf = byWeek(recent, weekStartsOn)
  const weeks = lastWeekStarts(now, weekStartsOn, WEEKS_OF_FEEDBACK)
  return {
    weeklyFrequency12: weeklyLogCounts(recent, now, weekStartsOn, WEEKS_COUNTED),
    feedbackMetrics: questions.map(({ key, label, config }) => ({
      key,
      label,
      max: config?.max ?? 5,
      weeklyData: weeks.flatMap((week) => {
        // Logs without an answer to this question are skipped instead of counting as 0. A week
        // without answers gives no point, so weeklyData can be shorter than eight.
        const answers = (logsOf.get(week) ?? []).flatMap((log) => scaleAnswer(log.feedback_json, key) ?? [])
        if (answers.length === 0) return []
        return { period: weekLabel(week), average: toTenth(meanOf(answers)), count: answers.length }
      }),
    })),
  }
}
