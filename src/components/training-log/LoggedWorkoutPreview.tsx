/*
 * Finds the log that an event points at in the client's workout history and shows it, first for
 * reading and, after Edit log, for editing. A loading dialog stands in until the history is there,
 * with a retry if it failed. An event without a matching log falls back to the preview of the
 * planned session.
 */
import { useState } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { LoadingDialog } from '@/components/ui/LoadingDialog'
import { WorkoutSessionPreview } from '@/components/workout/WorkoutSessionPreview'
import { useWorkoutProgressions } from '@/hooks/training-log/useWorkoutProgressions'
import type { WorkoutEvent } from '@/lib/client-training/calendarEvents'
import type { WorkoutHistory, WorkoutLogInstance } from '@/lib/training-log/history'
import { LoggedWorkoutDialog } from './LoggedWorkoutDialog'
import { LogWorkoutDialog } from './LogWorkoutDialog'

interface LoggedWorkoutPreviewProps {
  clientId: string
  event: WorkoutEvent
  onClose: () => void
}

/** The logged workout that a message or a calendar entry speaks about. */
export function LoggedWorkoutPreview({ clientId, event, onClose }: LoggedWorkoutPreviewProps) {
  const history = useWorkoutProgressions(clientId)
  // Goes one way only: closing the editor calls onClose and ends the whole preview, without a
  // return to the reading dialog.
  const [isEditing, setIsEditing] = useState(false)

  // Asks for data, not for an error, so history already in hand stays on screen.
  if (!history.data) {
    const failed = !history.isPending && (
      <LoadFailed what="The workout" error={history.error} busy={history.isFetching} onRetry={history.refetch} />
    )
    return <LoadingDialog title={event.name} failed={failed} onClose={onClose} />
  }
  const found = findLog(history.data, event.sessionId)
  if (!found) return <WorkoutSessionPreview event={event} onClose={onClose} />

  const { group, log, previous } = found
  if (isEditing) {
    return (
      <LogWorkoutDialog
        open
        onOpenChange={onClose}
        clientId={clientId}
        target={{ kind: 'log', logId: log.workoutLogId }}
      />
    )
  }
  return (
    <LoggedWorkoutDialog
      open
      onOpenChange={onClose}
      workoutName={event.name}
      group={group}
      log={log}
      prevWorkoutLogId={previous?.workoutLogId}
      setLogMap={history.data.setLogMap}
      onEditLog={() => setIsEditing(true)}
      clientId={clientId}
    />
  )
}

const LOG_PREFIX = 'log:'

/** The latest log that the event names, and the one of the same workout before it. */
function findLog({ workoutTypes }: WorkoutHistory, sessionId: string) {
  // For log:42 this gives 42; without the prefix it is null and the id is compared with the client
  // session instead.
  const logId = sessionId.startsWith(LOG_PREFIX) ? sessionId.slice(LOG_PREFIX.length) : null
  const isMeant = (log: WorkoutLogInstance) => (logId ? log.workoutLogId === logId : log.clientSessionId === sessionId)
  const found = workoutTypes.flatMap((group) => {
    // toSorted copies, so the order inside the shared history stays untouched.
    const inTime = group.instances.toSorted((a, b) => a.completedAt.localeCompare(b.completedAt))
    // The last match wins when a session was logged twice. At index 0 there is no previous log,
    // and the lookup gives undefined.
    const at = inTime.findLastIndex(isMeant)
    return at < 0 ? [] : { group, log: inTime[at]!, previous: inTime[at - 1] }
  })
  // Each group offers at most one candidate; the newest is taken, or undefined when there is none.
  return found.sort((a, b) => b.log.completedAt.localeCompare(a.log.completedAt))[0]
}
