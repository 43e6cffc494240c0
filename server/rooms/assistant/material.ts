import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { clientLocalDate, localDayFinder } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { toTenth } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'
import type { ClientActivity } from '@/lib/client/records'
import { cardioTypeLabel } from '@/lib/daily-data/sessions'
import { answerPlainText, hasAnswer, questionLabel } from '@/lib/forms/answers'
import { formQuestions } from '@/lib/forms/questions'
import { phaseLabel, phaseOn } from '@/lib/goals/phases'
import { isCardioLog } from '@/lib/training-log/history'
import type { SetLog } from '@/lib/training-log/records'
import type { ClientRow } from '../../accounts'
import type { Call } from '../../app'
import { activityOfClients } from '../../engines/activity'
import { type Week, weeksFrom } from '../../engines/days'
import { valuesByDay } from '../../engines/dayValues'
import type { Store } from '../../store'
import { chatMessages } from '../chat/records'
import { clientLimitations, clientNotes, type LimitationRow, type NoteRow } from '../client/records'
import { recoveryWeeks } from '../client-training/planned'
import { formSubmissions, type SubmissionRow } from '../forms/records'
import { coachingPhases } from '../goals/phases'
import { weekStartOfClient } from '../goals/targets'
import { weeklyWeights } from '../goals/weekStats'
import { type MetricEntryRow, metricEntries } from '../metrics/entries'
import { unitsOf } from '../settings/clientUnits'
import { isFinished, withPresentNames, workoutLogs } from '../training-log/records'

const LOW_IS_GOOD = new Set(SYSTEM_METRICS.filter((metric) => metric.is_inverted).map((metric) => metric.key))

/** So many days the assistant reads, the last one included. */
const DAYS_BACK = 56

export interface Answer {
  question: string
  text: string
  /** Set for answers on a scale. */
  score?: number
  /** For stress or hunger a lower score is the better one. */
  lowIsGood?: boolean
}

export interface CheckIn {
  id: string
  day: IsoDay
  /** When it was sent. */
  moment: string
  answers: Answer[]
}

/** What there is to say something about a client on a day: all of the eight weeks up to it, newest first. */
export interface Material {
  client: ClientRow
  /** In which the client's weight is told. */
  units: UnitSystem
  today: IsoDay
  activity: ClientActivity
  checkIns: CheckIn[]
  /** For those who may not see them, an empty list doesn't mean that there are none. */
  hidesCheckIns?: boolean
  /** What the client wrote, and when. */
  messages: { id: string; day: IsoDay; moment: string; text: string }[]
  notes: NoteRow[]
  limitations: LimitationRow[]
  /** The coaching phase that the client is in. */
  phase?: string
  workouts: { day: IsoDay; name: string; isCardio: boolean; sets: SetLog[] }[]
  /** Read only when asked for: programs take long to read. */
  recoveryWeeks: () => Week[]
  /** One a day, not rounded. */
  weights: { day: IsoDay; kg: number }[]
  /** The average of each of the client's weeks, the present one last. */
  weeklyWeights: (number | null)[]
}

/** Its day is that of the client, as for the values that came with it. */
export function readCheckIn(submission: SubmissionRow, { timezone }: Pick<ClientRow, 'timezone'>): CheckIn {
  const questions = formQuestions(submission.form_fields_json).filter(({ id }) =>
    hasAnswer(submission.responses_json[id]),
  )
  const answers = questions.map((question): Answer => {
    const answer = submission.responses_json[question.id]
    const isScore = (question.type === 'scale' || question.type === 'slider') && Number.isFinite(Number(answer))
    const text = answerPlainText(question, answer)
    const lowIsGood = LOW_IS_GOOD.has(question.metricId ?? '')
    return { question: questionLabel(question), text, ...(isScore && { score: Number(answer), lowIsGood }) }
  })
  const moment = submission.submitted_at
  return { id: submission.id, day: localDayFinder(timezone)(moment), moment, answers }
}

/** Newest first. */
export const checkInsOf = (store: Store, client: ClientRow, submitted_at?: { from: string; to: string }): CheckIn[] =>
  store
    .list(formSubmissions, { client_id: client.id, ...(submitted_at && { submitted_at }) }, { order: '-submitted_at' })
    .filter((submission) => submission.form_category === 'check_in')
    .map((submission) => readCheckIn(submission, client))

/** As it was on the client's day at `now`. */
export function materialOf({ store, now }: Pick<Call, 'store' | 'now'>, client: ClientRow): Material {
  const today = clientLocalDate(client.timezone, now)
  const dayOf = localDayFinder(client.timezone)
  const days = { from: shiftIsoDate(today, 1 - DAYS_BACK), to: today }
  // The end of the client's day may be the next one in Greenwich.
  const moments = { from: days.from, to: shiftIsoDate(today, 2) }
  const isKnown = ({ day }: { day: IsoDay }) => day <= today
  const wasWritten = ({ created_at }: { created_at?: string }) => dayOf(created_at!) <= today
  const own = { client_id: client.id }
  const logs = store.list(workoutLogs, { ...own, log_date: days }, { order: '-log_date' })
  const phase = phaseOn(store.list(coachingPhases, own), today, today)
  const weeks = weeksFrom(days.from, today, weekStartOfClient(store, client))
  return {
    client,
    units: unitsOf(store, client),
    today,
    activity: activityOfClients(store, [client], now).get(client.id)!,
    checkIns: checkInsOf(store, client, moments).filter(isKnown),
    messages: store
      .list(chatMessages, { from_client_id: client.id, created_at: moments }, { order: '-created_at' })
      .flatMap(({ id, created_at, body, transcript }) => {
        const text = [body, transcript].filter(Boolean).join(' ')
        return text ? { id, day: dayOf(created_at!), moment: created_at!, text } : []
      })
      .filter(isKnown),
    notes: store.list(clientNotes, own, { order: '-created_at' }).filter(wasWritten),
    limitations: store.list(clientLimitations, own, { order: '-created_at' }).filter(wasWritten),
    phase: phase && phaseLabel(phase),
    workouts: withPresentNames(store, logs.filter(isFinished)).map((log) => {
      const isCardio = isCardioLog(log)
      const kind = isCardio ? (cardioTypeLabel(log.activity_type) ?? 'Cardio') : 'Workout'
      return { day: log.log_date!, name: log.workout_name || kind, isCardio, sets: log.set_logs }
    }),
    recoveryWeeks: () => recoveryWeeks(store, client, weeks),
    weights: weightsOf(store.list(metricEntries, { ...own, metric_key: 'sys-weight', recorded_date: days })),
    weeklyWeights: weeklyWeights(store, client, [...weeks.slice(0, -1), { ...weeks.at(-1)!, week_end: today }]),
  }
}

/** In kilograms, whatever they were entered in; one a day, newest first. */
const weightsOf = (entries: MetricEntryRow[]) =>
  [...valuesByDay(entries)]
    .flatMap(([day, { 'sys-weight': weight }]) => (weight && weight.value > 0 ? { day, kg: weight.value } : []))
    .sort((a, b) => b.day.localeCompare(a.day))

/** A line for the AI, of the day that it is about. */
interface Line {
  day: IsoDay
  text: string
}

/** The lists that are shortened where all is too long for the AI, each with its newest first. */
const listsOf = ({ checkIns, messages, notes, workouts, weights }: Material): Record<string, Line[]> => ({
  'Check-ins': checkIns.map(({ day, answers }) => ({
    day,
    text: `${day}: ${answers.map((one) => `${one.question}: ${one.text}`).join('; ')}`,
  })),
  'Messages of the client': messages
    .slice(0, 100)
    .map(({ day, moment, text }) => ({ day, text: `${moment.slice(0, 16)}: ${text}` })),
  "The coach's notes": notes.map(({ created_at, category, title, content }) => ({
    day: created_at!.slice(0, 10),
    text: `${category}: ${title ?? ''} ${content}`,
  })),
  'Workouts done': workouts.map(({ day, name }) => ({ day, text: `${day}: ${name}` })),
  'Weight in kg': weights.map(({ day, kg }) => ({ day, text: `${day}: ${toTenth(kg)}` })),
})

const newest = <T>(list: T[], share: number) => list.slice(0, Math.ceil(list.length * share))

/** The material as text, for the AI. Of what is too long for it the newest share stays; limitations always do. */
export function materialText(material: Material, share = 1): string {
  const { client, today, limitations, phase } = material
  const section = (title: string, lines: string[]) => (lines.length > 0 ? `\n${title}:\n${lines.join('\n')}` : '')
  return [
    `Client: ${client.full_name}. Today is ${today}.${phase ? ` Phase: ${phase}.` : ''}`,
    share < 1 ? ' Older records are left out.' : '',
    section(
      'Limitations and injuries',
      limitations.map(({ title, content, pinned }) => `${pinned ? 'active' : 'earlier'}: ${title} ${content ?? ''}`),
    ),
    ...Object.entries(listsOf(material)).map(([title, lines]) =>
      section(
        title,
        newest(lines, share).map(({ text }) => text),
      ),
    ),
  ].join('')
}

/** What the coach is told where the AI could read only a share of the records: the day since which it had them all. */
export function spanRead(material: Material, share: number, more: Pick<Line, 'day'>[] = []): string[] {
  const oldest = [...Object.values(listsOf(material)), more].flatMap((list) => {
    const read = newest(list, share)
    return read.length < list.length ? read.at(-1)!.day : []
  })
  const since = oldest.sort().at(-1)
  const whose = material.client.full_name
  return since
    ? [`The records of ${whose} were too long for the AI: it read all since ${formatDayMonthYear(since)}.`]
    : []
}
