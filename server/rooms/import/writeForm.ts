import { formQuestions } from '@/lib/forms/questions'
import type { FormField } from '@/lib/forms/structure'
import { letterOf } from '@/lib/import/cells'
import type { ImportColumnMapping } from '@/lib/import/jobs/records'
import { recordSubmission } from '../forms/answerValues'
import type { FormRow } from '../forms/records'
import type { KnownMetric } from './analysis/headings'
import { factorOf, isRated, ownUnit, unitToken } from './analysis/units'
import { formChanges } from './changes'
import type { ImportPlan } from './plan'
import { unitAsked } from './questions'
import type { Writing } from './write'

type Reading = ImportPlan['forms'][number]

/** A check-in with the answers of its past. These count as reviewed, and nobody is told of them. */
export function* writeForm(writing: Writing, reading: Reading, keys: Map<string, string>) {
  const { call, make, clientNamed, note, situation } = writing
  const { store, user } = call
  const changes = formChanges(store, reading, situation.org_id, (label) => clientNamed(label)?.id ?? null)
  note({ kind: 'found', ids: changes.found.flatMap(({ id, form_id }) => [id, form_id ?? []].flat()) })
  if (changes.form) note({ kind: 'found', ids: [changes.form.id] })
  else if (changes.found.length > 0 && changes.added.length === 0) return null
  const columns = columnsOf(reading, writing.plan)
  const fields_json = reading.fields.map((field, at) => linked(field, columns[at], writing, keys))
  const form = changes.form ?? make<FormRow>('form', { name: reading.name, category: 'check_in', fields_json })
  const questions = formQuestions(form.fields_json)
  const measured = new Set(columns.flatMap((column) => (column?.target ? keyOf(column.target, keys) : [])))
  for (const { client_id, submitted_at, answers } of changes.added) {
    const responses = reading.fields.flatMap(({ id }, at) => (id in answers ? [[questions[at]!.id, answers[id]]] : []))
    const submission = {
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
    }
    note({ kind: 'submission', id: recordSubmission(store, submission, measured).id })
    yield
  }
  const unlinked = questions.flatMap((question, at) =>
    question.metricId ? [] : (notTaken(question, columns[at], writing, keys) ?? []),
  )
  return { name: form.name, fields: questions.length, submissions: changes.added.length, unlinked }
}

const keyOf = (target: string, keys: Map<string, string>) => keys.get(target) ?? target

/** What becomes of the values below each question. */
function columnsOf({ columns, sheets }: Reading, { mapping }: ImportPlan) {
  const own = mapping.sheets.find(({ sheet_index }) => sheet_index === sheets[0])?.columns ?? []
  return columns.map((at) => own.find(({ column }) => column === letterOf(at)))
}

/** A question goes on writing to the metric that its past answers went to, where these can be told in the same unit. */
function linked(
  field: FormField,
  column: ImportColumnMapping | undefined,
  { plan, situation }: Writing,
  keys: Map<string, string>,
): FormField {
  if (!column?.target || column.side) return field
  const metricId = keyOf(column.target, keys)
  const link = { ...field, metricId, metricPeriod: 'day' as const }
  const metric = situation.metricByKey.get(metricId)
  // One that this import makes is made for these answers.
  if (!metric) return field.type === 'textarea' ? field : link
  const unit = unitAsked(column, metric, plan.mapping.answers ?? {})
  if (field.type === 'radio') return metric.input_type === 'boolean' ? link : field
  if (field.type === 'scale' && isRated(metric.input_type)) {
    const best = Number(/^\/(\d+)$/.exec(unit ?? '')?.[1])
    const least = unitToken(unit) === ownUnit(metric) ? metric.min_value : field.validation?.min
    return best ? { ...link, validation: { min: least ?? 1, max: best } } : field
  }
  if (metric.input_type !== 'number' || !unit || factorOf(unit, metric.unit) === null) return field
  // One answer of "7-8" or "8,000" makes a text of the question, and its next answers are numbers again. "12 st 7 lb" are two.
  if (field.type === 'textarea' && ['st', 'ft'].includes(unit)) return field
  return { ...link, type: 'number', unit, validation: undefined }
}

type Measured = Pick<KnownMetric, 'input_type'> & Partial<KnownMetric>

const measuredAs = ({ input_type, unit, min_value, max_value }: Measured) => {
  if (isRated(input_type)) return `${min_value ?? 1}-${max_value ?? 10}`
  return input_type === 'boolean' ? 'Yes / No' : unit ? `in ${unit}` : 'as a number'
}

/** "Body weight" (in st, not in kg): a question whose past answers have become values, and whose next ones can't. */
function notTaken(
  { type, label, unit, validation }: FormField,
  column: ImportColumnMapping | undefined,
  { plan, situation }: Writing,
  keys: Map<string, string>,
): string | null {
  const known = column?.target && situation.metricByKey.get(keyOf(column.target, keys))
  const metric = known || column?.new_metric
  if (!column?.target || !metric) return null
  // The coach has left its values out.
  if (known && column.unit_options && unitAsked(column, known, plan.mapping.answers ?? {}) === null) return null
  if (column.side) return `"${label}" (one side alone)`
  const input_type = type === 'radio' ? 'boolean' : type
  const asked =
    type === 'textarea'
      ? 'as text'
      : measuredAs({ input_type, unit, min_value: validation?.min, max_value: validation?.max })
  return `"${label}" (${asked}, not ${measuredAs(metric)})`
}
