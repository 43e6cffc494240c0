import { Minus, Plus } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { NumberField } from '@/components/ui/NumberField'

interface WeeksStepperProps {
  value: number
  onChange: (weeks: number) => void
  min?: number
  max?: number
  /** Stands before the control. */
  label?: string
}

/** The length of a phase. An emptied field means the shortest. */
export const WeeksStepper = ({ value, onChange, min = 1, max = 52, label }: WeeksStepperProps) => (
  <div className="flex items-center gap-1.5 text-dense">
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
        whole
        min={min}
        max={max}
        aria-label={label ?? 'Weeks'}
        className="h-8 w-11 px-1 text-center"
        value={value}
        onChange={(weeks) => onChange(weeks || min)}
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
