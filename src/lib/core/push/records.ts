/** A browser as it registers itself for notifications. */
export interface PushRegistration {
  endpoint: string
  keys: { p256dh: string; auth: string }
  platform: 'web'
  transport: 'webpush'
  /** Browser and system in words: "Chrome on Windows". */
  label: string
}

export interface PushDevice extends PushRegistration {
  id: string
  created_at: string
}

export type PushKind =
  'message' | 'reaction' | 'checkin' | 'missed_workout' | 'day_off_target' | 'week_off_target' | 'record'

/** The signed-in person's own settings; they hold for all their devices. */
export interface WebPushSettings {
  kinds: Record<PushKind, boolean>
  missed_workout: { timing: 'day_end' | 'morning'; hour: number; timezone: string }
  vapid_public_key?: string | null
}

/** Changes name only what changes, one level deep. */
export type WebPushChanges = {
  kinds?: Partial<WebPushSettings['kinds']>
  missed_workout?: Partial<WebPushSettings['missed_workout']>
}

/** A work ping is considered this often, … */
export const WORK_PING_INTERVAL_MS = 60_000
/** … sent only when the last input is at most this old, … */
export const WORK_PING_ACTIVE_WINDOW_MS = 300_000
/** … and never sooner than this after the one before. */
export const WORK_PING_MIN_GAP_MS = 20_000

const BROWSERS: [RegExp, string][] = [
  [/edg\//i, 'Edge'],
  [/chrome|crios/i, 'Chrome'],
  [/firefox/i, 'Firefox'],
  [/safari/i, 'Safari'],
]

const SYSTEMS: [RegExp, string][] = [
  [/windows/i, 'Windows'],
  // An iPhone says "like Mac OS X".
  [/iphone|ipad|ios/i, 'iOS'],
  [/mac os/i, 'macOS'],
  [/android/i, 'Android'],
  [/linux/i, 'Linux'],
]

export function describeBrowser(userAgent: string) {
  const nameIn = (names: [RegExp, string][]) => names.find(([pattern]) => pattern.test(userAgent))?.[1]
  const system = nameIn(SYSTEMS)
  const browser = nameIn(BROWSERS) ?? 'Browser'
  return system ? `${browser} on ${system}` : browser
}
