import { TagDot } from '@/components/ui/TagDot'
import { cn } from '@/lib/base/classes'
import type { Tag } from '@/lib/tags/records'

export function TagChip({ tag, className }: { tag: Pick<Tag, 'name' | 'color'>; className?: string }) {
  return (
    <span
      title={tag.name}
      className={cn(
        'inline-flex h-4.5 max-w-36 shrink-0 items-center gap-1 rounded-full border border-border bg-muted/50 px-1.5 text-caption text-muted-foreground leading-none',
        className,
      )}
    >
      <TagDot color={tag.color} size={6} />
      <span className="truncate py-0.5">{tag.name}</span>
    </span>
  )
}
