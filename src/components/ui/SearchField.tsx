/*
 * A search input with a magnifier laid over its left end. The parent holds the text: `value`
 * reaches the input through the spread props, and each edit comes back as a plain string rather
 * than an event.
 */
import { Search } from 'lucide-react'
import type { ComponentProps } from 'react'
import { cn } from '@/lib/base/classes'
import { Input } from './Input'

interface SearchFieldProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  value: string
  onChange: (text: string) => void
}

/** The search of a list on the desk; phones have `MobileSearchField`. `className` goes to the whole field. */
export function SearchField({ onChange, placeholder = 'Search...', className, ...props }: SearchFieldProps) {
  // The label is the placeholder up to its first three dots: "Search clients..." is read out as
  // "Search clients". The props are spread last, so an `aria-label` from the caller wins.
  return (
    <div className={cn('relative h-fit min-w-0', className)}>
      <Search
        aria-hidden
        className="pointer-events-none absolute top-1/2 left-3 size-4 -translate-y-1/2 text-muted-foreground"
      />
      <Input
        type="search"
        onChange={(event) => onChange(event.target.value)}
        placeholder={placeholder}
        aria-label={placeholder.replace(/\.\.\..*/, '')}
        autoComplete="off"
        className="scroll-mt-3 pl-9"
        {...props}
      />
    </div>
  )
}
