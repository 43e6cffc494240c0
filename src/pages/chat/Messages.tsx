import { InPreparation } from '@/components/core/InPreparation'

export default function Messages() {
  return <InPreparation title="Messages" />
}
