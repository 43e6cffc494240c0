/*
 * Lets a number of weeks be stepped by buttons or typed into a field. The value belongs to the
 * host and changes through `onChange`; only with `takesOnLeave` is a typed number held back here
 * until `take` reports it.
 */
import { Minus, Plus } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { NumberField } from '@/components/ui/NumberField'

interface WeeksStepperProps {
  value: number
  onChange: (weeks: number) => void
  /**
   * Above 1 it also brings up the tooltip: with 3 it says that week 3 of the phase has begun.
   */
  min?: number
  max?: number
  /** Stands before the control. */
  label?: string
  /** A typed number counts on Enter or when the field is left: on its way to 12 it is no 1. */
  takesOnLeave?: boolean
}

/** The length of a phase. An emptied field means the shortest. */
export function WeeksStepper({ value, onChange, min = 1, max = 52, label, takesOnLeave = false }: WeeksStepperProps) {
  // The number waiting to be taken; null means none, and the field shows `value`.
  const [typed, setTyped] = useState<number | null>(null)
  // With a value of 8, typing 12 calls `onChange` once, with 12. Enter clears the waiting number,
  // so leaving the field afterwards reports nothing more.
  function take() {
    if (typed === null) return
    setTyped(null)
    if (typed !== value) onChange(typed)
  }
  // When false, spreading it adds no handlers to the field.
  const waiting = takesOnLeave && {
    onBlur: take,
    onKeyDown: (event: KeyboardEvent) => event.key === 'Enter' && take(),
  }
  return (
    <div
      className="flex items-center gap-1.5 text-dense"
      title={min > 1 ? `Week ${min} of this phase has begun` : undefined}
    >
      {label && <span className="text-muted-foreground">{label}</span>}
      <div className="flex items-center gap-0.5">
        <Button
          variant="outline"
          size="icon-sm"
          aria-label="One week less"
          disabled={value <= min}
          onClick={() => onChange(value - 1)}
        >
          <Minus />
        </Button>
        <NumberField
          min={min}
          max={max}
          aria-label={label ?? 'Weeks'}
          className="h-8 w-11 px-1 text-center"
          value={typed ?? value}
          onChange={(weeks) => (takesOnLeave ? setTyped(weeks || min) : onChange(weeks || min))}
          {...waiting}
        />
        <Button
          variant="outline"
          size="icon-sm"
          aria-label="One week more"
          disabled={value >= max}
          onClick={() => onChange(value + 1)}
        >
          <Plus />
        </Button>
      </div>
      weeks
    </div>
  )
}
