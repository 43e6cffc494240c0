import type { CheckInPreread } from '@/lib/assistant/records'
import { shiftIsoDate } from '@/lib/base/dates'
import { capitalize } from '@/lib/base/text'
import type { Material } from '../material'
import type { CheckIn } from '../told'
import type { WeekFigures } from '../weekFigures'
import { complaintsAfter, complaintsInAnswer, isAlarming } from './complaints'
import { contradictionsIn, missingIn } from './contradictions'
import { isMedical } from './health'
import { isPoor, isRealChange } from './scores'
import { changeText, said, scoreChanges, trainingText } from './trends'
import { cut } from './words'

/** What a coach should know before answering a check-in, read against the rest of the client's records. */
export function readCheckInAhead(
  checkIn: CheckIn,
  { checkIns, workouts, units }: Material,
  figures: WeekFigures,
): NonNullable<CheckInPreread['preread']> {
  const before = checkIns.find((one) => one.day < checkIn.day)
  const weekAgo = shiftIsoDate(checkIn.day, -7)
  const isOfThisWeek = ({ day }: { day: string }) => day > weekAgo && day <= checkIn.day
  const ofThisWeek = workouts.filter(isOfThisWeek)
  const hurt = ofThisWeek.flatMap((workout) =>
    complaintsAfter(workout).map((text) => `Pain after ${workout.name}: ${cut(text, 120)}`),
  )

  const changes = scoreChanges(checkIn, before)
  const better = changes.filter((change) => change.isBetter)
  const worse = changes.filter((change) => change.isBetter === false)
  const hasDropped = worse.some(({ from, to }) => isRealChange(from, to))
  const written = checkIn.answers.filter((answer) => answer.score === undefined)
  const alarming = written.find((answer) => isAlarming(answer.text))
  const unwell = checkIn.answers.filter((answer) => complaintsInAnswer(answer).length > 0 || isMedical(answer.text))
  const poor = checkIn.answers.filter(({ score }) => score && isPoor(score))
  const reason = alarming ?? unwell[0] ?? poor[0]

  const quoted = written.filter((answer) => answer.text.length > 20).slice(0, 2)
  const summary = [
    `${capitalize(trainingText(ofThisWeek))} this week.`,
    ...changes.slice(0, 4).map((change) => `${changeText(change)}.`),
    ...quoted.map((answer) => said(answer.question, `“${cut(answer.text, 160)}”`)),
  ]
  return {
    summary: summary.join(' '),
    urgency: alarming
      ? 'urgent'
      : reason || hurt.length > 0 || (hasDropped && worse.length > better.length)
        ? 'attention'
        : 'routine',
    urgency_reason: reason ? said(reason.question, cut(reason.text, 120)) : hurt[0],
    confidence: before ? 0.7 : 0.4,
    watch_for: [
      ...hurt,
      ...[...unwell.filter((answer) => answer !== reason), ...poor].map((answer) =>
        said(answer.question, cut(answer.text, 120)),
      ),
      ...worse.map(changeText),
    ],
    positives: better.map(changeText),
    contradictions: contradictionsIn(figures, units),
    missing_data: missingIn(figures, checkIn.answers),
    read_from: ['this check-in', ...(before ? ['the check-in before'] : []), 'workouts', 'the daily log'],
  }
}
