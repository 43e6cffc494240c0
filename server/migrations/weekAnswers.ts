import { formQuestions } from '@/lib/forms/questions'
import { comparableValue } from '../engines/dayValues'
import { formSubmissions, forms } from '../rooms/forms/records'
import { weekAnswers } from '../rooms/metrics/weekAnswers'
import type { Store } from '../store'

/** What was answered for a whole week used to be stored as it was typed: 40.2 in of hips were read as centimetres. */
export function convertWeekAnswers(store: Store) {
  for (const answer of store.list(weekAnswers)) {
    const submission = store.get(formSubmissions, answer.submission_id)
    // Weights were converted all along.
    if (!submission || answer.metric_key === 'sys-weight') continue
    const questions = formQuestions(submission.form_fields_json ?? store.get(forms, submission.form_id)?.fields_json)
    const unit = questions.find(({ metricId }) => metricId === answer.metric_key)?.unit
    const value = comparableValue(answer.metric_key, answer.value, { unit })!
    if (value !== answer.value) store.put(weekAnswers, { ...answer, value })
  }
}
