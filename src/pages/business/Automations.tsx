import { InPreparation } from '@/components/core/InPreparation'

export default function Automations() {
  return <InPreparation title="Automations" />
}
