/*
 * Picks the dialog that shows one calendar event. Each of the four previews is loaded through its
 * own dynamic import, so the calendar doesn't carry their code from the start. The event's kind
 * decides first, then whether it was logged or what sort of activity it is.
 */
import { Suspense } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { type CalendarEvent, plannedCardio } from '@/lib/client-training/calendarEvents'

const LoggedWorkoutPreview = preloadable(
  async () => (await import('@/components/training-log/LoggedWorkoutPreview')).LoggedWorkoutPreview,
)
const WorkoutSessionPreview = preloadable(
  async () => (await import('@/components/workout/WorkoutSessionPreview')).WorkoutSessionPreview,
)
const CheckInActivityPreview = preloadable(
  async () => (await import('@/components/forms/CheckInActivityPreview')).CheckInActivityPreview,
)
const TextActivityPreview = preloadable(async () => (await import('./TextActivityPreview')).TextActivityPreview)

interface Props {
  clientId: string
  /** What to look at; nothing shows without it. */
  event: CalendarEvent | null
  onClose: () => void
}

/** Opens the preview that fits an event of a client's calendar. */
export function CalendarEventPreview({ clientId, event, onClose }: Props) {
  // No fallback is given, so nothing shows while a preview's code loads.
  return <Suspense>{event && previewOf(event, clientId, onClose)}</Suspense>
}

function previewOf(event: CalendarEvent, clientId: string, onClose: () => void) {
  if (event.kind === 'workout') {
    if (event.logged) return <LoggedWorkoutPreview clientId={clientId} event={event} onClose={onClose} />
    return <WorkoutSessionPreview event={event} onClose={onClose} />
  }
  const { activity } = event
  if (activity.activity_type === 'checkin') return <CheckInActivityPreview activity={activity} onClose={onClose} />
  // Planned cardio that comes with a workout is turned into a workout event here and shares that
  // preview. Without one the result is falsy, and the activity falls through to the text preview.
  const cardio = plannedCardio(activity)
  if (cardio) return <WorkoutSessionPreview event={cardio} onClose={onClose} />
  return <TextActivityPreview activity={activity} onClose={onClose} />
}
