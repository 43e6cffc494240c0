/*
 * Supplies the colours and icons for the calendar as plain lookup data: phases get an accent by
 * their position, activities a look by their type.
 */
import { Camera, ClipboardCheck, Dumbbell, HeartPulse, type LucideIcon, MessageSquare, Moon, Ruler } from 'lucide-react'

/**
 * Class names are written out in full because Tailwind finds them by scanning the source text;
 * names put together at run time would get no styles.
 */
interface Accent {
  /** Of a day that lies in the phase. */
  cell: string
  /** Of its badge and of its workouts. */
  chip: string
  /** Beside its weeks. */
  border: string
}

/** The phases of a program take turns with these. */
const PHASE_ACCENTS: readonly Accent[] = [
  {
    cell: 'bg-primary/3',
    chip: 'bg-primary/10 text-primary dark:bg-primary/30 dark:text-foreground',
    border: 'border-l-primary',
  },
  { cell: 'bg-success/4', chip: 'bg-success/11 text-success', border: 'border-l-success' },
  { cell: 'bg-info/4', chip: 'bg-info/11 text-info', border: 'border-l-info' },
  { cell: 'bg-warning/4', chip: 'bg-warning/11 text-warning', border: 'border-l-warning' },
  {
    cell: 'bg-violet-600/4',
    chip: 'bg-violet-600/11 text-violet-700 dark:text-violet-300',
    border: 'border-l-violet-600',
  },
]

/**
 * Wraps round the five accents: positions 0 and 5 share the first one, and 7 gives the third. The
 * position must be a whole number from 0 up, since a negative remainder would find no entry behind
 * the non-null assertion.
 */
export const phaseAccent = (position: number) => PHASE_ACCENTS[position % PHASE_ACCENTS.length]!

export const ACTIVITY_LOOK: Record<string, { icon: LucideIcon; chip: string }> = {
  workout: { icon: Dumbbell, chip: '' },
  cardio: { icon: HeartPulse, chip: 'bg-warning/11 text-warning' },
  body_stats: { icon: Ruler, chip: 'bg-success/11 text-success' },
  photos: { icon: Camera, chip: 'bg-info/11 text-info' },
  auto_message: { icon: MessageSquare, chip: 'bg-primary/10 text-primary dark:bg-primary/30 dark:text-foreground' },
  checkin: { icon: ClipboardCheck, chip: 'bg-warning/11 text-warning' },
  rest_day: { icon: Moon, chip: 'bg-emerald-600/11 text-emerald-700 dark:text-emerald-300' },
}
