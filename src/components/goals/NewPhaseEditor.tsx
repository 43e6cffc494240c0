import { InPreparation } from '@/components/core/InPreparation'

export interface NewPhaseEditorProps {
  clientId: string
  orgId: string
  /** It is open as long as it is mounted. */
  onClose: () => void
}

export function NewPhaseEditor(_: NewPhaseEditorProps) {
  return <InPreparation title="New phase" />
}
