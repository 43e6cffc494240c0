/*
 * Renders a search box whose text lives with the caller: typing sends the whole new text through
 * `onChange`, and the clear button sends an empty string the same way. Calls go out at once on
 * each change, so a caller with a costly search has to delay it itself.
 */
import { Search, X } from 'lucide-react'
import { cn } from '@/lib/base/classes'

export interface MobileSearchFieldProps {
  value: string
  onChange: (text: string) => void
  placeholder?: string
  /** For screen readers, where the placeholder won't do. */
  label?: string
  testId?: string
  /**
   * Goes on the box around the field, not on the input.
   */
  className?: string
}

export function MobileSearchField({
  value,
  onChange,
  placeholder = 'Search...',
  label = placeholder,
  testId,
  className,
}: MobileSearchFieldProps) {
  // The browser's own cancel mark is hidden because the field draws one. `type="search"` matters
  // beyond looks: `keepInSheet` scrolls such a field to the top, leaving room for the results.
  return (
    <div className={cn('relative', className)}>
      <Search
        aria-hidden="true"
        className="pointer-events-none absolute top-1/2 left-3.5 size-4.5 -translate-y-1/2 text-muted-foreground"
      />
      <input
        type="search"
        value={value}
        onChange={(event) => onChange(event.target.value)}
        placeholder={placeholder}
        aria-label={label}
        data-testid={testId}
        enterKeyHint="search"
        autoComplete="off"
        autoCorrect="off"
        spellCheck={false}
        className="h-11 w-full appearance-none rounded-card border border-border bg-card pr-11 pl-10.5 text-base outline-none transition-[border-color,box-shadow] placeholder:text-muted-foreground focus-visible:border-field-focus focus-visible:ring-3 focus-visible:ring-field-halo [&::-webkit-search-cancel-button]:hidden [&::-webkit-search-decoration]:hidden"
      />
      {value !== '' && (
        <button
          type="button"
          aria-label="Clear search"
          onClick={() => onChange('')}
          className="absolute top-0 right-0 flex size-11 items-center justify-center text-muted-foreground"
        >
          <X className="size-4.5" />
        </button>
      )}
    </div>
  )
}
