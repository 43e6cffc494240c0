import { isEmptyAnswer } from './answers'
import { formQuestions } from './questions'
import type { FormSubmission } from './records'
import type { FormField } from './structure'

/** One question across many submissions. Its wording, and even its id, may have changed on the way. */
export interface AnswerColumn {
  /** The metric that the question records to, else its id. */
  key: string
  label: string
  /** The question that first gave the key. */
  field: FormField
  tracked: boolean
  /** Since when the question has read as it does now, if it once read differently. */
  correctedAt?: string
}

export type AnswerCell =
  /** The form that was answered had no such question. */
  { state: 'absent' } | { state: 'empty'; field: FormField } | { state: 'value'; field: FormField; value: unknown }

type Answered = Pick<FormSubmission, 'id' | 'submitted_at' | 'responses_json' | 'form'>

/** Lines up the answers of submissions, newest first, whose forms changed over time. */
export function buildAnswerColumns(submissions: Answered[]) {
  const questionsOf = new Map(submissions.map((one) => [one.id, questionsByKey(one)]))
  const columns = new Map<string, AnswerColumn>()
  for (const questions of questionsOf.values()) {
    for (const [key, field] of questions) {
      if (!columns.has(key)) columns.set(key, { key, label: field.label, field, tracked: Boolean(field.metricId) })
    }
  }
  for (const column of columns.values()) {
    const correctedAt = lastReworded(column, submissions, questionsOf)
    if (correctedAt) column.correctedAt = correctedAt
  }

  const byId = new Map(submissions.map((one) => [one.id, one]))
  return {
    columns: [...columns.values()],
    cell(submission: Pick<FormSubmission, 'id'>, key: string): AnswerCell {
      const field = questionsOf.get(submission.id)?.get(key)
      if (!field) return { state: 'absent' }
      const value = byId.get(submission.id)?.responses_json?.[field.id]
      return isEmptyAnswer(value) ? { state: 'empty', field } : { state: 'value', field, value }
    },
    /** The submissions that follow upon one of another form. */
    newFormAt: new Set(
      submissions
        .filter(({ form }, index) => {
          const before = submissions[index + 1]?.form
          return form?.name && before?.name && form.name !== before.name
        })
        .map(({ id }) => id),
    ),
  }
}

function questionsByKey({ form }: Answered): Map<string, FormField> {
  const questions = new Map<string, FormField>()
  for (const field of formQuestions(form?.fields_json)) {
    const key = field.metricId || field.id
    if (!questions.has(key)) questions.set(key, field)
  }
  return questions
}

function lastReworded(column: AnswerColumn, submissions: Answered[], questionsOf: Map<string, Map<string, FormField>>) {
  let since: string | undefined
  for (const { id, submitted_at } of submissions) {
    const field = questionsOf.get(id)?.get(column.key)
    if (!field) continue
    if ((field.label ?? '').trim() !== (column.label ?? '').trim()) return since
    since = submitted_at
  }
  return undefined
}
