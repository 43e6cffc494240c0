import { InPreparation } from '@/components/core/InPreparation'

export interface PhaseTargetsCardProps {
  clientId: string
  orgId: string
  onChangePhase: () => void
  onStartPhase: () => void
  onTimeline: () => void
}

export function PhaseTargetsCard(_: PhaseTargetsCardProps) {
  return <InPreparation title="Phase and targets" />
}
