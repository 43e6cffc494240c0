import type { ComponentProps, ReactNode } from 'react'
import type { Tone } from '@/components/ui/tones'
import { WidgetCard } from '@/components/ui/WidgetCard'
import { widgetCardHeight } from '@/lib/progress/board'
import type { GlanceSettings } from '@/lib/progress/glance/settings'

export interface WeekGlanceWidgetProps {
  /** The widget's entry in the board's layout; its settings may be of any stored shape. */
  widget: { id: string; settings: unknown }
  clientId: string
  orgId: string
  icon: ReactNode
  tone: Tone
  colSpan: 1 | 2 | 3
  size: 'S' | 'M' | 'L'
  className?: string
  dragHandleProps?: ComponentProps<'button'>
  /** The board is being arranged: its own controls take the place of the settings. */
  editing?: boolean
  editControls?: ReactNode
  /** Gets the whole settings; the board stores them. */
  onSettingsChange: (settings: GlanceSettings) => void
}

export function WeekGlanceWidget({ icon, tone, size, editing, editControls, ...props }: WeekGlanceWidgetProps) {
  const { colSpan, className, dragHandleProps } = props
  return (
    <WidgetCard
      {...{ icon, tone, colSpan, className, dragHandleProps }}
      title="Your week at a glance"
      cardHeight={widgetCardHeight('glance', size)}
      headerActions={editing ? editControls : undefined}
    >
      {null}
    </WidgetCard>
  )
}
