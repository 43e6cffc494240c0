import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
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

/** From the earliest week with a weight, so many weeks ago at most, to the latest. */
export function weightTrend({ weeklyWeights }: Pick<Material, 'weeklyWeights'>, weeksBack: number): WeightTrend | null {
  const known = weeklyWeights.slice(-1 - weeksBack).flatMap((kg, week) => (kg === null ? [] : { kg, week }))
  const [earliest, latest] = [known[0], known.at(-1)]
  if (!earliest || !latest || latest.week - earliest.week < 2) return null
  return { from: earliest.kg, to: latest.kg, weeks: latest.week - earliest.week }
}
