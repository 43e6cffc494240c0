/*
 * Draws a tag's color dot and name in a pill of limited width.
 */
import { TagDot } from '@/components/ui/TagDot'
import { cn } from '@/lib/base/classes'
import type { Tag } from '@/lib/tags/records'

/** A tag as a small pill. */
export function TagChip({ tag, className }: { tag: Pick<Tag, 'name' | 'color'>; className?: string }) {
  // A long name is cut off with an ellipsis; the title attribute still gives it in full on hover.
  return (
    <span
      title={tag.name}
      className={cn(
        'inline-flex max-w-36 items-center gap-1.5 rounded-full border border-border bg-muted/50 px-2 py-0.5 text-[11px] text-muted-foreground',
        className,
      )}
    >
      <TagDot color={tag.color} size={6} />
      <span className="truncate">{tag.name}</span>
    </span>
  )
}
