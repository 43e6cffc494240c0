/*
 * Gives each kind of nutrition plan its icon.
 */
import { FileText, type LucideIcon, Utensils, WandSparkles } from 'lucide-react'
import type { NutritionPlanKind } from '@/lib/client-nutrition/planTexts'

/**
 * The Record type makes a kind without an icon a compile error.
 */
export const PLAN_KIND_ICONS: Record<NutritionPlanKind, LucideIcon> = {
  detailed: Utensils,
  smart: WandSparkles,
  guidelines: FileText,
}
