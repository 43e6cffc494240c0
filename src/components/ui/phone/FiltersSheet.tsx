/*
 * Draws the phone's filter controls: a chip that opens the filters and shows a count, and a bottom
 * sheet with one row and tick box per option. No selection is held here. A row's tick is read from
 * its section's `selected` and a tap goes out through that section's `onToggle`, so the tick
 * changes only once the owner passes sections with the new selection. Tapping an option leaves the
 * sheet open; "Done" asks the owner to close it through `onOpenChange(false)`.
 */
import { Check, ListFilter } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { Button } from '../Button'
import { Chip, type ChipProps } from '../Chip'
import { clearSection, countSelected, type FilterSection } from '../library/filterSections'
import { TagDot } from '../tags/TagDot'
import { BottomSheet } from './BottomSheet'
import { SheetRow, SheetSectionLabel } from './SheetRow'

export type { FilterSection } from '../library/filterSections'

/** Opens the filters and says how many are set. */
export function FiltersChip({ count = 0, children = 'Filters', ...props }: ChipProps & { count?: number }) {
  // At 0 the chip is plain and carries no number; at 3 it turns primary, shows a badge with 3 and
  // is announced as "Filters, 3 active". The spread props come last, so a caller's `variant`,
  // `icon` or `aria-label` wins over these.
  const isActive = count > 0
  return (
    <Chip
      variant={isActive ? 'primary' : 'picker'}
      icon={<ListFilter />}
      aria-label={isActive ? `Filters, ${count} active` : 'Filters'}
      {...props}
    >
      {children}
      {isActive && (
        <span className="ml-1.5 inline-flex h-5 min-w-5 items-center justify-center rounded-full bg-primary px-1 text-caption text-primary-foreground tabular-nums">
          {count}
        </span>
      )}
    </Chip>
  )
}

export interface FiltersSheetProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  sections?: readonly FilterSection[]
  /** Filters of the page's own, above the sections. */
  children?: ReactNode
  /** Number of filters set; counted from the sections when not given. */
  count?: number
  /** Clears everything; without it the sections are cleared one by one. */
  onClearAll?: () => void
  title?: string
}

export function FiltersSheet({
  open,
  onOpenChange,
  sections = [],
  children,
  count,
  onClearAll,
  title = 'Filters',
}: FiltersSheetProps) {
  // A given 0 counts as given: the subtitle goes and "Clear all" is disabled, whatever the
  // sections hold.
  const activeCount = count ?? countSelected(sections)
  // The loop reaches the sections only. A page with filters in `children` has to pass
  // `onClearAll`, and that then replaces the loop, so it must clear the sections too.
  const handleClearAll = onClearAll ?? (() => sections.forEach(clearSection))
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      title={title}
      subtitle={activeCount > 0 ? `${activeCount} active` : undefined}
      footer={
        <div className="grid grid-cols-2 gap-2">
          <Button variant="ghost" className="h-11" disabled={activeCount === 0} onClick={handleClearAll}>
            Clear all
          </Button>
          <Button className="h-11" onClick={() => onOpenChange(false)}>
            Done
          </Button>
        </div>
      }
    >
      {children}
      {sections.map((section) => (
        <section key={section.id} aria-label={section.label}>
          <SheetSectionLabel>{section.label}</SheetSectionLabel>
          {section.options.length === 0 && (
            <p className="px-2 py-2 text-muted-foreground text-sm">{section.emptyText ?? 'No options available'}</p>
          )}
          {section.options.map((option) => {
            const isChecked = section.selected.includes(option.value)
            return (
              <SheetRow
                key={option.value}
                role="checkbox"
                aria-checked={isChecked}
                selected={isChecked}
                className="min-h-12"
                icon={option.swatchClass && <TagDot color={option.swatchClass} size={14} />}
                iconClassName="bg-transparent"
                label={option.label}
                trailing={<TickBox checked={isChecked} />}
                onClick={() => section.onToggle(option.value)}
              />
            )
          })}
        </section>
      ))}
    </BottomSheet>
  )
}

/**
 * Only a picture of the state: the row around it is the button and carries the checkbox role, so
 * this needs no handler or label.
 */
function TickBox({ checked }: { checked: boolean }) {
  return (
    <span
      className={cn(
        'flex size-5 items-center justify-center rounded-[5px] border-2 border-muted-foreground/50',
        checked && 'border-primary bg-primary text-primary-foreground',
      )}
    >
      {checked && <Check className="size-3.5" strokeWidth={3} />}
    </span>
  )
}
