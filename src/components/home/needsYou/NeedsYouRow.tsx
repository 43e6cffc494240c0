/*
 * Draws one entry as a single wide button with avatar, name, reason and the days since. The
 * `category` prop narrows both the reason and the days to that category, and `stacked` chooses
 * between one line and two. It has no actions besides opening.
 */
import { ChevronRight } from 'lucide-react'
import { Avatar } from '@/components/ui/Avatar'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import {
  allReasonsText,
  categoryReasonText,
  formatSinceDays,
  type NeedsYouCategory,
  type NeedsYouEntry,
  sinceDaysOf,
} from '@/lib/home/needsYou'
import { BoldText, CategoryChip } from './ReasonText'

interface NeedsYouRowProps {
  item: NeedsYouEntry
  /** The category that the list shows, when it shows one. */
  category: NeedsYouCategory | null
  /** Name and reason one above the other. */
  stacked: boolean
  /**
   * Runs for a click anywhere in the row, so nothing inside it may be a button or link of its own.
   */
  onOpen: () => void
}

/**
 * Without a category the row also shows the chips, but only beside the name and from the `sm`
 * width up. With one they would repeat what the list already says.
 */
export function NeedsYouRow({ item, category, stacked, onOpen }: NeedsYouRowProps) {
  // The days at the end of the row are taken with the same `category`, so reason and age speak of
  // the same thing. Change both together.
  const reason = category ? categoryReasonText(item, category) : allReasonsText(item)
  return (
    <button
      type="button"
      onClick={onOpen}
      className="group flex min-h-11 w-full items-center gap-3 rounded-control px-2 py-1.5 text-left transition-colors duration-150 hover:bg-accent/60 focus-visible:-outline-offset-2"
    >
      <Avatar
        size="sm"
        src={item.avatar_url}
        name={item.client_name}
        initials={initialsOf(item.client_name, '?')}
        className={cn(stacked && 'self-start')}
      />
      <span className={cn('min-w-0 flex-1', !stacked && 'sm:flex sm:items-center sm:gap-2.5')}>
        <span className={cn('wrap-anywhere block font-medium text-dense', !stacked && 'shrink-0 sm:max-w-[40%]')}>
          {item.client_name}
        </span>
        {!stacked && !category && (
          <span className="hidden shrink-0 gap-1 sm:flex">
            {item.categories.map((key) => (
              <CategoryChip key={key} category={key} />
            ))}
          </span>
        )}
        <span
          className={cn(
            'block min-w-0 text-dense text-muted-foreground leading-4.5',
            // A finger gets no tooltip: on a phone it wraps.
            !stacked && 'sm:truncate',
          )}
        >
          <BoldText text={reason} />
        </span>
      </span>
      <span className="shrink-0 text-muted-foreground text-xs tabular-nums">
        {formatSinceDays(sinceDaysOf(item, category))}
      </span>
      <ChevronRight className="size-4 shrink-0 text-muted-foreground transition-transform duration-150 group-hover:translate-x-0.5" />
    </button>
  )
}
