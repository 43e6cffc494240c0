import { InPreparation } from '@/components/core/InPreparation'

export default function CardioTemplates() {
  return <InPreparation title="Cardio templates" />
}
