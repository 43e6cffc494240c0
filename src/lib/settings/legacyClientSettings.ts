import type { OrgSettings } from './orgSettings'

/** Client settings as older versions stored them in the browser, with other fields that nothing takes over. */
export type LegacyClientSettings = Record<string, unknown>

/** Switches are taken over whenever the old record holds them, false included. */
const SWITCHES = ['pushReminderEnabled', 'secondReminderEnabled', 'quietHoursEnabled'] as const

/** These are taken over only when they say something: an empty text or a 0 leaves the default. */
const VALUES = [
  'checkInFrequency',
  'pushReminderMode',
  'pushReminderTime',
  'pushReminderHoursBefore',
  'secondReminderHoursBefore',
  'quietHoursStart',
  'quietHoursEnd',
  'quietHoursDays',
  'quietHoursBehavior',
  'calendarLookAheadWeeks',
  'defaultDeloadRules',
] as const

/** Turns the old browser record into settings of the organisation; holds only the keys that it sets. */
export function legacyClientSettingsToOrgSettings(legacy: LegacyClientSettings): Partial<OrgSettings> {
  const settings: Record<string, unknown> = {}
  for (const key of SWITCHES) if (key in legacy) settings[key] = legacy[key]
  for (const key of VALUES) if (legacy[key]) settings[key] = legacy[key]
  if (legacy.checkInDeadlineTime) {
    settings.checkInDeadlineMode = 'fixed_time'
    settings.checkInDeadlineFixedTime = legacy.checkInDeadlineTime
  }
  if (legacy.weekDisplay) {
    settings.weekDisplayCoachView = legacy.weekDisplay
    settings.weekDisplayClientView = legacy.weekDisplay
  }
  return settings as Partial<OrgSettings>
}
