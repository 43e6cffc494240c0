/*
 * Puts workouts, cardio, body checks, chat messages and forms on a client's calendar. The
 * mutations share the days and the repeat rule of one run: workouts become client sessions, while
 * the other kinds go through `store` as scheduled activities. A message whose time has already
 * passed on some day is first sent to the chat and then stored as completed for that day. After
 * success and failure alike, each mutation tells the matching cache that its data changed. Forms
 * stand apart, taking their day from the caller and going through the form assignment hook.
 */
import { useMutation } from '@tanstack/react-query'
import { format } from 'date-fns'
import { useAuth } from '@/hooks/core/useAuth'
import { useCreateFormAssignment } from '@/hooks/forms/useFormAssignments'
import { asSentFile } from '@/hooks/media/shownPicture'
import { toast } from '@/hooks/toast'
import { fromIsoDate, type IsoDay } from '@/lib/base/dates'
import { pluralize } from '@/lib/base/text'
import { createConversation, sendChatMessage } from '@/lib/chat/api'
import type { AttachmentType } from '@/lib/chat/records'
import { createScheduledActivities } from '@/lib/client-training/activities/api'
import { scheduledActivitiesChanged } from '@/lib/client-training/activities/cache'
import { messageTimePassed } from '@/lib/client-training/activities/messageTime'
import type { ActivityConfig, ActivityType, RepeatRule } from '@/lib/client-training/activities/records'
import { createClientSessions } from '@/lib/client-training/api'
import { clientSessionsChanged } from '@/lib/client-training/cache'
import { failureReason, Refusal } from '@/lib/core/failures'
import { leaveOpen } from '@/lib/core/idempotency'
import { uploadMedia } from '@/lib/media/api'

interface Run {
  clientId: string
  orgId: string
  /** In time; at least one. */
  days: IsoDay[]
  rule: RepeatRule
}

export interface PlannedMessage {
  body: string
  attachment: { file: File; type: AttachmentType } | null
  sendTime: string
  timeZone: string | null | undefined
}

const longDay = (day: IsoDay) => format(fromIsoDate(day), 'MMM d, yyyy')
const wordsFor = (failed: string) => ({ title: 'Error', failed })

/** Puts items on a client's calendar, one for each day of a run. */
export function useAddActivity({ clientId, orgId, days, rule }: Run) {
  const { user } = useAuth()
  const assignForm = useCreateFormAssignment()
  // A run that does not repeat stores null here. Workouts differ: they leave the `repeat_config`
  // key out of their metadata.
  const recurrence_json = rule.enabled ? rule : null
  const first = days[0] ?? ''

  /** All in one request. */
  async function store(activity_type: ActivityType, config_json: ActivityConfig, done: IsoDay[] = [], more = {}) {
    // `more` reaches only the days in `done`. With three days of which the first is in `done`,
    // that one is stored as completed with the extra fields, and the other two as pending with the
    // plain config.
    const items = days.map((day) => ({
      client_id: clientId,
      org_id: orgId,
      activity_type,
      scheduled_date: day,
      status: done.includes(day) ? ('completed' as const) : ('pending' as const),
      config_json: done.includes(day) ? { ...config_json, ...more } : config_json,
      recurrence_json,
    }))
    await createScheduledActivities(items)
  }

  const workout = useMutation({
    meta: wordsFor('Failed to schedule activity'),
    mutationFn: async ({ workoutId, planId }: { workoutId: string; planId: string | null }) => {
      const content = {
        client_id: clientId,
        client_plan_id: planId,
        org_id: orgId,
        source_workout_session_id: workoutId,
        status: 'scheduled' as const,
        metadata_json: {
          scheduled_by: 'coach',
          activity_type: 'workout',
          ...(rule.enabled && { repeat_config: rule }),
        },
      }
      // The sessions differ in `scheduled_date` alone, and all go out in one call.
      await createClientSessions(days.map((day) => ({ ...content, scheduled_date: day })))
    },
    onSuccess: () =>
      toast.success('Scheduled successfully', {
        description: days.length > 1 ? `Created ${days.length} scheduled sessions` : `Scheduled for ${longDay(first)}`,
      }),
    // Also after a failure: only the answer may be lost.
    onSettled: () => clientSessionsChanged(clientId),
  })

  const cardio = useMutation({
    meta: wordsFor('Failed to schedule cardio'),
    mutationFn: (config: ActivityConfig) => store('cardio', config),
    onSuccess: () =>
      toast.success('Cardio scheduled', {
        description: days.length > 1 ? `Created ${days.length} cardio activities` : `Scheduled for ${longDay(first)}`,
      }),
    onSettled: scheduledActivitiesChanged,
  })

  const check = useMutation({
    meta: wordsFor('Failed to schedule'),
    mutationFn: ({ type, config }: { type: 'body_stats' | 'photos'; config: ActivityConfig }) => store(type, config),
    onSuccess: () =>
      toast.success('Scheduled', {
        description: `Created ${pluralize(days.length, 'scheduled activity', 'scheduled activities')}`,
      }),
    onSettled: scheduledActivitiesChanged,
  })

  const message = useMutation({
    meta: wordsFor('Failed to schedule the message'),
    mutationFn: async ({ body, attachment, sendTime, timeZone }: PlannedMessage) => {
      // Judged for each day by the client's time zone, so one run can hold both passed and coming
      // days. The result also goes to `onSuccess`, which words the toast by it.
      const passed = days.filter((day) => messageTimePassed(timeZone, day, sendTime))
      // Uploaded before the two paths part, because the stored config and the chat message both
      // carry the file's url. If the upload fails, nothing has been sent or stored yet.
      const upload = attachment && (await uploadMedia((await asSentFile(attachment)).file, 'chat', orgId))
      const file = { attachment_url: upload?.url ?? null, attachment_type: attachment?.type ?? null }
      const config = { body: body.trim(), ...file, send_time: sendTime, sender_id: user ? String(user.id) : null }
      if (passed.length === 0) {
        await store('auto_message', config)
        return passed
      }
      // One chat message goes out however many days have passed, and all of those days are then
      // marked as completed with this conversation's id. Sending comes before storing, so that a
      // failed send leaves no day marked as sent.
      const conversation = await createConversation({ org_id: orgId, client_id: clientId, type: 'direct' })
      await sendChatMessage({
        conversation_id: conversation.id,
        org_id: orgId,
        sender_type: 'coach',
        sender_id: config.sender_id,
        body: config.body || null,
        ...file,
      })
      // Handed to `store` as `more`, so the coming days of the same run do not get these marks.
      const sent = { sent_to_inbox: true, conversation_id: conversation.id }
      // Whoever gives up now must know that the client has it.
      await store('auto_message', config, passed, sent).catch((error) => {
        leaveOpen('/chat-messages')
        // Takes the place of the storing error, because by now the chat message has gone out. The
        // reason of the failure is appended if there is one; otherwise `trim` removes the space
        // left at the end.
        throw new Refusal(
          `The client has it already, but it is not on the calendar. ${failureReason(error) ?? ''}`.trim(),
        )
      })
      return passed
    },
    onSuccess: (passed, { sendTime }) => {
      // With 3 days of which 1 has passed, 2 are coming and the toast adds "on 2 days". With 1 day
      // that has passed, none is coming and the toast says that it was sent.
      const coming = days.length - passed.length
      if (coming === 0) {
        toast.success('Message sent', { description: 'The time had passed today, so it went to the inbox right away' })
        return
      }
      toast.success('Message scheduled', {
        description: `Sends at ${sendTime} client's time${coming > 1 ? ` on ${coming} days` : ''}`,
      })
    },
    onSettled: scheduledActivitiesChanged,
  })

  return {
    workout,
    cardio,
    check,
    message,
    /** One form on the chosen day, whatever is set to repeat. */
    form: async ({ id, name }: { id: string; name: string }, day: IsoDay) => {
      // Awaited before the toast, so a failure rejects to the caller and no success is announced.
      await assignForm.mutateAsync({ formId: id, clientId, dueDate: day, oneOff: true, scheduledDate: day })
      toast.success('Form assigned', { description: `"${name}" assigned for ${longDay(day)}` })
    },
  }
}
