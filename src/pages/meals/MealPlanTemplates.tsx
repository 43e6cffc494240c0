import { InPreparation } from '@/components/core/InPreparation'

export default function MealPlanTemplates() {
  return <InPreparation title="Meal plan templates" />
}
