import { hasAnswer } from '@/lib/forms/answers'
import { formQuestions } from '@/lib/forms/questions'
import type { FormSubmission } from '@/lib/forms/records'

/** How many questions of a form were answered; none for a form without questions. */
export function answeredCount({
  form,
  responses_json,
}: Pick<FormSubmission, 'form' | 'responses_json'>): number | null {
  const questions = formQuestions(form?.fields_json)
  return questions.length > 0 ? questions.filter(({ id }) => hasAnswer(responses_json[id])).length : null
}
