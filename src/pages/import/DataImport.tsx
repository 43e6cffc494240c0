import { InPreparation } from '@/components/core/InPreparation'

export default function DataImport() {
  return <InPreparation title="Data import" />
}
