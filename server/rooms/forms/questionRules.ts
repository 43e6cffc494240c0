import { slugOf } from '@/lib/base/text'
import type { SmartFieldConfig } from '@/lib/forms/library/smartFields'
import type { AnswerAlternative, SmartCondition } from '@/lib/forms/structure'

/** A follow-up question: it shows, and must be answered, when another one was answered so. */
const after = (slug: string, operator: SmartCondition['operator'], value: unknown): SmartFieldConfig => ({
  showIf: { slugs: [slug], operator, value },
  requiredWhenShown: true,
})

const choice = (...labels: string[]): AnswerAlternative => ({
  type: 'radio',
  options: labels.map((label, index) => ({ label, value: slugOf(label), score: index + 1 })),
})
const OUT_OF_100: AnswerAlternative = { type: 'slider', min: 0, max: 100 }

const DOCUMENTS = '.pdf,.jpg,.jpeg,.png'

/** Answered yes or no, and nothing else: one yes is a reason to ask a doctor first. */
const SCREENING_QUESTIONS = [
  'screening-heart',
  'screening-chest',
  'screening-dizzy',
  'screening-joints',
  'screening-medicine',
  'screening-advice',
  'screening-other',
]

/** What questions of the library can do beyond their kind, by slug. */
export const QUESTION_RULES: Record<string, SmartFieldConfig> = {
  ...Object.fromEntries(SCREENING_QUESTIONS.map((slug) => [slug, { locked: true }])),
  'parq-details': {
    showIf: { slugs: SCREENING_QUESTIONS, operator: 'equals', value: 'yes', logic: 'or' },
    requiredWhenShown: true,
  },

  'condition-details': after('medical-conditions', 'not_equals', 'none-of-these'),
  'training-deviations-details': after('training-deviations', 'equals', 'yes'),
  'off-plan-meals-details': after('nutrition-adherence', 'less_than', 7),
  'nps-reason': after('nps', 'less_than', 9),
  'salt-need': { showIf: { slugs: ['salt-usage'], operator: 'equals', value: 'little' } },

  'execution-quality': { alternatives: [choice('Sloppy', 'Mostly clean', 'Very clean'), OUT_OF_100] },
  'pump-quality': { alternatives: [choice('None', 'Fair', 'Great')] },
  'cravings-level': { alternatives: [choice('None', 'Now and then', 'Every day'), OUT_OF_100] },
  fatigue: { alternatives: [choice('Hardly', 'Somewhat', 'Very')] },
  'commitment-level': { alternatives: [choice('Not sure yet', 'Ready for small steps', 'All in')] },

  'training-notes': { attachmentAccept: DOCUMENTS },
  'additional-notes': { attachmentAccept: DOCUMENTS },
  'current-program': { attachmentAccept: `${DOCUMENTS},.xlsx,.docx` },
}
