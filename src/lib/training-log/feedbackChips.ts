import { format, isSameDay, parseISO } from 'date-fns'
import { average } from '@/lib/base/numbers'
import { type FeedbackQuestion, feedbackMetricShortName, isLowFeedbackScore } from './feedback'
import type { WorkoutLogInstance } from './history'

type Answers = Record<string, unknown> | null | undefined

/** One question's answers, week by week. */
export interface FeedbackMetric {
  key: string
  label: string
  max: number
  /** Weeks with an answer, oldest first. */
  weeklyData: { period: string; average: number; count: number }[]
}

/** One answer beside the client's usual one. */
export interface FeedbackChip {
  key: string
  short: string
  label: string
  value: number
  avg: number | null
  low: boolean
}

const WEEKS_COMPARED = 4

export function feedbackFourWeekAverage(metrics: FeedbackMetric[], key: string): number | null {
  const weeks = metrics.find((metric) => metric.key === key)?.weeklyData ?? []
  return average(weeks.slice(-WEEKS_COMPARED).map((week) => week.average))
}

/** An answer as a number; none for one that is missing, empty or in words. */
export function scaleAnswer(answers: Answers, key: string): number | null {
  const answer = answers?.[key]
  if (answer === null || answer === undefined || String(answer).trim() === '') return null
  const value = Number(answer)
  return Number.isFinite(value) ? value : null
}

/** The answers of one log, each against the client's average of the last four weeks. */
export const feedbackVsAverage = (
  answers: Answers,
  questions: Pick<FeedbackQuestion, 'key' | 'label' | 'short_name'>[],
  metrics: FeedbackMetric[],
): FeedbackChip[] =>
  questions.flatMap((question) => {
    const { key, label } = question
    const value = scaleAnswer(answers, key)
    if (value === null) return []
    const avg = feedbackFourWeekAverage(metrics, key)
    return {
      key,
      short: feedbackMetricShortName(question),
      label,
      value,
      avg,
      low: isLowFeedbackScore(key, value, avg),
    }
  })

/** The mean answer to one question over several logs; none without answers. */
export const averageFeedback = (logs: Pick<WorkoutLogInstance, 'feedbackJson'>[], key: string): number | null =>
  average(logs.flatMap((log) => scaleAnswer(log.feedbackJson, key) ?? []))

const MOST_EMOJIS = 3

/** What coaches left on these logs: null when nothing. */
export function coachFeedbackSummary(logs: Pick<WorkoutLogInstance, 'coachComment' | 'coachReactions'>[]) {
  const emojis = [...new Set(logs.flatMap((log) => log.coachReactions.map(({ emoji }) => emoji)))]
  const hasComment = logs.some((log) => Boolean(log.coachComment))
  return emojis.length > 0 || hasComment ? { emojis: emojis.slice(0, MOST_EMOJIS).join(''), hasComment } : null
}

/** The pain that the client reported, and where; null for none. */
export function painFlagOf(answers: Answers): { severity: string; words: string | null } | null {
  const severity = String(answers?.pain_flag ?? '').trim()
  if (!severity || severity.toLowerCase() === 'none') return null
  const place = answers?.pain_location
  return { severity, words: (typeof place === 'string' && place.trim()) || null }
}

/** "Significant: left knee" */
export const painText = ({ severity, words }: { severity: string; words: string | null }) =>
  words ? `${severity}: ${words}` : `${severity} pain`

/** An answer that the coach is told of. */
export interface FlaggedAnswer {
  isPain: boolean
  question: string
  /** The option chosen, and for pain also where. */
  answer: string
  /** 1 for the last option, less for those before it. */
  severity: number
}

/** What a client answered to the questions that tell their coach: any option but the first counts. */
export const flaggedAnswers = (questions: FeedbackQuestion[], answers: Answers): FlaggedAnswer[] =>
  questions.flatMap(({ key, label, config }): FlaggedAnswer[] => {
    const { flags_coach, options = [] } = config
    const chosen = String(answers?.[key] ?? '').trim()
    if (!flags_coach || options.length === 0 || !chosen) return []
    const place = options.findIndex((option) => option.trim().toLowerCase() === chosen.toLowerCase())
    const pain = key === 'pain_flag' ? painFlagOf(answers) : null
    if (key === 'pain_flag' ? !pain : place === 0) return []
    const severity = place > 0 ? place / (options.length - 1) : 1
    return [{ isPain: Boolean(pain), question: label, answer: pain ? painText(pain) : chosen, severity }]
  })

/** The day that a log counts for, else the moment it was done. */
export const workoutLogDate = ({ logDate, completedAt }: Pick<WorkoutLogInstance, 'logDate' | 'completedAt'>): Date =>
  parseISO(logDate || completedAt)

/** " · 08:15" behind a log's day, from the client's clock. A moment that it puts on another day would mislead. */
export function clockOnDay(day: Date, moment: string | null, clock: (moment: string) => Date): string {
  const time = moment ? clock(moment) : null
  return time && isSameDay(day, time) ? format(time, ' · HH:mm') : ''
}

/** "yyyy-MM-dd" */
export const instanceDay = ({ logDate, completedAt }: Pick<WorkoutLogInstance, 'logDate' | 'completedAt'>): string =>
  logDate || completedAt.slice(0, 10)
