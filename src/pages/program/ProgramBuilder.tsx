import { InPreparation } from '@/components/core/InPreparation'

export default function ProgramBuilder() {
  return <InPreparation title="Program builder" />
}
