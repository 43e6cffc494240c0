/*
 * Shows a dialog that asks for the type, name and description of a new form and creates it. The
 * typed values live in useKeptInput under the key create-form, and both the fields and submit work
 * from them. The type shown is derived: what the user picked, or else the category the dialog was
 * given. On submit the form is created first, then the input is reset, and last the new form's id
 * leads on to its builder.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { useCreateForm } from '@/hooks/forms/useFormChanges'
import type { DialogProps } from '@/hooks/useDialog'
import { useLeadOn } from '@/hooks/useLeadOn'
import { cn } from '@/lib/base/classes'
import type { FormCategory } from '@/lib/forms/records'
import { formCategoryColors, formCategoryIcons } from '../formStyle'

/**
 * The offered types leave out other, so that category has no radio of its own and falls back to
 * check_in below. The const assertion keeps the categories literal, which lets them index the icon
 * and colour records.
 */
const FORM_TYPE_OPTIONS = [
  {
    category: 'check_in',
    label: 'Check-In Form',
    description: 'Weekly check-ins with metrics and progress photos',
  },
  {
    category: 'intake',
    label: 'Assessment Form',
    description: 'Onboarding, assessments, and health questionnaires',
  },
  { category: 'lead', label: 'Lead Form', description: 'For people who are not clients yet' },
  { category: 'feedback', label: 'Feedback Form', description: 'Ratings, testimonials and referrals from clients' },
] as const

interface Values {
  /** Null while nothing was chosen: then it is the category on the page. */
  type: FormCategory | null
  name: string
  description: string
}

/**
 * A function rather than one shared object, so a call yields a fresh set of values.
 */
const blank = (): Values => ({ type: null, name: '', description: '' })

/** Makes a new template and opens it in the builder. */
export function CreateFormDialog({ category, ...dialog }: DialogProps & { category: FormCategory }) {
  const navigate = useLeadOn()
  const input = useKeptInput('create-form', blank)
  const { values, change, reset } = input
  const create = useCreateForm()
  // Given intake this yields intake; given other, find returns undefined and the result is
  // check_in.
  const usual = FORM_TYPE_OPTIONS.find((one) => one.category === category)?.category ?? 'check_in'
  // A pick is stored, the default isn't: as long as type is null, the choice follows the category
  // prop.
  const type = values.type ?? usual
  const name = values.name.trim()

  async function submit() {
    // A rejected mutateAsync throws here, so the reset and the navigation are skipped and the
    // typed input stays for another try. An empty description is sent as undefined rather than as
    // an empty string.
    const form = await create.mutateAsync({
      name,
      description: values.description.trim() || undefined,
      category: type,
      settings_json: { successMessage: "Thanks! We'll be in touch soon.", notifyOnSubmission: true },
    })
    reset()
    navigate(`/forms/${form.id}/builder`)
  }

  // The type isn't part of isDirty, so picking another radio alone doesn't count as unsaved input.
  // A name of only spaces is trimmed to nothing and keeps the submit off.
  return (
    <FormDialog
      {...dialog}
      title="Create Form"
      isDirty={Boolean(name || values.description.trim())}
      keepsInput={input}
      canSubmit={name !== ''}
      right="can_respond_check_ins"
      onSubmit={submit}
      submitLabel="Create Form"
      busyLabel="Creating..."
      cancelDiscards
    >
      <fieldset>
        <legend className="mb-1.5 font-medium text-sm">Type</legend>
        <div className="grid gap-2 sm:grid-cols-2">
          {FORM_TYPE_OPTIONS.map((option) => {
            const Icon = formCategoryIcons[option.category]
            return (
              <label
                key={option.category}
                className="flex cursor-pointer items-start gap-3 rounded-panel border p-3 transition-colors hover:bg-accent/50 has-checked:border-primary has-checked:bg-primary/5 has-focus-visible:ring-3 has-focus-visible:ring-field-halo"
              >
                <input
                  type="radio"
                  name="form-type"
                  className="sr-only"
                  checked={type === option.category}
                  onChange={() => change({ type: option.category })}
                />
                <span
                  className={cn(
                    'flex size-8 shrink-0 items-center justify-center rounded-control',
                    formCategoryColors[option.category],
                  )}
                >
                  <Icon className="size-4" aria-hidden />
                </span>
                <span className="min-w-0">
                  <span className="block font-medium text-sm">{option.label}</span>
                  <span className="block text-muted-foreground text-xs">{option.description}</span>
                </span>
              </label>
            )
          })}
        </div>
      </fieldset>
      <Field label="Form Name *">
        {(field) => (
          <Input
            {...field}
            data-phone-autofocus
            maxLength={255}
            value={values.name}
            placeholder="e.g., Weekly Check-In"
            onChange={(event) => change({ name: event.target.value })}
          />
        )}
      </Field>
      <Field label="Description">
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            className="min-h-0"
            value={values.description}
            placeholder="Brief description of this form..."
            onChange={(event) => change({ description: event.target.value })}
          />
        )}
      </Field>
    </FormDialog>
  )
}
