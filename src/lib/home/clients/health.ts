/*
 * Rates how a client is doing from two sides: the coaching status and the recent activity.
 * clientHealth builds one part from each, compares them by severity and takes level and label from
 * the worse one, while both stay in the breakdown. The smaller helpers put day counts and moments
 * into words.
 */
import { formatDayMonthYear, formatHistoryTimestamp } from '@/lib/base/dayTexts'
import { capitalize, pluralize } from '@/lib/base/text'
import type { Client, ClientActivity, ClientStatus } from '@/lib/client/records'

export type HealthLevel = 'on-track' | 'needs-attention' | 'at-risk' | 'none'

/**
 * Only the order of the numbers matters: they decide which part is worse and how a list sorts by
 * health.
 */
export const HEALTH_SEVERITY: Record<HealthLevel, number> = {
  none: 0,
  'on-track': 1,
  'needs-attention': 2,
  'at-risk': 3,
}

interface HealthPart {
  name: 'Coaching' | 'Activity'
  level: HealthLevel
  text: string
}

export interface ClientHealth {
  level: HealthLevel
  label: string
  severity: number
  breakdown: [HealthPart, HealthPart]
}

/** "Today", "Yesterday", "5d ago"; "-" when there is nothing to count from. */
export function relativeDays(days: number | null | undefined): string {
  if (days == null) return '-'
  // A count below zero reads as "Today" too.
  if (days <= 0) return 'Today'
  return days === 1 ? 'Yesterday' : `${days}d ago`
}

/** When a client last did something: "5 Mar 2026, 14:07", or only the day where no more is known, as of workouts. */
export function momentOfActivity(moment: string | null | undefined): string | undefined {
  if (!moment) return undefined
  // Ten characters are the length of a bare day such as 2026-03-05; anything longer is taken to
  // carry a time.
  return moment.length === 10 ? formatDayMonthYear(moment) : formatHistoryTimestamp(moment)
}

const STATUS_LEVELS: Record<ClientStatus, HealthLevel> = {
  active: 'on-track',
  lead: 'needs-attention',
  paused: 'needs-attention',
  archived: 'at-risk',
}

/**
 * Asks for the table's own keys, since a status such as "constructor" would otherwise find
 * something inherited. Unknown and empty statuses count as on track.
 */
export const statusHealthLevel = (status: string): HealthLevel =>
  Object.hasOwn(STATUS_LEVELS, status) ? STATUS_LEVELS[status as ClientStatus] : 'on-track'

/**
 * Has no "needs-attention", because activityPart doesn't return that level; only a status leads to
 * it.
 */
const ACTIVITY_LABELS = { none: 'No activity yet', 'at-risk': 'Gone quiet', 'on-track': 'On Track' }

function activityPart({ days_since_activity: days, is_quiet, quiet_days_typical: usual }: ClientActivity) {
  // Only a missing count means no activity; 0 is today and goes on to the checks below.
  if (days == null) return { level: 'none', text: 'No workout, check-in or message yet' } as const
  if (!is_quiet) return { level: 'on-track', text: `Last activity ${relativeDays(days).toLowerCase()}` } as const
  const against = usual == null ? '' : `, against their own usual gap of ${pluralize(usual, 'day')}`
  return { level: 'at-risk', text: `No activity for ${days} days${against}` } as const
}

/** The worse of what the client does and how they are coached; when both are as bad, what they do. */
export function clientHealth(client: Pick<Client, 'status'> & ClientActivity): ClientHealth {
  const status = client.status ?? ''
  const coaching: HealthPart = {
    name: 'Coaching',
    level: statusHealthLevel(status),
    text: capitalize(status),
  }
  const done = activityPart(client)
  const activity: HealthPart = { name: 'Activity', ...done }
  // Without the first condition, an active client without activity would compare 1 with 0 and read
  // "Active" instead of "No activity yet". A paused one compares 2 with 0 and reads "Paused".
  // Equal severities, such as archived and quiet with 3 each, leave the activity in charge.
  const isCoachingWorse =
    coaching.level !== 'on-track' && HEALTH_SEVERITY[coaching.level] > HEALTH_SEVERITY[activity.level]
  const level = isCoachingWorse ? coaching.level : activity.level
  return {
    level,
    label: isCoachingWorse ? coaching.text : ACTIVITY_LABELS[done.level],
    severity: HEALTH_SEVERITY[level],
    breakdown: [coaching, activity],
  }
}
