/*
 * Presents the actions for one workout in a bottom sheet, and a second sheet for renaming it. A
 * tap closes the first sheet and then calls the matching callback; nothing is changed here
 * directly. Renaming instead moves on to the second sheet, which keeps its own draft and reports
 * once on saving. The two are siblings, so the rename sheet can be open after the first has
 * closed.
 */
import { ArrowDown, ArrowUp, BookmarkPlus, Check, Copy, Pencil, Shuffle, TableProperties, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { keepKeyboardOpen, releaseKeyboardInput } from '@/components/ui/phone/phoneKeyboard'
import { SHEET_INPUT_CLASS } from '@/components/ui/phone/SheetCard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import type { Renaming } from '@/hooks/editing/useRenaming'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { isChanging } from '@/lib/core/cache'
import { type PhaseWorkoutItem, workoutSummary } from '@/lib/program/phaseWorkouts'

interface PhoneWorkoutActionSheetProps extends DialogProps {
  /**
   * Undefined when no workout is chosen; the action sheet is then not rendered at all.
   */
  workout: PhaseWorkoutItem | undefined
  /** Its place in the phase, of so many. */
  index: number
  /**
   * Together with the index it decides which moves are possible. With 3 workouts, index 0 disables
   * "Move up" and index 2 disables "Move down", as 2 >= 3 - 1.
   */
  count: number
  exerciseCount?: number
  onRename: (change: Renaming) => void
  onDuplicate: (workout: PhaseWorkoutItem) => void
  onSaveAsTemplate: (workout: PhaseWorkoutItem) => void
  onDelete: (workout: PhaseWorkoutItem) => void
  /** What follows is offered only where it is given. */
  onMove?: (workout: PhaseWorkoutItem, step: -1 | 1) => void
  onToggleOptional?: (workout: PhaseWorkoutItem) => void
  onViewProgressions?: (workout: PhaseWorkoutItem) => void
  /**
   * A text disables the progressions row and takes the place of its sublabel. Null leaves the row
   * enabled, and so does an empty string.
   */
  progressionsDisabledReason?: (workout: PhaseWorkoutItem) => string | null
}

/** What can be done with one workout of a phase, on a phone. */
export function PhoneWorkoutActionSheet({
  open,
  onOpenChange,
  workout,
  index,
  count,
  exerciseCount,
  onMove,
  onToggleOptional,
  onViewProgressions,
  progressionsDisabledReason,
  ...actions
}: PhoneWorkoutActionSheetProps) {
  // Keeps the workout being renamed apart from the `workout` prop, which the rename sheet
  // therefore does not depend on.
  const renaming = useDialog<PhaseWorkoutItem>()
  const reason = workout && progressionsDisabledReason?.(workout)
  // Builds the tap handler of a row. The workout is the one from the render that was tapped, so
  // the action still gets it if closing makes the parent drop its choice.
  const closing = (act: (workout: PhaseWorkoutItem) => void) => () => {
    onOpenChange(false)
    if (workout) act(workout)
  }
  return (
    <>
      {workout && (
        <BottomSheet
          open={open}
          onOpenChange={onOpenChange}
          data-testid="mobile-program-workout-sheet"
          title={workout.name}
          subtitle={workoutSummary(workout, exerciseCount)}
        >
          <SheetRow
            icon={<Pencil />}
            label="Rename"
            data-testid="mobile-program-workout-rename"
            onClick={() => {
              // Comes first, within the tap itself and before the sheets change over. Its
              // counterpart, `releaseKeyboardInput`, is called on saving.
              keepKeyboardOpen()
              onOpenChange(false)
              renaming.show(workout)
            }}
          />
          {onMove && (
            <>
              <SheetRow
                icon={<ArrowUp />}
                label="Move up"
                disabled={index <= 0}
                onClick={closing((one) => onMove(one, -1))}
              />
              <SheetRow
                icon={<ArrowDown />}
                label="Move down"
                disabled={index >= count - 1}
                onClick={closing((one) => onMove(one, 1))}
              />
            </>
          )}
          <SheetRow
            icon={<Copy />}
            label="Duplicate"
            sublabel="A copy in this phase"
            onClick={closing(actions.onDuplicate)}
          />
          <SheetRow
            icon={<BookmarkPlus />}
            label="Save as template"
            sublabel="Into the workout library"
            onClick={closing(actions.onSaveAsTemplate)}
          />
          {onToggleOptional && (
            <SheetRow
              icon={<Shuffle />}
              label="Optional"
              sublabel="Outside the rotation: never next session, never missed"
              aria-pressed={workout.is_optional}
              trailing={workout.is_optional && <Check className="size-5 text-primary" aria-hidden />}
              onClick={closing(onToggleOptional)}
            />
          )}
          {onViewProgressions && (
            <SheetRow
              icon={<TableProperties />}
              label="View progressions"
              sublabel={reason || 'Values week by week'}
              disabled={Boolean(reason)}
              onClick={closing(onViewProgressions)}
            />
          )}
          <SheetRow
            icon={<Trash2 />}
            destructive
            label="Remove from phase"
            sublabel="The workout is deleted"
            data-testid="mobile-program-workout-delete"
            onClick={closing(actions.onDelete)}
          />
        </BottomSheet>
      )}
      {renaming.subject && (
        <RenameSheet
          key={renaming.subject.id + renaming.props.open}
          {...renaming.props}
          workout={renaming.subject}
          onRename={actions.onRename}
        />
      )}
    </>
  )
}

/**
 * Gets its open state from the renaming dialog, not from the action sheet.
 */
interface RenameSheetProps extends DialogProps {
  workout: PhaseWorkoutItem
  onRename: (change: Renaming) => void
}

/**
 * The parent's key joins the id and the open state, such as "w1true" and "w1false". Opening
 * therefore mounts it anew, and a draft abandoned earlier does not come back.
 */
function RenameSheet({ open, onOpenChange, workout, onRename }: RenameSheetProps) {
  // Fixed at mount: a new `workout` prop changes the subtitle, but neither the id to rename nor
  // the name that counts as seen.
  const [{ id, name: seen }] = useState(workout)
  const [name, setName] = useState(seen)
  // Decides whether saving is possible and is what gets sent, so "  Legs " is saved as "Legs" and
  // blanks alone disable the button.
  const typed = name.trim()

  // Shared by the button and the Enter key. Enter does not pass through the button's disabled
  // state, so an empty name has to be caught in here as well.
  function handleSave() {
    releaseKeyboardInput()
    onOpenChange(false)
    // An empty name closes the sheet without a rename. An unchanged one is dropped too, unless
    // `isChanging()` reports true; then it is sent even though it equals `seen`.
    if (typed && (typed !== seen || isChanging())) onRename({ id, name: typed, seen })
  }

  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      data-testid="mobile-program-rename-sheet"
      title="Rename workout"
      subtitle={workout.name}
      onOpenAutoFocus={(event) => {
        // Cancels the sheet's own choice of focus, so that the input gets it and typing can start
        // at once.
        event.preventDefault()
        ;(event.currentTarget as HTMLElement).querySelector('input')?.focus()
      }}
      footer={
        <Button className="w-full" disabled={!typed} data-testid="mobile-program-rename-save" onClick={handleSave}>
          Save
        </Button>
      }
    >
      <div className="px-2 py-1">
        <input
          data-testid="mobile-program-rename-input"
          aria-label="Workout name"
          placeholder="Workout name"
          maxLength={255}
          enterKeyHint="done"
          autoComplete="off"
          value={name}
          onChange={(event) => setName(event.target.value)}
          onKeyDown={(event) => event.key === 'Enter' && handleSave()}
          className={`${SHEET_INPUT_CLASS} h-12`}
        />
      </div>
    </BottomSheet>
  )
}
