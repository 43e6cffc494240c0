import { InPreparation } from '@/components/core/InPreparation'

export default function ClientProfile() {
  return <InPreparation title="Client" />
}
