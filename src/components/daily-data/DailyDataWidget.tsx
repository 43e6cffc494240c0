import type { ComponentProps, ReactNode } from 'react'

export interface DailyDataWidgetProps {
  clientId: string
  orgId: string
  colSpan?: 1 | 2 | 3
  size?: 'S' | 'M' | 'L'
  /** Attributes of the handle by which the board drags the card. */
  dragHandleProps?: ComponentProps<'button'>
  className?: string
  /** The board is being arranged: its own controls take the place of the widget's. */
  editing?: boolean
  editControls?: ReactNode
}

export function DailyDataWidget(_: DailyDataWidgetProps) {
  return null
}
