import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'

interface SliderProps extends Omit<ComponentProps<'input'>, 'type' | 'value' | 'onChange' | 'min' | 'max'> {
  value: number
  min: number
  max: number
  onChange: (value: number) => void
}

/** A number chosen by moving a knob. Where the exact number matters, take a `NumberField`. */
export function Slider({ value, onChange, className, ...props }: SliderProps) {
  return (
    <input
      type="range"
      value={value}
      onChange={(event) => onChange(event.target.valueAsNumber)}
      className={cn(
        'h-6 w-full min-w-0 cursor-pointer accent-primary disabled:cursor-not-allowed touch:h-11',
        className,
      )}
      {...props}
    />
  )
}
