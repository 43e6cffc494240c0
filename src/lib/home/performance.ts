/*
 * Describes the performance figures that the dashboard receives; there are types here and no
 * calculation. DashboardPerformance is the whole answer: one coach's detailed CoachFigures under
 * me, and optionally a flat row per team member. Durations are plain numbers of hours, and null
 * stands for a figure that isn't there, which is different from 0.
 */
import type { IsoDay } from '@/lib/base/dates'

export type PerformanceStatus = 'good' | 'watch' | 'behind' | 'none'

export interface CoachFigures {
  window_days?: number
  clients: number
  kpis: {
    review_time: {
      hours: number | null
      previous_hours: number | null
      target_hours: number
      status: PerformanceStatus
    }
    reply_time: { hours: number | null; previous_hours: number | null; status: PerformanceStatus }
    /** The count is null for a coach with whom check-ins are not shared. */
    waiting: { count: number | null; oldest_hours: number | null; status: PerformanceStatus }
    /**
     * Unlike its neighbours this has no status: working hours are shown as information, not
     * judged.
     */
    work_hours: {
      this_week_hours: number | null
      avg_week_hours: number | null
      avg_weeks: number
      /**
       * Both the empty string and null mean no start date, so test for truthiness before
       * formatting it.
       */
      tracking_since: IsoDay | '' | null
      last_week_hours: number | null
    }
    /**
     * May be absent altogether, apart from percent being null; buildPerformanceKpis then leaves
     * its entry out.
     */
    on_time?: {
      percent: number | null
      previous_percent: number | null
      sent: number
      due: number
      status: PerformanceStatus
    }
  }
  insights: string[]
  weeks: { start: IsoDay; label: string; due: number; sent: number; reviewed: number }[]
  review_split: {
    target_hours: number
    reviewed: number
    /** Percentages: within the target, up to twice the target, later. */
    within: number
    between: number
    over: number
    this_week_reviewed: number
    this_week_sent: number
  }
  /**
   * busiestDay picks from this list by count and takes the first of equals, so its order matters.
   */
  next_seven_days: { date: IsoDay; day: string; label: string; count: number }[]
  work_time: {
    weeks: { start: IsoDay; label: string; hours: number | null; tracked: string }[]
    days: { date: IsoDay; day: string; label: string; hours: number | null }[]
  }
}

export interface TeamPerformanceRow {
  user_id: string
  name: string
  role: string
  clients: number
  waiting: number | null
  oldest_hours: number | null
  review_hours: number | null
  review_target_hours: number
  review_status: PerformanceStatus
  reply_hours: number | null
  on_time_percent: number | null
  work_this_week_hours: number | null
  work_avg_week_hours: number | null
}

export interface DashboardPerformance {
  on_time_available: boolean
  /** Whose numbers these are. */
  coach: { user_id: string; name: string }
  /** Only for owners and admins. */
  team?: TeamPerformanceRow[]
  me: CoachFigures
}
