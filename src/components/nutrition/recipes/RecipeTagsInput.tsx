/*
 * Edits a list of tags that the parent owns: each change builds a new array and goes out through
 * onChange. Only the typed text, the focus and the state of the popover live here. Text from the
 * keyboard, a comma, a click in the list or a blur ends in add(), while chips, Backspace and the
 * buttons under the field call onChange directly. The cursor stays in the input while the list is
 * used, so the marked option is told to screen readers by its id.
 */
import { type KeyboardEvent, useId, useRef, useState } from 'react'
import type { FieldControl } from '@/components/ui/Field'
import { FIELD_CLASS } from '@/components/ui/Input'
import { Popover, PopoverAnchor, PopoverContent } from '@/components/ui/Popover'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { usePendingText } from '@/hooks/editing/pendingText'
import { cn } from '@/lib/base/classes'
import { matchingTags, withTag } from '@/lib/nutrition/recipeDetails'

/**
 * The FieldControl props are spread onto the input after its own aria attributes, so what the
 * surrounding Field passes wins over them.
 */
interface RecipeTagsInputProps extends Partial<FieldControl> {
  tags: string[]
  onChange: (tags: string[]) => void
  /** Offered below the field. */
  suggestions: string[]
  /** Offered while one is typed, before the suggestions. */
  autocompleteTags?: string[]
  placeholder?: string
}

/**
 * Cut after the tags already taken are filtered out, so taking one of the six moves the next
 * suggestion up.
 */
const SHOWN_SUGGESTIONS = 6
const NO_TAGS: string[] = []

/** The tags of a recipe, which are free text. */
export function RecipeTagsInput({
  tags,
  onChange,
  suggestions,
  autocompleteTags = NO_TAGS,
  placeholder = 'Add tags...',
  ...control
}: RecipeTagsInputProps) {
  const listId = useId()
  const input = useRef<HTMLInputElement>(null)
  const [typed, setTyped] = useState('')
  const [hasFocus, setHasFocus] = useState(false)
  // Set when the popover asks to close; the next change of the text lifts it, so the list comes
  // back as soon as typing goes on.
  const [isDismissed, setIsDismissed] = useState(false)
  // An index into matches, or null while no option is marked. The arrow keys and the pointer share
  // it.
  const [marked, setMarked] = useState<number | null>(null)
  // Worked out on each render from the current props and text, so nothing has to be kept in step.
  // The list can therefore change its length under an existing mark.
  const matches = matchingTags([...autocompleteTags, ...suggestions], tags, typed)
  const isOpen = hasFocus && !isDismissed && matches.length > 0

  // Sets the text and what depends on it together. The mark is dropped because the same index
  // would point at a different tag in the new list.
  function type(text: string) {
    setTyped(text)
    setIsDismissed(false)
    setMarked(null)
  }

  // Relies on withTag returning the very same array when there is nothing to add: the comparison
  // is by identity, so a copy with equal content would be reported as a change. The field is
  // emptied in both cases.
  function add(text: string) {
    const next = withTag(tags, text)
    if (next !== tags) onChange(next)
    type('')
  }

  // Text still in the field when the focus leaves is offered to add(), so a tag typed without
  // Enter need not be lost. The returned handler has to be called from onBlur.
  const takeWhenLeft = usePendingText({ text: typed, take: () => add(typed) })

  function handleKeyDown(event: KeyboardEvent) {
    // While an input method is composing, Enter and the arrows belong to its own candidate list
    // and must not take a tag here.
    if (event.nativeEvent.isComposing) return
    const { key, repeat } = event
    // Held down to clear the field, the key stops at the tags.
    if (key === 'Backspace' && !repeat && typed === '' && tags.length > 0) return onChange(tags.slice(0, -1))
    // Undefined without a mark, and also when the index lies past the end of a list that has
    // become shorter.
    const markedTag = marked === null ? undefined : matches[marked]
    if (isOpen && (key === 'ArrowDown' || key === 'ArrowUp')) {
      event.preventDefault()
      // The marks go round. With three matches, down goes from none to 0 and from 2 back to 0; up
      // goes from none and from 0 to 2, as null and 0 both fail the truth test.
      const last = matches.length - 1
      if (key === 'ArrowDown') setMarked(marked === null || marked === last ? 0 : marked + 1)
      else setMarked(marked ? marked - 1 : last)
    } else if (isOpen && key === 'Tab' && !event.shiftKey) {
      // Keeps the focus in the field for the next tag. The first match stands in for a missing
      // mark, and there is one because isOpen requires a match. Shift+Tab still leaves the field.
      event.preventDefault()
      add(markedTag ?? matches[0]!)
    } else if (key === 'Enter' && (markedTag || typed.trim())) {
      // Without this, Enter could submit the form around the field. A mark counts only while the
      // list is open; after a dismissal the typed text is taken as it stands.
      event.preventDefault()
      add((isOpen && markedTag) || typed)
    }
  }

  return (
    <div className="flex flex-col gap-1.5">
      <Popover open={isOpen} onOpenChange={(open) => !open && setIsDismissed(true)}>
        <PopoverAnchor asChild>
          {/* biome-ignore lint/a11y/noStaticElementInteractions: the input inside takes the keyboard */}
          {/* biome-ignore lint/a11y/useKeyWithClickEvents: the input inside takes the keyboard */}
          <div
            onClick={() => input.current?.focus()}
            className={cn(
              FIELD_CLASS,
              'flex min-h-10.5 cursor-text flex-wrap items-center gap-1.5 p-2 focus-within:border-field-focus focus-within:ring-3 focus-within:ring-field-halo',
            )}
          >
            {tags.map((tag) => (
              <RemovableChip key={tag} label={tag} onRemove={() => onChange(tags.filter((one) => one !== tag))} />
            ))}
            <input
              ref={input}
              role="combobox"
              aria-expanded={isOpen}
              aria-controls={isOpen ? listId : undefined}
              aria-activedescendant={isOpen && marked !== null ? `${listId}-${marked}` : undefined}
              aria-autocomplete="list"
              aria-label={control.id ? undefined : 'Tags'}
              {...control}
              placeholder={tags.length === 0 ? placeholder : 'Add more...'}
              value={typed}
              enterKeyHint="done"
              autoComplete="off"
              maxLength={200}
              onFocus={() => setHasFocus(true)}
              onBlur={(event) => {
                // Closes the list before the pending text is looked at. Pressing an option doesn't
                // come through here, since its mouse press is kept from moving the focus.
                setHasFocus(false)
                takeWhenLeft(event)
              }}
              // Phone keyboards report no key for a comma: it is seen in the text.
              onChange={({ target: { value } }) => (value.endsWith(',') ? add(value) : type(value))}
              onKeyDown={handleKeyDown}
              className="h-6 min-w-24 flex-1 bg-transparent text-sm outline-none placeholder:text-muted-foreground touch:h-9 max-md:text-base"
            />
          </div>
        </PopoverAnchor>
        <PopoverContent
          id={listId}
          role="listbox"
          aria-label="Tags"
          align="start"
          className="w-60 p-1"
          onOpenAutoFocus={(event) => event.preventDefault()}
          onCloseAutoFocus={(event) => event.preventDefault()}
          onInteractOutside={(event) => event.preventDefault()}
        >
          {matches.map((tag, index) => (
            // biome-ignore lint/a11y/useFocusableInteractive: the field keeps the focus
            // biome-ignore lint/a11y/useKeyWithClickEvents: the field takes the keys
            <div
              key={tag}
              id={`${listId}-${index}`}
              role="option"
              aria-selected={index === marked}
              onPointerMove={() => setMarked(index)}
              // A press must not take the cursor out of the field.
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => add(tag)}
              className={cn(
                'flex min-h-8 cursor-pointer items-center rounded-control px-2 text-sm touch:min-h-11',
                index === marked && 'bg-accent',
              )}
            >
              {tag}
            </div>
          ))}
        </PopoverContent>
      </Popover>
      <div className="flex flex-wrap gap-1.5">
        {suggestions
          .filter((tag) => !tags.includes(tag))
          .slice(0, SHOWN_SUGGESTIONS)
          .map((tag) => (
            <button
              key={tag}
              type="button"
              onClick={() => onChange([...tags, tag])}
              className="finger-margin relative min-h-6 rounded-full border border-border border-dashed px-2 text-muted-foreground text-xs hover:bg-accent/60 hover:text-foreground touch:min-h-9 touch:px-3"
            >
              + {tag}
            </button>
          ))}
      </div>
    </div>
  )
}
