/*
 * Turns a framed message into the matching preview: a logged workout opens as a calendar event, a
 * food review as the dialog for that day. The kind alone is not enough; the frame must also carry
 * the workout's id or the day, and otherwise nothing is rendered.
 */
import { Suspense } from 'react'
import { CalendarEventPreview } from '@/components/client-training/CalendarEventPreview'
import { preloadable } from '@/components/ui/preloadable'
import type { ChatMessage } from '@/lib/chat/records'

/**
 * The dialog's module is imported on demand, which is why it is rendered inside Suspense below.
 */
const FoodDayDialog = preloadable(
  async () => (await import('@/components/nutrition-center/FoodDayDialog')).FoodDayDialog,
)

interface Props {
  clientId: string
  /** A message that frames a logged workout or a day of the food log. */
  message: Pick<ChatMessage, 'frame_kind' | 'frame_json' | 'created_at'>
  onClose: () => void
}

/** Opens what a framed message speaks about. */
export function FramePreview({ clientId, message, onClose }: Props) {
  // A message without frame data gets an empty object, so both checks below fail quietly instead
  // of throwing.
  const frame = (message.frame_json ?? {}) as Record<string, string | boolean | undefined>
  // Older or sparse frames still open: a missing date falls back to the first ten characters of
  // created_at, and a missing name to "Workout". The "log:" prefix goes with logged: true and no
  // workoutSessionId.
  if (message.frame_kind === 'workout_comment' && frame.workout_log_id) {
    return (
      <CalendarEventPreview
        clientId={clientId}
        event={{
          kind: 'workout',
          sessionId: `log:${frame.workout_log_id}`,
          date: String(frame.date || message.created_at.slice(0, 10)),
          name: String(frame.workout_name || 'Workout'),
          workoutSessionId: null,
          logged: true,
          cardio: Boolean(frame.cardio),
        }}
        onClose={onClose}
      />
    )
  }
  if (message.frame_kind === 'food_review' && frame.day) {
    return (
      <Suspense>
        <FoodDayDialog clientId={clientId} day={String(frame.day)} open onOpenChange={onClose} />
      </Suspense>
    )
  }
  return null
}
