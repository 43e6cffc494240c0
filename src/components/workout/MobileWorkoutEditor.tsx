import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { useWorkoutEditor } from '@/hooks/workout/useWorkoutEditor'
import { phaseWorkoutsChanged } from '@/lib/program/cache'
import { MobileWorkoutScreen, type MobileWorkoutScreenProps } from './phone/MobileWorkoutScreen'
import type { PhoneEditorState } from './phone/phoneEditor'

interface MobileWorkoutEditorProps extends MobileWorkoutScreenProps {
  /** An editor that the host holds and saves. Without one, the workout is loaded and saved by itself. */
  state?: PhoneEditorState
  workoutId?: string | null
}

/** Edits a workout on a phone. Key it by the workout when a host shows one after another. */
export function MobileWorkoutEditor({ state, workoutId, ...screen }: MobileWorkoutEditorProps) {
  if (state) return <MobileWorkoutScreen state={state} {...screen} />
  return workoutId && <SelfSavingEditor workoutId={workoutId} {...screen} />
}

function SelfSavingEditor({ workoutId, ...screen }: Omit<MobileWorkoutEditorProps, 'state'> & { workoutId: string }) {
  const state = useWorkoutEditor({
    workoutId,
    isCardio: screen.workoutType === 'cardio',
    autoSave: true,
    onSaveComplete: phaseWorkoutsChanged,
  })
  return (
    <>
      <MobileWorkoutScreen state={state} {...screen} />
      <RecordEditorDialogs editor={state.record} />
    </>
  )
}
