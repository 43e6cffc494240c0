import type { ReactNode } from 'react'
import type { ClientTabKey } from '@/lib/client/tabs'
import type { WidgetSize } from '@/lib/home/layout'

/** What customise mode puts on a widget's frame; the widget hands it on unchanged. */
export interface WidgetChrome {
  editing: boolean
  /** Attributes of the frame's drag handle; empty outside customise mode. */
  dragHandleProps: Record<string, unknown>
  className?: string
  editControls?: ReactNode
}

export interface WidgetActions {
  /** Opens the client's conversation. */
  onMessage: (clientId: string) => void
  /** Goes to the client's page, at a tab when one is named. */
  onProfile: (clientId: string, tab?: ClientTabKey) => void
}

/** What the dashboard hands to every widget. */
export interface DashboardWidgetProps extends WidgetActions {
  size: WidgetSize
  chrome: WidgetChrome
}
