/*
 * Lays out the comparison rows used for nutrition and targets: label, value in force, new value
 * and a button to go back. ValueHeads and ValueRow share one set of grid columns so that headings
 * and cells line up. The rows hold no state; the caller passes the input as children and says
 * whether the value changed.
 */
import { RotateCcw } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'

/** Where the label, the value in force, the new one and the way back stand, in every row. */
const COLUMNS =
  'grid grid-cols-[6.5rem_5.5rem_minmax(0,1fr)_1.75rem] items-center gap-x-3 phone:grid-cols-[5.5rem_minmax(0,1fr)_1.75rem] touch:grid-cols-[6.5rem_5.5rem_minmax(0,1fr)_2.5rem] phone:touch:grid-cols-[5.5rem_minmax(0,1fr)_2.5rem]'

/**
 * The empty first cell keeps the headings over their columns. On phones the heads are hidden, and
 * each row writes "Now" itself.
 */
export const ValueHeads = () => (
  <div className={cn(COLUMNS, 'px-2 pb-1 text-caption text-muted-foreground phone:hidden')}>
    <span />
    <span>Now</span>
    <span>New phase</span>
  </div>
)

interface ValueRowProps {
  label: string
  unit: string
  now: string
  isChanged: boolean
  /** By how much it changes: "+150 kcal". */
  difference?: string | null
  /**
   * Left out where there is nothing to reset by itself; the button then never shows.
   */
  onReset?: () => void
  children: ReactNode
}

/** A value in force beside its new one. */
export function ValueRow({ label, unit, now, isChanged, difference, onReset, children }: ValueRowProps) {
  // The badge colour depends on the true minus sign "−", not the hyphen: "−150 kcal" is info,
  // "+150 kcal" is warning. A difference written with a hyphen would count as an increase.
  return (
    <div className={cn(COLUMNS, 'rounded-control px-2 py-1.5', isChanged && 'bg-info/8')}>
      <span className="text-dense leading-4">
        {label}
        <span className="block text-caption text-muted-foreground">{unit}</span>
      </span>
      <span className="text-dense text-muted-foreground tabular-nums phone:col-start-2 phone:row-start-1 phone:text-xs">
        <span className="hidden phone:inline">Now </span>
        {now}
      </span>
      <div className="flex min-w-0 items-center gap-2 phone:col-span-2 phone:row-start-2">
        {children}
        {difference && <Badge variant={difference.startsWith('−') ? 'info' : 'warning'}>{difference}</Badge>}
      </div>
      {isChanged && onReset && (
        <Button
          variant="ghost"
          size="icon-sm"
          title="Keep current"
          aria-label={`Keep current ${label.toLowerCase()}`}
          className="phone:col-start-3 phone:row-start-2"
          onClick={onReset}
        >
          <RotateCcw className="size-3.5" />
        </Button>
      )}
    </div>
  )
}
