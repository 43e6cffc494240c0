import { daysBetween, shiftIsoDate } from '@/lib/base/dates'
import { meanOf } from '@/lib/base/numbers'
import type { Answer, CheckIn, Material } from '../material'

export interface ScoreChange {
  question: string
  from: number
  to: number
  isBetter: boolean
}

/** How the scores of a check-in differ from those of the one before. */
export function scoreChanges(latest: CheckIn | undefined, before: CheckIn | undefined): ScoreChange[] {
  const scoreOf = (answers: Answer[], question: string) => answers.find((one) => one.question === question)?.score
  return (latest?.answers ?? []).flatMap(({ question, score, lowIsGood = false }) => {
    const earlier = before && scoreOf(before.answers, question)
    return score === undefined || earlier === undefined || score === earlier
      ? []
      : { question, from: earlier, to: score, isBetter: score > earlier !== lowIsGood }
  })
}

/** A question and its answer, as one would say them: no colon after a question mark. */
export const said = (question: string, answer: string) => `${question}${/[?.!]$/.test(question) ? '' : ':'} ${answer}`

export const changeText = ({ question, from, to }: ScoreChange) => `${question} ${from} → ${to}`

/** Workouts of the last four weeks and of the four before. */
export function workoutCounts({ workouts, today }: Material) {
  const monthAgo = shiftIsoDate(today, -28)
  const recent = workouts.filter(({ day }) => day > monthAgo).length
  return { recent, before: workouts.length - recent }
}

export interface WeightTrend {
  from: number
  to: number
  days: number
}

/** First and last week's average, so that one heavy morning makes no trend. */
export function weightTrend({ weights }: Material): WeightTrend | null {
  const [newest, oldest] = [weights[0], weights.at(-1)]
  if (!newest || !oldest || daysBetween(oldest.day, newest.day) < 14) return null
  const average = (near: string) => {
    const days = weights.filter(({ day }) => Math.abs(daysBetween(near, day)) < 7)
    return meanOf(days.map(({ kg }) => kg))
  }
  return { from: average(oldest.day), to: average(newest.day), days: daysBetween(oldest.day, newest.day) }
}
