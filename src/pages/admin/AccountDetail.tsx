import { InPreparation } from '@/components/core/InPreparation'

export default function AccountDetail() {
  return <InPreparation title="Account" />
}
