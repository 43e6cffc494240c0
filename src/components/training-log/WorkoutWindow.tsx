/*
 * Opens a workout in a dialog: the bar sums up one log, and the spreadsheet below shows that log
 * highlighted among the others. Both follow from the single log looked up by id. The exercise and
 * review dialogs come from useTrainingDialogs, which also supplies the callbacks that the
 * spreadsheet uses to open them, and they are rendered inside this window's content.
 */
import { Dumbbell } from 'lucide-react'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import type { DialogProps } from '@/hooks/useDialog'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { feedbackMetricShortName } from '@/lib/training-log/feedback'
import { painFlagOf, scaleAnswer, workoutLogDate } from '@/lib/training-log/feedbackChips'
import type { WorkoutHistoryGroup, WorkoutLogInstance } from '@/lib/training-log/history'
import type { ClientTrainingData } from '@/lib/training-log/trainingData'
import { useTrainingDialogs } from './useTrainingDialogs'
import { WorkoutSpreadsheet } from './WorkoutSpreadsheet'

interface WorkoutWindowProps extends DialogProps {
  clientId: string
  data: ClientTrainingData
  group: WorkoutHistoryGroup
  workoutLogId: string
}

/** One workout every time that it was logged, with what the client said about one of them. */
export function WorkoutWindow({ open, onOpenChange, clientId, data, group, workoutLogId }: WorkoutWindowProps) {
  const { dialogs, openExercise, openReview } = useTrainingDialogs(clientId, data)
  // An id that is not in the group falls back to the newest log. Only a group without logs leaves
  // this undefined, and then there is neither a summary nor a highlight.
  const log = group.instances.find((one) => one.workoutLogId === workoutLogId) ?? group.instances[0]
  // Without a log the bar has no description. Setting aria-describedby to undefined explicitly
  // keeps the dialog from pointing to an element that does not exist.
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        {...(!log && { 'aria-describedby': undefined })}
        className={`${BARRED_DIALOG_CLASS} h-[92dvh] w-[94vw] max-w-[1160px] ${PHONE_SCREEN_DIALOG_CLASS}`}
      >
        <DialogBar
          icon={<Dumbbell />}
          title={group.workoutName}
          description={log && <LogSummary log={log} questions={data.feedbackQuestions} />}
        />
        <div className="flex min-h-0 flex-1 flex-col p-5 phone:p-3">
          <WorkoutSpreadsheet
            group={group}
            setLogMap={data.setLogMap}
            unitSystem={data.unitSystem}
            highlightedLogId={log?.workoutLogId}
            onOpenExercise={openExercise}
            onReview={(reviewed, previous) => openReview(group, reviewed, previous)}
          />
        </div>
        {dialogs}
      </DialogContent>
    </Dialog>
  )
}

interface LogSummaryProps {
  log: WorkoutLogInstance
  questions: ClientTrainingData['feedbackQuestions']
}

/**
 * One line about the log: day and duration, the answers on a scale, pain, and the client's note.
 * Parts without a value are left out.
 */
function LogSummary({ log, questions }: LogSummaryProps) {
  // When there is pain, the client's own words are preferred, and the severity is shown only if
  // there are none.
  const pain = painFlagOf(log.feedbackJson)
  const answer = log.feedbackJson?.workout_notes
  // The note from the feedback form wins over the note on the log. An answer that is not a string,
  // or only spaces, counts as missing: "  " trims to an empty string, so the log's own note is
  // used.
  const note = (typeof answer === 'string' && answer.trim()) || log.notes?.trim()
  return (
    <span className="flex flex-wrap gap-x-3 gap-y-0.5">
      <span>
        {formatDayLabel(workoutLogDate(log))}
        {log.durationMinutes ? ` · ${log.durationMinutes} min` : ''}
      </span>
      {questions.map((question) => {
        // Compared with null and not tested for truth, so that an answer of 0 is still shown.
        const value = scaleAnswer(log.feedbackJson, question.key)
        return (
          value !== null && (
            <span key={question.key}>
              {feedbackMetricShortName(question)} <b className="font-semibold text-foreground">{value}</b>
            </span>
          )
        )
      })}
      {pain && <span className="text-destructive">Pain: {pain.words ? `“${pain.words}”` : pain.severity}</span>}
      {note && <i>“{note}”</i>}
    </span>
  )
}
