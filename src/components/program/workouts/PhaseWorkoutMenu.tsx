/*
 * Draws the action menu of one workout tab and holds the prop types it shares with the tab strip.
 * Each choice ends in a callback of the host or the strip; the menu itself remembers only that a
 * rename was chosen. Most items whose callback is left out stay visible but disabled, while the
 * progressions item and the move items disappear.
 */
import {
  ArrowLeft,
  ArrowRight,
  BookmarkPlus,
  Copy,
  MoreVertical,
  Pencil,
  Repeat,
  Shuffle,
  TableProperties,
  Trash2,
} from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { useIsPhoneWidth } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'

/**
 * The least a workout must have to be shown as a tab. The types below are generic over it, so
 * callbacks that take a whole workout give the host its own richer type back.
 */
export interface PhaseTabWorkout {
  id: string
  name: string
  workout_type?: string | null
  is_optional?: boolean | null
}

export interface PhaseWorkoutTabsProps<Workout extends PhaseTabWorkout> {
  /** In the order of the phase. */
  workouts: Workout[]
  /**
   * With null no tab is highlighted.
   */
  activeWorkoutId: string | null
  onSelectWorkout: (id: string) => void
  /** These three can't be chosen when left out, as for cardio workouts, which stand outside the phases. */
  onAddExisting?: () => void
  onDuplicate?: (id: string) => void
  onSaveAsTemplate?: (workout: Workout) => void
  onCreateNew: () => void
  /** Rejects when it failed; then the name stays to be tried again. */
  onRename: (id: string, name: string, seen: string) => Promise<unknown>
  onDelete: (id: string) => void
  /** Whether the workouts take turns, so that one can be left out. */
  hasRotation?: boolean
  /**
   * The strip has stored the mark. A host with lists of its own has them read again and returns when they are there:
   * rotations go by them.
   */
  onOptionalChange?: (id: string, isOptional: boolean) => unknown
  onViewProgressions?: (workout: Workout) => void
  /** Why there is nothing to set week by week. */
  progressionsDisabledReason?: (workout: Workout) => string | null
  /**
   * Gets the whole list in its new order, not the single move. Left out, tabs can't be dragged and
   * the menu offers no moves. The strip swallows a rejection, so telling the user about it is up
   * to the host.
   */
  onReorder?: (workouts: Workout[]) => Promise<unknown>
  isLoading?: boolean
}

/**
 * Picked from the strip's props so that both stay in step. `onRename` and `onToggleOptional` are
 * declared anew without arguments, because the strip has already bound them to this workout.
 */
type PhaseWorkoutMenuProps<Workout extends PhaseTabWorkout> = Pick<
  PhaseWorkoutTabsProps<Workout>,
  'onDuplicate' | 'onDelete' | 'onSaveAsTemplate' | 'onViewProgressions' | 'progressionsDisabledReason' | 'hasRotation'
> & {
  workout: Workout
  isActive: boolean
  onRename: () => void
  onToggleOptional: () => void
  /**
   * `at` counts from 0. With a count of 3, the tab at 0 can't move left and the tab at 2 can't
   * move right.
   */
  moves?: { at: number; count: number; move: (step: -1 | 1) => void }
}

export function PhaseWorkoutMenu<Workout extends PhaseTabWorkout>({
  workout,
  isActive,
  onRename,
  onToggleOptional,
  moves,
  onDuplicate,
  onDelete,
  onSaveAsTemplate,
  onViewProgressions,
  progressionsDisabledReason,
  hasRotation = true,
}: PhaseWorkoutMenuProps<Workout>) {
  const isPhone = useIsPhoneWidth()
  // Carries the choice of Rename over to the moment the menu closes. Starting the rename from the
  // item itself would open the field while the closing menu still wants to give the focus back to
  // its button.
  const [startsRenaming, setStartsRenaming] = useState(false)
  // Undefined without the callback and null when nothing stands in the way; both leave the
  // progressions item enabled.
  const reason = progressionsDisabledReason?.(workout)
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label={`${workout.name} actions`}
          className={cn(
            'mr-0.5 text-muted-foreground',
            !isActive &&
              'opacity-0 focus-visible:opacity-100 group-hover:opacity-100 data-[state=open]:opacity-100 touch:hidden',
          )}
        >
          <MoreVertical />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent
        align="end"
        onCloseAutoFocus={(event) => {
          // After any other choice, or Escape, the focus goes back to the button as usual.
          if (!startsRenaming) return
          // The name's field takes the focus, not the menu's button.
          event.preventDefault()
          // Cleared before the callback: if no rename starts and this menu stays mounted, a flag
          // still set would ask for one at the next close.
          setStartsRenaming(false)
          onRename()
        }}
      >
        {isPhone && moves && (
          <>
            <DropdownMenuItem disabled={moves.at === 0} onSelect={() => moves.move(-1)}>
              <ArrowLeft />
              Move left
            </DropdownMenuItem>
            <DropdownMenuItem disabled={moves.at === moves.count - 1} onSelect={() => moves.move(1)}>
              <ArrowRight />
              Move right
            </DropdownMenuItem>
          </>
        )}
        <DropdownMenuItem onSelect={() => setStartsRenaming(true)}>
          <Pencil />
          Rename
        </DropdownMenuItem>
        <DropdownMenuItem disabled={!onDuplicate} onSelect={() => onDuplicate?.(workout.id)}>
          <Copy />
          Duplicate
        </DropdownMenuItem>
        <DropdownMenuSeparator />
        <DropdownMenuItem disabled={!onSaveAsTemplate} onSelect={() => onSaveAsTemplate?.(workout)}>
          <BookmarkPlus />
          Save as Template
        </DropdownMenuItem>
        <DropdownMenuItem disabled={!hasRotation} onSelect={onToggleOptional}>
          {workout.is_optional ? <Repeat /> : <Shuffle />}
          {workout.is_optional ? 'Part of the rotation' : 'Optional (not in the rotation)'}
        </DropdownMenuItem>
        {onViewProgressions && (
          <DropdownMenuItem disabled={Boolean(reason)} onSelect={() => onViewProgressions(workout)}>
            <TableProperties />
            <span>
              View Progressions
              {reason && <span className="block max-w-56 text-muted-foreground text-xs">{reason}</span>}
            </span>
          </DropdownMenuItem>
        )}
        <DropdownMenuSeparator />
        <DropdownMenuItem variant="destructive" onSelect={() => onDelete(workout.id)}>
          <Trash2 />
          Delete
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
