import { InPreparation } from '@/components/core/InPreparation'

export default function Dashboard() {
  return <InPreparation title="Dashboard" />
}
