import { ChevronDown } from 'lucide-react'
import { type ReactNode, useMemo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { useTaxonomyLabels } from '@/hooks/exercises/useTaxonomyLabels'
import { cn } from '@/lib/base/classes'
import {
  ACTIVE_FILTER_CHIP_DIMENSIONS,
  countActiveFilters,
  EMPTY_EXERCISE_FILTERS,
  type ExerciseFilters,
  exerciseFilterOptions,
  SOURCE_FILTER_OPTIONS,
  toggleFilterValue,
} from '@/lib/exercises/filters'
import type { MergedExercise } from '@/lib/exercises/records'
import { UNCATEGORIZED_GROUP } from '@/lib/exercises/taxonomy'
import { tagFill } from '@/lib/tags/colors'
import type { Tag } from '@/lib/tags/records'
import { PlatformMark } from './PlatformMark'

export interface ExerciseFilterPanelProps {
  /** The library that the choices are drawn from. */
  exercises: MergedExercise[]
  filters: ExerciseFilters
  onChange: (filters: ExerciseFilters) => void
  /** The organisation's exercise tags. */
  tags?: Pick<Tag, 'id' | 'name' | 'color'>[]
  showSource?: boolean
  /** Off where the place around it has a title and a way to clear already. */
  showHeading?: boolean
  className?: string
}

export function ExerciseFilterPanel({
  exercises,
  filters,
  onChange,
  tags = [],
  showSource = true,
  showHeading = true,
  className,
}: ExerciseFilterPanelProps) {
  const { dimensionLabel, groupLabel, optionLabel } = useTaxonomyLabels()
  const options = useMemo(() => exerciseFilterOptions(exercises), [exercises])

  return (
    <div className={className}>
      {showHeading && (
        <div className="flex h-8 items-center justify-between">
          <h3 className="font-semibold text-[13.5px]">Filters</h3>
          {countActiveFilters(filters) > 0 && (
            <Button variant="ghost" size="sm" onClick={() => onChange({ ...EMPTY_EXERCISE_FILTERS })}>
              Clear all
            </Button>
          )}
        </div>
      )}

      {ACTIVE_FILTER_CHIP_DIMENSIONS.map(({ dimension, field }) => (
        <PanelSection
          key={dimension}
          testId={`filter-section-${dimension}`}
          title={dimensionLabel(dimension)}
          badge={filters[field].length || null}
        >
          {options[dimension].map((group) => (
            <div
              key={group.key}
              className={cn('mt-1', group.key === UNCATEGORIZED_GROUP && 'border-border border-t pt-1')}
            >
              <GroupHeading>{groupLabel(dimension, group.key)}</GroupHeading>
              <div className="grid grid-cols-2 gap-x-3">
                {group.options.map((option) => (
                  <TickRow
                    key={option.value}
                    testId={`filter-option-${dimension}-${option.value}`}
                    checked={filters[field].includes(option.value)}
                    onToggle={() => onChange(toggleFilterValue(filters, field, option.value))}
                  >
                    {optionLabel(dimension, option)}
                  </TickRow>
                ))}
              </div>
            </div>
          ))}
        </PanelSection>
      ))}

      {showSource && (
        <PanelSection
          testId="filter-section-source"
          title={dimensionLabel('source')}
          badge={filters.source === 'all' ? null : filters.source === 'platform' ? 'Platform' : 'Custom'}
        >
          {SOURCE_FILTER_OPTIONS.map(({ value, label }) => (
            <TickRow
              key={value}
              testId={`filter-option-source-${value}`}
              checked={filters.source === value}
              onToggle={() => onChange({ ...filters, source: filters.source === value ? 'all' : value })}
            >
              {label}
              {value === 'platform' && <PlatformMark className="ml-1.5 inline align-[-2px]" />}
            </TickRow>
          ))}
        </PanelSection>
      )}

      <PanelSection testId="filter-section-tags" title={dimensionLabel('tags')} badge={filters.tagIds.length || null}>
        {tags.length === 0 ? (
          <p className="py-2 text-muted-foreground text-xs">No tags available</p>
        ) : (
          <div className="flex flex-wrap gap-1.5 py-1 phone:gap-2.5">
            {tags.map((tag) => {
              const isSelected = filters.tagIds.includes(tag.id)
              const fill = isSelected ? tagFill(tag.color) : undefined
              return (
                <button
                  key={tag.id}
                  type="button"
                  aria-pressed={isSelected}
                  onClick={() => onChange(toggleFilterValue(filters, 'tagIds', tag.id))}
                  className="rounded-full"
                >
                  <Badge
                    variant={isSelected ? 'neutral' : 'outline'}
                    className={cn('phone:h-9 phone:px-3.5 phone:text-sm', fill?.className)}
                    style={fill?.style}
                  >
                    {tag.name}
                  </Badge>
                </button>
              )
            })}
          </div>
        )}
      </PanelSection>
    </div>
  )
}

function PanelSection({
  title,
  badge,
  testId,
  children,
}: {
  title: string
  badge: ReactNode
  testId: string
  children: ReactNode
}) {
  return (
    <Collapsible data-testid={testId} className="border-border border-b last:border-0">
      <CollapsibleTrigger className="group flex h-10 w-full items-center gap-2 text-left font-medium text-[13px] phone:h-12 phone:text-[15px]">
        {title}
        {badge !== null && <Badge variant="secondary">{badge}</Badge>}
        <ChevronDown className="ml-auto size-4 text-muted-foreground transition-transform duration-150 group-data-[state=open]:rotate-180" />
      </CollapsibleTrigger>
      <CollapsibleContent>
        <div className="pb-3">{children}</div>
      </CollapsibleContent>
    </Collapsible>
  )
}

const GroupHeading = ({ children }: { children: ReactNode }) =>
  children && <h4 className="pt-1 pb-0.5 text-[11.5px] text-muted-foreground">{children}</h4>

function TickRow({
  checked,
  onToggle,
  testId,
  children,
}: {
  checked: boolean
  onToggle: () => void
  testId: string
  children: ReactNode
}) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the check box inside
    <label className="flex min-h-7 cursor-pointer items-center gap-2 text-[13px] phone:min-h-11 phone:text-[15px]">
      <Checkbox data-testid={testId} checked={checked} onCheckedChange={onToggle} />
      <span className="min-w-0 leading-tight">{children}</span>
    </label>
  )
}
