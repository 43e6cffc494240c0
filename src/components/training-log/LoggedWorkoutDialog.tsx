/*
 * Puts one logged workout into a dialog: its facts in the bar, then the coach's feedback, the
 * client's notes and answers, cardio figures and a card per exercise. The exercise cards join
 * three sources by exercise id: the group's ordered exercises, the workout's content as of this
 * log, and the set map. exerciseRows decides which exercises appear, and the sets of this log and
 * of the previous one are then looked up per card. The dialog keeps no state of its own, so what
 * it shows follows from its props and hooks.
 */
import { isValid } from 'date-fns'
import { Clock, Dumbbell, HeartPulse, Pencil, Star } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { useClientClock } from '@/hooks/goals/useClientToday'
import { usePostWorkoutFeedbackConfig } from '@/hooks/training-log/usePostWorkoutFeedbackConfig'
import { useExercisesInOrder, useLoggedContent } from '@/hooks/training-log/useWorkoutProgressions'
import { formatLongDate } from '@/lib/base/dayLabel'
import { type CoachTarget, exercisesOfWorkout } from '@/lib/training-log/coachTargets'
import { FEEDBACK_FIELD_LABELS, feedbackAuthorLabel } from '@/lib/training-log/feedback'
import { clockOnDay, workoutLogDate } from '@/lib/training-log/feedbackChips'
import type { HistoryExercise, SetLogMap, WorkoutHistoryGroup, WorkoutLogInstance } from '@/lib/training-log/history'
import { CoachFeedbackPanel } from './CoachFeedbackPanel'
import { LoggedCardio } from './LoggedCardio'
import { LoggedExerciseCard } from './LoggedExerciseCard'

interface LoggedWorkoutDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** As the message or the calendar entry that it opens from has it; left out, the workout's own. */
  workoutName?: string
  group: WorkoutHistoryGroup
  log: WorkoutLogInstance
  /** The log of the same workout before this one. */
  prevWorkoutLogId?: string | null
  /**
   * Keyed by log id, then by exercise id. It has to hold the previous log as well, because the
   * sets to compare with are read from the same map.
   */
  setLogMap: SetLogMap
  /** Without it the log can't be edited from here. */
  onEditLog?: () => void
  clientId: string
}

/** One logged workout: what the client did and said, beside the prescription, and the coach's answer to it. */
export function LoggedWorkoutDialog(props: LoggedWorkoutDialogProps) {
  const { open, onOpenChange, group, log, prevWorkoutLogId, setLogMap, onEditLog, clientId } = props
  // The default steps in only for undefined; an empty name that is passed would be shown as it is.
  const { workoutName = group.workoutName } = props
  const exercises = useExercisesInOrder(group)
  // Targets are asked for with this log's completion time, so a later change of the workout
  // doesn't bring new exercises into an old log.
  const targets = exercisesOfWorkout(useLoggedContent(group.workoutSessionId, log.completedAt))
  const rows = exerciseRows([...(setLogMap.get(log.workoutLogId)?.keys() ?? [])], exercises, targets)
  // Notes of nothing but blanks become an empty string here, so they count as none for the section
  // and for the message about missing data. Answers compares with this trimmed text too.
  const notes = log.notes?.trim()
  // The feedback panel is keyed by log id, so another log gets a fresh panel instead of inheriting
  // the state of the last one. An exercise without sets in this log or the previous one gets an
  // empty list. Rows count from zero, so index 1, the second card, is the first even one.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        className={`${BARRED_DIALOG_CLASS} max-h-[92dvh] max-w-3xl ${PHONE_SCREEN_DIALOG_CLASS}`}
      >
        <DialogBar
          icon={log.isCardio ? <HeartPulse /> : <Dumbbell />}
          title={workoutName}
          description={<LogFacts clientId={clientId} log={log} />}
          action={
            onEditLog && (
              <Button variant="outline" size="sm" onClick={onEditLog}>
                <Pencil />
                Edit log
              </Button>
            )
          }
        />
        <div className="flex min-h-0 flex-1 flex-col gap-3 overflow-y-auto overscroll-contain p-5 phone:p-4">
          <CoachFeedbackPanel key={log.workoutLogId} workoutLogId={log.workoutLogId} clientId={clientId} />
          {notes && (
            <section>
              <h3 className="font-medium text-muted-foreground text-xs">Notes</h3>
              <p className="wrap-anywhere whitespace-pre-line text-sm">{notes}</p>
            </section>
          )}
          <Answers feedbackJson={log.feedbackJson} notes={notes} />
          {log.isCardio && <LoggedCardio clientId={clientId} log={log} />}
          {rows.map(({ exerciseId, exerciseName, target }, index) => (
            <LoggedExerciseCard
              key={exerciseId}
              exerciseName={exerciseName}
              target={target}
              sets={setLogMap.get(log.workoutLogId)?.get(exerciseId) ?? []}
              prevSets={(prevWorkoutLogId && setLogMap.get(prevWorkoutLogId)?.get(exerciseId)) || []}
              isEven={index % 2 === 1}
            />
          ))}
          {rows.length === 0 && !notes && !log.isCardio && (
            <p className="py-6 text-center text-muted-foreground text-sm">No logged data for this session.</p>
          )}
        </div>
      </DialogContent>
    </Dialog>
  )
}

/** The exercises that the workout had then, and those that only this log has. */
function exerciseRows(loggedIds: string[], exercises: HistoryExercise[], coachTargets: CoachTarget[]) {
  // Should an exercise id come twice, the later target wins.
  const targets = new Map(coachTargets.map((target) => [target.exerciseId, target]))
  // Prescribed or logged is enough: a prescribed exercise that was skipped still gets a card,
  // while one that is neither, such as a later addition to the workout, is dropped.
  const wasThere = ({ exerciseId }: HistoryExercise) => targets.has(exerciseId) || loggedIds.includes(exerciseId)
  const listed = new Set(exercises.map(({ exerciseId }) => exerciseId))
  // Logged exercises that the group doesn't list go to the end. With squat and leg press in the
  // group, only squat prescribed, and squat and curl logged, the rows are squat, curl.
  const others = loggedIds
    .filter((id) => !listed.has(id))
    .map((exerciseId) => ({ exerciseId, exerciseName: targets.get(exerciseId)?.exerciseName || 'Unknown' }))
  // The target stays undefined for an exercise that was logged without being prescribed.
  return [...exercises.filter(wasThere), ...others].map((exercise) => ({
    ...exercise,
    target: targets.get(exercise.exerciseId),
  }))
}

function LogFacts({ clientId, log }: { clientId: string; log: WorkoutLogInstance }) {
  const clock = useClientClock(clientId)
  const logged = feedbackAuthorLabel('Logged', log.loggedBy, log.loggedByName)
  const edited = feedbackAuthorLabel('Edited', log.editedBy, log.editedByName)
  // An unusable date is caught by isValid below, which then leaves out the day and the time
  // together.
  const day = workoutLogDate(log)
  // Duration and rating use a ternary because React would print the 0 that a plain && hands on;
  // null and 0 both show nothing.
  return (
    <span className="flex flex-wrap items-center gap-x-3 gap-y-0.5 [&_svg]:size-3.5">
      {isValid(day) && <span>{formatLongDate(day) + clockOnDay(day, log.completedAt, clock)}</span>}
      {log.durationMinutes ? (
        <span className="flex items-center gap-1">
          <Clock aria-hidden />
          {log.durationMinutes}min
        </span>
      ) : null}
      {log.rating ? (
        <span className="flex items-center gap-1">
          <Star aria-hidden />
          {log.rating}/5
        </span>
      ) : null}
      {log.isInProgress && <span className="font-medium text-foreground">In progress</span>}
      {logged && <span>{logged}</span>}
      {edited && <span className="font-medium text-foreground">{edited}</span>}
    </span>
  )
}

/** What the client answered after the workout. Old logs answer questions that are no longer asked. */
function Answers({ feedbackJson, notes }: { feedbackJson: Record<string, unknown> | null; notes?: string }) {
  const questions = usePostWorkoutFeedbackConfig().data?.questions_json
  // Only null and the empty string count as unanswered, so 0 and false stay. The notes answer is
  // dropped when it equals the notes already shown above, blanks at the ends aside.
  const answers = Object.entries(feedbackJson ?? {}).filter(
    ([key, value]) => value !== null && value !== '' && !(key === 'workout_notes' && String(value).trim() === notes),
  )
  // Has to stay below the config hook, since hooks must run on each render.
  if (answers.length === 0) return null
  // Fixed labels win over those of the configured questions. The bare key is the last resort, also
  // while the questions are still loading.
  const labelOf = (key: string) =>
    FEEDBACK_FIELD_LABELS[key] ?? questions?.find((question) => question.key === key)?.label ?? key
  // A colon is added unless the label ends in a question mark: Sleep becomes Sleep:, while Any
  // pain? stays as it is.
  return (
    <div className="flex flex-wrap gap-1.5">
      {answers.map(([key, value]) => (
        <Badge key={key} className="h-auto min-h-5.5 whitespace-normal">
          {labelOf(key).replace(/([^?])$/, '$1:')} {String(value)}
        </Badge>
      ))}
    </div>
  )
}
