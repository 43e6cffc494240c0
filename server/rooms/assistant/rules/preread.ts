/*
 * Prepares a coach's view of a check-in by comparing it with an earlier one, the workouts of its
 * week and the week's figures. Answers are sorted into alarming, unwell, poor and unclear ones,
 * and these, with pain after workouts, food off the plan and dropped scores, decide the urgency.
 * The result also carries the written answers as quotes, so the coach sees the client's wording
 * beside the conclusions.
 */
import type { CheckInPreread } from '@/lib/assistant/records'
import { shiftIsoDate } from '@/lib/base/dates'
import { capitalize } from '@/lib/base/text'
import type { Material } from '../material'
import type { Answer, CheckIn } from '../told'
import type { WeekFigures } from '../weekFigures'
import { complaintsAfter, complaintsInAnswer, isAlarming } from './complaints'
import { contradictionsIn, foodOffPlan, missingIn } from './contradictions'
import { isHarmless, isYes } from './harmless'
import { isMedical } from './health'
import { isPoor, isRealChange } from './scores'
import { changeText, said, scoreChanges, trainingText } from './trends'
import { cut } from './words'

/** Nobody writes more into one field of a check-in, but for what they paste. */
const LONGEST_QUOTE = 2000

const OWN_WORDS = "This is in the client's own words: please read it yourself."
const UNHEARD = 'There is something to look at or to listen to that has not been put into words.'

/**
 * What a coach should know before answering a check-in, read against the rest of the client's records. The client's own
 * words are no routine, unless an AI reads them besides.
 */
export function readCheckInAhead(
  checkIn: CheckIn,
  { checkIns, workouts, units }: Material,
  figures: WeekFigures,
  hasAi = false,
): NonNullable<CheckInPreread['preread']> {
  // This takes the first earlier check-in in the list, which is the latest one only while the list
  // runs from newest to oldest.
  const before = checkIns.find((one) => one.day < checkIn.day)
  const weekAgo = shiftIsoDate(checkIn.day, -7)
  // Seven days that end with the check-in: for one on the 14th, the 8th to the 14th count and the
  // 7th does not.
  const isOfThisWeek = ({ day }: { day: string }) => day > weekAgo && day <= checkIn.day
  const ofThisWeek = workouts.filter(isOfThisWeek)
  const hurt = ofThisWeek.flatMap((workout) =>
    complaintsAfter(workout).map((text) => `Pain after ${workout.name}: ${cut(text, 120)}`),
  )

  const changes = scoreChanges(checkIn, before)
  const better = changes.filter((change) => change.isBetter)
  // Compared with false itself, so that a change with no known good direction counts as neither
  // better nor worse.
  const worse = changes.filter((change) => change.isBetter === false)
  const hasDropped = worse.some(({ from, to }) => isRealChange(from, to))
  // A bare “yes” says nothing alarming by itself, so the question is looked at too. Answers with a
  // score are left to isPoor.
  const alarming = checkIn.answers.find(
    ({ question, text, score }) => !score && (isAlarming(text) || (isYes(text) && isAlarming(question))),
  )
  const unwell = checkIn.answers.filter((answer) => complaintsInAnswer(answer).length > 0 || isMedical(answer.text))
  const poor = checkIn.answers.filter(({ score, choice = score }) => choice && isPoor(choice))
  // The weightiest answer gives the reason: an alarming one before an unwell one, and that before
  // a poor score.
  const reason = alarming ?? unwell[0] ?? poor[0]
  // With an AI, written answers no longer count as unclear, but others that are not harmless still
  // do.
  const unclear = checkIn.answers.find((answer) => !isHarmless(answer) && !(hasAi && answer.given === 'written'))

  const offPlan = foodOffPlan(figures, checkIn.answers)

  const figuresText = [
    `${capitalize(trainingText(ofThisWeek))} this week.`,
    ...changes.slice(0, 4).map((change) => `${changeText(change)}.`),
  ]
  const quoted = checkIn.answers
    .filter(({ given }) => given === 'written')
    .map(({ question, text }) => said(question, `“${cut(text, LONGEST_QUOTE)}”`))
  // A real drop raises the urgency only if more scores got worse than better: with two of each it
  // stays routine, unless something else stands out.
  return {
    summary: [figuresText.join(' '), ...quoted].join('\n'),
    urgency: alarming
      ? 'urgent'
      : reason || unclear || offPlan || hurt.length > 0 || (hasDropped && worse.length > better.length)
        ? 'attention'
        : 'routine',
    urgency_reason: reason
      ? said(reason.question, cut(reason.text, 120))
      : (hurt[0] ?? offPlan ?? (unclear && whyUnclear(unclear))),
    confidence: before ? 0.7 : 0.4,
    watch_for: [
      ...hurt,
      ...[...unwell.filter((answer) => answer !== reason), ...poor].map((answer) =>
        said(answer.question, cut(answer.text, 120)),
      ),
      ...worse.map(changeText),
    ],
    positives: better.map(changeText),
    contradictions: [...(offPlan ? [offPlan] : []), ...contradictionsIn(figures, units)],
    missing_data: missingIn(figures, checkIn.answers),
    read_from: ['this check-in', ...(before ? ['the check-in before'] : []), 'workouts', 'the daily log'],
  }
}

/**
 * Reached only when no answer, pain or food gives a reason. A written answer gets a fixed
 * sentence, as its words are already quoted in the summary.
 */
function whyUnclear({ given, question, text }: Answer): string {
  if (given === 'written') return OWN_WORDS
  return given === 'unheard' ? UNHEARD : said(question, text)
}
