import { InPreparation } from '@/components/core/InPreparation'

export interface PhaseListProps {
  clientId: string
  orgId: string
  /** For a host that shows the editor itself. */
  onNewPhase?: () => void
}

export function PhaseList(_: PhaseListProps) {
  return <InPreparation title="Phases" />
}
