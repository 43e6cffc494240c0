import { InPreparation } from '@/components/core/InPreparation'

export default function ReferralProgram() {
  return <InPreparation title="Referral program" />
}
