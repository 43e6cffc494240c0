import { Plus } from 'lucide-react'
import { Avatar } from '@/components/ui/Avatar'
import { cn } from '@/lib/base/classes'
import { firstNameOf, initialsOf } from '@/lib/base/names'
import { memberName } from '@/lib/groups/members'
import type { GroupStory } from '@/lib/groups/records'
import { newestByAuthor } from '@/lib/groups/stories'

interface StoriesStripProps {
  /** Nothing while they are unknown. */
  stories: GroupStory[] | undefined
  seenIds: ReadonlySet<string>
  onAdd: () => void
  onView: (story: GroupStory) => void
}

/** One circle for everybody with a story; a coloured ring marks what the coach has not looked at. */
export function StoriesStrip({ stories, seenIds, onAdd, onView }: StoriesStripProps) {
  return (
    <div className="scrollbar-none flex items-start gap-4 overflow-x-auto px-1 py-1">
      <button type="button" onClick={onAdd} className="flex w-16 shrink-0 flex-col items-center gap-1.5">
        <span className="flex size-14 items-center justify-center rounded-full border-2 border-input border-dashed text-muted-foreground">
          <Plus className="size-5" />
        </span>
        <span className="text-caption">Add Story</span>
      </button>
      {newestByAuthor(stories ?? []).map((story) => {
        const name = memberName(story.author?.client)
        const isSeen = seenIds.has(story.id)
        return (
          <button
            key={story.id}
            type="button"
            aria-label={`Story by ${name}${isSeen ? ', seen' : ''}`}
            onClick={() => onView(story)}
            className="flex w-16 shrink-0 flex-col items-center gap-1.5"
          >
            <span
              className={cn('rounded-full p-[2.5px]', isSeen ? 'bg-input' : 'bg-linear-to-tr from-primary to-warning')}
            >
              {/* A dark theme's avatar lets through what lies below it. */}
              <span className="flex rounded-full bg-card p-0.5">
                <Avatar initials={initialsOf(name)} name={name} size="xl" className="size-11" />
              </span>
            </span>
            <span className="w-full truncate text-center text-caption">{firstNameOf(name)}</span>
          </button>
        )
      })}
      {stories?.length === 0 && <p className="self-center text-muted-foreground text-sm">No active stories</p>}
    </div>
  )
}
