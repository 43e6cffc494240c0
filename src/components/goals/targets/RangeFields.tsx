/*
 * Draws the Min and Max fields of a vital, shared by the desk popover and the phone sheet. It
 * keeps no values of its own: range, error and saving state come from useRangeForm, and edits go
 * back through change.
 */
import { useId } from 'react'
import { EditorFields } from '@/components/ui/editing/EditorFields'
import { Field } from '@/components/ui/Field'
import { NumberField } from '@/components/ui/NumberField'
import type { Vital } from '@/lib/goals/coreVitals'
import type { RangeForm } from './useRangeForm'

/** "Min" and "Max" of a vital, with what is wrong below them. */
export function RangeFields({ vital, form }: { vital: Vital; form: RangeForm }) {
  const errorId = useId()
  const { range, change, error } = form
  // One message covers the pair, so both fields get the same error marks. Without an error the
  // spread adds nothing, and the aria attributes are absent.
  const shared = {
    min: 0,
    step: vital.step,
    hours: vital.key === 'sys-sleep',
    ...(error && { 'aria-describedby': errorId, 'aria-invalid': true as const }),
  }
  // The fields are inert while saving, so that the numbers on screen stay the ones being sent.
  return (
    <EditorFields right="can_manage_clients" inert={form.isSaving} className="grid grid-cols-2 gap-3">
      <Field label="Min">
        {(field) => (
          <NumberField {...field} {...shared} data-autofocus value={range.min} onChange={(min) => change({ min })} />
        )}
      </Field>
      <Field label="Max">
        {(field) => <NumberField {...field} {...shared} value={range.max} onChange={(max) => change({ max })} />}
      </Field>
      {error && (
        <p id={errorId} role="alert" className="col-span-2 text-destructive text-xs">
          {error}
        </p>
      )}
    </EditorFields>
  )
}
