import { InPreparation } from '@/components/core/InPreparation'

export default function System() {
  return <InPreparation title="System" />
}
