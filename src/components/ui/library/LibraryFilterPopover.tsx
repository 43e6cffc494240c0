/*
 * Shows a button that opens a popover with the filter sections, each a list of check boxes. The
 * sections bring both their values and their callbacks, so nothing is stored here: a tick calls
 * the section's onToggle, Clear hands that one section to clearSection, and boxes and badge follow
 * on the next render.
 */
import { ListFilter } from 'lucide-react'
import { Badge } from '../Badge'
import { Button } from '../Button'
import { Checkbox } from '../Checkbox'
import { Popover, PopoverContent, PopoverTrigger } from '../Popover'
import { TagDot } from '../tags/TagDot'
import { clearSection, countSelected, type FilterSection } from './filterSections'

/**
 * The caller owns the selection. It has to pass updated sections after a change, or the boxes stay
 * as they were, since checked is read from selected.
 */
interface LibraryFilterPopoverProps {
  /**
   * Section ids have to differ from each other, as do the values within a section, because both
   * serve as React keys.
   */
  sections: readonly FilterSection[]
  /**
   * The side of the button that the popover lines up with.
   */
  align?: 'start' | 'center' | 'end'
}

/** The filters of a library on the desk. Phones show the same sections in a sheet. */
export function LibraryFilterPopover({ sections, align = 'end' }: LibraryFilterPopoverProps) {
  // Shown on the button, so filters in force are noticed while the popover is closed. At 0 there
  // is no badge.
  const count = countSelected(sections)
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="outline">
          <ListFilter />
          Filters
          {count > 0 && <Badge variant="secondary">{count}</Badge>}
        </Button>
      </PopoverTrigger>
      <PopoverContent align={align} className="flex w-64 flex-col gap-4 p-3">
        {sections.map((section) => (
          <section key={section.id} aria-label={section.label}>
            <div className="flex h-7 items-center justify-between">
              <h4 className="font-medium text-dense">{section.label}</h4>
              {section.selected.length > 0 && (
                <Button variant="ghost" size="sm" className="h-6 px-2 text-xs" onClick={() => clearSection(section)}>
                  Clear
                </Button>
              )}
            </div>
            {section.options.length === 0 && (
              <p className="py-3 text-center text-muted-foreground text-xs">
                {section.emptyText ?? 'No options available'}
              </p>
            )}
            <div className="-mx-1.5 max-h-64 overflow-y-auto">
              {section.options.map(({ value, label, swatchClass }) => (
                // biome-ignore lint/a11y/noLabelWithoutControl: the check box inside
                <label
                  key={value}
                  className="flex min-h-8 cursor-pointer items-center gap-2 rounded-[6px] px-1.5 text-dense hover:bg-accent"
                >
                  <Checkbox
                    checked={section.selected.includes(value)}
                    onCheckedChange={() => section.onToggle(value)}
                  />
                  {swatchClass && <TagDot color={swatchClass} size={12} />}
                  <span className="min-w-0 break-words">{label}</span>
                </label>
              ))}
            </div>
          </section>
        ))}
      </PopoverContent>
    </Popover>
  )
}
