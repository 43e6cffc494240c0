import { InPreparation } from '@/components/core/InPreparation'

export interface ClientNutritionTabProps {
  clientId: string
  orgId: string
}

export function ClientNutritionTab(_: ClientNutritionTabProps) {
  return <InPreparation title="Nutrition" />
}
