import { InPreparation } from '@/components/core/InPreparation'

export default function Leads() {
  return <InPreparation title="Leads" />
}
