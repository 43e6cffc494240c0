import { InPreparation } from '@/components/core/InPreparation'

export default function SectionTemplates() {
  return <InPreparation title="Section templates" />
}
