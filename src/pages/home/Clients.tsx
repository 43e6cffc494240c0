import { InPreparation } from '@/components/core/InPreparation'

export default function Clients() {
  return <InPreparation title="Clients" />
}
