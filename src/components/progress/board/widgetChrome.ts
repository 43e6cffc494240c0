import {
  Activity,
  Camera,
  ClipboardCheck,
  Droplets,
  Dumbbell,
  type LucideIcon,
  Salad,
  Sheet,
  TrendingUp,
  Video,
} from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import type { Tone } from '@/components/ui/tones'
import type { WidgetSize } from '@/lib/home/layout'
import type { ProgressWidgetType } from '@/lib/progress/board'

/** What the board gives to the card of a widget. */
export interface WidgetChrome {
  /** The board is being arranged. */
  editing: boolean
  colSpan: 1 | 2 | 3
  size: WidgetSize
  dragHandleProps?: ComponentProps<'button'>
  className?: string
  /** Take the place of the card's own buttons while the board is arranged. */
  editControls?: ReactNode
}

export const WIDGET_ICONS: Record<ProgressWidgetType, LucideIcon> = {
  glance: Activity,
  daily: Sheet,
  checkin: ClipboardCheck,
  photos: Camera,
  videos: Video,
  training: Dumbbell,
  nutrition: Salad,
  metric: TrendingUp,
  cycle: Droplets,
}

export const WIDGET_TONES: Record<ProgressWidgetType, Tone> = {
  glance: 'wellness',
  daily: 'steps',
  checkin: 'checkin',
  photos: 'photos',
  videos: 'training',
  training: 'training',
  nutrition: 'nutrition',
  metric: 'weight',
  cycle: 'photos',
}
