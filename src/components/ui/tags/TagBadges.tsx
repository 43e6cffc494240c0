/*
 * Draws outlined badges that take a fill from onTagColor when the tag has a colour, and sums up
 * the rest in one "+n" badge.
 */
import { cn } from '@/lib/base/classes'
import { Badge } from '../Badge'
import { onTagColor } from './TagDot'

/**
 * Five tags give three badges and "+2"; exactly three give no "+" badge.
 */
const SHOWN_TAGS = 3

interface TagBadgesProps {
  tags: readonly { id: string; name: string; color?: string | null }[]
  className?: string
}

/** The first tags of a record in their colours, and how many more there are. */
export function TagBadges({ tags, className }: TagBadgesProps) {
  // Not even the wrapper is drawn, so a className with margins leaves no gap.
  if (tags.length === 0) return null
  return (
    <div className={cn('flex flex-wrap gap-1', className)}>
      {tags.slice(0, SHOWN_TAGS).map(({ id, name, color }) => {
        // A null or empty colour must not reach onTagColor, whose own fallback is a solid fill;
        // here the badge stays a plain outline.
        const fill = color ? onTagColor(color) : undefined
        return (
          <Badge
            key={id}
            variant="outline"
            className={cn('h-5 max-w-full px-1.5 text-caption', fill?.className)}
            style={fill?.style}
          >
            <span className="truncate">{name}</span>
          </Badge>
        )
      })}
      {tags.length > SHOWN_TAGS && <Badge className="h-5 px-1.5 text-caption">+{tags.length - SHOWN_TAGS}</Badge>}
    </div>
  )
}
