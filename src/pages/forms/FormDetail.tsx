import { InPreparation } from '@/components/core/InPreparation'

export default function FormDetail() {
  return <InPreparation title="Form" />
}
