import type { FeedbackQuestion, FeedbackQuestionConfig } from './feedback'

/** More would keep clients from answering at all. */
export const MAX_ENABLED_FEEDBACK_QUESTIONS = 6

export const FEEDBACK_TYPE_LABELS: Record<string, string> = {
  scale: 'Scale',
  text: 'Short text',
  select: 'Choice',
  yes_no: 'Yes/No',
  number: 'Number',
}

const newConfigOf = (type: string): FeedbackQuestionConfig => {
  if (type === 'scale') return { min: 1, max: 5, min_label: '', max_label: '' }
  return type === 'select' ? { options: [] } : {}
}

export const newFeedbackQuestion = (now = Date.now()): FeedbackQuestion => ({
  key: `custom_${now}`,
  label: '',
  type: 'scale',
  config: newConfigOf('scale'),
  enabled: true,
  is_preset: false,
})

/** Another kind of answer begins with settings of its own. */
export const withFeedbackType = (question: FeedbackQuestion, type: string): FeedbackQuestion => ({
  ...question,
  type,
  config: newConfigOf(type),
})

export const countEnabled = (questions: FeedbackQuestion[]) => questions.filter((one) => one.enabled).length

/** What is stored: the options of choices without blanks around them, and without empty ones. */
export const cleanedFeedback = (questions: FeedbackQuestion[]): FeedbackQuestion[] =>
  questions.map((question) => {
    if (question.is_preset || question.type !== 'select') return question
    const options = (question.config.options ?? []).map((option) => option.trim()).filter(Boolean)
    return { ...question, config: { ...question.config, options } }
  })

/** The first thing that a client could not answer; questions that are off may stay unfinished. */
export function feedbackProblem(questions: FeedbackQuestion[]): { title: string; text: string } | null {
  for (const { label, type, config } of questions.filter((one) => one.enabled && !one.is_preset)) {
    if (!label.trim()) return { title: 'Missing label', text: 'Every custom question needs a label.' }
    if (type === 'scale' && !(config.min_label?.trim() && config.max_label?.trim())) {
      return {
        title: 'Missing anchors',
        text: `"${label}": scale questions need both anchor labels (1 = … and 5 = …) so clients know which end is which.`,
      }
    }
    if (type === 'select' && (config.options?.length ?? 0) < 2) {
      return { title: 'Missing options', text: `"${label}": choice questions need at least 2 options.` }
    }
  }
  return null
}
