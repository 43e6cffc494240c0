/*
 * Turns a metric's category into its icon, so that the category choices and the metric rows match.
 */
import {
  Activity,
  Footprints,
  HeartPulse,
  type LucideIcon,
  Moon,
  Ruler,
  Scale,
  Smile,
  Sparkles,
  Utensils,
} from 'lucide-react'
import { lookUp } from '@/lib/base/objects'
import type { MetricCategory } from '@/lib/settings/metrics'

/**
 * The Record type makes a category without an icon a type error.
 */
const ICONS: Record<MetricCategory, LucideIcon> = {
  body_composition: Scale,
  body_measurements: Ruler,
  body_vitals: HeartPulse,
  sleep: Moon,
  nutrition: Utensils,
  activity: Footprints,
  wellness: Smile,
  menstrual_cycle: Activity,
  custom: Sparkles,
}

export function MetricIcon({ category, className }: { category: string; className?: string }) {
  // The category is a plain string here, so an unknown one gets the custom icon.
  const Icon = lookUp(ICONS, category) ?? ICONS.custom
  return <Icon aria-hidden="true" className={className} />
}
