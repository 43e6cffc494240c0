/*
 * Maps each widget type to a component that is loaded through a dynamic import, wrapped by
 * `preloadable`. For `who` and `comp` the same loader also starts a query on the shared
 * `queryClient`, so the figures can already be on their way while the code downloads.
 */
import type { ComponentType } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { queryClient } from '@/lib/core/cache'
import { consistencyQuery, needsYouQuery } from '@/lib/home/cache'
import type { WidgetType } from '@/lib/home/layout'
import type { DashboardWidgetProps } from './widget'

type View = ComponentType<DashboardWidgetProps>

/** A widget whose code loads when a dashboard shows it. Its figures are asked for at the same time, where they can be. */
const widget = (load: () => Promise<View>, fetchFigures?: () => void) =>
  preloadable(() => {
    // Started first and not awaited, so the request and the import overlap and a slow query does
    // not hold up the component.
    fetchFigures?.()
    return load()
  })

/**
 * The Record type makes the compiler reject a widget type that has no entry here.
 */
export const DASHBOARD_WIDGET_VIEWS: Record<WidgetType, ReturnType<typeof widget>> = {
  who: widget(
    async () => (await import('./WhoNeedsYouWidget')).WhoNeedsYouWidget,
    () => queryClient.prefetchQuery(needsYouQuery),
  ),
  day: widget(async () => (await import('./YourDayWidget')).YourDayWidget),
  leads: widget(async () => (await import('./LeadsWidget')).LeadsWidget),
  plans: widget(async () => (await import('./PlansEndingWidget')).PlansEndingWidget),
  perf: widget(async () => (await import('./CoachPerformanceWidget')).CoachPerformanceWidget),
  comp: widget(
    async () => (await import('./WeeklyConsistencyWidget')).WeeklyConsistencyWidget,
    () => queryClient.prefetchQuery(consistencyQuery),
  ),
  tasks: widget(async () => (await import('./TasksWidget')).TasksWidget),
}
