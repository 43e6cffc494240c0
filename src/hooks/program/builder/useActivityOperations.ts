import { useMutation, useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { createProgramActivity, deleteProgramActivity, updateProgramActivity } from '@/lib/program/api'
import { programActivitiesChanged, programActivitiesQuery } from '@/lib/program/cache'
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
export function useActivityOperations(programId: string | null, phases: EditorPhase[]) {
  const orgId = useOrgId()
  const activities = useQuery(programActivitiesQuery(programId ?? ''))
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
    onSettled,
  })
  const move = useMutation({
    meta: { title: 'Error', failed: 'Failed to move the activity' },
    mutationFn: ({ id, week, day }: Place & { id: string }) =>
      updateProgramActivity(programId!, id, {
        week_index: week,
        day_index: day,
        // It belongs to the phase in whose weeks it lies.
        phase_id: phaseOfWeek(phases, week)?.id,
      }),
    onSettled,
  })

  return {
    activities,
    onScheduleActivity: ({ type, title, notes, repeat, week, day }: ActivityRequest, phaseId: string) => {
      if (!programId || !orgId) {
        toast.error('Save the program first', {
          description: 'Please save your program before scheduling activities',
        })
        return
      }
      const activityAt = (place: Place): NewProgramActivity => ({
        phase_id: phaseId,
        org_id: orgId,
        activity_type: type,
        title: title || null,
        week_index: place.week,
        day_index: place.day,
        config_json: notes ? { notes } : {},
      })
      if (!repeat) return add.mutate(activityAt({ week, day }))
      const places = repeatedPlaces(phases, phaseId, week, repeat)
      if (places.length > 0) addMany.mutate(places.map(activityAt))
    },
    onRemoveActivity: remove.mutate,
    onMoveActivity: (id: string, place: Place) => move.mutate({ id, ...place }),
  }
}
