import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import { cn } from '@/lib/base/classes'
import { WEEKDAY_NAMES } from '@/lib/base/weekdays'

export interface Choice<Value extends string = string> {
  value: Value
  label: string
  detail?: string
  /** Shown when the pointer rests on the closed field, in place of the label. */
  hint?: string
  disabled?: boolean
}

export const CLIENT_TYPES: Choice<'coaching' | 'program'>[] = [
  { value: 'coaching', label: 'Coaching' },
  { value: 'program', label: 'Program' },
]
export const MESSAGING_MODES: Choice<'two_way' | 'one_way'>[] = [
  { value: 'two_way', label: '2-Way', detail: 'Coach & client can message', hint: 'Coach & client can message' },
  { value: 'one_way', label: '1-Way', detail: 'Only coach can send', hint: 'Only coach can send' },
]
export const CHECK_IN_DAYS = WEEKDAY_NAMES.map((day) => ({ value: day, label: day }))
export const FREQUENCIES: Choice<'weekly' | 'biweekly' | 'monthly'>[] = [
  { value: 'weekly', label: 'Weekly' },
  { value: 'biweekly', label: 'Bi-weekly' },
  { value: 'monthly', label: 'Monthly' },
]

/** The choice of nothing: the select itself knows no empty value. */
const NONE = '-none-'

interface ChoiceFieldProps<Value extends string> {
  id?: string
  label?: string
  choices: readonly Choice<Value>[]
  value: Value | null
  /** The words for no choice; without them one must be chosen. */
  none?: string
  disabled?: boolean
  size?: 'default' | 'sm'
  onChange: (value: Value | null) => void
}

export function ChoiceField<Value extends string>({
  id,
  label,
  choices,
  value,
  none,
  disabled,
  size,
  onChange,
}: ChoiceFieldProps<Value>) {
  const chosen = choices.find((choice) => choice.value === value)
  return (
    <Select
      value={chosen ? chosen.value : NONE}
      disabled={disabled}
      onValueChange={(next) => onChange(next === NONE ? null : (next as Value))}
    >
      <SelectTrigger
        id={id}
        aria-label={label}
        size={size}
        title={chosen?.hint ?? chosen?.label}
        // A long name takes a second line.
        className={cn(
          'h-auto gap-1 py-1 leading-tight touch:h-auto touch:min-h-11 [&>span]:whitespace-normal',
          size === 'sm' ? 'min-h-8' : 'min-h-9',
        )}
      >
        <SelectValue>{chosen?.label ?? none}</SelectValue>
      </SelectTrigger>
      <SelectContent>
        {none && <SelectItem value={NONE}>{none}</SelectItem>}
        {choices.map((choice) => (
          <SelectItem key={choice.value} value={choice.value} disabled={choice.disabled}>
            <span className="flex flex-col">
              {choice.label}
              {choice.detail && <span className="text-muted-foreground text-xs">{choice.detail}</span>}
            </span>
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
