/** The value in force of a metric on one day. */
export interface EffectiveValue {
  value: number | null
  source: string
  /** What the client corrected, and where that came from. */
  auto_value?: number | null
  auto_source?: string | null
  /** Beside carbohydrate from the food log, which is without it: the fibre of that food. */
  fiber?: number | null
}

export interface EffectiveMetricDay {
  date: string
  values: Record<string, EffectiveValue>
}

export interface EffectiveWeekValue {
  source: string
  avg?: number | null
  sum?: number | null
}

export interface EffectiveMetricWeek {
  week_start: string
  metrics: Record<string, EffectiveWeekValue>
}

export interface EffectiveMetrics {
  days: EffectiveMetricDay[]
  weeks: EffectiveMetricWeek[]
}
