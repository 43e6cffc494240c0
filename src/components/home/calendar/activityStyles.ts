/*
 * Maps an activity's type to the label, colors and icon that the calendar views share. They go
 * through `activityTypeStyle`, which gives a neutral style for a type it doesn't know, so callers
 * needn't check for a missing one.
 */
import {
  Activity,
  Camera,
  ClipboardCheck,
  Dumbbell,
  HeartPulse,
  type LucideIcon,
  MessageSquare,
  Scale,
} from 'lucide-react'
import { lookUp } from '@/lib/base/objects'

interface ActivityStyle {
  label: string
  chip: string
  dot: string
  Icon: LucideIcon
}

/**
 * Some types share a color, such as `checkin` and `cardio`, so their dots look the same; icon and
 * label tell them apart.
 */
const ACTIVITY_TYPE_STYLES: Record<string, ActivityStyle> = {
  body_stats: { label: 'Body Stats', chip: 'bg-success/11 text-success', dot: 'bg-success', Icon: Scale },
  photos: { label: 'Photos', chip: 'bg-info/11 text-info', dot: 'bg-info', Icon: Camera },
  auto_message: {
    label: 'Message',
    chip: 'bg-primary/8 text-foreground [&_svg]:text-primary',
    dot: 'bg-primary',
    Icon: MessageSquare,
  },
  checkin: { label: 'Form', chip: 'bg-warning/11 text-warning', dot: 'bg-warning', Icon: ClipboardCheck },
  cardio: { label: 'Cardio', chip: 'bg-warning/11 text-warning', dot: 'bg-warning', Icon: HeartPulse },
  workout: {
    label: 'Workout',
    chip: 'bg-primary/20 text-foreground [&_svg]:text-primary',
    dot: 'bg-primary',
    Icon: Dumbbell,
  },
}

export const DEFAULT_ACTIVITY_STYLE: ActivityStyle = {
  label: 'Activity',
  chip: 'bg-muted text-muted-foreground',
  dot: 'bg-muted-foreground/60',
  Icon: Activity,
}

/**
 * Sets which types the filters offer, and in what order. It is separate from the style table, so a
 * new type needs an entry in both.
 */
export const CALENDAR_ACTIVITY_TYPES = ['body_stats', 'photos', 'auto_message', 'checkin', 'cardio', 'workout']

export const activityTypeStyle = (type: string): ActivityStyle =>
  lookUp(ACTIVITY_TYPE_STYLES, type) ?? DEFAULT_ACTIVITY_STYLE
