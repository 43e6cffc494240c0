import { InPreparation } from '@/components/core/InPreparation'

export default function FoodDatabase() {
  return <InPreparation title="Food database" />
}
