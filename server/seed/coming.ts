/*
 * Fills the next four weeks of some clients' calendars with pending activities. Each plan pairs an
 * activity with a test on the person and an interval, and nested loops write one row per plan,
 * matching client and date. The clients and at least three poses have to be in the store already,
 * since the rows refer to their ids.
 */
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import type { ActivityConfig, ActivityType } from '@/lib/client-training/activities/records'
import { scheduledActivities } from '../rooms/client-training/records'
import { poses } from '../rooms/forms/records'
import type { Person } from './people'
import type { Practice } from './practice'

interface Coming {
  type: ActivityType
  /** The first ones are due today. */
  everyDays: number
  concerns: (person: Person) => boolean
  config: ActivityConfig
}

const WEEKS_AHEAD = 4

/** What stands on the calendars of the coming weeks beside workouts and check-ins. */
export function seedComing({ store, orgId, ownerId, people, today }: Practice) {
  // Takes the first three poses by order_index, so their order decides which ones the photos ask
  // for.
  const [front, side, back] = store.list(poses, {}, { order: 'order_index' }).map((pose) => pose.id)
  const plans: Coming[] = [
    {
      type: 'photos',
      everyDays: 14,
      concerns: ({ aim, story }) => aim === 'contest_prep' && story === 'thriving',
      config: { pose_ids: [front!, side!, back!] },
    },
    {
      type: 'body_stats',
      everyDays: 7,
      concerns: ({ aim, story }) => aim === 'fat_loss' && story === 'thriving',
      config: { metric_keys: ['sys-weight', 'sys-waist', 'sys-hips'] },
    },
    {
      type: 'cardio',
      everyDays: 7,
      concerns: ({ aim, story }) => aim === 'fat_loss' && story === 'steady',
      config: { note_text: '30 minutes on the bike, easy enough to talk' },
    },
    {
      type: 'auto_message',
      everyDays: 14,
      concerns: ({ story, weeks }) => story === 'new' && weeks > 0,
      config: { body: 'How did the week feel? Tell me one thing that went well.', send_time: '20:00' },
    },
  ]
  for (const { type, everyDays, concerns, config } of plans) {
    for (const { clientId } of people.filter(concerns)) {
      // Day 28 is included: an interval of 7 gives five rows (0, 7, 14, 21, 28), one of 14 gives
      // three. The dates are written out one by one, so recurrence_json stays null.
      for (let days = 0; days <= WEEKS_AHEAD * 7; days += everyDays) {
        store.insert(scheduledActivities, {
          org_id: orgId,
          client_id: clientId,
          activity_type: type,
          scheduled_date: shiftIsoDate(toIsoDate(today), days),
          status: 'pending',
          config_json: config,
          recurrence_json: null,
          created_by: ownerId,
        })
      }
    }
  }
}
