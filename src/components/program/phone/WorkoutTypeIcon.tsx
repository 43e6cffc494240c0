/*
 * Shows the type of a workout as a round icon; a type without an entry in the map gets the
 * dumbbell, and only cardio has a tone of its own.
 */
import { Dumbbell, FileText, HeartPulse, Timer } from 'lucide-react'
import { ToneIcon } from '@/components/ui/ToneIcon'

const ICONS: Record<string, typeof Dumbbell> = { cardio: HeartPulse, pdf: FileText, interval: Timer }

export function WorkoutTypeIcon({ type }: { type: string }) {
  const Icon = ICONS[type] ?? Dumbbell
  return (
    <ToneIcon tone={type === 'cardio' ? 'cardio' : 'training'} shape="circle">
      <Icon aria-hidden />
    </ToneIcon>
  )
}
