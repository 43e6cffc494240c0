import { InPreparation } from '@/components/core/InPreparation'

export default function CheckIns() {
  return <InPreparation title="Check-ins" />
}
