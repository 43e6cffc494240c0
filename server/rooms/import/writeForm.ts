import { formQuestions } from '@/lib/forms/questions'
import { recordSubmission } from '../forms/answerValues'
import type { FormRow } from '../forms/records'
import { formChanges } from './changes'
import type { ImportPlan } from './plan'
import type { Writing } from './write'

/** A check-in with the answers of its past. These count as reviewed, and nobody is told of them. */
export function* writeForm(writing: Writing, reading: ImportPlan['forms'][number]) {
  const { call, make, clientNamed, note, situation } = writing
  const { store, user } = call
  const changes = formChanges(store, reading, situation.org_id, (label) => clientNamed(label)?.id ?? null)
  const form =
    changes.form ?? make<FormRow>('form', { name: reading.name, category: 'check_in', fields_json: reading.fields })
  if (changes.form) note({ kind: 'found', ids: [form.id, ...changes.found] })
  const questions = formQuestions(form.fields_json)
  for (const { client_id, submitted_at, answers } of changes.added) {
    const responses = reading.fields.flatMap(({ id }, at) => (id in answers ? [[questions[at]!.id, answers[id]]] : []))
    const { id } = recordSubmission(store, {
      org_id: situation.org_id,
      form_id: form.id,
      form_name: form.name,
      form_category: form.category,
      client_id,
      submitted_at,
      reviewed_at: submitted_at,
      reviewed_by: user?.id ?? null,
      responses_json: Object.fromEntries(responses),
      form_fields_json: form.fields_json,
    })
    note({ kind: 'submission', id })
    yield
  }
  return { name: form.name, fields: questions.length, submissions: changes.added.length }
}
