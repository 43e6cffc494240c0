/*
 * Draws tags as small chips with a coloured dot and a name, and folds those that do not fit into
 * one last chip with their number. The names behind that number are in its tooltip.
 */
import { TagDot } from '@/components/ui/tags/TagDot'
import { cn } from '@/lib/base/classes'
import type { Tag } from '@/lib/tags/records'

const CHIP_CLASS =
  'inline-flex h-4.5 max-w-full items-center gap-1 rounded-full border border-border bg-muted/50 px-1.5 text-caption text-muted-foreground leading-none'

const TagChip = ({ tag }: { tag: Pick<Tag, 'name' | 'color'> }) => (
  <span title={tag.name} className={CHIP_CLASS}>
    <TagDot color={tag.color} size={6} />
    <span className="truncate py-0.5">{tag.name}</span>
  </span>
)

interface TagChipsProps {
  tags: readonly Pick<Tag, 'id' | 'name' | 'color'>[] | undefined
  /** How many chips there is room for, the "+2" included. */
  most: number
  className?: string
}

/** The first tags and a count of the rest. */
export function TagChips({ tags = [], most, className }: TagChipsProps) {
  if (tags.length === 0) return null
  // The count takes up one of the places. Five tags with `most` 3 show two chips and "+3"; exactly
  // three tags are all shown, with no count.
  const shown = tags.length > most ? tags.slice(0, most - 1) : tags
  const rest = tags.slice(shown.length).map((tag) => tag.name)
  return (
    <span className={cn('flex max-w-full flex-wrap gap-1', className)}>
      {shown.map((tag) => (
        <TagChip key={tag.id} tag={tag} />
      ))}
      {rest.length > 0 && (
        <span title={rest.join(', ')} className={CHIP_CLASS}>
          +{rest.length}
        </span>
      )}
    </span>
  )
}
