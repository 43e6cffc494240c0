/*
 * Draws a chip for each selected value of the given sections and a button that clears them all. No
 * state is kept here: a click goes to the section's own onToggle or to clearSection, and a chip
 * disappears once the caller passes sections without its value.
 */
import { X } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import { Badge } from '../Badge'
import { Button } from '../Button'
import { onTagColor } from '../tags/TagDot'
import { clearSection, countSelected, type FilterSection } from './filterSections'

/** The filters in force, each to be taken away by a click. Nothing while there are none. */
export function ActiveFilterChips({ sections, className }: { sections: readonly FilterSection[]; className?: string }) {
  if (countSelected(sections) === 0) return null
  return (
    <div className={cn('flex flex-wrap items-center gap-1.5 border-border border-t pt-3', className)}>
      <span className="mr-1 text-muted-foreground text-xs">Filters:</span>
      {sections.flatMap((section) =>
        section.selected.map((value) => {
          // A selected value can outlive its option. It then keeps a chip with the raw value as
          // label, as otherwise a filter would be in force that nobody could see or remove here.
          const option = section.options.find((one) => one.value === value)
          const label = option?.label ?? value
          // Without a swatch the badge gets neither class nor style from here and keeps its usual
          // look.
          const fill = option?.swatchClass ? onTagColor(option.swatchClass) : undefined
          return (
            <button
              key={`${section.id}/${value}`}
              data-item
              type="button"
              aria-label={`Remove filter ${label}`}
              onClick={() => section.onToggle(value)}
              className="finger-margin relative rounded-full"
            >
              <Badge className={cn('h-6 touch:h-9 touch:px-3', fill?.className)} style={fill?.style}>
                {label}
                <X />
              </Badge>
            </button>
          )
        }),
      )}
      <Button variant="ghost" size="sm" className="h-6 px-2 text-xs" onClick={() => sections.forEach(clearSection)}>
        Clear all
      </Button>
    </div>
  )
}
