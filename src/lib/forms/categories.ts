/*
 * Holds the fixed list of form kinds, each with its English texts, the keys that go with them, an
 * icon name and a colour tone, and looks up the label of a kind.
 */
import type { FormCategory } from './records'

/**
 * The category type rules out unknown kinds, but nothing forces the list to be complete: a kind
 * added to the type compiles without an entry here and then has no label. The icon is a plain
 * string, so a misspelt name isn't caught either.
 */
export interface FormCategoryInfo {
  category: FormCategory
  label: string
  labelKey: string
  description: string
  descriptionKey: string
  icon: string
  tone: 'blue' | 'green' | 'purple' | 'rose' | 'amber'
}

/** The kinds of forms in the order they are offered. */
export const FORM_CATEGORIES: readonly FormCategoryInfo[] = [
  {
    category: 'check_in',
    label: 'Check-Ins',
    labelKey: 'formCategory.checkIn',
    description: 'Weekly check-ins with metrics and progress photos',
    descriptionKey: 'formCategory.checkIn.description',
    icon: 'ClipboardCheck',
    tone: 'blue',
  },
  {
    category: 'intake',
    label: 'Client Intake',
    labelKey: 'formCategory.intake',
    description: 'Onboarding, assessments, and health questionnaires',
    descriptionKey: 'formCategory.intake.description',
    icon: 'UserPlus',
    tone: 'green',
  },
  {
    category: 'lead',
    label: 'Lead Capture',
    labelKey: 'formCategory.lead',
    description: 'Marketing forms for website embeds and lead generation',
    descriptionKey: 'formCategory.lead.description',
    icon: 'Target',
    tone: 'purple',
  },
  {
    category: 'feedback',
    label: 'Feedback',
    labelKey: 'formCategory.feedback',
    description: 'Ratings, testimonials and referrals from clients',
    descriptionKey: 'formCategory.feedback.description',
    icon: 'MessageSquareHeart',
    tone: 'rose',
  },
  {
    category: 'other',
    label: 'Other Forms',
    labelKey: 'formCategory.other',
    description: 'Surveys and custom forms',
    descriptionKey: 'formCategory.other.description',
    icon: 'FileText',
    tone: 'amber',
  },
]

/**
 * Gives the English label, not its key: "check_in" becomes "Check-Ins". Null or an unknown kind
 * gives undefined, so callers need their own fallback.
 */
export const formCategoryLabel = (category: string | null | undefined) =>
  FORM_CATEGORIES.find((one) => one.category === category)?.label
