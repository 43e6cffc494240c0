/*
 * Holds the wording of the notification settings: what each kind of push is about, and what each
 * status of the browser means to the coach. The status texts serve twice, as the description on
 * the card and as the error after a failed attempt to enable, so each has to read well in both
 * places.
 */
import type { PushStatus } from '@/hooks/core/push'
import { allTimeZones } from '@/lib/base/timeZones'
import type { PushKind } from '@/lib/core/push/records'

/**
 * The type checks every kind that is listed, but not that every kind is listed: a new PushKind has
 * to be added here by hand.
 */
export const PUSH_KINDS: { kind: PushKind; label: string; description: string }[] = [
  { kind: 'message', label: 'New client message', description: 'A client sends you a message.' },
  { kind: 'reaction', label: 'Client reaction', description: 'A client reacts to one of your messages.' },
  {
    kind: 'checkin',
    label: 'New check-in',
    description: 'A client submits a check-in. Other forms and pain after a workout count, too.',
  },
  {
    kind: 'missed_workout',
    label: 'Missed workout',
    description: 'A planned workout was not logged, or an in-order week closed under its target.',
  },
  {
    kind: 'day_off_target',
    label: 'Day off target',
    description: 'A day closed with calories outside the goal range.',
  },
  {
    kind: 'week_off_target',
    label: 'Week off target',
    description: 'A week closed with its average calories outside the goal range.',
  },
  { kind: 'record', label: 'New record', description: 'A heaviest-ever lift, or a new 1, 3, 5 or 10 rep max.' },
]

/**
 * As a Record over PushStatus this does not compile until a new status has its text.
 */
export const PUSH_STATUS_TEXTS: Record<PushStatus, string> = {
  registered: 'Notifications are on in this browser.',
  blocked:
    'Notifications are blocked in this browser. Allow them in the site settings of your browser to turn them on.',
  default: 'Notifications are not enabled in this browser yet.',
  unsupported: 'This browser does not support push notifications.',
  'no-sw': 'Notifications need the installed app worker. Reload the page once and try again.',
  'no-key': 'The server has no push keys configured yet.',
  error: 'Something went wrong while enabling notifications. Try again.',
}

/**
 * Computed once, when the module is first loaded, and shared from then on.
 */
export const TIME_ZONE_CHOICES = allTimeZones()
