/*
 * Lets one choose a category from a searchable list or type a new one. The chosen category and the
 * typed text are both owned by the parent, which hears of each change through onChange; the picker
 * itself keeps just whether it is open. Closing it without choosing leaves the typed text in
 * place, and the trigger shows that text ahead of the category.
 */
import { Check, ChevronsUpDown, Plus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Command, CommandGroup, CommandInput, CommandItem, CommandList } from '@/components/ui/Command'
import type { FieldControl } from '@/components/ui/Field'
import { PickerPopover } from '@/components/ui/PickerPopover'
import { cn } from '@/lib/base/classes'
import { matchesSearch } from '@/lib/base/search'

interface CategoryPickerProps {
  control: FieldControl
  categories: string[]
  category: string
  /** What was typed counts as the category until one of the list is chosen. */
  search: string
  /**
   * Typing sends the search alone, so the parent must keep its category when none is given.
   * Clearing the text then brings the earlier category back to the trigger.
   */
  onChange: (changes: { category?: string; search: string }) => void
}

/** An expense's category: one of the list, or a new one. */
export function CategoryPicker({ control, categories, category, search, onChange }: CategoryPickerProps) {
  const [isOpen, setIsOpen] = useState(false)
  // The filtering is done here, and the command list's own is switched off below, so the two can't
  // disagree. The row for a new category depends on this result: it appears when nothing matches
  // and the text isn't blank.
  const found = categories.filter((one) => matchesSearch(search, one))

  // Picking a listed category clears the search, as leftover text would win over it. Adding a new
  // one passes the text as both, so the trigger goes on showing it.
  function choose(changes: { category: string; search: string }) {
    onChange(changes)
    setIsOpen(false)
  }

  return (
    <PickerPopover
      open={isOpen}
      onOpenChange={setIsOpen}
      title="Choose category"
      contentProps={{ className: 'w-(--radix-popover-trigger-width) min-w-64' }}
      trigger={
        <Button
          {...control}
          variant="outline"
          role="combobox"
          aria-expanded={isOpen}
          className="w-full min-w-0 justify-between font-normal text-sm shadow-none phone:text-base"
        >
          <span className="truncate">{search || category}</span>
          <ChevronsUpDown className="size-4 text-muted-foreground" />
        </Button>
      }
    >
      <Command shouldFilter={false}>
        <CommandInput
          data-autofocus
          placeholder="Search or add category..."
          value={search}
          onValueChange={(text) => onChange({ search: text })}
        />
        <CommandList>
          <CommandGroup>
            {found.map((one) => (
              <CommandItem key={one} value={one} onSelect={() => choose({ category: one, search: '' })}>
                <Check className={cn('text-primary', one !== category && 'invisible')} />
                <span className="wrap-anywhere">{one}</span>
              </CommandItem>
            ))}
            {found.length === 0 && search.trim() && (
              <CommandItem value="new" onSelect={() => choose({ category: search, search })}>
                <Plus />
                <span className="wrap-anywhere">Add "{search}" as new category</span>
              </CommandItem>
            )}
          </CommandGroup>
        </CommandList>
      </Command>
    </PickerPopover>
  )
}
