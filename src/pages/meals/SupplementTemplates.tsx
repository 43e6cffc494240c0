import { InPreparation } from '@/components/core/InPreparation'

export default function SupplementTemplates() {
  return <InPreparation title="Supplements" />
}
