import { InPreparation } from '@/components/core/InPreparation'

export default function Audit() {
  return <InPreparation title="Audit" />
}
