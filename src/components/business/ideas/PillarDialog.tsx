/*
 * Adds a content pillar or edits one, with the same fields for both. Whether a pillar was passed
 * in decides the starting values, the wording and whether the limit on the number of pillars
 * applies. The typed values live in useFormValues until save hands them to savePillar, together
 * with the pillar being edited, if there is one.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Textarea } from '@/components/ui/Textarea'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { cn } from '@/lib/base/classes'
import { MAX_PILLARS, type MarketingPillar, newMarketingId, PILLAR_COLORS } from '@/lib/business/marketing'
import { getPillars, savePillar } from '@/lib/business/marketingDataStore'

interface PillarDialogProps extends DialogProps {
  /** Edits this one instead of adding one. */
  pillar: MarketingPillar | undefined
}

/**
 * Leaves out the id and the creation time, which save supplies. Starting with the first color
 * means a new pillar has one even if the user never picks any.
 */
const blank = (): Omit<MarketingPillar, 'id' | 'createdAt'> => ({ name: '', color: PILLAR_COLORS[0], description: '' })

export const PillarDialog = resetOnClose(function Dialog({ pillar, ...dialog }: PillarDialogProps) {
  // Spreading an undefined pillar adds nothing, so a new one starts blank. An existing one
  // overrides the blank values and also brings its id and createdAt along, which save relies on.
  const { values, change, isDirty } = useFormValues(() => ({ ...blank(), ...pillar }))

  function save() {
    // Only adding can exceed the limit, so an edit passes even when the list is full. The count is
    // read from the store at this moment, so pillars added since the dialog opened are included.
    if (!pillar && getPillars().length >= MAX_PILLARS) {
      toast.error(`Maximum ${MAX_PILLARS} pillars allowed`)
      // Tells FormDialog that nothing was stored; a successful save returns nothing.
      return false
    }
    // The order matters: values comes last, so the id and createdAt of an edited pillar replace
    // the ones made here. Put first, it would give the pillar a new identity with each edit. For a
    // new pillar, values has neither key and the fresh ones stay.
    savePillar({ id: newMarketingId('p'), createdAt: new Date().toISOString(), ...values }, pillar)
    toast.success(pillar ? 'Pillar updated' : 'Pillar created')
  }

  // The color buttons need type="button", as a button inside a form submits it by default. The
  // selected one is found by comparing the exact color text, so a stored color outside
  // PILLAR_COLORS marks none of them and stays until another is picked.
  return (
    <FormDialog
      {...dialog}
      size="sm"
      title={pillar ? 'Edit Pillar' : 'New Content Pillar'}
      isDirty={isDirty}
      canSubmit={values.name !== ''}
      right={null}
      onSubmit={save}
      submitLabel={pillar ? 'Update' : 'Create'}
    >
      <Field label="Name">
        {(field) => (
          <Input
            {...field}
            required
            placeholder="e.g., Education, Motivation"
            value={values.name}
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <fieldset>
        <legend className="mb-1.5 font-medium text-sm">Color</legend>
        <div className="flex flex-wrap gap-2 touch:gap-3">
          {PILLAR_COLORS.map((color) => (
            <button
              key={color}
              type="button"
              aria-label={`Color ${color}`}
              aria-pressed={color === values.color}
              onClick={() => change({ color })}
              className={cn(
                'size-8 rounded-full transition-transform touch:size-11',
                color === values.color && 'scale-110 ring-2 ring-foreground ring-offset-2 ring-offset-card',
              )}
              style={{ background: color }}
            />
          ))}
        </div>
      </fieldset>
      <Field label="Description">
        {(field) => (
          <Textarea
            {...field}
            rows={3}
            placeholder="What type of content falls under this pillar?"
            value={values.description}
            onChange={(event) => change({ description: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
})
