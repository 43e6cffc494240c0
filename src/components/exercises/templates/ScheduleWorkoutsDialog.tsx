/*
 * Schedules the given workouts for clients through a shared assign dialog, which supplies the
 * chosen clients, the start date and whether the days are consecutive. Pressing assign runs one
 * request for the whole selection, refreshes the cached client sessions, and tells the parent if
 * something was created. The results go back to the dialog.
 */
import { AssignToClientsModal } from '@/components/ui/library/AssignToClientsModal'
import type { AssignProps } from '@/components/ui/library/settings'
import { useOrgId } from '@/hooks/core/useOrgId'
import { scheduleWorkouts } from '@/lib/client-training/api'
import { clientSessionsChanged } from '@/lib/client-training/cache'
import type { WorkoutSession } from '@/lib/workout/records'

/** Puts library workouts on the calendars of clients. */
export function ScheduleWorkoutsDialog({ items: workouts, onAssigned, ...dialogState }: AssignProps<WorkoutSession>) {
  const orgId = useOrgId()
  // The first workout decides the wording and the activity type for the whole selection, so a
  // mixed selection is sent under one type. An empty list counts as not cardio.
  const isCardio = workouts[0]?.workout_type === 'cardio'
  const chosen = workouts.length === 1 ? 'this workout' : `${workouts.length} workouts`
  return (
    <AssignToClientsModal
      {...dialogState}
      right="can_edit_training"
      title="Assign to Clients"
      description={
        isCardio
          ? "Schedule the selected cardio into your clients' calendars."
          : `Schedule ${chosen} on the selected clients' calendars`
      }
      showDate
      extra={
        <p className="text-caption text-muted-foreground">
          Calendars follow the library: what you change in {workouts.length === 1 ? 'this workout' : 'these workouts'}{' '}
          later reaches these clients, too.
        </p>
      }
      itemNames={workouts.map((workout) => workout.name)}
      onAssign={async (clientIds, { startDate, consecutiveDays = false }) => {
        // Without an organisation or a start date nothing is sent, and the empty result leaves
        // onAssigned uncalled.
        if (!orgId || !startDate) return []
        const results = await scheduleWorkouts({
          orgId,
          clientIds,
          workoutSessionIds: workouts.map((workout) => workout.id),
          startDate,
          consecutiveDays,
          activityType: isCardio ? 'cardio' : 'workout',
        })
        // Not awaited, so the results are returned without waiting for the refresh.
        void clientSessionsChanged()
        // One client with a new session is enough: created counts of 0 and 2 call onAssigned once,
        // while 0 and 0 don't call it.
        if (results.some(({ created }) => created > 0)) onAssigned()
        return results
      }}
    />
  )
}
