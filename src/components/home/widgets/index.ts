import { type ComponentType, lazy } from 'react'
import type { DashboardWidgetProps } from './widget'

/** The widget of each catalogue type. Their code loads when the coach's dashboard shows them. */
export const DASHBOARD_WIDGET_VIEWS: Record<string, ComponentType<DashboardWidgetProps>> = {
  who: lazy(async () => ({ default: (await import('./WhoNeedsYouWidget')).WhoNeedsYouWidget })),
  day: lazy(async () => ({ default: (await import('./YourDayWidget')).YourDayWidget })),
  leads: lazy(async () => ({ default: (await import('./LeadsWidget')).LeadsWidget })),
  plans: lazy(async () => ({ default: (await import('./PlansEndingWidget')).PlansEndingWidget })),
  perf: lazy(async () => ({ default: (await import('./CoachPerformanceWidget')).CoachPerformanceWidget })),
  comp: lazy(async () => ({ default: (await import('./WeeklyConsistencyWidget')).WeeklyConsistencyWidget })),
  tasks: lazy(async () => ({ default: (await import('./TasksWidget')).TasksWidget })),
}
