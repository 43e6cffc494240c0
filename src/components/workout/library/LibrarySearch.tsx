/*
 * Wraps the shared Input with a magnifier icon and hands the caller plain text instead of a change
 * event; the caller holds the value.
 */
import { Search } from 'lucide-react'
import type { ComponentProps } from 'react'
import { Input } from '@/components/ui/Input'

/** A search box of the library panel. */
export function LibrarySearch({
  value,
  onChange,
  placeholder,
  ...props
}: Omit<ComponentProps<'input'>, 'value' | 'onChange'> & { value: string; onChange: (text: string) => void }) {
  // The label is the placeholder up to its dots: "Search sections..." is read as "Search
  // sections". Other props are spread last, so a className or aria-label from the caller replaces
  // the one set here.
  return (
    <span className="relative min-w-0 flex-1">
      <Search
        className="pointer-events-none absolute top-1/2 left-3 size-4 -translate-y-1/2 text-muted-foreground"
        aria-hidden
      />
      <Input
        value={value}
        onChange={(event) => onChange(event.target.value)}
        placeholder={placeholder}
        aria-label={placeholder?.replace(/\.\.\..*/, '')}
        autoComplete="off"
        className="pl-9 text-[13px]"
        {...props}
      />
    </span>
  )
}
