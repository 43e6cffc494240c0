import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { meanOf } from '@/lib/base/numbers'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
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

/** "8 workouts and 5 cardio sessions", told apart as on every screen. */
export function trainingText(sessions: Material['workouts']): string {
  const cardio = sessions.filter(({ isCardio }) => isCardio).length
  const workouts = sessions.length - cardio
  const parts = [workouts > 0 && pluralize(workouts, 'workout'), cardio > 0 && pluralize(cardio, 'cardio session')]
  return parts.filter(Boolean).join(' and ') || 'no workouts'
}

/** Whether a day belongs to the last four weeks. */
export const isOfLastWeeks = ({ today }: Pick<Material, 'today'>) => {
  const monthAgo = shiftIsoDate(today, -28)
  return ({ day }: { day: IsoDay }) => day > monthAgo
}

export interface WeightTrend {
  from: number
  to: number
  weeks: number
}

/**
 * From the earliest week with a weight, so many weeks ago at most, to the latest. Weeks are averaged, so that one heavy
 * morning makes no trend, and end today as on the dashboard.
 */
export function weightTrend(
  { weights, today }: Pick<Material, 'weights' | 'today'>,
  weeksBack: number,
): WeightTrend | null {
  const weeks = groupBy(weights, ({ day }) => Math.floor(daysBetween(day, today) / 7))
  const known = [...weeks.keys()].filter((weeksAgo) => weeksAgo <= weeksBack).sort((a, b) => a - b)
  const [latest, earliest] = [known[0], known.at(-1)]
  if (latest === undefined || earliest === undefined || earliest - latest < 2) return null
  const averageOf = (weeksAgo: number) => meanOf(weeks.get(weeksAgo)!.map(({ kg }) => kg))
  return { from: averageOf(earliest), to: averageOf(latest), weeks: earliest - latest }
}
