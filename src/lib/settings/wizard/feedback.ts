import { type FeedbackQuestion, normalizeFeedbackQuestions } from '@/lib/training-log/feedback'
import { type FeedbackField, NEW_SETUP, type SetupWizardData } from './records'

type FeedbackAnswers = Pick<SetupWizardData['workout'], 'postWorkoutFeedback' | 'feedbackFields'>

const NOTES: FeedbackQuestion = {
  key: 'coach_notes',
  label: 'Notes to your coach',
  short_name: 'Notes',
  type: 'text',
  config: {},
  enabled: true,
  is_preset: false,
}

/** The question that clients are asked for each switch of the wizard. */
const QUESTION_OF: Record<FeedbackField, string> = {
  sessionRating: 'training_quality',
  sessionDifficulty: 'rpe',
  pumpRating: 'pump_quality',
  painDiscomfort: 'pain_flag',
  coachNotes: NOTES.key,
}
const SWITCHES = Object.entries(QUESTION_OF) as [FeedbackField, string][]

/** The wizard's switches as the questions in force have them. */
export function feedbackAnswersFrom(questions: FeedbackQuestion[]): FeedbackAnswers {
  const asked = new Set(questions.filter(({ enabled }) => enabled).map(({ key }) => key))
  if (asked.size === 0) return { postWorkoutFeedback: false, feedbackFields: NEW_SETUP.workout.feedbackFields }
  const fields = SWITCHES.map(([field, key]) => [field, asked.has(key)])
  return { postWorkoutFeedback: true, feedbackFields: Object.fromEntries(fields) }
}

/** What clients are asked after a workout from now on. Questions that the wizard doesn't name stay, unless all are off. */
export function feedbackQuestionsOf(answers: FeedbackAnswers, inForce: FeedbackQuestion[]): FeedbackQuestion[] {
  const { postWorkoutFeedback, feedbackFields } = answers
  const questions = normalizeFeedbackQuestions(inForce)
  if (!postWorkoutFeedback) return questions.map((question) => ({ ...question, enabled: false }))
  const isKnown = questions.some(({ key }) => key === NOTES.key)
  const isAsked = new Map(SWITCHES.map(([field, key]) => [key, feedbackFields[field]]))
  return [...questions, ...(feedbackFields.coachNotes && !isKnown ? [NOTES] : [])].map((question) => ({
    ...question,
    enabled: isAsked.get(question.key) ?? question.enabled,
  }))
}
