/*
 * Gives each diet strategy type its icon; `Record` makes a missing type a type error.
 */
import { BatteryCharging, type LucideIcon, PartyPopper, Pause } from 'lucide-react'
import type { DietStrategyType } from '@/lib/client-nutrition/strategies'

export const STRATEGY_TYPE_ICONS: Record<DietStrategyType, LucideIcon> = {
  refeed: BatteryCharging,
  off_plan: PartyPopper,
  diet_break: Pause,
}
