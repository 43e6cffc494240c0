/*
 * Supplies the filter controls that the food and recipe tabs share: a popover for the longer
 * choices, a toggle badge, a two-column tick area and removable chips. None of them holds a
 * filter. They show what the caller passes in and report clicks through callbacks, so a control
 * changes its look only when new props arrive.
 */
import { ChevronDown, ListFilter } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { cn } from '@/lib/base/classes'

/** The filters of the library that need more room than it has. */
export function FilterPopover({ count, children }: { count: number; children: ReactNode }) {
  // The badge is tested with `count > 0`, as a bare `count` would make React print a 0. The height
  // is the smaller of 65% of the viewport and the room Radix measures: on an 800px high screen
  // with 400px free it is 400px, not 520px.
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="outline" size="sm" className="group w-full">
          <ListFilter />
          Advanced Filters
          {count > 0 && <Badge variant="default">{count}</Badge>}
          <ChevronDown className="ml-auto transition-transform duration-150 group-data-[state=open]:rotate-180" />
        </Button>
      </PopoverTrigger>
      <PopoverContent
        tall
        align="end"
        className="max-h-[min(65dvh,var(--radix-popover-content-available-height))] w-80 overscroll-contain px-4 py-1"
      >
        {children}
      </PopoverContent>
    </Popover>
  )
}

/** A word to switch on and off. */
export const ToggleBadge = ({
  pressed,
  onToggle,
  children,
}: {
  pressed: boolean
  /**
   * Gets no new value, so the caller has to work out the opposite of `pressed`.
   */
  onToggle: () => void
  children: ReactNode
}) => (
  <button
    type="button"
    aria-pressed={pressed}
    onClick={onToggle}
    className={cn(
      'min-h-6 max-w-full rounded-full border border-border px-2.5 font-medium text-xs transition-colors hover:bg-accent/60 touch:min-h-11 touch:px-4 phone:text-sm',
      pressed && 'border-primary bg-primary text-primary-foreground hover:bg-primary/90',
    )}
  >
    {children}
  </button>
)

/** Two columns of things to tick; on a phone the whole popover scrolls in place of them. */
export const TickColumns = ({ className, children }: { className?: string; children: ReactNode }) => (
  <div className={cn('grid grid-cols-2 gap-x-2 overflow-y-auto overscroll-contain phone:max-h-none', className)}>
    {children}
  </div>
)

/**
 * The label is also the React key, so two chips of one list must not share it.
 */
export interface FilterChip {
  label: string
  /** Something is kept out by it. */
  excludes?: boolean
  onRemove: () => void
}

/** The choices in force, each taken back by a click. */
export function FilterChips({ chips }: { chips: FilterChip[] }) {
  // Without this an empty row would still take up a gap in the column around it.
  if (chips.length === 0) return null
  return (
    <div className="flex flex-wrap gap-1.5">
      {chips.map(({ label, excludes, onRemove }) => (
        <button
          key={label}
          data-item
          type="button"
          aria-label={`Remove filter ${label}`}
          onClick={onRemove}
          className="finger-margin relative max-w-full rounded-full"
        >
          <Badge variant={excludes ? 'danger' : 'neutral'} className="max-w-full touch:h-9 touch:px-3">
            <span className="truncate">{label}</span>
            <span aria-hidden>×</span>
          </Badge>
        </button>
      ))}
    </div>
  )
}
