import { InPreparation } from '@/components/core/InPreparation'

export default function AiUsage() {
  return <InPreparation title="AI usage" />
}
