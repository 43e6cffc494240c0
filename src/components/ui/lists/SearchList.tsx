import { Search } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useId, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { useDebounced } from '@/hooks/useDebounced'
import { cn } from '@/lib/base/classes'
import { Spinner } from '../Spinner'
import { useVirtualRows } from './useVirtualRows'

export interface SearchListProps<Item> {
  /** What the list is, for screen readers. */
  label: string
  search: string
  onSearchChange: (text: string) => void
  placeholder?: string
  /** What a search text finds, sorted. The same function until the list behind it changes. */
  find: (search: string) => readonly Item[]
  getKey: (item: Item) => string
  renderItem: (item: Item) => ReactNode
  onPick: (item: Item) => void
  /** Height of a row in pixels; a guess will do. */
  rowHeight: number
  /** Stands between the search field and the list. */
  header?: (shownCount: number) => ReactNode
  busy?: boolean
  /** Shown in place of an empty list. */
  empty: ReactNode
  className?: string
}

/** A picker's search field over a list of any length: arrow keys choose, Enter picks, only rows in view are rendered. */
export function SearchList<Item>({
  label,
  search,
  onSearchChange,
  placeholder,
  find,
  getKey,
  renderItem,
  onPick,
  rowHeight,
  header,
  busy = false,
  empty,
  className,
}: SearchListProps<Item>) {
  const listId = useId()
  const scrollBox = useRef<HTMLDivElement>(null)
  // The letter typed appears at once, the list follows.
  const answered = useDebounced(search)
  const items = useMemo(() => find(answered), [find, answered])
  const [marked, setMarked] = useState({ items, row: 0 })
  const markedRow = marked.items === items ? marked.row : 0
  const { frameRef, rows, totalHeight, measureRow, scrollToRow } = useVirtualRows<HTMLDivElement, Item>({
    items,
    rowHeight,
    getKey,
  })
  const rowId = (row: number) => `${listId}-${row}`

  // biome-ignore lint/correctness/useExhaustiveDependencies: another list starts from its top
  useLayoutEffect(() => {
    if (scrollBox.current) scrollBox.current.scrollTop = 0
  }, [items])

  function handleKeyDown(event: KeyboardEvent) {
    // Enter also ends a word that an input method is still composing.
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Enter') {
      event.preventDefault()
      // Somebody who types fast is ahead of the list: what counts is what was typed.
      const picked = search === answered ? items[markedRow] : find(search)[0]
      if (picked !== undefined) onPick(picked)
    } else if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      event.preventDefault()
      const row = Math.max(0, Math.min(items.length - 1, markedRow + (event.key === 'ArrowDown' ? 1 : -1)))
      setMarked({ items, row })
      scrollToRow(row)
    }
  }

  return (
    <div className={cn('flex min-h-0 flex-col phone:flex-1', className)}>
      <div className="flex h-11 shrink-0 items-center gap-2.5 border-border border-b px-3 phone:h-12 phone:px-4">
        <Search className="size-4 shrink-0 text-muted-foreground" />
        <input
          type="text"
          role="combobox"
          aria-expanded
          aria-autocomplete="list"
          aria-controls={listId}
          aria-activedescendant={items.length > 0 ? rowId(markedRow) : undefined}
          aria-label={label}
          autoComplete="off"
          autoCorrect="off"
          spellCheck={false}
          value={search}
          placeholder={placeholder}
          onChange={(event) => onSearchChange(event.target.value)}
          onKeyDown={handleKeyDown}
          className="h-full w-full bg-transparent text-sm outline-none placeholder:text-muted-foreground phone:text-base"
        />
      </div>
      {header?.(items.length)}
      <div
        ref={scrollBox}
        className="max-h-75 min-h-0 overflow-y-auto overscroll-contain p-1 phone:max-h-none phone:flex-1 phone:px-2"
      >
        {busy && (
          <div className="flex h-24 items-center justify-center text-muted-foreground">
            <Spinner />
          </div>
        )}
        {!busy && items.length === 0 && (
          <div className="px-4 py-6 text-center text-muted-foreground text-sm">{empty}</div>
        )}
        <div
          ref={frameRef}
          id={listId}
          role="listbox"
          aria-label={label}
          className="relative"
          style={totalHeight === null ? undefined : { height: totalHeight }}
        >
          {!busy &&
            rows.map((row) => (
              // biome-ignore lint/a11y/useKeyWithClickEvents: the search field has the keyboard
              <div
                key={row.key}
                ref={measureRow}
                id={rowId(row.index)}
                data-index={row.index}
                role="option"
                tabIndex={-1}
                aria-selected={row.index === markedRow}
                aria-setsize={items.length}
                aria-posinset={row.index + 1}
                className={cn(
                  'flex cursor-default select-none items-center gap-2.5 rounded-[6px] px-2 py-1.5 outline-none',
                  row.index === markedRow && 'bg-accent',
                )}
                style={row.top === null ? undefined : { position: 'absolute', top: row.top, left: 0, right: 0 }}
                // A click must not take the cursor out of the search field.
                onMouseDown={(event) => event.preventDefault()}
                onPointerMove={() => row.index !== markedRow && setMarked({ items, row: row.index })}
                onClick={() => onPick(row.item)}
              >
                {renderItem(row.item)}
              </div>
            ))}
        </div>
      </div>
    </div>
  )
}
