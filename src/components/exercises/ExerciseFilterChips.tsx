/*
 * Shows the active filters as removable chips. It keeps no state: the chips are worked out from
 * `filters` and `tags` at each render, and a click hands the parent the filters to use next.
 */
import { X } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { onTagColor } from '@/components/ui/tags/TagDot'
import { cn } from '@/lib/base/classes'
import { exerciseFilterChips } from '@/lib/exercises/filterChips'
import type { ExerciseFilters } from '@/lib/exercises/filters'
import type { Tag } from '@/lib/tags/records'

/** The filters in force, each to be taken away by a click. Nothing while there are none. */
export function ExerciseFilterChips({
  filters,
  onChange,
  tags,
  className,
}: {
  filters: ExerciseFilters
  /**
   * Receives the complete filters, not a patch: each chip carries in `without` what remains once
   * it is gone.
   */
  onChange: (filters: ExerciseFilters) => void
  tags: Pick<Tag, 'id' | 'name' | 'color'>[]
  className?: string
}) {
  const chips = exerciseFilterChips(filters, tags)
  if (chips.length === 0) return null
  return (
    <div className={cn('flex flex-wrap gap-1.5', className)}>
      {chips.map(({ key, label, color, without }) => {
        // Tells undefined from other values: without a colour the badge keeps its default look,
        // while a null would still go to `onTagColor`.
        const fill = color === undefined ? undefined : onTagColor(color)
        return (
          <button
            key={key}
            data-item
            type="button"
            aria-label={`Remove filter ${label}`}
            onClick={() => onChange(without)}
            className="finger-margin relative rounded-full"
          >
            <Badge className={cn('touch:h-9 touch:px-3 phone:text-sm', fill?.className)} style={fill?.style}>
              {label}
              <X />
            </Badge>
          </button>
        )
      })}
    </div>
  )
}
