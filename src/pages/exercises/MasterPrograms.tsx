import { InPreparation } from '@/components/core/InPreparation'

export default function MasterPrograms() {
  return <InPreparation title="Programs" />
}
