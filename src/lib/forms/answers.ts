import { format } from 'date-fns'
import { fromIsoDate } from '@/lib/base/dates'
import { webLink } from '@/lib/base/links'
import { pluralize } from '@/lib/base/text'
import { MEDIA_FIELD_TYPES } from './questionKinds'
import type { FormField } from './structure'

const PHOTO_TYPES = ['photo', 'progress_photos']

/** Answers that are looked at or listened to; "media" and "video" are older types. */
export const MEDIA_ANSWER_KINDS = [...MEDIA_FIELD_TYPES, 'media', 'video']

export const isPhotoQuestion = ({ type }: Pick<FormField, 'type'>) => PHOTO_TYPES.includes(type)
export const isMediaQuestion = ({ type }: Pick<FormField, 'type'>) => MEDIA_ANSWER_KINDS.includes(type)

interface Range {
  min?: number
  max?: number
}

/** A question of a form, or a post-workout question, which keeps its range elsewhere. */
export type AnsweredQuestion = FormField & Range & { config?: Range | null }

export const isEmptyAnswer = (answer: unknown): boolean =>
  answer === undefined || answer === null || answer === '' || (Array.isArray(answer) && answer.length === 0)

/** Whether somebody really answered: blanks alone say nothing. */
export const hasAnswer = (answer: unknown): boolean =>
  !isEmptyAnswer(answer) && (typeof answer !== 'string' || answer.trim() !== '')

/** A question's label for display, without its colon. */
export const questionLabel = ({ label }: Pick<FormField, 'label'>): string =>
  (label || 'Untitled question').replace(/:\s*$/, '').trim()

/** The two ends of a scale or slider. */
export function scaleEnds({ type, min, max, config, validation }: AnsweredQuestion): { bottom: number; top: number } {
  return {
    bottom: min ?? config?.min ?? validation?.min ?? 0,
    top: max || config?.max || validation?.max || (type === 'slider' ? 100 : 10),
  }
}

const isTickBox = ({ type, options }: FormField) => type === 'checkbox' && !options?.length

/** Yes and no, the labels of chosen options, and a scale with its top. */
export function formatAnswerValue(answer: unknown, question: FormField): string {
  const labelOf = (value: unknown) =>
    question.options?.find((option) => option.value === String(value))?.label ?? String(value)
  if (typeof answer === 'boolean') return answer ? 'Yes' : 'No'
  if (Array.isArray(answer)) return answer.map(labelOf).join(', ')
  if (question.options?.length) return labelOf(answer)
  return question.type === 'scale' ? `${answer}/${question.validation?.max ?? 10}` : rawText(answer, question)
}

/** What an answer reads that was spoken and has no transcript. */
export const VOICE_NOTE = 'voice note'

/** An answer on one line, for notes. */
export function answerPlainText(question: AnsweredQuestion, answer: unknown): string {
  const { type, options, unit } = question
  if (isEmptyAnswer(answer)) return ''
  if (isTickBox(question)) return answer ? 'Yes' : 'No'
  if (isPhotoQuestion(question)) return counted(answer, 'photo')
  if (type === 'form_video') return counted(answer, 'video')
  if (type === 'file') return counted(answer, 'file')
  if (type === 'voice_note') {
    const [transcript] = voiceNotes(answer).flatMap((note) => note.transcript ?? [])
    return transcript ? `${VOICE_NOTE}: ${transcript}` : VOICE_NOTE
  }
  if (options?.length) return formatAnswerValue(answer, question)
  if (type === 'scale' || type === 'slider') return `${answer} / ${scaleEnds(question).top}`
  return type === 'number' && unit ? `${answer} ${unit}` : rawText(answer, question)
}

/** An answer as the list of all answers shows it. */
export function answerDisplayText(question: AnsweredQuestion, answer: unknown): string {
  if (isMediaQuestion(question)) return answerPlainText(question, answer)
  if (isTickBox(question)) return answer ? 'Yes' : 'No'
  if (question.options?.length) return formatAnswerValue(answer, question)
  if (question.type === 'number' && question.unit) return `${answer} ${question.unit}`
  return question.type === 'scale' ? `${answer}/${scaleEnds(question).top}` : rawText(answer, question)
}

function rawText(answer: unknown, question: Pick<FormField, 'type'>): string {
  if (Array.isArray(answer)) return answer.map((one) => rawText(one, question)).join(', ')
  if (question.type === 'date' && /^\d{4}-\d\d-\d\d$/.test(String(answer))) {
    return format(fromIsoDate(String(answer)), 'MMM d, yyyy')
  }
  return typeof answer === 'object' ? JSON.stringify(answer) : String(answer)
}

const counted = (answer: unknown, word: string) => pluralize(Array.isArray(answer) ? answer.length : 1, word)

/** The files of an answer, one or several, as URLs or as objects that hold one. Anything but a web link is left out. */
export const answerUrls = (answer: unknown): string[] => entriesOf(answer).flatMap((entry) => urlOf(entry) ?? [])

interface VoiceNote {
  url: string | null
  transcript?: string
}

export const voiceNotes = (answer: unknown): VoiceNote[] =>
  entriesOf(answer).map((entry) => {
    const transcript = (entry as { transcript?: unknown } | null)?.transcript
    return { url: urlOf(entry), transcript: typeof transcript === 'string' && transcript ? transcript : undefined }
  })

const entriesOf = (answer: unknown): unknown[] => (Array.isArray(answer) ? answer : [answer])

function urlOf(entry: unknown): string | null {
  const url = typeof entry === 'string' ? entry : (entry as { url?: unknown } | null)?.url
  return typeof url === 'string' ? webLink(url) : null
}

/** Whether an answer was filled in from the client's daily log. */
export function isFromDailyLog({ id }: Pick<FormField, 'id'>, metadata: Record<string, unknown> | null | undefined) {
  const { prefilled, sources } = (metadata ?? {}) as { prefilled?: unknown; sources?: Record<string, unknown> | null }
  const source = sources?.[id]
  return (Array.isArray(prefilled) && prefilled.includes(id)) || source === 'daily_log' || source === 'dailyLog'
}

/** The kind of form that was answered, in one word. */
export const SUBMISSION_CATEGORY_LABELS: Record<string, string> = {
  intake: 'Intake',
  lead: 'Lead',
  lead_capture: 'Lead',
  assessment: 'Assessment',
  feedback: 'Feedback',
  check_in: 'Check-in',
  post_workout: 'Post workout',
}
