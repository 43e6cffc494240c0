/*
 * Draws the three inputs of a cardio target, for the inline editor and the phone sheet alike. They
 * hold no state: each change goes to the form as a partial value, and the values come back from
 * it. While the form saves, the fields are inert, so nothing can be typed that the running save
 * would miss.
 */
import { EditorFields } from '@/components/ui/editing/EditorFields'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { Textarea } from '@/components/ui/Textarea'
import type { CardioForm } from './useCardioForm'

export function CardioFields({ form, autoFocus }: { form: CardioForm; autoFocus?: boolean }) {
  // The form's overall validity is shown as an error at the minutes, the one field whose free text
  // has a format to keep: 90 and 90-110 fit. Sessions are bounded by 0 and 50 in their own field.
  const { values, change, isValid } = form
  return (
    <EditorFields right="can_manage_clients" inert={form.isSaving} className="grid grid-cols-2 items-start gap-3">
      <Field
        label="Minutes per week"
        error={!isValid && 'Minutes: one number (90) or a range (90-110), low to high.'}
        className="phone:col-span-2"
      >
        {(field) => (
          <Input
            {...field}
            data-autofocus
            autoFocus={autoFocus}
            // A number pad would have no hyphen on some phones.
            inputMode="text"
            autoComplete="off"
            value={values.minutes}
            placeholder="90 or 90-110"
            onChange={(event) => change({ minutes: event.target.value })}
          />
        )}
      </Field>
      <Field label="Sessions per week" className="phone:col-span-2">
        {(field) => (
          <NumberField
            {...field}
            min={0}
            max={50}
            value={values.sessions}
            placeholder="optional"
            onChange={(sessions) => change({ sessions })}
          />
        )}
      </Field>
      <Field label="Note" hideLabel className="col-span-2">
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            maxLength={20_000}
            value={values.note}
            placeholder="Note, e.g. LISS after training, incline walk"
            onChange={(event) => change({ note: event.target.value })}
          />
        )}
      </Field>
    </EditorFields>
  )
}
