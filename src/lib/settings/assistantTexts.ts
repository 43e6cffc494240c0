import type { AiHealthReport } from '@/lib/assistant/records'
import { toTenth } from '@/lib/base/numbers'

export const WEEKDAY_NAMES_SUNDAY_FIRST = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday']

/** "45 min", "1.5 h", "-30 min" */
export function formatMinutesSaved(minutes: number): string {
  // Half a minute counts as a whole one; adding 0 turns -0 into 0.
  const rounded = Math.round(minutes) + 0
  if (Math.abs(rounded) < 60) return `${rounded} min`
  return `${toTenth(rounded / 60)} h`
}

type Feature = AiHealthReport['features'][number]

/** Of a kind that is often rejected still all come, until it is silenced. */
export function featureStateBadge({ state, coach_muted }: Pick<Feature, 'state' | 'coach_muted'>): string {
  if (coach_muted) return 'Off'
  return state === 'silenced' ? 'Muted' : 'On'
}

/** "12 judged, 25% binned"; nothing before the first judgement. */
export function judgedText({ sample_size, reject_rate }: Feature): string {
  if (sample_size <= 0) return ''
  const share = reject_rate == null ? '' : `, ${Math.round(reject_rate * 100)}% binned`
  return `${sample_size} judged${share}`
}
