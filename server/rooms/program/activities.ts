import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import type { ProgramActivity } from '@/lib/program/records'
import type { PhaseSpan } from '../../engines/calendar'
import type { Planner } from '../client-training/calendar'
import type { ActivityPlacement } from '../client-training/records'
import { programActivities } from './records'

/** What lies in these phases of a program besides workouts, as clients get it: rest days, and tasks. */
export function activitiesIn(call: Planner, phases: PhaseSpan[], program_id: string): ActivityPlacement[] {
  const isInside = (week: number) => phases.some(({ firstWeek, lastWeek }) => firstWeek <= week && week <= lastWeek)
  return call.store.list(programActivities, { program_id }).flatMap((activity) => {
    const { week_index: week, day_index, activity_type, title: reason } = activity
    const config_json = configFor(activity, call.user?.id)
    if (!isInside(week) || !config_json) return []
    return { week, weekday: (day_index + 1) % 7, activity_type, config_json, reason }
  })
}

const BODY_METRICS = SYSTEM_METRICS.filter(
  ({ category }) => category === 'body_composition' || category === 'body_measurements',
).map(({ key }) => key)

/** Nothing for messages without a text. */
function configFor({ activity_type, title, config_json }: ProgramActivity, senderId: string | undefined) {
  const [heading, notes] = [title?.trim() ?? '', config_json.notes?.trim() ?? '']
  if (activity_type === 'rest_day' || activity_type === 'checkin') return {}
  // "30 min, 6 x 1 min" stands in the title, and "Stop if your knee hurts" below.
  if (activity_type === 'cardio') return { note_text: [heading, notes].filter(Boolean).join('\n') || 'Cardio' }
  if (activity_type === 'photos') return { pose_ids: [] }
  if (activity_type === 'body_stats') return { metric_keys: BODY_METRICS }
  // The title of a message is for the coach, unless there is nothing else.
  const body = notes || heading
  if (activity_type !== 'auto_message' || !body) return null
  return { body, attachment_url: null, attachment_type: null, send_time: '09:00', sender_id: senderId ?? null }
}
