import { formQuestions } from '@/lib/forms/questions'
import { recordSubmission } from '../forms/answerValues'
import { type FormRow, formSubmissions, forms } from '../forms/records'
import type { FormReading } from './analysis/questionnaire'
import type { Writing } from './write'

/** The form that an earlier import of the same file made: its questions ask the same, in the same order. */
function sameForm({ call: { store }, situation }: Writing, { name, fields }: FormReading): FormRow | undefined {
  const labels = fields.map(({ label }) => label).join('\n')
  return store.list(forms, { org_id: situation.org_id }).find(
    (form) =>
      !form.client_id &&
      form.name === name &&
      formQuestions(form.fields_json)
        .map(({ label }) => label)
        .join('\n') === labels,
  )
}

/** A check-in with the answers of its past. These count as reviewed, and nobody is told of them. */
export function writeForm(writing: Writing, reading: FormReading) {
  const { call, make, clientNamed, note, situation } = writing
  const { store, user } = call
  const form =
    sameForm(writing, reading) ??
    make<FormRow>('form', { name: reading.name, category: 'check_in', fields_json: reading.fields })
  const questions = formQuestions(form.fields_json)
  const known = new Set(
    store
      .list(formSubmissions, { form_id: form.id })
      .map(({ client_id, submitted_at }) => `${client_id} ${submitted_at}`),
  )
  let submissions = 0
  for (const { label, day, answers } of reading.submissions) {
    const client = clientNamed(label)
    // At noon it is the same day nearly everywhere.
    const submitted_at = `${day}T12:00:00.000Z`
    if (!client || known.has(`${client.id} ${submitted_at}`)) continue
    known.add(`${client.id} ${submitted_at}`)
    const responses = reading.fields.flatMap(({ id }, at) => (id in answers ? [[questions[at]!.id, answers[id]]] : []))
    const { id } = recordSubmission(store, {
      org_id: situation.org_id,
      form_id: form.id,
      form_name: form.name,
      form_category: form.category,
      client_id: client.id,
      submitted_at,
      reviewed_at: submitted_at,
      reviewed_by: user?.id ?? null,
      responses_json: Object.fromEntries(responses),
      form_fields_json: form.fields_json,
    })
    note({ kind: 'submission', id })
    submissions += 1
  }
  return { name: form.name, fields: questions.length, submissions }
}
