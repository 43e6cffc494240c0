import { Field, type FieldControl } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'

/** The label of a field that must be filled in. */
export const requiredLabel = (label: string) => (
  <span>
    {label}
    <span className="text-muted-foreground"> *</span>
  </span>
)

interface UnitInputProps extends Partial<FieldControl> {
  unit: string
  /** Where the field around it has several. */
  'aria-label'?: string
  value: string
  onChange: (value: string) => void
}

/** A number with its unit inside the field. Takes a decimal comma, and no turn of the mouse wheel changes it. */
export function UnitInput({ unit, onChange, ...props }: UnitInputProps) {
  return (
    <span className="relative block w-full min-w-0">
      <Input
        {...props}
        inputMode="decimal"
        autoComplete="off"
        maxLength={6}
        className={unit.length > 2 ? 'pr-10' : 'pr-7'}
        onChange={(event) => onChange(event.target.value.replace(/[^\d.,]/g, ''))}
      />
      <span className="pointer-events-none absolute inset-y-0 right-3 grid place-items-center text-dense text-muted-foreground">
        {unit}
      </span>
    </span>
  )
}

interface SegmentedChoiceProps<T extends string> {
  label: string
  value: T | ''
  options: { value: T; label: string }[]
  onChange: (value: T) => void
}

/** A row of equal buttons under its label, one of which must be chosen. */
export function SegmentedChoice<T extends string>({ label, value, options, onChange }: SegmentedChoiceProps<T>) {
  return (
    <Field label={requiredLabel(label)}>
      {(control) => (
        <div {...control} role="radiogroup" aria-label={label} className="flex gap-1 rounded-control bg-muted p-1">
          {options.map((option) => (
            <label
              key={option.value}
              className="grid h-8 flex-1 cursor-pointer place-items-center rounded-[6px] font-medium text-dense text-muted-foreground transition-colors has-checked:bg-card has-checked:text-foreground has-checked:shadow-hairline has-focus-visible:outline-2 has-focus-visible:outline-ring touch:h-11 phone:text-roomy"
            >
              <input
                type="radio"
                name={label}
                className="sr-only"
                checked={option.value === value}
                onChange={() => onChange(option.value)}
              />
              {option.label}
            </label>
          ))}
        </div>
      )}
    </Field>
  )
}
