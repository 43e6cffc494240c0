import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { parseHoursInput } from '@/lib/base/numbers'
import { isEmptyAnswer } from '@/lib/forms/answers'
import { isYesNoField } from '@/lib/forms/questionKinds'
import { formQuestions } from '@/lib/forms/questions'
import type { FormField } from '@/lib/forms/structure'
import { countsForWeek } from '@/lib/forms/weekQuestions'
import { clients } from '../../accounts'
import { comparableValue } from '../../engines/dayValues'
import type { Store } from '../../store'
import { entryId, metricEntries, ownUnitOf, recordEntry } from '../metrics/entries'
import { weekAnswers } from '../metrics/weekAnswers'
import { type FormRow, formSubmissions, forms, importedOn, type SubmissionRow } from './records'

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

/** Takes over the numbers that were answered to questions before these were linked to a metric. */
export function recordPastAnswers(store: Store, form: FormRow, before: FormRow) {
  const metricBefore = new Map(formQuestions(before.fields_json).map(({ id, metricId }) => [id, metricId]))
  const linked = formQuestions(form.fields_json).filter(
    ({ id, metricId }) => metricId && metricBefore.has(id) && metricBefore.get(id) !== metricId,
  )
  if (linked.length === 0) return
  // The last one sent on a day is the one that counts.
  for (const submission of store.list(formSubmissions, { form_id: form.id }, { order: 'submitted_at' })) {
    const asked = new Map(questionsOf(store, submission).map((question) => [question.id, question]))
    const labelOf = (question: FormField | undefined) =>
      question?.options?.find(({ value }) => value === submission.responses_json[question.id])?.label
    // "option-1" may be called otherwise since: what was answered is no "Great" when it was "Bad".
    const same = linked.filter((question) => labelOf(question) === labelOf(asked.get(question.id)))
    recordValues(store, submission, same, true)
  }
}

export function removeSubmission(store: Store, { id, client_id, submitted_at }: SubmissionRow) {
  const lost = new Set(store.list(metricEntries, { source_id: id }).map((entry) => entry.metric_key))
  store.removeWhere(metricEntries, { source_id: id })
  store.removeWhere(weekAnswers, { submission_id: id })
  store.remove(formSubmissions, id)
  if (lost.size === 0 || !client_id) return
  // What the client said of the same in another form of that day counts again.
  const timezone = store.get(clients, client_id)?.timezone
  const dayOf = (moment: string) => clientLocalDate(timezone, new Date(moment))
  const [from, to] = [-1, 1].map((days) => new Date(Date.parse(submitted_at) + days * 86_400_000).toISOString())
  for (const other of store.list(
    formSubmissions,
    { client_id, submitted_at: { from, to } },
    { order: 'submitted_at' },
  )) {
    if (dayOf(other.submitted_at) !== dayOf(submitted_at)) continue
    recordValues(
      store,
      other,
      questionsOf(store, other).filter(({ metricId }) => metricId && lost.has(metricId)),
    )
  }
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
    const { value, text_value } = metric_key ? metricValueOf(question, submission.responses_json[question.id]) : NOTHING
    if (!metric_key || (value === null && (onlyNumbers || text_value === null)) || isStored(metric_key)) continue
    const own = { org_id: client.org_id, client_id: client.id, metric_key }
    if (countsForWeek(question, submission.form_category)) {
      const measured = ownUnitOf(store, { ...own, unit: question.unit ?? null })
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
      unit: question.unit ?? null,
      source_id: submission.id,
      created_at: submission.submitted_at,
      updated_at: submission.submitted_at,
    })
  }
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
