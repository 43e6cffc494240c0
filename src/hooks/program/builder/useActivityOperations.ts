import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toastDeleted } from '@/hooks/editing/toastDeleted'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { createProgramActivity, deleteProgramActivity, updateProgramActivity } from '@/lib/program/api'
import { programActivitiesChanged, programActivitiesQuery } from '@/lib/program/cache'
import type { StoredWeeks } from '@/lib/program/deletedPhases'
import { type EditorPhase, phaseOfWeek } from '@/lib/program/editor'
import type { NewProgramActivity, ProgramActivityType } from '@/lib/program/records'
import { type Place, repeatedPlaces, type ScheduleRepeat } from '@/lib/program/schedule'

/** Anything but a workout, as it comes from the dialog. */
export interface ActivityRequest extends Place {
  type: ProgramActivityType
  title?: string
  notes?: string
  repeat: ScheduleRepeat | null
}

/** What else lies on the program's calendar. It is stored at once, and no part of the calendar's undo. */
export function useActivityOperations(programId: string | null, phases: EditorPhase[], weeks: StoredWeeks) {
  const orgId = useOrgId()
  const activities = useQuery(programActivitiesQuery(programId ?? ''))
  const shown = (activities.data ?? []).flatMap((activity) => {
    const week_index = weeks.shownAs(activity.week_index)
    return week_index === null ? [] : { ...activity, week_index }
  })
  // Also after a failure: of several requests some may have got through, and would be sent again.
  const onSettled = () => programActivitiesChanged(programId ?? '')

  const add = useMutation({
    meta: { title: 'Error', failed: 'Failed to add activity' },
    mutationFn: (activity: NewProgramActivity) => createProgramActivity(programId!, activity),
    onSettled,
  })
  const addMany = useMutation({
    meta: { title: 'Error', failed: 'Failed to schedule activities' },
    mutationFn: async (all: NewProgramActivity[]) => {
      // All are waited for, or the list would be read again before the last one is there.
      const results = await Promise.allSettled(all.map((activity) => createProgramActivity(programId!, activity)))
      const failure = results.find((result) => result.status === 'rejected')
      if (failure) throw failure.reason
    },
    onSuccess: (_, all) => {
      toast.success('Activities scheduled', { description: `${pluralize(all.length, 'item')} added` })
    },
    onSettled,
  })
  const remove = useMutation({
    meta: { title: 'Error', failed: 'Failed to remove the activity' },
    mutationFn: (id: string) => deleteProgramActivity(programId!, id),
    onSuccess: (_nothing, id) => toastDeleted('Activity removed', id),
    onSettled,
  })
  const move = useMutation({
    meta: { title: 'Error', failed: 'Failed to move the activity' },
    mutationFn: ({ id, week, day }: Place & { id: string }) =>
      updateProgramActivity(programId!, id, {
        week_index: weeks.storedAs(week),
        day_index: day,
        // It belongs to the phase in whose weeks it lies.
        phase_id: phaseOfWeek(phases, week)?.id,
      }),
    onSettled,
  })

  /** A day rests once, and after a failure the items that got through are not sent again. */
  const isThere = (activity: NewProgramActivity) =>
    activities.data?.some(
      (one) =>
        one.activity_type === activity.activity_type &&
        one.week_index === activity.week_index &&
        one.day_index === activity.day_index &&
        (one.activity_type === 'rest_day' ||
          (one.title === activity.title && one.config_json.notes === activity.config_json.notes)),
    )

  return {
    shown,
    /** Set when they could not be loaded. */
    onRetry: activities.isLoadingError ? activities.refetch : undefined,
    /** False when it was refused. */
    onScheduleActivity: async (
      { type, title, notes, repeat, week, day }: ActivityRequest,
      phaseId: string,
    ): Promise<boolean> => {
      if (!programId || !orgId) {
        toast.error('Save the program first', {
          description: 'Please save your program before scheduling activities',
        })
        return false
      }
      const activityAt = (place: Place): NewProgramActivity => ({
        phase_id: phaseId,
        org_id: orgId,
        activity_type: type,
        title: title || null,
        week_index: weeks.storedAs(place.week),
        day_index: place.day,
        config_json: notes ? { notes } : {},
      })
      const places = repeat ? repeatedPlaces(phases, phaseId, week, repeat) : [{ week, day }]
      const missing = places.map(activityAt).filter((activity) => !isThere(activity))
      if (repeat && missing.length > 0) await addMany.mutateAsync(missing)
      else if (missing.length > 0) await add.mutateAsync(missing[0]!)
      return true
    },
    onRemoveActivity: remove.mutate,
    onMoveActivity: (id: string, place: Place) => move.mutate({ id, ...place }),
  }
}
