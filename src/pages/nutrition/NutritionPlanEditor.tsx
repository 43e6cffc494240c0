import { InPreparation } from '@/components/core/InPreparation'

export default function NutritionPlanEditor() {
  return <InPreparation title="Nutrition plan" />
}
