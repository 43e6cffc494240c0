import { formatAnswerValue } from './answers'
import { formQuestions } from './questions'
import type { FormSubmission } from './records'
import type { FormField } from './structure'

type Sender = Pick<FormSubmission, 'client' | 'email'>

/** Who sent it, as far as that is known. */
export const senderName = ({ client, email }: Sender): string => client?.full_name || email || 'Anonymous'

export interface ShownAnswer {
  /** Of the question, or the key under which the answer is stored. */
  id: string
  label: string
  answer: unknown
  /** Missing for an answer whose question is gone. */
  question?: FormField
}

/** The answers of a submission: those to its questions in the form's order, then whatever else was sent. */
export function shownAnswers({
  form_fields_json,
  responses_json,
}: Pick<FormSubmission, 'form_fields_json' | 'responses_json'>): ShownAnswer[] {
  const answers = responses_json ?? {}
  const known = formQuestions(form_fields_json).filter((question) => Object.hasOwn(answers, question.id))
  const ids = new Set(known.map(({ id }) => id))
  return [
    ...known.map((question) => ({
      id: question.id,
      label: question.label || question.id,
      answer: answers[question.id],
      question,
    })),
    ...Object.keys(answers)
      .filter((id) => !ids.has(id))
      .map((id) => ({ id, label: titleOf(id), answer: answers[id] })),
  ]
}

/** "utm_source" reads as "Utm Source". */
const titleOf = (key: string) => key.replace(/_/g, ' ').replace(/(^|\s)(\S)/g, (letters) => letters.toUpperCase())

export function answerAsText({ answer, question }: Pick<ShownAnswer, 'answer' | 'question'>): string {
  if (answer === null || answer === undefined) return ''
  const isObject = typeof answer === 'object' && !(question && Array.isArray(answer))
  if (isObject) return JSON.stringify(answer)
  if (!question) return String(answer)
  const text = formatAnswerValue(answer, question)
  return question.type === 'number' && question.unit ? `${text} ${question.unit}` : text
}
