/*
 * Combines a text field with a list of matching saved supplements. Typing always reaches the
 * parent through `onChange`, so a name that isn't saved is as good as any other; picking a
 * suggestion goes through `onSelect` instead. The focus stays in the field throughout: the arrow
 * keys move a mark held in state, which assistive technology follows through
 * `aria-activedescendant`. The list shows while it is wanted and has at least one match.
 */
import { type KeyboardEvent, useId, useRef, useState } from 'react'
import { Input } from '@/components/ui/Input'
import { Popover, PopoverAnchor, PopoverContent } from '@/components/ui/Popover'
import { useSavedSupplements } from '@/hooks/meals/useSupplementPlans'
import { cn } from '@/lib/base/classes'
import { matchesSearch } from '@/lib/base/search'
import type { SupplementLibraryItem } from '@/lib/meals/supplements'
import { QUIET_FIELD_CLASS } from './SupplementTable'

/**
 * Counted after filtering: with 20 matches the first 8 are listed, and typing more is the way to
 * reach the rest.
 */
const MOST_SHOWN = 8

interface SupplementNameInputProps {
  value: string
  onChange: (name: string) => void
  /** A saved supplement was picked, with whatever defaults it has. */
  onSelect: (item: SupplementLibraryItem) => void
  disabled?: boolean
  className?: string
  placeholder?: string
}

/** The name of a supplement, with those that the coach has saved as suggestions. */
export function SupplementNameInput(props: SupplementNameInputProps) {
  const { value, onChange, onSelect, disabled, className, placeholder = 'Supplement name' } = props
  const { items } = useSavedSupplements()
  const listId = useId()
  const field = useRef<HTMLInputElement>(null)
  // Says that the list is wanted, not that it is visible; `isShown` adds the condition that
  // something matches.
  const [isOpen, setIsOpen] = useState(false)
  const [markedAt, setMarkedAt] = useState(0)

  const matches = isOpen && value.trim() ? items.filter((item) => matchesSearch(value, item.name)) : []
  const shown = matches.slice(0, MOST_SHOWN)
  const isShown = shown.length > 0
  // The options and `aria-activedescendant` must build their ids in the same way, or the marked
  // option wouldn't be announced.
  const optionId = (at: number) => `${listId}-${at}`

  // The mark goes back to the top with every change of the text, because the old position would
  // point at a different item in the new matches.
  function show(isWanted: boolean) {
    setIsOpen(isWanted)
    setMarkedAt(0)
  }

  // The field keeps the focus after a pick, so the list is closed explicitly; the next typed
  // character opens it again.
  function pick(item: SupplementLibraryItem) {
    show(false)
    onSelect(item)
  }

  function handleKeyDown(event: KeyboardEvent) {
    // Without a visible list the keys pass through untouched, so Enter and Escape keep their
    // meaning for whatever surrounds the field.
    if (!isShown || event.nativeEvent.isComposing) return
    const marked = shown[markedAt]
    // The mark stops at both ends instead of wrapping: with 3 options, pressing down at index 2
    // stays at 2, and pressing up at 0 stays at 0.
    if (event.key === 'ArrowDown') setMarkedAt(Math.min(shown.length - 1, markedAt + 1))
    else if (event.key === 'ArrowUp') setMarkedAt(Math.max(0, markedAt - 1))
    else if (event.key === 'Enter' && marked) pick(marked)
    else if (event.key === 'Escape') show(false)
    else return
    // Reached just for keys that the list has used. The caret mustn't move with the arrows, and
    // handlers further out mustn't act on the same Enter or Escape.
    event.preventDefault()
    event.stopPropagation()
  }

  // The popover is kept from taking the focus when it opens or moving it when it closes, so typing
  // goes on undisturbed. The field lies outside the popover's content, so a press on it has to be
  // exempted from closing the list.
  return (
    <Popover open={isShown} onOpenChange={(open) => !open && show(false)}>
      <PopoverAnchor asChild>
        <Input
          ref={field}
          role="combobox"
          aria-label="Supplement name"
          aria-autocomplete="list"
          aria-expanded={isShown}
          aria-controls={listId}
          aria-activedescendant={isShown ? optionId(markedAt) : undefined}
          data-takes-escape={isShown}
          autoComplete="off"
          value={value}
          placeholder={placeholder}
          disabled={disabled}
          onChange={(event) => {
            onChange(event.target.value)
            show(true)
          }}
          onFocus={() => show(true)}
          onBlur={() => show(false)}
          onKeyDown={handleKeyDown}
          className={cn(QUIET_FIELD_CLASS, 'font-medium', className)}
        />
      </PopoverAnchor>
      <PopoverContent
        id={listId}
        role="listbox"
        aria-label="Saved supplements"
        align="start"
        sideOffset={4}
        onOpenAutoFocus={(event) => event.preventDefault()}
        onCloseAutoFocus={(event) => event.preventDefault()}
        onInteractOutside={(event) => event.target === field.current && event.preventDefault()}
        // Pressing must not take the focus from the field: the list would be gone before the click.
        onMouseDown={(event) => event.preventDefault()}
        className="max-h-48 w-(--radix-popover-trigger-width) min-w-52 p-1"
      >
        {shown.map((item, at) => (
          // biome-ignore lint/a11y/useKeyWithClickEvents: the field has the keyboard
          <div
            key={item.id}
            id={optionId(at)}
            role="option"
            tabIndex={-1}
            aria-selected={at === markedAt}
            onPointerMove={() => at !== markedAt && setMarkedAt(at)}
            onClick={() => pick(item)}
            className={cn(
              'flex min-h-8 cursor-default flex-wrap items-center gap-x-2 rounded-[6px] px-2 py-1 text-dense touch:min-h-11 phone:text-roomy',
              at === markedAt && 'bg-accent',
            )}
          >
            <span className="wrap-anywhere min-w-0">{item.name}</span>
            {item.default_dosage && <span className="text-muted-foreground text-xs">{item.default_dosage}</span>}
          </div>
        ))}
      </PopoverContent>
    </Popover>
  )
}
