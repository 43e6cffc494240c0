/*
 * Combines a text input with a list of suggested foods that is worked by keyboard or pointer. The
 * text belongs to the parent: typing reports it upward, and the new text comes back to drive the
 * search. What is found is arranged, cut to the number to show and drawn in a popover. This
 * component holds only whether the list is open and which row is highlighted. Focus stays in the
 * input throughout, so the arrow keys move a highlight instead of the focus, and leaving the field
 * closes the list.
 */
import { type KeyboardEvent, type ReactNode, type RefObject, useId, useRef, useState } from 'react'
import { Input } from '@/components/ui/Input'
import { Popover, PopoverAnchor, PopoverContent } from '@/components/ui/Popover'
import { scrollIntoViewOnPhone } from '@/components/ui/phone/phoneKeyboard'
import { selectText } from '@/components/ui/selectText'
import { OverflowTooltip } from '@/components/workout/rows/OverflowTooltip'
import { useFoodSuggestions } from '@/hooks/nutrition/useFoodSuggestions'
import { useHighlightedIntoView } from '@/hooks/screen/useHighlightedIntoView'
import { cn } from '@/lib/base/classes'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'

interface FoodSearchFieldProps {
  label: string
  placeholder: string
  text: string
  onTextChange: (text: string) => void
  onPick: (food: BuilderFood) => void
  /** Makes a food of the typed name when nothing is found. */
  onCreate?: (name: string) => void
  /**
   * Runs on every blur, also when the focus moves on because a food was picked.
   */
  onLeave?: () => void
  /** The foods that the page knows already. */
  knownFoods: () => BuilderFood[]
  /** How many the server is asked for, and how many are shown. */
  limit: number
  shown: number
  /**
   * Runs before the cut to `shown`. With a `limit` of 12 and 10 shown, it can still bring the
   * eleventh food into view.
   */
  arrange?: (foods: BuilderFood[]) => BuilderFood[]
  /** Offers foods before anything is typed. */
  opensEmpty?: boolean
  /**
   * Leave it undefined for none: any other value, even null, makes the input keep room on its
   * left.
   */
  icon?: ReactNode
  className?: string
}

const asTheyAre = (foods: BuilderFood[]) => foods

/** A field in which a food is found by typing. The list below it never takes the focus. */
export function FoodSearchField({
  label,
  placeholder,
  text,
  onTextChange,
  onPick,
  onCreate,
  onLeave,
  knownFoods,
  limit,
  shown,
  arrange = asTheyAre,
  opensEmpty = false,
  icon,
  className,
}: FoodSearchFieldProps) {
  const input = useRef<HTMLInputElement>(null)
  const list = useRef<HTMLDivElement>(null)
  const listId = useId()
  const [isOpen, setIsOpen] = useState(false)
  const [highlighted, setHighlighted] = useState(0)
  // Being open is not enough: unless `opensEmpty` is set, a text of nothing but spaces counts as
  // empty and shows no list. The search, the keys and the ARIA attributes all go by this value,
  // not by `isOpen`.
  const isListed = isOpen && (opensEmpty || text.trim() !== '')
  const { foods: found, isSearching } = useFoodSuggestions({ text, isOpen: isListed, limit, knownFoods })
  const foods = arrange(found).slice(0, shown)
  // Waits for the search to end, so that a name is not offered as new while matches may still
  // arrive.
  const canCreate = Boolean(onCreate) && !isSearching && foods.length === 0 && text.trim() !== ''
  useHighlightedIntoView(list, highlighted, isListed)

  // Typing, focusing, clicking and the arrow keys all open the list here. The highlight goes back
  // to the first row each time, since a row number from an earlier text would point at another
  // food.
  function open() {
    setIsOpen(true)
    setHighlighted(0)
  }

  function pick(food: BuilderFood) {
    setIsOpen(false)
    onPick(food)
  }

  // The name is trimmed as it is on the button: "  Oat bar " creates "Oat bar".
  function create() {
    setIsOpen(false)
    onCreate?.(text.trim())
  }

  function handleKeyDown(event: KeyboardEvent) {
    // Enter also ends a word that an input method is still composing.
    if (event.nativeEvent.isComposing) return
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      event.preventDefault()
      // On a closed list the first arrow press only opens it, with the first row highlighted.
      if (!isListed) return open()
      const step = event.key === 'ArrowDown' ? 1 : -1
      // Stops at both ends instead of wrapping. With 10 foods, down from row 9 gives min(9, 10) =
      // 9. With none, min(-1, 1) is -1, and the outer `max` lifts it to 0.
      setHighlighted((row) => Math.max(0, Math.min(foods.length - 1, row + step)))
    } else if (event.key === 'Enter') {
      // Held back even when the list is closed, so that Enter does not submit a form around the
      // field.
      event.preventDefault()
      // Undefined when nothing was found; Enter then creates the food, if that is on offer.
      const food = foods[highlighted]
      if (isListed && food) pick(food)
      else if (isListed && canCreate) create()
    } else if (event.key === 'Escape' && isListed) {
      // The first Escape closes only the list and is kept from handlers higher in the tree. With
      // the list closed it passes through to them.
      event.stopPropagation()
      setIsOpen(false)
    } else if (event.key === 'Tab') setIsOpen(false)
  }

  // The popover would normally take the focus on opening and return it on closing; both are
  // prevented, and `aria-activedescendant` names the highlighted row to assistive technology
  // instead. A press on the input counts as outside the popover, so it is exempted there.
  return (
    <div className={cn('relative min-w-0', className)}>
      {icon}
      <OverflowTooltip text={text}>
        <Input
          ref={input}
          role="combobox"
          aria-label={label}
          aria-expanded={isListed}
          aria-controls={isListed ? listId : undefined}
          aria-autocomplete="list"
          aria-activedescendant={isListed && foods.length > 0 ? `${listId}-${highlighted}` : undefined}
          data-takes-escape={isListed}
          autoComplete="off"
          autoCorrect="off"
          spellCheck={false}
          placeholder={placeholder}
          value={text}
          onChange={(event) => {
            onTextChange(event.target.value)
            open()
          }}
          onFocus={(event) => {
            selectText(event)
            open()
            scrollIntoViewOnPhone(event.target)
          }}
          onClick={() => !isListed && open()}
          onBlur={() => {
            setIsOpen(false)
            onLeave?.()
          }}
          onKeyDown={handleKeyDown}
          className={cn('h-8 text-ellipsis px-2 text-dense', icon !== undefined && 'pl-8')}
        />
      </OverflowTooltip>
      {isListed && (
        <Popover open onOpenChange={setIsOpen}>
          <PopoverAnchor virtualRef={input as RefObject<HTMLInputElement>} />
          <PopoverContent
            ref={list}
            id={listId}
            role="listbox"
            aria-label={label}
            align="start"
            sideOffset={4}
            className="max-h-[min(14rem,var(--radix-popover-content-available-height))] w-(--radix-popper-anchor-width) min-w-60 p-1"
            onOpenAutoFocus={(event) => event.preventDefault()}
            onCloseAutoFocus={(event) => event.preventDefault()}
            onInteractOutside={(event) => input.current?.contains(event.target as Node) && event.preventDefault()}
            // A press must not take the cursor out of the field.
            onMouseDown={(event) => event.preventDefault()}
          >
            {foods.map((food, row) => (
              <SuggestionRow
                key={food.id}
                id={`${listId}-${row}`}
                isHighlighted={row === highlighted}
                onPointerMove={() => row !== highlighted && setHighlighted(row)}
                onClick={() => pick(food)}
              >
                {food.isGeneric && (
                  <span
                    title="Platform food"
                    className="flex size-4 shrink-0 items-center justify-center rounded-[4px] bg-info/11 font-semibold text-info text-micro"
                  >
                    G
                  </span>
                )}
                <span className="wrap-anywhere min-w-0">{food.name}</span>
              </SuggestionRow>
            ))}
            {canCreate && (
              <SuggestionRow id={`${listId}-0`} isHighlighted onClick={create}>
                + Create "{text.trim()}"
              </SuggestionRow>
            )}
            {foods.length === 0 && !canCreate && (
              <p className="px-2 py-3 text-center text-dense text-muted-foreground">
                {isSearching ? 'Searching…' : text.trim() ? 'No matching foods' : 'Type to search foods'}
              </p>
            )}
          </PopoverContent>
        </Popover>
      )}
    </div>
  )
}

/**
 * Its `id` must follow the pattern that the input's `aria-activedescendant` builds from the row
 * number. The row for creating a food passes no `onPointerMove`, as it is always highlighted.
 */
function SuggestionRow({
  isHighlighted,
  children,
  ...row
}: {
  id: string
  isHighlighted: boolean
  onPointerMove?: () => void
  onClick: () => void
  children: ReactNode
}) {
  return (
    <div
      role="option"
      tabIndex={-1}
      aria-selected={isHighlighted}
      className={cn(
        'flex min-h-8 cursor-default select-none items-center gap-2 rounded-[6px] px-2 py-1 text-dense touch:min-h-11',
        isHighlighted && 'bg-accent',
      )}
      {...row}
    >
      {children}
    </div>
  )
}
