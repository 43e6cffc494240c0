import { preloadable } from '@/components/ui/preloadable'

const load = () => import('./customise')

export const CustomiseBanner = preloadable(async () => (await load()).CustomiseBanner)
export const DashboardWidgetControls = preloadable(async () => (await load()).DashboardWidgetControls)
export const DashboardWidgetsMenu = preloadable(async () => (await load()).DashboardWidgetsMenu)
export const WidgetDragging = preloadable(async () => (await load()).WidgetDragging)

const PARTS = [CustomiseBanner, DashboardWidgetControls, DashboardWidgetsMenu, WidgetDragging]

/** Fetches everything that only customise mode needs. A failure shows when the mode does. */
export const loadCustomiseMode = () => Promise.allSettled(PARTS.map((part) => part.preload()))
