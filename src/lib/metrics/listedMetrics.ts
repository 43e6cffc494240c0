import { NUTRITION_CONSUMED_KEY, type OrgMetric } from '@/lib/daily-data/orgMetrics'

/** The built-in metrics that are listed without a search. */
const LISTED_SYSTEM_METRIC_KEYS = new Set([
  'sys-weight',
  'sys-bodyfat',
  'sys-chest',
  'sys-waist',
  'sys-hips',
  'sys-arms',
  'sys-thighs',
  'sys-rhr',
  'sys-hrv',
  'sys-blood-sugar',
  'sys-bp-systolic',
  'sys-bp-diastolic',
  'sys-sleep',
  'sys-sleep-bedtime',
  'sys-sleep-waketime',
  'sys-sleep-quality',
  'sys-steps',
  'sys-energy',
  'sys-stress',
  'sys-mood',
  'sys-soreness',
  'sys-hunger',
  'sys-motivation',
  NUTRITION_CONSUMED_KEY,
])

export const isListedMetric = ({ is_system, key }: Pick<OrgMetric, 'is_system' | 'key'>) =>
  !is_system || LISTED_SYSTEM_METRIC_KEYS.has(key)

/** Metrics about which the Training Center says more. */
const TRAINING_CENTER_METRIC_KEYS = new Set([
  'sys-workout-duration',
  'sys-training-volume',
  'sys-training-rpe',
  'sys-cardio-duration',
  'sys-active-calories',
  'sys-distance',
])

/** The view that shows where a metric comes from. */
export function centerForMetric({ category, key }: Pick<OrgMetric, 'category' | 'key'>) {
  if (category === 'nutrition') return 'nutrition'
  return TRAINING_CENTER_METRIC_KEYS.has(key) ? 'training' : null
}
