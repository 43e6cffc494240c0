/*
 * Holds the choices, bounds and wording of the AI settings, and works out what an edit has to
 * save. `aiSettingsChanges` compares the edits with the saved record, and asks `isLaneOn` for the
 * saved state of a lane, so an undecided lane counts as on there too. The text functions turn
 * usage and key status into sentences.
 */
import type { AiSettings, AiTierSettings } from '@/lib/assistant/records'
import { lookUp } from '@/lib/base/objects'

/** What clients may send to the AI, in the order shown. */
export const CLIENT_AI_LANES = [
  { key: 'food_photo', label: 'Food photos' },
  { key: 'food_text', label: 'Food by text' },
  { key: 'voice', label: 'Voice notes' },
  { key: 'workout_quicklog', label: 'Workout quick-log' },
  { key: 'progress_photo_tips', label: 'Progress photo tips' },
]

const CLIENT_TIER_OPTIONS = [
  { value: 'same', label: 'Same as mine' },
  { value: 'fast', label: 'Fast' },
  { value: 'balanced', label: 'Balanced' },
  { value: 'smart', label: 'Smartest' },
]

/** The clients' tiers under the names that the server gives them. */
export const clientTierOptions = (tiers: AiTierSettings['tiers']) =>
  CLIENT_TIER_OPTIONS.map(({ value, label }) => ({
    value,
    label: tiers.find(({ key }) => key === value)?.label ?? label,
  }))

/**
 * `phrase` ends the sentence of `photoUsageText`, which falls back to the first entry, so the
 * order matters.
 */
export const FOOD_PHOTO_PERIODS = [
  { value: 'day', label: 'per day', phrase: 'today' },
  { value: 'week', label: 'per week', phrase: 'this week' },
  { value: 'month', label: 'per month', phrase: 'this month' },
] as const

export const AI_LIMIT_BOUNDS = {
  food_photo_limit: { min: 0, max: 100, fallback: 6 },
  text_log_limit_per_day: { min: 0, max: 500, fallback: 30 },
} as const

/** A lane that nobody has decided about is on. */
export const isLaneOn = (lanes: Record<string, boolean>, lane: string) => lookUp(lanes, lane) ?? true

const PLAIN_FIELDS = ['tier', 'client_tier', 'food_photo_limit', 'food_photo_period', 'text_log_limit_per_day'] as const

/** What of the edits differs from the saved settings; of the lanes only those. */
export function aiSettingsChanges(saved: AiSettings, edits: Partial<AiSettings>): Partial<AiSettings> {
  const changes: Partial<Record<keyof AiSettings, unknown>> = {}
  for (const field of PLAIN_FIELDS) {
    // An undefined edit means untouched, while null is a value like others and is kept when it
    // differs.
    if (edits[field] !== undefined && edits[field] !== saved[field]) changes[field] = edits[field]
  }
  // With no lanes saved, an edit of `{ voice: true, food_text: false }` leaves only `food_text`,
  // since both were on already.
  const lanes = Object.entries(edits.client_lanes ?? {}).filter(
    ([lane, isOn]) => isOn !== isLaneOn(saved.client_lanes, lane),
  )
  // Without a changed lane the key stays out, so edits that change nothing give an empty object.
  if (lanes.length > 0) changes.client_lanes = Object.fromEntries(lanes)
  return changes as Partial<AiSettings>
}

/** "1,234 photos from all clients so far this week" */
export function photoUsageText(count: number, period: string): string {
  const { phrase } = FOOD_PHOTO_PERIODS.find(({ value }) => value === period) ?? FOOD_PHOTO_PERIODS[0]
  return `${count.toLocaleString('en-IE')} ${count === 1 ? 'photo' : 'photos'} from all clients so far ${phrase}`
}

export function aiKeyText({ status, key_last4 }: AiTierSettings['key']): string {
  if (status === 'active') return `Your own OpenAI key ••••${key_last4 ?? ''}`
  if (status === 'failed') return 'Key setup pending'
  if (status === 'none') return 'No AI provider is set up. Texts are written by rules.'
  // Every status other than the three above ends here.
  return 'Runs on the Kalvoro platform key'
}
