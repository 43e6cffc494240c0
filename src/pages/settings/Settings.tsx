import { InPreparation } from '@/components/core/InPreparation'

export default function Settings() {
  return <InPreparation title="Settings" />
}
