import { localDayFinder } from '@/lib/base/clientDates'
import type { DayRange, IsoDay } from '@/lib/base/dates'
import { normalizeSearchText } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import type { MetricDirection } from '@/lib/daily-data/directions'
import { ADHERENCE_METRIC_KEY } from '@/lib/daily-data/metricCatalog'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { answerPlainText, hasAnswer, isMediaQuestion, questionLabel, VOICE_NOTE } from '@/lib/forms/answers'
import { fieldKindOfQuestion } from '@/lib/forms/questionKinds'
import { formQuestions } from '@/lib/forms/questions'
import { FORM_CATEGORY_KEYS, type FormCategory } from '@/lib/forms/records'
import type { FormField } from '@/lib/forms/structure'
import { formatValueWithUnit } from '@/lib/goals/overviewGoals'
import { painFlagOf, painText } from '@/lib/training-log/feedbackChips'
import type { ClientRow } from '../../accounts'
import type { Call } from '../../app'
import type { Store } from '../../store'
import { chatMessages, type MessageRow } from '../chat/records'
import { metricsOf } from '../daily-data/records'
import { formSubmissions, type SubmissionRow } from '../forms/records'
import { questionDirection, type Scale, scaleOf } from '../forms/scales'
import { groupComments, groupPosts } from '../groups/records'
import { metricEntries } from '../metrics/entries'
import { EVER } from '../metrics/values'
import { glanceQuestions } from '../progress/layouts'
import { questionLists } from '../training-log/feedbackQuestions'
import { type WorkoutLogRow, workoutLogs } from '../training-log/records'
import { isYes } from './rules/harmless'
import { isNearTop } from './rules/scores'
import { said } from './rules/trends'

/*
 * What a client was asked, and answered: in forms, after workouts and in the daily log.
 */

export interface Score extends Scale {
  value: number
  /** Which answers are the better ones, as far as anybody has said so. */
  direction: MetricDirection
}

export interface Answer {
  question: string
  text: string
  /** Set for answers on a scale. */
  score?: Score
  /** What the chosen option is worth among the others: "Bad" is 2 where "Very good" is 10. */
  choice?: Score
  /** In words of their own, or in a recording, picture or file that nobody has put into words. Others were chosen or counted. */
  given?: 'written' | 'unheard'
  /** Set for questions that the library has for this. */
  isOfHealth?: true
  /** Says that they ate by their nutrition plan. */
  isByPlan?: true
}

const PLAN_QUESTIONS = ['plan-adherence', 'nutrition-adherence']
const ASKS_OF_PLAN =
  /\b(follow|followed|stick|stuck|keep|kept|adhere|adherence|compliance)\b.*\b(nutrition|meal|meals|diet|food|macros|calories)\b|\b(nutrition|meal|diet) (plan )?(adherence|compliance)\b/

/** Whether the answer to a question on keeping to the nutrition plan is a good one. */
function isByPlan(question: FormField, answer: unknown): boolean {
  const { smartFieldSlug = '', metricId, validation, unit, options } = question
  const isOfPlan = PLAN_QUESTIONS.includes(smartFieldSlug) || metricId === ADHERENCE_METRIC_KEY
  if (!isOfPlan && !ASKS_OF_PLAN.test(normalizeSearchText(questionLabel(question)))) return false
  if (isYes(answerPlainText(question, answer))) return true
  const scores = options?.flatMap(({ score }) => score ?? []) ?? []
  const value = options?.length ? options.find((option) => option.value === answer)?.score : Number(answer)
  const scale =
    fieldKindOfQuestion(question) === 'scale'
      ? scaleOf(question)
      : { min: 0, max: scores.length ? Math.max(...scores) : (validation?.max ?? (unit === '%' ? 100 : 7)) }
  return value !== undefined && Number.isFinite(value) && isNearTop({ value, ...scale, direction: 'up' })
}

const HEALTH_QUESTIONS = ['health-history', 'health-screening']

export interface CheckIn {
  id: string
  /** That of the form, as is its category. */
  name: string
  category: FormCategory
  /** The client's, as for the values that came with it. */
  day: IsoDay
  /** When it was sent. */
  moment: string
  answers: Answer[]
}

/** Who reads decides whose choices for the week at a glance count, where the client has no board of their own. */
type Reader = Pick<Call, 'store'> & Partial<Pick<Call, 'user'>>

/** Turns submissions of one client into what was asked and answered. */
export function submissionReader(reader: Reader, client: ClientRow) {
  const directionOf = directionsFor(reader, client)
  const dayOf = localDayFinder(client.timezone)
  return (submission: SubmissionRow): CheckIn => {
    const { id, submitted_at: moment, form_fields_json, responses_json } = submission
    const questions = formQuestions(form_fields_json)
    const answers = questions.flatMap((question, at): Answer[] => {
      const answer = responses_json[question.id]
      if (!hasAnswer(answer)) return []
      const isScore = fieldKindOfQuestion(question) === 'scale' && Number.isFinite(Number(answer))
      const score = isScore && { value: Number(answer), ...scaleOf(question), direction: directionOf(question) }
      const worth = !isScore && worthOfChoice(question, answer)
      const choice = worth && { ...worth, direction: directionOf(question) }
      const given = !isScore && howGiven(question, answer)
      const isOfHealth = HEALTH_QUESTIONS.includes(question.smartFieldCategorySlug ?? '')
      return [
        {
          question: isScore ? questionLabel(question) : wholeQuestion(questions, at),
          text: answerPlainText(question, answer),
          ...(score && { score }),
          ...(choice && { choice }),
          ...(given && { given }),
          ...(isOfHealth && { isOfHealth }),
          ...(isByPlan(question, answer) && { isByPlan: true }),
        },
      ]
    })
    return {
      id,
      name: submission.form_name,
      category: submission.form_category,
      day: dayOf(moment),
      moment,
      answers,
    }
  }
}

function worthOfChoice(question: FormField, answer: unknown) {
  if (fieldKindOfQuestion(question) !== 'single_choice') return undefined
  const value = question.options?.find((option) => option.value === answer)?.score
  const scores = question.options?.flatMap(({ score }) => score ?? []) ?? []
  return value === undefined ? undefined : { value, min: Math.min(...scores), max: Math.max(...scores) }
}

function howGiven(question: FormField, answer: unknown): Answer['given'] {
  const kind = fieldKindOfQuestion(question)
  if (kind === 'progress_photos' || kind === 'date' || kind === 'time' || typeof answer === 'boolean') return undefined
  if (kind === 'voice_note') return answerPlainText(question, answer) === VOICE_NOTE ? 'unheard' : 'written'
  if (isMediaQuestion(question)) return 'unheard'
  const values = [answer].flat().map(String)
  const isChosen = values.every((value) => question.options?.some((option) => option.value === value))
  return isChosen || (kind === 'number' && Number.isFinite(Number(answer))) ? undefined : 'written'
}

const FOLLOWS_UP =
  /^\P{L}*((if (yes|so|any)|please (specify|explain|describe|list|give)|details|(wenn|falls) ja|ε?αν ναι)(?!\p{L})|(which|what|where|since when)( ones?| kind)?\P{L}*$)/u

/** "If yes, which?" says nothing of allergies without the question that it follows: the one that shows it, or the one before. */
function wholeQuestion(questions: FormField[], at: number): string {
  const question = questions[at]!
  const label = questionLabel(question)
  const shownBy = question.conditions?.show_if?.[0]?.fieldId
  const before = shownBy
    ? questions.find(({ id }) => id === shownBy)
    : FOLLOWS_UP.test(normalizeSearchText(label)) && questions[at - 1]
  return before ? said(questionLabel(before), label) : label
}

/** The direction of each question, unless the coach has turned it for the client's week at a glance. */
function directionsFor(reader: Reader, { id, org_id }: ClientRow) {
  const metrics = metricsOf(reader.store, org_id)
  const chosen = new Map((glanceQuestions(reader, id) ?? []).map((one) => [one.key, one.higher_is_worse]))
  return (question: FormField): MetricDirection => {
    const usual = questionDirection(question, metrics)
    const isWorse = chosen.get(question.metricId || question.id)
    if (isWorse === undefined || isWorse === (usual === 'down')) return usual
    return isWorse ? 'down' : 'up'
  }
}

/** A voice note in which nobody speaks has been listened to as well. */
export const isUntranscribed = ({ attachment_type, transcript, transcript_status }: MessageRow) =>
  attachment_type === 'voice' && !transcript && transcript_status !== 'empty'

/** What the client may have said where nobody can search for it. */
export function unheardNotes(reader: Reader, client: ClientRow): string | false {
  const answers = formsOf(reader, client).flatMap((form) => form.answers)
  const unheard =
    reader.store.list(chatMessages, { from_client_id: client.id }).filter(isUntranscribed).length +
    answers.filter(({ text }) => text === VOICE_NOTE).length
  return unheard > 0 && `${pluralize(unheard, 'voice note')} without a transcript could not be searched.`
}

interface Sent {
  submitted_at?: { from: string; to: string }
  form_category?: FormCategory[]
}

/** Newest first. */
export const checkInsOf = (reader: Reader, client: ClientRow, sent: Sent = {}): CheckIn[] =>
  submissionsOf(reader, client, sent)
    .filter((submission) => submission.form_category === 'check_in')
    .map(submissionReader(reader, client))

const OTHER_FORMS = FORM_CATEGORY_KEYS.filter((category) => category !== 'check_in')

/** What the client filled in besides check-ins, newest first. */
export const otherFormsOf = (reader: Reader, client: ClientRow): CheckIn[] =>
  formsOf(reader, client, { form_category: OTHER_FORMS })

/** All that the client filled in, newest first. */
export const formsOf = (reader: Reader, client: ClientRow, sent?: Sent): CheckIn[] =>
  submissionsOf(reader, client, sent).map(submissionReader(reader, client))

const submissionsOf = ({ store }: Reader, client: ClientRow, sent: Sent = {}) =>
  store.list(formSubmissions, { client_id: client.id, ...sent }, { order: '-submitted_at' })

export interface WorkoutWords {
  /** How much it hurt, and where. */
  pain?: string
  answers: Answer[]
}

/** What a client says of their workouts: the standard question for pain, the coach's own questions, and notes. */
export function workoutWords(store: Store, org_id: string) {
  const own = (store.get(questionLists, org_id)?.questions_json ?? []).filter((question) => !question.is_preset)
  return ({ feedback_json, notes, set_logs }: WorkoutLogRow): WorkoutWords => {
    const pain = painFlagOf(feedback_json)
    const answered = own.flatMap(({ key, label, type, config }): Answer[] => {
      const answer = feedback_json?.[key]
      if (!hasAnswer(answer)) return []
      const { min = 1, max = 5 } = config
      if (type !== 'scale') return [{ question: label, text: String(answer) }]
      return [{ question: label, text: `${answer} / ${max}`, score: neutral(Number(answer), { min, max }) }]
    })
    const written = new Set([notes, feedback_json?.workout_notes, ...set_logs.map((set) => set.notes)])
    return {
      ...(pain && { pain: painText(pain) }),
      answers: [
        ...answered,
        ...[...written].flatMap((text) => (typeof text === 'string' && text.trim() ? { question: 'Notes', text } : [])),
      ],
    }
  }
}

const neutral = (value: number, scale: Scale): Score => ({ value, ...scale, direction: 'neutral' })

/** What the client wrote in the daily log, and the answers to the coach's own questions in it, newest first. */
export function dailyAnswers(store: Store, client: ClientRow, days: DayRange): { day: IsoDay; answer: Answer }[] {
  const metrics = metricsOf(store, client.org_id)
  const metric_key = [...metrics.values()].flatMap(({ key, is_system, input_type }) =>
    is_system && input_type !== 'text' ? [] : key,
  )
  return store
    .list(metricEntries, { client_id: client.id, metric_key, recorded_date: days }, { order: '-recorded_date' })
    .flatMap(({ metric_key: key, recorded_date: day, value, text_value, unit, source_type }) => {
      // What came with a form is read there.
      if (source_type === 'form_submission' || (value === null && !text_value?.trim())) return []
      const metric = metrics.get(key)!
      const answer = answerOf({ ...metric, unit: unit || metric.unit }, value, text_value)
      return { day, answer: { question: metric.name, ...answer } }
    })
}

/** What the client said of their workouts and days, and to their groups, in the whole time. */
export function loggedAnswers(store: Store, client: ClientRow): (Answer & { day: IsoDay; where: string })[] {
  const wordsOf = workoutWords(store, client.org_id)
  const logs = store.list(workoutLogs, { client_id: client.id }).filter((log) => log.log_date)
  const own = { author_client_id: client.id }
  const posted = [...store.list(groupPosts, own), ...store.list(groupComments, own)]
  const dayOf = localDayFinder(client.timezone)
  return [
    ...logs.flatMap((log) => {
      const { pain, answers } = wordsOf(log)
      const all = [...(pain ? [{ question: 'Pain', text: pain }] : []), ...answers]
      return all.map((one) => ({ ...one, day: log.log_date!, where: 'after a workout' }))
    }),
    ...dailyAnswers(store, client, EVER).map(({ day, answer }) => ({ ...answer, day, where: 'in the daily log' })),
    ...posted.map(({ body, created_at }) => ({
      question: '',
      text: body,
      day: dayOf(created_at!),
      where: 'in a group',
    })),
  ]
}

function answerOf(
  { input_type, min_value, max_value, unit }: OrgMetric,
  value: number | null,
  text: string | null,
): Omit<Answer, 'question'> {
  if (text?.trim() || value === null) return { text: text ?? '' }
  if (input_type === 'boolean') return { text: value > 0 ? 'Yes' : 'No' }
  if (min_value === null || max_value === null) return { text: formatValueWithUnit(value, unit) }
  return { text: `${value} / ${max_value}`, score: neutral(value, { min: min_value, max: max_value }) }
}
