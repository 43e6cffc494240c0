/*
 * Shows a number between a minus and a plus button and reports each press to its owner. It keeps
 * no state of its own: a press works out the next number from the props and hands it to
 * `onChange`. The display moves only when the owner passes that number back as `value`.
 */
import { Minus, Plus } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import { roundTo } from '@/lib/base/numbers'

export interface NumberStepperProps {
  value?: number | null
  onChange: (value: number) => void
  min?: number
  max?: number
  step?: number
  unit?: string
  /** Shown dimmed, and counted from, while there is no value. */
  placeholder?: number | null
  className?: string
  /** What is being counted, for screen readers. */
  label?: string
}

/** A number with a minus and a plus button. */
export function NumberStepper({
  value,
  onChange,
  min = 0,
  max = 99,
  step = 1,
  unit,
  placeholder,
  className,
  label = 'value',
}: NumberStepperProps) {
  // Zero counts as a value here, since `??` passes over null and undefined alone. With no value, a
  // placeholder of 20 and a step of 5, the first press on plus reports 25.
  const current = value ?? placeholder ?? min
  // A dash shows in this case, but counting still starts at `min`. With the defaults the minus
  // button is off and the first press on plus reports 1, not 0.
  const isUnknown = value == null && placeholder == null
  // Steps of 0.1 would drift: 0.1 + 0.2 is not 0.3.
  const change = (by: number) => onChange(Math.min(max, Math.max(min, roundTo(current + by, 6))))
  const buttonClass =
    'flex size-11 shrink-0 items-center justify-center text-foreground active:bg-accent disabled:pointer-events-none disabled:opacity-35'
  return (
    <div
      className={cn('inline-flex items-center overflow-hidden rounded-control border border-border bg-card', className)}
    >
      <button
        type="button"
        aria-label={`Decrease ${label}`}
        disabled={current <= min}
        onClick={() => change(-step)}
        className={buttonClass}
      >
        <Minus className="size-4" />
      </button>
      <output
        aria-label={label}
        className={cn(
          'min-w-10 flex-1 whitespace-nowrap text-center font-medium text-roomy tabular-nums',
          value == null && 'text-muted-foreground',
        )}
      >
        {isUnknown ? '-' : current}
        {unit && <span className="ml-0.5 text-muted-foreground text-xs">{unit}</span>}
      </output>
      <button
        type="button"
        aria-label={`Increase ${label}`}
        disabled={current >= max}
        onClick={() => change(step)}
        className={buttonClass}
      >
        <Plus className="size-4" />
      </button>
    </div>
  )
}
