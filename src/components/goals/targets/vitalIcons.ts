/*
 * Pairs the steps, water and sleep keys with lucide icons for display.
 */
import { Droplets, Footprints, type LucideIcon, Moon } from 'lucide-react'
import type { VitalKey } from '@/data/goals/vitals'

export const VITAL_ICONS: Record<VitalKey, LucideIcon> = {
  'sys-steps': Footprints,
  'sys-water': Droplets,
  'sys-sleep': Moon,
}
