/*
 * Shows the workouts of a phase as a strip of tabs and turns drags, menu choices and double-clicks
 * into calls to the host. Dragging and the menu's moves both end in `moveTo`, which hands over a
 * reordered list; the tabs change places when the host passes that list back as `workouts`. While
 * a tab is being renamed, a field replaces its button and menu. A change of the optional mark is
 * laid over the stored workout for as long as it is pending.
 */
import { GripVertical, Library, Plus } from 'lucide-react'
import { type DragEvent, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { Skeleton } from '@/components/ui/Skeleton'
import { useRenaming } from '@/hooks/editing/useRenaming'
import { useOptionalMark } from '@/hooks/program/useOptionalMark'
import { useTouchDragDrop } from '@/hooks/screen/touchDragDrop'
import { cn } from '@/lib/base/classes'
import { moveWithin } from '@/lib/base/lists'
import { type PhaseTabWorkout, PhaseWorkoutMenu, type PhaseWorkoutTabsProps } from './PhaseWorkoutMenu'

/** The workouts of a phase as tabs, with everything that can be done to one. */
export function PhaseWorkoutTabs<Workout extends PhaseTabWorkout>({
  workouts,
  onReorder,
  isLoading = false,
  ...props
}: PhaseWorkoutTabsProps<Workout>) {
  const touchRef = useTouchDragDrop()
  // The id of the tab being dragged, or null. The drop handlers go by this, so a file or text
  // dragged in from elsewhere is ignored.
  const [dragged, setDragged] = useState<string | null>(null)
  // The tab under the pointer, for its highlight alone; a drop goes by the position given to
  // `dropHandlers`.
  const [target, setTarget] = useState<string | null>(null)
  const renaming = useRenaming(props.onRename, 'can_edit_training')
  // Returns what the host returns, so that a promise from `onOptionalChange` reaches the hook.
  const mark = useOptionalMark(({ id, is_optional }) => props.onOptionalChange?.(id, is_optional))
  /** Shown at once, while the server is told. */
  const marking = mark.isPending ? mark.variables : undefined

  // `to` is a position counted from 0 in the current list. With tabs A, B and C, dropping A on C
  // asks for position 2, and "Move left" on C asks for position 1.
  function moveTo(id: string, to: number) {
    // Looked up by id at the time of the call, since a drag knows the tab by its id and not by its
    // place.
    const from = workouts.findIndex((workout) => workout.id === id)
    const moved = moveWithin(workouts, from, to)
    // A falsy result means there is nothing to store. The empty catch keeps a failed reorder from
    // surfacing as an unhandled rejection; without `onReorder` the whole chain is skipped, catch
    // included.
    if (moved) onReorder?.(moved).catch(() => {})
  }

  // Stands after the hooks, because React needs the same hooks to run in each render.
  if (isLoading) {
    return (
      <div className="flex gap-1.5">
        <Skeleton className="h-9 w-32" />
        <Skeleton className="h-9 w-32" />
      </div>
    )
  }

  // Made anew for each tab in each render, so `at` is the tab's place in the list now shown.
  const dropHandlers = (id: string, at: number) => ({
    onDragOver: (event: DragEvent) => {
      // Leaving without `preventDefault` means the browser allows no drop here, so a tab can't be
      // dropped on itself.
      if (!dragged || dragged === id) return
      event.preventDefault()
      event.dataTransfer.dropEffect = 'move'
      setTarget(id)
    },
    // Also fires when the pointer passes onto an element within the same tab; the next dragover
    // sets the target again.
    onDragLeave: () => setTarget(null),
    onDrop: (event: DragEvent) => {
      if (!dragged) return
      // Keeps the browser from handling the dropped text in its own way.
      event.preventDefault()
      moveTo(dragged, at)
      setDragged(null)
      setTarget(null)
    },
  })

  return (
    <ul
      ref={touchRef}
      aria-label="Workouts"
      className="scrollbar-none flex items-center gap-1 overflow-x-auto overscroll-x-contain py-0.5"
    >
      {workouts.map((stored, at) => {
        // Only the mark is replaced, the rest stays as stored. With false stored and true pending,
        // the tab already shows "Optional", and another toggle would send false. Once the request
        // is over, the stored value counts again.
        const workout = marking?.id === stored.id ? { ...stored, is_optional: marking.is_optional } : stored
        const { id } = workout
        // Also turns dragging off, so that the mouse can select text in the name's field.
        const isRenaming = renaming.id === id
        return (
          <li
            key={id}
            data-workout-id={id}
            draggable={Boolean(onReorder) && !isRenaming}
            onDragStart={(event) => {
              // Some browsers start no drag without data. The drop handler above reads `dragged`
              // and not this text.
              event.dataTransfer.setData('text/plain', id)
              event.dataTransfer.effectAllowed = 'move'
              setDragged(id)
            }}
            onDragEnd={() => {
              // Runs after a cancelled drag or a drop outside the strip as well, so neither the
              // faded tab nor the highlight stays behind.
              setDragged(null)
              setTarget(null)
            }}
            {...dropHandlers(id, at)}
            className={cn(
              'group relative flex h-9 shrink-0 items-center rounded-control border transition-colors touch:h-11',
              id === props.activeWorkoutId
                ? 'border-border bg-card shadow-hairline'
                : 'border-transparent text-muted-foreground hover:bg-accent/60 hover:text-foreground',
              dragged === id && 'opacity-40',
              target === id && 'border-primary ring-1 ring-primary',
            )}
          >
            {isRenaming ? (
              <InlineRenameInput
                value={workout.name}
                {...renaming.field}
                placeholder="Workout name"
                className="h-8 w-48 text-dense"
              />
            ) : (
              <>
                {onReorder && (
                  <GripVertical
                    aria-hidden
                    className="absolute left-0 size-3.5 cursor-grab text-muted-foreground opacity-0 group-hover:opacity-100 touch:hidden"
                  />
                )}
                <TabButton
                  workout={workout}
                  isActive={id === props.activeWorkoutId}
                  onSelect={() => props.onSelectWorkout(id)}
                  onRename={() => renaming.start(id)}
                />
                <PhaseWorkoutMenu
                  {...props}
                  workout={workout}
                  isActive={id === props.activeWorkoutId}
                  onRename={() => renaming.start(id)}
                  onToggleOptional={() => mark.mutate({ id, is_optional: !workout.is_optional })}
                  moves={onReorder && { at, count: workouts.length, move: (step) => moveTo(id, at + step) }}
                />
              </>
            )}
          </li>
        )
      })}
      <li className="sticky right-0 shrink-0 bg-background max-md:shadow-[-0.75rem_0_0.75rem_-0.25rem_hsl(var(--background))]">
        <DropdownMenu>
          <DropdownMenuTrigger asChild>
            <Button variant="ghost" size="sm">
              <Plus />
              Add
            </Button>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            <DropdownMenuItem onSelect={props.onCreateNew}>
              <Plus />
              Create New Workout
            </DropdownMenuItem>
            <DropdownMenuItem disabled={!props.onAddExisting} onSelect={props.onAddExisting}>
              <Library />
              Add from Library
            </DropdownMenuItem>
          </DropdownMenuContent>
        </DropdownMenu>
      </li>
    </ul>
  )
}

interface TabButtonProps {
  workout: PhaseTabWorkout
  isActive: boolean
  onSelect: () => void
  onRename: () => void
}

/**
 * A double click fires `onSelect` for its clicks before `onRename`, so selecting the same tab
 * repeatedly must do no harm. An inactive tab gets undefined for `aria-current`, which leaves the
 * attribute out. A missing type or "structured" shows no badge.
 */
const TabButton = ({ workout: { name, workout_type, is_optional }, isActive, onSelect, onRename }: TabButtonProps) => (
  <button
    type="button"
    aria-current={isActive || undefined}
    title={`${name}. Double-click to rename`}
    onClick={onSelect}
    onDoubleClick={onRename}
    className={cn('flex h-full items-center gap-1.5 pr-1 pl-3.5 text-dense', isActive && 'font-semibold')}
  >
    <span className="max-w-64 truncate">{name}</span>
    {workout_type && workout_type !== 'structured' && (
      <Badge className="capitalize">{workout_type.replace('_', ' ')}</Badge>
    )}
    {is_optional && (
      <Badge variant="outline" title="Not part of the rotation" className="border-dashed">
        Optional
      </Badge>
    )}
  </button>
)
