import { type ReactNode, useId } from 'react'
import { Label } from '@/components/ui/Label'
import { NumberField } from '@/components/ui/NumberField'
import { parseNonNegative } from '@/lib/client-nutrition/energy'

interface GoalRowProps {
  field: 'calories' | 'protein' | 'carbs' | 'fats' | 'fiber'
  label: string
  unit: string
  value: string
  onChange: (text: string) => void
  /** What follows from the number. */
  hint?: string
  /** Stands in the place of the field. */
  computed?: ReactNode
  children?: ReactNode
}

/** One number of a goal: its name, the field, and what it means. */
export function GoalRow({ field, label, unit, value, onChange, hint, computed, children }: GoalRowProps) {
  const id = useId()
  const isCalories = field === 'calories'
  return (
    <div data-goal-field={field} className="flex flex-wrap items-start gap-x-3 phone:gap-x-2">
      <Label htmlFor={computed ? undefined : id} className="h-9 w-16 shrink-0 touch:h-11 phone:w-14">
        {label}
      </Label>
      {!computed && (
        <span className="w-28 shrink-0 phone:w-24">
          <NumberField
            id={id}
            unit={unit}
            // "637.8 g" has to fit on a phone.
            className={isCalories ? undefined : 'pr-7'}
            min={0}
            decimals={!isCalories}
            step={isCalories ? 50 : 5}
            value={parseNonNegative(value)}
            onChange={(number) => onChange(number === null ? '' : String(number))}
          />
        </span>
      )}
      <div className="flex min-h-9 min-w-min flex-1 flex-wrap items-center gap-x-3 touch:min-h-11">
        {computed}
        {hint && <span className="text-muted-foreground text-xs tabular-nums">{hint}</span>}
        {children}
      </div>
    </div>
  )
}
