import type { ReactNode } from 'react'
import { Input } from '@/components/ui/Input'
import { SearchField } from '@/components/ui/SearchField'
import { ChoiceSelect } from '@/components/ui/Select'
import { useSearchText } from '@/hooks/useSearchText'

/** The row of controls above a list. */
export const Filters = ({ children }: { children: ReactNode }) => (
  <div className="mb-4 flex flex-wrap items-center gap-2">{children}</div>
)

interface FilterProps {
  value: string
  onChange: (value: string) => void
}

/** A search that also stands in the URL: it gets there after a pause, not with every key. */
export function SearchFilter({ value, onChange, placeholder }: FilterProps & { placeholder: string }) {
  const [text, setText] = useSearchText(value, onChange)
  return (
    <SearchField
      className="w-80 max-w-full phone:w-full"
      value={text}
      onChange={setText}
      placeholder={placeholder}
      aria-label={placeholder}
    />
  )
}

const ALL = 'all'

interface ChoiceFilterProps extends FilterProps {
  label: string
  /** What no choice reads. */
  all: string
  options: readonly { value: string; label: string }[]
}

export const ChoiceFilter = ({ value, onChange, label, all, options }: ChoiceFilterProps) => (
  <ChoiceSelect
    aria-label={label}
    className="w-44 phone:w-full"
    value={value || ALL}
    options={[{ value: ALL, label: all }, ...options]}
    onChange={(next) => onChange(next === ALL ? '' : next)}
  />
)

interface DayFiltersProps {
  from: string
  to: string
  onChange: (days: { from?: string; to?: string }) => void
}

/** Both days belong to the range. */
export const DayFilters = ({ from, to, onChange }: DayFiltersProps) => (
  <div className="flex min-w-0 items-center gap-2 text-muted-foreground text-sm phone:w-full">
    <Input
      type="date"
      aria-label="From"
      className="w-36 phone:flex-1"
      value={from}
      max={to || undefined}
      onChange={(event) => onChange({ from: event.target.value })}
    />
    to
    <Input
      type="date"
      aria-label="To"
      className="w-36 phone:flex-1"
      value={to}
      min={from || undefined}
      onChange={(event) => onChange({ to: event.target.value })}
    />
  </div>
)

/** "internal" beside the name of one of the operator's own accounts. */
export const InternalTag = () => (
  <span className="ml-1.5 text-micro text-muted-foreground uppercase tracking-wider">internal</span>
)
