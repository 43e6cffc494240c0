/*
 * Loads the workout behind a calendar event and shows it in the preview dialog. While it loads
 * there is a loading dialog; without data there is either a notice that the workout is gone or an
 * error with a retry. Otherwise the overrides of the event are laid over the stored sections
 * before these are shown and estimated.
 */
import { useQuery } from '@tanstack/react-query'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { LoadingDialog } from '@/components/ui/LoadingDialog'
import { PreviewFrameDialog } from '@/components/ui/PreviewFrameDialog'
import { formatLongDate } from '@/lib/base/dayLabel'
import type { WorkoutEvent } from '@/lib/client-training/calendarEvents'
import { isNotFound } from '@/lib/core/apiError'
import { withSessionOverrides } from '@/lib/program/progressions/sessionOverrides'
import { workoutQuery } from '@/lib/workout/cache'
import { estimateWorkoutMinutes } from '@/lib/workout/estimate'
import { WorkoutPreviewDialog } from './WorkoutPreviewDialog'

interface Props {
  event: WorkoutEvent
  onClose: () => void
}

/** A workout on the calendar that nobody has logged yet, to read. */
export function WorkoutSessionPreview({ event, onClose }: Props) {
  const workout = useQuery(workoutQuery(event.workoutSessionId))
  const subtitle = formatLongDate(event.date)
  if (workout.isLoading) return <LoadingDialog title={event.name} onClose={onClose} />
  if (!workout.data) {
    // An event without a session id counts as gone, like a "not found" answer. Other errors may
    // pass, so they offer a retry.
    const isGone = !event.workoutSessionId || isNotFound(workout.error)
    return (
      <PreviewFrameDialog title={event.name} subtitle={subtitle} onClose={onClose}>
        {isGone ? (
          'This workout no longer exists, so there is nothing to preview.'
        ) : (
          <LoadFailed what="This workout" error={workout.error} onRetry={workout.refetch} busy={workout.isFetching} />
        )}
      </PreviewFrameDialog>
    )
  }
  const { session, tags } = workout.data
  // Missing content gives an empty list, for which the stored estimate is used below. With
  // sections, the minutes are computed from the overridden ones, so that they match what is shown.
  const sections = withSessionOverrides(session.content_json?.sections ?? [], event.overrides)
  return (
    <WorkoutPreviewDialog
      open
      onOpenChange={onClose}
      name={event.name}
      subtitle={subtitle}
      sections={sections}
      notes={session.content_json?.notes}
      cardio={event.cardio}
      estimatedMinutes={sections.length > 0 ? estimateWorkoutMinutes(sections) : session.estimated_minutes}
      tags={tags.flatMap(({ tag }) => tag ?? [])}
    />
  )
}
