import { useCallback } from 'react'
import { useDialog } from '@/hooks/useDialog'
import type { ClientTrainingData } from '@/lib/training-log/trainingData'
import { allWorkoutsOfTimeline } from '@/lib/training-log/trainingData'
import type { OpenWorkout } from './WorkoutRows'
import { WorkoutWindow } from './WorkoutWindow'

/** Opens the window of a logged workout. Render `window` with the view that opens it. */
export function useWorkoutWindow(clientId: string, data: ClientTrainingData) {
  const dialog = useDialog<{ workoutSessionId: string; workoutLogId: string }>()
  const { subject } = dialog
  // Looked up anew, so that a log corrected in the window shows at once.
  const group = subject && allWorkoutsOfTimeline(data).find((one) => one.workoutSessionId === subject.workoutSessionId)
  const { show } = dialog
  const openWorkout: OpenWorkout = useCallback(
    ({ workoutSessionId }, workoutLogId) => show({ workoutSessionId, workoutLogId }),
    [show],
  )
  return {
    window: group && (
      <WorkoutWindow
        key={subject.workoutLogId}
        {...dialog.props}
        clientId={clientId}
        data={data}
        group={group}
        workoutLogId={subject.workoutLogId}
      />
    ),
    openWorkout,
  }
}
