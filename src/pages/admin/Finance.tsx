import { InPreparation } from '@/components/core/InPreparation'

export default function Finance() {
  return <InPreparation title="Finance" />
}
