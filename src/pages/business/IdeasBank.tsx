import { InPreparation } from '@/components/core/InPreparation'

export default function IdeasBank() {
  return <InPreparation title="Ideas bank" />
}
