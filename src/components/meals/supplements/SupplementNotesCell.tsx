import { Textarea } from '@/components/ui/Textarea'
import { cn } from '@/lib/base/classes'
import { QUIET_FIELD_CLASS, type SupplementFieldProps } from './SupplementTable'

/** Notes take all the lines they need. */
export const SupplementNotesCell = ({ label, value, onChange, disabled }: SupplementFieldProps) => (
  <Textarea
    aria-label={label}
    rows={1}
    placeholder="—"
    value={value}
    disabled={disabled}
    onChange={(event) => onChange(event.target.value)}
    grows
    className={cn(QUIET_FIELD_CLASS, 'block')}
  />
)
