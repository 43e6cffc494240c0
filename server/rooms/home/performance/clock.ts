import type { WeekStart } from '@/lib/base/weekStart'

/** Now, as the coach who looks at the figures lives it. */
export interface Clock {
  now: Date
  timeZone: string
  weekStart: WeekStart
}

/** How many weeks the charts show, the running one included. */
export const CHART_WEEKS = 6
