import { InPreparation } from '@/components/core/InPreparation'

export default function DataImportDetail() {
  return <InPreparation title="Data import" />
}
