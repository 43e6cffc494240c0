import { InPreparation } from '@/components/core/InPreparation'

export default function ContentPlanner() {
  return <InPreparation title="Content planner" />
}
