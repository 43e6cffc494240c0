import { InPreparation } from '@/components/core/InPreparation'

export default function BusinessPayments() {
  return <InPreparation title="Payments" />
}
