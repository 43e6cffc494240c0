import { InPreparation } from '@/components/core/InPreparation'

export default function MealsAndRecipes() {
  return <InPreparation title="Meals and recipes" />
}
