import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import type { Material } from '../material'
import type { CheckIn, Score } from '../told'

export interface ScoreChange {
  question: string
  from: number
  to: Score
  /** Null where nobody has said which answers are the better ones. */
  isBetter: boolean | null
}

/** How the scores of a check-in differ from those of the one before, as far as both were given on the same scale. */
export function scoreChanges(latest: CheckIn | undefined, before: CheckIn | undefined): ScoreChange[] {
  return (latest?.answers ?? []).flatMap(({ question, score }): ScoreChange[] => {
    const earlier = before?.answers.find((one) => one.question === question)?.score
    if (!score || !earlier || score.min !== earlier.min || score.max !== earlier.max) return []
    if (score.value === earlier.value) return []
    const isBetter = score.direction === 'neutral' ? null : score.value > earlier.value === (score.direction === 'up')
    return [{ question, from: earlier.value, to: score, isBetter }]
  })
}

/** A question and its answer, as one would say them: no colon after a question mark. */
export const said = (question: string, answer: string) => `${question}${/[?.!;]$/.test(question) ? '' : ':'} ${answer}`

export const changeText = ({ question, from, to }: ScoreChange) => `${question} ${from} → ${to.value}`

/** "8 workouts and 5 cardio sessions", told apart as on every screen. */
export function trainingText(sessions: Material['workouts']): string {
  const cardio = sessions.filter(({ isCardio }) => isCardio).length
  const workouts = sessions.length - cardio
  const parts = [workouts > 0 && pluralize(workouts, 'workout'), cardio > 0 && pluralize(cardio, 'cardio session')]
  return parts.filter(Boolean).join(' and ') || 'no finished workouts'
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
