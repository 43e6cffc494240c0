import { InPreparation } from '@/components/core/InPreparation'

interface Props {
  mode?: 'section-template'
}

export default function StructuredWorkoutBuilder({ mode }: Props) {
  return <InPreparation title={mode ? 'Section template' : 'Workout builder'} />
}
