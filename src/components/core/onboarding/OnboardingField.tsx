import { type ReactNode, useState } from 'react'
import { Input } from '@/components/ui/Input'

interface FieldProps {
  label: string
  required?: boolean
  children: ReactNode
}

const LABEL_CLASS = 'mb-1.5 block font-medium text-dense'

const LabelText = ({ label, required }: Omit<FieldProps, 'children'>) => (
  <span className={LABEL_CLASS}>
    {label}
    {required && <span className="text-muted-foreground"> *</span>}
  </span>
)

/** One control under its name. */
export function OnboardingField({ children, ...name }: FieldProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the control is the child
    <label className="block min-w-0">
      <LabelText {...name} />
      {children}
    </label>
  )
}

/** Several controls that answer one question. */
export function OnboardingFieldGroup({ children, ...name }: FieldProps) {
  return (
    <fieldset className="min-w-0">
      <legend className="contents">
        <LabelText {...name} />
      </legend>
      {children}
    </fieldset>
  )
}

interface UnitInputProps {
  unit: string
  /** Where the field around it has several. */
  label?: string
  /** What can be true. Anything else is marked once the field is left, as metres typed for centimetres. */
  range: [least: number, most: number]
  value: string
  onChange: (value: string) => void
}

/** A number with its unit inside the field. Takes a decimal comma, and no turn of the mouse wheel changes it. */
export function UnitInput({ unit, label, range: [least, most], value, onChange }: UnitInputProps) {
  const [isTyping, setIsTyping] = useState(false)
  const number = Number(value.replace(',', '.'))
  const isOdd = value !== '' && !isTyping && !(number >= least && number <= most)
  return (
    <span className="relative block min-w-0 flex-1">
      <Input
        inputMode="decimal"
        autoComplete="off"
        aria-label={label}
        maxLength={6}
        title={`${least}–${most} ${unit}`}
        aria-invalid={isOdd}
        className={unit.length > 2 ? 'pr-10' : 'pr-7'}
        onFocus={() => setIsTyping(true)}
        onBlur={() => setIsTyping(false)}
        value={value}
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

/** A row of equal buttons, one of them chosen. */
export function SegmentedChoice<T extends string>({ label, value, options, onChange }: SegmentedChoiceProps<T>) {
  return (
    <div role="radiogroup" aria-label={label} className="flex gap-1 rounded-control bg-muted p-1">
      {options.map((option) => (
        <label
          key={option.value}
          className="grid h-8 flex-1 cursor-pointer place-items-center rounded-[6px] font-medium text-dense text-muted-foreground transition-colors has-checked:bg-card has-checked:text-foreground has-checked:shadow-hairline has-focus-visible:outline-2 has-focus-visible:outline-ring touch:h-10 phone:text-roomy"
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
  )
}
