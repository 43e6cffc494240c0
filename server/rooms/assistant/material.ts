import { clientLocalDate, localDayFinder } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { toTenth } from '@/lib/base/numbers'
import type { UnitSystem } from '@/lib/base/units'
import type { ClientActivity } from '@/lib/client/records'
import { cardioTypeLabel } from '@/lib/daily-data/sessions'
import { phaseLabel, phaseOn } from '@/lib/goals/phases'
import { isCardioLog } from '@/lib/training-log/history'
import type { SetLog } from '@/lib/training-log/records'
import type { ClientRow } from '../../accounts'
import type { Call } from '../../app'
import { activityOfClients } from '../../engines/activity'
import type { PlannedWorkout } from '../../engines/consistency'
import { type Week, weeksFrom } from '../../engines/days'
import { valuesByDay } from '../../engines/dayValues'
import { chatMessages } from '../chat/records'
import { clientLimitations, clientNotes, type LimitationRow, type NoteRow } from '../client/records'
import { askedWorkouts, toPlanned } from '../client-training/asked'
import { recoveryWeeks } from '../client-training/planned'
import { askedForCheckIns } from '../forms/schedule'
import { coachingPhases } from '../goals/phases'
import { weekStartOfClient } from '../goals/targets'
import { weeklyWeights } from '../goals/weekStats'
import { type MetricEntryRow, metricEntries } from '../metrics/entries'
import { unitsOf } from '../settings/clientUnits'
import { isFinished, withPresentNames, workoutLogs } from '../training-log/records'
import { datedLine, healthTold, type Told } from './rules/health'
import {
  type Answer,
  type CheckIn,
  checkInsOf,
  dailyAnswers,
  loggedAnswers,
  otherFormsOf,
  unheardNotes,
  type WorkoutWords,
  workoutWords,
} from './told'

/** So many days the assistant reads, the last one included. */
const DAYS_BACK = 56

/** One morning says little about a week that has just begun. */
const ENOUGH_WEIGHTS = 3

/** What there is to say something about a client on a day: all of the eight weeks up to it, newest first. */
export interface Material {
  client: ClientRow
  /** In which the client's weight is told. */
  units: UnitSystem
  today: IsoDay
  activity: ClientActivity
  /** Nothing while no check-ins are asked. */
  checkInDay?: string | null
  checkIns: CheckIn[]
  /** Of the whole time: what a client tells at the beginning, nobody asks again. */
  otherForms: CheckIn[]
  /** For those who may not see them, an empty list doesn't mean that there are none. */
  hidesCheckIns?: boolean
  /** What the client sent, and when; a photo has no text. */
  messages: { id: string; day: IsoDay; moment: string; text: string }[]
  /** What the client wrote and answered in the whole time, except in other forms; read only when asked for. */
  everTold: () => (Told & { isOfCheckIn?: true })[]
  /** What they told where nobody can read it, if there is any; read only when asked for. */
  unheard: () => string | false
  notes: NoteRow[]
  limitations: LimitationRow[]
  /** The coaching phase that the client is in. */
  phase?: string
  workouts: ({ day: IsoDay; name: string; isCardio: boolean; sets: SetLog[] } & WorkoutWords)[]
  /** What the client wrote in the daily log, and answered there to the coach's own questions. */
  daily: { day: IsoDay; answer: Answer }[]
  /** The workouts that these weeks asked for; read only when asked for, as the weeks of recovery are. */
  plannedWorkouts: () => PlannedWorkout[]
  /** Read only when asked for: programs take long to read. */
  recoveryWeeks: () => Week[]
  /** One a day, not rounded. */
  weights: { day: IsoDay; kg: number }[]
  /** The average of each of the client's weeks, the present one last: it counts once it has a few values. */
  weeklyWeights: (number | null)[]
}

/** As it was on the client's day at `now`. */
export function materialOf(
  { store, now, user }: Pick<Call, 'store' | 'now'> & Partial<Pick<Call, 'user'>>,
  client: ClientRow,
): Material {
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
  const wordsOf = workoutWords(store, client.org_id)
  const weights = weightsOf(store.list(metricEntries, { ...own, metric_key: 'sys-weight', recorded_date: days }))
  const present = { ...weeks.at(-1)!, week_end: today }
  const checkIns = (submitted_at?: typeof moments) =>
    checkInsOf({ store, user }, client, submitted_at && { submitted_at }).filter(isKnown)
  const messages = (created_at?: typeof moments) =>
    store
      .list(chatMessages, { from_client_id: client.id, ...(created_at && { created_at }) }, { order: '-created_at' })
      .map(({ id, created_at: moment, body, transcript }) => ({
        id,
        day: dayOf(moment!),
        moment: moment!,
        text: [body, transcript].filter(Boolean).join(' '),
      }))
      .filter(isKnown)
  const isPresentKnown = weights.filter(({ day }) => day >= present.week_start).length >= ENOUGH_WEIGHTS
  return {
    client,
    units: unitsOf(store, client),
    today,
    activity: activityOfClients(store, [client], now).get(client.id)!,
    checkInDay: askedForCheckIns(store, [client])(client) ? client.check_in_day : null,
    checkIns: checkIns(moments),
    otherForms: otherFormsOf({ store, user }, client).filter(isKnown),
    messages: messages(moments),
    everTold: () => [
      ...messages().map(({ day, text }) => ({ day, question: '', text })),
      ...checkIns().flatMap(({ day, answers }) => answers.map((one) => ({ ...one, day, isOfCheckIn: true as const }))),
      ...loggedAnswers(store, client).filter(isKnown),
    ],
    unheard: () => unheardNotes({ store }, client),
    notes: store.list(clientNotes, own, { order: '-created_at' }).filter(wasWritten),
    limitations: store.list(clientLimitations, own, { order: '-created_at' }).filter(wasWritten),
    phase: phase && phaseLabel(phase),
    workouts: withPresentNames(store, logs.filter(isFinished)).map((log) => {
      const isCardio = isCardioLog(log)
      const kind = isCardio ? (cardioTypeLabel(log.activity_type) ?? 'Cardio') : 'Workout'
      return { day: log.log_date!, name: log.workout_name || kind, isCardio, sets: log.set_logs, ...wordsOf(log) }
    }),
    daily: dailyAnswers(store, client, days),
    plannedWorkouts: () => {
      const whole = { from: weeks[0]!.week_start, to: weeks.at(-1)!.week_end }
      const asked = askedWorkouts(store, [client.id], whole).get(client.id) ?? []
      return asked.filter(({ isOptional }) => !isOptional).map(toPlanned)
    },
    recoveryWeeks: () => recoveryWeeks(store, client, weeks),
    weights,
    weeklyWeights: [
      ...weeklyWeights(store, client, weeks.slice(0, -1)),
      ...(isPresentKnown ? weeklyWeights(store, client, [present]) : [null]),
    ],
  }
}

/** In kilograms, whatever they were entered in; one a day, newest first. */
const weightsOf = (entries: MetricEntryRow[]) =>
  [...valuesByDay(entries)]
    .flatMap(([day, { 'sys-weight': weight }]) => (weight ? { day, kg: weight.value } : []))
    .sort((a, b) => b.day.localeCompare(a.day))

/** A line for the AI, of the day that it is about. */
interface Line {
  day: IsoDay
  text: string
}

const answerText = ({ question, text }: Answer) => `${question}: ${text}`
const formLine = ({ day, answers }: CheckIn): Line => ({ day, text: `${day}: ${answers.map(answerText).join('; ')}` })

/** The lists that are shortened where all is too long for the AI, each with its newest first. */
const listsOf = ({
  checkIns,
  otherForms,
  messages,
  notes,
  workouts,
  daily,
  weights,
}: Material): Record<string, Line[]> => ({
  'Check-ins': checkIns.map(formLine),
  'Other forms': otherForms.map(formLine),
  'Messages of the client': messages
    .filter(({ text }) => text)
    .slice(0, 100)
    .map(({ day, moment, text }) => ({ day, text: `${moment.slice(0, 16)}: ${text}` })),
  "The coach's notes": notes.map(({ created_at, category, title, content }) => ({
    day: created_at!.slice(0, 10),
    text: `${category}: ${title ?? ''} ${content}`,
  })),
  'Workouts done': workouts.map(({ day, name, pain, answers }) => ({
    day,
    text: [`${day}: ${name}`, pain && `Pain: ${pain}`, ...answers.map(answerText)].filter(Boolean).join('; '),
  })),
  'Daily log': daily.map(({ day, answer }) => ({ day, text: `${day}: ${answerText(answer)}` })),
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
      limitations.map(({ title, content, pinned }) => `${pinned ? 'active: ' : ''}${title} ${content ?? ''}`),
    ),
    section('Told of health and food at any time', newest(healthTold(material.everTold()), share).map(datedLine)),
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
