/*
 * Turns the filters in force into removable chips, each carrying the complete filters that remain
 * once it is taken away. The chips for taxonomy values come first, then the source, then the tags.
 */
import type { Tag } from '@/lib/tags/records'
import { ACTIVE_FILTER_CHIP_DIMENSIONS, type ExerciseFilters, toggleFilterValue } from './filters'
import { taxonomyLabel } from './taxonomyLabels'

export interface ExerciseFilterChip {
  key: string
  label: string
  /** Colour of a tag. */
  color?: string | null
  /** The filters without this one. */
  without: ExerciseFilters
}

const SOURCE_LABELS = { platform: 'Platform only', custom: 'Custom only' }

/** The filters in force, one by one, as chips that take them away. */
export function exerciseFilterChips(
  filters: ExerciseFilters,
  tags: Pick<Tag, 'id' | 'name' | 'color'>[],
): ExerciseFilterChip[] {
  // A value shown here is chosen, so toggling it can only remove it. The dimension in the key
  // keeps equal values of two dimensions apart.
  const chips: ExerciseFilterChip[] = ACTIVE_FILTER_CHIP_DIMENSIONS.flatMap(({ dimension, field }) =>
    filters[field].map((value) => ({
      key: `${dimension}/${value}`,
      label: taxonomyLabel(dimension, value),
      without: toggleFilterValue(filters, field, value),
    })),
  )
  if (filters.source !== 'all') {
    chips.push({ key: 'source', label: SOURCE_LABELS[filters.source], without: { ...filters, source: 'all' } })
  }
  for (const { id, name, color } of tags) {
    // Chips follow the order of `tags`; a chosen id that isn't among them gets no chip.
    if (!filters.tagIds.includes(id)) continue
    chips.push({ key: `tag/${id}`, label: name, color, without: toggleFilterValue(filters, 'tagIds', id) })
  }
  return chips
}
