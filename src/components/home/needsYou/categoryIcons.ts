/*
 * Gives each category its icon; the `Record` type makes a missing one a type error.
 */
import { HeartPulse, type LucideIcon, MessageCircleOff, TrendingDown, Trophy } from 'lucide-react'
import type { NeedsYouCategory } from '@/lib/home/needsYou'

export const CATEGORY_ICONS: Record<NeedsYouCategory, LucideIcon> = {
  quiet: MessageCircleOff,
  drop: TrendingDown,
  body: HeartPulse,
  wins: Trophy,
}
