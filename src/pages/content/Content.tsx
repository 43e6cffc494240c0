import { InPreparation } from '@/components/core/InPreparation'

export default function Content() {
  return <InPreparation title="Content" />
}
