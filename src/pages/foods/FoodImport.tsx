import { InPreparation } from '@/components/core/InPreparation'

export default function FoodImport() {
  return <InPreparation title="Food import" />
}
