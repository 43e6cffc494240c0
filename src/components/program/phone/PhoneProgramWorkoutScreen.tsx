/*
 * Shows one workout full screen, with its name in the top bar and, for structured and cardio
 * workouts, the editor beneath. The name is a local draft that is sent when the field is left,
 * when the user goes back or when the editor asks for a rename. The editor reports its save status
 * up, and the bar displays it. Other types get a note in place of the editor, and no status.
 */
import { Ellipsis, MonitorSmartphone } from 'lucide-react'
import { useRef, useState } from 'react'
import { Chip } from '@/components/ui/Chip'
import { SaveStatusPill } from '@/components/ui/editing/SaveStatusPill'
import {
  BUILDER_FAB_BOTTOM_OFFSET,
  BUILDER_SHEET_BOTTOM_OFFSET,
  MobileBuilderTopBar,
} from '@/components/ui/phone/MobileBuilderTopBar'
import { SheetSection } from '@/components/ui/phone/SheetCard'
import { MobileWorkoutEditor } from '@/components/workout/MobileWorkoutEditor'
import type { SaveStatus } from '@/hooks/editing/useSaveChain'
import { type PhaseWorkoutItem, WORKOUT_TYPE_LABELS } from '@/lib/program/phaseWorkouts'

interface PhoneProgramWorkoutScreenProps {
  workout: PhaseWorkoutItem
  onBack: () => void
  onRename: (name: string, seen: string) => void
  onOpenActions: () => void
}

/** One workout of a phase over the whole screen. It saves by itself. Key it by the workout. */
export function PhoneProgramWorkoutScreen({
  workout,
  onBack,
  onRename,
  onOpenActions,
}: PhoneProgramWorkoutScreenProps) {
  const [name, setName] = useState(workout.name)
  const [status, setStatus] = useState<SaveStatus>('saved')
  /** A name is sent once, however often the field is left before the answer comes. */
  const committed = useRef(workout.name)
  // The last name received through the props. Comparing against it during render tells a new name
  // from outside apart from the user's own typing.
  const [known, setKnown] = useState(workout.name)
  // A changed name replaces the draft. Setting state during render makes React render again at
  // once, without showing the old name first; `known` must be set too, or this would repeat
  // without end.
  if (known !== workout.name) {
    setKnown(workout.name)
    setName(workout.name)
  }
  const type = workout.workout_type
  const isEditable = type === 'structured' || type === 'cardio'

  // Sends the trimmed name, by default the draft. The blur handler calls it without arguments, so
  // that the event is not taken for the text.
  function commit(text = name) {
    const typed = text.trim()
    // Leaves out empty and unchanged names and the one sent last. Typing "Pull" over "Push" sends
    // on blur; the call on going back then finds "Pull" in `committed` and stops.
    if (!typed || typed === workout.name || typed === committed.current) return
    committed.current = typed
    // `known` goes along as the name the user saw before the change.
    onRename(typed, known)
  }

  return (
    <div
      data-testid="mobile-program-workout-screen"
      className="absolute inset-0 z-20 flex flex-col bg-background transition-transform duration-200 starting:translate-x-full"
    >
      <MobileBuilderTopBar
        onBack={() => {
          // Must come before `onBack`, which closes this screen and with it the draft.
          commit()
          onBack()
        }}
        backLabel="Back to workouts"
        name={name}
        onNameChange={setName}
        onNameBlur={() => commit()}
        namePlaceholder="Workout name"
        trailing={
          <>
            {isEditable && <SaveStatusPill status={status} />}
            <Chip
              variant="icon"
              icon={<Ellipsis />}
              aria-label="Workout actions"
              aria-haspopup="dialog"
              data-testid="mobile-program-workout-more"
              onClick={onOpenActions}
            />
          </>
        }
      />
      <div
        className="min-h-0 flex-1 overflow-y-auto overscroll-contain pt-3 pr-[max(0.75rem,var(--safe-right))] pl-[max(0.75rem,var(--safe-left))]"
        style={{ paddingBottom: `calc(${BUILDER_FAB_BOTTOM_OFFSET} + 3.5rem)` }}
      >
        {isEditable ? (
          <MobileWorkoutEditor
            workoutId={workout.id}
            workoutType={type}
            workoutName={workout.name}
            onRenameWorkout={(text) => commit(text)}
            onSaveStatusChange={setStatus}
            fabBottom={BUILDER_SHEET_BOTTOM_OFFSET}
          />
        ) : (
          <SheetSection
            icon={<MonitorSmartphone />}
            title="Open on a larger screen to edit this workout"
            text={`${WORKOUT_TYPE_LABELS[type] ?? type} workouts have no inline editor. Rename, duplicate or remove it from the "..." menu.`}
          />
        )}
      </div>
    </div>
  )
}
