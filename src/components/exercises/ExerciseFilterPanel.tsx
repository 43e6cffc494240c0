/*
 * Lets the user set the exercise filters by category, source and tag. The panel is controlled: it
 * reads `filters`, and each click passes a complete new filters object to `onChange`, so nothing
 * appears ticked until the parent hands that object back. The choices come from the exercises
 * given, while tags arrive separately.
 */
import { type ReactNode, useMemo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ChoiceGroup } from '@/components/ui/ChoiceGroup'
import { TickRow } from '@/components/ui/TickRow'
import { onTagColor } from '@/components/ui/tags/TagDot'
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
import type { Tag } from '@/lib/tags/records'
import { PlatformMark } from './PlatformMark'

/**
 * The same panel serves a popover with its own heading and a sheet that brings its own, hence the
 * switches for parts of it.
 */
export interface ExerciseFilterPanelProps {
  /** The library that the choices are drawn from. */
  exercises: MergedExercise[]
  filters: ExerciseFilters
  /**
   * Must replace the whole filters object. "Clear all" sends a shallow copy of the empty filters,
   * whose lists are still those of the shared constant, so receivers must not change them in
   * place.
   */
  onChange: (filters: ExerciseFilters) => void
  /** The organisation's exercise tags. */
  tags?: Pick<Tag, 'id' | 'name' | 'color'>[]
  /**
   * Hides the section and nothing more: a source already set in `filters` stays there.
   */
  showSource?: boolean
  /** Off where the place around it has a title and a way to clear already. */
  showHeading?: boolean
  className?: string
}

/**
 * Sections with several choices show how many are ticked, and `|| null` drops the badge at 0.
 * Source holds a single value instead: with "platform" set, clicking Platform again goes back to
 * "all", while clicking Custom replaces it.
 */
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
  // Depends on the exercises alone. Ticking a filter therefore doesn't rebuild the choices, and
  // options don't vanish while the user narrows the list, provided the parent passes the
  // unfiltered library.
  const options = useMemo(() => exerciseFilterOptions(exercises), [exercises])

  return (
    <div className={className}>
      {showHeading && (
        <div className="flex h-8 items-center justify-between">
          <h3 className="font-semibold text-heading">Filters</h3>
          {countActiveFilters(filters) > 0 && (
            <Button variant="ghost" size="sm" onClick={() => onChange({ ...EMPTY_EXERCISE_FILTERS })}>
              Clear all
            </Button>
          )}
        </div>
      )}

      {ACTIVE_FILTER_CHIP_DIMENSIONS.map(({ dimension, field }) => (
        <ChoiceGroup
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
        </ChoiceGroup>
      ))}

      {showSource && (
        <ChoiceGroup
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
        </ChoiceGroup>
      )}

      <ChoiceGroup testId="filter-section-tags" title={dimensionLabel('tags')} badge={filters.tagIds.length || null}>
        {tags.length === 0 ? (
          <p className="py-2 text-muted-foreground text-xs">No tags available</p>
        ) : (
          <div className="flex flex-wrap gap-1.5 py-1 phone:gap-2.5">
            {tags.map((tag) => {
              // Tags are matched by id, so renaming or recolouring one leaves the selection
              // intact.
              const isSelected = filters.tagIds.includes(tag.id)
              // The tag's colour is used just while it is selected; otherwise the badge is a plain
              // outline, which makes the chosen ones stand out.
              const fill = isSelected ? onTagColor(tag.color) : undefined
              return (
                <button
                  key={tag.id}
                  type="button"
                  aria-pressed={isSelected}
                  onClick={() => onChange(toggleFilterValue(filters, 'tagIds', tag.id))}
                  className="finger-margin relative rounded-full"
                >
                  <Badge
                    variant={isSelected ? 'neutral' : 'outline'}
                    className={cn('touch:h-9 touch:px-3.5 phone:text-sm', fill?.className)}
                    style={fill?.style}
                  >
                    {tag.name}
                  </Badge>
                </button>
              )
            })}
          </div>
        )}
      </ChoiceGroup>
    </div>
  )
}

/**
 * An empty label leaves out the heading, so a group without a name shows its options directly.
 */
const GroupHeading = ({ children }: { children: ReactNode }) =>
  children && <h4 className="pt-1 pb-0.5 text-caption text-muted-foreground">{children}</h4>
