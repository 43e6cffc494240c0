import { InPreparation } from '@/components/core/InPreparation'

export default function Users() {
  return <InPreparation title="Users" />
}
