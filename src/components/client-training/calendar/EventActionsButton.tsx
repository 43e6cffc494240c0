/*
 * Draws a three-dot button that opens a menu of grouped actions for one calendar item. The trigger
 * and the menu content each stop their clicks, because React bubbles events up the component tree,
 * even out of a portal, and a click would otherwise reach handlers around the button.
 */
import { EllipsisVertical } from 'lucide-react'
import { Fragment, type ReactNode } from 'react'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { cn } from '@/lib/base/classes'

export interface EventAction {
  label: string
  icon: ReactNode
  destructive?: boolean
  onSelect: () => void
}

interface EventActionsButtonProps {
  /** In groups, with a line between them. Read when the menu opens. */
  actions: () => EventAction[][]
  className?: string
}

/** What can be done with an item of the calendar. Opening it never opens the item. */
export const EventActionsButton = ({ actions, className }: EventActionsButtonProps) => (
  <DropdownMenu>
    <DropdownMenuTrigger asChild>
      <button
        type="button"
        aria-label="Actions"
        onClick={(event) => event.stopPropagation()}
        className={cn(
          'finger-margin relative flex w-4 shrink-0 items-center justify-center self-stretch opacity-0 focus-visible:opacity-100 group-hover/item:opacity-100 data-[state=open]:opacity-100 max-md:w-11 touch:opacity-100 @max-[7.5rem]/day:ml-auto @max-[7.5rem]/day:h-6 @max-[7.5rem]/day:w-6',
          className,
        )}
      >
        <EllipsisVertical className="size-3.5" aria-hidden />
      </button>
    </DropdownMenuTrigger>
    <DropdownMenuContent align="start" onClick={(event) => event.stopPropagation()}>
      <EventActions actions={actions} />
    </DropdownMenuContent>
  </DropdownMenu>
)

/**
 * Kept as its own component so that `actions()` runs when the menu content renders, not with the
 * button. Empty groups go before the index is taken: `[[], [a], [b]]` gives one line, between a
 * and b, and `group[0]!` has an element. Labels are the keys, so they must differ within a group,
 * and so must the groups' first labels.
 */
const EventActions = ({ actions }: Pick<EventActionsButtonProps, 'actions'>) =>
  actions()
    .filter((group) => group.length > 0)
    .map((group, at) => (
      <Fragment key={group[0]!.label}>
        {at > 0 && <DropdownMenuSeparator />}
        {group.map(({ label, icon, destructive, onSelect }) => (
          <DropdownMenuItem key={label} variant={destructive ? 'destructive' : 'default'} onSelect={onSelect}>
            {icon}
            {label}
          </DropdownMenuItem>
        ))}
      </Fragment>
    ))
