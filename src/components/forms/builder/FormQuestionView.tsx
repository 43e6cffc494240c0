import { format } from 'date-fns'
import { Sparkles } from 'lucide-react'
import { useId } from 'react'
import { RichTextView } from '@/components/ui/richText/RichTextView'
import { cn } from '@/lib/base/classes'
import { fromIsoDate } from '@/lib/base/dates'
import { conditionsMet, effectiveConditions, type FormAnswers } from '@/lib/forms/builder/conditions'
import { fieldHelperText, isLayoutBlock } from '@/lib/forms/questionKinds'
import type { FormField } from '@/lib/forms/structure'
import { FormFieldInput } from './FormFieldInput'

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
export function FormQuestionView({ field, value, onChange, allFields, responses, prefillHint }: FormQuestionViewProps) {
  const id = useId()
  const conditions = effectiveConditions(field, allFields)
  if (!conditionsMet(conditions, responses)) return null
  if (isLayoutBlock(field)) return <LayoutBlock field={field} />

  const isRequired = field.required || (field.requiredWhenShown && conditions)
  return (
    <div className="space-y-2">
      <div>
        <p id={`${id}-label`} className="wrap-anywhere font-medium text-sm">
          {field.label}
          {isRequired && <RequiredMark />}
        </p>
        {field.helperText && (
          <p id={`${id}-help`} className="wrap-anywhere mt-0.5 whitespace-pre-line text-muted-foreground text-xs">
            {field.helperText}
          </p>
        )}
      </div>
      <FormFieldInput
        field={field}
        value={value}
        onChange={onChange}
        aria-labelledby={`${id}-label`}
        aria-describedby={field.helperText ? `${id}-help` : undefined}
      />
      {prefillHint && (
        <p className="flex items-center gap-1.5 text-primary text-xs dark:text-foreground">
          <Sparkles aria-hidden className="size-3.5 shrink-0" />
          Auto-filled from {prefillHint.sourceLabel} · {format(fromIsoDate(prefillHint.recordedDate), 'MMM d')}
        </p>
      )}
    </div>
  )
}

export const RequiredMark = () => (
  <span className="text-destructive">
    {' '}
    <span aria-hidden>*</span>
    <span className="sr-only">(required)</span>
  </span>
)

function LayoutBlock({ field }: { field: FormField }) {
  if (field.type === 'paragraph') return <RichTextView value={fieldHelperText(field)} className="text-sm" />
  if (field.type === 'section') {
    return (
      <h3 className="wrap-anywhere border-border border-t pt-4 font-semibold text-sm first:border-t-0 first:pt-0">
        {field.label}
      </h3>
    )
  }
  return <FormHeading field={field} />
}

/** A heading among the questions, large or small. */
export const FormHeading = ({ field }: { field: FormField }) => (
  <h3 className={cn('wrap-anywhere', field.headingLevel === 2 ? 'font-semibold text-sm' : 'font-bold text-lg')}>
    {field.label}
  </h3>
)
