import { lookUp } from '@/lib/base/objects'
import type { CheckInFrequency } from '@/lib/forms/records'

export const CHECK_IN_FREQUENCY_LABELS: Record<CheckInFrequency, string> = {
  weekly: 'Weekly',
  biweekly: 'Bi-weekly',
  monthly: 'Monthly',
}

/** A frequency that is missing or unknown counts as weekly. */
export const checkInFrequencyLabel = (frequency: string | null | undefined) =>
  lookUp(CHECK_IN_FREQUENCY_LABELS, frequency ?? '') ?? CHECK_IN_FREQUENCY_LABELS.weekly
