import { InPreparation } from '@/components/core/InPreparation'

export default function MasterWorkouts() {
  return <InPreparation title="Workouts" />
}
