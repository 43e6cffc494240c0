import { InPreparation } from '@/components/core/InPreparation'
import type { GoalsWizardState } from '@/lib/goals/wizard'

export interface GoalsSetupWizardProps {
  clientId: string
  orgId: string
  state: GoalsWizardState
  /** Called with the new state after every move. */
  onState: (state: GoalsWizardState) => void
}

export function GoalsSetupWizard(_: GoalsSetupWizardProps) {
  return <InPreparation title="Goals and setup" />
}
