import { InPreparation } from '@/components/core/InPreparation'

export default function Programs() {
  return <InPreparation title="Programs" />
}
