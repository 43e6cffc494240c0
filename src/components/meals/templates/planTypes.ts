/*
 * Tells how a nutrition plan of a given type is shown: its icon, its label, the filter choices,
 * and whether macro figures make sense for it.
 */
import { ClipboardList, FileText, type LucideIcon, UtensilsCrossed } from 'lucide-react'
import type { PlanType } from '@/lib/nutrition/planContent'
import type { NutritionPlan } from '@/lib/nutrition/plans'

export type PlanTypeFilter = 'all' | 'structured' | 'text'

export const PLAN_TYPE_FILTERS: { value: PlanTypeFilter; label: string; icon: LucideIcon }[] = [
  { value: 'all', label: 'All Types', icon: ClipboardList },
  { value: 'structured', label: 'Detailed', icon: UtensilsCrossed },
  { value: 'text', label: 'Text', icon: FileText },
]

/**
 * Any other type, such as 'pdf', gets the clipboard that also stands for 'all'.
 */
export const planTypeIcon = (type: PlanType) =>
  type === 'text' ? FileText : type === 'structured' ? UtensilsCrossed : ClipboardList

const LABELS: Record<string, string> = { structured: 'Detailed', text: 'Written' }

/**
 * LABELS has no 'pdf', so that type gives undefined and the caller has to do without a label.
 */
export const planTypeLabel = (type: PlanType): string | undefined => LABELS[type]

/** Written and PDF plans are not counted: "0 kcal" would be wrong where nobody said what they hold. */
export const hasMacros = ({ plan_type, calories }: Pick<NutritionPlan, 'plan_type' | 'calories'>) =>
  Boolean(calories) || (plan_type !== 'text' && plan_type !== 'pdf')
