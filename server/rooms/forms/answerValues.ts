import { clientLocalDate } from '@/lib/base/clientDates'
import { type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { parseHoursInput, roundTo } from '@/lib/base/numbers'
import { isSameValue } from '@/lib/base/sameValue'
import { isSameMeasure } from '@/lib/daily-data/units'
import { isEmptyAnswer } from '@/lib/forms/answers'
import { fieldKindOfQuestion, isYesNoField } from '@/lib/forms/questionKinds'
import { formQuestions } from '@/lib/forms/questions'
import type { FormField } from '@/lib/forms/structure'
import { countsForWeek } from '@/lib/forms/weekQuestions'
import { type ClientRow, clients } from '../../accounts'
import { comparableValue } from '../../engines/dayValues'
import type { Store } from '../../store'
import { metricsOf } from '../daily-data/records'
import { factorOf, isRated, ownUnit } from '../import/analysis/units'
import { entryId, metricEntries, ownUnitOf, recordEntry } from '../metrics/entries'
import { weekAnswers } from '../metrics/weekAnswers'
import { type FormRow, formSubmissions, forms, importedOn, type SubmissionRow } from './records'
import { scaleOf } from './scales'

/**
 * Stores what somebody sent, and takes the answers to linked questions over as values of their metrics, but for those whose
 * values come another way.
 */
export function recordSubmission(
  store: Store,
  sent: Omit<SubmissionRow, 'id'> & { id?: string },
  others: ReadonlySet<string> = new Set(),
): SubmissionRow {
  const submission = store.insert(formSubmissions, sent)
  recordValues(
    store,
    submission,
    questionsOf(store, submission).filter(({ metricId }) => !others.has(metricId ?? '')),
  )
  return submission
}

const questionsOf = (store: Store, { form_fields_json, form_id }: SubmissionRow) =>
  formQuestions(form_fields_json ?? store.get(forms, form_id)?.fields_json)

/** Which metrics the answers of a submission feed: those that were asked for, and those that questions got since. */
function linksOf(store: Store, submission: SubmissionRow) {
  const asked = questionsOf(store, submission)
  const now = new Map(formQuestions(store.get(forms, submission.form_id)?.fields_json).map((one) => [one.id, one]))
  const labelIn = (question: FormField) =>
    question.options?.find(({ value }) => value === submission.responses_json[question.id])?.label
  const since = asked.flatMap((question) => {
    const later = now.get(question.id)
    // "option-1" may be called otherwise since: what was answered is no "Great" when it was "Bad".
    return !question.metricId && later?.metricId && labelIn(later) === labelIn(question) ? later : []
  })
  return { asked: asked.filter(({ metricId }) => metricId), since }
}

/** Works out anew what a client's forms of one day say of these metrics. The last one sent is the one that counts. */
function recordDay(store: Store, client: ClientRow, day: IsoDay, metrics: Set<string>) {
  const isWanted = ({ metricId }: FormField) => metrics.has(metricId ?? '')
  const submitted_at = { from: shiftIsoDate(day, -1), to: `${shiftIsoDate(day, 1)}~` }
  const around = store.list(formSubmissions, { client_id: client.id, submitted_at }, { order: 'submitted_at' })
  for (const submission of around) {
    if (dayOf(client, submission) !== day) continue
    const { asked, since } = linksOf(store, submission)
    recordValues(store, submission, asked.filter(isWanted))
    recordValues(store, submission, since.filter(isWanted), true)
  }
}

const dayOf = ({ timezone }: ClientRow, submission: SubmissionRow): IsoDay =>
  importedOn(submission) ?? clientLocalDate(timezone, new Date(submission.submitted_at))

/**
 * Questions of the form have got another metric, or none. The numbers that were answered to them go to the new one. A question
 * without one leaves behind what was answered while it had it, and takes back what only linking had brought. What these
 * values had covered counts again.
 */
export function relinkAnswers(store: Store, form: FormRow, before: FormRow) {
  const former = new Map(formQuestions(before.fields_json).map(({ id, metricId }) => [id, metricId || null]))
  const changed = new Map(
    formQuestions(form.fields_json)
      .filter(({ id, metricId }) => former.has(id) && former.get(id) !== (metricId || null))
      .map((question) => [question.id, question]),
  )
  if (changed.size === 0) return
  const toRecord = new Map<string, { client: ClientRow; day: IsoDay; metrics: Set<string> }>()
  for (const submission of store.list(formSubmissions, { form_id: form.id })) {
    const client = submission.client_id && store.get(clients, submission.client_id)
    if (!client) continue
    const day = dayOf(client, submission)
    const place = `${client.id} ${day}`
    const { metrics } = toRecord.get(place) ?? { metrics: new Set<string>() }
    toRecord.set(place, { client, day, metrics })

    const relink = (question: FormField): FormField => {
      const { metricId = null, metricPeriod } = changed.get(question.id) ?? question
      if (!changed.has(question.id)) return question
      const left = [former.get(question.id), question.metricId].filter(
        (one) => one && (metricId || one !== question.metricId),
      )
      for (const metric_key of left) {
        metrics.add(metric_key!)
        store.removeWhere(metricEntries, { source_id: submission.id, metric_key: metric_key! })
        store.removeWhere(weekAnswers, { submission_id: submission.id, metric_key: metric_key! })
      }
      if (metricId) metrics.add(metricId)
      return question.metricId && metricId ? { ...question, metricId, metricPeriod } : question
    }
    const content = submission.form_fields_json ?? before.fields_json
    const form_fields_json = Array.isArray(content)
      ? content.map(relink)
      : { ...content, fields: content.fields.map(relink) }
    if (!isSameValue(form_fields_json, submission.form_fields_json))
      store.update(formSubmissions, submission.id, { form_fields_json })
  }
  for (const { client, day, metrics } of toRecord.values()) recordDay(store, client, day, metrics)
}

/** The metrics whose values came from a submission, and go with it. */
export const metricsFrom = (store: Store, { id }: SubmissionRow): string[] => [
  ...new Set(
    [...store.list(metricEntries, { source_id: id }), ...store.list(weekAnswers, { submission_id: id })].map(
      ({ metric_key }) => metric_key,
    ),
  ),
]

export function removeSubmission(store: Store, submission: SubmissionRow) {
  const { id, client_id } = submission
  const lost = new Set(store.list(metricEntries, { source_id: id }).map((entry) => entry.metric_key))
  store.removeWhere(metricEntries, { source_id: id })
  store.removeWhere(weekAnswers, { submission_id: id })
  store.remove(formSubmissions, id)
  const client = client_id && store.get(clients, client_id)
  // What the client said of the same in another form of that day counts again.
  if (client && lost.size > 0) recordDay(store, client, dayOf(client, submission), lost)
}

function recordValues(store: Store, submission: SubmissionRow, questions: FormField[], onlyNumbers = false) {
  const client = submission.client_id && store.get(clients, submission.client_id)
  if (!client) return
  const imported = importedOn(submission)
  const day = imported ?? clientLocalDate(client.timezone, new Date(submission.submitted_at))
  /** The import that brought the answers has stored their values itself. */
  const isStored = (metric_key: string) =>
    imported !== null &&
    store.get(metricEntries, entryId({ client_id: client.id, metric_key, recorded_date: day, source_type: 'import' }))
  for (const question of questions) {
    const metric_key = question.metricId
    const answered = metric_key ? metricValueOf(question, submission.responses_json[question.id]) : NOTHING
    const { text_value } = answered
    if (!metric_key || (answered.value === null && (onlyNumbers || text_value === null)) || isStored(metric_key))
      continue
    const own = { org_id: client.org_id, client_id: client.id, metric_key }
    const { value, unit } = asMeasured(store, own, question, answered.value)
    if (countsForWeek(question, submission.form_category)) {
      const measured = ownUnitOf(store, { ...own, unit })
      const compared = value === null ? null : comparableValue(metric_key, value, measured)
      if (compared === null) continue
      const id = `${submission.id}:${metric_key}`
      store.put(weekAnswers, {
        ...own,
        id,
        // The week that holds most of the seven days before.
        day: shiftIsoDate(day, -4),
        value: compared,
        submission_id: submission.id,
      })
      continue
    }
    const place = { ...own, recorded_date: day, source_type: 'form_submission' }
    recordEntry(store, {
      ...place,
      id: entryId(place),
      value,
      left_value: null,
      right_value: null,
      text_value,
      unit,
      source_id: submission.id,
      created_at: submission.submitted_at,
      updated_at: submission.submitted_at,
    })
  }
}

/** 4 out of 5 are 8 of a metric that goes to 10. Pounds stay pounds, as every screen converts them; stones become kilograms. */
function asMeasured(
  store: Store,
  { org_id, metric_key }: { org_id: string; metric_key: string },
  question: FormField,
  value: number | null,
): { value: number | null; unit: string | null } {
  const unit = question.unit ?? null
  const metric = metricsOf(store, org_id).get(metric_key)
  if (value === null || !metric) return { value, unit }
  const isRating = isRated(metric.input_type) && fieldKindOfQuestion(question) === 'scale'
  if (!isRating && isSameMeasure(unit, metric.unit)) return { value, unit }
  const factor = factorOf(isRating ? `/${scaleOf(question).max}` : unit, ownUnit(metric))
  if (factor === null || factor === 1) return { value, unit }
  return { value: roundTo(value * factor, 3), unit: isRating ? unit : metric.unit }
}

interface Value {
  value: number | null
  text_value: string | null
}

const NOTHING: Value = { value: null, text_value: null }

/** An answer as a value: a number where there is one, else the words of a choice or the time. */
function metricValueOf(question: FormField, answer: unknown): Value {
  const number = (value: number) => ({ value, text_value: null })
  if (isEmptyAnswer(answer) || typeof answer === 'object') return NOTHING
  if (typeof answer === 'boolean') return number(Number(answer))
  if (isYesNoField(question)) return number(answer === 'yes' ? 1 : 0)
  if (question.options?.length) {
    const option = question.options.find((one) => one.value === String(answer))
    if (!option) return NOTHING
    return option.score == null ? { value: null, text_value: option.label } : number(option.score)
  }
  if (question.type === 'time' || question.type === 'date') return { value: null, text_value: String(answer) }
  const value = typeof answer === 'number' ? answer : parseHoursInput(String(answer))
  return value !== null && Number.isFinite(value) ? number(value) : NOTHING
}
