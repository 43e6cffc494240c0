import type { ReactNode } from 'react'

/** What customise mode puts on a widget's frame; the widget hands it on unchanged. */
export interface WidgetChrome {
  editing: boolean
  /** Listeners and attributes of the frame's drag handle; empty outside customise mode. */
  dragHandleProps: Record<string, unknown>
  className?: string
  editControls?: ReactNode
}

/** What the dashboard hands to every widget. */
export interface DashboardWidgetProps {
  size: 'S' | 'M' | 'L'
  chrome: WidgetChrome
  /** Opens the client's conversation. */
  onMessage: (clientId: string) => void
  /** Goes to the client's page, at a tab when one is named. */
  onProfile: (clientId: string, tab?: string) => void
}
