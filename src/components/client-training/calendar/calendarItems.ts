import { Camera, ClipboardList, Dumbbell, HeartPulse, type LucideIcon, MessageSquare, Ruler } from 'lucide-react'
import type { ActivityType } from '@/lib/client-training/activities/records'

/** What can be put on a day. */
export const ADD_ACTIVITY_MENU = [
  { key: 'workout', label: 'Workout', icon: Dumbbell },
  { key: 'cardio', label: 'Cardio', icon: HeartPulse },
  { key: 'measurements', label: 'Measurements & Photos', icon: Ruler },
  { key: 'auto_messages', label: 'Messages', icon: MessageSquare },
  { key: 'assign_form', label: 'Assign Form', icon: ClipboardList },
] as const satisfies { key: string; label: string; icon: LucideIcon }[]

const CARDIO_CLASSES = 'border-chart-2/30 bg-chart-2/10 text-chart-2'

/** How a scheduled activity is drawn. One of any other type isn't. */
export const ACTIVITY_STYLES: Partial<Record<string, { label: string; classes: string; icon: LucideIcon }>> = {
  body_stats: { label: 'Body Stats', classes: 'border-success/30 bg-success/11 text-success', icon: Ruler },
  photos: { label: 'Photos', classes: 'border-info/30 bg-info/11 text-info', icon: Camera },
  auto_message: { label: 'Message', classes: 'border-border bg-primary/5 text-primary', icon: MessageSquare },
  checkin: { label: 'Form', classes: 'border-warning/30 bg-warning/11 text-warning', icon: ClipboardList },
  cardio: { label: 'Cardio', classes: CARDIO_CLASSES, icon: HeartPulse },
} satisfies Record<ActivityType, unknown>

export const isCardioWorkout = ({ workout_type }: { workout_type?: string | null }) => workout_type === 'cardio'

export const sessionChipClasses = (session: { workout_type?: string | null }) =>
  isCardioWorkout(session) ? CARDIO_CLASSES : 'border-primary/30 bg-primary/20 text-primary'

export const SKIPPED_ITEM_CLASS = 'opacity-60'

/** A day's cell lists so many items, workouts first, and counts the rest. */
export const MAX_DAY_ITEMS = 5

/** For the month picker. */
export const MONTH_INDEXES = Array.from({ length: 12 }, (_, month) => month)
