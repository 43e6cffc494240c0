import { InPreparation } from '@/components/core/InPreparation'

export default function Accounts() {
  return <InPreparation title="Accounts" />
}
