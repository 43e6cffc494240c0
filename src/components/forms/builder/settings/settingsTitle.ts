import { fieldKindLabel, fieldKindOfQuestion } from '@/lib/forms/questionKinds'
import type { FormField } from '@/lib/forms/structure'

/** "Number", "Text block", "Subheading": what an item of the form is. */
export function itemKindLabel(field: FormField): string {
  if (field.type === 'paragraph') return 'Text block'
  if (field.type === 'heading') return field.headingLevel === 2 ? 'Subheading' : 'Heading'
  if (field.type === 'section') return 'Section title'
  return fieldKindLabel(fieldKindOfQuestion(field)) ?? field.type
}
