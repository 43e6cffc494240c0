import { InPreparation } from '@/components/core/InPreparation'

export default function Stats() {
  return <InPreparation title="Stats" />
}
