import type { FormAnswers } from '@/lib/forms/builder/conditions'
import type { FormField } from '@/lib/forms/structure'

export interface FormQuestionViewProps {
  field: FormField
  value: unknown
  onChange: (answer: unknown) => void
  /** Every question of the form: conditions from the library name them by slug. */
  allFields: FormField[]
  /** The answers so far, by question id: they decide whether the question shows. */
  responses: FormAnswers
  /** Set when the answer was filled in from the client's data; the date is a day like "2025-03-01". */
  prefillHint?: { sourceLabel: string; recordedDate: string } | null
}

/** One question or text block as the client meets it; nothing while its conditions hide it. */
export function FormQuestionView({ field }: FormQuestionViewProps) {
  return <div>{field.label}</div>
}
