import { Dumbbell, Footprints, type LucideIcon, Moon, Salad, Smile, TrendingUp } from 'lucide-react'
import type { Tone } from '@/components/ui/tones'
import type { GlancePart } from '@/lib/progress/glance/settings'

/** How each part of the week is marked, in the card and in the table. */
export const GLANCE_PART_LOOKS: Record<GlancePart, { icon: LucideIcon; tone: Tone }> = {
  wellness: { icon: Smile, tone: 'wellness' },
  workouts: { icon: Dumbbell, tone: 'training' },
  nutrition: { icon: Salad, tone: 'nutrition' },
  steps: { icon: Footprints, tone: 'steps' },
  sleep: { icon: Moon, tone: 'sleep' },
  chart: { icon: TrendingUp, tone: 'weight' },
}
