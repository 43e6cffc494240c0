import type { LogActor } from './records'

export interface FeedbackQuestionConfig {
  min?: number
  max?: number
  min_label?: string
  max_label?: string
  options?: string[]
  /** Asks where it hurts after any answer but the first. */
  followup_location?: boolean
  flags_coach?: boolean
}

export interface FeedbackQuestion {
  key: string
  label: string
  short_name?: string
  type: 'scale' | 'select' | (string & {})
  config: FeedbackQuestionConfig
  enabled: boolean
  is_preset: boolean
}

export interface PostWorkoutFeedbackConfig {
  id?: string
  org_id: string
  questions_json: FeedbackQuestion[]
}

function scale(key: string, label: string, min_label: string, max_label: string, enabled = true): FeedbackQuestion {
  return { key, label, type: 'scale', config: { min: 1, max: 5, min_label, max_label }, enabled, is_preset: true }
}

/** The questions that every organisation starts from. */
export const FEEDBACK_PRESETS: FeedbackQuestion[] = [
  scale('rpe', 'Effort', 'Very easy', 'Maximal'),
  scale('performance', 'Performance vs last session', 'Worse than usual', 'Best it’s ever been'),
  scale('training_quality', 'Training Quality', 'Terrible session', 'Excellent session'),
  scale('pump_quality', 'Pump Quality', 'No pump', 'Best ever'),
  {
    key: 'pain_flag',
    label: 'Any pain today?',
    type: 'select',
    config: { options: ['None', 'Minor', 'Significant'], followup_location: true, flags_coach: true },
    enabled: true,
    is_preset: true,
  },
  scale('focus', 'Focus', 'Distracted', 'Locked in', false),
]

/** Answers of an earlier fixed form: they stand in old logs, but are no questions. */
export const FIXED_FEEDBACK_KEYS = ['overall_rating', 'energy_post', 'muscle_soreness', 'workout_notes']

/** The names under which logged answers are shown. */
export const FEEDBACK_FIELD_LABELS: Record<string, string> = {
  ...Object.fromEntries(FEEDBACK_PRESETS.map(({ key, label }) => [key, label])),
  muscle_soreness: 'Muscle Soreness',
  workout_notes: 'Notes',
  pain_location: 'Pain location',
}

/** Column headers of feedback charts and tables. */
export const FEEDBACK_SHORT_NAMES: Record<string, string> = {
  rpe: 'Effort',
  performance: 'Perform.',
  training_quality: 'Quality',
  pump_quality: 'Pump',
  focus: 'Focus',
  pain_flag: 'Pain',
}

/** A stored question list as every reader sees it: presets as defined here, missing ones appended. */
export function normalizeFeedbackQuestions(questions: FeedbackQuestion[]): FeedbackQuestion[] {
  const usable = questions
    .filter((question) => !FIXED_FEEDBACK_KEYS.includes(question.key))
    .filter((question) => question.is_preset || !!question.label?.trim())
    .map(withPresetDefinition)
  const missing = FEEDBACK_PRESETS.filter((preset) => !usable.some((question) => question.key === preset.key))
  return [...usable, ...missing]
}

function withPresetDefinition(question: FeedbackQuestion): FeedbackQuestion {
  const preset = FEEDBACK_PRESETS.find(({ key }) => key === question.key)
  if (!preset) return question
  const shortName = question.short_name?.trim()
  return { ...preset, enabled: question.enabled, ...(shortName && { short_name: shortName }) }
}

export function feedbackMetricShortName(question: { key: string; label: string; short_name?: string | null }): string {
  return question.short_name?.trim() || FEEDBACK_SHORT_NAMES[question.key] || lastWord(question.label)
}

/** Without the mark that ends a question; the Greek one is a semicolon. */
function lastWord(text: string): string {
  const words = text.replace(/(?<![\s?!.:;])[\s?!.:;]+$/, '').split(/\s+/)
  return words.at(-1) ?? ''
}

/** "Logged by Maria", or nothing when nobody is known to have done it. */
export function feedbackAuthorLabel(
  label: string,
  actor: LogActor | null | undefined,
  coachName: string | null | undefined,
): string | null {
  if (actor === 'coach') return `${label} by ${coachName || 'coach'}`
  return actor === 'client' ? `${label} by client` : null
}

/** Whether an answer lies clearly below the client's average; effort has no good or bad end. */
export function isLowFeedbackScore(
  key: string,
  value: number | null | undefined,
  average: number | null | undefined,
): boolean {
  if (key === 'rpe' || value == null || average == null) return false
  return average - value >= 0.3 - 1e-9
}
