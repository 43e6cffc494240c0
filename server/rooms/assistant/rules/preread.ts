import type { CheckInPreread } from '@/lib/assistant/records'
import { shiftIsoDate } from '@/lib/base/dates'
import { capitalize } from '@/lib/base/text'
import type { CheckIn, Material } from '../material'
import type { WeekFigures } from '../weekFigures'
import { complaintsInAnswer, isAlarming } from './complaints'
import { contradictionsIn, missingIn } from './contradictions'
import { changeText, said, scoreChanges, trainingText } from './trends'
import { cut } from './words'

const LOW_SCORE = 3

/** What a coach should know before answering a check-in, read against the rest of the client's records. */
export function readCheckInAhead(
  checkIn: CheckIn,
  { checkIns, workouts, units }: Material,
  figures: WeekFigures,
): NonNullable<CheckInPreread['preread']> {
  const before = checkIns.find((one) => one.day < checkIn.day)
  const weekAgo = shiftIsoDate(checkIn.day, -7)
  const isOfThisWeek = ({ day }: { day: string }) => day > weekAgo && day <= checkIn.day
  const trained = trainingText(workouts.filter(isOfThisWeek))

  const changes = scoreChanges(checkIn, before)
  const [better, worse] = [changes.filter((change) => change.isBetter), changes.filter((change) => !change.isBetter)]
  // One point up or down is how people fill in forms.
  const hasDropped = worse.some(({ from, to }) => Math.abs(to - from) > 1)
  const written = checkIn.answers.filter((answer) => answer.score === undefined)
  const alarming = written.find((answer) => isAlarming(answer.text))
  const painful = written.find((answer) => complaintsInAnswer(answer).length > 0)
  const low = checkIn.answers.filter(
    (answer) => answer.score !== undefined && answer.score <= LOW_SCORE && !answer.lowIsGood,
  )
  const reason = alarming ?? painful ?? low[0]

  const quoted = written.filter((answer) => answer.text.length > 20).slice(0, 2)
  const summary = [
    `${capitalize(trained)} this week.`,
    ...changes.slice(0, 4).map((change) => `${changeText(change)}.`),
    ...quoted.map((answer) => said(answer.question, `“${cut(answer.text, 160)}”`)),
  ]
  return {
    summary: summary.join(' '),
    urgency: alarming ? 'urgent' : reason || (hasDropped && worse.length > better.length) ? 'attention' : 'routine',
    urgency_reason: reason && said(reason.question, cut(reason.text, 120)),
    confidence: before ? 0.7 : 0.4,
    watch_for: [...low.map((answer) => said(answer.question, answer.text)), ...worse.map(changeText)],
    positives: better.map(changeText),
    contradictions: contradictionsIn(figures, units),
    missing_data: missingIn(figures, checkIn.answers),
    read_from: ['this check-in', ...(before ? ['the check-in before'] : []), 'workouts', 'the daily log'],
  }
}
