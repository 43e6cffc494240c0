/** What can be charted of one exercise, in the order of the menu. */
export const EXERCISE_METRIC_OPTIONS = [
  { value: 'estimated_1rm', label: 'Estimated 1RM' },
  { value: 'volume', label: 'Volume (Tonnage)' },
  { value: 'max_weight', label: 'Max Weight' },
  { value: 'max_reps', label: 'Max Reps' },
  { value: 'predicted_3rm', label: 'Predicted 3RM' },
  { value: 'predicted_5rm', label: 'Predicted 5RM' },
  { value: 'predicted_8rm', label: 'Predicted 8RM' },
  { value: 'predicted_10rm', label: 'Predicted 10RM' },
  { value: 'real_1rm', label: 'Real 1RM' },
  { value: 'real_3rm', label: 'Real 3RM' },
  { value: 'real_5rm', label: 'Real 5RM' },
  { value: 'real_10rm', label: 'Real 10RM' },
] as const

/** The repetition maximums that were really lifted, and how many repetitions each has. */
export const REAL_REP_MAX_REPS = { real_1rm: 1, real_3rm: 3, real_5rm: 5, real_10rm: 10 } as const

export const isRealRepMaxMetric = (metric: string): metric is keyof typeof REAL_REP_MAX_REPS =>
  Object.hasOwn(REAL_REP_MAX_REPS, metric)
