import { InPreparation } from '@/components/core/InPreparation'

export default function Overview() {
  return <InPreparation title="Overview" />
}
