import { type AnswerCell, buildAnswerColumns } from './answerColumns'
import { type AnsweredQuestion, answerDisplayText, scaleEnds } from './answers'
import { NUMERIC_FIELD_TYPES } from './questionKinds'
import type { FormSubmission } from './records'
import type { FormField } from './structure'

/** What the questions measure, by the slugs that the question library gives them, or once gave them. */
const CHECKIN_COMPARE_GROUPS = Object.entries({
  'Body Metrics': 'weight bodyfat muscle-mass water-percentage',
  Measurements: 'waist chest hips arms thighs calves shoulders',
  Biofeedback: 'energy energy-level mood stress stress-level libido motivation',
  Recovery: 'sleep sleep-quality sleep-duration soreness soreness-level recovery recovery-score',
  Training:
    'training-adherence workout-quality execution-quality rep-quality pump-quality training-focus motivation-to-train training-progress progression cardio-adherence',
  Nutrition: 'plan-adherence hunger-level digestion-quality cravings cravings-level calories calorie-intake',
}).map(([heading, slugs]) => ({ heading, slugs: slugs.split(' ') }))

/** One question of two check-ins. Each answer has the question as it was asked then. */
export interface ComparedQuestion {
  key: string
  label: string
  /** How the older check-in asked it, when that differs. */
  olderLabel?: string
  newer: AnswerCell
  older: AnswerCell
  /** From the older to the newer answer; null when they can't be compared. */
  change: number | null
}

export interface CheckInComparison {
  newer: FormSubmission
  older: FormSubmission
  groups: { heading: string; questions: ComparedQuestion[] }[]
}

/** Two check-ins question by question, whichever of them is the newer, and whether or not the form has changed since. */
export function compareCheckIns(one: FormSubmission, other: FormSubmission): CheckInComparison {
  const [newer, older] = one.submitted_at > other.submitted_at ? [one, other] : [other, one]
  const { columns, cell } = buildAnswerColumns([newer, older])
  const questions = columns.map(({ key, label, field }) => {
    const sides = { newer: cell(newer, key), older: cell(older, key) }
    const olderLabel = sides.older.state === 'absent' ? label : sides.older.field.label
    const question: ComparedQuestion = { key, label, ...sides, change: changeBetween(sides.newer, sides.older) }
    if (olderLabel !== label) question.olderLabel = olderLabel
    return { slug: field.smartFieldSlug, question }
  })

  const headingOf = (slug = '') => CHECKIN_COMPARE_GROUPS.find(({ slugs }) => slugs.includes(slug))?.heading ?? 'Other'
  const groups = [...CHECKIN_COMPARE_GROUPS.map(({ heading }) => heading), 'Other'].map((heading) => ({
    heading,
    questions: questions.filter(({ slug }) => headingOf(slug) === heading).map(({ question }) => question),
  }))
  return { newer, older, groups: groups.filter((group) => group.questions.length > 0) }
}

/** The same number means something else in another unit or on another scale. */
const measureOf = (field: FormField) => {
  const { bottom, top } = scaleEnds(field)
  return [field.unit?.trim().toLowerCase(), ...(field.type === 'number' ? [] : [bottom, top])].join()
}

function changeBetween(newer: AnswerCell, older: AnswerCell): number | null {
  if (newer.state !== 'value' || older.state !== 'value') return null
  const areMeasured = [newer, older].every(({ field }) => NUMERIC_FIELD_TYPES.includes(field.type))
  if (!areMeasured || measureOf(newer.field) !== measureOf(older.field)) return null
  if (typeof newer.value !== 'number' || typeof older.value !== 'number') return null
  return newer.value - older.value
}

/** An answer in the words of its own question: "4/10", "80 kg", "Yes". */
export const checkInAnswerText = (question: AnsweredQuestion, answer: unknown): string =>
  question.type === 'slider' ? `${answer}/${scaleEnds(question).top}` : answerDisplayText(question, answer)
