/*
 * Keeps the state of three dialogs for a training view and hands back their elements with the
 * functions that open them. The caller must render `dialogs`, or the open functions show nothing.
 * A review can lead on to editing its log; the review is hidden meanwhile, and closing the editor
 * ends both.
 */
import { useState } from 'react'
import { useDialog } from '@/hooks/useDialog'
import type { WorkoutHistoryGroup, WorkoutLogInstance } from '@/lib/training-log/history'
import type { ClientTrainingData } from '@/lib/training-log/trainingData'
import { ExerciseProgressDialog } from './ExerciseProgressDialog'
import { LoggedWorkoutDialog } from './LoggedWorkoutDialog'
import { LogWorkoutDialog } from './LogWorkoutDialog'

interface Reviewed {
  group: WorkoutHistoryGroup
  log: WorkoutLogInstance
  /**
   * Passed on to the review as an id; without it that id is undefined.
   */
  previous?: WorkoutLogInstance
}

/** What opens from a client's training views: the chart of an exercise, and a log to review and to correct. */
export function useTrainingDialogs(clientId: string, data: ClientTrainingData) {
  const exercise = useDialog<{ exerciseId: string; exerciseName: string }>()
  const review = useDialog<Reviewed>()
  // Null means that no log is being edited. Any id hides the review and opens the editor, so the
  // two are never open together.
  const [editedLogId, setEditedLogId] = useState<string | null>(null)
  const { subject } = review

  const dialogs = (
    <>
      {exercise.subject && <ExerciseProgressDialog {...exercise.props} clientId={clientId} {...exercise.subject} />}
      {subject && (
        <LoggedWorkoutDialog
          open={review.props.open && !editedLogId}
          onOpenChange={review.props.onOpenChange}
          group={subject.group}
          log={subject.log}
          prevWorkoutLogId={subject.previous?.workoutLogId}
          setLogMap={data.setLogMap}
          onEditLog={() => setEditedLogId(subject.log.workoutLogId)}
          clientId={clientId}
        />
      )}
      <LogWorkoutDialog
        open={editedLogId !== null}
        // Back to the view that opened the review.
        onOpenChange={() => {
          // Clearing the id alone would bring the review back, since its own open state is still
          // true while it is hidden. Both have to be reset.
          setEditedLogId(null)
          review.close()
        }}
        clientId={clientId}
        target={editedLogId ? { kind: 'log', logId: editedLogId } : null}
      />
    </>
  )
  return {
    dialogs,
    openExercise: (exerciseId: string, exerciseName: string) => exercise.show({ exerciseId, exerciseName }),
    openReview: (group: WorkoutHistoryGroup, log: WorkoutLogInstance, previous?: WorkoutLogInstance) =>
      review.show({ group, log, previous }),
  }
}
