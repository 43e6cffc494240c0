import { InPreparation } from '@/components/core/InPreparation'

export default function Forms() {
  return <InPreparation title="Forms" />
}
