import { Check, Ellipsis } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { SheetRow, type SheetRowProps } from '@/components/ui/phone/SheetRow'
import { cn } from '@/lib/base/classes'

interface SheetItemProps extends SheetRowProps {
  label: string
  /** Marks the one on screen. */
  selected?: boolean
  /** The dots beside it open what can be done with it. */
  onActions: () => void
}

/** One of several programs, phases or workouts: a tap shows it, the dots lead to its actions. */
export const SheetItem = ({ onActions, selected, label, className, ...row }: SheetItemProps) => (
  <div className="flex items-center gap-1">
    <SheetRow
      label={label}
      selected={selected}
      aria-current={selected || undefined}
      trailing={selected && <Check className="size-5 text-primary" aria-hidden />}
      // Long names and dates wrap: a finger gets no tooltip.
      className={cn('min-w-0 flex-1 [&_span]:wrap-anywhere [&_span]:whitespace-normal', className)}
      {...row}
    />
    <Button
      variant="ghost"
      size="icon"
      aria-label={`${label} actions`}
      aria-haspopup="dialog"
      onClick={onActions}
      className="size-11"
    >
      <Ellipsis />
    </Button>
  </div>
)
