import { InPreparation } from '@/components/core/InPreparation'

export default function RecipeImport() {
  return <InPreparation title="Recipe import" />
}
