import { X } from 'lucide-react'
import { memo, useMemo } from 'react'
import { Button } from '@/components/ui/Button'
import { SearchField } from '@/components/ui/SearchField'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import { TagDot } from '@/components/ui/tags/TagDot'
import { type ViewMode, ViewToggle } from '@/components/ui/ViewToggle'
import type { ChoiceFilter, useClientFilters } from '@/hooks/home/clients/useClientFilters'
import { cn } from '@/lib/base/classes'
import { ALL, CHECK_IN_DAY_OPTIONS, CLIENT_STATUS_OPTIONS, HEALTH_FILTER_OPTIONS } from '@/lib/home/clients/list'
import type { Tag } from '@/lib/tags/records'

export const CLIENT_SEARCH_PLACEHOLDER = 'Search name, email or phone...'

interface FilterChoice {
  key: ChoiceFilter
  label: string
  options: { value: string; label: string; tag?: Tag }[]
}

/** The filters that choose one of a list, in the order of the desk. Tags only when there are any. */
export const clientFilterChoices = (tags: Tag[]): FilterChoice[] => [
  { key: 'status', label: 'Status', options: CLIENT_STATUS_OPTIONS },
  { key: 'day', label: 'Check-in Day', options: CHECK_IN_DAY_OPTIONS },
  { key: 'health', label: 'Health', options: HEALTH_FILTER_OPTIONS },
  ...(tags.length > 0 ? [{ key: 'tag' as const, label: 'Tag', options: tagOptions(tags) }] : []),
]

const tagOptions = (tags: Tag[]) => [
  { value: ALL, label: 'All Tags' },
  ...tags.map((tag) => ({ value: tag.id, label: tag.name, tag })),
]

export interface ClientsFilterProps {
  state: ReturnType<typeof useClientFilters>
  tags: Tag[]
  viewMode: ViewMode
  onViewModeChange: (mode: ViewMode) => void
}

export function ClientsFilterBar({ state, tags, viewMode, onViewModeChange }: ClientsFilterProps) {
  const { filters, isFiltered, setSearch, setChoice, clear } = state
  const choices = useMemo(() => clientFilterChoices(tags), [tags])
  return (
    // Where one row would be too narrow with a filter set, the lists have a row of their own: nothing moves then.
    <div className="@container">
      <div className="flex flex-wrap items-center gap-2">
        <SearchField
          className="w-68 @max-[60rem]:order-first @max-[60rem]:w-[calc(100%-5rem)] @min-[66rem]:w-72"
          value={filters.search}
          onChange={setSearch}
          placeholder={CLIENT_SEARCH_PLACEHOLDER}
          aria-label="Search clients"
        />
        {choices.map((choice) => (
          <ChoiceSelect key={choice.key} choice={choice} value={filters[choice.key]} onChoose={setChoice} />
        ))}
        {isFiltered && (
          <Button variant="ghost" size="sm" onClick={clear}>
            <X /> Clear all filters
          </Button>
        )}
        <div className="ml-auto @max-[60rem]:order-first">
          <ViewToggle viewMode={viewMode} onViewModeChange={onViewModeChange} listLabel="Table view" />
        </div>
      </div>
    </div>
  )
}

interface ChoiceSelectProps {
  choice: FilterChoice
  value: string
  onChoose: ClientsFilterProps['state']['setChoice']
}

/** A closed list still renders all its options: typing in the search field beside it must not wait for that. */
const ChoiceSelect = memo(function ChoiceSelect({
  choice: { key, label, options },
  value,
  onChoose,
}: ChoiceSelectProps) {
  // A linked list can name a tag that is gone, or another coach's: then the filter shows its name.
  const isKnown = options.some((option) => option.value === value)
  return (
    <Select value={isKnown ? value : ''} onValueChange={(value) => onChoose(key, value)}>
      <SelectTrigger
        aria-label={label}
        className={cn(
          'w-auto min-w-24 max-w-48 font-medium text-dense @min-[66rem]:min-w-32',
          value !== ALL && 'border-primary/40 bg-primary/5',
        )}
      >
        <SelectValue placeholder={label} />
      </SelectTrigger>
      <SelectContent>
        {options.map((option) => (
          <SelectItem key={option.value} value={option.value}>
            <span className="flex items-center gap-2">
              {option.tag && <TagDot color={option.tag.color} />}
              {option.label}
            </span>
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
})
