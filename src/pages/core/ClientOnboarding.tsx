import { InPreparation } from '@/components/core/InPreparation'

export default function ClientOnboarding() {
  return <InPreparation title="Welcome" />
}
