import { Camera, ClipboardList, Dumbbell, HeartPulse, type LucideIcon, MessageSquare, Ruler } from 'lucide-react'
import type { ActivityType, CalendarKind } from '@/lib/client-training/activities/records'

/** What can be put on a day. */
export const ADD_ACTIVITY_MENU = [
  { key: 'workout', label: 'Workout', icon: Dumbbell },
  { key: 'cardio', label: 'Cardio', icon: HeartPulse },
  { key: 'measurements', label: 'Measurements & Photos', icon: Ruler },
  { key: 'auto_messages', label: 'Messages', icon: MessageSquare },
  { key: 'assign_form', label: 'Assign Form', icon: ClipboardList },
] as const satisfies { key: string; label: string; icon: LucideIcon }[]

/** What the Add Activity dialog makes. */
export type AddActivityKind = 'workout' | 'cardio' | 'body_stats' | 'photos' | 'auto_messages' | 'assign_form'

export const ADD_ACTIVITY_TYPES: readonly { id: AddActivityKind; label: string; icon: LucideIcon }[] = [
  { id: 'workout', label: 'Workout', icon: Dumbbell },
  { id: 'cardio', label: 'Cardio', icon: HeartPulse },
  { id: 'body_stats', label: 'Body Stats', icon: Ruler },
  { id: 'photos', label: 'Photos', icon: Camera },
  { id: 'auto_messages', label: 'Message', icon: MessageSquare },
  { id: 'assign_form', label: 'Form', icon: ClipboardList },
]

/** The kind that the dialog opens on after a choice in the phone's menu. */
export const ADD_KIND_OF_MENU: Record<(typeof ADD_ACTIVITY_MENU)[number]['key'], AddActivityKind> = {
  workout: 'workout',
  cardio: 'cardio',
  measurements: 'body_stats',
  auto_messages: 'auto_messages',
  assign_form: 'assign_form',
}

/** The kinds that a calendar can be cleared of. */
export const CALENDAR_CLEAR_KINDS: readonly { id: CalendarKind; label: string; icon: LucideIcon }[] = [
  { id: 'workouts', label: 'Workouts', icon: Dumbbell },
  { id: 'cardio', label: 'Cardio', icon: HeartPulse },
  { id: 'body_stats', label: 'Body Stats', icon: Ruler },
  { id: 'photos', label: 'Photos', icon: Camera },
  { id: 'messages', label: 'Messages', icon: MessageSquare },
  { id: 'forms', label: 'Forms', icon: ClipboardList },
]

const CARDIO_CLASSES = 'border-chart-2/30 bg-chart-2/10 text-chart-2'

/** How a scheduled activity is drawn. One of any other type isn't. */
export const ACTIVITY_STYLES: Partial<Record<string, { label: string; classes: string; icon: LucideIcon }>> = {
  body_stats: { label: 'Body Stats', classes: 'border-success/30 bg-success/11 text-success', icon: Ruler },
  photos: { label: 'Photos', classes: 'border-info/30 bg-info/11 text-info', icon: Camera },
  auto_message: {
    label: 'Message',
    classes: 'border-border bg-primary/5 text-primary-strong dark:text-foreground',
    icon: MessageSquare,
  },
  checkin: { label: 'Form', classes: 'border-warning/30 bg-warning/11 text-warning', icon: ClipboardList },
  cardio: { label: 'Cardio', classes: CARDIO_CLASSES, icon: HeartPulse },
} satisfies Record<ActivityType, unknown>

export const isCardioWorkout = ({ workout_type }: { workout_type?: string | null }) => workout_type === 'cardio'

export const sessionChipClasses = (session: { workout_type?: string | null }) =>
  isCardioWorkout(session) ? CARDIO_CLASSES : 'border-primary/25 bg-primary/8 text-primary-strong dark:text-foreground'

export const SKIPPED_ITEM_CLASS = 'opacity-95'

/** A day's cell lists so many items, workouts first, and counts the rest until it is asked for. */
export const MAX_DAY_ITEMS = 5

/** For the month picker. */
export const MONTH_INDEXES = Array.from({ length: 12 }, (_, month) => month)
