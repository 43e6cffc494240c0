import type { FieldControl } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'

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
