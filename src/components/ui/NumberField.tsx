import { type ChangeEvent, type ComponentProps, type KeyboardEvent, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { parseGroupedInput, parseHoursInput, parseNumberInput } from '@/lib/base/numbers'
import { Input } from './Input'

type InputProps = Omit<ComponentProps<'input'>, 'type' | 'value' | 'defaultValue' | 'onChange'>

interface NumberFieldProps extends InputProps {
  value: number | null | undefined
  /** Every keystroke that makes a number reports it; an emptied field reports null. */
  onChange: (value: number | null) => void
  /** A number beyond the bounds is reported as the bound, and shown so once the field is left. */
  min?: number
  max?: number
  /** What the arrow keys add and take away. */
  step?: number
  /** Whole numbers only. */
  whole?: boolean
  /** For money and other amounts that are often written in thousands: "2,000" is two thousand. `whole` implies it. */
  grouped?: boolean
  /** "7:30" is seven and a half, and not 730. */
  hours?: boolean
  /** Shown behind the number: "kg". */
  unit?: string
}

/** "2,500" and "2.500": where nobody writes three decimals, three digits behind a mark can only be thousands. */
const IN_THOUSANDS = /^[1-9]\d{0,2}([.,]\d{3})+$/

interface Typing {
  text: string
  /** What the field's owner made of the text; another value later comes from elsewhere. */
  answer: number | null | undefined | 'awaited'
}

/**
 * The number field of the whole system. It takes a decimal comma or point, leaves the text alone while someone types,
 * and no mouse wheel changes it.
 */
export function NumberField({
  value,
  onChange,
  min = Number.NEGATIVE_INFINITY,
  max = Number.POSITIVE_INFINITY,
  step = 1,
  whole = false,
  grouped = false,
  hours = false,
  unit,
  className,
  onFocus,
  onBlur,
  onKeyDown,
  ...props
}: NumberFieldProps) {
  const [typing, setTyping] = useState<Typing | null>(null)
  const isGrouped = grouped || whole
  const parse = hours ? parseHoursInput : isGrouped ? parseGroupedInput : parseNumberInput
  const read = (text: string) =>
    isGrouped && IN_THOUSANDS.test(text) ? Number(text.replace(/[.,]/g, '')) : parse(text)

  if (typing?.answer === 'awaited') setTyping({ ...typing, answer: value })
  else if (typing && !Object.is(typing.answer, value)) {
    const isWhatWasTyped = Object.is(allowed(read(typing.text)), value ?? null)
    setTyping(isWhatWasTyped ? { ...typing, answer: value } : null)
  }

  function allowed(number: number | null) {
    if (number === null) return null
    return Math.min(max, Math.max(min, whole ? Math.trunc(number) : number))
  }

  function type(text: string) {
    setTyping({ text, answer: 'awaited' })
    const number = read(text)
    // A lone minus or comma is on its way to a number.
    if (number !== null || text.trim() === '') onChange(allowed(number))
  }

  function handleChange(event: ChangeEvent<HTMLInputElement>) {
    type(event.target.value.replace(hours ? /[^\d.,:-]/g : /[^\d.,-]/g, ''))
  }

  function handleKeyDown(event: KeyboardEvent<HTMLInputElement>) {
    onKeyDown?.(event)
    const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key]
    if (!direction || event.defaultPrevented || props.readOnly) return
    event.preventDefault()
    type(numberText(allowed((value ?? 0) + direction * step)))
  }

  const shownText = typing ? typing.text : numberText(value)
  const field = (
    <Input
      role="spinbutton"
      aria-valuenow={value ?? undefined}
      aria-valuemin={Number.isFinite(min) ? min : undefined}
      aria-valuemax={Number.isFinite(max) ? max : undefined}
      // The number pads of phones have no minus.
      inputMode={min < 0 && Number.isFinite(min) ? 'text' : whole ? 'numeric' : 'decimal'}
      autoComplete="off"
      className={cn(unit && 'pr-10', className)}
      {...props}
      value={shownText}
      onChange={handleChange}
      // A number typed over itself is no change to React. To an owner that only showed it as a default, it is one.
      onInput={(event) => event.currentTarget.value === shownText && type(shownText)}
      onKeyDown={handleKeyDown}
      onFocus={(event) => {
        event.currentTarget.select()
        onFocus?.(event)
      }}
      onBlur={(event) => {
        setTyping(null)
        onBlur?.(event)
      }}
    />
  )
  if (!unit) return field
  return (
    <span className="relative block">
      {field}
      <span className="pointer-events-none absolute inset-y-0 right-3 flex items-center text-muted-foreground text-xs">
        {unit}
      </span>
    </span>
  )
}

/** Without the crumbs of binary arithmetic: 0.1 + 0.2 is 0.3. */
const numberText = (value: number | null | undefined) => (value == null ? '' : String(Number(value.toFixed(6))))
