import { z } from 'zod'
import { clientLocalDate, clientLocalNow, DEFAULT_CLIENT_TIME_ZONE } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { messageTimePassed } from '@/lib/client-training/activities/messageTime'
import type { ScheduledActivity, UnsentReason } from '@/lib/client-training/activities/records'
import { clientOf, hasClient, visibleClients } from '../../access'
import { type ClientRow, clients } from '../../accounts'
import { type Call, route } from '../../app'
import { conflict } from '../../errors'
import { freeForm, isoDay, typedNumber } from '../../fields'
import { uploadAt } from '../../files'
import { takeBackEarlier } from '../../idempotency'
import { job } from '../../jobs'
import { createRecord, createSeveral, organisationAsked, type Resource, resource } from '../../resource'
import { comparison, ifGiven, type Store, type Where } from '../../store'
import { isSuspended } from '../../workspaces'
import { sendToClient } from '../chat/deliver'
import { daysWithoutCheckIns, isAway } from '../client/pauses'
import { formRescheduled, formUnscheduled } from '../forms/schedule'
import { mediaEntries } from '../progress/mediaEntries'
import { workouts } from '../workout/records'
import { type ActivityRow, clientSessions, scheduledActivities } from './records'

function activitiesAsked({ store, query }: Call, clientIds: string[]): ActivityRow[] {
  const { from, to, activity_type, status } = query
  const where: Where<ActivityRow> = {
    client_id: clientIds,
    scheduled_date: { from, to },
    activity_type: ifGiven(activity_type as ActivityRow['activity_type'] | undefined),
    status: ifGiven(status as ActivityRow['status'] | undefined),
  }
  return store.list(scheduledActivities, where, { order: ['scheduled_date', 'order_index', 'created_at'] })
}

route('GET', '/clients/:id/scheduled-activities', (call): ScheduledActivity[] => {
  const client = clientOf(call, call.params.id!)
  const today = clientLocalDate(client.timezone, call.now)
  const pausedSince = daysWithoutCheckIns(call.store, [client.id])
  return activitiesAsked(call, [client.id]).map((activity) => {
    const { activity_type, status, scheduled_date } = activity
    const isMissed = activity_type === 'checkin' && status === 'pending' && scheduled_date < today
    const paused_days = isMissed ? pausedSince(client.id, scheduled_date, today) : 0
    return paused_days > 0 ? { ...activity, paused_days } : activity
  })
})

/** The days of many clients at once: what is planned for them, and their workouts too. */
route('GET', '/scheduled-activities', (call) => {
  const seen = new Map(visibleClients(call, organisationAsked(call)).map((client) => [client.id, client]))
  const ids = [...seen.keys()]
  return [...activitiesAsked(call, ids), ...workoutsAsked(call, ids)].map((activity) => ({
    ...activity,
    client_name: seen.get(activity.client_id)!.full_name,
    client_avatar_url: seen.get(activity.client_id)!.avatar_url ?? null,
  }))
})

/** Workouts on the calendar in the shape of activities. A client's own list leaves them out: there they are sessions. */
function workoutsAsked({ store, query }: Call, clientIds: string[]) {
  const { from, to, activity_type, status } = query
  const days = { from: from || undefined, to: to || undefined }
  const found = store.list(clientSessions, { client_id: clientIds, scheduled_date: days }, { order: 'scheduled_date' })
  const workoutIds = [...new Set(found.map((session) => session.source_workout_session_id))]
  const types = store.fieldOf(workouts, workoutIds, 'workout_type')
  return found
    .map(({ id, client_id, org_id, source_workout_session_id, scheduled_date, status }) => ({
      id,
      client_id,
      org_id,
      activity_type: types.get(source_workout_session_id) === 'cardio' ? 'cardio' : 'workout',
      scheduled_date,
      status: status === 'completed' || status === 'skipped' ? status : 'pending',
      config_json: { session_id: source_workout_session_id },
      recurrence_json: null,
    }))
    .filter((one) => (!activity_type || one.activity_type === activity_type) && (!status || one.status === status))
}

const text = z.string().max(20_000).nullish()
const config = z.looseObject({
  body: text,
  note_text: text,
  title: text,
  form_name: text,
  session_name: text,
  submission_id: text,
  attachment_url: text,
  attachment_type: z.enum(['image', 'video', 'voice', 'file']).nullish(),
  send_time: z.iso.time({ precision: -1 }).optional(),
})

/** For a message that doesn't say when. */
const USUAL_HOUR = '09:00'

const declared: Resource<ActivityRow> = {
  path: '/scheduled-activities',
  of: scheduledActivities,
  only: ['update', 'remove'],
  fields: z.object({
    client_id: z.string().max(200),
    // Check-ins are planned by their form assignment, not by hand.
    activity_type: z.enum(['cardio', 'body_stats', 'photos', 'auto_message']),
    scheduled_date: isoDay,
    status: z.enum(['pending', 'completed', 'skipped']).default('pending'),
    config_json: freeForm(100, config).default({}),
    recurrence_json: freeForm(10, z.looseObject({})).nullable().default(null),
    order_index: typedNumber.nullish(),
  }),
  notStored: ['client_name', 'client_avatar_url'],
  write: 'can_edit_training',
  beforeWrite: (changes, call, before) => {
    const day = changes.scheduled_date
    if (!before || !day || day === before.scheduled_date) return changes
    if (before.status === 'completed') throw conflict('Already done: what is done stays on its day.')
    const isMessage = before.activity_type === 'auto_message'
    if (isMessage) {
      const { timezone } = call.store.must(clients, before.client_id)
      const time = before.config_json.send_time ?? USUAL_HOUR
      // It would go out within a minute.
      if (messageTimePassed(timezone, day, time, call.now)) {
        throw conflict(`For the client ${time} has passed on that day. Choose a later day.`)
      }
    }
    // One that was not sent goes out on its new day.
    return { ...changes, place: null, ...(isMessage && { status: 'pending', unsent_because: null }) }
  },
  afterWrite: (activity, { store }, before) => {
    if (before && activity.scheduled_date !== before.scheduled_date) formRescheduled(store, activity)
  },
  beforeRemove: (activity, { store, query }) => {
    const { id, client_id } = activity
    // Only when asked: every other way of taking entries off leaves the client's photos alone.
    if (query.photos)
      for (const photo of store.list(mediaEntries, { client_id, source_id: id })) store.remove(mediaEntries, photo.id)
    // Whoever takes off a message that they saw `waiting` wants to stop it.
    if (query.waiting && activity.activity_type === 'auto_message' && activity.status === 'completed')
      throw conflict('It has been sent meanwhile: the client has this message.')
    formUnscheduled(store, activity)
  },
  undoable: true,
}
resource(declared)

/** One activity, or a whole run of them under `items`. */
route('POST', '/scheduled-activities', 'can_edit_training', (call) => {
  if ('items' in call.body) return createSeveral(declared, call)
  takeBackEarlier(call, scheduledActivities)
  return createRecord(declared, call)
})

const WAITING = { status: 'pending', activity_type: 'auto_message' } as const
const plannedAt = (day: string, hour?: string | null) => `${day} ${hour ?? USUAL_HOUR}`

/** Which of these messages wait, and for when. Nothing else of them is read: there are those of a year, and some are long. */
function waitingMessages(store: Store, where: Where<ActivityRow>) {
  const hour = 'config_json.send_time' as 'config_json'
  return store
    .pick(scheduledActivities, { ...where, ...WAITING }, ['id', 'client_id', 'created_at', 'scheduled_date', hour])
    .map((one) => ({ ...one, at: plannedAt(one.scheduled_date, one[hour] as string | null) }))
    .sort(comparison(['at', 'created_at']))
}

/**
 * What was due on the days on which a client was away: nobody wants all of it at once. Whoever comes back on the same day
 * still gets it. Called when they come back as well, for a server that has just started.
 */
export function skipMissed(store: Store, client: ClientRow, now: Date) {
  if (!isAway(client)) return
  const to = shiftIsoDate(clientLocalDate(client.timezone, now), -1)
  for (const { id } of waitingMessages(store, { client_id: client.id, scheduled_date: { to } }))
    store.update(scheduledActivities, id, { status: 'skipped', unsent_because: client.status })
}

/** After weeks without the server nobody wants all that was planned at once. */
const LATEST_DAYS = 2

/** Nobody gets more in a minute: thousands for one client would hold up those for all others. */
const MOST_AT_ONCE = 50

/** Sends the planned messages whose hour has come on their client's clock, in the order in which they were planned. */
export const deliverDueMessages = job({
  name: 'Planned messages',
  everySeconds: 60,
  due: ({ store, now }) => {
    // No client's clock is further ahead.
    const tomorrow = shiftIsoDate(now.toISOString().slice(0, 10), 1)
    const sent = new Map<string, number>()
    return waitingMessages(store, { scheduled_date: { to: tomorrow } }).flatMap(({ id, client_id }) => {
      const before = sent.get(client_id) ?? 0
      sent.set(client_id, before + 1)
      return before < MOST_AT_ONCE ? id : []
    })
  },
  each: ({ store, now }, id) => {
    const { client_id, org_id, scheduled_date, created_by, config_json } = store.must(scheduledActivities, id)
    const client = store.get(clients, client_id)
    if (!client) return
    const { date, time } = clientLocalNow(client.timezone || DEFAULT_CLIENT_TIME_ZONE, now)
    const at = plannedAt(scheduled_date, config_json.send_time)
    const hasCome = (moment: string) => moment <= `${date} ${time}`
    if (!hasCome(at)) return
    const skip = (unsent_because: UnsentReason) =>
      store.update(scheduledActivities, id, { status: 'skipped', unsent_because })
    if (isAway(client)) return skipMissed(store, client, now)
    if (isSuspended(store, org_id)) return skip('suspended')
    if (at < `${shiftIsoDate(date, -LATEST_DAYS)} ${time}`) return skip('late')

    const { body = null, attachment_url = null, attachment_type } = config_json
    const days = { from: scheduled_date, to: date }
    const alike = { 'config_json.body': body, 'config_json.attachment_url': attachment_url }
    // After days without the server the same question may be due several times: the last one asks it.
    const isRepeated = waitingMessages(store, { ...alike, client_id, scheduled_date: days }).some(
      (one) => one.id !== id && hasCome(one.at),
    )
    if (isRepeated) return skip('repeated')
    const upload = attachment_url ? uploadAt(store, org_id, attachment_url) : undefined
    const attachment = upload && { upload, type: attachment_type ?? 'file', url: attachment_url! }
    // Its author is who planned it, not who the request named. Of a coach who no longer has the client it is the practice's.
    const sender = hasClient(store, client, created_by) ? { id: created_by! } : null
    if (body?.trim() || attachment)
      sendToClient(store, client, sender, { body, attachment, more: { sent_as: 'planned' } })
    store.update(scheduledActivities, id, { status: 'completed' })
  },
})
