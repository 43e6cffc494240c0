import { pluralize } from '@/lib/base/text'
import type { FormField } from './structure'

const PHOTO_TYPES = ['photo', 'progress_photos']

export const isEmptyAnswer = (answer: unknown): boolean =>
  answer === undefined || answer === null || answer === '' || (Array.isArray(answer) && answer.length === 0)

/** Whether somebody really answered: blanks alone say nothing. */
export const hasAnswer = (answer: unknown): boolean =>
  !isEmptyAnswer(answer) && (typeof answer !== 'string' || answer.trim() !== '')

/** A question's label for display, without its colon. */
export const questionLabel = ({ label }: Pick<FormField, 'label'>): string =>
  (label || 'Untitled question').replace(/\s*:\s*$/, '').trim()

/** Yes and no, the labels of chosen options, and a scale with its top. */
export function formatAnswerValue(answer: unknown, question: FormField): string {
  const labelOf = (value: unknown) =>
    question.options?.find((option) => option.value === String(value))?.label ?? String(value)
  if (typeof answer === 'boolean') return answer ? 'Yes' : 'No'
  if (Array.isArray(answer)) return answer.map(labelOf).join(', ')
  if (question.options?.length) return labelOf(answer)
  return question.type === 'scale' ? `${answer}/${question.validation?.max ?? 10}` : String(answer)
}

/** An answer on one line, for notes. */
export function answerPlainText(question: FormField, answer: unknown): string {
  const { type, options, unit } = question
  if (isEmptyAnswer(answer)) return ''
  if (type === 'checkbox' && !options?.length) return answer ? 'Yes' : 'No'
  if (PHOTO_TYPES.includes(type)) return counted(answer, 'photo')
  if (type === 'form_video') return counted(answer, 'video')
  if (type === 'file') return counted(answer, 'file')
  if (type === 'voice_note') {
    const transcript = (answer as { transcript?: string }).transcript
    return transcript ? `voice note: ${transcript}` : 'voice note'
  }
  if (options?.length) return formatAnswerValue(answer, question)
  if (type === 'scale' || type === 'slider') return `${answer} / ${question.validation?.max || 10}`
  if (type === 'number' && unit) return `${answer} ${unit}`
  if (Array.isArray(answer)) return answer.map(String).join(', ')
  return typeof answer === 'object' ? JSON.stringify(answer) : String(answer)
}

const counted = (answer: unknown, word: string) => pluralize(Array.isArray(answer) ? answer.length : 1, word)
