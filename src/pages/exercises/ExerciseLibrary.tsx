import { InPreparation } from '@/components/core/InPreparation'

export default function ExerciseLibrary() {
  return <InPreparation title="Exercise library" />
}
