import { InPreparation } from '@/components/core/InPreparation'

export default function FormBuilder() {
  return <InPreparation title="Form builder" />
}
