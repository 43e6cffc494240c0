import { InPreparation } from '@/components/core/InPreparation'

export default function ClientCalendar() {
  return <InPreparation title="Client calendar" />
}
