import { InPreparation } from '@/components/core/InPreparation'

export default function Groups() {
  return <InPreparation title="Groups" />
}
