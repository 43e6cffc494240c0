/*
 * Clears a stretch of a client's calendar, or only counts what a clearing would take. The open
 * entries in the range are read into items that carry their own removal, so the preview and the
 * clearing work from the same list. A preview answers with counts and cardio names and changes
 * nothing. Otherwise the removals of the chosen kinds run first, then the plans give up workouts
 * in the range, and the contents of removed activities go to the file cleanup last.
 */
import { z } from 'zod'
import type { IsoDay } from '@/lib/base/dates'
import { cardioName } from '@/lib/client-training/activities/names'
import type {
  ActivityType,
  CalendarCleared,
  CalendarClearPreview,
  CalendarKind,
} from '@/lib/client-training/activities/records'
import { clientOf } from '../../access'
import type { ClientRow } from '../../accounts'
import { route } from '../../app'
import { isoDay } from '../../fields'
import type { Store } from '../../store'
import { formAssignments } from '../forms/records'
import { formUnscheduled } from '../forms/schedule'
import { workoutLogs } from '../training-log/records'
import { workouts } from '../workout/records'
import { applyToCalendar, calendarOf, type Planner } from './calendar'
import { cardioDayLeft } from './cardioDays'
import { makeRoom } from './newDays'
import { type ActivityRow, clientPlans, clientSessions, scheduledActivities } from './records'

interface Item {
  /** "weekly_checkin" items are counted and never cleared: they follow the client's check-in. */
  kind: CalendarKind | 'weekly_checkin'
  remove: () => void
  name?: string
  /** A planned message, which may have a file. */
  content?: string
}

/**
 * A check-in has no fixed kind: `formItem` decides by its assignment.
 */
const KIND_OF_ACTIVITY: Record<Exclude<ActivityType, 'checkin'>, CalendarKind> = {
  cardio: 'cardio',
  body_stats: 'body_stats',
  photos: 'photos',
  auto_message: 'messages',
}

/** What stands on a client's calendar and is neither done nor logged. */
function openItems(store: Store, client: ClientRow, scheduled_date: { from: string; to?: string }): Item[] {
  const where = { client_id: client.id, scheduled_date }
  // One workout log is enough to keep a session off this list, even if its status is still
  // scheduled or skipped.
  const sessions = store
    .list(clientSessions, { ...where, status: ['scheduled', 'skipped'] })
    .filter((session) => store.count(workoutLogs, { client_session_id: session.id }) === 0)
    .map((session): Item => {
      const workout = store.get(workouts, session.source_workout_session_id)
      const remove = () => {
        // Notes the date in the plan's `cardio_off` if the workout has a fixed weekday. Without
        // it, the next `syncCardioDays` would find that week uncovered and could add the session
        // again.
        cardioDayLeft(store, session)
        store.remove(clientSessions, session.id)
      }
      return { kind: workout?.workout_type === 'cardio' ? 'cardio' : 'workouts', remove, name: workout?.name }
    })
  const activities = store.list(scheduledActivities, { ...where, status: 'pending' }).map((activity) =>
    activity.activity_type === 'checkin'
      ? formItem(store, activity)
      : {
          kind: KIND_OF_ACTIVITY[activity.activity_type],
          remove: () => store.remove(scheduledActivities, activity.id),
          name: cardioName(activity.config_json),
          content: JSON.stringify(activity.config_json),
        },
  )
  return [...sessions, ...activities]
}

function formItem(store: Store, activity: ActivityRow): Item {
  const assignment = activity.source_assignment_id && store.get(formAssignments, activity.source_assignment_id)
  // The empty `remove` is a second guard, as `kindsToClear` does not accept this kind either. A
  // check-in without an assignment counts as a form and can be cleared.
  if (assignment && !assignment.one_off) return { kind: 'weekly_checkin', remove: () => {} }
  return {
    kind: 'forms',
    remove: () => {
      formUnscheduled(store, activity)
      store.remove(scheduledActivities, activity.id)
    },
  }
}

/** A workout waits while its Sunday is a day of rest. Once that Sunday was cleared, it must not come back. */
function forgetTakenOff(call: Planner, client: ClientRow, from: IsoDay, to: IsoDay | null | undefined) {
  for (const plan of call.store.list(clientPlans, { client_id: client.id })) {
    const calendar = calendarOf(call, plan)
    // Both ends of the range count, and without `to` it has no end. A null day never matches.
    const { move, off } = makeRoom(calendar, (day) => day !== null && day >= from && (!to || day <= to))
    applyToCalendar(call, plan, { move, off })
  }
}

const KINDS = ['workouts', 'cardio', 'body_stats', 'photos', 'messages', 'forms'] as const
const clearBody = z.object({ from: isoDay, to: isoDay.nullish() })
const kindsToClear = z.object({ kinds: z.array(z.enum(KINDS)).min(1, 'Please choose what to clear.') })

route('POST', '/clients/:id/calendar/clear', 'can_edit_training', (call): CalendarClearPreview | CalendarCleared => {
  const client = clientOf(call, call.params.id!)
  const { from, to } = clearBody.parse(call.body)
  const items = openItems(call.store, client, { from, to: to ?? undefined })
  const countOf = (kind: Item['kind']) => items.filter((item) => item.kind === kind).length
  const counts = (kinds: readonly CalendarKind[]) => Object.fromEntries(kinds.map((kind) => [kind, countOf(kind)]))
  if (call.body.preview === true) {
    // Sessions of the same name are counted one by one but named once: three of "Run" give a
    // cardio count of 3 and one name.
    const cardio = items.flatMap(({ kind, name }) => (kind === 'cardio' && name ? name : []))
    return { counts: counts(KINDS), cardio_names: [...new Set(cardio)], weekly_checkin: countOf('weekly_checkin') }
  }

  // Parsed only here, so a preview needs no `kinds`, and a bad list fails before anything is
  // removed.
  const { kinds } = kindsToClear.parse(call.body)
  const leaving = items.filter((item) => kinds.some((kind) => kind === item.kind))
  for (const item of leaving) item.remove()
  if (kinds.includes('workouts')) forgetTakenOff(call, client, from, to)
  const contents = leaving.flatMap(({ content }) => content ?? [])
  call.files.removeUnused(call.store, client.org_id, contents)
  // Both numbers come from the list read before the removals, so what `forgetTakenOff` takes off
  // is not in them.
  return { total: leaving.length, cleared: counts(kinds) }
})
