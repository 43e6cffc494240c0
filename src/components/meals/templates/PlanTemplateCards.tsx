/*
 * Lays out plan templates in a virtual grid, one card per plan. Both the grid and the card are
 * memoised, and a card receives a boolean rather than the set of selected ids. Selecting one plan
 * therefore re-renders the grid but only the card whose flag changed, provided `handlers` and the
 * plan objects keep their identity.
 */
import { memo } from 'react'
import { TemplateCard } from '@/components/ui/library/TemplateCard'
import type { ItemHandlers } from '@/components/ui/library/useItemHandlers'
import { VirtualGrid } from '@/components/ui/lists/VirtualGrid'
import { usePhoneLayout } from '@/hooks/layout'
import type { NutritionPlan } from '@/lib/nutrition/plans'
import { MacroBlock } from '../library/ItemMacros'
import { hasMacros, planTypeIcon, planTypeLabel } from './planTypes'

interface PlanTemplateCardsProps {
  plans: NutritionPlan[]
  /**
   * Has to be replaced by a new set on each change: memo compares references, so adding to the
   * same set would leave the cards as they were.
   */
  selectedIds: ReadonlySet<string>
  handlers: ItemHandlers<NutritionPlan>
}

/** Renders only what changed since the last time. */
export const PlanTemplateCards = memo(function PlanTemplateCards(props: PlanTemplateCardsProps) {
  const { plans, selectedIds, handlers } = props
  const isPhone = usePhoneLayout()
  return (
    <VirtualGrid
      items={plans}
      minColumnWidth={isPhone ? 160 : 230}
      rowHeight={190}
      getKey={(plan) => plan.id}
      label="Meal plan templates"
      renderItem={(plan) => <PlanCard plan={plan} isSelected={selectedIds.has(plan.id)} handlers={handlers} />}
    />
  )
})

interface PlanCardProps {
  plan: NutritionPlan
  isSelected: boolean
  handlers: ItemHandlers<NutritionPlan>
}

/**
 * The callbacks bound to a plan are created in here, not in renderItem, where they would be new
 * props each time and defeat the memo. A tag's name doubles as its id, so names should differ
 * within a plan.
 */
const PlanCard = memo(function PlanCard({ plan, isSelected, handlers }: PlanCardProps) {
  return (
    <TemplateCard
      icon={planTypeIcon(plan.plan_type)}
      iconColorClass="bg-tone-nutrition-bg text-tone-nutrition"
      name={plan.name}
      description={plan.description}
      imageUrl={plan.image_url}
      typeBadge={planTypeLabel(plan.plan_type)}
      tags={(plan.tags_json ?? []).map((name) => ({ id: name, name }))}
      extraContent={hasMacros(plan) && <MacroBlock macros={plan} />}
      selectable
      selected={isSelected}
      onSelectedChange={() => handlers.onToggle(plan.id)}
      onClick={() => handlers.onOpen(plan)}
      onEdit={() => handlers.onEdit(plan.id)}
      onDuplicate={() => handlers.onDuplicate(plan.id)}
      onDelete={() => handlers.onDelete(plan.id)}
    />
  )
})
