import {
  type ChangeEvent,
  type ComponentProps,
  type KeyboardEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { createPortal } from 'react-dom'
import { cn } from '@/lib/base/classes'
import { parseHoursInput, parseNumberInput, roundTo } from '@/lib/base/numbers'
import { Input } from './Input'
import { selectText } from './selectText'

/** How a field reads and writes its numbers where they stand in other than digits: "1:30", "2 min". */
export interface NumberTexts {
  read: (text: string) => number | null
  show: (value: number) => string
}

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
  /** Takes 2.5 too, and not only whole numbers. With two at most, as for money, "1.250" can only be thousands. */
  decimals?: boolean | 2
  /** "7:30" is seven and a half, and not 730. */
  hours?: boolean
  /** Takes units and other words, too. */
  texts?: NumberTexts
  /** Shown behind the number: "kg". */
  unit?: string
}

/** "2,500" and "2.500": where nobody writes three decimals, three digits behind a mark can only be thousands. */
const IN_THOUSANDS = /^-?[1-9]\d{0,2}([.,]\d{3})+$/

/** Elsewhere this can be two numbers. */
const IS_AMBIGUOUS = /^-?[1-9]\d{0,2}[.,]\d{3}$/

/** A lone minus or comma, and "7:3" on its way to "7:30". */
const UNFINISHED = /^-?[.,]?$|:\d?$/

/** Without its colon "1:15" would be 115; that of "Weight: 80" goes. */
const NOT_OF_A_NUMBER = /[^\d.,:-]|(?<=\p{L}):/gu

interface Typing {
  text: string
  /** What the field's owner made of the text; another value later comes from elsewhere. */
  answer: number | null | undefined | 'awaited'
}

/**
 * The number field of the whole system. It reads thousands as the system writes them, takes a decimal comma or point,
 * leaves the text alone while someone types, and no mouse wheel changes it.
 */
export function NumberField({
  value,
  onChange,
  min = Number.NEGATIVE_INFINITY,
  max = Number.POSITIVE_INFINITY,
  step = 1,
  hours = false,
  decimals = hours || !Number.isInteger(step),
  texts,
  unit,
  className,
  onFocus,
  onBlur,
  onKeyDown,
  ...props
}: NumberFieldProps) {
  const [typing, setTyping] = useState<Typing | null>(null)
  const remarkId = useId()
  /** The field while it has the focus and nothing was typed yet. */
  const untouched = useRef<HTMLInputElement>(null)
  const parse = texts?.read ?? (hours ? parseHoursInput : parseNumberInput)
  const numberText = (number: number | null | undefined) =>
    number != null && texts ? texts.show(number) : digitsOf(number)
  const read = (text: string) =>
    decimals !== true && IN_THOUSANDS.test(text) ? Number(text.replace(/[.,]/g, '')) : parse(text)

  if (typing?.answer === 'awaited') setTyping({ ...typing, answer: value })
  else if (typing && !Object.is(typing.answer, value)) {
    const isWhatWasTyped = Object.is(allowed(read(typing.text)), value ?? null)
    setTyping(isWhatWasTyped ? { ...typing, answer: value } : null)
  }

  // A stored number that arrives only now would stand before what is typed: 72.3 and 71 made 72.371.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another number needs it
  useLayoutEffect(() => untouched.current?.select(), [value])

  function allowed(number: number | null) {
    if (number === null) return null
    return Math.min(max, Math.max(min, decimals ? number : Math.trunc(number)))
  }

  function type(text: string) {
    untouched.current = null
    setTyping({ text, answer: 'awaited' })
    const number = read(text)
    // A lone minus or comma is on its way to a number.
    if (number !== null || text.trim() === '') onChange(allowed(number))
  }

  /** What the field made of a text that can be read in another way too, or not at all. */
  function remarkOn(text: string) {
    const number = read(text)
    // Of "80..9" only the beginning has made a number.
    if (number === null) return value == null || UNFINISHED.test(text) ? null : `Counts as ${numberText(value)}`
    const counted = `Counts as ${numberText(allowed(number))}`
    if (!decimals && !Number.isInteger(number)) return `${counted}: whole numbers only`
    if (decimals !== true || !IS_AMBIGUOUS.test(text)) return null
    const asThousands = Number(text.replace(/[.,]/, ''))
    return `${counted}, not ${number === asThousands ? asThousands / 1000 : asThousands}`
  }

  function handleChange(event: ChangeEvent<HTMLInputElement>) {
    type(texts ? event.target.value : event.target.value.replace(NOT_OF_A_NUMBER, ''))
  }

  function handleKeyDown(event: KeyboardEvent<HTMLInputElement>) {
    onKeyDown?.(event)
    // As after leaving the field, the number stands there that counts.
    if (event.key === 'Enter') setTyping(null)
    const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key]
    if (!direction || event.defaultPrevented || props.readOnly) return
    event.preventDefault()
    type(numberText(allowed((value ?? 0) + direction * step)))
  }

  const shownText = typing ? typing.text : numberText(value)
  const remark = typing && remarkOn(typing.text)
  const field = (
    <Input
      role="spinbutton"
      aria-valuenow={value ?? undefined}
      aria-valuemin={Number.isFinite(min) ? min : undefined}
      aria-valuemax={Number.isFinite(max) ? max : undefined}
      // The number pads of phones have no minus.
      inputMode={min < 0 && Number.isFinite(min) ? 'text' : decimals ? 'decimal' : 'numeric'}
      autoComplete="off"
      className={cn(unit && 'pr-10', className)}
      {...props}
      aria-describedby={remark ? remarkId : props['aria-describedby']}
      value={shownText}
      onChange={handleChange}
      // A number typed over itself is no change to React. To an owner that only showed it as a default, it is one.
      onInput={(event) => event.currentTarget.value === shownText && type(shownText)}
      onKeyDown={handleKeyDown}
      onFocus={(event) => {
        selectText(event)
        untouched.current = event.currentTarget
        if (!texts) event.currentTarget.addEventListener('beforeinput', keepToNumbers)
        onFocus?.(event)
      }}
      onBlur={(event) => {
        untouched.current = null
        setTyping(null)
        onBlur?.(event)
      }}
    />
  )
  return (
    <>
      {unit ? (
        <span className="relative block">
          {field}
          <span className="pointer-events-none absolute inset-y-0 right-3 flex items-center text-muted-foreground text-xs">
            {unit}
          </span>
        </span>
      ) : (
        field
      )}
      {remark && createPortal(<Remark id={remarkId}>{remark}</Remark>, document.body)}
    </>
  )
}

/** Stands below the field that has the focus, and takes no room: most number fields stand in tables. */
const Remark = ({ id, children }: { id: string; children: string }) => (
  <span
    id={id}
    role="status"
    ref={(remark) => {
      const field = document.activeElement?.getBoundingClientRect()
      if (remark && field) Object.assign(remark.style, { left: `${field.left}px`, top: `${field.bottom + 4}px` })
    }}
    className="pointer-events-none fixed z-50 rounded-[6px] bg-foreground px-2 py-1 text-background text-xs shadow-float"
  >
    {children}
  </span>
)

/** Keeps "g" out of a pasted or dictated "120 g". Taken out only afterwards, it would confuse the browser's undo. */
function keepToNumbers(event: InputEvent) {
  const kept = event.data?.replace(NOT_OF_A_NUMBER, '')
  if (kept === undefined || kept === event.data || !event.cancelable) return
  event.preventDefault()
  // Nothing else puts a text into a field so that it can be undone.
  if (kept) document.execCommand('insertText', false, kept)
}

/** Without the crumbs of binary arithmetic: 0.1 + 0.2 is 0.3. */
const digitsOf = (value: number | null | undefined) => (value == null ? '' : String(roundTo(value, 6)))
