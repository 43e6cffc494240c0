/** Everything that only customise mode needs, loaded when it is first switched on. */
export { CustomiseBanner } from './CustomiseBanner'
export { DashboardWidgetControls } from './DashboardWidgetControls'
export { DashboardWidgetsMenu } from './DashboardWidgetsMenu'
export { WidgetDragging } from './WidgetDragging'
