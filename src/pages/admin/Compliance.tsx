import { InPreparation } from '@/components/core/InPreparation'

export default function Compliance() {
  return <InPreparation title="Compliance" />
}
