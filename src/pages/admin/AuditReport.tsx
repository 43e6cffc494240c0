import { InPreparation } from '@/components/core/InPreparation'

export default function AuditReport() {
  return <InPreparation title="Audit report" />
}
