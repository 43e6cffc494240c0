import { InPreparation } from '@/components/core/InPreparation'

export default function MuscleWikiReview() {
  return <InPreparation title="Exercise review" />
}
