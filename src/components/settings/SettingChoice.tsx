import type { ReactNode } from 'react'
import { Field } from '@/components/ui/Field'
import { ChoiceSelect } from '@/components/ui/Select'

export interface SettingOption<Value> {
  value: Value
  label: string
}

interface SettingChoiceProps<Value> {
  label: string
  note?: ReactNode
  value: Value | null
  options: readonly SettingOption<Value>[]
  onChange: (value: Value) => void
  placeholder?: string
  className?: string
}

/**
 * One of a list of words or numbers. A stored value that is not among them stays stored, and nothing shows as chosen.
 */
export function SettingChoice<Value extends string | number>(props: SettingChoiceProps<Value>) {
  const { label, note, value, options, onChange, placeholder = 'Select...', className } = props
  const at = options.findIndex((option) => option.value === value)
  return (
    <Field label={label} note={note} className={className}>
      {(field) => (
        <ChoiceSelect
          {...field}
          value={at < 0 ? '' : String(at)}
          placeholder={placeholder}
          options={options.map((option, index) => ({ value: String(index), label: option.label }))}
          onChange={(index) => onChange(options[Number(index)]!.value)}
        />
      )}
    </Field>
  )
}
