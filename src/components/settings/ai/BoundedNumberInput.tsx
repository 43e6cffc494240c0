import { useEffect, useState } from 'react'
import { Input } from '@/components/ui/Input'
import { parseNumberInput } from '@/lib/base/numbers'

interface BoundedNumberInputProps {
  id?: string
  'aria-label'?: string
  value: number | null
  min: number
  max: number
  disabled?: boolean
  onChange: (value: number) => void
}

const textOf = (value: number | null) => (value === null ? '' : String(value))
const exactNumberOf = (text: string) => parseNumberInput(text) ?? Number.NaN
const numberOf = (text: string) => Math.round(exactNumberOf(text))

/**
 * A whole number within bounds. Unlike the kit's number field it reports nothing for a number outside them: on the way to
 * 15 the limit is 1, but on the way to 150 it must not be 100. Without a value it is locked.
 */
export function BoundedNumberInput({ value, min, max, disabled, onChange, ...field }: BoundedNumberInputProps) {
  const [text, setText] = useState(textOf(value))
  useEffect(() => {
    // "05" stays as typed, but 3.6 shows as the 4 that it has become.
    setText((typed) => (value !== null && exactNumberOf(typed) === value ? typed : textOf(value)))
  }, [value])

  function handleType(typed: string) {
    setText(typed)
    const number = numberOf(typed)
    if (number >= min && number <= max) onChange(number)
  }
  function handleLeave() {
    const number = numberOf(text)
    if (!Number.isFinite(number)) return setText(textOf(value))
    const allowed = Math.min(max, Math.max(min, number))
    setText(String(allowed))
    if (allowed !== value) onChange(allowed)
  }

  return (
    <Input
      {...field}
      role="spinbutton"
      aria-valuenow={value ?? undefined}
      aria-valuemin={min}
      aria-valuemax={max}
      inputMode="numeric"
      autoComplete="off"
      placeholder="-"
      disabled={disabled || value === null}
      value={text}
      onChange={({ target }) => handleType(target.value.replace(/[^\d.,-]/g, ''))}
      onBlur={handleLeave}
      className="w-20 tabular-nums"
    />
  )
}
