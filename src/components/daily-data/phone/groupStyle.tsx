/*
 * Gives each column group the tone and icon that stand for it on a phone.
 */
import {
  Activity,
  Dumbbell,
  HeartPulse,
  type LucideIcon,
  Moon,
  Scale,
  SlidersHorizontal,
  Smile,
  Utensils,
} from 'lucide-react'
import type { Tone } from '@/components/ui/tones'
import type { ColumnGroupKey } from '@/lib/daily-data/columns'

/**
 * The Record type demands an entry for each group key, so the lookup below needs no fallback and a
 * new key without a style fails the type check.
 */
const STYLES: Record<ColumnGroupKey, { tone: Tone; Icon: LucideIcon }> = {
  body: { tone: 'weight', Icon: Scale },
  sleep: { tone: 'sleep', Icon: Moon },
  wellness: { tone: 'wellness', Icon: Smile },
  health_markers: { tone: 'cardio', Icon: HeartPulse },
  nutrition: { tone: 'nutrition', Icon: Utensils },
  activity: { tone: 'steps', Icon: Activity },
  training: { tone: 'training', Icon: Dumbbell },
  mine: { tone: 'checkin', Icon: SlidersHorizontal },
}

export const columnGroupStyle = (group: ColumnGroupKey) => STYLES[group]
