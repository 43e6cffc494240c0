import { InPreparation } from '@/components/core/InPreparation'

export default function SetupWizard() {
  return <InPreparation title="Setup" />
}
